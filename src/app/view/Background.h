#pragma once

#include <cstdint>

// What stands behind a screen.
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
