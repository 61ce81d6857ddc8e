/*
 * Runs alpha fades with pooled records, each of which registers a step with the frame driver.
 * FadeIn and FadeOut differ in the sign of their direction; both first finish what runs on the
 * object and then start a record. Finish is the common end, whether the target is reached, the
 * fade is stopped or the owner is gone.
 */
#include "render2d/shading/IColor.h"

#include "engine/scene/Time.h"
#include "foundation/containers/Pool.h"
#include "foundation/events/UpdateControl.h"

namespace {

class FadeAni : public PoolObj<>, public engine::Owner {
 public:
  // `direction` is 1 or -1.
  void Start(IColorUtil::Target target, float direction, float time, float afterTime,
             engine::Action<> endAction, float targetAlpha) {
    constexpr float AtOnce = 1e9f, Jump = 1e4f;
    _target = target;
    _endAction = std::move(endAction);
    _targetAlpha = targetAlpha;
    _startFadeTime = engine::Time::Now() + static_cast<double>(afterTime);
    _fadeVelocity = time > 0 ? (targetAlpha - target.iColor->alpha()) / time : direction * AtOnce;
    // The alpha is already at or beyond the target. Fading in to 0.5 from 0.8 over 2 seconds gives
    // -0.15 against a direction of 1, so the start moves 2 seconds back and the first step after
    // it finishes at 0.5.
    if (_fadeVelocity * direction <= 0) {
      _startFadeTime += static_cast<double>(time);
      _fadeVelocity = direction * Jump;
    }
    UpdateControl::myEvent->Add({this, &FadeAni::_Step});
  }

  engine::Identity owner() const { return _target.owner; }

  // It is free before its action runs, which may well fade the same object again.
  void Finish() {
    UpdateControl::myEvent->Remove({this, &FadeAni::_Step});
    isFree = true;
    // Moved out before it runs, because a fade started by the action may take this very record and
    // overwrite its fields.
    engine::Action<> endAction = std::move(_endAction);
    if (!owner().Alive()) return;
    _target.iColor->SetAlpha(_targetAlpha);
    endAction();
  }

 private:
  void _Step() {
    // A free record does nothing, even if its step is still called after Finish.
    if (isFree || engine::Time::Now() < _startFadeTime) return;
    if (!owner().Alive()) return Finish();
    float alpha = _target.iColor->alpha() + _fadeVelocity * engine::Time::Delta();
    // The comparison follows the direction of travel, and Finish sets the exact target, so an
    // overshoot never shows.
    if (_fadeVelocity < 0 ? alpha <= _targetAlpha : alpha >= _targetAlpha) return Finish();
    _target.iColor->SetAlpha(alpha);
  }

  IColorUtil::Target _target;
  engine::Action<> _endAction;
  double _startFadeTime = 0;
  float _targetAlpha = 0, _fadeVelocity = 0;
};

struct FadeAniPool : Pool<FadeAni> {
  FadeAniPool() : Pool(40) {}
};
engine::Global<FadeAniPool> fadeAniPool;

void Fade(IColorUtil::Target target, float direction, float time, float afterTime, engine::Action<> endAction,
          float targetAlpha) {
  IColorUtil::StopFade(target);
  // Checked after StopFade, whose action may have ended the owner's life.
  if (target.owner.Alive())
    fadeAniPool->GetItem()->Start(target, direction, time, afterTime, std::move(endAction), targetAlpha);
}

}  // namespace

void IColorUtil::FadeIn(Target iColor, float time, float afterTime, engine::Action<> finishFadeAction,
                        float targetAlpha) {
  Fade(iColor, 1, time, afterTime, std::move(finishFadeAction), targetAlpha);
}

void IColorUtil::FadeOut(Target iColor, float time, float afterTime, engine::Action<> finishFadeAction,
                         float targetAlpha) {
  Fade(iColor, -1, time, afterTime, std::move(finishFadeAction), targetAlpha);
}

// Also takes back the records that the end of a battle left without their object.
void IColorUtil::StopFade(Target iColor) {
  for (int i = 0; i < fadeAniPool->Count(); ++i) {
    FadeAni& fade = (*fadeAniPool)[i];
    // Records of dead owners match any call; Finish frees them without touching their object.
    if (!fade.isFree && (fade.owner() == iColor.owner || !fade.owner().Alive())) fade.Finish();
  }
}
