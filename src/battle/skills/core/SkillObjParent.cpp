#include "battle/skills/core/SkillObjParent.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/skills/core/Skill.h"
#include "foundation/system/Debug.h"

namespace GP {

void SkillObjParent::SetGPValObjs(std::vector<SkillNode> args) {
  _ReportIfInited("SetGPValObjs");
  _args = std::move(args);
  std::erase(_args, nullptr);
}

void SkillObjParent::_AddPart(SkillNode part) {
  if (part) _args.push_back(std::move(part));
}

void SkillObjParent::_ReportIfInited(const char* operation) const {
  if (_inited) GPErrorHandle::Log(GPErrorHandle::Misc, std::string(operation) + " should only be called before Init");
}

void SkillObjParent::SetParam(SkillArgsData& args) {
  for (auto& part : _args) part->SetParam(args);
}

void SkillObjParent::Preload(bool isPlayer) {
  for (auto& part : _args) part->Preload(isPlayer);
}

void SkillObjParent::SetOwner(Character* owner, SkillBase* skill) {
  _character = owner;
  _skill = skill;
  for (auto& part : _args) part->SetOwner(owner, skill);
}

void SkillObjParent::SetPlayer(Player* player, SkillBase* skill) {
  SetOwner(player, skill);
}

void SkillObjParent::SetEnemy(Enemy* enemy, SkillBase* skill) {
  SetOwner(enemy, skill);
}

void SkillObjParent::Init(GPMainLogic* gp) {
  MyInit(gp);
  _AfterEveryInit();
}

void SkillObjParent::SaveSyncData(SyncData& data) {
  for (auto& part : _args) part->SaveSyncData(data);
}

void SkillObjParent::RestoreSyncData(SyncData& data) {
  for (auto& part : _args) part->RestoreSyncData(data);
}

void SkillObjParent::_Init() {
  for (auto& part : _args) part->Init(_gp.Get());
}

void SkillObjParent::_Enable() {
  for (auto& part : _args) part->Enable();
}

void SkillObjParent::_Disable() {
  for (auto& part : _args) part->Disable();
  _Undo();
}

void SkillObjParent::_Destroy() {
  for (auto& part : _args) part->Destroy();
}

GPEventSystem& SkillObjParent::_Events() const {
  return *_gp->eventSystem;
}

void SkillObjParent::_Listen(UpdateFrequency moment, const engine::Action<>& action, EventPriority priority) {
  _Events().AddEvent(action, _character.Get(), moment, this, priority);
  _OnDisable([this, moment] { _Events().RemoveEvent(moment, this); });
}

void SkillObjParent::_Undo() {
  for (const engine::Action<>& undo : std::exchange(_undo, {})) undo();
}

}  // namespace GP
