#pragma once

#include <cstdint>

// Into the battle of a floor without the adventure's screens: `./play --floor=1011`.
struct DirectToFloor {
  // The floor of that option, once in a run.
  static void EnterIfAsked();
  // As a stage screen does it. A dialog tells why the floor can't be entered.
  static void Enter(int32_t floorId);
};
