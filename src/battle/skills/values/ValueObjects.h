#pragma once

#include <string>

#include "battle/skills/core/SkillObjParent.h"
#include "foundation/numbers/Long.h"

// The numbers that skills work with.
namespace GP {

// The moments that a restore passes over: it sets HP and MP without an event.
inline bool FollowsHPOrMP(UpdateFrequency moment) {
  return moment == UpdateFrequency::SelfHPChange || moment == UpdateFrequency::SelfMPChange;
}

// Something that a skill computes again at a chosen moment of the battle, from its initialisation to its
// destruction, enabled or not: a number, a set of characters.
class GPValObj : public SkillObjParent {
 public:
  explicit GPValObj(UpdateFrequency updateFrequency) : _updateFrequency(updateFrequency) {}

  void RestoreSyncData(SyncData& data) override;  // follows the restored HP and MP

  void AddValueChangedListener(engine::Action<> beforeValChangeAction, engine::Action<> afterValChangeAction);
  void RemoveValueChangedListener(const engine::Action<>& beforeValChangeAction,
                                  const engine::Action<>& afterValChangeAction);

  UpdateFrequency updateFrequency() const { return _updateFrequency; }

 protected:
  void _AfterEveryInit() override;  // subscribes and computes
  virtual void _CalcVal() = 0;

 private:
  void _UpdateVal();

  UpdateFrequency _updateFrequency;
  engine::Identity _key = KeyObj().GetIdentity();  // of that subscription
  engine::ActionList<> _beforeValChangeListener, _afterValChangeListener;
};

class LongObj : public GPValObj {
 public:
  enum class Type { Default, MinusBy1, MulByMinus1 };  // the value, 1 - the value, its negative

  using GPValObj::GPValObj;

  LongObj* Set(Type type) {
    _type = type;
    return this;
  }

  Long GetVal() const { return updateFrequency() == UpdateFrequency::Everytime ? _Compute() : _cachedVal; }
  int32_t GetInt() const { return GetVal(); }  // its whole part
  operator Long() const { return GetVal(); }
  std::string ToString() const { return GetVal().ToString(); }

 protected:
  void _CalcVal() override { _cachedVal = _Compute(); }
  virtual Long _GetVal() const = 0;

 private:
  Long _Compute() const;

  Long _cachedVal;
  Type _type = Type::Default;
};

// One argument of the skill, or a fixed number.
class LongObjConst : public LongObj {
 public:
  LongObjConst(bool isParamPercentage, bool toNegative, bool addOne,
               UpdateFrequency updateFrequency = UpdateFrequency::Never)
      : LongObj(updateFrequency),
        _isParamPercentage(isParamPercentage),
        _toNegative(toNegative),
        _addOne(addOne) {}
  LongObjConst(Long val, bool eatParam) : LongObj(UpdateFrequency::Never), _val(val), _eatParam(eatParam) {}

  LongObjConst* SetOffset(int32_t offset) {  // added to the argument
    _offset = offset;
    return this;
  }
  void SetNewVal(Long val);                     // without telling the listeners
  void SetParam(SkillArgsData& args) override;  // its value is known from here on

 protected:
  Long _GetVal() const override { return _val; }

 private:
  Long _val;
  bool _isParamPercentage = false, _toNegative = false, _addOne = false, _eatParam = true;
  int32_t _offset = 0;
};

// The argument times the owner's normal turns so far.
class LongObjConstPerSelfTurn : public LongObjConst {
 public:
  LongObjConstPerSelfTurn(bool isParamPercentage, bool toNegative, bool addOne)
      : LongObjConst(isParamPercentage, toNegative, addOne, UpdateFrequency::SelfStartNormTurn) {}

  void StartTurn() { ++_numTurnPassed; }
  void SaveSyncData(SyncData& data) override;
  void RestoreSyncData(SyncData& data) override;

 private:
  void _Enable() override;
  Long _GetVal() const override { return LongObjConst::_GetVal() * _numTurnPassed; }

  int32_t _numTurnPassed = 0;
};

// Follows a value that is part of another node.
class LongObjRelative : public LongObj {
 public:
  LongObjRelative(std::shared_ptr<LongObj> a, int32_t offset)
      : LongObj(UpdateFrequency::Everytime), _a(std::move(a)), _offset(offset) {}

 private:
  Long _GetVal() const override { return _a->GetVal() + _offset; }

  std::shared_ptr<LongObj> _a;
  int32_t _offset;
};

// The argument times something of the owner.
class CharacterLongObj : public LongObj {
 public:
  void SetParam(SkillArgsData& args) override;

 protected:
  CharacterLongObj(UpdateFrequency updateFrequency, bool isPercent)
      : LongObj(updateFrequency), _isPercent(isPercent) {}
  virtual Long _Factor() const = 0;

 private:
  Long _GetVal() const override { return _val * _Factor(); }

  Long _val;
  bool _isPercent;
};

class LongObjCharAttrPercent : public CharacterLongObj {
 public:
  enum class AttrType { currHP, maxHP, currMP, currMPRatio, atk };
  LongObjCharAttrPercent(AttrType type, UpdateFrequency updateFrequency)
      : CharacterLongObj(updateFrequency, true), _attrType(type) {}

 private:
  Long _Factor() const override;

  AttrType _attrType;
};

// The bases of values that only one side's skills hold.
class PlayerLongObj : public CharacterLongObj {
 protected:
  using CharacterLongObj::CharacterLongObj;
  int32_t _CountOwnElement() const;  // among all players, the owner and the fallen too
};
class EnemyLongObj : public CharacterLongObj {
 protected:
  using CharacterLongObj::CharacterLongObj;
};

class NumSameElementPlayerLongObj : public PlayerLongObj {
 public:
  explicit NumSameElementPlayerLongObj(bool isPercent) : PlayerLongObj(UpdateFrequency::Never, isPercent) {}

 private:
  Long _Factor() const override { return _CountOwnElement() - 1; }
};

class NumDifferentElementPlayerLongObj : public PlayerLongObj {
 public:
  explicit NumDifferentElementPlayerLongObj(bool isPercent)
      : PlayerLongObj(UpdateFrequency::Never, isPercent) {}

 private:
  Long _Factor() const override;
};

}  // namespace GP
