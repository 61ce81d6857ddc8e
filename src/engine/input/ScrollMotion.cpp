/*
 * Moves a scroll position by drags and, after the release, by a speed that fades. Drags between
 * two steps are summed; a step while held turns the sum into a smoothed speed and leaves the
 * position alone, and later steps slide by that speed until both it and the way beyond an end are
 * tiny.
 */
#include "engine/input/ScrollMotion.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

// How fast they fade, as exponents of a second.
constexpr float FingerRest = 20, Friction = 3.5f, Spring = 12;
// What nobody sees.
constexpr float StillSpeed = 4, StillWay = 0.5f;

// The share left after `seconds`. Two steps of 0.01 leave as much as one of 0.02.
float Kept(float rate, float seconds) {
  return std::exp(-rate * seconds);
}

}  // namespace

void ScrollMotion::Hold() {
  Stop();
  _state = State::Held;
}

void ScrollMotion::Stop() {
  _state = State::Still;
  _speed = _draggedBy = 0;
}

float ScrollMotion::Drag(float position, float by, Ends ends) {
  // Only outward drags are halved: at a high end of 100, +10 leads to 105, and -10 from there to
  // 95.
  bool outward = (position <= ends.low && by < 0) || (position >= ends.high && by > 0);
  if (outward) by /= 2;
  _draggedBy += by;
  return position + by;
}

float ScrollMotion::Step(float position, Ends ends, float seconds) {
  if (_state == State::Still || seconds <= 0) return position;
  if (_state == State::Held) {
    // A finger that rests before it is lifted gives no push.
    float now = std::exchange(_draggedBy, 0.0f) / seconds;
    _speed = now + (_speed - now) * Kept(FingerRest, seconds);
    return position;
  }
  float end = std::clamp(position, ends.low, ends.high);
  if (end != position) {
    position = end + (position - end) * Kept(Spring, seconds);
    _speed *= Kept(Spring, seconds);
  }
  position += _speed * seconds;
  _speed *= Kept(Friction, seconds);
  end = std::clamp(position, ends.low, ends.high);
  if (std::abs(_speed) < StillSpeed && std::abs(position - end) < StillWay) {
    Stop();
    return end;
  }
  return position;
}

}  // namespace engine
