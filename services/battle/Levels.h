#pragma once

#include "core/Call.h"

namespace services {

// Raises the player's experience, and with it the level; a new level fills the stamina. Returns the entries
// of `userExp`, one for each level touched: the level, the experience held in it before and after, and its
// need.
std::vector<std::string> GainExperience(const Call& call, Player& player, int64_t exp);

}  // namespace services
