#pragma once

#include "engine/objects/Owner.h"
#include "foundation/objects/Singleton.h"

class ZoneInfo;

// The tutorial's flows. None runs yet.
class TutorialController : public Singleton<TutorialController>, public engine::Owner {
 public:
  enum class Flow : int32_t { Basic, Growth, Pvp, Other };

  bool IsRunning(Flow /*flow*/) const { return false; }
  bool IsAnyRunning() const { return false; }

  bool IsZoneLocked(const ZoneInfo& zone) const;
  void PushLockedPopup() const;

  bool isOtherLocked = false;  // every zone but the main line
};
