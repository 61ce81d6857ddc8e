#pragma once

#include "engine/widgets/Panel.h"

namespace engine {

// How alpha comes down the tree; for the toolkit's own files. Of an object, the panel comes first, then its
// first enabled widget, then what lies below it.
class WidgetAlpha {
 public:
  static constexpr float Least = 0.001f;  // less is not drawn and takes no touches

  // What reaches the widgets of an object.
  static float Reaching(const SceneObject& object);
  // What reaches the objects below it.
  static float Below(const SceneObject& object);
  // After a change of what an object's widgets or panel have, or of which of them it has.
  static void Forget(const SceneObject& object);
  static void ForgetBelow(const SceneObject& object);
};

}  // namespace engine
