#pragma once

#include <map>
#include <vector>

#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/TouchHandler.h"

namespace engine {

// The fingers that came down on objects of one toolkit: tells the `TouchHandler`s of these objects what they
// do.
class TouchPresses {
 public:
  struct Target {
    Ref<Camera> camera;        // that shows it
    Ref<SceneObject> object;   // on which the finger came down
    Ref<SceneObject> dragged;  // hears of the finger's ways; often the same
  };
  // What lies in front at a point of the window, in this toolkit.
  using Finder = Ref<SceneObject> (*)(Vector2 point);

  void Begin(const Touch& touch, const Target& target);
  // None for a finger that came down elsewhere.
  const Target* TargetOf(int touch) const;
  // In each further frame. A finger that no longer counts is as good as taken away. Whoever has heard that it
  // came down also hears of its end, even when switched off by then.
  void Follow(const Touch& touch, Finder objectAt, bool counts = true);

  // For a handler that hears that its finger is lifted: it has done something because it was held, so this is
  // no click.
  static void KeepFromClicking();

  // The touch that is being handled, or the last one, in pixels of the window.
  static Vector2 Position();
  // The same in an object's coordinates.
  static Vector2 PlaceOn(const SceneObject& object);
  // A distance in pixels in the coordinates below an object.
  static Vector2 Distance(Vector2 pixels, const Ref<SceneObject>& below);

 private:
  using Handlers = std::vector<Ref<TouchHandler>>;
  struct Press {
    Target target;
    Handlers held, pressed;  // who has heard that it came down
    Ref<SceneObject> over;   // what lies below the finger now
    Vector2 start;
    bool dragging = false, mayClick = true;
  };

  static void _Move(Press& press, const Touch& touch, Finder objectAt);
  static void _End(const Press& press, bool lifted);

  std::map<int, Press> _presses;
};

}  // namespace engine
