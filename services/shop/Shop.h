#pragma once

#include "core/Api.h"

namespace services {

// The shop, the exchange of level-up items, and the machines that draw cards.

void ListShop(Call& call);
void BuyInShop(Call& call);
void ListExchange(Call& call);
void BuyInExchange(Call& call);

void ListMachines(Call& call);
void DrawCards(Call& call);
void DrawFromPool(Call& call);
void ResetPool(Call& call);

}  // namespace services
