#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "support/BattlePlayer.h"
#include "support/Party.h"

// How a battle would go that has just been entered. Each rehearsal plays it to its end, with its own chance
// and in a process of its own, so that the battle itself still stands at its beginning.
//
//   hero.Enters(1011);
//   Rehearsals careless = Rehearse(hero.GetDrive(), {.usesSkills = false, .aims = false}, 30);
//   EXPECT_LT(careless.Wins(), 15);
struct Rehearsal {
  bool isWon = false;
  int32_t shots = 0;
  int32_t turns = 0, turnsOfLastWave = 0;  // everybody's, as the battle counts them
  int32_t wave = 0;                        // in which it ended
};

struct Rehearsals : std::vector<Rehearsal> {
  int32_t Wins() const;
  // Of those that were won: the middle one of all.
  double MiddleOfWon(int32_t Rehearsal::*figure) const;
};

// Up to `atOnce` of them run side by side.
Rehearsals Rehearse(Drive& drive, const BattlePlayer::Habits& habits, int times, int atOnce = 2);

// How a floor goes that a party plays together. Each rehearsal has a server and a room of its own, so no game
// may run in this process. The shots are everybody's. Until the floor is open, `daysAhead` go by, and its
// host does what opens it.
Rehearsals RehearseTogether(const Party::Options& party, int32_t floorId, const BattlePlayer::Habits& habits,
                            int times, int32_t daysAhead = 0,
                            const std::function<void(Adventurer&)>& opensIt = {}, int atOnce = 2);
