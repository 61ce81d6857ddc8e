#pragma once

#include "app/view/BaseView.h"
#include "ui/layout/ScreenLayout.h"

// One condition of a battle: its icon, and a sentence whose number stands out.
class GrowthBattleDetailUnit : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  enum class ConditionType : int32_t { none, allKill, survival, combo, elementNum, elementCombo, count };

  void Show(ConditionType type, int32_t param);

  // They lie on each other: the top one shows only the words, the bottom one only the number.
  engine::Ref<engine::Label> detailLBLTOP, detailLBLBOT;
  engine::Ref<engine::SpriteWidget> icon, aElement;
};

// A banner with what it takes to win a battle: "Condition1" with "Param1", and maybe "Condition2" with
// "Param2". It passes by itself, and then runs "EndAction". No door leads to it.
class GrowthBattleDetailView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  engine::Routine OnTransitionIn() override;
  void OnExit() override { StopAllRoutines(); }
  bool OnBackButtonEvent() override { return true; }  // it passes by itself

 private:
  engine::Routine _Pass();

  ScreenLayout _layout;
  engine::Ref<GrowthBattleDetailUnit> _unit1, _unit2;
};
