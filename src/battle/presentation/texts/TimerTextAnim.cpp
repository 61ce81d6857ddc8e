/*
 * Animates a second timer text through values that a clip sets on the interface, which copies them
 * to the text at each late update. TimerTextAnim builds the animator and switches the interface on
 * for a run and off afterwards.
 */
#include "battle/presentation/texts/TimerTextAnim.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/hud/MainUI.h"
#include "battle/presentation/effects/GPEffectHandler.h"
#include "render2d/text/MText.h"

namespace GP {

using TimerInterface = TimerTextAnimatorInterface;
DESCRIBE(TimerTextAnimatorInterface, AnimInterfaceParent, {"dummyScale", &TimerInterface::dummyScale},
         {"dummyColor", &TimerInterface::dummyColor}, {"SetDummyActive", &TimerInterface::SetDummyActive},
         {"SetDummyInActive", &TimerInterface::SetDummyInActive},
         {"PlayTimeEffect", &TimerInterface::PlayTimeEffect})

void TimerInterface::Init(GPMainLogic* gp) {
  _gp = gp;
  // The text is fetched once, so the main UI has to have it before TimerTextAnim::Init runs.
  _dummyTimer = gp->mainUI->dummyTimeLeftText;
}

void TimerInterface::SetDummyActive() {
  _dummyTimer->myT()->SetActive(true);
}

void TimerInterface::SetDummyInActive() {
  _dummyTimer->myT()->SetActive(false);
}

void TimerInterface::PlayTimeEffect() {
  constexpr int32_t FewTurns = 10;
  // The limit is included: 10 left plays the effect, 11 does not.
  if (_gp->timeHandler->secondLeft() <= FewTurns)
    _gp->effectHandler->Get(GPEffectType::Time_Effect, -1, this);
}

void TimerInterface::DisableAnim(int /*layerIndex*/) {
  // Goes through the wrapper, so that the interface is switched off and the animator put to rest
  // together.
  _gp->timerTextAnim->DisableAnim();
}

void TimerInterface::OnLateUpdate() {
  if (!_dummyTimer) return;
  _dummyTimer->myT()->SetLocalScale({dummyScale, 1});
  _dummyTimer->SetColor(dummyColor);
}

void TimerTextAnim::Init(GPMainLogic* gp, engine::Ref<engine::SceneObject> parentT) {
  _Build("TimerTextAnim", "TimerAnimController", parentT);
  animatorInterface = _animGO->AddComponent<TimerInterface>();
  animatorInterface->Init(gp);
}

void TimerTextAnim::PlayTimerAnim() {
  // DisableAnim leaves the interface off, and without it the clip's values would not reach the
  // text.
  animatorInterface->SetEnabled(true);
  _Play("timerTextAnim");
}

void TimerTextAnim::DisableAnim() {
  animatorInterface->SetEnabled(false);
  _Rest();
}

}  // namespace GP
