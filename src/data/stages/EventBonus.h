#pragma once

#include "data/game/GameEnums.h"

// What the event zone on display, or else the boss zone, adds for a tutor, in percent; 0 without one and for
// the other tutors.
float EventBonus(int32_t monsterId, int32_t level, Game::Rare rare);
