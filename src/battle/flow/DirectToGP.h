#pragma once

#include "engine/objects/Global.h"

namespace GP {

// Starts battles without a server, for developers. Not part of any scene yet.
struct DirectToGP {
  static inline engine::Global<bool> isDirectToGP;
};

}  // namespace GP
