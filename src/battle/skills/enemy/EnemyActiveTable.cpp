/*
 * Turns the effect id of an enemy's active skill into a tree of nodes. Ids under one label get the
 * same tree, and differ in the arguments and the info that they are given afterwards. Arguments
 * are read once the tree stands, so the order of its nodes decides which argument goes where.
 */
#include "battle/skills/outcomes/TableWords.h"
#include "battle/skills/statuses/StatusSkills.h"

namespace GP {

using namespace Words;

namespace {

using Row = std::shared_ptr<EnemyActSkill>;

Row Do(Outcome outcome) {
  return New<BAK_Generic>(Outcomes{std::move(outcome)});
}

}  // namespace

// The statuses are in StatusTables.cpp.
// clang-format off
Row EnemyActSkill::_NewSkill(int32_t id) {
  switch (id) {
    case 0:  return New<EmptyEnemyActSkill>();
    case 1: case 2: case 3: case 8: case 14: case 15: case 16: case 17: case 20: case 21: case 22: case 23:
    case 24: case 26: case 34: case 35: case 36: case 37: case 38: case 39: case 40: case 42: case 43:
             return New<BAK_AddEnemyStatus>(Outcomes{});
    case 4:  return Do(Heal());
    case 5: case 25: case 41:
             return New<BAK_AddEnemyStatus>(Outcomes{PayHP()});
    case 6:  return Do(Attack());
    case 7:  return Do(New<SOA_DelayATB>(Arg()));
    case 9: case 10: case 11: case 12: case 13:
             return New<BAK_AddPlayerStatus>(/*isUseChance=*/true, /*isTargetAll=*/false);
    case 18: case 19:
             return New<BAK_AddPlayerStatus>(/*isUseChance=*/false, /*isTargetAll=*/false);
    case 27: return New<BAK_AddPlayerStatus>(/*isUseChance=*/false, /*isTargetAll=*/true);
    case 28: return New<BAK_AddLowHPPlayerStatus>();
    case 29: return Do(New<SO_AddMP>(Arg()));
    case 30: return Do(SpawnElement());
    case 31: return Do(New<SOA_ReduceAllNewBadStatusTime>(Arg(), true));
    case 32: case 44:
             return Do(Spawn());
    case 45: return Do(SpawnTwoElements());
    case 90001: return Do(New<SOA_RemoveGoodStatus>(New<PSelector_WholeTeam>()));
    case 90002: return Do(New<SOA_SetPlayerHPOne>());
    // Null tells EnemyActSkill::Create that the effect is unknown. It then logs the id and uses
    // the empty skill, which id 0 gets without a log entry.
    default: return nullptr;
  }
}
// clang-format on

}  // namespace GP
