#pragma once

#include "engine/math/Math.h"
#include "engine/platform/Pending.h"

// The layer of the battle's layouts that is named like a sprite.
struct BarPlace {
  static BarPlace Of(int /*sprite*/, bool /*inMainLayout*/) {
    PENDING("the places of bars in the battle's layouts");
    return {{}, {1, 0.1f}};
  }
  engine::Vector2 center, size;
};
