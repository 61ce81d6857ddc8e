/*
 * Turns the finger's place on the track into a value, and the value into anchors of the handle and
 * the filled part. Changes pass through SetValue, which calls onChange at once but leaves onSettle
 * to the end of the press, or to OnDisabled if that comes first.
 */
#include "engine/canvas/CanvasSlider.h"

#include <cmath>

#include "engine/input/TouchPresses.h"

namespace engine {

DESCRIBE(CanvasSlider, CanvasControl, {"handle", &CanvasSlider::handle}, {"filled", &CanvasSlider::filled},
         {"min", &CanvasSlider::min}, {"max", &CanvasSlider::max}, {"whole", &CanvasSlider::whole},
         {"value", &CanvasSlider::_value}, {"onChange", &CanvasSlider::onChange})

void CanvasSlider::SetValue(float value) {
  if (whole) value = std::round(value);
  // The inner max keeps the bounds in order, as std::clamp requires, even if max is below min.
  value = std::clamp(value, min, std::max(min, max));
  if (value == _value) return;
  _value = value;
  _ShowValue();
  _isUnsettled = true;
  onChange(value);
  if (!_isHeld) _Settle();
}

void CanvasSlider::_Settle() {
  _isHeld = false;
  if (std::exchange(_isUnsettled, false)) onSettle(_value);
}

void CanvasSlider::OnCreated() {
  CanvasControl::OnCreated();
  _ShowValue();
}

void CanvasSlider::_ShowValue() {
  float share = max > min ? Clamp01((_value - min) / (max - min)) : 0;
  if (handle) handle->SetAnchors({share, handle->AnchorMin().y}, {share, handle->AnchorMax().y});
  if (filled) filled->SetAnchorMax({share, filled->AnchorMax().y});
}

void CanvasSlider::OnPress(bool down) {
  CanvasControl::OnPress(down);
  // This must come before _TakeFinger, or SetValue would settle the first value of the press at
  // once.
  _isHeld = down;
  down ? _TakeFinger() : _Settle();
}

void CanvasSlider::OnDisabled() {
  CanvasControl::OnDisabled();
  _Settle();
}

void CanvasSlider::OnDrag(Vector2) {
  _TakeFinger();
}

void CanvasSlider::_TakeFinger() {
  const SceneObject* track = handle ? handle->Object()->Parent().Get() : Object().Get();
  Ref<CanvasRect> rect = track ? track->GetComponent<CanvasRect>() : nullptr;
  if (!rect || rect->Size().x <= 0) return;
  // On a track 200 wide with its pivot in the middle, a finger at 50 gives 50 + 100 = 150, a share
  // of 0.75.
  float x = TouchPresses::PlaceOn(*track).x - rect->GetRect().x;
  SetValue(Lerp(min, max, x / rect->Size().x));
}

}  // namespace engine
