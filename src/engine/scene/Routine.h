#pragma once

#include <coroutine>
#include <exception>
#include <utility>
#include <vector>

#include "engine/objects/Action.h"

namespace engine {

class RunningRoutine;

// Work that is spread over frames: a coroutine. Calling its function only makes it; `Start` or `co_await`
// runs it to its first wait inside the call. It gets what it needs as parameters, by value, never from a
// closure that may be gone.
class [[nodiscard]] Routine {
 public:
  struct promise_type;
  using Frame = std::coroutine_handle<promise_type>;

  Routine() = default;
  explicit Routine(Frame frame) : _frame(frame) {}
  Routine(Routine&& other) noexcept : _frame(std::exchange(other._frame, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(_frame, other._frame);
    return *this;
  }
  ~Routine() {
    if (_frame) _frame.destroy();
  }

  // It ends silently with its owner. The reference tests as none once it has ended.
  static Ref<RunningRoutine> Start(Identity owner, Routine routine);
  // Stops those that exist now. One that is running goes on to its next wait and ends there.
  static void StopAllOf(Identity owner);

  // For the frame.
  static void ResumeWaiting();
  static void ResumeAtEndOfFrame();

 private:
  friend class RunningRoutine;
  struct Child;
  static void _Resume(bool endOfFrame);

  Frame _frame;
};

// What a routine can wait for: `co_await Seconds(0.3)`. Every wait ends in a later frame, the first at or
// after its time.
struct Wait {
  enum Kind : uint8_t { None, NextFrame, EndOfFrame, GameTime, RealTime, Condition, End };
  Kind kind = None;
  double until = 0;
  Func<bool> condition;
  Identity other;
};
Wait NextFrame();
Wait EndOfFrame();
Wait Seconds(double gameSeconds);
Wait RealSeconds(double seconds);
Wait Until(Func<bool> condition);
Wait EndOf(Identity routineOrTween);  // also when it was stopped

// A started routine.
class RunningRoutine : public Owner {
 public:
  void Stop();
  ~RunningRoutine();

 private:
  friend class Routine;
  friend struct Routine::promise_type;
  friend struct Routine::Child;

  void _Run();
  void _Check(bool endOfFrame);
  bool _Due(bool endOfFrame);

  Identity _for;
  std::vector<Routine::Frame> _frames;  // the innermost last
  Wait _wait;
  uint64_t _waitingSince = 0;
  bool _running = false, _stopped = false, _pushed = false;
};

struct Routine::promise_type {
  Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() { error = std::current_exception(); }

  struct Pause {
    bool await_ready() { return false; }
    void await_suspend(std::coroutine_handle<>) {}
    void await_resume() {}
  };
  Pause await_transform(Wait wait);
  template <class T>
    requires requires(const T& other) { EndOf(other); }
  Pause await_transform(const T& routineOrTween) {
    return await_transform(EndOf(routineOrTween));
  }
  Child await_transform(Routine child);

  RunningRoutine* running = nullptr;
  std::exception_ptr error;
};

struct Routine::Child {
  promise_type& parent;
  bool await_ready() { return false; }
  void await_suspend(std::coroutine_handle<>) {}
  void await_resume() {
    if (parent.error) std::rethrow_exception(std::exchange(parent.error, nullptr));
  }
};

}  // namespace engine
