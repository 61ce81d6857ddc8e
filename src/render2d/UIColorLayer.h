#pragma once

#include "engine/Component.h"
#include "engine/Math.h"

// A flat colour over the whole design screen, drawn right behind a chosen widget or panel.
class UIColorLayer : public engine::Component {
 public:
  static constexpr engine::Color overlayDefaultColor{0, 0, 0, 0.8f};
};
