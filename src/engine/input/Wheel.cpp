/*
 * Turns notches of the mouse wheel into scrolling for both kinds of list. The search starts at the
 * object under the point and climbs through its parents; the first scroller that runs and takes
 * drags gets the notches, and the climb ends there. One kind is dragged by a distance, the other
 * has its position from 0 to 1 set anew.
 */
#include "engine/input/Wheel.h"

#include <algorithm>

#include "engine/canvas/CanvasScroll.h"
#include "engine/input/TouchRouter.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/WidgetInput.h"

namespace engine {

namespace {

constexpr float Part = 0.2f;  // of what is seen, for each notch

void Scroll(ScrollView& view, Vector2 notches) {
  const Ref<Panel> panel = view.Object()->GetComponent<Panel>();
  if (!panel || !panel->Clipping()) return;
  const Rect seen = panel->Clipping()->GetRect();
  view.Stop();
  view.Drag({-notches.x * seen.width * Part, -notches.y * seen.height * Part});
  view.SpringBack();  // from beyond its ends
}

void Scroll(CanvasScroll& view, Vector2 notches) {
  const Vector2 seen = view.Object()->GetComponent<CanvasRect>()->Size(), all = view.content->Size();
  // The position is a share of the hidden length, so a notch is divided by that. With 400 seen of
  // 1200, one notch is 80 of 800 hidden, or 0.1. Content that fits has nothing hidden and keeps
  // its position, which also avoids a division by zero.
  auto move = [](float position, float way, float hidden) {
    return hidden > 0 ? Clamp01(position + way * Part / hidden) : position;
  };
  const Vector2 position = view.Position();
  view.SetPosition({move(position.x, notches.x * seen.x, all.x - seen.x),
                    move(position.y, notches.y * seen.y, all.y - seen.y)});
}

bool WidgetsTakeMouse() {
  return std::ranges::any_of(Scene::FindComponents<WidgetInput>(), &WidgetInput::mouse);
}

bool Scrolls(const Ref<TouchHandler>& handler) {
  return handler && handler->Running() && handler->TakesDrags();
}

}  // namespace

void Wheel::Turn(Vector2 point, Vector2 notches) {
  for (Ref<SceneObject> object = TouchReceiver::ObjectAt(point); object; object = object->Parent()) {
    if (const auto drag = object->GetComponent<DragScroll>(); Scrolls(drag) && WidgetsTakeMouse())
      return Scroll(*(drag->target ? drag->target : object->GetComponentAbove<ScrollView>()), notches);
    if (const auto view = object->GetComponent<CanvasScroll>(); Scrolls(view)) return Scroll(*view, notches);
  }
}

}  // namespace engine
