#pragma once

#include "engine/widgets/TouchHandler.h"

namespace engine {

// Tells the code what a finger does on an object of a canvas. Ways are in the coordinates of the object's
// parent.
class CanvasEvents : public TouchHandler {
 public:
  static const ClassInfo& Class();

  ActionList<> onPress, onRelease, onTap;
  ActionList<> onDragStart, onDragEnd;
  ActionList<Vector2> onDrag;

  void OnPress(bool down) override { (down ? onPress : onRelease)(); }
  void OnClick() override { onTap(); }
  void OnDragStart() override { onDragStart(); }
  void OnDrag(Vector2 by) override;
  void OnDragEnd() override { onDragEnd(); }
  bool TakesDrags() const override { return !onDrag.Empty() || !onDragStart.Empty() || !onDragEnd.Empty(); }
};

}  // namespace engine
