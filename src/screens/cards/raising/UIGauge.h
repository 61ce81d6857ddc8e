#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"

// Shows a value against a maximum by the width of a sprite, with a caption if it has a label.
class UIGauge : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void Init(engine::Ref<engine::SpriteWidget> sprite, int32_t fullWidth, engine::Ref<engine::Label> label);
  void SetValueMax(int32_t maxValue);  // empties the caption; with 0 the bar stays empty
  void SetGauge(int32_t value, const std::string& label = "");

 private:
  engine::Ref<engine::SpriteWidget> dest_sprite;
  engine::Ref<engine::Label> dest_label;
  int32_t max_w = 0, max_value = 0, now_value = 0;
};
