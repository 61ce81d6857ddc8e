#pragma once

#include "core/Call.h"

// The machines that draw cards. A draw chooses a rarity by the machine's rates, then any card of it.
namespace services {

constexpr int64_t rarities[] = {10, 20, 30, 40};

bool HasPool(const Fields& machine);
// How often each of the rarities comes. Those of a pool are its cards when it is full.
std::vector<int64_t> Rates(const Call& call, const Fields& machine);
std::vector<const Fields*> CardsOfRarity(const Call& call, int64_t rarity);

// What air does (guilds/Air.h). The first is for the player who is logged in, and refuses other machines than
// those with a free draw.
bool IsFreeDrawDue(Call& call, int64_t machineId);
void BringFreeDrawNearer(Player& player, int64_t machineId, int64_t seconds);

}  // namespace services
