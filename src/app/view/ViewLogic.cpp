#include "app/view/ViewLogic.h"

#include <ranges>

#include "app/view/ViewController.h"
#include "screens/menu/frame/FooterView.h"
#include "tutorial/TutorialController.h"
#include "ui/dialog/DialogOrder.h"

using engine::Ref;

bool ViewLogic::OnBackButtonEvent() {
  if (TutorialController::GetInstance()->IsAnyRunning()) return true;
  if (DialogOrder::IsCanvasOnTop()) return true;  // the screens behind it stay
  Ref<BaseView> top = CV::ViewController::GetInstance()->topView();
  if (top && top->Object() == DialogOrder::Top()) return top->OnBackButtonEvent();
  if (*BackButtonAction) {
    std::exchange(*BackButtonAction, {})();
    return true;
  }
  std::vector<Ref<BaseView>> views = CV::ViewController::GetInstance()->currentScene()->viewStack();
  return std::ranges::any_of(std::views::reverse(views),
                             [](const Ref<BaseView>& view) { return view && view->OnBackButtonEvent(); });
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
  if (auto* banner = component("BottomBannerView"); banner && !stays(nextView->GetBannerState()))
    banner->Hide({}, true);
  if (auto footer = FooterView::Get(); footer && footer->IsShown() && footer->GetCurrentStatus().showButton &&
                                       stays(nextView->GetFooterState()))
    footer->Show(nextView->footerOptions, true);
}
