#pragma once

#include "battle/skills/outcomes/AttributeOutcomes.h"
#include "battle/skills/outcomes/BubbleOutcomes.h"
#include "battle/skills/outcomes/DamageOutcomes.h"
#include "battle/skills/outcomes/RecoveryOutcomes.h"
#include "battle/skills/outcomes/SettingOutcomes.h"
#include "battle/skills/outcomes/TurnOrderOutcomes.h"
#include "battle/skills/statuses/StatusOutcomes.h"
#include "battle/skills/values/Conditions.h"
#include "battle/skills/values/Selectors.h"
#include "battle/skills/values/Triggers.h"

// The short words in which the six tables are written. Nothing is read while a row is built: the finished
// tree reads its arguments, each condition before its outcome. The comments name them in that order.
namespace GP::Words {

using When = UpdateFrequency;
using Attr = CharacterAttrType;
using Hits = CheckTakeDmgType;

template <class T, class... Args>
std::shared_ptr<T> New(Args... args) {
  return std::make_shared<T>(std::move(args)...);
}

// Values. Each but the last takes one argument; the comments say what 30 becomes.
Value Arg();                                                          // 30
Value Minus();                                                        // -30
Value Percent();                                                      // 0.3
Value MinusPercent();                                                 // -0.3
Value Rest();                                                         // 0.7
Value ArgLessOne();                                                   // 29
Value PercentOf(LongObjCharAttrPercent::AttrType attr, When moment);  // 0.3 × the owner's
Value Const(Long value);

Condition Chance();  // percent
Condition LowHP();   // below 40 %
Condition FullMP();

// The owner's attributes, by a share of their base.
Outcome Raise(std::vector<Attr> attrs, Value share = Percent());
Outcome Resist();  // value
// The owner's damage: a share of the base on top, or a factor on all. Percent, then the filter's.
Outcome Bonus(DmgFilter filter = nullptr, Value share = Percent());
Outcome Boost(DmgFilter filter = nullptr);
Outcome BonusByMP();
Outcome Critical();  // chance, percent
// The damage that the owner takes.
Outcome Cut(Hits hits = Hits::Any, DmgFilter filter = nullptr);  // percent, then the filter's
Outcome Armour();                                                // amount

Outcome Attack();                                   // element, hits, percent
Outcome Heal(Selector whom = nullptr);              // percent, one unused
Outcome PayHP();                                    // percent
Outcome Spawn(BubbleType type = BubbleType::Norm);  // count
Outcome SpawnElement();                             // element, count
Outcome SpawnTwoElements();                         // element, element, count
Outcome MaySpawn(BubbleType type, Value count);     // chance, count: at the owner's turn starts
Outcome StartMP();                                  // value
Outcome ShortenBadStatuses(When added);             // turns

// Following a condition at these moments.
Outcome While(Condition condition, When moment, Outcome outcome);
Outcome StatusWhile(int32_t status, Condition condition, When moment, bool renew);
// A status, which reads the remaining arguments: anew at every such moment, or once after so many own turns.
Outcome StatusAt(int32_t status, When moment, Condition condition = nullptr, Selector whom = nullptr);
Outcome StatusAfterTurns(int32_t status);  // turns
Outcome StatusAtStart(int32_t status);

}  // namespace GP::Words
