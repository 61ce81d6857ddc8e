/*
 * Turns a scroll position and a visible share into the thumb's rectangle, worked out in the
 * track's coordinates and then converted to those of the thumb's parent.
 */
#include "engine/widgets/ScrollBar.h"

namespace engine {

DESCRIBE(ScrollBar, Component, {"horizontal", &ScrollBar::horizontal}, {"track", &ScrollBar::track},
         {"thumb", &ScrollBar::thumb})

void ScrollBar::Show(float value, float part) {
  _value = value;
  if (!track || !thumb) return;
  Rect place = track->LocalRect();
  constexpr float Shortest = 40;
  // Keeps the thumb at least 40 long: a track of 200 gives a least share of 0.2, and one of 30
  // gives 1, so the thumb fills it.
  part = std::clamp(part, Shortest / std::max(horizontal ? place.width : place.height, Shortest), 1.0f);
  if (horizontal) {
    place.x += place.width * (1 - part) * value;
    place.width *= part;
  } else {
    // y grows upwards, so value 0 puts the thumb at the top.
    place.y += place.height * (1 - part) * (1 - value);
    place.height *= part;
  }
  // Both may lie below different objects.
  const SceneObject& from = *track->Object();
  Ref<SceneObject> parent = thumb->Object()->Parent();
  auto moved = [&](Vector2 point) {
    Vector3 world = from.WorldPoint(point);
    return (parent ? parent->LocalPoint(world) : world).xy();
  };
  Vector2 low = moved({place.Left(), place.Bottom()}), high = moved({place.Right(), place.Top()});
  thumb->SetRect({low.x, low.y, high.x - low.x, high.y - low.y});
}

}  // namespace engine
