#pragma once

#include <cstdint>

#include "app/ApplicationControl.h"

// Fills sprites with the full-screen backgrounds that stand behind the screens.
class BackGroundController : public LogicComponent<BackGroundController> {
 public:
  static const engine::ClassInfo& Class();

  enum class Background : int32_t {
    NONE,  // whatever is there stays
    BROWN,
    DARKBROWN,
    DARK,
    CAVE,
    ELYSIUM,
    MAP,
    TIME,
    VOLCANO,
    VOLCANO2,
    DESERT,
    GLACIAL,
    ISLAND,
    GRAY,
    GRAY2,
    RESULT,
    STAGE,
    COSMO,
    BG01
  };
};
