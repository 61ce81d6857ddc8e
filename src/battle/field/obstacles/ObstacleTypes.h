#pragma once

#include <cstdint>

// The kinds of blocks, by the numbers of layout files. A parent is an unseen anchor that moves the children
// after it; a child otherwise behaves like its plain kind.
enum class ObstacleType : int32_t {
  Square,      // a wall
  HP,          // breaks; a piercing line goes through it
  AddStatus,   // gives a status when it is hit
  NotThrough,  // breaks, and stops a piercing line
  Damage,      // hurts whoever shoots across it
  Fire,        // burns them
  ParentHP,
  ChildHP,
  ParentNT,
  ChildNT,
  ParentSQ,
  ChildSQ,
  ParentDM,
  ChildDM,
  ParentFI,
  ChildFI,
  Slide,  // sends the line on in its own direction
  ParentSL,
  ChildSL
};

enum class ObstacleAddStatusType : int32_t { Atk, Heal, Speed, ReduceDmg, RecoverMP };
enum class ObstacleSlide : int32_t { UP, UPRIGHT, RIGHT, DOWNRIGHT, DOWN, DOWNLEFT, LEFT, UPLEFT };
