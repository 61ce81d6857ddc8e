#pragma once

#include "rewards/Rewards.h"

namespace services {

// A player's way through a dungeon, level by level on one difficulty.
struct DungeonRun {
  int64_t difficulty = 0;  // 1 to 3; 0 until it has started
  int64_t level = 0;       // from 1
  int64_t keys = 0;
  std::vector<int64_t> chests = {0, 0, 0};  // from plain to splendid
  bool isWon = false;                       // the floor of the last level
  STORED(difficulty, level, keys, chests, isWon)

  static bool Keeps(const Reward& reward) {
    return reward.type == Reward::DungeonKey || reward.type == Reward::Chest;
  }
  void Collect(const Reward& reward);

  std::vector<Fields> Floors(const Call& call, const Fields& zone) const;  // of its level
  // Takes the keys that this floor of its level costs, and moves on by its steps. Returns the records of the
  // level that was left, with this floor cleared.
  std::vector<std::string> Leave(const Call& call, const Fields& zone, const Fields& floor);
  void ShowIn(Fields& zone) const;
};

DungeonRun& RunOf(Call& call, const Fields& zone);

}  // namespace services
