#pragma once

#include "core/Fields.h"

namespace services {

// What the game tells of a battle in "battleStat". Nobody can check it, so no spoils depend on it.
struct Statistics {
  // What can't be read is 0 and what is too large is cut: a won battle is never refused for it.
  static Statistics Read(std::string_view battleStat);

  int64_t turns = 0;  // of the players
  int64_t combos = 0, bestCombo = 0, tenCombos = 0, bestDamage = 0;
  int64_t skillUses = 0, captainSkillUses = 0;
  int64_t preemptiveKills = 0;  // waves that were won before their enemy moved
  int64_t secondsLeft = 0, fallen = 0, retries = 0;
};

}  // namespace services
