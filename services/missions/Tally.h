#pragma once

#include "missions/Deeds.h"

namespace services {

// What a player has done for one group of missions or one bingo board.
struct Tally {
  // Of each deed, by its value. All are with the highest one if no mission asks for others.
  std::map<Deed, std::map<int64_t, int64_t>> times;
  std::map<int64_t, int64_t> tutors;  // the most that the player has had of each rarity
  STORED(times, tutors)

  void Count(const Call& call, Player& player, Deed deed, int64_t value);

  // Of a row with a "kind", a "parameter" and a "target". It stops at the target.
  int64_t Progress(const Fields& mission) const;
  bool Completes(const Fields& mission) const { return Progress(mission) == mission.Number("target"); }
};

// The two features that keep tallies.
void CountForMissions(Call& call, Player& player, Deed deed, int64_t value);
void CountForBingo(Call& call, Player& player, Deed deed, int64_t value);

}  // namespace services
