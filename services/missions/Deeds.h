#pragma once

#include "core/Call.h"

namespace services {

// What players do that missions ask for, and the value that goes with it. The numbers are stored.
enum class Deed {
  RaisedHero = 1,    // the story
  WonBattle = 2,     // its best combo
  ClearedFloor = 3,  // the floor
  LoggedIn = 4,      // for the first time that day
  DrewCard = 5,      // its rarity
  GotNewTutor = 6,
  Reinforced = 7,  // a preview is none
  ChangedProfile = 8,
};

// Counts it for every group of missions and every bingo board that the player can play now. Call it in the
// request in which the deed is done, before `ReplyUser`, which tells how many missions wait to be claimed.
// The reply also tells how far the missions are: their page may lie behind the one from which the player
// asks. That moves the reply's other members, so hold no reference to one while this is called, nor while a
// reward is received.
void CountDeed(Call& call, Player& player, Deed deed, int64_t value = 0);

}  // namespace services
