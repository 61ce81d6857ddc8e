#pragma once

#include "engine/scene/SceneObject.h"

// Questions about, and changes of, all widgets of an object and below it.
namespace engine::WidgetTree {

// The box around all enabled widgets, in the coordinates of another object. Of a panel that clips, only its
// clip area counts. Empty without any.
Bounds Measure(const SceneObject& object, const SceneObject& relativeTo, bool inactiveToo = false);
inline Bounds Measure(const SceneObject& object, bool inactiveToo = false) {
  return Measure(object, object, inactiveToo);
}
// From an object's coordinates to those of another. Below that one, its own place in the world adds nothing.
Matrix4 PlaceIn(const SceneObject& relativeTo, const SceneObject& object);
// Of a measured length. A last unit that only rounding has made smaller counts.
int WholeUnits(float length);

// One more than the greatest depth; 0 without widgets.
int NextDepth(const SceneObject& object);
void AddToDepths(const SceneObject& object, int by);
// Numbers them anew from 0 on, in their order. Equal depths stay equal.
void NormalizeDepths(const SceneObject& object);

}  // namespace engine::WidgetTree
