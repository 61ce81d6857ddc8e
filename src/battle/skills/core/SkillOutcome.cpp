#include "battle/skills/core/SkillOutcome.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/skills/core/Skill.h"
#include "battle/skills/core/SyncData.h"
#include "engine/platform/Pending.h"
#include "foundation/system/Debug.h"

namespace GP {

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
  if (_skillCondition) GPErrorHandle::Log(GPErrorHandle::Misc, "SetAssociativeSC when there is already a sc");
  _skillCondition = std::move(condition);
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
  if (!_gp->isRestoring) PENDING("the labels of skills");
}

void SkillOutcome::_PlayCutInIfFlagged() {
  if (_isDisplayCutin) _PlayCutIn();
}

void SkillOutcome::_ListenToDmgCalc(bool onPlayers, const engine::Action<EO_CalcCharTakeDmg&>& action,
                                    EventPriority priority) {
  auto relay = [action](EO_CalcCharTakeDmg& calc) { action(calc); };
  if (onPlayers)
    _Listen(_Events().playerCalcTakeDmgEvent, {this, relay}, priority);
  else
    _Listen(_Events().enemyCalcTakeDmgEvent, {this, relay}, priority);
}

void SkillOutcome::_ListenToDmg(bool onPlayers, const engine::Action<EO_CharTakeDmg&>& action) {
  auto relay = [action](EO_CharTakeDmg& hit) { action(hit); };
  if (onPlayers)
    _Listen(_Events().playerTakeDmgEvent, {this, relay});
  else
    _Listen(_Events().enemyTakeDmgEvent, {this, relay});
}

void SkillOutcome::_ListenToOwnTurnStart(engine::Action<> action) {
  _Listen(_Events().startTurnEvent, {this, [this, action = std::move(action)](Character* character) {
                                       if (character == _character.Get()) action();
                                     }});
}

Player* PlayerSkillOutcome::player() const {
  return _character.As<Player>().Get();
}

Enemy* EnemySkillOutcome::enemy() const {
  return _character.As<Enemy>().Get();
}

}  // namespace GP
