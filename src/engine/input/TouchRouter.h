#pragma once

#include <optional>

#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Where a toolkit stands among those that get touches: the highest first.
namespace TouchOrder {
constexpr int Widgets = 0, Canvas = 100;
}

// A toolkit that gets touches: a static object in its .cpp file. It gets each touch in every frame from its
// first to its last phase, unless one in front of it took the first.
class TouchReceiver {
 public:
  struct Calls {
    // True, which counts for a touch that begins, keeps it from those behind.
    bool (*take)(const Touch& touch);
    // What a finger would reach at a point of the screen.
    Ref<SceneObject> (*objectAt)(Vector2 point);
    // The part of the screen where an object of this toolkit can be touched; none for other objects.
    std::optional<Rect> (*placeOf)(const SceneObject& object);
  };
  TouchReceiver(int order, Calls calls);

  // What a finger would reach, whatever its toolkit.
  static Ref<SceneObject> ObjectAt(Vector2 point);
  // Where a finger would reach an object; none where something covers it.
  static std::optional<Vector2> PointOn(const SceneObject& object);
};

}  // namespace engine
