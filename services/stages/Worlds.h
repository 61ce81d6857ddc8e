#pragma once

#include "rewards/Rewards.h"

namespace services {

// The worlds of the main line, whose floors all lie in one zone.

// A world is open once one of its floors is.
std::vector<std::string> WorldRecords(const Call& call, const std::vector<Fields>& openFloors);

// What the last floor of a world gives: the first of the world's two tutors, or the second to a player whose
// first hero looks like that one. None for other floors.
std::optional<Reward> WorldCard(Call& call, const Fields& floor);

}  // namespace services
