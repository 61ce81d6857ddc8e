#pragma once

#include "battle/BattleEnums.h"

namespace GP {

// The settings of the timed play style.
struct JPConfig {
  static constexpr float AnimationSpeedScale = 0.33f;  // of the time that the shot takes to run out
  static constexpr float PreviewLineBaseRate = 0.19f;  // of the shot's length
  static constexpr BubbleSize normBubbleSize = BubbleSize::Small, specialBubbleSize = BubbleSize::Large;
};

}  // namespace GP
