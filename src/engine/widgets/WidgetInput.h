#pragma once

#include "engine/input/Input.h"
#include "engine/scene/Component.h"

namespace engine {

// Gives the widgets that its object's camera shows the touches, the front one first.
class WidgetInput : public Component {
 public:
  static const ClassInfo& Class();

  // What is off is not taken, also while a finger is down: it reaches what lies behind all widgets.
  bool touch = true, mouse = true;
  bool keys = true;  // for input fields

  // Where a part of an object lies in the window.
  static Rect PlaceInWindow(const SceneObject& object, Rect localRect);
  // The object whose area lies in front at a point of the window.
  static Ref<SceneObject> ObjectAt(Vector2 point);
  static bool Takes(const Touch& touch);
  static bool TakesKeys();
};

}  // namespace engine
