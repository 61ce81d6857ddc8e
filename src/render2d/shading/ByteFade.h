#pragma once

#include <cstdint>

#include "engine/objects/Action.h"

// The way of an alpha byte to its target, for quads and picture texts. It moves by at least 1 in each frame.
class ByteFade {
 public:
  enum Direction { Out = -1, In = 1 };

  bool isRunning() const { return _isRunning; }
  // The frame driver calls `step` from now on. A fade that is under way goes on with the new values.
  void Start(const engine::Action<>& step, Direction direction, uint8_t from, uint8_t target, float time,
             float afterTime);
  void Stop(const engine::Action<>& step);

  bool isWaiting() const;
  uint8_t Next(uint8_t alpha) const;  // for this frame; never beyond the target
  uint8_t target() const { return _target; }

 private:
  bool _isRunning = false;
  uint8_t _target = 0;
  double _startTime = 0;
  float _velocity = 0;  // whole fades a second
};
