#pragma once

#include <memory>
#include <vector>

#include "engine/math/Curve.h"
#include "engine/math/Math.h"
#include "engine/objects/Action.h"

// Hands the values of curves over game time to a setter, frame by frame. It is made by `std::make_shared`,
// can be initialised and played again and again, and lives at least as long as it plays.
class Ani : public std::enable_shared_from_this<Ani> {
 public:
  using KeyFrames = std::vector<engine::Curve::Key>;

  virtual ~Ani();
  bool isPlaying() const { return static_cast<bool>(_step); }  // not once the frame driver was emptied

  // From the beginning; a run that is under way ends first.
  void Play();
  void Pause(bool goToBegin = false);
  void Resume();
  void End();  // runs the finish callback, each time
  // Never ends by itself, and its curves repeat. After `Init`.
  void Loop();

  virtual void EvaluateTo(float time) = 0;  // hands over the values of a time, whatever it plays
  void GoTo(float time);

  Ani* CreateEnd(engine::Action<> functionCalledWhenFinish);
  // Also ends it after this time, even if it has ended before.
  Ani* CreateEnd(float timeLeft, engine::Action<> functionCalledWhenFinish);

  std::vector<engine::Curve>& GetCurve() { return _curves; }

 protected:
  static KeyFrames TwoKeys(float time, float startVal, float endVal, bool isLinearCurve);
  void _Init(std::vector<KeyFrames> keyFrames);  // lasts as long as the longest curve

  std::vector<engine::Curve> _curves;
  float _timePassed = 0, _aimTime = 0;

 private:
  struct Step;
  void _Register();
  void _Unregister();
  void _MyUpdate();

  engine::Ref<Step> _step;  // what the frame driver calls
  engine::Action<> _functionCalledWhenFinish;
};

class CurveAni final : public Ani {
 public:
  CurveAni* Init(engine::Action<float> del, KeyFrames keyFrame);
  CurveAni* Init(engine::Action<float> del, float time, float startVal, float endVal,
                 bool isLinearCurve = false);
  void EvaluateTo(float time) override;

 private:
  engine::Action<float> _del;
};

class CurveAniV2 final : public Ani {
 public:
  CurveAniV2* Init(engine::Action<engine::Vector2> del, KeyFrames keyFrameA, KeyFrames keyFrameB);
  void EvaluateTo(float time) override;

 private:
  engine::Action<engine::Vector2> _del;
};

// Ends with its first curve.
class CurveAniV3 final : public Ani {
 public:
  CurveAniV3* Init(engine::Action<engine::Vector3> del, KeyFrames keyFrameA, KeyFrames keyFrameB,
                   KeyFrames keyFrameC);
  CurveAniV3* Init(engine::Action<engine::Vector3> del, float time, engine::Vector3 startVal,
                   engine::Vector3 endVal, bool isLinearCurve = false);
  void EvaluateTo(float time) override;

 private:
  engine::Action<engine::Vector3> _del;
};

// Any number of curves. The setter gets the same array each time.
class CurveAniMulti final : public Ani {
 public:
  using Setter = engine::Action<const std::vector<float>&>;
  CurveAniMulti* Init(Setter del, std::vector<KeyFrames> keyframes);
  const std::vector<float>& Evaluate(float timePassed);  // that array with the values of a time
  void EvaluateTo(float time) override;

 private:
  Setter _del;
  std::vector<float> _vals;
};

// Each makes an animation and plays it.
struct AniLib {
  using KeyFrames = Ani::KeyFrames;
  static std::shared_ptr<Ani> CurveAni(engine::Action<float> del, KeyFrames keyFrame);
  static std::shared_ptr<Ani> CurveAni(engine::Action<float> del, float time, float startVal, float endVal);
  static std::shared_ptr<Ani> CurveAni(engine::Action<engine::Vector2> del, KeyFrames keyFrameA,
                                       KeyFrames keyFrameB);
  static std::shared_ptr<Ani> CurveAni(engine::Action<engine::Vector3> del, KeyFrames keyFrameA,
                                       KeyFrames keyFrameB, KeyFrames keyFrameC);
};
