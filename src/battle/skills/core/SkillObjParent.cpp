/*
 * Passes each stage of a node's life down to its parts, from reading arguments to destruction. The
 * listening helpers subscribe a node to battle events with itself as the key and note how to
 * unsubscribe; disabling runs these notes. So a listener lasts for one enabling and has to be made
 * again at the next.
 */
#include "battle/skills/core/SkillObjParent.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/skills/core/Skill.h"
#include "foundation/system/Debug.h"

namespace GP {

void SkillObjParent::SetGPValObjs(std::vector<SkillNode> args) {
  _ReportIfInited("SetGPValObjs");
  _args = std::move(args);
  // The loops below call every part without checking it for null.
  std::erase(_args, nullptr);
}

void SkillObjParent::_AddPart(SkillNode part) {
  if (part) _args.push_back(std::move(part));
}

void SkillObjParent::_ReportIfInited(const char* operation) const {
  if (_inited)
    GPErrorHandle::Log(GPErrorHandle::Misc, std::string(operation) + " should only be called before Init");
}

// All parts read from one reader, so their order in `_args` decides which argument each one gets.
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
  // Runs on repeated calls too, when `MyInit` has no more effect.
  _AfterEveryInit();
}

// The parts share one record, and restoring visits them in the same order as saving.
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

// Needs the battle, so nothing can listen before init.
GPEventSystem& SkillObjParent::_Events() const {
  return *_gp->eventSystem;
}

void SkillObjParent::_Listen(UpdateFrequency moment, const engine::Action<>& action, EventPriority priority) {
  _Events().AddEvent({this, [action] { action(); }}, _character.Get(), moment, this, priority);
  _OnDisable([this, moment] { _Events().RemoveEvent(moment, this); });
}

void SkillObjParent::_ListenToDmgCalc(bool onPlayers, const engine::Action<EO_CalcCharTakeDmg&>& action,
                                      EventPriority priority) {
  // Hands the calculation on by reference, so what the action changes stays in it.
  auto relay = [action](EO_CalcCharTakeDmg& calc) { action(calc); };
  if (onPlayers)
    _Listen(_Events().playerCalcTakeDmgEvent, relay, priority);
  else
    _Listen(_Events().enemyCalcTakeDmgEvent, relay, priority);
}

void SkillObjParent::_ListenToDmg(bool onPlayers, const engine::Action<EO_CharTakeDmg&>& action) {
  auto relay = [action](EO_CharTakeDmg& hit) { action(hit); };
  if (onPlayers)
    _Listen(_Events().playerTakeDmgEvent, relay);
  else
    _Listen(_Events().enemyTakeDmgEvent, relay);
}

void SkillObjParent::_ListenToOwnTurnStart(const engine::Action<>& action) {
  // The event names the character whose turn starts, and it is compared with the owner only when
  // the event fires.
  _Listen(_Events().startTurnEvent, [this, action](Character* character) {
    if (character == _character.Get()) action();
  });
}

// A turn in which a teammate's skill wins the wave has no end of its own.
void SkillObjParent::_ListenToOwnTurnEnd(const engine::Action<>& action) {
  // Neither subscription ends the other, so the action must bear a second run when the wave ends
  // after the turn.
  _Listen(UpdateFrequency::SelfEndTurn, action);
  _Listen(_Events().endWaveEvent, [action] { action(); });
}

void SkillObjParent::_ListenToNextWave(const engine::Action<>& action) {
  _Listen(_Events().startWaveEvent, [this, action] {
    // Unsubscribed first, so that a subscription made by the action isn't removed with the old
    // one.
    _Events().startWaveEvent.Remove(this);
    action();
  });
}

void SkillObjParent::_Undo() {
  // The list is emptied before the first undo runs, so a second disable in a row finds nothing to
  // repeat.
  for (const engine::Action<>& undo : std::exchange(_undo, {})) undo();
}

}  // namespace GP
