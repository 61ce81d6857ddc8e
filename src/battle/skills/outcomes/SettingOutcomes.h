#pragma once

#include "battle/skills/core/SkillOutcome.h"

// Outcomes that hold a lock of their owner, or change a setting of the whole battle.
namespace GP {

class LockOutcome : public SkillOutcome {
 private:
  void _Enable() override;
  virtual ManagedLock& _Lock() const = 0;
};

class SO_BlockHeal : public LockOutcome {
  ManagedLock& _Lock() const override;
};
class SO_LockActiveSkill : public LockOutcome {
  ManagedLock& _Lock() const override;
};
class SO_LockAtk : public LockOutcome {
  ManagedLock& _Lock() const override;
};
class SO_LockRecoverMP : public LockOutcome {
  ManagedLock& _Lock() const override;
};

enum class GPSettingAttrType : int32_t { GPTime, ShootLineLength, ShootLineWidth };

// For the shots of all players. A change of `GPTime` stays, but the turn limit doesn't follow it.
class SO_AlterGameSetting : public SkillOutcome {
 public:
  SO_AlterGameSetting(Value modifier, GPSettingAttrType attrType, ModifyAttrType modifyType,
                      int32_t priority);

 private:
  void _Enable() override;
  void _SetAttribute(bool isOn);

  Value _modifier;
  GPSettingAttrType _attrType;
  ModifyAttrType _modifyType;
  int32_t _priority;
};

class SO_AlterPreviewLineLength : public SkillOutcome {
 public:
  explicit SO_AlterPreviewLineLength(Value lengthRatio);

 private:
  void _Enable() override;

  Value _lengthRatio;
};

class SO_NumShootPerRound : public SkillOutcome {
 public:
  explicit SO_NumShootPerRound(Value numShoot);

 private:
  void _Enable() override;

  Value _numShoot;
};

// The change stays. Without a value it reads a percentage.
class SO_ModifyResurrectTimeForWholeGame : public SkillOutcome {
 public:
  SO_ModifyResurrectTimeForWholeGame(PlayerSelector pSelector, Value modifyVal);

 private:
  void _Enable() override;

  PlayerSelector _pSelector;
  Value _modifyVal;
};

// Only shows its skill's label, at the moments at which its condition holds.
class SO_DisplayPassiveCutIn : public SkillOutcome {
 public:
  SO_DisplayPassiveCutIn(SkillColorType colorType, UpdateFrequency updateFrequency, bool displayOnceOnly);

 private:
  void _Enable() override;

  UpdateFrequency _updateFrequency;
  bool _isDisplayOnceOnlye, _isDisplayed = false;
};

}  // namespace GP
