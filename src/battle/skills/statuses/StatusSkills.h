#pragma once

#include "battle/skills/core/SkillOutcome.h"
#include "battle/skills/enemy/EnemySkills.h"
#include "battle/skills/player/PlayerSkills.h"
#include "battle/skills/statuses/StatusInfo.h"

// The active skills that give the status of their own effect id. It reads the arguments that they leave.
namespace GP {

template <class Side>
class StatusSkill : public Side {
 public:
  void SetParam(SkillArgsData& args) override;

 protected:
  StatusSkill(bool isForOtherSide, bool isUseChance)
      : _isForOtherSide(isForOtherSide), _isUseChance(isUseChance) {}

  void _Init() override;
  bool _DrawChance() const;
  void _PlayAilmentEffect(StatusType type);  // over the whole other side, for the kinds that have one

  StatusInfo _statusInfo;

 private:
  bool _isForOtherSide, _isUseChance;
  int32_t _chance = 100;  // in percent
};

// To the selected players, by default its owner; then come its outcomes.
class AK_AddPlayerStatus : public StatusSkill<PlayerActSkill> {
 public:
  AK_AddPlayerStatus(PlayerSelector pSelector, Outcomes soCalledWhenActivate);
  explicit AK_AddPlayerStatus(Outcomes soCalledWhenActivate);

 private:
  void _Activate() override;

  PlayerSelector _pSelector;
};

// To all enemies or to none.
class AK_AddEnemyStatus : public StatusSkill<PlayerActSkill> {
 public:
  explicit AK_AddEnemyStatus(bool isUseChance) : StatusSkill(true, isUseChance) {}

 private:
  void _Activate() override;
};

// To all enemies; then come its outcomes.
class BAK_AddEnemyStatus : public StatusSkill<EnemyActSkill> {
 public:
  explicit BAK_AddEnemyStatus(Outcomes soCalledWhenActivate);

 private:
  void _Activate() override;
};

// To the player whom the enemy aims at, or to each with a chance of its own.
class BAK_AddPlayerStatus : public StatusSkill<EnemyActSkill> {
 public:
  BAK_AddPlayerStatus(bool isUseChance, bool isTargetAll)
      : StatusSkill(true, isUseChance), _isTargetAll(isTargetAll) {}

 private:
  void _Activate() override;

  bool _isTargetAll;
};

// To the living player with the least HP.
class BAK_AddLowHPPlayerStatus : public StatusSkill<EnemyActSkill> {
 public:
  BAK_AddLowHPPlayerStatus() : StatusSkill(true, false) {}

 private:
  void _Activate() override;
};

}  // namespace GP
