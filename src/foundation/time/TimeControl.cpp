/*
 * Publishes the frame's delta and adds the length of a pause to it on resuming.
 */
#include "foundation/time/TimeControl.h"

#include "engine/objects/Global.h"
#include "engine/scene/Time.h"

DESCRIBE(TimeControl, engine::Component)

namespace {
engine::Global<float> lastDelta;
}

float& TimeControl::deltaTime() {
  return *lastDelta;
}

void TimeControl::OnUpdate() {
  deltaTime() = engine::Time::Delta();
}

void TimeControl::OnPaused(bool paused) {
  // A resume without a recorded pause, or with a clock set back meanwhile, adds nothing.
  int64_t now = engine::Time::UnixMilliseconds();
  if (paused)
    _pauseAtTime = now;
  else if (_pauseAtTime != 0 && now > _pauseAtTime)
    deltaTime() += static_cast<float>(now - _pauseAtTime) / 1000;
}
