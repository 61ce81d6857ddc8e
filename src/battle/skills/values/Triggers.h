#pragma once

#include "battle/skills/core/SkillOutcome.h"

// Outcomes that decide when the outcomes inside them act. Their condition reads its arguments before those.
namespace GP {

class Trigger : public SkillOutcome {
 protected:
  Trigger(Condition conditionToActivate, Outcomes so);

  void _EnableWithoutInner();  // instead of the base's `_Enable`
  void _SetInnerEnabled(bool isOn);
  void _ActivateInner();

  Condition _conditionToActivate;  // may be none

 private:
  Outcomes _so;
};

// The base of those whose outcomes can last for some turn ends of anybody.
class TimedTrigger : public Trigger {
 protected:
  using Trigger::Trigger;

  void _Enable() override;
  void _EnableInnerFor(int32_t turns);  // 0 or less: no limit

 private:
  int32_t _turnsLeft = 0;
};

// Enables its outcomes at a moment at which the condition holds: once, or following the condition.
class SO_EnableWhenConditionMet : public TimedTrigger {
 public:
  SO_EnableWhenConditionMet(Condition conditionToActivate, UpdateFrequency updateFrequency,
                            int32_t disableAfterTime, Outcomes so);
  SO_EnableWhenConditionMet(Condition conditionToActivate, UpdateFrequency updateFrequency,
                            bool checkForDisable, Outcomes so);

  void SaveSyncData(SyncData& data) override;
  void RestoreSyncData(SyncData& data) override;

 private:
  void _Enable() override;
  void _Check();
  void _Turn(bool isOn);

  UpdateFrequency _updateFrequency;
  int32_t _disableAfterTime;
  bool _checkForDisable = false, _isActivatedByCondition = false;
};

// Activates its outcomes at every such moment at which the condition, if it has one, holds.
class SO_ActivateWhenConditionMet : public Trigger {
 public:
  SO_ActivateWhenConditionMet(Condition conditionToActivate, UpdateFrequency updateFrequency,
                              bool displayPassiveSkillCutin, Outcomes so);

 private:
  void _Enable() override;
  void _Check();

  UpdateFrequency _updateFrequency;
  bool _displayPassiveSkillCutin;
  bool _isLastConditionCheckFalse = true;
};

class SO_ActiavateWhenUseSkill : public Trigger {
 public:
  explicit SO_ActiavateWhenUseSkill(Outcome activateThis) : Trigger(nullptr, {std::move(activateThis)}) {}

 private:
  void _Enable() override;
};

// When another player falls. A further fall starts the count anew.
class SO_EnableWhenPlayerDie : public TimedTrigger {
 public:
  SO_EnableWhenPlayerDie(int32_t disableAfterSeconds, Outcomes enableThese)
      : TimedTrigger(nullptr, std::move(enableThese)), _disableAfterSecond(disableAfterSeconds) {}

 private:
  void _Enable() override;

  int32_t _disableAfterSecond;
};

// Once activated, it disables its outcomes at the next turn's end. It reports no end.
class SO_EnableOneTurn : public Trigger {
 public:
  explicit SO_EnableOneTurn(Outcomes so) : Trigger(nullptr, std::move(so)) {}
  void Activate(engine::Action<> endAction) override;
};

}  // namespace GP
