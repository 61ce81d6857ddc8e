/*
 * Moves one bubble along cubic Bezier legs. UpdatePos advances the leg's time and places the
 * bubble on the curve; once the time is up, the old end point becomes the next start through
 * OnSetPos, so the path has no jumps.
 */
#include "battle/field/bubbles/BubbleMoveHandler.h"

#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "data/game/GameConst.h"
#include "engine/scene/Time.h"
#include "foundation/numbers/BattleRandom.h"

using engine::Vector2;

namespace GP {

// Outside NormalJP the slow scale is 0, so SetScale(true) stops the drift altogether.
BubbleMoveHandler::BubbleMoveHandler(Bubble* target, BubbleHandler* bubbleHandler)
    : slowSpeedScale(GameConfig::GamePlayType() == GameConfig::NormalJP ? 1 : 0),
      _target(target),
      _bubbleHandler(bubbleHandler) {}

void BubbleMoveHandler::OnSetPos(engine::Vector3 floatCenter) {
  if (_onUpdate) return;
  bezierParam = {floatCenter.xy(), _GetRandParamPos(), _GetRandParamPos(), _GetRandParamPos()};
  if (GameConfig::GamePlayType() == GameConfig::NormalJP_KX) {
    bezierParam[1] = _GetRandEndPos();
    bezierParam[2] = _GetRandEndPos();
  }
  _timePass = 0;
  _duringTime = BattleRandom::Local().Range(3.0f, 5.0f);
}

void BubbleMoveHandler::UpdatePos() {
  if (_timePass >= _duringTime) OnSetPos(bezierParam[3]);
  _timePass += engine::Time::Delta() * scale;
  // While this is set, OnSetPos ignores positions that come from the drift itself; otherwise each
  // step would begin a new leg.
  _onUpdate = true;
  _target->SetPos(PointOnCubicBezier(bezierParam, engine::Clamp01(_timePass / _duringTime)), 0, 0);
  _onUpdate = false;
}

Vector2 BubbleMoveHandler::PointOnCubicBezier(const ControlPoints& cp, float t) {
  // With these coefficients t = 0 gives cp[0], and t = 1 gives cp[0] + c + b + a = cp[3].
  Vector2 c = 3 * (cp[1] - cp[0]), b = 3 * (cp[2] - cp[1]) - c, a = cp[3] - cp[0] - c - b;
  return cp[0] + ((a * t + b) * t + c) * t;
}

Vector2 BubbleMoveHandler::_GetRandParamPos() {
  Long2 pos = _bubbleHandler->GetRandomBubblePos(_target, BubbleHandler::RandomSide());
  return {pos.x, pos.y};
}

Vector2 BubbleMoveHandler::_GetRandEndPos() {
  Long2 pos = _bubbleHandler->GetRandomBubbleOutsidePos(Direction::None, _target);
  return {pos.x, pos.y};
}

}  // namespace GP
