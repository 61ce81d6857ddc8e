/*
 * Computes the numbers and sets that skills use and keeps them up to date. SetParam takes the
 * skill's arguments, _AfterEveryInit subscribes to the chosen moment and computes once, and each
 * later event runs _UpdateVal. The subclasses supply only the raw value, and LongObj applies the
 * sign or complement last.
 */
#include "battle/skills/values/ValueObjects.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/skills/core/SkillArgsData.h"
#include "battle/skills/core/SyncData.h"

namespace GP {

void GPValObj::_AfterEveryInit() {
  if (_updateFrequency != UpdateFrequency::Never)
    _Events().AddEvent({this, &GPValObj::_UpdateVal}, _character.Get(), _updateFrequency, _key);
  _UpdateVal();
}

void GPValObj::RestoreSyncData(SyncData& data) {
  SkillObjParent::RestoreSyncData(data);
  if (_inited && FollowsHPOrMP(_updateFrequency)) _UpdateVal();
}

void GPValObj::_UpdateVal() {
  // These listeners run while the cached value is still the old one, so they can take back what
  // they did with it before the new one is applied.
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
  // A value of 0.3 becomes 0.7 with MinusBy1 and -0.3 with MulByMinus1.
  return _type == Type::MinusBy1 ? 1 - value : _type == Type::MulByMinus1 ? -value : value;
}

void LongObjConst::SetNewVal(Long val) {
  _val = val;
  _CalcVal();
}

void LongObjConst::SetParam(SkillArgsData& args) {
  // A fixed number takes no argument, which leaves the next one for whoever reads after it.
  if (!_eatParam) return _CalcVal();
  _val = args.GetNext();
  // The order matters: 25 as a negative percentage with _addOne goes to 0.25, -0.25 and then 0.75.
  // The offset comes last and isn't scaled.
  if (_isParamPercentage) _val /= 100;
  if (_toNegative) _val = -_val;
  if (_addOne) _val += 1;
  SetNewVal(_val + _offset);
}

void LongObjConstPerSelfTurn::_Enable() {
  LongObjConst::_Enable();
  _Listen(UpdateFrequency::SelfStartNormTurn, {this, &LongObjConstPerSelfTurn::StartTurn},
          EventPriority::SetDefault);
}

void LongObjConstPerSelfTurn::SaveSyncData(SyncData& data) {
  data.SetIntData(_numTurnPassed);
}

void LongObjConstPerSelfTurn::RestoreSyncData(SyncData& data) {
  // A saved count of -3 becomes 0 and one of 40000 becomes 32767. The cached product depends on
  // the count, so it is computed again.
  _numTurnPassed = std::clamp<int32_t>(data.GetIntData(), 0, INT16_MAX);
  _CalcVal();
}

void CharacterLongObj::SetParam(SkillArgsData& args) {
  _val = args.GetNext();
  if (_isPercent) _val /= 100;
}

Long LongObjCharAttrPercent::_Factor() const {
  switch (_attrType) {
    case AttrType::maxHP:
      return _character->maxHP();
    case AttrType::currMP:
      return _character->currentMP();
    case AttrType::currMPRatio:
      // A share, not a percentage: 30 of 120 MP gives 0.25.
      return _character->currentMP() / _character->maxMP();
    case AttrType::atk:
      return _character->atk();
    default:
      return _character->currentHP();
  }
}

int32_t PlayerLongObj::_CountOwnElement() const {
  return static_cast<int32_t>(
      std::ranges::count(_gp->playerTeam->players(), _character->element(), &Player::element));
}

Long NumDifferentElementPlayerLongObj::_Factor() const {
  // The owner is in both counts and so cancels out: 5 players with 2 of the owner's element give
  // 3.
  return _gp->playerTeam->Count() - _CountOwnElement();
}

}  // namespace GP
