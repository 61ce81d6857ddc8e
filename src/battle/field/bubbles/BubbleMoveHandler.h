#pragma once

#include <array>

#include "engine/math/Math.h"

namespace GP {

class Bubble;
class BubbleHandler;
class StartMoveHint_Circle;

// Lets one bubble drift across its area, from side to side, one curved leg after the other.
class BubbleMoveHandler {
 public:
  using ControlPoints = std::array<engine::Vector2, 4>;

  BubbleMoveHandler(Bubble* target, BubbleHandler* bubbleHandler);

  void OnSetPos(engine::Vector3 floatCenter);  // a new leg begins there, unless the drift itself has set it
  void UpdatePos();
  void SetScale(bool slow) { scale = slow ? slowSpeedScale : highSpeedScale; }

  // A capture circle leaves the drift as it is.
  void SetMovingCircle(StartMoveHint_Circle* /*circleMoveHint*/) {}
  void ReleaseMovingCircle() {}

  static engine::Vector2 PointOnCubicBezier(const ControlPoints& cp, float t);

  ControlPoints bezierParam;
  float scale = 1, highSpeedScale = 1, slowSpeedScale;

 private:
  engine::Vector2 _GetRandParamPos();
  engine::Vector2 _GetRandEndPos();

  Bubble* _target;
  BubbleHandler* _bubbleHandler;
  bool _onUpdate = false;
  float _timePass = 0, _duringTime = 3;
};

}  // namespace GP
