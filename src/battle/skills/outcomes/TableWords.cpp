/*
 * Supplies short building blocks from which skills are put together: values, conditions, and whole
 * outcomes made of them. Each function builds a new object on every call, so the results can be
 * changed or owned separately. The values come in two sorts, those that read a skill's arguments
 * and those fixed in code, and an outcome's choice between them decides which arguments it needs.
 * The last functions wrap other outcomes or statuses in a condition and a moment.
 */
#include "battle/skills/outcomes/TableWords.h"

#include "battle/skills/core/ManagedLong.h"

namespace GP::Words {

using Modify = ModifyAttrType;
using OwnersAttr = LongObjCharAttrPercent::AttrType;

// Of the three flags, the first makes the value a percentage and the second turns its sign, as the
// next functions show.
Value Arg() {
  return New<LongObjConst>(false, false, false);
}
Value Minus() {
  return New<LongObjConst>(false, true, false);
}
Value Percent() {
  return New<LongObjConst>(true, false, false);
}
Value MinusPercent() {
  return New<LongObjConst>(true, true, false);
}
// What is left of 1 after the percentage: 0.3 becomes 0.7. Cut needs this form because it
// multiplies.
Value Rest() {
  Value value = Percent();
  value->Set(LongObj::Type::MinusBy1);
  return value;
}
Value ArgLessOne() {
  auto value = New<LongObjConst>(false, false, false);
  // An argument of 3 is read as 2.
  value->SetOffset(-1);
  return value;
}
// Callers pair an attribute with the event that changes it, such as currHP with SelfHPChange.
Value PercentOf(OwnersAttr attr, When moment) {
  return New<LongObjCharAttrPercent>(attr, moment);
}
Value Const(Long value) {
  return New<LongObjConst>(value, false);
}

Condition Chance() {
  return New<SC_Chance>(Percent());
}
Condition LowHP() {
  // Long(4) makes this a Long division; with plain integers 4 / 10 would be 0. The comparison is
  // strict, so exactly 40 % isn't low.
  return New<SC_HPPercent>(Const(Long(4) / 10), CompareMethod::Smaller);
}
Condition FullMP() {
  return New<SC_MPFull>();
}

Outcome Raise(std::vector<Attr> attrs, Value share) {
  // The null selector names no one in particular, as in the outcomes below.
  return New<SO_AlterAttribute>(nullptr, std::move(share), std::move(attrs), Modify::MulToOri, 0);
}
Outcome Resist() {
  return New<SO_AlterAttribute>(nullptr, Arg(), Attr::statusResist, Modify::SetAbs,
                                ManagedLong::ownValuePriority);
}
Outcome Bonus(DmgFilter filter, Value share) {
  // Works on the original value, where Boost works on the current one.
  return New<SO_AddAtk>(std::move(share), nullptr, std::move(filter), Modify::MulToOri);
}
Outcome Boost(DmgFilter filter) {
  return New<SO_AddAtk>(Percent(), nullptr, std::move(filter), Modify::MulToCurr);
}
Outcome BonusByMP() {
  return Bonus(nullptr, PercentOf(OwnersAttr::currMPRatio, When::SelfMPChange));
}
Outcome Critical() {
  // Needs two percentages: the factor from Boost and the probability from Chance.
  return Boost()->SetAssociativeSC(Chance())->SetDisplayCutin();
}
Outcome Cut(Hits hits, DmgFilter filter) {
  // A cut of 0.3 turns 200 damage into 140.
  return New<SO_AlterDmg>(Rest(), nullptr, std::move(filter), hits, Modify::MulToCurr);
}
Outcome Armour() {
  // Adds a negative amount, so 50 turns 200 damage into 150, whatever the kind of hit.
  return New<SO_AlterDmg>(Minus(), nullptr, DmgFilter(), Hits::Any, Modify::Add);
}

Outcome Attack() {
  // In the order of the constructor: element, number of hits, multiplier.
  return New<SOA_Attack>(Arg(), Arg(), Percent());
}
Outcome Heal(Selector whom) {
  // A null selector heals the owner. There is no extra HP, but its place among the arguments is
  // still taken.
  return New<SOA_Heal>(Percent(), std::move(whom), false, nullptr);
}
Outcome PayHP() {
  return New<SO_TakeDmg>(PercentOf(OwnersAttr::currHP, When::SelfHPChange));
}
Outcome Spawn(BubbleType type) {
  // The second value is fixed, so only the first comes from the arguments, unlike in SpawnElement.
  return New<SOA_SpwanBubbleWithElement>(Arg(), Const(-1), type);
}
Outcome SpawnElement() {
  return New<SOA_SpwanBubbleWithElement>(Arg(), Arg(), BubbleType::Norm);
}
Outcome SpawnTwoElements() {
  return New<SOA_SpwanBubbleWithElement>(Arg(), Arg(), BubbleType::Norm, Arg());
}
Outcome MaySpawn(BubbleType type, Value count) {
  return New<SO_ActivateWhenConditionMet>(Chance(), When::SelfStartNormTurn, true,
                                          Outcomes{New<SOA_SpwanBubbleWithProb>(type, std::move(count))});
}
Outcome StartMP() {
  // The final flag forbids lowering: with an argument of 50, 30 MP become 50 and 80 stay 80.
  return New<SO_AlterMP>(SO_AlterMP::Type::SetAbs, Arg(), true);
}
Outcome ShortenBadStatuses(When added) {
  // The empty condition sets no requirement, so only the moment decides.
  return New<SO_ActivateWhenConditionMet>(Condition(), added, false,
                                          Outcomes{New<SO_ReduceBadStatusTime>(Arg(), true)});
}

Outcome While(Condition condition, When moment, Outcome outcome) {
  return New<SO_EnableWhenConditionMet>(std::move(condition), moment, true, Outcomes{std::move(outcome)});
}

// Gathers the long flag list in one place. Callers differ only in checkRemove and renew; the other
// two flags stay false.
static Outcome Give(int32_t status, Condition condition, When moment, Selector whom, bool checkRemove,
                    bool renew) {
  return New<SO_AddStatusWhenConditionMet>(status, std::move(condition), moment, std::move(whom), false,
                                           checkRemove, renew, false);
}
Outcome StatusWhile(int32_t status, Condition condition, When moment, bool renew) {
  // Checks for removal, so the status can go when its condition no longer holds. StatusAt doesn't
  // check, and leaves a given status alone.
  return Give(status, std::move(condition), moment, nullptr, true, renew);
}
Outcome StatusAt(int32_t status, When moment, Condition condition, Selector whom) {
  return Give(status, std::move(condition), moment, std::move(whom), false, true);
}
Outcome StatusAfterTurns(int32_t status) {
  // The condition is asked at the owner's turn starts, and the status is neither withdrawn nor
  // renewed by it.
  return Give(status, New<SC_GPSecondPassed>(), When::SelfStartTurn, nullptr, false, false);
}
Outcome StatusAtStart(int32_t status) {
  return New<SO_AddStatusAtStart>(status);
}

}  // namespace GP::Words
