#pragma once

#include "core/Call.h"

// The machines that draw cards. A draw chooses a rarity by the machine's rates, then any card of it.
namespace services {

constexpr int64_t rarities[] = {10, 20, 30, 40};

bool HasPool(const Fields& machine);
// How often each of the rarities comes. Those of a pool are its cards when it is full.
std::vector<int64_t> Rates(const Call& call, const Fields& machine);
std::vector<const Fields*> CardsOfRarity(const Call& call, int64_t rarity);

}  // namespace services
