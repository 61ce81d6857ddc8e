#pragma once

#include "core/Player.h"

namespace services {

// The stages of the main line that the player has cleared, and the next one.
Json OpenFloors(const Player& player, const Tables& master, int64_t now);

}  // namespace services
