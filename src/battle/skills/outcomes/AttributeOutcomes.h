#pragma once

#include "battle/skills/values/DamageFilters.h"

// Outcomes that make characters stronger or weaker while they are enabled. Without a selector they mean the
// owner, without a filter every hit.
namespace GP {

enum class CharacterAttrType : int32_t {
  HP,
  Atk,
  Spd,
  dodge,
  statusResist,
  // These hold in the owner's turns, from the next one on.
  shootingLineLength,
  shootingLineWidth,
  previewLineLength,
  NumShoot
};

// A change of the maximum HP keeps the share of them that is left; its end only cuts off what is too much.
class SO_AlterAttribute : public SkillOutcome {
 public:
  SO_AlterAttribute(Selector charSelector, Value modifier, std::vector<CharacterAttrType> attrType,
                    ModifyAttrType modifyType, int32_t priority);
  SO_AlterAttribute(Selector charSelector, Value modifier, CharacterAttrType attrType,
                    ModifyAttrType modifyType, int32_t priority)
      : SO_AlterAttribute(std::move(charSelector), std::move(modifier), std::vector{attrType}, modifyType,
                          priority) {}

  using SkillOutcome::SetDisplayCutin;
  Outcome SetDisplayCutin(bool isSkipCutinWhenEnable);

 private:
  void _Enable() override;
  void _Disable() override;
  void _SetMaxHPValBeforeUpdateAttributes();
  void _UpdateAttributes() { _Apply(_isDisplayCutin); }
  void _Apply(bool withCutIn);
  void _UpdateAttribute(Character* character, CharacterAttrType type, Long hpRate);
  void _HoldInOwnTurns(CharacterAttrType type);
  void _SetShotAttribute(CharacterAttrType type, bool isOn);

  Selector _charSelector;
  Value _modifier;
  std::vector<CharacterAttrType> _attrType;
  ModifyAttrType _modifyType;
  int32_t _priority;
  bool _isSkipCutinWhenEnable = false;
  std::vector<std::pair<engine::Identity, Long>> _maxHPBefore;  // by character
};

// Changes the damage that somebody deals. With `MulToCurr`, 0.3 multiplies it by 1.3.
class SO_AddAtk : public SkillOutcome {
 public:
  SO_AddAtk(Value multiplier, Selector attacker, DmgFilter calcDmg, ModifyAttrType modifyType);

 private:
  void _Enable() override;
  void _CalcTakeDmgFunc(EO_CalcCharTakeDmg& calc);

  Value _multiplier;
  Selector _attacker;
  DmgFilter _calcDmg;
  ModifyAttrType _modifyType;
  bool _isDuringPlayerTurn = false, _isDisplayedCutinThisTurn = false;
};

// Changes the damage that somebody takes. With `MulToCurr`, 0.3 multiplies it by 0.3.
class SO_AlterDmg : public SkillOutcome {
 public:
  SO_AlterDmg(Value multiplier, Selector dmgTaker, DmgFilter calcDmg, CheckTakeDmgType takeDmgType,
              ModifyAttrType modifyAttrType);

 private:
  void _Enable() override;
  void _CalcTakeDmgFunc(EO_CalcCharTakeDmg& calc);

  Value _multiplier;
  Selector _dmgTaker;
  DmgFilter _calcDmg;
  CheckTakeDmgType _takeDmgType;
  ModifyAttrType _modifyAttrType;
  bool _isDisplayedCutinThisTurn = false;
};

// Caps what the owner takes in one turn at a share of its maximum HP.
class MaxDmgTakenPerTurn : public SkillOutcome {
 public:
  explicit MaxDmgTakenPerTurn(Value hpPercent);
  void SaveSyncData(SyncData& data) override;
  void RestoreSyncData(SyncData& data) override;

 private:
  void _Enable() override;

  Value _hpPercent;
};

}  // namespace GP
