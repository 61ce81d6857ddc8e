#pragma once

#include "engine/Pending.h"
#include "foundation/Singleton.h"

// The resource header of the canvas front end.
class HeaderManager : public Singleton<HeaderManager> {
 public:
  void ShowHeader() { PENDING("the canvas header"); }
  void HideHeader() {}  // it is never shown yet
};
