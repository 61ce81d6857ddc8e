/*
 * Works out an alpha byte's next value from a speed and the frame's time. It holds no alpha
 * itself: the registered step passes in the current one, and has to call Stop at the target, since
 * nothing here ends the fade.
 */
#include "render2d/shading/ByteFade.h"

#include <algorithm>

#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/numbers/MathLib.h"

void ByteFade::Start(const engine::Action<>& step, Direction direction, uint8_t from, uint8_t target,
                     float time, float afterTime) {
  constexpr float Jump = 1e9f;
  _target = target;
  _startTime = engine::Time::Now() + static_cast<double>(afterTime);
  _velocity =
      time > 0 ? static_cast<float>(target - from) / 255 / time : Jump * static_cast<float>(direction);
  Stop(step);  // the end of a battle may have dropped it, or not
  _isRunning = true;
  UpdateControl::myEvent->Add(step);
}

void ByteFade::Stop(const engine::Action<>& step) {
  if (std::exchange(_isRunning, false)) UpdateControl::myEvent->Remove(step);
}

bool ByteFade::isWaiting() const {
  return engine::Time::Now() < _startTime;
}

uint8_t ByteFade::Next(uint8_t alpha) const {
  bool falls = _velocity < 0;
  uint8_t next =
      MathLib::ToByte((static_cast<float>(alpha) / 255 + _velocity * engine::Time::Delta()) * 255, falls);
  // An overshoot, as with the jump, lands on the target: falling to 30 with a target of 50 gives
  // 50.
  return falls ? std::max(next, _target) : std::min(next, _target);
}
