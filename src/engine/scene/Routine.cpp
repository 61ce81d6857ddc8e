/*
 * Runs coroutines that wait for frames, times, conditions or the end of something else. `Start`
 * runs a routine at once up to its first wait; later the two resume passes of each frame go
 * through the list and run on what is due. A routine has a stack of coroutine frames: awaiting a
 * child pushes the child's frame, and `_Run` resumes the top one. Stopped routines stay in the
 * list until the outermost pass erases them.
 */
#include "engine/scene/Routine.h"

#include <algorithm>
#include <memory>
#include <unordered_map>

#include "engine/objects/Global.h"
#include "engine/scene/Time.h"

namespace engine {

namespace {

struct Scheduler {
  std::vector<std::unique_ptr<RunningRoutine>> routines;  // in the order in which they were started
  // Includes stopped routines that are still in the list; it spares `StopAllOf` a search for
  // owners without any.
  std::unordered_map<Identity, int> counts;               // by owner
  int depth = 0;                                          // above 0, some routine is on the stack
};
Global<Scheduler> scheduler;

Wait Timed(Wait::Kind kind, double until) {
  Wait wait;
  wait.kind = kind;
  wait.until = until;
  return wait;
}

}  // namespace

Wait NextFrame() {
  return Timed(Wait::NextFrame, 0);
}
Wait EndOfFrame() {
  return Timed(Wait::EndOfFrame, 0);
}
// The time counts from this call, not from the moment when the wait is awaited.
Wait Seconds(double gameSeconds) {
  return Timed(Wait::GameTime, Time::Now() + gameSeconds);
}
Wait RealSeconds(double seconds) {
  return Timed(Wait::RealTime, Time::RealNow() + seconds);
}

Wait Until(Func<bool> condition) {
  Wait wait = Timed(Wait::Condition, 0);
  wait.condition = std::move(condition);
  return wait;
}

Wait EndOf(Identity routineOrTween) {
  Wait wait = Timed(Wait::End, 0);
  wait.other = routineOrTween;
  return wait;
}

Routine::promise_type::Pause Routine::promise_type::await_transform(Wait wait) {
  running->_wait = std::move(wait);
  running->_waitingSince = Time::FrameCount();
  return {};
}

Routine::Child Routine::promise_type::await_transform(Routine child) {
  // The frame now belongs to the running routine's stack, which destroys it. An empty child pushes
  // nothing, and `_Run` simply goes on.
  Frame frame = std::exchange(child._frame, nullptr);
  if (frame) {
    frame.promise().running = running;
    running->_frames.push_back(frame);
    running->_pushed = true;
  }
  return {*this};
}

Ref<RunningRoutine> Routine::Start(Identity owner, Routine routine) {
  // A null owner is allowed; such a routine isn't bound to anything's life.
  if (!routine._frame || (owner && !owner.Alive())) return {};
  auto made = std::make_unique<RunningRoutine>();
  RunningRoutine* running = made.get();
  Ref<RunningRoutine> reference = running;
  running->_for = owner;
  running->_frames.push_back(std::exchange(routine._frame, nullptr));
  running->_frames.back().promise().running = running;
  // Listed before it runs, so that `StopAllOf` finds it even when called from its own first
  // stretch.
  scheduler->routines.push_back(std::move(made));
  ++scheduler->counts[owner];
  // Keeps a resume pass inside this call from erasing the routine while it is on the stack.
  ++scheduler->depth;
  running->_Run();
  --scheduler->depth;
  return reference;
}

// Resumes the innermost frame until the whole routine waits or has ended. A frame never resumes another one
// itself, so the stack stays flat however deep routines call each other.
void RunningRoutine::_Run() {
  _running = true;
  while (!_stopped) {
    _pushed = false;
    _wait.kind = Wait::None;
    Routine::Frame frame = _frames.back();
    frame.resume();
    if (_pushed) continue;
    if (!frame.done()) {
      if (_wait.kind == Wait::None) continue;  // awaited an empty routine
      break;
    }
    // The promise lies in the frame, so the error must be taken out before the frame is destroyed.
    // It goes on to the awaiting frame, or is reported if there is none.
    std::exception_ptr error = frame.promise().error;
    frame.destroy();
    _frames.pop_back();
    if (_frames.empty()) {
      _stopped = true;
      if (error) {
        try {
          std::rethrow_exception(error);
        } catch (...) {
          ReportError(_for);
        }
      }
    } else {
      _frames.back().promise().error = error;
    }
  }
  _running = false;
  // A `Stop` from inside only marked the routine; now that nothing of it executes, its frames can
  // go.
  if (_stopped) Stop();
}

void RunningRoutine::Stop() {
  _stopped = true;
  // Whoever waits for this routine sees it as ended from here on, even if its frames still exist.
  EndIdentity();
  if (_running) return;
  while (!_frames.empty()) {
    Routine::Frame frame = _frames.back();
    // Taken off before it is destroyed, so a destructor in it that calls `Stop` again can't
    // destroy it twice.
    _frames.pop_back();
    frame.destroy();
  }
}

RunningRoutine::~RunningRoutine() {
  Stop();
}

bool RunningRoutine::_Due(bool endOfFrame) {
  if (endOfFrame != (_wait.kind == Wait::EndOfFrame)) return false;
  if (endOfFrame) return true;
  // A wait begun in frame 10 is due in frame 11 at the earliest, even `Seconds(0)`. End-of-frame
  // waits are answered above and can end in the same frame.
  if (Time::FrameCount() <= _waitingSince) return false;
  switch (_wait.kind) {
    case Wait::GameTime:
      return Time::Now() >= _wait.until;
    case Wait::RealTime:
      return Time::RealNow() >= _wait.until;
    case Wait::End:
      return !_wait.other.Alive();
    case Wait::Condition: {
      // The condition may stop its own routine; the mark keeps `Stop` from destroying frames
      // meanwhile.
      _running = true;
      // A condition that throws counts as met, so it isn't asked and reported again every frame.
      bool met = true;
      try {
        met = _wait.condition();
      } catch (...) {
        ReportError(_for);
      }
      _running = false;
      return met;
    }
    default:
      return true;
  }
}

void RunningRoutine::_Check(bool endOfFrame) {
  if (_for && !_for.Alive()) _stopped = true;
  // Asked twice because the condition in `_Due` may have stopped the routine.
  if (!_stopped && _Due(endOfFrame) && !_stopped) _Run();
  if (_stopped) Stop();
}

void Routine::_Resume(bool endOfFrame) {
  if (!scheduler.Exists()) return;
  auto& routines = scheduler->routines;
  ++scheduler->depth;
  // The count is taken beforehand: routines started during the pass have already run to their
  // first wait. Indices stay valid when the list grows.
  for (size_t i = 0, count = routines.size(); i < count; ++i)
    if (!routines[i]->_running) routines[i]->_Check(endOfFrame);
  // An inner pass must not erase, as that would shift the entries under the outer loop.
  if (--scheduler->depth > 0) return;
  std::erase_if(routines, [](const auto& routine) {
    if (!routine->_stopped) return false;
    auto count = scheduler->counts.find(routine->_for);
    if (--count->second == 0) scheduler->counts.erase(count);
    return true;
  });
}

void Routine::ResumeWaiting() {
  _Resume(false);
}
void Routine::ResumeAtEndOfFrame() {
  _Resume(true);
}

void Routine::StopAllOf(Identity owner) {
  if (!scheduler.Exists() || !scheduler->counts.contains(owner)) return;
  auto& routines = scheduler->routines;
  // Only stops and erases nothing, so a pass that is under way keeps its indices.
  for (size_t i = 0, count = routines.size(); i < count; ++i)
    if (routines[i]->_for == owner) routines[i]->Stop();
}

}  // namespace engine
