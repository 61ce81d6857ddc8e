#pragma once

#include "screens/cards/detail/CardPageView.h"

class Tutor;

// The page of a tutor: its values and what its next levels need, or on the other tab what its skills do.
class TutorCardView : public CardPageView {
 public:
  enum class Page : int32_t { STATE, SKILL };
  using Opened = engine::Action<engine::Ref<TutorCardView>>;
  static const engine::ClassInfo& Class();

  static void OpenCardView(std::shared_ptr<Tutor> tutor, const CV::ViewOptions& viewOptions,
                           Opened onComplete, bool callPrepare, bool play_effect = false);
  static void PrepareViewResource(const Tutor& tutor, engine::Action<> onComplete);
  void Setup(std::shared_ptr<Tutor> tutor);

  void Init() override;
  void OnEnter() override { _ChangePanel(Page::STATE); }
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  virtual void OnClickAllScreen() {}

 protected:
  std::shared_ptr<Tutor> _tutor;

 private:
  void _ShowBadges();
  void _ShowSkills();
  void _ShowGauge(const char* gauge, int32_t exp, int32_t required);
  void _Write(const char* layer, std::string text) { _layout.Label(layer)->SetText(std::move(text)); }
  void _ChangePanel(Page page);
  void _BookMark();

  bool _isBookMark = false;
};
