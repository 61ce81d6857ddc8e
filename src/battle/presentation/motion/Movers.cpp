/*
 * Moves or turns scene objects through components. Three of them advance in OnUpdate by the
 * frame's delta, and the first two use their enabled state as the switch for running. ArcControl
 * instead gathers its objects once on creation and places them when Set is called.
 */
#include "battle/presentation/motion/Movers.h"

#include "engine/scene/Time.h"
#include "foundation/numbers/MathLib.h"

using engine::Quaternion;
using engine::Vector3;

DESCRIBE(Animate_PeriodicRotation, engine::Component,
         {"eachRotationTime", &Animate_PeriodicRotation::_eachRotationTime},
         {"eachRoundTime", &Animate_PeriodicRotation::_eachRoundTime})
DESCRIBE(RotateAround, engine::Component,
         {"disableRendererAfterMove", &RotateAround::disableRendererAfterMove},
         {"isClockwise", &RotateAround::isClockwise})
DESCRIBE(ArcControl, engine::Component)

namespace {
constexpr float FadeTime = 0.1f;
}

// Changes the timing without restarting the cycle. A rest occurs only if eachRoundTime is the
// longer of the two.
Animate_PeriodicRotation* Animate_PeriodicRotation::Init(float eachRotationTime, float eachRoundTime) {
  _eachRotationTime = eachRotationTime;
  _eachRoundTime = eachRoundTime;
  return this;
}

void Animate_PeriodicRotation::Enable() {
  auto quad = Object()->GetComponent<TexObj>();
  quad->myR()->SetEnabled(true);
  SetEnabled(true);
  quad->FadeIn(FadeTime);
}

// The component stays enabled during the fade, so the quad goes on turning until _Hide. A quad
// already at alpha 0 is hidden at once.
void Animate_PeriodicRotation::Disable() {
  auto quad = Object()->GetComponent<TexObj>();
  if (quad->alpha() == 0) _Hide();
  quad->FadeOut(FadeTime, 0, {this, &Animate_PeriodicRotation::_Hide});
}

void Animate_PeriodicRotation::_Hide() {
  Object()->GetComponent<engine::Renderer>()->SetEnabled(false);
  SetEnabled(false);
}

void Animate_PeriodicRotation::StopAnim() {
  SetEnabled(false);
  // A turn may be stopped halfway, so the object is put upright again.
  Object()->SetRotation({});
}

void Animate_PeriodicRotation::OnUpdate() {
  timePassed += engine::Time::Delta();
  if (timePassed < _eachRotationTime) {
    // Smoothstep starts and stops the turn gently: a share of 0.25 gives 0.156, about -28 degrees,
    // and 0.5 gives -90. The rest then jumps from near -180 to no rotation, which goes unseen only
    // if the picture looks alike after half a turn.
    float share = timePassed / _eachRotationTime, eased = share * share * (3 - 2 * share);
    Object()->SetRotation(Quaternion::FromAngles({Object()->Rotation().Angles().xy(), -180 * eased}));
  } else if (timePassed < _eachRoundTime) {
    Object()->SetRotation({});
  } else {
    timePassed = 0;
  }
}

void RotateAround::init(float anglePerSecond_, float targetAngle_, Vector3 axis_) {
  anglePerSecond = anglePerSecond_;
  targetAngle = targetAngle_;
  axis = axis_;
  SetEnabled(false);
}

void RotateAround::Resume(Vector3 pivotPoint, Vector3 finishPos, engine::Action<> endAction) {
  // A run under way is finished first, so its end action isn't lost. A paused one is not, and its
  // movedAngle counts towards the new run.
  if (Enabled()) end();
  _pivotPoint = pivotPoint;
  _finishPos = finishPos;
  _endAction = std::move(endAction);
  SetEnabled(true);
}

void RotateAround::end() {
  // The run is closed before its end action, so a Resume inside that action finds the component
  // disabled and does not come back here.
  movedAngle = 0;
  SetEnabled(false);
  Vector3 finishPos = _finishPos;  // the end action may begin another run
  std::exchange(_endAction, nullptr)();
  if (disableRendererAfterMove)
    Object()->GetComponent<engine::Renderer>()->SetEnabled(false);
  else
    Object()->SetPosition(finishPos);
}

void RotateAround::OnUpdate() {
  float step = anglePerSecond * engine::Time::Delta();
  movedAngle += step;
  // The step that reaches the target isn't carried out; end() sets the exact finish instead. At
  // 200 degrees per second and 0.1 s frames, a target of 90 takes four steps to 80, and the fifth
  // ends it.
  if (movedAngle >= targetAngle) return end();
  Object()->SetPosition(MathLib::RotateAround(Object()->Position(), _pivotPoint,
                                              Quaternion::AboutAxis(axis, isClockwise ? step : -step)));
}

// Parents come before their children. Set relies on this, since moving a parent later would carry
// along children already placed.
void ArcControl::_Collect(engine::Ref<engine::SceneObject> bone) {
  boneTs.push_back(bone);
  for (engine::SceneObject* child : bone->Children()) _Collect(child);
}

void ArcControl::Set(Vector3 fromPos, Vector3 toPos, float angle) {
  Vector3 control = MathLib::GetQuadraticBezierMiddlePoint(fromPos, toPos, Quaternion::AboutZ(angle));
  // Five bones get shares 0, 0.25, 0.5, 0.75 and 1. The minimum of 1 avoids dividing by zero for a
  // single bone, which lands on fromPos.
  float last = std::max(1.f, static_cast<float>(boneTs.size() - 1));
  for (size_t i = 0; i < boneTs.size(); ++i)
    boneTs[i]->SetPosition(
        MathLib::EvalQuadraticBezier(fromPos, control, toPos, static_cast<float>(i) / last));
}

namespace GP {

DESCRIBE(AutoRotateY, engine::Component)

void AutoRotateY::OnUpdate() {
  constexpr float DegreesPerSecond = 23.84f;
  // Wrapping at 360 keeps the angle small, so the float doesn't lose precision over a long run.
  _angle = std::fmod(_angle + engine::Time::Delta() * DegreesPerSecond, 360.f);
  Object()->SetRotation(Quaternion::FromAngles({0, _angle, 0}));
}

}  // namespace GP
