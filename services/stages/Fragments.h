#pragma once

#include "stages/Zones.h"

namespace services {

// Boss and hell zones drop a fragment of their own, and the game shows how many each has given the player.
// Other rewards don't count.
void CountFragments(Player& player, const Fields& zone, const std::vector<Reward>& rewards);

}  // namespace services
