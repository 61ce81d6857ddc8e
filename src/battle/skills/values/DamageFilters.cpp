/*
 * Tests one hit at a time against a filter, such as its attack type, the two characters' elements
 * or the defender's state. The tests only read the hit and the filter's own parameters, so asking
 * changes nothing.
 */
#include "battle/skills/values/DamageFilters.h"

#include "battle/EnumExtenstion.h"
#include "battle/flow/characters/Character.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/skills/core/Element.h"
#include "battle/skills/core/SkillArgsData.h"
#include "battle/skills/statuses/Statuses.h"

namespace GP {

bool CalcDmg_AtkType::IsValid(const EO_CalcCharTakeDmg& arg) const {
  // One match is enough; an empty list lets no hit through.
  return std::ranges::find(_type, arg.atkType) != _type.end();
}

void ElementFilter::SetParam(SkillArgsData& args) {
  _element = args.GetNextElement();
}

bool CalcDmg_AttackElement::IsValid(const EO_CalcCharTakeDmg& arg) const {
  // A hit may come without an attacker; it then has no element to match and is rejected.
  return arg.attackingChar && arg.attackingChar->element() == _element;
}

bool CalcDmg_DefenderElement::IsValid(const EO_CalcCharTakeDmg& arg) const {
  return arg.defendingChar->element() == _element;
}

bool CalcDmg_AttackerBetterElement::IsValid(const EO_CalcCharTakeDmg& arg) const {
  return arg.attackingChar &&
         Element::IsBetterThan(arg.attackingChar->element(), arg.defendingChar->element());
}

bool CalcDmg_DefenderGender::IsValid(const EO_CalcCharTakeDmg& arg) const {
  return arg.defendingChar->gender() == int32_t(_gender);
}

bool CalcDmg_TargetHP::IsValid(const EO_CalcCharTakeDmg& arg) const {
  if (!arg.defendingChar) return false;
  // The share is a fraction: 30 of 120 HP gives 0.25, which stands on the left of the comparison.
  Long rate = arg.defendingChar->currentHP() / arg.defendingChar->maxHP();
  return GPExtension::EnumExtenstion::Compare(_compareMethod, rate, _val->GetVal());
}

bool IsCalcDmg_DefenderHasBadStatus::IsValid(const EO_CalcCharTakeDmg& arg) const {
  return arg.defendingChar->statuses->HasBadStatus();
}

}  // namespace GP
