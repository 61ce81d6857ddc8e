#pragma once

#include <memory>
#include <vector>

#include "battle/BattleEnums.h"
#include "battle/skills/core/ActivatableObj.h"
#include "engine/objects/Action.h"

namespace GP {

class Character;
class Enemy;
class GPEventSystem;
class GPValObj;
class Player;
class SkillArgsData;
class SkillBase;
class SyncData;

// A node of a skill's tree, and the holder of its value objects, to which it passes on every call in their
// order. A node is built, reads its arguments, learns its owner and is initialised, in this order.
class SkillObjParent : public ActivatableObj {
 public:
  virtual void SetParam(SkillArgsData& args);
  virtual void SetOwner(Character* owner, SkillBase* skill);
  void SetPlayer(Player* player, SkillBase* skill);
  void SetEnemy(Enemy* enemy, SkillBase* skill);
  virtual void Init(GPMainLogic* gp) { MyInit(gp); }

  virtual void SaveSyncData(SyncData& data);
  virtual void RestoreSyncData(SyncData& data);

  // For constructors. Empty ones are left out.
  void SetGPValObjs(std::vector<std::shared_ptr<GPValObj>> args);

 protected:
  void _Init() override;
  void _Enable() override;
  void _Disable() override;
  void _Destroy() override;

  void _ReportIfInited(const char* operation) const;

  engine::Ref<Character> _character;  // the owner
  engine::Ref<SkillBase> _skill;      // or status

 private:
  std::vector<std::shared_ptr<GPValObj>> _args;
};

}  // namespace GP
