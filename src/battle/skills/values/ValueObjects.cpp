#include "battle/skills/values/ValueObjects.h"

#include "battle/flow/characters/Character.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/skills/core/SkillArgsData.h"

namespace GP {

void GPValObj::_AfterEveryInit() {
  if (_updateFrequency != UpdateFrequency::Never)
    _Events().AddEvent({this, &GPValObj::_UpdateVal}, _character.Get(), _updateFrequency, _key);
  _UpdateVal();
}

void GPValObj::_Destroy() {
  SkillObjParent::_Destroy();
  if (_inited && _updateFrequency != UpdateFrequency::Never) _Events().RemoveEvent(_updateFrequency, _key);
}

void GPValObj::RestoreSyncData(SyncData& data) {
  SkillObjParent::RestoreSyncData(data);
  if (_inited && FollowsHPOrMP(_updateFrequency)) _UpdateVal();
}

void GPValObj::_UpdateVal() {
  _beforeValChangeListener();
  _CalcVal();
  _afterValChangeListener();
}

void GPValObj::AddValueChangedListener(engine::Action<> beforeValChangeAction,
                                       engine::Action<> afterValChangeAction) {
  _beforeValChangeListener.Add(std::move(beforeValChangeAction));
  _afterValChangeListener.Add(std::move(afterValChangeAction));
}

void GPValObj::RemoveValueChangedListener(const engine::Action<>& beforeValChangeAction,
                                          const engine::Action<>& afterValChangeAction) {
  _beforeValChangeListener.Remove(beforeValChangeAction);
  _afterValChangeListener.Remove(afterValChangeAction);
}

Long LongObj::_Compute() const {
  Long value = _GetVal();
  return _type == Type::MinusBy1 ? 1 - value : _type == Type::MulByMinus1 ? -value : value;
}

void LongObjConst::SetNewVal(Long val) {
  _val = val;
  _CalcVal();
}

void LongObjConst::SetParam(SkillArgsData& args) {
  if (!_eatParam) return;
  _val = args.GetNext();
  if (_isParamPercentage) _val /= 100;
  if (_toNegative) _val = -_val;
  if (_addOne) _val += 1;
  _val += _offset;
}

}  // namespace GP
