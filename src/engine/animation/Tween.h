#pragma once

#include <concepts>
#include <memory>
#include <type_traits>
#include <vector>

#include "engine/math/Ease.h"
#include "engine/math/Math.h"
#include "engine/objects/Action.h"
#include "engine/scene/Routine.h"

namespace engine {

class SceneObject;
class Tween;

// A tween that is still being set up: `Tween::Move(panel, place, 0.3)->SetEase(Ease::OutBack)`. It starts at
// the end of the statement, unless a sequence takes it. Functions that make tweens return this, so that their
// callers can go on setting them up.
class NewTween {
 public:
  NewTween(Tween* tween);
  NewTween(const NewTween&) = delete;
  ~NewTween();

  Tween* operator->() const { return _tween.operator->(); }
  operator Ref<Tween>() const { return _tween; }

 private:
  Ref<Tween> _tween;
};

// A change that is spread over time. The reference to it tests as none once it has ended. It ends silently
// with its target, the owner of the function that takes its values; an error in one of its callbacks ends it
// too.
class Tween : public Owner {
 public:
  enum class Loop {
    Restart,
    BackAndForth,
    Incremental  // each pass goes on from where the one before ended
  };
  enum class Way { Given, Shortest };
  static constexpr int Endless = -1;

  // Numbers of any kind run as `double`, so that "from 0 to 1" isn't counted in whole numbers.
  template <class T>
  using Running = std::conditional_t<std::is_arithmetic_v<T>, double, T>;

  // From one value to another. Values are numbers, vectors and colours.
  template <class T>
  static NewTween Between(T from, std::type_identity_t<Running<T>> to, double seconds,
                          const Action<Running<T>>& set) {
    return _Make<Running<T>>({}, set, from, to, seconds);
  }
  // From the value that something has when the tween begins: `To(label, &Label::Alpha, &Label::SetAlpha, 0,
  // 0.3)`.
  template <class Target, class Get, class Set>
  static NewTween To(
      const Target& target, Get get, Set set,
      std::type_identity_t<Running<std::decay_t<std::invoke_result_t<Get, decltype(*target)>>>> to,
      double seconds) {
    using T = Running<std::decay_t<std::invoke_result_t<Get, decltype(*target)>>>;
    return _Make<T>({&*target, get}, {&*target, set}, {}, to, seconds);
  }
  // The same for a field: `To(this, &Panel::brightness, 1, 0.3)`.
  template <class Target, class Class, class Field>
    requires(!std::is_function_v<Field>)
  static NewTween To(const Target& target, Field Class::*field, std::type_identity_t<Running<Field>> to,
                     double seconds) {
    using T = Running<Field>;
    Class* object = &*target;
    return _Make<T>({object, [object, field] { return static_cast<T>(object->*field); }},
                    {object, [object, field](T value) { object->*field = static_cast<Field>(value); }}, {},
                    to, seconds);
  }

  // From each value to the next one, `seconds` giving the way's length; each way has the ease of a tween.
  template <class T>
  static NewTween Through(const std::vector<T>& values, const std::vector<double>& seconds,
                          const Action<Running<T>>& set);

  // The place of an object below its parent.
  static NewTween Move(const Ref<SceneObject>& object, Vector3 to, double seconds);
  static NewTween MoveX(const Ref<SceneObject>& object, float to, double seconds);
  static NewTween MoveY(const Ref<SceneObject>& object, float to, double seconds);
  static NewTween Scale(const Ref<SceneObject>& object, Vector3 to, double seconds);
  // Its angle about z, in degrees.
  static NewTween Turn(const Ref<SceneObject>& object, float to, double seconds, Way way = Way::Given);

  // Shakes the object's place: random jumps across the middle, at most as far as `strength` on each axis, and
  // at last back. `randomness` is how far, in degrees, a jump can miss the opposite side.
  struct ShakeStyle {
    double perSecond = 10;
    float randomness = 90;
    bool fadesOut = true;
  };
  static NewTween Shake(const Ref<SceneObject>& object, Vector3 strength, double seconds, ShakeStyle style);
  static NewTween Shake(const Ref<SceneObject>& object, Vector3 strength, double seconds) {
    return Shake(object, strength, seconds, ShakeStyle());
  }

  // What new tweens follow unless they say otherwise; game time at first.
  static void SetRealTimeByDefault(bool realTime);

