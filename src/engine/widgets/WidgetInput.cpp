#include "engine/widgets/WidgetInput.h"

#include <algorithm>
#include <map>

#include "engine/Camera.h"
#include "engine/Engine.h"
#include "engine/Global.h"
#include "engine/Scene.h"
#include "engine/TouchRouter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TouchArea.h"
#include "engine/widgets/TouchHandler.h"
#include "engine/widgets/WidgetAlpha.h"
#include "engine/widgets/WidgetRoot.h"

namespace engine {

DESCRIBE(WidgetInput, Component, {"touch", &WidgetInput::touch}, {"mouse", &WidgetInput::mouse},
         {"keys", &WidgetInput::keys})
DESCRIBE(TouchHandler, Component, {"OnClick", &TouchHandler::OnClick}, {"OnPress", &TouchHandler::OnPress})

namespace {

constexpr float DragDistance = 12;  // in units of the design screen; less is no drag

struct Press {
  bool raised;
  Ref<WidgetInput> input;
  Ref<SceneObject> object, over;  // where it came down, and what lies below it now
  Vector2 start;
  bool dragging = false, mayClick = true;
};

struct Touched {
  std::map<int, Press> presses;
  Vector2 position, pointer;
  Ref<Camera> camera;
  Ref<SceneObject> hovered;
};
Global<Touched> touched;

// --- What lies in front ---

struct Hit {
  Ref<WidgetInput> input;
  const TouchArea* area = nullptr;
  const Panel* panel = nullptr;
  int place = -1;

