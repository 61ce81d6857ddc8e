/*
 * Follows each finger from the object it came down on and tells the handlers there of holding,
 * pressing, dragging and clicking. `Begin` stores a press by the finger's id, `Follow` moves it on
 * in each frame and removes it at the end. The position and camera of the touch being handled are
 * shared in `latest`, set before handlers are called so that they can ask for them. Hovering is a
 * separate step of the frame, for times without a touch.
 */
#include "engine/input/TouchPresses.h"

#include "engine/input/InputClaim.h"
#include "engine/input/TouchRouter.h"
#include "engine/objects/Global.h"
#include "engine/platform/Window.h"
#include "engine/scene/Engine.h"
#include "engine/widgets/TouchHandler.h"

namespace engine {

DESCRIBE(TouchHandler, Component, {"OnClick", &TouchHandler::OnClick}, {"OnPress", &TouchHandler::OnPress})

namespace {

struct Latest {
  Vector2 position, pointer;
  Ref<Camera> camera;
  Ref<SceneObject> hovered;
  bool clicks = false;  // the finger that is being lifted
};
Global<Latest> latest;

// Less is no drag.
float DragDistance() {
  // The smaller ratio counts: a window of 1280 by 1136 gives 12 pixels, one of 1280 by 2272 gives
  // 24.
  return 12 *
         std::min(static_cast<float>(Window::Width()) / 640, static_cast<float>(Window::Height()) / 1136);
}

template <class Call>
void TellOne(const Ref<TouchHandler>& handler, Call call) {
  // An error in one handler is reported and doesn't keep the others from hearing.
  try {
    call(*handler);
  } catch (...) {
    ReportError(handler);
  }
}

// Returns those who have heard it.
template <class Call>
std::vector<Ref<TouchHandler>> Tell(const Ref<SceneObject>& object, Call call) {
  std::vector<Ref<TouchHandler>> heard;
  if (!object) return heard;
  for (const Ref<TouchHandler>& handler : object->GetComponents<TouchHandler>()) {
    if (!handler || !handler->Running()) continue;
    heard.push_back(handler);
    TellOne(handler, call);
  }
  return heard;
}

// For those who heard the beginning. Unlike `Tell` it doesn't ask whether they still run, and
// skips only those that are gone.
template <class Call>
void TellAgain(const std::vector<Ref<TouchHandler>>& heard, Call call) {
  for (const Ref<TouchHandler>& handler : heard)
    if (handler) TellOne(handler, call);
}

void TellOver(const Ref<SceneObject>& object, bool over) {
  Tell(object, [over](TouchHandler& handler) { handler.OnDragOver(over); });
}

// Only a mouse moves without touching.
void Hover() {
  Vector2 pointer = Input::PointerPosition();
  // The exchange comes first so that the position is also noted during a touch; otherwise the way
  // of a finger would look like a mouse's move once it is lifted.
  if (std::exchange(latest->pointer, pointer) == pointer || !InputClaim::AllTouches().empty()) return;
  Ref<SceneObject> object = TouchReceiver::ObjectAt(pointer);
  if (object == latest->hovered) return;
  Tell(std::exchange(latest->hovered, object), [](TouchHandler& handler) { handler.OnHover(false); });
  Tell(object, [](TouchHandler& handler) { handler.OnHover(true); });
}

FrameStep hover(Phase::Input, &Hover, 200);

}  // namespace

void TouchPresses::Begin(const Touch& touch, const Target& target) {
  latest->position = touch.position;
  latest->camera = target.camera;
  Press press{.target = target, .over = target.object, .start = touch.position};
  press.held = Tell(target.dragged, [](TouchHandler& handler) { handler.OnHold(true); });
  press.pressed = Tell(target.object, [](TouchHandler& handler) { handler.OnPress(true); });
  // Stored after the handlers were told, so during their `OnHold` and `OnPress` `TargetOf` doesn't
  // know this press yet.
  _presses[touch.id] = std::move(press);
}

const TouchPresses::Target* TouchPresses::TargetOf(int touch) const {
  auto found = _presses.find(touch);
  return found == _presses.end() ? nullptr : &found->second.target;
}

void TouchPresses::Follow(const Touch& touch, Finder objectAt, bool counts) {
  auto found = _presses.find(touch.id);
  if (found == _presses.end()) return;
  latest->position = touch.position;
  latest->camera = found->second.target.camera;
  counts = counts && touch.phase != Touch::Canceled;
  // Also in the frame in which the finger is lifted, so that `over` is up to date when `_End`
  // decides on a click.
  if (counts && touch.moved != Vector2()) _Move(found->second, touch, objectAt);
  if (counts && !touch.Over()) return;
  // Copied and removed before anyone hears of the end, so `TargetOf` no longer finds it then.
  Press press = found->second;
  _presses.erase(found);
  _End(press, counts);
}

void TouchPresses::_Move(Press& press, const Touch& touch, Finder objectAt) {
  Ref<SceneObject> over = objectAt(touch.position);
  if (over != press.over) {
    TellOver(std::exchange(press.over, over), false);
    TellOver(over, true);
  }
  Vector2 by = touch.moved;
  const Ref<SceneObject>& dragged = press.target.dragged;
  // Short ways are held back, not lost: with a drag distance of 12, three moves of 5 give nothing,
  // nothing, and then 15 at once.
  if (!press.dragging) {
    by = touch.position - press.start;
    if (by.Length() < DragDistance()) return;
    press.dragging = true;
    // Only a handler that takes drags rules out the click. Without one, a finger that wandered and
    // came back to its object still clicks.
    Tell(dragged, [&press](TouchHandler& handler) {
      if (handler.TakesDrags()) press.mayClick = false;
      handler.OnDragStart();
    });
  }
  Tell(dragged, [by](TouchHandler& handler) { handler.OnMove(by); });
  Tell(dragged, [by](TouchHandler& handler) { handler.OnDrag(by); });
}

void TouchPresses::_End(const Press& press, bool lifted) {
  if (press.dragging) Tell(press.target.dragged, [](TouchHandler& handler) { handler.OnDragEnd(); });
  // Set before the handlers hear of the end and read again afterwards, because one of them may
  // call `KeepFromClicking` in between.
  latest->clicks = lifted && press.mayClick && press.over == press.target.object;
  TellAgain(press.held, [](TouchHandler& handler) { handler.OnHold(false); });
  TellAgain(press.pressed, [](TouchHandler& handler) { handler.OnPress(false); });
  if (latest->clicks) Tell(press.target.object, [](TouchHandler& handler) { handler.OnClick(); });
}

void TouchPresses::KeepFromClicking() {
  latest->clicks = false;
}

Vector2 TouchPresses::Position() {
  return latest->position;
}

// Zero if there is no camera, or it is gone.
Vector2 TouchPresses::PlaceOn(const SceneObject& object) {
  const Camera* camera = latest->camera.Get();
  return camera ? object.LocalPoint(camera->ScreenToWorld(latest->position)).xy() : Vector2();
}

Vector2 TouchPresses::Distance(Vector2 pixels, const Ref<SceneObject>& below) {
  const Camera* camera = latest->camera.Get();
  if (!camera) return {};
  // The difference of two points, the second being the window's corner, makes a distance. Without
  // `below` it stays in the coordinates of the world.
  Vector3 world = camera->ScreenToWorld(pixels) - camera->ScreenToWorld({});
  return (below ? below->ToWorld().Inverse().Direction(world) : world).xy();
}

}  // namespace engine
