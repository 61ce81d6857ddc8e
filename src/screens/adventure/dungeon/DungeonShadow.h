#pragma once

// The floor between two levels of a dungeon, a dark band that sweeps over all screens as the player passes
// it.
class DungeonShadow {
 public:
  static void Init();  // makes the one band, unless it exists
  // With `isDown` the player descends, so the band rises. Sweeps may be ordered ahead, one after the other.
  static void Transition(double duration, double delay, bool isDown);
  static void SetActive(bool isActive);  // hiding it drops the sweeps that are left
};
