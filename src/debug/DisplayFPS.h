#pragma once

#include "engine/objects/Global.h"
#include "engine/platform/Pending.h"

// The frame rate in a corner of the screen.
class DisplayFPS {
 public:
  static bool& isDisplayFPS() { return _wanted->value; }  // whether it is wanted; at first it is
  static void Init() { PENDING("the display of the frame rate"); }

 private:
  struct Wanted {
    bool value = true;
  };
  static inline engine::Global<Wanted> _wanted;
};
