/*
 * Maps a status id to what it does. `_NewStatus` looks in the table of its side, which falls back
 * on the common one, and `Build` turns the row found into a generic status while handing its rule
 * to the caller. Rows are made by code at each lookup rather than kept, so every status gets
 * outcomes of its own. A row begins from a type and outcomes, and chained calls then adjust its
 * rule.
 */
#include <optional>

#include "battle/skills/outcomes/TableWords.h"
#include "battle/skills/statuses/CharacterStatus.h"
#include "render2d/sprites/Tex.h"

namespace GP {

using namespace Words;

namespace {

using enum StatusType;
// Either one as a row's turns leaves the status's first argument to its outcomes.
constexpr int32_t never = StatusRule::never, wholeBattle = 32767;

// Unless it names its turns, a status reads them first.
struct Row {
  StatusType type;
  // Empty for a status that only counts and shows its icon.
  Outcomes so{};
  StatusRule rule{};

  // This and the other adjusters take only a temporary row and return it by value, so they chain
  // directly on a helper's result: `Stronger().Constant(10)`.
  Row For(int32_t turns) && {
    rule.turns = turns;
    return std::move(*this);
  }
  // The mark that the outcomes which shorten bad statuses look for.
  Row Bad() && {
    rule.isBadStatus = true;
    return std::move(*this);
  }
  // Being kept through a retry and lasting are separate: without a number it never runs out, with
  // 10 it still ends after ten turns.
  Row Constant(int32_t turns = never) && {
    rule.isConstantStatus = true;
    return std::move(*this).For(turns);
  }
  // Replaces the sprites that the type would choose.
  Row Icon(int32_t sprite, int32_t additionalSprite) && {
    rule.overrideIconTex = sprite;
    rule.overrideAdditionalIconTex = additionalSprite;
    return std::move(*this);
  }
};

// clang-format off
Row Faster()      { return {SpdUp, {Raise({Attr::Spd})}}; }
Row Stronger()    { return {AtkUp, {Raise({Attr::Atk})}}; }
Row Greater()     { return {AtkUp, {Raise({Attr::Atk, Attr::Spd, Attr::HP})}}; }
Row Tougher()     { return {HealUp, {Raise({Attr::HP})}}; }
Row Finisher()    { return {AtkUp, {Bonus(New<CalcDmg_TargetHP>(Percent(), CompareMethod::Smaller))}}; }
Row Guarded()     { return {DmgReduce, {Cut()}}; }
Row Capped()      { return {DmgReduce, {New<MaxDmgTakenPerTurn>(Percent())}}; }
Row Charging()    { return {RecoverMP, {New<SO_RecoverMPPerSecond>(Arg())}}; }
// The turns are fixed in the helper itself, so the rows that use it must not expect a first
// argument for them.
Row Countering()  { return Row{Retribute, {New<SO_Retribute>(Percent())}}.For(never); }
Row Mending(Selector whom = nullptr) { return {HealUp, {New<SO_HealEveryTime>(Percent(), std::move(whom), false)}}; }
Row Banning(BubbleType type) { return {BubbleDown, {New<SO_NotSpawnBubbleTypeDuringEnemyRound>(type)}}; }
// A fixed loss that takes no argument: 3 tenths become -0.3. The conversion to `Long` comes before
// the division, since in plain integers 3 / -10 would be 0.
Outcome Lower(Attr attr, int32_t tenths) { return Raise({attr}, Const(Long(tenths) / -10)); }

// The ids that mean the same on both sides.
std::optional<Row> CommonRow(int32_t id) {
  // Ids from 20000 on come from an active skill of the other side. They can be harsher than the
  // plain id: 9 lowers the speed by 0.1 and 20009 by 0.3, and 20010 blocks healing on top of the
  // damage of 10. For 11 to 13 both forms are the same.
  switch (id) {
    case 1: case 21: case 38: case 42: case 43:                 return Faster();
    case 2: case 5: case 20: case 22: case 25: case 39: case 41: return Stronger();
    case 3: case 23: case 40:                                   return Guarded();
    case 24:             return Mending();
    case 14:             return Row{BubbleUp, {New<SO_IncreaseBubbleElementProb>(Arg(), Arg())}};
    case 15:             return Row{BubbleUp, {New<SO_IncreaseBubbleSizeProb>(BubbleSize::Large, Arg())}};
    case 16: case 26:    return Row{BubbleUp, {New<SO_IncreaseBubbleSpawnNum>(Arg(), true)}};
    case 17:             return Row{BubbleUp, {New<SO_IncreaseBubbleSpawnNum>(Arg(), false)}};
    case 9:              return Row{Slow, {Lower(Attr::Spd, 1)}}.Bad();
    case 20009:          return Row{Slow, {Lower(Attr::Spd, 3)}}.Bad();
    case 10:             return Row{Burn, {New<SO_TakeDmgPerTurnStart>()}}.Bad();
    case 20010:          return Row{Burn, {New<SO_TakeDmgPerTurnStart>(), New<SO_BlockHeal>()}}.Bad();
    case 11: case 20011: return Row{Tired, {New<SO_LockAtk>()}}.Bad();
    case 12: case 20012: return Row{Silence, {New<SO_LockActiveSkill>()}}.Bad();
    case 13: case 20013: return Row{Fear, {Lower(Attr::Atk, 1)}}.Bad();
    // Empty tells the caller that no table has the id.
    default:             return std::nullopt;
  }
}

std::optional<Row> PlayerRow(int32_t id) {
  // Ids from 40000 on come from players' passives, as 40000 plus the effect id. Five of them,
  // 40065, 40066, 40067, 40071 and 40072, are also what the blocks in the field give, so changing
  // those rows changes the blocks.
  switch (id) {
    case 40055: case 40066: case 40075: case 40081: return Faster();
    case 40056: case 40065: case 40076: case 40083: return Stronger();
    case 40057: case 40071: case 40077: case 40085: return Guarded();
    case 47: case 40010: case 40015: case 40032:    return Stronger().For(wholeBattle);
    case 40016: return Faster().For(wholeBattle);
    case 40017: return Tougher().For(wholeBattle);
    case 40018: return Greater().For(wholeBattle);
    case 40089: return Greater();
    // Without outcomes, this row and the next are there for their icons.
    case 40047: return Row{DmgReduce}.For(never);
    case 40048: return Row{SpdUp}.For(never);
    case 40069: return Row{AtkUp, {Raise({Attr::Atk}, New<NumSameElementPlayerLongObj>(true))}}.For(never);
    case 40100: return Row{AtkUp, {Raise({Attr::Atk}, New<NumDifferentElementPlayerLongObj>(true))}}.For(never);
    case 40070: return Finisher().For(never);
    // 0 is a real number of turns here; only -1 would take it from the first argument. The
    // enemies' counterpart 10079 has 1.
    case 40079: return Row{AtkUp, {Boost()}}.For(0);
    // Each side has its own row for 8 because the hits that are cut differ: any hit here, normal
    // and special attacks for enemies.
    case 8:     return Row{DmgReduce, {Cut(Hits::Any, New<CalcDmg_AttackElement>())}};
    case 40073: return Capped().For(never);
    case 40067: return Mending();
    // Names the bearer as the one to heal, where 40067 leaves the selector empty.
    case 40020: return Mending(New<CSelector_Self>()).For(wholeBattle);
    case 40072: return Charging();
    case 40063: return Countering();
    case 18: case 27:       return Row{LineUp, {Raise({Attr::shootingLineLength})}};
    case 19:                return Row{LineUp, {Raise({Attr::shootingLineWidth})}};
    // The counterparts of 18, 27 and 19 from the other side: the same attributes, but lowered and
    // marked as bad.
    case 20018: case 20027: return Row{LineDown, {Raise({Attr::shootingLineLength}, MinusPercent())}}.Bad();
    case 20019:             return Row{LineDown, {Raise({Attr::shootingLineWidth}, MinusPercent())}}.Bad();
    // The provocations have no outcomes, as the enemies' aim reads their type. 28 is the good one,
    // while 20028, forced on a player by the other side, is bad.
    case 28:    return Row{GoodProvoke};
    case 20028: return Row{Provoke}.Bad();
    // Reached only by ids without a row above, so a row here takes precedence over the common one.
    default:    return CommonRow(id);
  }
}

std::optional<Row> EnemyRow(int32_t id) {
  // The icons of shields, whose skills cut the damage.
  if ((id >= 10049 && id <= 10060) || (id >= 10090 && id <= 10099)) return Row{DmgReduce}.Constant();
  // The ranges above are tested first and include both ends, so a case for 10049 to 10060 or 10090
  // to 10099 would never be reached. 10089 and 10100 lie just outside and have their rows here.
  switch (id) {
    case 10019: case 10047: case 10064: case 10071: case 10086: case 10087: case 10088:
                            return Row{DmgReduce}.Constant();
    case 10075: case 10081: return Faster();
    case 10076: case 10083: return Stronger();
    case 10077: case 10085: return Guarded();
    case 10065: case 10100: return Stronger().Constant();
    // Kept through a retry, yet it ends after ten turns, unlike 10065 and 10100.
    case 10010: return Stronger().Constant(10);
    case 10015: return Stronger().Constant(wholeBattle);
    case 10016: return Faster().Constant(wholeBattle);
    case 10017: return Tougher().Constant(wholeBattle);
    case 10018: return Greater().Constant(wholeBattle);
    case 10089: return Greater();
    case 10066: return Faster().Constant();
    case 10048: return Row{SpdUp}.Constant();
    case 10070: return Finisher().Constant();
    case 10079: return Row{AtkUp, {Boost()}}.For(1);
    case 8:     return Row{DmgReduce, {Cut(Hits::NormAndSpecialAtk, New<CalcDmg_AttackElement>())}};
    // The only row with sprites of its own; its type alone would show the same icon as the other
    // damage cuts.
    case 10074: return Row{DmgReduce, {Cut(Hits::NormAndSpecialAtk)}}.Constant()
                           .Icon(Tex::main::shieldIconSpecial, Tex::main::iconSpecial);
    case 10073: return Capped().Constant();
    case 10067: return Mending().Constant();
    case 10072: return Charging().Constant();
    case 10063: return Countering();
    case 34:    return Banning(BubbleType::ChangeDirection);
    case 35:    return Banning(BubbleType::Split);
    case 36:    return Banning(BubbleType::Net);
    case 37:    return Banning(BubbleType::Heal);
    // For an enemy, 28 gives the plain provocation and isn't marked as bad.
    case 28:    return Row{Provoke};
    default:    return CommonRow(id);
  }
}
// clang-format on

template <class Side>
std::shared_ptr<Side> Build(const std::optional<Row>& row, StatusRule& rule) {
  // For an unknown id the caller's rule stays untouched and the result is null.
  if (!row) return nullptr;
  rule = row->rule;
  return std::make_shared<GenericStatus<Side>>(row->type, row->so);
}

}  // namespace

// Id 0 skips the tables and leaves the rule as it came. Null means that no row has the id, which
// the caller must handle.
std::shared_ptr<PlayerStatus> PlayerStatus::_NewStatus(int32_t id, StatusRule& rule) {
  return id == 0 ? New<EmptyPlayerStatus>() : Build<PlayerStatus>(PlayerRow(id), rule);
}

std::shared_ptr<EnemyStatus> EnemyStatus::_NewStatus(int32_t id, StatusRule& rule) {
  return id == 0 ? New<EmptEnemyStatus>() : Build<EnemyStatus>(EnemyRow(id), rule);
}

}  // namespace GP
