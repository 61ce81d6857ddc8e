#pragma once

#include "core/Player.h"

namespace services {

bool IsCaptain(const Player& player, int64_t heroId);
bool IsTutorInHeroTeam(const Player& player, int64_t tutorId);
void LeaveTutorTeams(Player& player, int64_t tutorId);  // its slots become empty

}  // namespace services