  Tween* SetEase(Ease ease);  // OutQuad unless set
  Tween* SetDelay(double seconds);
  Tween* SetLoops(int times, Loop kind = Loop::Restart);
  Tween* SetRelative();  // `to` is an offset; several relative tweens of one value add up
  Tween* SetRealTime(bool realTime = true);
  Tween* OnStart(Action<> action);  // after the delay, before the start value is read
  Tween* OnStep(Action<> action);
  Tween* OnPass(Action<> action);  // at the end of each pass
  Tween* OnComplete(Action<> action);
  // It waits for `Restart` and stays when it is complete, to be played again with the same values.
  Tween* Keep();

  void Play();
  void PlayBackwards();
  void Pause();
  void Rewind();  // to its start, where it waits
  void Restart();
  // Sets the end value and runs the completion inside the call.
  void Complete();
  // Ends it where it is, without its completion.
  void Kill();

  bool IsPlaying() const { return _playing && !_ended; }
  double Length() const { return _delay + _seconds * _passes; }

  virtual ~Tween() = default;

  // For the frame.
  static void StepAll();
  static void FreeEnded();

 protected:
  friend class NewTween;
  friend class Sequence;

  friend Wait EndOf(Tween* tween);

  Tween(Identity target, double seconds);
  template <class T>
  static NewTween _Make(const Func<T>& get, const Action<T>& set, T from, T to, double seconds);

  // Reads the start value, once in its life.
  virtual void _Begin() {}
  // Shows the eased share of the way in a pass.
  virtual void _Show(double share, int pass) = 0;
  // Shows the start without any calls.
  virtual void _Return() { _Show(0, 0); }

  bool _Gone() const { return _ended || (_target && !_target.Alive()); }
  void _Start();
  void _GoTo(double time);
  void _Travel(double time);
  void _ShowAt(int pass, double seconds);
  void _Arrive();
  void _Reset();

  Identity _target;
  double _seconds, _delay = 0;
  double _time = 0;  // since its start, delay included
  int _passes = 1, _pass = 0;
  uint64_t _playingSince = 0;  // a frame
  Ease _ease = Ease::OutQuad;
  Loop _loop = Loop::Restart;
  uint8_t _makers = 0;  // see NewTween
  bool _realTime, _relative = false, _kept = false;
  bool _new = true;  // not started, kept or taken by a sequence yet
  bool _playing = false, _backwards = false, _ended = false;
  bool _begun = false;    // the start value is known
  bool _started = false;  // on its way since it was last at its start
  bool _arrived = false;  // at its end, or played backwards at its start
  Action<> _onStart, _onStep, _onPass, _onComplete;
};

// Tweens and calls on one time line. It belongs to an owner, with whom it ends, and waits for `Play`. An ease
// of its own bends the whole time line.
class Sequence final : public Tween {
 public:
  static Ref<Sequence> Make(Identity owner);

  Sequence* Append(const NewTween& tween) { return Insert(_seconds, tween); }
  Sequence* Join(const NewTween& tween) { return Insert(_last, tween); }  // together with the one before
  Sequence* Insert(double at, const NewTween& tween);
  Sequence* AppendWait(double seconds);
  // Calls run whenever the sequence passes them, backwards too.
  Sequence* AppendCall(Action<> call) { return InsertCall(_seconds, std::move(call)); }
  Sequence* InsertCall(double at, Action<> call);

 private:
  struct Step {
    double at;
    std::unique_ptr<Tween> tween;  // null for a call
    Action<> call;
    bool called = false;
  };

  explicit Sequence(Identity owner);
  Sequence* _Add(Step step, double length);
  void _Show(double share, int pass) override;
  void _Return() override;
  void _Forward(double to);
  void _Back(double to);

  std::vector<Step> _steps;  // by their times
  double _last = 0;          // when the step that was added last begins
  double _shown = 0;
  int _shownPass = 0;
};

template <class T>
NewTween Tween::Through(const std::vector<T>& values, const std::vector<double>& seconds,
                        const Action<Running<T>>& set) {
  Ref<Sequence> ways = Sequence::Make(set.GetOwner());
  for (size_t i = 0; i + 1 < values.size(); ++i)
    ways->Append(Between(values[i], values[i + 1], seconds[i], set));
  ways->_new = true;
  return ways.Get();
}

// A routine can wait for a tween: `co_await Tween::Move(panel, place, 0.3)`.
Wait EndOf(Tween* tween);
inline Wait EndOf(const NewTween& tween) {
  return EndOf(tween.operator->());
}
template <std::derived_from<Tween> T>
Wait EndOf(const Ref<T>& tween) {
  return EndOf(tween.Get());
}

}  // namespace engine
