/*
 * Tints scene models and slides objects along straight ways. Colours change at once on meshes or
 * through a curve on materials, while the movers work out their place from the time since Set.
 */
#include "battle/presentation/scenes/SceneParts.h"

#include "engine/scene/Time.h"
#include "render2d/meshes/ModifyMesh.h"

DESCRIBE(SceneModel, engine::Component, {"meshFilter", &SceneModel::meshFilter},
         {"Darken", &SceneModel::Darken}, {"Lighten", &SceneModel::Lighten})

void SceneModel::_Tint(engine::Color32 color) {
  for (const auto& renderer : meshFilter) ModifyMesh::ModifyColor(*renderer->OwnMesh(), color);
}

namespace GP {

DESCRIBE(GPScenePrefab, engine::Component, {"usedMats", &GPScenePrefab::usedMats})
DESCRIBE(XPosAnim, engine::Component, {"t", &XPosAnim::t})
DESCRIBE(PosAnim, XPosAnim)

void GPScenePrefab::_FadeTo(float value, float overTime) {
  // Starts from the brightness last applied, so reversing a fade midway causes no jump.
  _anim->Init({this, &GPScenePrefab::_UpdateColor}, overTime, _brightness, value)->Play();
}

void GPScenePrefab::_UpdateColor(float v) {
  _brightness = v;
  for (const auto& material : usedMats) material->SetColor({v, v, v, 0.5f});
}

void XPosAnim::Set(float oriXEndPos, float endXPos) {
  // Only the difference counts: Set(10, 60) moves from -200.01 to -150.01, passing -175.01 after
  // half a second.
  _wayX = endXPos - oriXEndPos;
  _startTime = engine::Time::Now();
}

float XPosAnim::_Progress() const {
  return std::min(1.f, static_cast<float>(engine::Time::Now() - _startTime) / AnimTime);
}

void XPosAnim::OnUpdate() {
  if (t) t->SetPosition({StartPos + _wayX * _Progress(), t->Position().y, t->Position().z});
}

void PosAnim::Set(float oriXEndPos, float endXPos, float oriYEndPos, float endYPos) {
  XPosAnim::Set(oriXEndPos, endXPos);
  _wayY = endYPos - oriYEndPos;
}

void PosAnim::OnUpdate() {
  // The base writes x first, and the line below keeps it while setting y. Both share one start
  // time.
  XPosAnim::OnUpdate();
  if (t) t->SetPosition({t->Position().x, StartPos + _wayY * _Progress(), t->Position().z});
}

}  // namespace GP
