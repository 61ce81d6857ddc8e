#include "battle/skills/core/SkillObjParent.h"

#include "battle/skills/values/ValueObjects.h"
#include "engine/platform/Pending.h"
#include "foundation/system/Debug.h"

namespace GP {

void SkillObjParent::SetGPValObjs(std::vector<std::shared_ptr<GPValObj>> args) {
  _ReportIfInited("SetGPValObjs");
  _args = std::move(args);
  std::erase(_args, nullptr);
}

void SkillObjParent::_ReportIfInited(const char* operation) const {
  if (_inited)
    GPErrorHandle::Log(GPErrorHandle::Misc, std::string(operation) + " should only be called before Init");
}

void SkillObjParent::SetParam(SkillArgsData& args) {
  for (auto& arg : _args) arg->SetParam(args);
}

void SkillObjParent::SetOwner(Character*, SkillBase*) {
  PENDING("the owners of skill nodes");
}

void SkillObjParent::SaveSyncData(SyncData& data) {
  for (auto& arg : _args) arg->SaveSyncData(data);
}

void SkillObjParent::RestoreSyncData(SyncData& data) {
  for (auto& arg : _args) arg->RestoreSyncData(data);
}

void SkillObjParent::_Init() {
  for (auto& arg : _args) arg->Init(nullptr);
}

void SkillObjParent::_Enable() {
  for (auto& arg : _args) arg->Enable();
}

void SkillObjParent::_Disable() {
  for (auto& arg : _args) arg->Disable();
}

void SkillObjParent::_Destroy() {
  for (auto& arg : _args) arg->Destroy();
}

}  // namespace GP
