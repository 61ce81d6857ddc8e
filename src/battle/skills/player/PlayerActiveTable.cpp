/*
 * Maps the effect id of a player's active skill to a newly built tree. A row is either a generic
 * skill around one outcome, or a skill that hands a status to chosen players or to enemies, for
 * players sometimes at a price in HP. The tree is bare when it leaves here: PlayerActSkill::Create
 * gives it its info afterwards.
 */
#include "battle/skills/outcomes/TableWords.h"
#include "battle/skills/statuses/StatusSkills.h"

namespace GP {

using namespace Words;

namespace {

using Row = std::shared_ptr<PlayerActSkill>;

Row Do(Outcome outcome) {
  return New<AK_Generic>(Outcomes{std::move(outcome)});
}
// The status of the same id, in StatusTables.cpp.
Row StatusFor(PlayerSelector whom, Outcomes price = {}) {
  return New<AK_AddPlayerStatus>(std::move(whom), std::move(price));
}

PlayerSelector Self() {
  return New<PSelector_Self>();
}
PlayerSelector Team() {
  return New<PSelector_WholeTeam>();
}
PlayerSelector Healthiest() {
  return New<PSelector_HP_Rate>(false);
}
// The price of a status: an argument of 30 costs a share of 0.3.
Outcome LoseHP(PlayerSelector who) {
  return New<SO_ReduceHPPercent>(std::move(who), Percent());
}

}  // namespace

// clang-format off
Row PlayerActSkill::_NewSkill(int32_t id) {
  switch (id) {
    // A known id without an effect, so unlike an id without a row it is not logged.
    case 0:  return New<EmptyActiveSkill>();
    case 1: case 2: case 3: case 14: case 15: case 16: case 17: case 18: case 19: case 28:
             return StatusFor(Self());
    case 4:  return Do(New<SOA_Heal>(Percent(), nullptr, true, nullptr));  // the weakest
    case 5:  return StatusFor(Self(), {PayHP()});
    case 6:  return Do(Attack());
    case 7:  return Do(New<SOA_DelayATB>(Arg()));
    case 8: case 21: case 22: case 23: case 24: case 26: case 27: case 47:
             return StatusFor(Team());
    case 9: case 10: case 11: case 12: case 13:
             return New<AK_AddEnemyStatus>(true);
    case 20: return StatusFor(New<PSelector_Element>());
    case 25: return StatusFor(Team(), {LoseHP(Team())});
    case 29: return Do(New<SO_AddMP>(Arg()));
    case 30: return Do(SpawnElement());
    case 31: return Do(New<SOA_ReduceAllNewBadStatusTime>(Team(), Arg(), true));
    case 32: return Do(Spawn());
    case 34: return Do(Spawn(BubbleType::ChangeDirection));
    case 35: return Do(Spawn(BubbleType::Split));
    case 36: return Do(Spawn(BubbleType::Net));
    case 37: return Do(Spawn(BubbleType::Heal));
    case 38: case 39:
             return StatusFor(New<PSelector_RandWithoutSameStatusPerRound>(false));
    case 40: return StatusFor(New<PSelector_HP_Rate>(true));
    // Status and price get a selector object each, built alike, so neither shares state with the
    // other.
    case 41: return StatusFor(Healthiest(), {LoseHP(Healthiest())});
    case 42: return Do(New<SOA_AlterATB>(New<PSelector_Speed>(true), Arg()));
    case 43: return Do(New<SOA_AlterATB>(New<PSelector_Self>(true), Arg()));
    case 44: return Do(New<SOA_ConcentrateBubbles>());
    case 45: return Do(SpawnTwoElements());
    // "All" are the players alone: the selector is computed before any wave exists.
    case 46: return Do(New<SOA_Heal>(Percent(), New<CSelector_All>(), false,
                                     PercentOf(LongObjCharAttrPercent::AttrType::atk, When::SelfActiveSkillUsed)));
    // Ids without a row, such as 33, end here. Create takes the null as unknown, logs it and puts
    // an EmptyActiveSkill in its place.
    default: return nullptr;
  }
}
// clang-format on

}  // namespace GP
