/*
 * The page follows a host view. Each late update looks for the host until one is found, then fades
 * the page in or out depending on whether it is covered, and closes it once another view is
 * current.
 */
#include "frontend2/adventure/AdventurePage.h"

#include <algorithm>

#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/scene/Time.h"
#include "tutorial/overlays/TutorialOverlay.h"
#include "ui/dialog/PopupDialogView.h"

using CV::ViewController;

DESCRIBE(AdventurePage, KOVA_BaseVIew, {"fade", &AdventurePage::_fade})

void AdventurePage::Exit() {
  // OnLateUpdate asks again in each frame after the host is lost, so only the first call may start
  // the destruction.
  if (std::exchange(_isClosing, true)) return;
  if (_fade) _fade->SetTakesTouches(false);
  engine::Destroy(Object(), _individualTranDuration);
}

void AdventurePage::OnLateUpdate() {
  constexpr float FadeSeconds = 0.2f;
  if (!_hasHost && !_isClosing) _FindHost();
  // This comes before `shows` is worked out, so the fade out begins in the same frame.
  if (_hasHost && ViewController::GetInstance()->currentView() != _host) Exit();
  bool shows = _hasHost && !_isClosing && !_IsCovered();
  // The share of the fade that falls to this frame: 0.05 s gives 0.05 / 0.2 = 0.25, so four such
  // frames fade it fully.
  float step = engine::Time::Delta() / FadeSeconds;
  _fade->SetAlpha(std::clamp(_fade->Alpha() + (shows ? step : -step), 0.f, 1.f));
  _fade->SetTakesTouches(shows);
}

// The way out of a state, such as a battle, passes other screens first.
void AdventurePage::_FindHost() {
  _host = ViewController::GetInstance()->currentView();
  _hasHost = _host && _host->_InternalIsEntered() && !_host.As<EmptyView>() &&
             !CV::GameStateController::GetInstance()->nextState();
  if (_hasHost) _OnHostEntered();
}

// A dialog or an overlay of the tutorial puts the canvases beneath itself.
bool AdventurePage::_IsCovered() const {
  return std::ranges::any_of(
      ViewController::GetInstance()->currentScene()->viewStack(), [this](const engine::Ref<BaseView>& view) {
        return view && view != _host && !view.As<PopupDialogView>() && !view.As<TutorialOverlay>();
      });
}
