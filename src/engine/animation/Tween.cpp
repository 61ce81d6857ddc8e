/*
 * Moves values over time. The tweens stand in one list; `StepAll` gives each the game or real time
 * that has passed, and `_GoTo`, `_Travel` and `_ShowAt` turn its time into a pass and an eased
 * share, which `_Show` writes. A tween starts when its last `NewTween` goes, so that the calls
 * chained in that statement come first, or else with the next `StepAll`. A `Sequence` takes its
 * tweens out of the list and drives them itself. `Kill` only marks a tween; `FreeEnded` frees it
 * in a phase of its own, so callbacks may end the tween that calls them.
 */
#include "engine/animation/Tween.h"

#include <algorithm>
#include <limits>

#include "engine/math/Random.h"
#include "engine/objects/Global.h"
#include "engine/scene/Engine.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

namespace engine {

namespace {

struct TweenState {
  std::vector<std::unique_ptr<Tween>> tweens;  // in the order in which they were made
  double now = Time::Now(), realNow = Time::RealNow();
  bool realTime = false;
};
Global<TweenState> tweenState;

// Times that differ by less are the same: frames don't add up exactly.
constexpr double Moment = 1e-6;
constexpr int Unlimited = std::numeric_limits<int>::max();

FrameStep stepAll(Phase::Tweens, &Tween::StepAll);
FrameStep freeEnded(Phase::Drawing, &Tween::FreeEnded, 1000);

template <class T>
T Blend(const T& from, const T& to, double share) {
  if (share == 1) return to;
  if constexpr (std::is_same_v<T, double>)
    return from + (to - from) * share;
  else
    return from + (to - from) * static_cast<float>(share);
}

// Runs a value of some type. A relative one remembers what it last wrote, so that it can tell its own changes
// from those of others.
template <class T>
class ValueTween : public Tween {
 public:
  ValueTween(const Func<T>& get, const Action<T>& set, T from, T to, double seconds)
      : Tween(set.GetOwner(), seconds), _get(get), _set(set), _from(from), _to(to) {}

 protected:
  void _Begin() override {
    // Read when it starts, after the delay, not when it is made.
    if (_get) _from = _written = _get();
  }
  void _Show(double share, int pass) override {
    // In pass 2 a share of 0.5 becomes 2.5: from 0 to 10 that writes 25.
    if (_loop == Loop::Incremental) share += pass;
    // Here `_to` is an offset. `T() * 0` is zero whatever a default `T` holds.
    if (_relative)
      _Offset(Blend(T() * 0, _to, share));
    else
      _set(Blend(_from, _to, share));
  }
  // With `_from` 5 and 7 written, a value of 10 found here means that others added 3: `_from`
  // becomes 8, and an offset of 3 writes 11. So several relative tweens add up on one value.
  void _Offset(T offset) {
    if (_get) {
      T present = _get();
      if (!(present == _written)) _from = _from + (present - _written);
    }
    _set(_from + offset);
    // Read back, as the setter may round; otherwise the difference would pass for a change by
    // others.
    if (_get) _written = _get();
  }

  Func<T> _get;
  Action<T> _set;
  T _from, _to, _written{};
};

class TurnTween final : public ValueTween<double> {
 public:
  using ValueTween::ValueTween;

 private:
  void _Begin() override {
    ValueTween::_Begin();
    // The shorter way round: from 350 to 10 the difference −340 becomes 20, so it runs to 370. A
    // relative turn is taken as it was given.
    if (!_relative) _to = _from + std::remainder(_to - _from, 360);
  }
};

class ShakeTween final : public ValueTween<Vector3> {
 public:
  ShakeTween(Ref<SceneObject> object, Vector3 strength, double seconds, Tween::ShakeStyle style)
      : ValueTween({object, &SceneObject::LocalPosition}, {object, &SceneObject::SetLocalPosition}, {}, {},
                   seconds) {
    // Half a second at 10 per second makes 5 jumps and 6 points. At least 2, so that one point
    // lies between the two at rest.
    auto jumps = std::max<size_t>(2, static_cast<size_t>(seconds * style.perSecond));
    _points.resize(jumps + 1);
    float angle = Random::Range(0.f, 360.f);
    for (size_t i = 1; i < jumps; ++i) {
      float size = style.fadesOut ? 1 - static_cast<float>(i) / static_cast<float>(jumps) : 1;
      _points[i] =
          Vector3(Cos(angle * Radians), Sin(angle * Radians), Random::Range(-1.f, 1.f)) * strength * size;
      angle += 180 + Random::Range(-style.randomness, style.randomness);
    }
  }

