#pragma once

#include "guilds/Guild.h"

// What the sample players do in guilds. Their own stand in the table "residentGuilds", and are made when the
// server starts. How they give air is told in Air.cpp.
namespace services {

inline bool IsResident(int64_t uid) {
  return uid >= firstSampleUid;
}

// The applications of the player who is logged in, to the guilds that residents lead.
void LetResidentsApprove(Call& call);
// Some of those with the fewest guilds join a new one, or apply to it.
void BringResidentsTo(Call& call, const Guild& guild);
bool AsksForAirDaily(const Call& call, int64_t uid);

}  // namespace services
