#pragma once

#include "engine/widgets/TouchHandler.h"

namespace engine {

// Lets a finger on its object move another object.
class DragHandle : public TouchHandler {
 public:
  static const ClassInfo& Class();

  Ref<SceneObject> target;
  Vector2 follow{1, 1};  // how much it follows in each direction; 0 keeps it in its lane

  void OnMove(Vector2 by) override;
  bool TakesDrags() const override { return true; }
};

}  // namespace engine
