/*
 * Decides when a skill's inner outcomes are switched on and off or fired. Trigger owns those
 * outcomes and passes Enable, Disable or Activate on to them, and TimedTrigger adds a countdown
 * that switches them off again. The SO_ classes listen for a moment, mostly from their _Enable,
 * and then call these helpers.
 */
#include "battle/skills/values/Triggers.h"

#include "battle/flow/characters/Player.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/skills/core/SyncData.h"
#include "battle/skills/values/Conditions.h"
#include "battle/skills/values/ValueObjects.h"

namespace GP {

Trigger::Trigger(Condition conditionToActivate, Outcomes so)
    : _conditionToActivate(std::move(conditionToActivate)), _so(std::move(so)) {
  // The condition can be null here, because three of the subclasses pass nullptr.
  _AddPart(_conditionToActivate);
  for (const Outcome& outcome : _so) _AddPart(outcome);
}

// Only the conditions are enabled, so the inner outcomes stay off until _SetInnerEnabled(true).
// Either condition may be null and is then skipped.
void Trigger::_EnableWithoutInner() {
  for (const Condition& condition : {_skillCondition, _conditionToActivate})
    if (condition) condition->Enable();
}

void Trigger::_SetInnerEnabled(bool isOn) {
  for (const Outcome& outcome : _so) isOn ? outcome->Enable() : outcome->Disable();
}

void Trigger::_ActivateInner() {
  for (const Outcome& outcome : _so) outcome->Activate({});
}

void TimedTrigger::_Enable() {
  _EnableWithoutInner();
  _turnsLeft = 0;
  _Listen(UpdateFrequency::TimePerSecondChange, [this] {
    // A count of 2 goes to 1 at the first event and to 0 at the second, which disables the
    // outcomes. At 0 or below nothing is counted, so -1 never runs out.
    if (_turnsLeft > 0 && --_turnsLeft == 0) _SetInnerEnabled(false);
  });
}

void TimedTrigger::_EnableInnerFor(int32_t turns) {
  _turnsLeft = turns;
  _SetInnerEnabled(true);
}

SO_EnableWhenConditionMet::SO_EnableWhenConditionMet(Condition conditionToActivate,
                                                     UpdateFrequency updateFrequency,
                                                     int32_t disableAfterTime, Outcomes so)
    : TimedTrigger(std::move(conditionToActivate), std::move(so)),
      _updateFrequency(updateFrequency),
      _disableAfterTime(disableAfterTime) {}

// The type of the third argument picks the constructor: true lands here, while 1 is taken as a
// time limit. The -1 means no limit, so only the condition can end the effect.
SO_EnableWhenConditionMet::SO_EnableWhenConditionMet(Condition conditionToActivate,
                                                     UpdateFrequency updateFrequency, bool checkForDisable,
                                                     Outcomes so)
    : SO_EnableWhenConditionMet(std::move(conditionToActivate), updateFrequency, -1, std::move(so)) {
  _checkForDisable = checkForDisable;
}

void SO_EnableWhenConditionMet::_Enable() {
  TimedTrigger::_Enable();
  // A new enabling starts as unmet. When a time limit runs out this flag stays true, so the
  // outcomes don't come on again before the next _Enable.
  _isActivatedByCondition = false;
  _Listen(_updateFrequency, [this] { _Check(); });
}

void SO_EnableWhenConditionMet::_Check() {
  // Without _checkForDisable the first success is final. RestoreSyncData also calls this directly,
  // hence the test of isEnabled().
  if (!isEnabled() || (_isActivatedByCondition && !_checkForDisable)) return;
  if (_conditionToActivate->IsConditionMet() != _isActivatedByCondition) _Turn(!_isActivatedByCondition);
}

void SO_EnableWhenConditionMet::_Turn(bool isOn) {
  _isActivatedByCondition = isOn;
  if (!isOn) return _SetInnerEnabled(false);
  _EnableInnerFor(_disableAfterTime);
  _PlayCutInIfFlagged();
}

void SO_EnableWhenConditionMet::SaveSyncData(SyncData& data) {
  TimedTrigger::SaveSyncData(data);
  data.SetBoolData(_isActivatedByCondition);
}

// What follows HP or MP looks at the restored ones. Others hold until their next moment.
void SO_EnableWhenConditionMet::RestoreSyncData(SyncData& data) {
  TimedTrigger::RestoreSyncData(data);
  // It is read before the branches, so the flag is taken out of the data even when the condition
  // is checked afresh instead.
  const bool wasOn = data.GetBoolData();
  if (FollowsHPOrMP(_updateFrequency))
    _Check();
  else if (isEnabled() && _checkForDisable && wasOn != _isActivatedByCondition)
    _Turn(wasOn);
}

SO_ActivateWhenConditionMet::SO_ActivateWhenConditionMet(Condition conditionToActivate,
                                                         UpdateFrequency updateFrequency,
                                                         bool displayPassiveSkillCutin, Outcomes so)
    : Trigger(OrAlways(std::move(conditionToActivate)), std::move(so)),
      _updateFrequency(updateFrequency),
      _displayPassiveSkillCutin(displayPassiveSkillCutin) {}

void SO_ActivateWhenConditionMet::_Enable() {
  Trigger::_Enable();
  _Listen(_updateFrequency, [this] { _Check(); });
}

void SO_ActivateWhenConditionMet::_Check() {
  // Stores the new result and yields the previous one. For a frequent moment with the results met,
  // met, unmet, met, the outcomes act at the first, second and fourth, but the cut-in plays only
  // at the first and fourth.
  bool wasUnmet = std::exchange(_isLastConditionCheckFalse, !_conditionToActivate->IsConditionMet());
  if (_isLastConditionCheckFalse) return;
  bool isFrequent = _updateFrequency == UpdateFrequency::TimeChange ||
                    _updateFrequency == UpdateFrequency::TimePerSecondChange;
  if (_displayPassiveSkillCutin && (wasUnmet || !isFrequent)) _PlayCutIn();
  _ActivateInner();
}

void SO_ActiavateWhenUseSkill::_Enable() {
  Trigger::_Enable();
  _Listen(UpdateFrequency::SelfActiveSkillUsed, [this] { _ActivateInner(); });
}

void SO_EnableWhenPlayerDie::_Enable() {
  TimedTrigger::_Enable();
  _Listen(_Events().playerDieEvent, [this](Player* fallen) {
    if (fallen == _character.Get()) return;
    _PlayCutInIfFlagged();
    // At least 1, since a count of 0 would mean no limit.
    _EnableInnerFor(std::max(_disableAfterSecond, 1));
  });
}

void SO_EnableOneTurn::Activate(engine::Action<>) {
  _SetInnerEnabled(true);
  // Listening starts with the activation, so earlier turn ends don't count.
  _Listen(UpdateFrequency::EndTurn, [this] {
    _SetInnerEnabled(false);
    _Undo();
  });
}

}  // namespace GP
