/*
 * Runs effects one after another and reports when the last one's time is over. Each `EffectPrefab`
 * loads its successor when it starts, and `_HandOver` later makes it and passes the battle and the
 * end action on, so one callback travels down the chain. `EffectPrefabHandler` is a separate
 * timer: `Play` resets it and `OnUpdate` takes it through its list of waits.
 */
#include "battle/presentation/effects/EffectPrefab.h"

#include "app/resource/ResourceManager.h"
#include "engine/drawing/Renderer.h"
#include "engine/scene/Time.h"
#include "foundation/objects/GPObjs.h"

using engine::Ref;

namespace GP {

DESCRIBE(EffectPrefab, engine::Component, {"flashValue", &EffectPrefab::flashValue},
         {"color", &EffectPrefab::color}, {"nextPrefabName", &EffectPrefab::nextPrefabName},
         {"triggerNextActionTime", &EffectPrefab::triggerNextActionTime})

void EffectPrefab::OnStarted() {
  ResetColorChildren(Object());
  if (!nextPrefabName.empty())
    _nextEffect = CV::ResourceManager::GetInstance()->Load("GPEffects/" + nextPrefabName);
}

void EffectPrefab::Preload() {
  if (!nextPrefabName.empty()) CV::ResourceManager::GetInstance()->Preload("GPEffects/" + nextPrefabName);
}

void EffectPrefab::ResetColorChildren(Ref<engine::SceneObject> t) {
  // The old list goes first, so a later call can turn the tint to other meshes.
  _myMesh.clear();
  for (const auto& renderer : t->GetComponentsBelow<engine::MeshRenderer>(true))
    _myMesh.push_back(renderer->OwnMesh());
}

void EffectPrefab::OnUpdate() {
  for (const auto& mesh : _myMesh) {
    // Written anew each frame, one entry for each vertex, so changes to `color` and `flashValue`
    // show at once.
    mesh->colors.assign(mesh->vertices.size(), engine::Color32(color));
    mesh->uv[1].assign(mesh->vertices.size(), {flashValue, 0});
  }
}

void EffectPrefab::Play(Ref<GPMainLogic> gp, engine::Action<> endAction) {
  _gp = gp;
  _endAction = std::move(endAction);
  StartRoutine(_HandOver());
}

engine::Routine EffectPrefab::_HandOver() {
  co_await engine::Seconds(triggerNextActionTime);
  // The chain also ends at a template whose root has no `EffectPrefab`. With times of 0.5 and 0.3
  // for two effects, the end action comes after about 0.8 seconds.
  if (!_nextEffect || !_nextEffect->Root()->GetComponent<EffectPrefab>()) {
    _endAction();
    co_return;
  }
  auto next = _nextEffect->Make(GPObjs::myT());
  // This lifetime counts from the making and doesn't depend on the trigger time.
  engine::Destroy(next, Lifetime);
  next->GetComponent<EffectPrefab>()->Play(_gp, _endAction);
}

}  // namespace GP

using Data = EffectPrefabHandler::Data;
DESCRIBE_AS(Data, "EffectPrefabHandler::Data", engine::NoBase, {"doAction", &Data::doAction},
            {"waitTime", &Data::waitTime}, {"spawnPos", &Data::spawnPos})
DESCRIBE(EffectPrefabHandler, engine::Component, {"data", &EffectPrefabHandler::data},
         {"fromPos", &EffectPrefabHandler::_fromPos}, {"subFromPos", &EffectPrefabHandler::_subFromPos},
         {"toPos", &EffectPrefabHandler::_toPos})

void EffectPrefabHandler::Play(engine::Action<> endAction) {
  SetEnabled(true);
  timePassed = 0;
  effectPrefabDataCounter = 0;
  // With an empty list nothing plays, and the end action isn't called.
  isPlaying = !data.empty();
  _endAction = std::move(endAction);
}

void EffectPrefabHandler::OnUpdate() {
  timePassed += engine::Time::Delta();
  // Each wait counts from the frame in which the one before ended. Entries that wait 0 are gone
  // through in that same frame.
  while (isPlaying && timePassed >= data[effectPrefabDataCounter].waitTime) {
    bool calls = data[effectPrefabDataCounter].doAction == DoAction::MoveToNextAction;
    timePassed = 0;
    isPlaying = ++effectPrefabDataCounter < data.size();
    SetEnabled(isPlaying);
    // The state is settled before the call, and a copy is called, because the action may call
    // `Play` again, which resets the counter and replaces `_endAction`.
    if (calls) engine::Action<>{_endAction}();
  }
}

engine::Vector3 EffectPrefabHandler::_GetPos(SpawnPosition spawnPos, engine::Vector3 pos) const {
  switch (spawnPos) {
    case SpawnPosition::PrefabPos:
      return pos;
    case SpawnPosition::FromThisPosCenter:
      return _fromPos;
    case SpawnPosition::FromThisPos_Sub:
      return _subFromPos;
    default:
      return _toPos;
  }
}
