#pragma once

#include <memory>

#include "data/game/GameEnums.h"

class ZoneInfo;

// The event zone on display, or else the boss zone; null without one. Its battles pay the bonuses that cards
// show.
std::shared_ptr<ZoneInfo> ZoneOfEventBonus();
// What that zone adds for a tutor, in percent; 0 without one and for the other tutors.
float EventBonus(int32_t monsterId, int32_t level, Game::Rare rare);
