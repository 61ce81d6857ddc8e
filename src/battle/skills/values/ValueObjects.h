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
  void _Destroy() override;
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
  void SetNewVal(Long val);  // without telling the listeners
  void SetParam(SkillArgsData& args) override;

 protected:
  Long _GetVal() const override { return _val; }

 private:
  Long _val;
  bool _isParamPercentage = false, _toNegative = false, _addOne = false, _eatParam = true;
  int32_t _offset = 0;
};

}  // namespace GP
