/*
 * Declares the filters that an outcome holds as a DmgFilter and asks about each hit through
 * IsValid. The hit arrives as an argument, so a filter has no result of its own to keep up to
 * date. Parameters come through the constructor or, for a fixed element, from the skill's
 * arguments.
 */
#pragma once

#include "battle/skills/core/SkillOutcome.h"
#include "battle/skills/values/ValueObjects.h"
#include "data/game/GameEnums.h"

// Which hits concern an outcome.
namespace GP {

class CalcDmg : public GPValObj {
 public:
  // The answer depends on the hit passed in, so there is nothing to refresh on a schedule;
  // _CalcVal is empty for the same reason.
  CalcDmg() : GPValObj(UpdateFrequency::Never) {}
  virtual bool IsValid(const EO_CalcCharTakeDmg& arg) const = 0;

 private:
  void _CalcVal() override {}
};
using DmgFilter = std::shared_ptr<CalcDmg>;

// Stands for no restriction, so the holder can ask a filter in every case.
class CalcDmg_All : public CalcDmg {
 public:
  bool IsValid(const EO_CalcCharTakeDmg&) const override { return true; }
};

class CalcDmg_AtkType : public CalcDmg {
 public:
  explicit CalcDmg_AtkType(std::vector<TakeDmgType> type) : _type(std::move(type)) {}
  bool IsValid(const EO_CalcCharTakeDmg& arg) const override;

 private:
  std::vector<TakeDmgType> _type;
};

// The base of those that read an element.
class ElementFilter : public CalcDmg {
 public:
  void SetParam(SkillArgsData& args) override;

 protected:
  // Stays 0 until SetParam has run, so IsValid has its proper element only after that.
  int32_t _element = 0;
};

class CalcDmg_AttackElement : public ElementFilter {
 public:
  bool IsValid(const EO_CalcCharTakeDmg& arg) const override;
};

class CalcDmg_DefenderElement : public ElementFilter {
 public:
  bool IsValid(const EO_CalcCharTakeDmg& arg) const override;
};

// Both elements come from the hit, so it reads no argument and doesn't derive from ElementFilter.
class CalcDmg_AttackerBetterElement : public CalcDmg {
 public:
  bool IsValid(const EO_CalcCharTakeDmg& arg) const override;
};

class CalcDmg_DefenderGender : public CalcDmg {
 public:
  explicit CalcDmg_DefenderGender(Game::Gender gender) : _gender(gender) {}
  bool IsValid(const EO_CalcCharTakeDmg& arg) const override;

 private:
  Game::Gender _gender;
};

// Compares the defender's share of its HP with the value.
class CalcDmg_TargetHP : public CalcDmg {
 public:
  CalcDmg_TargetHP(Value val, CompareMethod compareMethod)
      : _val(std::move(val)), _compareMethod(compareMethod) {
    SetGPValObjs({_val});
  }
  bool IsValid(const EO_CalcCharTakeDmg& arg) const override;

 private:
  Value _val;
  CompareMethod _compareMethod;
};

class IsCalcDmg_DefenderHasBadStatus : public CalcDmg {
 public:
  bool IsValid(const EO_CalcCharTakeDmg& arg) const override;
};

}  // namespace GP
