#pragma once

#include "stages/Zones.h"

namespace services {

// In the search zone, a floor's id is a player's uid. This makes the floor's enemy that player's captain, who
// keeps the enemy's skills. Refuses an unknown player.
void ShowRivalIn(Call& call, int64_t uid, Fields& enemy);

}  // namespace services
