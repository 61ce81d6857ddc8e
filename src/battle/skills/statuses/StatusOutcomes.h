#pragma once

#include "battle/field/obstacles/ObstacleTypes.h"
#include "battle/skills/core/SkillOutcome.h"
#include "battle/skills/statuses/StatusInfo.h"

// Outcomes that give, shorten and take statuses. During a restore they leave them as they were recorded.
namespace GP {

// The base of those that give one. It stays when they are disabled.
class StatusGiver : public SkillOutcome {
 public:
  explicit StatusGiver(int32_t statusID) { _statusInfo.id = statusID; }
  void SetParam(SkillArgsData& args) override;  // the status reads on where its parts have stopped

 protected:
  void _Init() override;
  void _GiveTo(CharacterSelector& selector, bool isAddAndRemoveSameStatus);  // with its label
  void _AtStart(const engine::Action<>& action);  // now for an enemy, with the next wave for a player

  StatusInfo _statusInfo;
};

// The same, but it reads nothing, and the status takes all the skill's arguments.
class WholeListGiver : public StatusGiver {
 public:
  using StatusGiver::StatusGiver;
  void SetParam(SkillArgsData&) override {}
};

// Gives it at every such moment at which the condition, if it has one, holds. With `checkRemove`, any other
// takes it back from everybody.
class SO_AddStatusWhenConditionMet : public StatusGiver {
 public:
  SO_AddStatusWhenConditionMet(int32_t statusID, Condition sc, UpdateFrequency checkFrequency,
                               Selector cSelector, bool isSelfRoundOnly, bool checkRemove,
                               bool addAndRemoveSameStatus, bool addAtStart);

 private:
  void _Enable() override;
  void _AddStatusIfConditionMet();
  void _AddStatus();
  void _RemoveStatus();

  Condition _sc;
  UpdateFrequency _checkFrequency;
  Selector _cSelector;
  bool _isSelfRoundOnly, _isCheckRemove, _isAddAndRemoveSameStatus, _isAddAtStart;
  bool _isOwnTurn = false;
};

// Gives it to the owner.
class SO_AddStatusAtStart : public WholeListGiver {
 public:
  using WholeListGiver::WholeListGiver;
  void SaveSyncData(SyncData& data) override;
  void RestoreSyncData(SyncData& data) override;

 private:
  void _Enable() override;
  void _GiveAtStart();

  bool _isAwaited = false;  // by a player, since the battle's start or his last fall
};

// Gives it to every enemy.
class SO_AddEnemyStatus : public WholeListGiver {
 public:
  using WholeListGiver::WholeListGiver;

 private:
  void _Enable() override;
};

// A block in the first wave. A shot that touches it gives the status when it has eaten.
class SO_AddStatusObstalce : public StatusGiver {
 public:
  SO_AddStatusObstalce(ObstacleAddStatusType type, PlayerSelector pSelector);
  void SaveSyncData(SyncData& data) override;
  void RestoreSyncData(SyncData& data) override;

 private:
  void _Init() override;
  void _CheckAddStatus();

  PlayerSelector _pSelector;
  ObstacleAddStatusType _addStatusType;
  int32_t _obstaclePosIndex = 0;
  bool _willAddStatus = false;
};

// Shortens every bad status that lands on the owner: by turns, or by a share.
class SO_ReduceBadStatusTime : public SkillOutcome {
 public:
  SO_ReduceBadStatusTime(Value modifier, bool isAbsolte);

 private:
  void _Enable() override;

  Value _modifier;
  bool _isAbsolte;
};

// Shortens those that the selected, or the owner, have now.
class SOA_ReduceAllNewBadStatusTime : public SkillOutcome {
 public:
  SOA_ReduceAllNewBadStatusTime(Selector cSelector, Value modifier, bool isAbsolte);
  SOA_ReduceAllNewBadStatusTime(Value modifier, bool isAbsolte)
      : SOA_ReduceAllNewBadStatusTime(nullptr, std::move(modifier), isAbsolte) {}
  void Activate(engine::Action<> endAction) override;

 private:
  Selector _cSelector;
  Value _modifier;
  bool _isAbsolte;
};

class SOA_RemoveGoodStatus : public SkillOutcome {
 public:
  explicit SOA_RemoveGoodStatus(Selector cSelector);
  void Activate(engine::Action<> endAction) override;

 private:
  Selector _cSelector;
};

}  // namespace GP