 private:
  void _Show(double share, int) override {
    double place = share * static_cast<double>(_points.size() - 1);
    size_t i = std::min(static_cast<size_t>(place), _points.size() - 2);
    _Offset(Blend(_points[i], _points[i + 1], place - static_cast<double>(i)));
  }

  std::vector<Vector3> _points;  // the first and the last at rest
};

Tween* Add(std::unique_ptr<Tween> tween) {
  tweenState->tweens.push_back(std::move(tween));
  return tweenState->tweens.back().get();
}

}  // namespace

NewTween::NewTween(Tween* tween) : _tween(tween) {
  if (tween) ++tween->_makers;
}

NewTween::~NewTween() {
  Tween* tween = _tween.Get();
  if (tween && --tween->_makers == 0 && tween->_new) tween->_Start();
}

Tween::Tween(Identity target, double seconds)
    : _target(target), _seconds(std::max(0.0, seconds)), _realTime(tweenState->realTime) {}

template <class T>
NewTween Tween::_Make(const Func<T>& get, const Action<T>& set, T from, T to, double seconds) {
  return Add(std::make_unique<ValueTween<T>>(get, set, from, to, seconds));
}
// The template's body is in this file, so another type needs a line here.
template NewTween Tween::_Make(const Func<double>&, const Action<double>&, double, double, double);
template NewTween Tween::_Make(const Func<Vector2>&, const Action<Vector2>&, Vector2, Vector2, double);
template NewTween Tween::_Make(const Func<Vector3>&, const Action<Vector3>&, Vector3, Vector3, double);
template NewTween Tween::_Make(const Func<Vector4>&, const Action<Vector4>&, Vector4, Vector4, double);
template NewTween Tween::_Make(const Func<Color>&, const Action<Color>&, Color, Color, double);

NewTween Tween::Move(const Ref<SceneObject>& object, Vector3 to, double seconds) {
  return To(object, &SceneObject::LocalPosition, &SceneObject::SetLocalPosition, to, seconds);
}

// Reads the whole place at each write and changes x alone, so a `MoveY` can run beside it.
NewTween Tween::MoveX(const Ref<SceneObject>& object, float to, double seconds) {
  SceneObject* target = &*object;
  return _Make<double>({target, [target] { return target->LocalPosition().x; }},
                       {target,
                        [target](double x) {
                          Vector3 place = target->LocalPosition();
                          target->SetLocalPosition({static_cast<float>(x), place.y, place.z});
                        }},
                       0, to, seconds);
}

NewTween Tween::MoveY(const Ref<SceneObject>& object, float to, double seconds) {
  SceneObject* target = &*object;
  return _Make<double>({target, [target] { return target->LocalPosition().y; }},
                       {target,
                        [target](double y) {
                          Vector3 place = target->LocalPosition();
                          target->SetLocalPosition({place.x, static_cast<float>(y), place.z});
                        }},
                       0, to, seconds);
}

NewTween Tween::Scale(const Ref<SceneObject>& object, Vector3 to, double seconds) {
  return To(object, &SceneObject::LocalScale, &SceneObject::SetLocalScale, to, seconds);
}

NewTween Tween::Turn(const Ref<SceneObject>& object, float to, double seconds, Way way) {
  SceneObject* target = &*object;
  Vector3 angles = target->LocalAngles();
  Func<double> get(target, [target] { return target->LocalAngles().z; });
  Action<double> set(target, [target, x = angles.x, y = angles.y](double z) {
    target->SetLocalAngles({x, y, static_cast<float>(z)});
  });
  if (way == Way::Given) return _Make<double>(get, set, 0, to, seconds);
  return Add(std::make_unique<TurnTween>(get, set, 0, to, seconds));
}

NewTween Tween::Shake(const Ref<SceneObject>& object, Vector3 strength, double seconds, ShakeStyle style) {
  return Add(std::make_unique<ShakeTween>(object, strength, seconds, style))->SetEase(Ease::Linear);
}

void Tween::SetRealTimeByDefault(bool realTime) {
  tweenState->realTime = realTime;
}

Tween* Tween::SetEase(Ease ease) {
  _ease = ease;
  return this;
}
Tween* Tween::SetDelay(double seconds) {
  _delay = std::max(0.0, seconds);
  return this;
}
Tween* Tween::SetLoops(int times, Loop kind) {
  _passes = times < 0 ? Unlimited : std::max(1, times);
  _loop = kind;
  return this;
}
Tween* Tween::SetRelative() {
  _relative = true;
  return this;
}
Tween* Tween::SetRealTime(bool realTime) {
  _realTime = realTime;
  return this;
}
Tween* Tween::OnStart(Action<> action) {
  _onStart = std::move(action);
  return this;
}
Tween* Tween::OnStep(Action<> action) {
  _onStep = std::move(action);
  return this;
}
Tween* Tween::OnPass(Action<> action) {
  _onPass = std::move(action);
  return this;
}
Tween* Tween::OnComplete(Action<> action) {
  _onComplete = std::move(action);
  return this;
}
Tween* Tween::Keep() {
  _kept = true;
  _new = false;
  return this;
}

void Tween::_Start() {
  _new = false;
  Play();
}

void Tween::Play() {
  if (_ended || (_arrived && _time > 0)) return;
  _new = _arrived = _backwards = false;
  _playing = true;
  _playingSince = Time::FrameCount();
  // Shows the first value at once unless there is a delay; `StepAll` leaves it alone for the rest
  // of this frame.
  if (!_started) _GoTo(_time);
}

void Tween::PlayBackwards() {
  if (_ended || _time <= 0) return;
  _arrived = false;
  _playing = _backwards = true;
  _playingSince = Time::FrameCount();
}

void Tween::Pause() {
  _new = _playing = false;
}

void Tween::Rewind() {
  Pause();
  _Reset();
}

void Tween::Restart() {
  Rewind();
  Play();
}

void Tween::Complete() {
  if (_Gone() || _arrived) return;
  _new = _backwards = false;
  // An unlimited one has no end to go to, so for this call it ends with its present pass: in pass
  // 3 it counts as having 4.
  int passes = std::exchange(_passes, _passes == Unlimited ? _pass + 1 : _passes);
  _GoTo(Length());
  _passes = passes;
}

void Tween::Kill() {
  _ended = true;
  _playing = false;
  EndIdentity();
}

void Tween::_Reset() {
  if (_started && !_Gone()) _Return();
  // `_begun` stays, so the next start keeps the starting value that was read the first time.
  _started = _arrived = false;
  _time = 0;
  _pass = 0;
}

// An error in a callback ends this tween only. Tweens in a sequence are moved by `_Travel`
// directly, so theirs ends the whole sequence.
void Tween::_GoTo(double time) {
  try {
    _Travel(time);
  } catch (...) {
    ReportError(_target);
    Kill();
  }
}

void Tween::_Travel(double time) {
  time = time >= Length() - Moment ? Length() : std::max(0.0, time);
  if (_arrived && time == _time) return;
  _arrived = false;
  bool back = time < _time;
  _time = time;
  double way = time - _delay;
  if (!_started) {
    if (way < -Moment) return;
    _started = true;
    // Before `_Begin`, so a value that this callback sets is still taken as the beginning.
    _onStart();
    if (!std::exchange(_begun, true)) _Begin();
  }

  // At 1 second and 3 passes, 2.5 gives pass 2. The end, 3, would give 3; the limit keeps it in
  // pass 2, shown at its full second.
  int pass = _seconds > 0 ? static_cast<int>(std::clamp((way + Moment) / _seconds, 0.0, _passes - 1.0)) : 0;
  // A long frame may leave several passes behind: each shows its end and is told, so none is
  // skipped.
  for (; _pass < pass && !_ended; ++_pass) {
    _ShowAt(_pass, _seconds);
    _onPass();
  }
  for (; _pass > pass && !_ended; --_pass) _ShowAt(_pass, 0);
  if (_ended) return;
  _ShowAt(pass, way - _seconds * pass);
  _onStep();
  if (back ? time <= 0 : time >= Length()) _Arrive();
}

void Tween::_ShowAt(int pass, double seconds) {
  // Asked in this order, a tween of 0 seconds gets 1 and isn't divided by zero.
  double share = seconds >= _seconds - Moment ? 1 : std::max(0.0, seconds / _seconds);
  if (_loop == Loop::BackAndForth && pass % 2 == 1) share = 1 - share;
  _Show(Eased(_ease, share), pass);
}

void Tween::_Arrive() {
  if (_Gone()) return;
  _arrived = true;
  _playing = false;
  // The last pass is told here, as `_Travel` tells only those it leaves behind. If the callback
  // restarts the tween, it hasn't arrived after all.
  if (!_backwards) _onPass();
  if (_Gone() || _playing) return;
  if (!_kept) Kill();
  if (!_backwards) _onComplete();
}

void Tween::StepAll() {
  if (!tweenState.Exists()) return;
  uint64_t frame = Time::FrameCount();
  double gameTime = Time::Now() - std::exchange(tweenState->now, Time::Now());
  double realTime = Time::RealNow() - std::exchange(tweenState->realNow, Time::RealNow());
  auto& tweens = tweenState->tweens;
  // By index and up to the old count: callbacks may add tweens, which wait for the next frame. An
  // entry is null once a sequence has taken its tween.
  for (size_t i = 0, count = tweens.size(); i < count; ++i) {
    Tween* tween = tweens[i].get();
    if (!tween || tween->_Gone()) continue;
    if (tween->_new) tween->_Start();
    double passed = tween->_realTime ? realTime : gameTime;
    if (!tween->_playing || tween->_playingSince == frame || passed <= 0) continue;
    tween->_GoTo(tween->_time + (tween->_backwards ? -passed : passed));
  }
}

void Tween::FreeEnded() {
  if (!tweenState.Exists()) return;
  std::erase_if(tweenState->tweens, [](const auto& tween) { return !tween || tween->_Gone(); });
}

Wait EndOf(Tween* tween) {
  if (tween && tween->_new) tween->_Start();  // the statement that makes it goes on after the wait
  return Until([ref = Ref<Tween>(tween)] { return !ref || ref->_arrived; });
}

Sequence::Sequence(Identity owner) : Tween(owner, 0) {
  _ease = Ease::Linear;
  _new = false;
}

Ref<Sequence> Sequence::Make(Identity owner) {
  return static_cast<Sequence*>(Add(std::unique_ptr<Tween>(new Sequence(owner))));
}

Sequence* Sequence::Insert(double at, const NewTween& tween) {
  // Kept, it neither starts by itself nor ends at its arrival, and can play again in each pass.
  tween->Keep();
  auto& all = tweenState->tweens;
  // Only moved out, leaving null, as `StepAll` may be going through the list. One that isn't in
  // it, such as one in another sequence, changes nothing.
  auto own = std::find_if(all.rbegin(), all.rend(),
                          [&](const auto& other) { return other.get() == tween.operator->(); });
  return own == all.rend() ? this : _Add({at, std::move(*own), {}}, tween->Length());
}

Sequence* Sequence::InsertCall(double at, Action<> call) {
  return _Add({at, nullptr, std::move(call)}, 0);
}

Sequence* Sequence::AppendWait(double seconds) {
  _seconds += seconds;
  return this;
}

Sequence* Sequence::_Add(Step step, double length) {
  _last = step.at;
  _seconds = std::max(_seconds, step.at + length);
  // Steps at the same time stay in the order in which they were added.
  auto after = std::upper_bound(_steps.begin(), _steps.end(), step.at,
                                [](double at, const Step& other) { return at < other.at; });
  _steps.insert(after, std::move(step));
  return this;
}

// Into a later pass the steps are first put back to their beginnings; into an earlier one they are
// first run to the end, so that `_Back` can undo them from there.
void Sequence::_Show(double share, int pass) {
  // Each pass but those that go back and forth begins anew.
  if (pass != _shownPass && _loop != Loop::BackAndForth) pass > _shownPass ? _Return() : _Forward(_seconds);
  _shownPass = pass;
  double to = _seconds * share;
  to < _shown ? _Back(to) : _Forward(to);
}

void Sequence::_Return() {
  // From the last to the first, so a value that several tweens move ends up as the first of them
  // found it.
  for (size_t i = _steps.size(); i-- > 0;) {
    _steps[i].called = false;
    if (_steps[i].tween) _steps[i].tween->_Reset();
  }
  _shown = 0;
  _shownPass = 0;
}

void Sequence::_Forward(double to) {
  _shown = to;
  for (size_t i = 0; i < _steps.size() && _steps[i].at <= to + Moment && !_Gone(); ++i) {
    Step& step = _steps[i];
    if (!step.tween) {
      // Called through a copy, since the call may add steps, which can move the one it is in.
      if (!std::exchange(step.called, true)) Action<>(step.call)();
    } else if (!step.tween->_arrived && !step.tween->_Gone()) {
      step.tween->_Travel(to - step.at);
    }
  }
}

void Sequence::_Back(double to) {
  _shown = to;
  for (size_t i = _steps.size(); i-- > 0 && !_Gone();) {
    Step& step = _steps[i];
    if (!step.tween) {
      // Calls are made again on the way back. One at 0 is never later than `to`, so it needs the
      // second test.
      if (step.called && (step.at > to || to <= 0)) {
        step.called = false;
        Action<>(step.call)();
      }
    } else if (step.tween->_started && !step.tween->_Gone()) {
      if (to > step.at)
        step.tween->_Travel(to - step.at);
      else
        step.tween->_Reset();
    }
  }
}

}  // namespace engine
