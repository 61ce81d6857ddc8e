/*
 * Declares request handlers of one shape: each takes the `Call` alone and returns nothing, so its
 * parameters and its answer both travel through that object.
 */
#pragma once

#include "core/Api.h"

namespace services {

void DataConfig(Call& call);
void Watchdog(Call& call);

void ChangeName(Call& call);
void ChangeIntroduction(Call& call);
void SaveHeroTeam(Call& call);
void SaveTutorTeam(Call& call);
void SaveTeamName(Call& call);
void SavePreference(Call& call);
void Portfolio(Call& call);
void SaveFavourite(Call& call);
void SaveHelper(Call& call);

void PurchaseStamina(Call& call);
void PurchaseTicket(Call& call);
void PurchaseInventory(Call& call);

}  // namespace services
