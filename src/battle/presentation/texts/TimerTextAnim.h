#pragma once

#include "battle/presentation/animators/AnimWrapper.h"

class MText;

namespace GP {

class GPMainLogic;

// Lets a copy of the number of turns swell and fade over the number itself.
class TimerTextAnimatorInterface : public AnimInterfaceParent {
 public:
  static const engine::ClassInfo& Class();

  engine::Vector2 dummyScale{1, 1};
  engine::Color dummyColor{1, 1, 1, 0};

  void Init(GPMainLogic* gp);
  void SetDummyActive();
  void SetDummyInActive();
  void PlayTimeEffect();  // a warning, when few turns are left
  void DisableAnim(int layerIndex) override;

  void OnLateUpdate() override;

 private:
  GPMainLogic* _gp = nullptr;
  engine::Ref<MText> _dummyTimer;
};

class TimerTextAnim : public AnimWrapper {
 public:
  void Init(GPMainLogic* gp, engine::Ref<engine::SceneObject> parentT);
  void PlayTimerAnim();
  void DisableAnim();

  engine::Ref<TimerTextAnimatorInterface> animatorInterface;
};

}  // namespace GP
