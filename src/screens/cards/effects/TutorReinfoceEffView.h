#pragma once

#include "screens/cards/detail/TutorCardView.h"
#include "screens/cards/effects/Reveal.h"

class RewardIcon;

// The page of a tutor who has just grown. It begins with an effect, and after that a tap anywhere closes it.
class TutorReinfoceEffView : public TutorCardView {
 public:
  using Opened = engine::Action<engine::Ref<TutorReinfoceEffView>>;
  static const engine::ClassInfo& Class();

  static void OpenCardView(std::shared_ptr<Tutor> tutor, const CV::ViewOptions& viewOptions,
                           Opened onComplete, bool callPrepare);
  // `icon_value` is the id of the book that was used.
  static void OpenLimitBreakCardView(std::shared_ptr<Tutor> tutor, const std::string& icon_value,
                                     const CV::ViewOptions& viewOptions, Opened onComplete, bool callPrepare);

  void Init() override;
  void Cleanup() override;
  void OnUpdate() override;
  void OnClickAllScreen() override;

 private:
  void _Begin(Thing effect);
  void _BeginLimitBreak(const std::string& bookId);
  void _PlayVoice() const;

  Reveal _reveal;
  engine::Ref<RewardIcon> reward_icon;  // only of a limit break
};
