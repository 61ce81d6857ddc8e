#pragma once

#include "engine/widgets/TouchHandler.h"

namespace engine {

// What is called with the touched object.
using TouchActions = ActionList<Ref<SceneObject>>;

// A list of actions for each thing that can happen to an object's touch area.
class TouchEvents : public TouchHandler {
 public:
  static const ClassInfo& Class();

  TouchActions onPress, onRelease, onClick;
  TouchActions onDragStart, onDrag, onDragEnd;
  TouchActions onDragOver, onDragOut;

  void OnPress(bool down) override { (down ? onPress : onRelease)(Object()); }
  void OnClick() override { onClick(Object()); }
  void OnDragStart() override { onDragStart(Object()); }
  void OnDrag(Vector2) override { onDrag(Object()); }
  void OnDragEnd() override { onDragEnd(Object()); }
  void OnDragOver(bool over) override { (over ? onDragOver : onDragOut)(Object()); }
  bool TakesDrags() const override;
};

}  // namespace engine
