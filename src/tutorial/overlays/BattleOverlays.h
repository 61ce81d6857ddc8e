#pragma once

#include "tutorial/overlays/TutorialOverlay.h"

class RewardIcon;
namespace GP {
class GPTutorialProxy;
}

// The five lessons of the first battle. The proxy starts each when the one before has been done.
class TutorialBattleView : public TutorialOverlay {
 public:
  static const engine::ClassInfo& Class();
  static engine::Vector2 GetPlayerCenter(int32_t index) { return {float(index) * 160 - 240, -378}; }
  static engine::Vector2 GetPlayerSize() { return {162, 375}; }

  engine::Routine OnTransitionIn() override;

  void BattleTutorial1();  // dragging
  void SetDragDir();
  void OnDragStepShoot() { ClearPointer(); }
  void OnDragStepDone();     // what bubbles do
  void OnDragStepDone1_2();  // the skill
  void OnUseSkill();
  void OnSkillTurnEnd();  // the king strikes back
  void OnBossTurnEnd();   // somebody has fallen

 private:
  engine::Routine _SetProxy();
  engine::Routine _TutorialBossMp();
  engine::Routine _Resume(engine::Routine fade, void (GP::GPTutorialProxy::*then)());

  std::shared_ptr<GP::GPTutorialProxy> _gpTutorialProxy;
};

// Over the victory screen: shows the prize, and points at OK.
class TutorialBattleResultView : public TutorialOverlay {
 public:
  static const engine::ClassInfo& Class();

  engine::Routine OnTransitionIn() override;
  void OnClickButton(Thing button) override;
  void Cleanup() override;

 private:
  engine::Routine _CheckVictoryView();

  engine::Ref<RewardIcon> _reward;
};
