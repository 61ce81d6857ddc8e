#pragma once

#include <vector>

#include "engine/math/Curve.h"
#include "render2d/sprites/TexObj.h"

// Components that move their object by themselves.

// Turns the quad of its object half round, again and again with a rest between, and fades it in and out.
class Animate_PeriodicRotation : public engine::Component, public IEnablable {
 public:
  static const engine::ClassInfo& Class();
  Animate_PeriodicRotation* Init(float eachRotationTime, float eachRoundTime);

  void Enable() override;
  void Disable() override;
  void PlayAnim() { SetEnabled(true); }
  void StopAnim();

  void OnUpdate() override;

 private:
  void _Hide();

  float timePassed = 0, _eachRotationTime = 0.25f, _eachRoundTime = 1;
};

// Carries its object around a point, without turning it.
class RotateAround : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void init(float anglePerSecond_, float targetAngle_, engine::Vector3 axis_ = {0, 0, -1});

  void Resume(engine::Vector3 pivotPoint, engine::Vector3 finishPos, engine::Action<> endAction);
  void Pause() { SetEnabled(false); }
  void end();

  engine::Vector3 axis{0, 0, -1};
  float anglePerSecond = 0, targetAngle = 0, movedAngle = 0;
  bool disableRendererAfterMove = false, isClockwise = true;

  void OnUpdate() override;

 private:
  engine::Vector3 _pivotPoint, _finishPos;
  engine::Action<> _endAction;
};

// Lays its object and all below it along an arc.
class ArcControl : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void Set(engine::Vector3 fromPos, engine::Vector3 toPos, float angle);

  std::vector<engine::Ref<engine::SceneObject>> boneTs;

  void OnCreated() override { _Collect(Object()); }

 private:
  void _Collect(engine::Ref<engine::SceneObject> bone);
};

namespace GP {

class AutoRotateY : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void OnUpdate() override;

 private:
  float _angle = 0;
};

}  // namespace GP
