#pragma once

#include "core/Player.h"

namespace services {

// The raising run in which the player is, by its hash; empty without one.
std::string OpenRunOf(Player& player);

}  // namespace services
