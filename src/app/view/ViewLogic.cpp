/*
 * Settles who takes a back press and how the frame follows a switch of screens. A press is offered
 * in a fixed order: a running tutorial swallows it, then comes a canvas dialog on top, then the
 * top view if it is itself the top dialog, then the one-time action, and last the active views of
 * the current scene, from the end of the stack to its start. Only in that last step does a refusal
 * pass the press on to the next view.
 */
#include "app/view/ViewLogic.h"

#include <ranges>

#include "app/view/ViewController.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/hud/MainUI.h"
#include "frontend2/KOVAWebView.h"
#include "frontend2/KOVA_DialogBase.h"
#include "screens/menu/frame/FooterView.h"
#include "tutorial/TutorialController.h"
#include "ui/dialog/DialogOrder.h"

using engine::Ref;

namespace {

// As its button in the corner does, or the only one below that closes it. Others wait for an answer, but for
// the settings of a battle.
void CloseCanvasDialog(const engine::SceneObject& object) {
  // A web page closes by its own handler, and the return skips the dialog's buttons below.
  if (Ref<KOVAWebView> page = object.GetComponent<KOVAWebView>()) return page->OnClickClose();
  if (GP::GPMainLogic* battle = GP::GPEnterLogic::RunningBattle()) battle->mainUI->HideSettingView();
  Ref<KOVA_DialogBase> dialog = object.GetComponent<KOVA_DialogBase>();
  // The press counts as taken even when nothing is closed here, as the caller returns true either
  // way.
  if (!dialog || !dialog->m_Dialog_BackImage_Canvas->TakesTouches()) return;
  const auto isShown = [](const Ref<engine::CanvasButton>& button) { return button->Object()->Active(); };
  if (isShown(dialog->m_Dialog_CloseButton))
    dialog->m_Dialog_CloseButton->OnClick();
  else if (isShown(dialog->m_Dialog_CanselButton) && !isShown(dialog->m_Dialog_EnterButton) &&
           !isShown(dialog->m_Dialog_ResetButton))
    dialog->m_Dialog_CanselButton->OnClick();
}

}  // namespace

bool ViewLogic::OnBackButtonEvent() {
  if (TutorialController::GetInstance()->IsAnyRunning()) return true;
  if (DialogOrder::IsCanvasOnTop()) {
    CloseCanvasDialog(*DialogOrder::Top());
    return true;  // the screens behind it stay
  }
  Ref<BaseView> top = CV::ViewController::GetInstance()->topView();
  // This view's answer is final: even false does not let the press reach the one-time action or
  // the views below.
  if (top && top->Object() == DialogOrder::Top() && !DialogOrder::IsScreenOnTop())
    return top->OnBackButtonEvent();
  if (*BackButtonAction) {
    // The action is emptied before it runs, so one that it sets itself for the following press is
    // kept.
    std::exchange(*BackButtonAction, {})();
    return true;
  }
  // A copy of the stack, so that a handler may open or close views while the loop runs.
  std::vector<Ref<BaseView>> views = CV::ViewController::GetInstance()->currentScene()->viewStack();
  return std::ranges::any_of(std::views::reverse(views), [](const Ref<BaseView>& view) {
    return view && view->Object()->ActiveInScene() && view->OnBackButtonEvent();
  });
}

void ViewLogic::ForgetBackActions() {
  *BackButtonAction = nullptr;
  for (const Ref<BaseView>& view : CV::ViewController::GetInstance()->currentScene()->viewStack())
    if (view) view->backAction = nullptr;
}

// The frame around the screens follows what the next one wishes.
void ViewLogic::OnSwitchViewEvent(Ref<BaseView> nextView) {
  auto controller = CV::ViewController::GetInstance();
  auto component = [&](const char* name) {
    return dynamic_cast<CV::IViewComponent*>(controller->GetView(name).Get());
  };
  auto stays = [](CV::ViewComponentState wish) {
    return wish == CV::ViewComponentState::Show || wish == CV::ViewComponentState::Top;
  };
  if (auto* titleBar = component("TitleBarView")) titleBar->Hide({}, true);
  // A wish of DontCare hides the banner just as Hide does.
  if (auto* banner = component("BottomBannerView"); banner && !stays(nextView->GetBannerState()))
    banner->Hide({}, true);
  // The footer is never hidden here; one already shown with its buttons only gets the next
  // screen's options.
  if (auto footer = FooterView::Get(); footer && footer->IsShown() && footer->GetCurrentStatus().showButton &&
                                       stays(nextView->GetFooterState()))
    footer->Show(nextView->footerOptions, true);
}
