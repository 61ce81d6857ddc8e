/*
 * Maps the effect id of a player's passive skill to a newly built tree of one or two outcomes. The
 * helpers above the switch capture the recurring shapes: an outcome with its cut-in, a stronger
 * attack after a certain shot, a status for a teammate after one. Conditions are attached to
 * outcomes or wrapped around them, and the value objects decide how many arguments a row uses up:
 * Arg() takes one, Const() none. PlayerPassiveSkill::Create supplies the arguments once the tree
 * is complete.
 */
#include "battle/skills/core/Element.h"
#include "battle/skills/outcomes/TableWords.h"
#include "battle/skills/player/PlayerSkills.h"

namespace GP {

using namespace Words;

namespace {

using Row = std::shared_ptr<PlayerPassiveSkill>;
using Type = BubbleType;
using Size = BubbleSize;

Row Do(Outcome outcome) {
  return New<PK_Generic>(Outcomes{std::move(outcome)});
}
Row Do(Outcome first, Outcome second) {
  return New<PK_Generic>(Outcomes{std::move(first), std::move(second)});
}
// With its label.
Row Show(const Outcome& outcome) {
  return Do(outcome->SetDisplayCutin());
}

// The last shot ate at least so many.
Condition Ate(Type type, Size size, Value count = Arg()) {
  // LargerEqual makes the count a minimum: with 3, three or more will do. Rows that pass Const(1)
  // ask for a single bubble and leave the arguments to what follows.
  return New<SC_EatenBubbleThisRound>(type, size, std::move(count), CompareMethod::LargerEqual, false, false);
}
// The comparison is open because row 60 needs the reverse, a shot with too few of an element.
Condition AteElement(Value element, Value count, CompareMethod compare = CompareMethod::LargerEqual) {
  return New<SC_EatenBubbleThisRound>(std::move(element), std::move(count), compare, false, false);
}

// A stronger normal attack after such a shot. The condition's arguments, then percent.
Row Combo(Condition shot) {
  // The condition hangs on the boost itself. In row 59, arguments of 5 and 30 mean that at least
  // five normal bubbles must be eaten, and 30 is then the percent of the boost.
  return Show(Boost(New<CalcDmg_AtkType>(std::vector{TakeDmgType::Norm}))->SetAssociativeSC(std::move(shot)));
}
// Both elements are held to one shared count. The second condition refers to the first one's value
// through LongObjRelative with an offset of 0; an Arg() of its own would take the next argument,
// which is the percent. With 3 and 30, the shot needs three or more of each element, and 30 goes
// to the boost.
Row ElementCombo(int32_t element1, int32_t element2) {
  Value count = Arg();
  return Combo(New<SC_MultiAnd>(std::vector{AteElement(Const(element1), count),
                                            AteElement(Const(element2), New<LongObjRelative>(count, 0))}));
}

Selector Somebody() {
  return New<PSelector_RandWithoutSameStatusPerRound>(false);
}
// A status for somebody after such a shot of the owner.
Row Cheer(int32_t status, Condition shot) {
  // PlayerEndEatGem is not tied to the owner, unlike the PlayerSelfEndEatGem of row 58, so the
  // isSelfRoundOnly flag is what limits this to the owner's shots.
  return Show(New<SO_AddStatusWhenConditionMet>(status, std::move(shot), When::PlayerEndEatGem, Somebody(),
                                                /*isSelfRoundOnly=*/true, false, true, false));
}
Row StatusBlock(ObstacleAddStatusType type) {
  return Show(New<SO_AddStatusObstalce>(type, New<PSelector_Current>()));
}
// The value is added to dodge as it stands, not as a share of the base. An argument of 30 thus
// gives -30 in row 40 and 30 in row 41.
Outcome Dodge(Value value) {
  return New<SO_AlterAttribute>(nullptr, std::move(value), Attr::dodge, ModifyAttrType::Add, 0);
}

}  // namespace

// clang-format off
Row PlayerPassiveSkill::_NewSkill(int32_t id) {
  // The rows' statuses have ids of their own, shifted by fromPlayerPassive: row 20 gives
  // fromPlayerPassive + 20. The bound keeps a huge unknown id from overflowing the sum; such an id
  // has no row anyway.
  const int32_t status = id <= 100 ? StatusInfo::fromPlayerPassive + id : 0;  // in StatusTables.cpp
  switch (id) {
    // Known ids without an effect here, so they are not logged as unknown.
    case 0: case 1: case 6: case 7:
             return New<EmptyPlayerPassSkill>();
    case 2:  return Do(Resist());
    case 3:  return Do(Raise({Attr::HP}));
    case 4:  return Do(Raise({Attr::Atk}));
    case 5:  return Do(Raise({Attr::Spd}));
    // Two limits hold at once: the kind of hit, and a filter on the attacker's element.
    case 8:  return Do(Cut(Hits::NormAndSpecialAtk, New<CalcDmg_AttackerBetterElement>()));
    case 9:  return Do(StartMP());
    case 10: return Do(StatusAt(status, When::PlayerDie));
    case 11: return Do(Bonus(New<CalcDmg_AttackerBetterElement>()));
    case 12: return Do(BonusByMP());
    case 13: return Do(New<SO_IncreaseBubbleSizeProb>(Size::Large, Arg()));
    // Reads a chance and a count: 30 and 2 mean two bubbles at a chance of 30. Rows 34 to 37 fix
    // the count at one and read the chance alone.
    case 14: return Do(MaySpawn(Type::Norm, Arg()));
    case 15: case 16: case 17: case 18:
             return Do(StatusAfterTurns(status));
    case 19: return Do(Armour());
    case 20: case 32:
             // The condition is looked at again whenever the owner's HP change, with 40 % as the
             // limit.
             return Do(StatusWhile(status, LowHP(), When::SelfHPChange, /*renew=*/false));
    case 21: return Do(Bonus(New<CalcDmg_DefenderGender>(Game::Gender::Male)));
    case 22: return Do(Bonus(New<CalcDmg_DefenderGender>(Game::Gender::Female)));
    case 23: return Do(Bonus(New<CalcDmg_DefenderElement>()));
    case 28: return Do(Raise({Attr::shootingLineLength}));
    case 29: return Do(Raise({Attr::shootingLineWidth}));
    case 30: return Show(While(New<SC_EnemyHasBadStatus>(false), When::EndTurn, Bonus()));
    case 31: return Do(New<SO_HealEveryAtk>(Percent()));
    case 33: return Do(ShortenBadStatuses(When::PlayerAddStatus));
    case 34: return Do(MaySpawn(Type::Split, Const(1)));
    case 35: return Do(MaySpawn(Type::Heal, Const(1)));
    case 36: return Do(MaySpawn(Type::ChangeDirection, Const(1)));
    case 37: return Do(MaySpawn(Type::Net, Const(1)));
    case 38: return Do(New<SO_ActivateWhenConditionMet>(nullptr, When::SelfStartNormTurn, true,
                                                        Outcomes{New<SOA_AlterMP>(SOA_AlterMP::Type::Add, Arg())}));
    case 39: return Show(New<SO_AlterGameSetting>(Arg(), GPSettingAttrType::GPTime, ModifyAttrType::Add, 0));
    case 40: return Do(Dodge(Minus()));
    case 41: return Do(Dodge(Arg()));
    // Two raises, each with its own percent: 20 and 30 lengthen the preview line by 0.2 and the
    // shooting line by 0.3 of their bases.
    case 42: return Do(Raise({Attr::previewLineLength}), Raise({Attr::shootingLineLength}));
    // A fixed share of 1 adds the whole base once more, which doubles the line, and reads no
    // argument.
    case 43: return Do(Raise({Attr::previewLineLength}, Const(1)));
    case 44: return Do(Critical());
    case 45: return Do(Cut(), ShortenBadStatuses(When::PlayerAddStatus));
    case 46: return Do(New<SO_ActiavateWhenUseSkill>(New<SOA_Heal>(Percent(), nullptr, true, nullptr)));
    // The cut carries its condition itself, while the status follows the owner's MP changes. Each
    // has its own FullMP object.
    case 47: return Do(Cut()->SetAssociativeSC(FullMP()),
                       StatusWhile(status, FullMP(), When::SelfMPChange, /*renew=*/true));
    case 48: return Do(While(FullMP(), When::SelfMPChange, Raise({Attr::Spd})),
                       StatusWhile(status, FullMP(), When::SelfMPChange, /*renew=*/true));
    // C++ leaves open which Arg() is built first. That does not matter, since they are alike and
    // read nothing until the tree is finished: the element, then the count, then the percent.
    case 49: return Combo(AteElement(Arg(), Arg()));
    case 50: return Combo(New<SC_NumShootBoundThisRoundPlayer>(Arg(), CompareMethod::LargerEqual, false));
    case 51: return Combo(Ate(Type::Split, Size::Any, Const(1)));
    case 52: return Combo(Ate(Type::Heal, Size::Any, Const(1)));
    case 53: return Combo(Ate(Type::ChangeDirection, Size::Any, Const(1)));
    case 54: return Combo(Ate(Type::Net, Size::Any, Const(1)));
    case 55: return Cheer(status, Ate(Type::Any, Size::Large));
    case 56: return Cheer(status, Ate(Type::Any, Size::Small));
    case 57: return Cheer(status, Ate(Type::Special, Size::Any, Const(1)));
    // Reads the count for the condition first, then what Heal takes.
    case 58: return Show(New<SO_ActivateWhenConditionMet>(Ate(Type::Special, Size::Any), When::PlayerSelfEndEatGem, true,
                                                          Outcomes{Heal(New<PSelector_RandWithoutFullHP>(true))}));
    case 59: return Combo(Ate(Type::Norm, Size::Any));
    // Fewer than one means that the shot ate none of that element. The arguments are the element
    // and the percent.
    case 60: return Combo(AteElement(Arg(), Const(1), CompareMethod::Smaller));
    case 61: return Do(New<SO_HeadStartATB>(Arg()));
    case 62: return Do(New<SO_ModifyResurrectTimeForWholeGame>(New<PSelector_Self>(), Minus()));
    // The condition takes its seconds first, and the status reads what remains.
    case 63: return Show(StatusAt(status, When::SelfEndNormTurn, New<SC_EvenySeconds>(Arg())));
    case 64: return Combo(New<SC_NumElementEatenThisRound>(Arg(), CompareMethod::LargerEqual, false));
    case 65: return StatusBlock(ObstacleAddStatusType::Atk);
    case 66: return StatusBlock(ObstacleAddStatusType::Speed);
    case 67: return StatusBlock(ObstacleAddStatusType::Heal);
    // The chance is read ahead of the amount: 30 and 10 give a chance of 30 percent to change the
    // enemy's MP by -10.
    case 68: return Do(New<SO_ModifyEnemyMPWhenAtk>(Minus())->SetAssociativeSC(Chance()));
    // Row 100 is the counterpart, with a player of a different element as its condition.
    case 69: return Show(StatusAtStart(status)->SetAssociativeSC(New<SC_HasSameElementPlayer>()));
    case 70: case 73:
             return Show(StatusAtStart(status));
    case 71: return StatusBlock(ObstacleAddStatusType::ReduceDmg);
    case 72: return StatusBlock(ObstacleAddStatusType::RecoverMP);
    case 74: return Do(New<SO_SpawnBubbleDuringUpdate>(Arg(), Arg(), Type::DmgX2));
    case 75: case 76: case 77:
             return Show(StatusAt(status, When::SelfActiveSkillUsed, nullptr, Somebody()));
    case 79: case 81: case 83: case 85: case 89:
             return Show(StatusAt(status, When::SelfActiveSkillUsed));
    case 86: return Combo(Ate(Type::Special, Size::Any));
    case 87: return Combo(Ate(Type::Any, Size::Large));
    case 88: return Combo(Ate(Type::Any, Size::Small));
    // Rows 90 to 99 cover the ten pairs of these five elements once each. The order within a pair
    // makes no difference, as both must reach the same count.
    case 90: return ElementCombo(Element::Water, Element::Fire);
    case 91: return ElementCombo(Element::Water, Element::Grass);
    case 92: return ElementCombo(Element::Water, Element::Light);
    case 93: return ElementCombo(Element::Water, Element::Dark);
    case 94: return ElementCombo(Element::Fire, Element::Grass);
    case 95: return ElementCombo(Element::Fire, Element::Light);
    case 96: return ElementCombo(Element::Fire, Element::Dark);
    case 97: return ElementCombo(Element::Grass, Element::Light);
    case 98: return ElementCombo(Element::Grass, Element::Dark);
    case 99: return ElementCombo(Element::Light, Element::Dark);
    case 100: return Show(StatusAtStart(status)->SetAssociativeSC(New<SC_HasDifferentElementPlayer>()));
    // Ids without a row, such as 24 to 27 or 78, end here; Create logs the null and puts an
    // EmptyPlayerPassSkill in its place.
    default: return nullptr;
  }
}
// clang-format on

}  // namespace GP
