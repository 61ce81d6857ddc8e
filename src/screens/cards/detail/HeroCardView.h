#pragma once

#include "screens/cards/detail/CardPageView.h"

class CardIcon;
class Hero;
class PassiveSkillPrefab;
namespace engine {
class ProgressBar;
}

// The page of a hero, with its skills on tabs. At the end of a raising run ("IsGrowthEnd") it first counts up
// the hero's tier, and its only way out is the question whether to share the hero.
class HeroCardView : public CardPageView {
 public:
  using Opened = engine::Action<engine::Ref<HeroCardView>>;
  static const engine::ClassInfo& Class();

  static void OpenCardView(std::shared_ptr<Hero> hero, const CV::ViewOptions& viewOptions, Opened onComplete,
                           bool callPrepare);
  static void PrepareViewResource(const Hero& hero, engine::Action<> onComplete);
  void Setup(std::shared_ptr<Hero> hero);
  void GrowthEndTransition(engine::Ref<engine::SceneObject> growthEndEffect);
  bool isAnimation() const { return _isAnimating; }

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void Cleanup() override;
  void OnEnter() override { _ChangePanel("ACTIVE"); }
  engine::Routine OnTransitionIn() override;
  void OnFocusOut() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

 private:
  bool _IsGrowthEnd() const { return viewOptions().Get<bool>("IsGrowthEnd"); }
  void _AddButtons();
  void _SetupTeam();
  void _SetupActive();
  void _SetupPassive();
  void _UpdateFavouriteIcon();
  void _ChangePanel(std::string_view open);
  void _AskForName();
  void _SharePopup();
  engine::Routine SpecialTransition(int score);
  engine::Routine _ChangeTier(int targetTier, int finalExp);

  std::shared_ptr<Hero> _hero;
  std::vector<engine::Ref<CardIcon>> _cardIconList;
  engine::Ref<PassiveSkillPrefab> _passivePrefab;
  engine::Ref<engine::ProgressBar> _endTierBar;
  Thing _confirmButton, _endEffect;
  bool _isAnimating = false;
};
