/*
 * Plays curves over game time by registering a step with the frame driver, which calls back into
 * _MyUpdate. That moves the time on, hands the curve values to the setter through EvaluateTo and
 * ends the run when its time is up. The step holds the animation, so unregistering may release the
 * last hold on it. The derived classes differ in how many curves they read and what they pass on;
 * their Init must come before Play.
 */
#include "foundation/events/Ani.h"

#include <algorithm>
#include <limits>

#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"

using engine::Action;
using engine::Vector2;
using engine::Vector3;

// The frame driver holds it, and through it the animation, until it is unregistered or the driver is emptied.
struct Ani::Step : engine::Owner {
  explicit Step(std::shared_ptr<Ani> ani_) : ani(std::move(ani_)) {}
  void End() {
    EndIdentity();
    ani = nullptr;
  }
  std::shared_ptr<Ani> ani;
};

Ani::~Ani() = default;

void Ani::_Register() {
  _Unregister();  // a finish callback may have played it again
  auto step = std::make_shared<Step>(shared_from_this());
  _step = step;
  UpdateControl::myEvent->Add({step->GetIdentity(), [step] { step->ani->_MyUpdate(); }});
}

void Ani::_Unregister() {
  if (Step* step = _step.Get()) step->End();
}

void Ani::_MyUpdate() {
  // The setter or the finish callback may end the run and with it the step's hold, while members
  // are still used here.
  auto keep = shared_from_this();
  _timePassed += engine::Time::Delta();
  // Cut to the end, so the last values are those of the final time: with an aim of 1 and frames of
  // 0.4 it gets 0.4, 0.8 and 1.
  EvaluateTo(std::min(_timePassed, _aimTime));
  // The setter may have just paused or ended it; then it isn't ended a second time.
  if (_timePassed >= _aimTime && isPlaying()) End();
}

void Ani::Play() {
  auto keep = shared_from_this();
  if (isPlaying()) End();
  // After End, whose callback may have moved the time.
  _timePassed = 0;
  _Register();
  // Hands over the first values at once, without waiting for a frame.
  EvaluateTo(0);
}

void Ani::Pause(bool goToBegin) {
  _Unregister();
  if (goToBegin) GoTo(0);
}

void Ani::Resume() {
  if (!isPlaying()) _Register();
}

void Ani::End() {
  auto keep = shared_from_this();
  // Before the callback, so that it finds the animation stopped and can play it again.
  _Unregister();
  _functionCalledWhenFinish();
}

void Ani::Loop() {
  // A time so far off that _MyUpdate neither cuts the time nor ends; the curves wrap it
  // themselves.
  _aimTime = std::numeric_limits<float>::max();
  for (engine::Curve& curve : _curves) curve.loops = true;
}

void Ani::GoTo(float time) {
  _timePassed = time;
  EvaluateTo(time);
}

Ani* Ani::CreateEnd(Action<> functionCalledWhenFinish) {
  _functionCalledWhenFinish = std::move(functionCalledWhenFinish);
  return this;
}

Ani* Ani::CreateEnd(float timeLeft, Action<> functionCalledWhenFinish) {
  // The waiting call shares ownership, so the animation lives until then even if it is paused.
  UpdateControl::CallFuncAfter([self = shared_from_this()] { self->End(); }, static_cast<double>(timeLeft));
  return CreateEnd(std::move(functionCalledWhenFinish));
}

Ani::KeyFrames Ani::TwoKeys(float time, float startVal, float endVal, bool isLinearCurve) {
  // From 0 to 10 in a time of 2 the slope is 5; without a line it is 0 at both keys. A line needs
  // a time other than 0.
  float slope = isLinearCurve ? (endVal - startVal) / time : 0;
  return {{0, startVal, 0, slope}, {time, endVal, slope, 0}};
}

void Ani::_Init(std::vector<KeyFrames> keyFrames) {
  // The old run ends while its curves and setter are still in place.
  if (isPlaying()) End();
  _timePassed = _aimTime = 0;
  _curves.clear();
  for (KeyFrames& keys : keyFrames) {
    // The last key counts as the latest, so a list needs at least one key and ascending times.
    // Curves ending at 1 and 2.5 give 2.5.
    _aimTime = std::max(_aimTime, keys.back().time);
    _curves.emplace_back(std::move(keys));
  }
}

