/*
 * Finds the touch area in front at a point of the window and sends touches to its object.
 * FindFront goes through the cameras from the greatest depth down, sends a ray through the point
 * and compares the areas that Meets accepts. Take does this search when a touch begins and keeps
 * the target in the shared presses; later phases follow that target. The same search answers
 * ObjectAt, and PlaceInWindow goes the other way, from an object to the window.
 */
#include "engine/widgets/WidgetInput.h"

#include <algorithm>

#include "engine/drawing/Camera.h"
#include "engine/input/TouchPresses.h"
#include "engine/input/TouchRouter.h"
#include "engine/objects/Global.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TouchArea.h"
#include "engine/widgets/WidgetAlpha.h"

namespace engine {

DESCRIBE(WidgetInput, Component, {"touch", &WidgetInput::touch}, {"mouse", &WidgetInput::mouse},
         {"keys", &WidgetInput::keys})

namespace {

Global<TouchPresses> presses;

// --- What lies in front ---

struct Hit {
  Ref<WidgetInput> input;
  const TouchArea* area = nullptr;
  const Panel* panel = nullptr;
  int place = -1;

  bool InFrontOf(const Hit& other) const {
    if (!other.area) return true;
    // Among equals the later one wins. The areas come oldest first, so that is the one enabled
    // last.
    if (panel == other.panel) return place >= other.place;
    // An area under a panel lies in front of one without. Two without a panel were already
    // compared by place above.
    return panel && (!other.panel || panel->InFrontOf(*other.panel));
  }
};

// Fills the hit if the camera's ray through the point meets the area where it can be touched.
bool Meets(const TouchArea& area, Vector3 from, Vector3 direction, Hit* hit) {
  const SceneObject& object = *area.Object();
  Matrix4 toLocal = object.ToWorld().Inverse();
  Vector3 localFrom = toLocal.Point(from), localDirection = toLocal.Direction(direction);
  // Such a ray runs along the object's plane, and the next line would divide by zero.
  if (localDirection.z == 0) return false;
  // Follows the ray to z = 0, the object's plane: from z -10 with a direction of 5, that is 2
  // times the direction.
  Vector3 local = localFrom + localDirection * (-localFrom.z / localDirection.z);
  if (!area.Contains(local.xy())) return false;

  // The hit is written before the last tests, so after a false result it must not be used.
  // FindFront takes a new one for each area.
  hit->area = &area;
  hit->panel = object.GetComponentAbove<Panel>().Get();
  if (hit->panel && !(hit->panel->Running() && hit->panel->Shows(object.WorldPoint(local)))) return false;
  const Widget* widget = object.GetComponent<Widget>().Get();
  // A widget that doesn't run counts as none: the place is then -1, behind the placed widgets of
  // the panel, and the alpha is what reaches the object.
  if (widget && !widget->Running()) widget = nullptr;
  hit->place = widget ? widget->Place() : -1;
  return (widget ? widget->FinalAlpha() : WidgetAlpha::Reaching(object)) >= WidgetAlpha::Least;
}

Hit FindFront(Vector2 point) {
  // Comes before the search, which relies on the places of widgets and the order of panels.
  Panel::UpdateAll();
  std::vector<const Camera*> eyes;
  std::ranges::copy_if(Camera::All(), std::back_inserter(eyes), [point](const Camera* eye) {
    return eye->Running() && !eye->target && eye->PixelRect().Contains(point);
  });
  // Cameras of equal depth keep their order in the list, as the sort is stable.
  std::ranges::stable_sort(eyes, std::greater(), &Camera::depth);
  for (const Camera* eye : eyes) {
    const Ref<WidgetInput> input = eye->Object()->GetComponent<WidgetInput>();
    if (!input || !input->Running()) continue;
    // The difference between two depths under the same point gives the direction, for cameras with
    // or without perspective. Its length doesn't matter to Meets.
    Vector3 from = eye->ScreenToWorld(point), direction = eye->ScreenToWorld({point, 1}) - from;
    Hit front;
    for (const TouchArea* area : TouchArea::All()) {
      Hit hit{.input = input};
      // Each layer is one bit of the camera's mask: with layers 8, just layer 3 passes, as 8 >> 3
      // & 1 is 1.
      if (area->Running() && eye->layers >> area->Object()->Layer() & 1 &&
          Meets(*area, from, direction, &hit) && hit.InFrontOf(front))
        front = hit;
    }
    // The first camera with a hit decides, whatever the cameras after it would find.
    if (front.area) return front;
  }
  return {};
}

// --- Touches ---

bool Allows(const WidgetInput* input, const Touch& touch) {
  return input && (touch.id == Touch::Mouse ? input->mouse : input->touch);
}

bool Take(const Touch& touch) {
  TouchPresses& held = *presses;
  if (touch.phase == Touch::Began) {
    Hit hit = FindFront(touch.position);
    // The camera in front decides alone: if its input doesn't allow this kind of touch, no camera
    // behind it is asked.
    if (!hit.area || !Allows(hit.input.Get(), touch)) return false;
    Ref<SceneObject> object = hit.area->Object();
    held.Begin(touch, {hit.input->Object()->GetComponent<Camera>(), object, object});
    return true;
  }
  const TouchPresses::Target* target = held.TargetOf(touch.id);
  if (!target) return false;
  const WidgetInput* input =
      target->camera ? target->camera->Object()->GetComponent<WidgetInput>().Get() : nullptr;
  // The touch stays taken even if its input no longer allows it; Follow is told so in its last
  // argument.
  held.Follow(touch, &WidgetInput::ObjectAt, Allows(input, touch));
  return true;
}

std::optional<Rect> PlaceOf(const SceneObject& object) {
  Ref<TouchArea> area = object.GetComponent<TouchArea>();
  if (!area || !area->Running()) return {};
  return WidgetInput::PlaceInWindow(object, area->Box());
}

constexpr TouchReceiver::Calls Calls = {
    &Take,
    &WidgetInput::ObjectAt,
    &PlaceOf,
};
TouchReceiver widgets(TouchOrder::Widgets, Calls);

}  // namespace

Rect WidgetInput::PlaceInWindow(const SceneObject& object, Rect localRect) {
  for (const Ref<WidgetInput>& input : Scene::FindComponents<WidgetInput>()) {
    Ref<Camera> camera = input->Object()->GetComponent<Camera>();
    if (!camera || !(camera->layers >> object.Layer() & 1)) continue;
    Bounds bounds;
    // Gives the upright rectangle around all four corners, so for a turned object it is larger
    // than the object itself.
    for (Vector3 corner : CornersOf(object, localRect)) bounds.Include(camera->WorldToScreen(corner));
    return {bounds.min.x, bounds.min.y, bounds.Size().x, bounds.Size().y};
  }
  return {};
}

Ref<SceneObject> WidgetInput::ObjectAt(Vector2 point) {
  Hit hit = FindFront(point);
  return hit.area ? hit.area->Object() : Ref<SceneObject>();
}

bool WidgetInput::Takes(const Touch& touch) {
  // Asks whether some input allows this kind of touch, not whether anything lies under it.
  return std::ranges::any_of(Scene::FindComponents<WidgetInput>(),
                             [&touch](const Ref<WidgetInput>& input) { return Allows(input.Get(), touch); });
}

bool WidgetInput::TakesKeys() {
  for (const Ref<WidgetInput>& input : Scene::FindComponents<WidgetInput>())
    if (input->keys) return true;
  return false;
}

}  // namespace engine
