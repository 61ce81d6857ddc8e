#pragma once

#include "engine/math/Random.h"

namespace GP {

// The chance of a battle that is in no named sequence, but decides something. What only sparkles or speaks
// draws from `engine::Random`, and so never changes a battle.
struct BattleRandom {
  // Scripts, the spread of attacks and spawn areas: devices that play together draw the same.
  static engine::Random::Stream& Shared();
  // Sway, drift, the random shot and extra lines: these follow a device's own frames and touches.
  static engine::Random::Stream& Local();

  // At a battle's start. Both follow from the cursors of `RandLib`, so these alone make a battle repeat.
  static void Seed();
};

}  // namespace GP
