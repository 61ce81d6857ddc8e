/*
 * Hands every touch to the toolkits, from the front one to the back, and answers which object lies
 * at a point. Toolkits register in a list sorted by order; `reach` remembers for each touch how
 * many of them, counted from the front, get it. That number is settled when the touch begins and
 * holds until it is over. The latest mouse click is kept too, to recognize double clicks.
 */
#include "engine/input/TouchRouter.h"

#include <algorithm>
#include <map>

#include "engine/canvas/Canvas.h"
#include "engine/input/DoubleClick.h"
#include "engine/input/InputClaim.h"
#include "engine/objects/Global.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Time.h"
#include "engine/widgets/Panel.h"

namespace engine {

namespace {

struct Receiver {
  int order;
  TouchReceiver::Calls calls;
};

// Made on first use, since toolkits register from static objects of other files, whose order of
// construction isn't fixed.
std::vector<Receiver>& Receivers() {
  static auto* receivers = new std::vector<Receiver>;
  return *receivers;
}

// How many of them each touch reaches.
Global<std::map<int, size_t>> reach;
// A copy, because a receiver may change the input source.
Global<std::vector<Touch>> touches;

// The panel or canvas that a finger would reach.
Ref<SceneObject> SheetAt(Vector2 point) {
  Ref<SceneObject> object = TouchReceiver::ObjectAt(point);
  if (!object) return {};
  if (Ref<Canvas> canvas = object->GetComponentAbove<Canvas>()) return canvas->Object();
  Ref<Panel> panel = object->GetComponentAbove<Panel>();
  return panel ? panel->Object() : object;
}

// The default age lies beyond the time for a double click, so nothing is second to an empty click.
struct Click {
  Vector2 place;
  Ref<SceneObject> sheet;
  double age = 1;
  bool isSecond = false;
};
Global<Click> latestClick;

bool IsMeant(const Touch& touch) {
  constexpr double DoubleClickSeconds = 0.3;
  constexpr float DoubleClickDistance = 20;
  // Empties the record, so a finger's touch between two mouse clicks keeps them from being a pair.
  const Click before = std::exchange(*latestClick, {});
  if (touch.id != Touch::Mouse) return true;
  const bool isSecond =
      before.age <= DoubleClickSeconds && (touch.position - before.place).Length() <= DoubleClickDistance;
  *latestClick = {touch.position, SheetAt(touch.position), 0, isSecond};
  // A second click that meets another sheet than the first is dropped, for instance when the first
  // one closed a panel and something else now lies there.
  return !isSecond || latestClick->sheet == before.sheet;
}

void GiveTouches() {
  // A click that came while a frame loaded something long is given only now.
  latestClick->age += std::min<double>(Time::RealDelta(), 0.05);

  *touches = InputClaim::AllTouches();
  for (const Touch& touch : *touches) {
    // A touch whose beginning never came here starts with 0 and reaches nobody.
    size_t& count = (*reach)[touch.id];
    if (touch.phase == Touch::Began) count = IsMeant(touch) ? Receivers().size() : 0;
    for (size_t i = 0; i < count; ++i) {
      bool taken = false;
      try {
        taken = Receivers()[i].calls.take(touch);
      } catch (...) {
        ReportError({});
      }
      // Ends the loop and sets the reach: if the second of three takes it, the count is 2, and the
      // first two get all later phases.
      if (taken && touch.phase == Touch::Began) count = i + 1;
    }
    if (touch.Over()) reach->erase(touch.id);
  }
}

FrameStep giveTouches(Phase::Input, &GiveTouches, 100);

}  // namespace

TouchReceiver::TouchReceiver(int order, Calls calls) {
  auto& all = Receivers();
  // Goes before the first lower order, so equal ones stay in the order in which they registered.
  auto behind = [order](const Receiver& other) { return other.order < order; };
  all.insert(std::find_if(all.begin(), all.end(), behind), {order, calls});
}

Ref<SceneObject> TouchReceiver::ObjectAt(Vector2 point) {
  for (const Receiver& receiver : Receivers())
    if (Ref<SceneObject> object = receiver.calls.objectAt(point)) return object;
  return {};
}

std::optional<Vector2> TouchReceiver::PointOn(const SceneObject& object) {
  for (const Receiver& receiver : Receivers()) {
    std::optional<Rect> place = receiver.calls.placeOf(object);
    if (!place) continue;
    // The middle first; something small may lie just there.
    for (Vector2 part : {Vector2(0.5f, 0.5f), Vector2(0.2f, 0.2f), Vector2(0.8f, 0.8f), Vector2(0.2f, 0.8f),
                         Vector2(0.8f, 0.2f), Vector2(0.5f, 0.2f), Vector2(0.5f, 0.8f), Vector2(0.2f, 0.5f),
                         Vector2(0.8f, 0.5f)}) {
      Vector2 point(place->x + place->width * part.x, place->y + place->height * part.y);
      // Only a point where this very object is in front counts. If something covers all nine,
      // there is none.
      if (ObjectAt(point) == Ref<SceneObject>(const_cast<SceneObject*>(&object))) return point;
    }
  }
  return {};
}

bool DoubleClick::IsSecond() {
  return latestClick->isSecond;
}

}  // namespace engine
