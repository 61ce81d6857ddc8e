/*
 * Gives effects what sets them apart from their common base: particles in an element's colour, a
 * borrowed child, a straight flight, stages picked by a count. Four kinds do this in the hooks
 * `_Enable` and `_Disable`, which work as a pair.
 */
#include "battle/presentation/effects/EffectKinds.h"

#include "battle/skills/core/Element.h"
#include "engine/animation/ParticleSystem.h"
#include "foundation/events/Ani.h"
#include "foundation/numbers/SymbolicConstant.h"

using engine::ParticleSystem;
using engine::SceneObject;
using engine::Vector3;

DESCRIBE(GPElementEffect, GPEffect)
DESCRIBE(PSEffect, GPEffect)
DESCRIBE(HideWhenDisableGPEffect, GPEffect)
DESCRIBE(GPEffect_AdditionalChild, GPEffect, {"childParent", &GPEffect_AdditionalChild::_childParent})
DESCRIBE(ProjectileBase, GPEffect)
DESCRIBE(BombProjectile, ProjectileBase)
DESCRIBE(GetReadyPatternSkill, GPEffect, {"effects", &GetReadyPatternSkill::effects})

void PSEffect::OnCreated() {
  // The particles are gathered once, and their own start is turned off, so that starting them is
  // left to `_Enable`.
  _ps = Object()->GetComponentsBelow<ParticleSystem>(true);
  for (const auto& particles : _ps) particles->playsAtOnce = false;
  GPEffect::OnCreated();
}

void PSEffect::SetElement(int element) {
  // A number outside the table, such as −1, leaves the colour as it is.
  if (element < 0 || element >= std::ssize(Element::ElementColor)) return;
  for (const auto& particles : _ps) particles->color = Element::ElementColor[static_cast<size_t>(element)];
}

void PSEffect::_Enable() {
  for (const auto& particles : _ps) particles->Play();
}

void PSEffect::_Disable() {
  for (const auto& particles : _ps) particles->Stop();
}

void HideWhenDisableGPEffect::_Disable() {
  Object()->SetPosition(SymbolicConstant::hidedPos);
}

void GPEffect_AdditionalChild::_Enable() {
  oriPos = _childParent->Position();
  // A child that is below the carrier already keeps the parent remembered for it.
  if (_additionalChild && _additionalChild->Parent() != _childParent) {
    _oriChildParent = _additionalChild->Parent();
    _additionalChild->SetParent(_childParent);
  }
  GPEffect::_Enable();
}

void GPEffect_AdditionalChild::_Disable() {
  // The child goes back only if it is still below the carrier; one that has been moved elsewhere
  // meanwhile stays there. Clearing it keeps the next showing from taking it again.
  if (_additionalChild && _additionalChild->Parent() == _childParent) {
    _additionalChild->SetParent(_oriChildParent);
    _additionalChild->SetLocalScale({1, 1, 1});
    _additionalChild = nullptr;
  }
  GPEffect::_Disable();
}

void ProjectileBase::Init(Vector3 startPos, Vector3 aimPos, float time, engine::Action<> endAction) {
  auto flight = std::make_shared<CurveAniV3>();
  flight->Init({Object(), &SceneObject::SetPosition}, time, startPos, aimPos)
      ->CreateEnd(std::move(endAction))
      ->Play();

  // Turns the object towards the camera, taken to be at x = 0 and y = 0. With (0, 3, 4) as the way
  // to it, the pitch is about −37 degrees and the yaw 0. This is done once and doesn't follow the
  // flight.
  Vector3 toViewer = Vector3(0, 0, SymbolicConstant::gp2DCamPos.z) - Object()->Position();
  float pitch = -engine::Atan2(toViewer.y, engine::Vector2(toViewer.x, toViewer.z).Length());
  Object()->SetRotation(engine::Quaternion::FromAngles(Vector3(pitch, engine::Atan2(toViewer.x, toViewer.z)) *
                                                       engine::Degrees));
}

void BombProjectile::OnUpdate() {
  // Undoes the turn that `Init` gave, at each update.
  Object()->SetRotation({});
}

void GetReadyPatternSkill::_Enable() {
  numEaten = 0;
  _ShowStage(0);
}

void GetReadyPatternSkill::_Disable() {
  numEaten = 0;
  _ShowStage(-1);
}

void GetReadyPatternSkill::AddNumEaten(int addNumEaten) {
  if (isFree) return;
  numEaten += addNumEaten;
  // With three effects, a count of 1 or 2 gives stage 0, 3 gives 1, and 4 or more gives 2, the
  // last.
  _ShowStage(std::max(0, std::min(numEaten - 2, static_cast<int>(effects.size()) - 1)));
}

void GetReadyPatternSkill::_ShowStage(int stage) {
  activatingEffectCounter = std::max(stage, 0);
  // At most one effect is active afterwards; −1 matches no index and so switches all off.
  for (int i = 0; const auto& effect : effects) effect->SetActive(i++ == stage);
}

namespace GP {

DESCRIBE(PlayerAtkProjectileEffect, GPEffect, {"ps", &PlayerAtkProjectileEffect::_ps})

void PlayerAtkProjectileEffect::SetTime(float time) {
  _ps->lifetime = time;
}

}  // namespace GP
