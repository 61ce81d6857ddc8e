/*
 * Feeds scripts to an enemy and checks which action it takes for a turn, its HP and its maximum
 * HP. Script lines read "turn=mod:[period],HP:[condition],[action],[weight]"; those that match the
 * turn and HP compete by weight, and the choice is remembered by the enemy object. The last test
 * covers the separate record that lists an enemy's skills.
 */
#include <gtest/gtest.h>

#include <set>

#include "data/skills/EnemyActions.h"

using Gorsefin::EnemyAction;

namespace {

TEST(EnemyAction, FollowsItsScript) {
  struct Turn {
    int32_t turn;
    float hpPercent;
    int32_t action;
  };
  struct Case {
    const char* script;
    std::vector<Turn> turns;
  };
  // With mod 2, line "1" serves turns 1, 3, 5 and line "2" the even ones; an empty mod matches
  // that one turn, and a turn without a line gives 0. The limit stands left of the operator:
  // [<=50] holds when 50 <= HP, so 50 and 80 give action 2 and 49.5 gives 1. Unreadable lines are
  // skipped, and a weight of 0 is never drawn.
  const Case cases[] = {
      {"1=mod:[1],HP:[],[0],[100],", {{1, 100, 0}, {7, 1, 0}}},
      {"1=mod:[2],HP:[],[1],[100],\n2=mod:[2],HP:[],[0],[100],",
       {{1, 100, 1}, {2, 100, 0}, {3, 100, 1}, {4, 1, 0}, {5, 50, 1}}},
      {"1=mod:[],HP:[],[1],[100],", {{1, 100, 1}, {2, 100, 0}, {3, 100, 0}}},
      {"1=mod:[1],HP:[<=50],[2],[100],\n1=mod:[1],HP:[>50],[1],[100],",
       {{1, 50, 2}, {2, 49.5f, 1}, {3, 80, 2}}},
      {"1=mod:[1],HP:[<50],[2],[100],\r\n1=mod:[1],HP:[>=50],[1],[100],\r\n", {{1, 50, 1}, {2, 51, 2}}},
      {"not a script\n1=mod:[1],HP:[],[3],[0],\n1=mod:[1],HP:[],[2],[9],", {{1, 9, 2}, {2, 9, 2}}},
  };
  for (const auto& [script, turns] : cases) {
    EnemyAction enemy(script);
    for (auto [turn, hp, action] : turns)
      EXPECT_EQ(enemy.GetAction(turn, Long(hp), 100), action) << script << "\nturn " << turn;
  }
}

TEST(EnemyAction, DrawsByWeightAndStaysWithIt) {
  std::set<int32_t> drawn;
  // With equal weights, 100 fresh enemies all draw the same action about once in 2^99 runs.
  for (int i = 0; i < 100; ++i) {
    EnemyAction enemy("1=mod:[1],HP:[],[1],[50],\n1=mod:[1],HP:[],[2],[50],");
    int32_t first = enemy.GetAction(3, 60, 100);
    drawn.insert(first);
    for (int again = 0; again < 5; ++again) ASSERT_EQ(enemy.GetAction(3, 60, 100), first);
  }
  EXPECT_EQ(drawn, (std::set<int32_t>{1, 2}));
}

TEST(EnemyAction, ChoosesAnewWhenItsHPCrossesALimit) {
  const char* script = "1=mod:[2],HP:[<=50],[2],[100],\n1=mod:[2],HP:[>50],[1],[100],";
  struct Case {
    int32_t turn;
    int32_t before, now;
    bool anew;
  };
  // Going from 80 to 50 changes nothing, because 50 <= 50 still holds. On turn 3 the first choice
  // stays even across the limit.
  for (auto [turn, before, now, anew] : {Case{1, 80, 40, true},
                                         {1, 80, 60, false},
                                         {1, 80, 50, false},
                                         {1, 40, 80, true},
                                         {3, 80, 40, false}}) {
    EnemyAction enemy(script);
    int32_t first = enemy.GetAction(turn, before, 100);
    EXPECT_EQ(enemy.GetAction(turn, now, 100) != first, anew) << turn << ": " << before << " to " << now;
  }
}

TEST(EnemyActions, ReadItsRecord) {
  EnemyActions actions;
  actions.SetParam("7|101,1|102,2|0,0|103,1|0,0|0,0|0,0|0,0|0,0|0,0");
  // Counting stops at the first "0,0", so 103 behind the gap isn't included.
  EXPECT_EQ(actions.GetValidSkillCount(), 2);
  EXPECT_EQ(actions.skill_data[1].level, 2);
  EXPECT_THROW(actions.SetParam("7|101"), std::invalid_argument);
}

}  // namespace
