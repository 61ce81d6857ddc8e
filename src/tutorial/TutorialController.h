#pragma once

#include "foundation/objects/Singleton.h"

// The tutorial's flows. None runs yet.
class TutorialController : public Singleton<TutorialController> {
 public:
  bool IsAnyRunning() const { return false; }
};
