#pragma once

#include "engine/canvas/CanvasButton.h"

namespace engine {

// A switch.
class CanvasToggle : public CanvasControl {
 public:
  static const ClassInfo& Class();

  Ref<SceneObject> mark;  // shown while it is on
  // An object around several toggles of which one is on. The old one tells that it is off before the new one
  // tells that it is on.
  Ref<SceneObject> group;
  ActionList<bool> onChange;

  bool On() const { return _on; }
  void SetOn(bool on);

  void OnClick() override;
  void OnCreated() override;

 private:
  void _ShowMark();

  bool _on = false;
};

}  // namespace engine
