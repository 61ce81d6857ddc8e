#pragma once

#include <memory>
#include <vector>

#include "battle/BattleEnums.h"
#include "battle/skills/core/ActivatableObj.h"
#include "foundation/events/MyEvent.h"

namespace GP {

class Character;
class Enemy;
class EO_CalcCharTakeDmg;
class EO_CharTakeDmg;
class GPEventSystem;
class Player;
class SkillArgsData;
class SkillBase;
class SkillObjParent;
class SyncData;

using SkillNode = std::shared_ptr<SkillObjParent>;

// A node of a skill's tree. It passes every call on to its parts, in their order, which is therefore the
// order of the skill's arguments and of its sync record. A node is built, reads its arguments, learns its
// owner and is initialised, in this order.
class SkillObjParent : public ActivatableObj {
 public:
  void SetGPValObjs(std::vector<SkillNode> args);  // its parts; empty ones are left out
  virtual void SetParam(SkillArgsData& args);
  virtual void Preload(bool isPlayer);
  virtual void SetOwner(Character* owner, SkillBase* skill);
  void SetPlayer(Player* player, SkillBase* skill);
  void SetEnemy(Enemy* enemy, SkillBase* skill);
  void Init(GPMainLogic* gp);

  virtual void SaveSyncData(SyncData& data);
  virtual void RestoreSyncData(SyncData& data);

 protected:
  void _Init() override;
  void _Enable() override;
  void _Disable() override;  // also takes back what `_Listen…` and `_OnDisable` have noted
  void _Destroy() override;
  virtual void _AfterEveryInit() {}

  void _AddPart(SkillNode part);
  void _ReportIfInited(const char* operation) const;
  GPEventSystem& _Events() const;

  // For `_Enable`: subscriptions that the node owns, and anything else that lasts until it is disabled.
  void _Listen(UpdateFrequency moment, const engine::Action<>& action,
               EventPriority priority = EventPriority::Default);
  template <class... Args, class Handler>
  void _Listen(GPEvent<Args...>& event, Handler handler, EventPriority priority = EventPriority::Default) {
    event.Add(engine::Action<Args...>(this, std::move(handler)), this, priority);
    _OnDisable([&event, key = GetIdentity()] { event.Remove(key); });
  }
  // The hits on one side: while they can be changed, and when they land.
  void _ListenToDmgCalc(bool onPlayers, const engine::Action<EO_CalcCharTakeDmg&>& action,
                        EventPriority priority = EventPriority::Default);
  void _ListenToDmg(bool onPlayers, const engine::Action<EO_CharTakeDmg&>& action);
  void _ListenToOwnTurnStart(const engine::Action<>& action);  // before `SelfStartNormTurn`
  void _ListenToOwnTurnEnd(const engine::Action<>& action);    // or to the end of a wave that is won in it
  void _ListenToNextWave(const engine::Action<>& action);      // once
  void _OnDisable(engine::Action<> undo) { _undo.push_back(std::move(undo)); }
  void _Undo();

  engine::Ref<Character> _character;  // the owner
  engine::Ref<SkillBase> _skill;      // or status

 private:
  std::vector<SkillNode> _args;
  std::vector<engine::Action<>> _undo;
};

}  // namespace GP