CurveAni* CurveAni::Init(Action<float> del, KeyFrames keyFrame) {
  _Init({std::move(keyFrame)});
  _del = std::move(del);
  return this;
}
CurveAni* CurveAni::Init(Action<float> del, float time, float startVal, float endVal, bool isLinearCurve) {
  return Init(std::move(del), TwoKeys(time, startVal, endVal, isLinearCurve));
}
void CurveAni::EvaluateTo(float time) {
  _del(_curves[0].At(time));
}

CurveAniV2* CurveAniV2::Init(Action<Vector2> del, KeyFrames keyFrameA, KeyFrames keyFrameB) {
  _Init({std::move(keyFrameA), std::move(keyFrameB)});
  _del = std::move(del);
  return this;
}
void CurveAniV2::EvaluateTo(float time) {
  _del({_curves[0].At(time), _curves[1].At(time)});
}

CurveAniV3* CurveAniV3::Init(Action<Vector3> del, KeyFrames keyFrameA, KeyFrames keyFrameB,
                             KeyFrames keyFrameC) {
  _Init({std::move(keyFrameA), std::move(keyFrameB), std::move(keyFrameC)});
  // Replaces the longest time, which _Init has just set, so it must follow that call.
  _aimTime = _curves[0].Length();
  _del = std::move(del);
  return this;
}
CurveAniV3* CurveAniV3::Init(Action<Vector3> del, float time, Vector3 startVal, Vector3 endVal,
                             bool isLinearCurve) {
  auto keys = [=](float Vector3::*part) {
    return TwoKeys(time, startVal.*part, endVal.*part, isLinearCurve);
  };
  return Init(std::move(del), keys(&Vector3::x), keys(&Vector3::y), keys(&Vector3::z));
}
void CurveAniV3::EvaluateTo(float time) {
  _del({_curves[0].At(time), _curves[1].At(time), _curves[2].At(time)});
}

CurveAniMulti* CurveAniMulti::Init(Setter del, std::vector<KeyFrames> keyframes) {
  _Init(std::move(keyframes));
  _vals.resize(_curves.size());
  _del = std::move(del);
  return this;
}
const std::vector<float>& CurveAniMulti::Evaluate(float timePassed) {
  // Init gave _vals one item per curve, and this loop relies on the two counts staying equal.
  for (size_t i = 0; i < _vals.size(); ++i) _vals[i] = _curves[i].At(timePassed);
  return _vals;
}
void CurveAniMulti::EvaluateTo(float time) {
  _del(Evaluate(time));
}

template <class T, class... Arguments>
static std::shared_ptr<Ani> Played(Arguments... arguments) {
  auto ani = std::make_shared<T>();
  // Once it plays, the frame driver holds it, so the caller may drop the result.
  ani->Init(std::move(arguments)...)->Play();
  return ani;
}

std::shared_ptr<Ani> AniLib::CurveAni(Action<float> del, KeyFrames keyFrame) {
  return Played<::CurveAni>(std::move(del), std::move(keyFrame));
}
std::shared_ptr<Ani> AniLib::CurveAni(Action<float> del, float time, float startVal, float endVal) {
  return Played<::CurveAni>(std::move(del), time, startVal, endVal);
}
std::shared_ptr<Ani> AniLib::CurveAni(Action<Vector2> del, KeyFrames keyFrameA, KeyFrames keyFrameB) {
  return Played<CurveAniV2>(std::move(del), std::move(keyFrameA), std::move(keyFrameB));
}
std::shared_ptr<Ani> AniLib::CurveAni(Action<Vector3> del, KeyFrames keyFrameA, KeyFrames keyFrameB,
                                      KeyFrames keyFrameC) {
  return Played<CurveAniV3>(std::move(del), std::move(keyFrameA), std::move(keyFrameB), std::move(keyFrameC));
}
