/*
 * Runs the game state that hosts canvas screens, and the view they stand under. Open starts the
 * state and shows a screen; Show gives an empty reference unless the controller is heading for
 * that state. Push lays a page over the present one and puts the canvases there aside. The back
 * button brings them back, while OnLeave destroys whatever canvases the page still holds.
 */
#include "frontend2/KOVAState.h"

#include "app/BackGroundController.h"
#include "app/resource/ResourceManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewLogic.h"
#include "frontend2/KOVA_Manager.h"
#include "screens/menu/frame/FooterView.h"
#include "screens/menu/frame/TitleBarView.h"

using CV::ViewController;
using engine::Ref;

DESCRIBE(KOVAState, CV::GameState)
DESCRIBE(KOVAView, BaseView)

Ref<KOVA_BaseVIew> KOVAState::Open(const std::string& screen) {
  CV::GameStateController::GetInstance()->RunState(IGameState::State::KOVAState);
  return Show(screen);
}

Ref<KOVA_BaseVIew> KOVAState::Show(const std::string& screen) {
  if (!CV::GameStateController::GetInstance()->IsHeadingFor(IGameState::State::KOVAState)) return {};
  return KOVA_Manager::Instance()->InstanceView(CV::ResourceManager::GetInstance()->Load(screen), false);
}

void KOVAState::Init() {
  isRootState = true;
  ViewController::GetInstance()->SwitchView("KOVAView");
}

bool KOVAState::OnEnter() {
  auto views = ViewController::GetInstance();
  if (views->currentView().As<EmptyView>()) {  // a battle leaves by that one
    // A missing footer is the sign that the shared components were not created yet. They come
    // before the switch because the view looks up its title bar among them.
    if (!views->GetView("FooterView")) {       // and one that was resumed at the title has passed no menu
      views->CreateAllViewComponents();
      views->CreateBackground();
    }
    views->SwitchView("KOVAView");
    if (auto footer = FooterView::Get()) footer->SelectTap(FooterView::Tap::World);
  }
  views->ShowBackground();
  return false;
}

Ref<KOVAView> KOVAView::Current() {
  return ViewController::GetInstance()->currentView().As<KOVAView>();
}

void KOVAView::Push(const std::string& screen, const CV::ViewOptions& options) {
  auto views = ViewController::GetInstance();
  auto canvases = KOVA_Manager::Instance();
  auto page = views->topView().As<KOVAView>();
  // A page that already lies over another is used again: just its own canvas changes, and the back
  // button still leads to what was beneath the first one.
  if (!page || !page->_IsOverAnother()) {
    page = views->CreateView("KOVAView", options).As<KOVAView>();
    // Put aside before the new canvas is made, so that the new one is not among them.
    page->_canvasesBeneath = canvases->PutAside();
    views->PushView(page);
  }
  page->_ownCanvas = canvases->InstanceView(CV::ResourceManager::GetInstance()->Load(screen), false);
}

void KOVAView::Init() {
  headerComponent = footerComponent = titleBarComponent = CV::ViewComponentState::Top;
  bannerComponent = CV::ViewComponentState::Hide;
  ViewController::GetInstance()->ShowBackground();
}

// The view is used again, and one screen's back button is not the next one's. A page over another one lets
// that one's background stand.
void KOVAView::Reset(const CV::ViewOptions&) {
  using enum BackGroundController::Background;
  backgroundType = _IsOverAnother() ? NONE : BG01;
  titleBarOptions = {.showBackButton = _IsOverAnother()};
  titleBar = ViewController::GetInstance()->GetView("TitleBarView").As<TitleBarView>();
}

bool KOVAView::OnBackButtonEvent() {
  if (!_IsOverAnother()) return false;
  // The exchange empties the list before the pop. OnLeave destroys what is left in it, and would
  // otherwise take the canvases just brought back.
  KOVA_Manager::Instance()->BringBack(std::exchange(_canvasesBeneath, {}));
  ViewController::GetInstance()->PopView(this);
  return true;
}

void KOVAView::OnLeave() {
  engine::Action<>& back = *ViewLogic::BackButtonAction;
  // Another owner may have set the action meanwhile, and clearing it then would break that one's
  // back button.
  if (back.GetOwner() == GetIdentity()) back = nullptr;
  // The page's own canvas joins those beneath, so one loop destroys them all. Both members end up
  // empty for the next use of the view.
  _canvasesBeneath.push_back(std::exchange(_ownCanvas, {}));
  for (const Ref<KOVA_BaseVIew>& canvas : std::exchange(_canvasesBeneath, {}))
    if (canvas) engine::Destroy(canvas->Object());
}

// The state under which the screen stands may still be on its way in.
engine::Routine KOVAView::OfferWayHome() {
  while (!Current()) co_await engine::NextFrame();
  Current()->SetBackButton(true, {});
  *ViewLogic::BackButtonAction = {Current(), &KOVAView::_GoHome};
}

void KOVAView::_GoHome() {
  KOVA_Manager::Instance()->ViewDelete();
  CV::GameStateController::GetInstance()->RunState(IGameState::State::MyPageMainState);
}

void KOVAView::SetBackButton(bool visible, const TitleBarOptions& options) {
  // The options are kept even when there is no title bar to show them.
  titleBarOptions = options;
  if (!titleBar) return;
  visible ? titleBar->Show(options, true) : titleBar->Hide({}, true);
}

void KOVAView::SetTitleBarOption(const std::string& title, int32_t titleType, bool showTitle,
                                 bool showBackButton, bool showInfoButton, bool showbgImage) {
  // Stores the options without touching the title bar; a later SetBackButton replaces them with
  // its own.
  titleBarOptions = {title, titleType, showTitle, showBackButton, showInfoButton, showbgImage};
}
