/*
 * Fades a picture in, then lets a tap fade it out again. FadeIN clears _wait, which turns true
 * only when the fade out has ended, so a caller can watch it.
 */
#include "frontend2/tutorial/TutorialReinforceImage.h"

#include "engine/animation/Tween.h"

DESCRIBE(TutorialReinforceImage, engine::Component, {"group", &TutorialReinforceImage::_cgroup},
         {"OnClickBtn", &TutorialReinforceImage::OnClickBtn})

engine::Ref<TutorialReinforceImage> TutorialReinforceImage::FadeIN() {
  _wait = false;
  Object()->SetActive(true);
  StartRoutine(_Fade(true));
  return this;
}

void TutorialReinforceImage::OnClickBtn() {
  if (_takesTap) StartRoutine(_Fade(false));
}

engine::Routine TutorialReinforceImage::_Fade(bool in) {
  const float from = in ? 0 : 1;
  // Taps are off during both fades, so a second tap cannot start another routine. Only a finished
  // fade in turns them on.
  _takesTap = false;
  _cgroup->SetAlpha(from);
  if (!in) co_await engine::Seconds(0.3);
  co_await engine::Tween::Between(from, 1 - from, 0.5, {_cgroup, &engine::CanvasGroup::SetAlpha});
  (in ? _takesTap : _wait) = true;
}
