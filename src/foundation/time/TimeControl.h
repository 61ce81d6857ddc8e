#pragma once

#include "engine/scene/Component.h"

// The last frame's time for code that counts real time: after a pause it also holds the time that passed
// meanwhile.
class TimeControl : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  static float& deltaTime();  // in seconds

  void OnUpdate() override;
  void OnPaused(bool paused) override;

 private:
  int64_t _pauseAtTime = 0;  // in milliseconds
};
