#pragma once

#include "stages/Zones.h"

namespace services {

// Points belong to one period of one zone.
void AddPoints(Call& call, int64_t uid, const Fields& zone, int64_t period, int64_t points);

// The record `pvpScore`: where the player stands in the running zone of this type, `Normal` or `Event`.
Json Standing(Call& call, ZoneType type);

}  // namespace services
