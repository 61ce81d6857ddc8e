#pragma once

#include "engine/Component.h"
#include "engine/Input.h"

namespace engine {

// Gives the widgets that its object's camera shows the touches, the front one first.
class WidgetInput : public Component {
 public:
  static const ClassInfo& Class();

  // What is off is not taken, also while a finger is down: it reaches what lies behind all widgets.
  bool touch = true, mouse = true;
  bool keys = true;  // for input fields

  // The touch that is being handled, or the last one, in pixels of the window.
  static Vector2 TouchPosition();
  // The same in an object's coordinates.
  static Vector2 TouchPlace(const SceneObject& object);
  // A distance in pixels in the coordinates below an object.
  static Vector2 Distance(Vector2 pixels, const Ref<SceneObject>& below);
  // Where a part of an object lies in the window.
  static Rect PlaceInWindow(const SceneObject& object, Rect localRect);
  // The object whose area lies in front at a point of the window.
  static Ref<SceneObject> ObjectAt(Vector2 point);
  static bool TakesKeys();
};

}  // namespace engine
