#pragma once

#include "app/view/BaseView.h"
#include "screens/cards/effects/Reveal.h"
#include "ui/icon/CardFigure.h"
#include "ui/layout/ScreenLayout.h"

class Hero;

// After a hero's level-up: an effect, then its values before and after, which the options bring, and how
// lucky it was. A tap then leads to the list of heroes.
class HeroReinforceEffView : public BaseView {
 public:
  using Opened = engine::Action<engine::Ref<HeroReinforceEffView>>;
  static const engine::ClassInfo& Class();

  static void OpenCardView(std::shared_ptr<Hero> hero, const CV::ViewOptions& viewOptions, Opened onComplete,
                           bool callPrepare);
  static void PrepareViewResource(const Hero& hero, engine::Action<> onComplete);
  void Setup(std::shared_ptr<Hero> hero);
  void OnClickScreen();

  void Init() override;
  void Cleanup() override;
  void OnUpdate() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;

 private:
  void _ShowFrame(bool isShown);
  void _ShowLuck();

  ScreenLayout _layout;
  engine::Ref<engine::SceneObject> frontObj;
  std::shared_ptr<Hero> _hero;
  CardFigure _figure;
  Reveal _reveal;
};