  bool InFrontOf(const Hit& other) const {
    if (!other.area) return true;
    if (panel == other.panel) return place >= other.place;
    return panel && (!other.panel || panel->InFrontOf(*other.panel));
  }
};

// Fills the hit if the camera's ray through the point meets the area where it can be touched.
bool Meets(const TouchArea& area, Vector3 from, Vector3 direction, Hit* hit) {
  const SceneObject& object = *area.Object();
  Matrix4 toLocal = object.ToWorld().Inverse();
  Vector3 localFrom = toLocal.Point(from), localDirection = toLocal.Direction(direction);
  if (localDirection.z == 0) return false;
  Vector3 local = localFrom + localDirection * (-localFrom.z / localDirection.z);
  if (!area.Contains(local.xy())) return false;

  hit->area = &area;
  hit->panel = object.GetComponentAbove<Panel>().Get();
  if (hit->panel && !(hit->panel->Running() && hit->panel->Shows(object.WorldPoint(local)))) return false;
  const Widget* widget = object.GetComponent<Widget>().Get();
  if (widget && !widget->Running()) widget = nullptr;
  hit->place = widget ? widget->Place() : -1;
  return (widget ? widget->FinalAlpha() : WidgetAlpha::Reaching(object)) >= WidgetAlpha::Least;
}

Hit FindFront(Vector2 point, bool raised) {
  Panel::UpdateAll();
  std::vector<Ref<WidgetInput>> inputs = Scene::FindComponents<WidgetInput>();
  auto camera = [](const Ref<WidgetInput>& input) { return input->Object()->GetComponent<Camera>().Get(); };
  std::erase_if(inputs, [&](const auto& input) {
    const Camera* eye = camera(input);
    return !eye || !eye->Running() || eye->target || !eye->PixelRect().Contains(point);
  });
  std::stable_sort(inputs.begin(), inputs.end(),
                   [&](const auto& a, const auto& b) { return camera(a)->depth > camera(b)->depth; });
  for (const Ref<WidgetInput>& input : inputs) {
    const Camera& eye = *camera(input);
    Vector3 from = eye.ScreenToWorld(point), direction = eye.ScreenToWorld({point, 1}) - from;
    Hit front;
    for (const TouchArea* area : TouchArea::All()) {
      Hit hit{.input = input};
      if (area->Running() && eye.layers >> area->Object()->Layer() & 1 &&
          Meets(*area, from, direction, &hit) && (hit.panel && hit.panel->Raised()) == raised &&
          hit.InFrontOf(front))
        front = hit;
    }
    if (front.area) return front;
  }
  return {};
}

// --- Telling the handlers ---

template <class Call>
void Tell(const Ref<SceneObject>& object, Call call) {
  if (!object) return;
  for (const Ref<TouchHandler>& handler : object->GetComponents<TouchHandler>()) {
    if (!handler || !handler->Running()) continue;
    try {
      call(*handler);
    } catch (...) {
      ReportError(handler);
    }
  }
}

void TellOver(const Ref<SceneObject>& object, bool over) {
  Tell(object, [over](TouchHandler& handler) { handler.OnDragOver(over); });
}

void Begin(int id, const Hit& hit, Vector2 point) {
  Ref<SceneObject> object = hit.area->Object();
  touched->presses[id] = {.raised = hit.panel && hit.panel->Raised(),
                          .input = hit.input,
                          .object = object,
                          .over = object,
                          .start = point};
  Tell(object, [](TouchHandler& handler) { handler.OnPress(true); });
}

void Move(Press& press, const Touch& touch) {
  Ref<SceneObject> over = TouchReceiver::ObjectAt(touch.position);
  if (over != press.over) {
    TellOver(std::exchange(press.over, over), false);
    TellOver(over, true);
  }
  Vector2 by = touch.moved;
  if (!press.dragging) {
    by = touch.position - press.start;
    if (by.Length() < DragDistance * WidgetRoot::PixelsPerUnit()) return;
    press.dragging = true;
    Tell(press.object, [&press](TouchHandler& handler) {
      if (handler.TakesDrags()) press.mayClick = false;
      handler.OnDragStart();
    });
  }
  Tell(press.object, [by](TouchHandler& handler) { handler.OnMove(by); });
  Tell(press.object, [by](TouchHandler& handler) { handler.OnDrag(by); });
}

void End(const Press& press, bool lifted) {
  if (press.dragging) Tell(press.object, [](TouchHandler& handler) { handler.OnDragEnd(); });
  Tell(press.object, [](TouchHandler& handler) { handler.OnPress(false); });
  if (lifted && press.mayClick && press.over == press.object)
    Tell(press.object, [](TouchHandler& handler) { handler.OnClick(); });
}

bool Take(const Touch& touch, bool raised) {
  auto allowed = [&touch](const Ref<WidgetInput>& input) {
    return input && (touch.id == Touch::Mouse ? input->mouse : input->touch);
  };
  auto& presses = touched->presses;
  if (touch.phase == Touch::Began) {
    Hit hit = FindFront(touch.position, raised);
    if (!hit.area || !allowed(hit.input)) return false;
    touched->position = touch.position;
    touched->camera = hit.input->Object()->GetComponent<Camera>();
    Begin(touch.id, hit, touch.position);
    return true;
  }
  auto found = presses.find(touch.id);
  if (found == presses.end() || found->second.raised != raised) return false;
  touched->position = touch.position;
  bool goesOn = allowed(found->second.input) && touch.phase != Touch::Canceled;
  if (goesOn && touch.moved != Vector2()) Move(found->second, touch);
  if (goesOn && !touch.Over()) return true;
  Press press = found->second;
  presses.erase(found);
  End(press, goesOn);
  return true;
}

std::optional<Rect> PlaceOf(const SceneObject& object) {
  Ref<TouchArea> area = object.GetComponent<TouchArea>();
  if (!area || !area->Running()) return {};
  return WidgetInput::PlaceInWindow(object, area->Box());
}

template <bool Raised>
constexpr TouchReceiver::Calls Calls = {
    [](const Touch& touch) { return Take(touch, Raised); },
    [](Vector2 point) {
      Hit hit = FindFront(point, Raised);
      return hit.area ? hit.area->Object() : Ref<SceneObject>();
    },
    &PlaceOf,
};
TouchReceiver widgets(TouchOrder::Widgets, Calls<false>);
TouchReceiver raisedWidgets(TouchOrder::RaisedWidgets, Calls<true>);

// Only a mouse moves without touching.
void Hover() {
  Vector2 pointer = Input::PointerPosition();
  if (std::exchange(touched->pointer, pointer) == pointer || !Input::Touches().empty()) return;
  Ref<SceneObject> object = TouchReceiver::ObjectAt(pointer);
  if (object == touched->hovered) return;
  Tell(std::exchange(touched->hovered, object), [](TouchHandler& handler) { handler.OnHover(false); });
  Tell(object, [](TouchHandler& handler) { handler.OnHover(true); });
}

FrameStep hover(Phase::Input, &Hover, 200);

}  // namespace

Vector2 WidgetInput::TouchPosition() {
  return touched->position;
}

Vector2 WidgetInput::TouchPlace(const SceneObject& object) {
  const Camera* camera = touched->camera.Get();
  return camera ? object.LocalPoint(camera->ScreenToWorld(touched->position)).xy() : Vector2();
}

Vector2 WidgetInput::Distance(Vector2 pixels, const Ref<SceneObject>& below) {
  const Camera* camera = touched->camera.Get();
  if (!camera) return {};
  Vector3 world = camera->ScreenToWorld(pixels) - camera->ScreenToWorld({});
  return (below ? below->ToWorld().Inverse().Direction(world) : world).xy();
}

Rect WidgetInput::PlaceInWindow(const SceneObject& object, Rect localRect) {
  for (const Ref<WidgetInput>& input : Scene::FindComponents<WidgetInput>()) {
    Ref<Camera> camera = input->Object()->GetComponent<Camera>();
    if (!camera || !(camera->layers >> object.Layer() & 1)) continue;
    Bounds bounds;
    for (Vector3 corner : CornersOf(object, localRect)) bounds.Include(camera->WorldToScreen(corner));
    return {bounds.min.x, bounds.min.y, bounds.Size().x, bounds.Size().y};
  }
  return {};
}

Ref<SceneObject> WidgetInput::ObjectAt(Vector2 point) {
  for (bool raised : {true, false})
    if (Hit hit = FindFront(point, raised); hit.area) return hit.area->Object();
  return {};
}

bool WidgetInput::TakesKeys() {
  for (const Ref<WidgetInput>& input : Scene::FindComponents<WidgetInput>())
    if (input->keys) return true;
  return false;
}

}  // namespace engine
