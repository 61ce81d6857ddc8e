#pragma once

#include "engine/platform/Pending.h"
#include "foundation/objects/Singleton.h"

// The resource header of the canvas front end.
class HeaderManager : public Singleton<HeaderManager> {
 public:
  void ShowHeader() { PENDING("the canvas header"); }
  void HideHeader() {}  // it is never shown yet
};
