#pragma once

#include "battle/hud/bars/Bar.h"
#include "render2d/sprites/CustomTexObj.h"

// The fever gauge: a square picture that a sliding mask shows from its left side on.
class CustomBar : public Bar {
 public:
  static constexpr float MASK_OFFSET = 0.48f;  // where the mask's edge lies in its picture

  explicit CustomBar(Type type);  // `GPFeverBar` or `GPFeveringBar`; the others are nothing

  engine::Ref<CustomTexObj> barTO;

 private:
  void _ShowWidth() override;
};
