#pragma once

#include "foundation/objects/Singleton.h"

// The tutorial's flows. None runs yet.
class TutorialController : public Singleton<TutorialController> {
 public:
  enum class Flow : int32_t { Basic };

  bool IsRunning(Flow /*flow*/) const { return false; }
  bool IsAnyRunning() const { return false; }
};
