#pragma once

#include "battle/skills/core/SkillOutcome.h"

// Outcomes that heal, or change MP. A "second" is one ended turn of anybody.
namespace GP {

// Heals the selected by a share of their maximum HP, plus `addHp`; or only the weakest player. Without
// `addHp` it still passes over that argument.
class SOA_Heal : public SkillOutcome {
 public:
  SOA_Heal(Value percent, Selector cSelector, bool isLowestHP, Value addHp);
  void Activate(engine::Action<> endAction) override;

 private:
  Value _percent, _addHP;
  Selector _cSelector;
  bool _isLowestHP;
};

// Heals at each of the owner's turn starts. Whom is fixed when it is enabled, and without a selector also how
// much.
class SO_HealEveryTime : public SkillOutcome {
 public:
  SO_HealEveryTime(Value percent, Selector cSelector, bool isLowestHP);

 private:
  void _Enable() override;

  Value _percent;
  Selector _cSelector;
  bool _isLowestHP;
};

// Heals the owner by a share of the damage of its normal attacks.
class SO_HealEveryAtk : public SkillOutcome {
 public:
  explicit SO_HealEveryAtk(Value percent);

 private:
  void _Enable() override;

  Value _percent;
};

class SO_RecoverMPPerSecond : public SkillOutcome {
 public:
  explicit SO_RecoverMPPerSecond(Value recoverVal);

 private:
  void _Enable() override;

  Value _recoverVal;
};

// Gives all living players MP, every so many seconds.
class SO_AddMPEveryTime : public SkillOutcome {
 public:
  SO_AddMPEveryTime(Value second, Value amount);

 private:
  void _Enable() override;

  Value _second, _amount;
  Long _timePassed;
};

// The base of the two that set the owner's MP, or add to them.
class MPChange : public SkillOutcome {
 public:
  enum class Type : int32_t { SetAbs, Add };
  MPChange(Type type, Value modifier);

 protected:
  Long _Delta() const;

 private:
  Type _type;
  Value _modifer;
};

// When it is activated.
class SOA_AlterMP : public MPChange {
 public:
  using MPChange::MPChange;
  void Activate(engine::Action<> endAction) override;
};

// When it is enabled.
class SO_AlterMP : public MPChange {
 public:
  SO_AlterMP(Type type, Value modifier, bool doNotSubstract)
      : MPChange(type, std::move(modifier)), _doNotSubstract(doNotSubstract) {}

 private:
  void _Enable() override;

  bool _doNotSubstract;
};

// A player gives MP to its teammates; an enemy takes them from all players.
class SO_AddMP : public SkillOutcome {
 public:
  explicit SO_AddMP(Value amount);
  void Activate(engine::Action<> endAction) override;

 private:
  Value _amount;
};

// Each normal hit of the owner changes the MP of whom it hits.
class SO_ModifyEnemyMPWhenAtk : public SkillOutcome {
 public:
  explicit SO_ModifyEnemyMPWhenAtk(Value numModify);

 private:
  void _Enable() override;

  Value _numModify;
};

}  // namespace GP
