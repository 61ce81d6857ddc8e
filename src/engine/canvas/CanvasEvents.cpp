/*
 * Carries touches of the window to the objects of canvases. A beginning touch is tested against
 * the running canvases from front to back, and the object found is resolved to one receiver for
 * presses and one for drags. TouchPresses keeps that target, and the later phases of the touch
 * follow it rather than search again.
 */
#include "engine/canvas/CanvasEvents.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasOrder.h"
#include "engine/input/TouchPresses.h"
#include "engine/input/TouchRouter.h"
#include "engine/objects/Global.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/WidgetInput.h"

namespace engine {

DESCRIBE(CanvasEvents, TouchHandler, {"onPress", &CanvasEvents::onPress},
         {"onRelease", &CanvasEvents::onRelease}, {"onTap", &CanvasEvents::onTap},
         {"onDragStart", &CanvasEvents::onDragStart}, {"onDragEnd", &CanvasEvents::onDragEnd},
         {"onDrag", &CanvasEvents::onDrag})

void CanvasEvents::OnDrag(Vector2 by) {
  // Local positions are in the parent's space too, so a listener can add the way to the object's
  // position.
  onDrag(TouchPresses::Distance(by, Object()->Parent()));
}

namespace {

Global<TouchPresses> presses;

struct Hit {
  const Canvas* canvas = nullptr;
  Ref<SceneObject> object;
};
// Only a widget that belongs to a panel can cover a canvas, and only with a higher order; on a tie
// the canvas gets the touch.
bool LiesBeneathWidget(const Canvas& canvas, Vector2 point) {
  const Ref<SceneObject> widget = WidgetInput::ObjectAt(point);
  const Ref<Panel> panel = widget ? widget->GetComponentAbove<Panel>() : nullptr;
  return panel && panel->SortingOrder() > LowestCanvasOrder + canvas.sortingOrder;
}
// The first canvas with an object at the point decides. If a panel covers that one, the result is
// empty, and the canvases further back are not asked.
Hit FrontAt(Vector2 point) {
  const std::vector<Canvas*>& canvases = Canvas::All();
  for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas)
    if (Ref<SceneObject> object = (*canvas)->ObjectAt(point))
      return LiesBeneathWidget(**canvas, point) ? Hit() : Hit{*canvas, object};
  return {};
}

// Touches go to the nearest handler around the object, drags to the nearest one that takes them.
Ref<SceneObject> HandlerAround(const Ref<SceneObject>& object) {
  Ref<TouchHandler> handler = object ? object->GetComponentAbove<TouchHandler>() : nullptr;
  return handler ? handler->Object() : object;
}
// Climbs from the touched object to the first one with a running handler that takes drags. A
// button that takes none, inside a list that does, is thus pressed itself while the list is
// dragged. Where nobody takes drags, the receiver of the presses stands in.
Ref<SceneObject> DraggedAround(const Ref<SceneObject>& object) {
  for (Ref<SceneObject> around = object; around; around = around->Parent())
    for (const Ref<TouchHandler>& handler : around->GetComponents<TouchHandler>())
      if (handler->Running() && handler->TakesDrags()) return around;
  return HandlerAround(object);
}

Ref<SceneObject> ObjectAt(Vector2 point) {
  return HandlerAround(FrontAt(point).object);
}

bool IsLocked(const Canvas* canvas, const Touch& touch) {
  return canvas && canvas->locksWithWidgets && !WidgetInput::Takes(touch);
}

// The widgets behind a canvas get the touches too, unless it keeps them.
bool Take(const Touch& touch) {
  if (touch.phase != Touch::Began) {
    const TouchPresses::Target* target = presses->TargetOf(touch.id);
    // The object may be gone since the touch began; then there is no canvas, and nothing counts as
    // locked.
    const Ref<Canvas> canvas =
        target && target->object ? target->object->GetComponentAbove<Canvas>() : nullptr;
    presses->Follow(touch, &ObjectAt, !IsLocked(canvas.Get(), touch));
  } else if (Hit hit = FrontAt(touch.position); hit.object && !IsLocked(hit.canvas, touch)) {
    presses->Begin(touch, {hit.canvas->GetCamera(), HandlerAround(hit.object), DraggedAround(hit.object)});
    return hit.canvas->keepsTouches;
  }
  // Later phases end here as well: only a beginning touch can answer true.
  return false;
}

std::optional<Rect> PlaceOf(const SceneObject& object) {
  Ref<CanvasRect> rect = object.GetComponent<CanvasRect>();
  if (!rect || !rect->Running() || !rect->GetCanvas()) return {};
  return rect->PlaceInWindow();
}

TouchReceiver canvases(TouchOrder::Canvas, {&Take, &ObjectAt, &PlaceOf});

}  // namespace

}  // namespace engine
