/*
 * Stores two aim samples with their arrival times; reading blends them by how long ago the newer
 * one came.
 */
#include "battle/field/moves/FingerMovingData.h"

#include "engine/scene/Time.h"

namespace GP {

void FingerMovingDataHandler::SetFingerMovingData(const FingerMovingData& data) {
  double now = engine::Time::Now();
  _lastFingerMovingData = _isFirst ? data : _currentFingerMovingData;
  _lastTime = _isFirst ? now : _currentTime;
  _currentFingerMovingData = data;
  _currentTime = now;
  _isFirst = false;
}

FingerMovingData FingerMovingDataHandler::GetFingerMovingData() const {
  const FingerMovingData &from = _lastFingerMovingData, &to = _currentFingerMovingData;
  if (from.phase != MovePhase::HasFingerDown) return from;
  double gap = _currentTime - _lastTime;
  // Samples arriving at 1.0 and 1.2 s, read at 1.3 s, give 0.1 / 0.2 = 0.5; without a gap, as
  // after one sample, the newest counts whole.
  float t = gap > 0 ? engine::Clamp01(static_cast<float>((engine::Time::Now() - _currentTime) / gap)) : 1;
  return {MovePhase::HasFingerDown, engine::Lerp(from.direction, to.direction, t),
          engine::Lerp(from.scale, to.scale, t)};
}

}  // namespace GP
