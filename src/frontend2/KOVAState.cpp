#include "frontend2/KOVAState.h"

#include "app/state/GameStateController.h"
#include "frontend2/KOVA_Manager.h"
#include "screens/menu/frame/TitleBarView.h"

using CV::ViewController;
using engine::Ref;

DESCRIBE(KOVAState, CV::GameState)
DESCRIBE(KOVAView, BaseView)

Ref<KOVA_BaseVIew> KOVAState::Open(const std::string& screen) {
  auto* states = CV::GameStateController::GetInstance();
  states->RunState(IGameState::State::KOVAState);
  if (!states->IsHeadingFor(IGameState::State::KOVAState)) return {};
  return KOVA_Manager::Instance()->InstanceView(CV::ResourceManager::GetInstance()->Load(screen), false);
}

void KOVAState::Init() {
  isRootState = true;
  ViewController::GetInstance()->SwitchView("KOVAView");
}

bool KOVAState::OnEnter() {
  auto views = ViewController::GetInstance();
  if (views->currentView().As<EmptyView>()) views->SwitchView("KOVAView");  // a battle leaves by that one
  views->ShowBackground();
  return false;
}

Ref<KOVAView> KOVAView::Current() {
  return ViewController::GetInstance()->currentView().As<KOVAView>();
}

void KOVAView::Init() {
  headerComponent = footerComponent = titleBarComponent = CV::ViewComponentState::Top;
  bannerComponent = CV::ViewComponentState::Hide;
  auto views = ViewController::GetInstance();
  titleBar = views->GetView("TitleBarView").As<TitleBarView>();
  backgroundType = BackGroundController::Background::BG01;
  views->ShowBackground();
  views->UpdateBackground(backgroundType);
}

// The view is used again, and one screen's back button is not the next one's.
void KOVAView::Reset(const CV::ViewOptions&) {
  titleBarOptions = {.showBackButton = false};
}

void KOVAView::SetBackButton(bool visible, const TitleBarOptions& options) {
  titleBarOptions = options;
  if (!titleBar) return;
  visible ? titleBar->Show(options, true) : titleBar->Hide({}, true);
}

void KOVAView::SetTitleBarOption(const std::string& title, int32_t titleType, bool showTitle,
                                 bool showBackButton, bool showInfoButton, bool showbgImage) {
  titleBarOptions = {title, titleType, showTitle, showBackButton, showInfoButton, showbgImage};
}
