/*
 * Drives work once per frame: `OnUpdate` runs the due delayed calls first, then the frame
 * callbacks, then the four blink signals, while `OnLateUpdate` raises a list of its own. Delayed
 * calls wait in one global list sorted by falling time, which `CallFuncAfter` fills and
 * `RunTimedCalls` empties from the back.
 */
#include "foundation/events/UpdateControl.h"

#include <algorithm>
#include <numbers>

#include "engine/scene/Time.h"
#include "render2d/screen/WidaCamControl.h"

DESCRIBE(UpdateControl, engine::Component)

namespace {

struct TimedCall {
  double callAtTime, addAtTime;
  engine::Action<> action;
};

// The next one last, so that taking it out moves nothing.
struct TimedCalls : std::vector<TimedCall> {
  TimedCalls() { reserve(40); }
};
engine::Global<TimedCalls> timedCall;

void RunTimedCalls(double now) {
  while (true) {
    // Those that were added in this frame wait for the next one.
    auto due = std::find_if(timedCall->rbegin(), timedCall->rend(), [now](const TimedCall& call) {
      // Passes over a call only if it is due but was added at this very time. A delay of 0 gives
      // `callAtTime == now`, which isn't due yet and so waits for a later frame.
      return call.callAtTime >= now || call.addAtTime != now;
    });
    if (due == timedCall->rend() || due->callAtTime >= now) return;
    engine::Action<> action = std::move(due->action);
    // Erased before it runs, because the action may itself add or remove calls and so invalidate
    // `due`; each round searches anew.
    timedCall->erase(std::next(due).base());
    try {
      action();
    } catch (...) {
      engine::ReportError(action.GetOwner());
    }
  }
}

void Flash(const engine::ActionList<float>& event, float* value, double period) {
  if (event.Empty()) return;
  double turns = UpdateControl::timePassed() / period;
  *value = static_cast<float>(0.5 + 0.5 * std::sin(turns * 2 * std::numbers::pi));
  event(*value);
}

}  // namespace

double UpdateControl::timePassed() {
  return engine::Time::Now();
}

void UpdateControl::CallFuncAfter(engine::Action<> action, double time) {
  double now = timePassed(), at = now + time;
  // Lands in front of calls with the same time, so the older one stays nearer the back and runs
  // first: adding 5 to 9, 5, 3 puts it right after the 9.
  auto next = std::partition_point(timedCall->begin(), timedCall->end(),
                                   [at](const TimedCall& call) { return call.callAtTime > at; });
  timedCall->insert(next, {at, now, std::move(action)});
}

void UpdateControl::RemoveCallFunc(const engine::Action<>& act) {
  std::erase_if(*timedCall, [&act](const TimedCall& call) { return call.action == act; });
}

void UpdateControl::EmptyEvent() {
  myEvent->Clear();
  lateUpdateEvent->Clear();
  for (auto* event : {&twoSecFlashEvent, &oneSecFlashEvent, &halfSecFlashEvent, &quarterSecFlashEvent})
    (*event)->Clear();
  timedCall->clear();
}

void UpdateControl::OnUpdate() {
  if (auto camera = WidaCamControl::instance()) camera->ResetIfScreenChanged();
  RunTimedCalls(timePassed());
  (*myEvent)();
  Flash(*twoSecFlashEvent, &*twoSecFlashVal, 2);
  Flash(*oneSecFlashEvent, &*oneSecFlashVal, 1);
  Flash(*halfSecFlashEvent, &*halfSecFlashVal, 0.5);
  Flash(*quarterSecFlashEvent, &*quaterSecFlashVal, 0.25);
}

void UpdateControl::OnLateUpdate() {
  (*lateUpdateEvent)();
}
