#include "screens/cards/raising/UIGauge.h"

DESCRIBE(UIGauge, engine::Component)

void UIGauge::Init(engine::Ref<engine::SpriteWidget> sprite, int32_t fullWidth,
                   engine::Ref<engine::Label> label) {
  dest_sprite = sprite;
  dest_sprite->SetPivot(engine::Pivot::Left);
  max_w = fullWidth;
  max_value = 0;
  if (!label) return;
  dest_label = label;
  dest_label->SetText("");
}

void UIGauge::SetValueMax(int32_t maxValue) {
  max_value = maxValue;
  SetGauge(now_value);
}

void UIGauge::SetGauge(int32_t value, const std::string& label) {
  if (max_value != 0) now_value = value;
  int width = max_value == 0 ? 0 : static_cast<int>(int64_t{value} * max_w / max_value);
  dest_sprite->SetWidth(width);
  dest_sprite->SetEnabled(width > 0);
  if (dest_label) dest_label->SetText(label);
}
