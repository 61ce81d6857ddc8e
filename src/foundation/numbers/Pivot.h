#pragma once

#include <cstdint>

namespace CV {

// Where a group of a layout stands. Bit 0: on the screen, else within its children. Bits 3 to 5 and 6 to 7:
// its vertical and horizontal place, each 1 to 3 from bottom and left.
enum class Pivot : int32_t {
  Vector3Zero = 3,  // at the origin
  ScreenBottomLeft = 73,
  ScreenLeft = 81,
  ScreenTopLeft = 89,
  ScreenBottom = 137,
  ScreenCenter = 145,
  ScreenTop = 153,
  ScreenBottomRight = 201,
  ScreenRight = 209,
  ScreenTopRight = 217,
  ChildrenBottomLeft = 72,
  ChildrenLeft = 80,
  ChildrenTopLeft = 88,
  ChildrenBottom = 136,
  ChildrenCenter = 144,
  ChildrenTop = 152,
  ChildrenBottomRight = 200,
  ChildrenRight = 208,
  ChildrenTopRight = 216
};

struct EnumExtenstion {
  static constexpr bool IsVector3Zero(Pivot pivot) { return (int32_t(pivot) & 3) == 3; }
  static constexpr bool IsPivotToScreen(Pivot pivot) { return !IsVector3Zero(pivot) && int32_t(pivot) & 1; }
  // −1 left or bottom, 0 in the middle, 1 right or top.
  static constexpr int32_t GetHorizontal(Pivot pivot) { return (int32_t(pivot) >> 6) - 2; }
  static constexpr int32_t GetVertical(Pivot pivot) { return (int32_t(pivot) >> 3 & 7) - 2; }
};

}  // namespace CV
