#pragma once

#include "engine/canvas/CanvasButton.h"

namespace engine {

// Sets a value by a finger on its track, the rectangle around the handle.
class CanvasSlider : public CanvasControl {
 public:
  static const ClassInfo& Class();

  // Both follow the value by their anchors.
  Ref<CanvasRect> handle;
  Ref<CanvasRect> filled;
  float min = 0, max = 1;
  bool whole = false;          // only whole numbers
  ActionList<float> onChange;  // at each step of a finger
  ActionList<float> onSettle;  // with its last one, also where the slider is taken away beneath it

  float Value() const { return _value; }
  void SetValue(float value);

  void OnPress(bool down) override;
  void OnDrag(Vector2 by) override;
  bool TakesDrags() const override { return true; }
  void OnCreated() override;
  void OnDisabled() override;

 private:
  void _ShowValue();
  void _TakeFinger();
  void _Settle();

  float _value = 0;
  bool _isHeld = false, _isUnsettled = false;
};

}  // namespace engine
