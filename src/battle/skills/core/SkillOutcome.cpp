/*
 * Ties an optional condition to an outcome, so that both are set up, enabled and destroyed
 * together. The condition is attached first; arguments, owner, initialisation, enabling, disabling
 * and destruction then reach it through the outcome. For the arguments the condition comes before
 * the outcome's parts, in the other steps after them.
 */
#include "battle/skills/core/SkillOutcome.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/Player.h"
#include "battle/presentation/cutins/PassiveSkillCutinHandler.h"
#include "battle/skills/core/Skill.h"
#include "battle/skills/core/SyncData.h"
#include "foundation/system/Debug.h"

namespace GP {

// The flag follows the values of the parts. Records carry no keys, so RestoreSyncData has to read
// in this same order.
void SkillCondition::SaveSyncData(SyncData& data) {
  SkillObjParent::SaveSyncData(data);
  data.SetBoolData(_isConditionMet);
}

void SkillCondition::RestoreSyncData(SyncData& data) {
  SkillObjParent::RestoreSyncData(data);
  _isConditionMet = data.GetBoolData();
}

void SkillOutcome::SetSkillCondition(Condition condition) {
  _ReportIfInited("SetSkillCondition");
  _skillCondition = std::move(condition);
}

Outcome SkillOutcome::SetAssociativeSC(Condition condition) {
  _ReportIfInited("SetAssociativeSC");
  // A second condition is reported, but still takes the place of the first.
  if (_skillCondition) GPErrorHandle::Log(GPErrorHandle::Misc, "SetAssociativeSC when there is already a sc");
  _skillCondition = std::move(condition);
  // The handle shares ownership with those that exist, so that calls can be chained. The outcome
  // must already be held by a shared_ptr.
  return std::static_pointer_cast<SkillOutcome>(shared_from_this());
}

Outcome SkillOutcome::SetDisplayCutin() {
  _isDisplayCutin = true;
  return std::static_pointer_cast<SkillOutcome>(shared_from_this());
}

void SkillOutcome::SetParam(SkillArgsData& args) {
  if (_skillCondition) _skillCondition->SetParam(args);
  SkillObjParent::SetParam(args);
}

void SkillOutcome::SetOwner(Character* owner, SkillBase* skill) {
  SkillObjParent::SetOwner(owner, skill);
  if (_skillCondition) _skillCondition->SetOwner(owner, skill);
}

void SkillOutcome::_Init() {
  SkillObjParent::_Init();
  if (_skillCondition) _skillCondition->MyInit(_gp.Get());
}

void SkillOutcome::_Enable() {
  SkillObjParent::_Enable();
  if (_skillCondition) _skillCondition->Enable();
}

void SkillOutcome::_Disable() {
  SkillObjParent::_Disable();
  if (_skillCondition) _skillCondition->Disable();
}

void SkillOutcome::_Destroy() {
  SkillObjParent::_Destroy();
  if (_skillCondition) _skillCondition->Destroy();
}

void SkillOutcome::_PlayCutIn() {
  if (!_gp->isRestoring) PassiveSkillCutinHandler::GetInstance()->Play(_character->index(), &*_skill);
}

void SkillOutcome::_PlayCutInIfFlagged() {
  if (_isDisplayCutin) _PlayCutIn();
}

Player* PlayerSkillOutcome::player() const {
  return _character.As<Player>().Get();
}

Enemy* EnemySkillOutcome::enemy() const {
  return _character.As<Enemy>().Get();
}

}  // namespace GP
