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

// One more than the greatest depth; 0 without widgets.
int NextDepth(const SceneObject& object);
void AddToDepths(const SceneObject& object, int by);
// Numbers them anew from 0 on, in their order. Equal depths stay equal.
void NormalizeDepths(const SceneObject& object);

}  // namespace engine::WidgetTree
