/*
 * Decides anew in each late update whether touches are let through, from the current scene's view
 * stack, the open dialogs and the counter that the overlays share.
 */
#include "tutorial/TutorialGuard.h"

#include <algorithm>

#include "app/TouchController.h"
#include "app/resource/ResourceManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "tutorial/TutorialBaseView.h"
#include "tutorial/TutorialController.h"
#include "ui/dialog/DialogOrder.h"

DESCRIBE(TutorialGuard, engine::Component)

namespace {

bool IsOverlayUp() {
  return std::ranges::any_of(CV::ViewController::GetInstance()->currentScene()->viewStack(),
                             [](const engine::Ref<BaseView>& view) {
                               // An overlay that is still being prepared doesn't count, so touches
                               // stay locked until it is ready.
                               return view.As<TutorialBaseView>() && view->Running() && view->IsReady();
                             });
}

bool LeavesTheGame() {
  using enum IGameState::State;
  return std::ranges::any_of(std::array{LaunchState, MainMenuState, DownloadState}, [](auto state) {
    return CV::GameStateController::GetInstance()->IsHeadingFor(state);
  });
}

}  // namespace

engine::Ref<TutorialGuard> TutorialGuard::Make() {
  return CV::ResourceManager::GetInstance()->Load("Tutorial/Guard")->Make()->GetComponent<TutorialGuard>();
}

void TutorialGuard::OnLateUpdate() {
  // Checked first, and nothing may follow it: StopFlows destroys the object that this component
  // sits on.
  if (LeavesTheGame()) return TutorialController::GetInstance()->StopFlows();
  // The counter bridges the gap between two overlays; OnEnterDidFinish of the next one sets it
  // back to 0.
  if (IsOverlayUp() || DialogOrder::Top() || *TutorialBaseView::skip_touche_conttolle > 0)
    TouchController::GetInstance()->EnableTouch(this);
  else
    TouchController::GetInstance()->DisableTouch(this);
}
