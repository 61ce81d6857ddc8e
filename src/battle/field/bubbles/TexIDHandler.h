#pragma once

#include "battle/BattleEnums.h"
#include "foundation/numbers/SymbolicConstant.h"

namespace GP {

// The sprites of bubbles and elements. What has none of its own gets that of water.
struct TexIDHandler {
  static int32_t GetBubbleTexID(BubbleType bubbleType, int32_t element);
  static int32_t GetHighLightTexID(int32_t element);
  static int32_t GetElementIconID(int32_t element);
};

struct PosHandler {
  // Far from everything that a camera of the battle sees.
  static constexpr engine::Vector3 GetFreePos() {
    return SymbolicConstant::hidedPos + engine::Vector3(-1500, -1500, 1500);
  }
};

}  // namespace GP
