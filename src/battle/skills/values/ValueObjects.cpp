#include "battle/skills/values/ValueObjects.h"

#include "battle/skills/core/SkillArgsData.h"
#include "engine/platform/Pending.h"

namespace GP {

void GPValObj::Init(GPMainLogic* gp) {
  MyInit(gp);
  if (_updateFrequency != UpdateFrequency::Never) PENDING("values that follow the battle");
  _UpdateVal();
}

void GPValObj::_Destroy() {
  SkillObjParent::_Destroy();
}

void GPValObj::RestoreSyncData(SyncData& data) {
  SkillObjParent::RestoreSyncData(data);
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
