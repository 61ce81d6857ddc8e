#pragma once

#include <cstdint>

namespace engine {

// How scrolled content moves along one axis: it follows the finger, slides on when let go, and springs back
// from beyond its ends. Lengths are in units of the design screen.
class ScrollMotion {
 public:
  struct Ends {
    float low, high;
  };

  void Hold();
  // Both give the new position. Beyond its ends, content follows the finger only half as far.
  float Drag(float position, float by, Ends ends);
  float Step(float position, Ends ends, float seconds);  // each frame
  // Lets it slide on and, where it lies beyond its ends, spring back.
  void Release() { _state = State::Sliding; }
  void Stop();

  bool Held() const { return _state == State::Held; }
  bool Moving() const { return _state != State::Still; }

 private:
  enum class State : uint8_t { Still, Held, Sliding };

  State _state = State::Still;
  float _speed = 0, _draggedBy = 0;
};

}  // namespace engine
