#pragma once

#include "battle/entry/victory/BattleVictoryView.h"

// The victory screen of a floor that is read, not fought: it counts nothing, and with nothing to show it
// doesn't appear at all.
class StoryVictoryView : public BattleVictoryView {
 public:
  static const engine::ClassInfo& Class();
  engine::Routine OnTransitionIn() override;

 private:
  engine::Routine _CloseSoon();
  engine::Routine _ShowAllPlayerAnimation2();
  engine::Routine _ShowFirstRewardItem2();
};
