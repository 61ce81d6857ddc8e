#pragma once

#include "engine/platform/Log.h"

// Says once in a run that the operation around it is not built yet: PENDING("what is missing");
#define PENDING(what)                                                          \
  do {                                                                         \
    static const bool told = (::engine::Log::Warning("PENDING: " what), true); \
    (void)told;                                                                \
  } while (false)
