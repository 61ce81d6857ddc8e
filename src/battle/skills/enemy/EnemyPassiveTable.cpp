/*
 * Turns the effect id of an enemy's passive skill into a tree of outcomes. Shields are caught by
 * their id ranges before the switch, and are put together from a breaker, which says how long the
 * shield stands, a cut, an icon and an effect. The switch builds the other traits. Where an
 * outcome needs a status, the status id is derived from the effect id.
 */
#include "battle/skills/enemy/EnemySkills.h"
#include "battle/skills/enemy/Shields.h"
#include "battle/skills/outcomes/TableWords.h"
#include "render2d/sprites/Tex.h"

namespace GP {

using namespace Words;

namespace {

using Row = std::shared_ptr<EnemyPassiveSkill>;
using Type = BubbleType;
using Size = BubbleSize;

template <class... Each>
Row Do(Each... outcomes) {
  return New<EPK_Generic>(Outcomes{std::move(outcomes)...});
}
// With its label.
Row Show(const Outcome& outcome) {
  // The flag is set on the outcome itself, which becomes the skill's only one. Rows with several
  // outcomes flag the chosen one themselves, as 71 does.
  return Do(outcome->SetDisplayCutin());
}

// What breaks a shield, and what its icon shows of that.
struct Breaker {
  // True as long as the shield holds. The number for the icon is built on the same count node, so
  // the two can't drift apart.
  Condition stands;
  Value number, element{};
  Type type = Type::None;
  Size size = Size::Any;
  bool isBound = false;
  int32_t sprite = -1, additionalSprite = -1;
};

// Each reads its count; the first, before that, its element. Only it can add up over several shots.
Breaker ByElement(bool addsUp) {
  Value element = Arg(), count = Arg();
  // With a count of 3 the shield stands at 0, 1 and 2 bubbles, and falls at the third.
  return {New<SC_EatenBubbleThisRound>(element, count, CompareMethod::Smaller, true, addsUp), count, element,
          Type::Norm};
}
Breaker ByBounces() {
  Value count = Arg();
  return {New<SC_NumShootBoundThisRound>(count, CompareMethod::LargerEqual, true),
          count,
          nullptr,
          Type::Special,
          Size::Any,
          true};
}
Breaker ByKind(Type type, Size size) {
  // For an argument of 5 the condition gets 4 with SmallerEqual, which is the same limit as
  // Smaller with 5. The icon's number adds the one back and is 5 again.
  Value endured = ArgLessOne();
  return {New<SC_EatenBubbleThisRound>(type, size, endured, CompareMethod::SmallerEqual, true, false),
          New<LongObjRelative>(endured, 1), nullptr, type, size};
}
Breaker ByAny() {
  Value count = Arg();
  // The condition counts bubbles of all types and sizes, while the icon is given Type::Norm and
  // the constant element 0.
  return {New<SC_EatenBubbleThisRound>(Type::Any, Size::Any, count, CompareMethod::Smaller, true, false),
          count, Const(0), Type::Norm};
}
Breaker ByColours() {
  Value count = Arg();
  // Fields that aren't named keep their defaults, so there is no element and no type. The other
  // breakers leave both sprites at -1.
  return {.stands = New<SC_NumElementEatenThisRound>(count, CompareMethod::Smaller, true),
          .number = count,
          .sprite = Tex::main::elementShield,
          .additionalSprite = Tex::main::elementShieldSmallIcon};
}

// clang-format off
Breaker BreakerOf(int32_t id) {
  // Ids arrive without their 90000 or 91000, so 90055 and 91055 find the breaker of 55. A new
  // shield id needs a case here, or it falls to ByElement(true).
  switch (id) {
    case 49: case 60: return ByElement(false);
    case 50:          return ByBounces();
    case 51: case 52: case 53: case 54: case 57: case 58: case 86:
                      return ByKind(Type::Special, Size::Any);
    case 55: case 87: return ByKind(Type::Any, Size::Large);
    case 56: case 88: return ByKind(Type::Any, Size::Small);
    case 59:          return ByAny();
    case 64:          return ByColours();
    default:          return ByElement(true);  // 90 to 99
  }
}
// clang-format on

// The breaker's arguments, then percent. The mark tells which hits it cuts.
Row Shield(int32_t id, Hits hits, int32_t mark = -1) {
  Breaker by = BreakerOf(id);
  // The id is the reduced one here too: 49, 90049 and 91049 share a status id, and differ in the
  // hits and the mark.
  Outcome icon = New<SO_AddShieldStatus>(StatusInfo::fromEnemyPassive + id, by.number, by.element, by.type,
                                         by.size, by.isBound, by.sprite, by.additionalSprite, mark);
  // A condition reads before the outcome that holds it, so for id 49 the arguments 2, 10, 30 are
  // element 2, count 10 and 30 percent. The cut and the icon hold the same condition node, and so
  // go by the same answer.
  return Do(Cut(hits)->SetAssociativeSC(by.stands)->SetDisplayCutin(), icon->SetAssociativeSC(by.stands),
            New<SO_EnemyShieldEffect>(true)->SetAssociativeSC(New<SC_Associated>(by.stands)));
}

}  // namespace

// clang-format off
Row EnemyPassiveSkill::_NewSkill(int32_t id) {
  auto within = [id](int32_t first, int32_t last) { return id >= first && id <= last; };
  if (within(49, 60))                   return Shield(id, Hits::Norm, Tex::main::iconNormDmg);
  if (id == 64)                         return Shield(id, Hits::Norm);
  if (within(86, 88) || within(90, 99)) return Shield(id, Hits::NormAndSpecialAtk);
  if (within(90049, 90059))             return Shield(id - 90000, Hits::NormAndSpecialAtk);
  if (within(91049, 91059))             return Shield(id - 91000, Hits::SpecialAtk, Tex::main::iconSpecialDmg);

  // For 73 this is fromEnemyPassive + 73. The one larger id in the switch, 90001, uses no status.
  const int32_t status = id <= 100 ? StatusInfo::fromEnemyPassive + id : 0;  // in StatusTables.cpp
  switch (id) {
    case 2:  return Do(Resist());
    case 3:  return Do(Raise({Attr::HP}));
    case 4: case 69:
             return Do(Raise({Attr::Atk}));
    case 5:  return Do(Raise({Attr::Spd}));
    case 8:  return Do(Cut(Hits::NormAndSpecialAtk, New<CalcDmg_AttackerBetterElement>()));
    case 9:  return Do(StartMP());
    case 10: return Do(StatusAt(status, When::PlayerDie));
    case 11: return Do(Bonus(New<CalcDmg_AttackerBetterElement>()));
    case 12: return Do(BonusByMP());
    case 13: return Do(New<SO_IncreaseBubbleSizeProb>(Size::Large, Arg()));
    case 14: return Do(MaySpawn(Type::Norm, Arg()));
    case 15: case 16: case 17: case 18:
             return Do(StatusAfterTurns(status));
    case 19: return Do(Armour(),
                       New<SO_AddShieldStatus>(status, nullptr, nullptr, Type::None, Size::Any, false, -1, -1, -1));
    case 20: return Do(New<SO_ActivateWhenConditionMet>(LowHP(), When::SelfStartTurn, true, Outcomes{Heal()}));
    case 21: return Do(Bonus(New<CalcDmg_DefenderGender>(Game::Gender::Male)));
    case 22: return Do(Bonus(New<CalcDmg_DefenderGender>(Game::Gender::Female)));
    case 23: return Do(Bonus(New<CalcDmg_DefenderElement>()));
    case 30: return Show(Bonus(New<IsCalcDmg_DefenderHasBadStatus>()));
    case 31: return Do(New<SO_HealEveryAtk>(Percent()));
    case 32: return Show(While(LowHP(), When::SelfHPChange, Raise({Attr::Atk})));
    case 33: return Do(ShortenBadStatuses(When::EnemyAddStatus));
    // The id itself picks the constant: 34 gives 0, 37 gives 3.
    case 34: case 35: case 36: case 37:
             return Do(New<SO_EnemyAbsorbSpecialBubble>(Const(id - 34)));
    case 44: return Do(Critical());
    case 45: return Do(Cut(), ShortenBadStatuses(When::EnemyAddStatus));
    case 46: return Do(New<SO_ActiavateWhenUseSkill>(Heal()));
    case 47: return Do(Cut()->SetAssociativeSC(FullMP()),
                       StatusWhile(status, FullMP(), When::SelfMPChange, /*renew=*/true));
    case 48: return Do(While(FullMP(), When::SelfMPChange, Raise({Attr::Spd})),
                       StatusWhile(status, FullMP(), When::SelfMPChange, /*renew=*/true));
    case 61: return Do(New<SO_EnemyHeadStartATB>(Arg(), Percent()));
    // Chance() is the condition, so whatever it reads comes before the Arg() of the outcome.
    case 62: return Do(New<SO_SurviveChance>(New<CSelector_Self>(), Arg())->SetAssociativeSC(Chance()));
    case 63: return Show(StatusAt(status, When::SelfEndTurn, New<SC_EvenySeconds>(Arg())));
    case 65: case 66: case 67: case 100:
             return Do(StatusAtStart(status));
    case 68: return Do(New<SO_ModifyEnemyMPWhenAtk>(Minus()));
    case 70: case 72: case 73:
             return Show(StatusAtStart(status));
    case 71: return Do(Cut(), StatusAtStart(status)->SetDisplayCutin());
    case 74: return Do(New<SO_SpawnBubbleDuringUpdate>(Arg(), Arg(), Type::ReduceDmg), New<SO_ReduceDmgGem>(status));
    case 75: case 76: case 77: case 79: case 81: case 83: case 85: case 89:
             return Show(StatusAt(status, When::SelfActiveSkillUsed));
    case 90001: return Show(Cut(Hits::Norm)->SetAssociativeSC(New<SC_EnemyHasBadStatus>(true)));
    // Must not be null, as EnemyPassiveSkill::Create uses the result without a check.
    default: return New<EmptyEnemyPassSkill>();
  }
}
// clang-format on

}  // namespace GP
