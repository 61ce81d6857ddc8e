#pragma once

#include "engine/objects/Owner.h"
#include "foundation/objects/Singleton.h"

// The tutorial's flows. None runs yet.
class TutorialController : public Singleton<TutorialController>, public engine::Owner {
 public:
  enum class Flow : int32_t { Basic, Growth };

  bool IsRunning(Flow /*flow*/) const { return false; }
  bool IsAnyRunning() const { return false; }
};
