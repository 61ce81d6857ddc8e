#pragma once

#include "stages/Zones.h"

namespace services {

// Adds to the player's points in a period of a zone. The rewards for points come by mail when they are
// reached, and those for the rank at the first login after the period.
void AddPoints(Call& call, const Fields& zone, int64_t period, int64_t points, int64_t bonus);

}  // namespace services
