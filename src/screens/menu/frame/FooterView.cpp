/*
 * Runs the row of tabs below the screens: builds them, moves the highlight and leads to the screen
 * of the tapped tab. The table Tabs names the layers, state and main view of each, and its rows
 * are matched to Tap by position. A tap enters at OnClickButton, which first asks whether the
 * state may change and ends a running edit, then moves the highlight and calls _ChangeView.
 * _viewState remembers the highlighted tab so that SelectTap can put it out. The last part plays
 * the unlocking of two tabs.
 */
#include "screens/menu/frame/FooterView.h"

#include <algorithm>

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "engine/animation/SkeletonAnimation.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/system/Watchdog.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/shop/GachaTopView.h"
#include "screens/inventory/hubs/HubStates.h"
#include "screens/inventory/teams/MixTeamView.h"
#include "screens/inventory/teams/TutorEditTeamView.h"
#include "server/logic/UserTeamLogic.h"
#include "tutorial/TutorialController.h"
#include "ui/ShortcutExtensions.h"
#include "ui/layout/ScreenLayout.h"

using CV::ViewController;
using engine::Ease;
using engine::Ref;
using engine::Tween;
using State = IGameState::State;
using Tap = FooterView::Tap;

DESCRIBE(FooterView, BaseView)

namespace {

constexpr float SlideWay = 400, FooterSlideSeconds = 0.3f;

// In the order of `Tap`.
constexpr struct TabKind {
  const char *folder, *button, *flash, *badge;
  State state;
  const char* mainView;
} Tabs[] = {
    {"FOOTER_MAIN_MYPAGE", "BTNR_MYPAGE", "FOOTER_MAIN_MYPAGE_EFFECT", "FOOTER_MYPAGE_NOTI_CIRCLE",
     State::MyPageMainState, "MyPageMainView"},
    {"FOOTER_MAIN_ADVENTURE", "BTNR_ADVENTURE", "FOOTER_MAIN_ADVENTURE_EFFECT",
     "FOOTER_ADVENTURE_NOTI_CIRCLE", State::AdventureMainState, "WorldMainView"},
    {"FOOTER_MAIN_CARACTER", "BTNR_CARACTER", "FOOTER_MAIN_CARACTER_EFFECT", "FOOTER_CARACTER_NOTI_CIRCLE",
     State::TeamMainState, "TeamMainView"},
    {"FOOTER_MAIN_GACHA", "BTNR_GACHA_", "FOOTER_MAIN_GACHA_EFFECT", "FOOTER_GACHA01_NOTI_CIRCLE",
     State::KOVAState, "GachaView"},
    {"FOOTER_SHOP", "BTNR_SHOP", "FOOTER_MAIN_SHOP_EFFECT", "FOOTER_SHOP_NOTI_CIRCLE", State::ShopMainState,
     "ShopMainView"},
};

const TabKind& KindOf(Tap tap) {
  return Tabs[static_cast<size_t>(tap)];
}

// Searches one column of the table, chosen by a pointer to member, and turns the row's position
// into a Tap. The button name "BTNR_SHOP" is found in row 4; a name that no row has gives an empty
// optional.
std::optional<Tap> FindTab(const char* TabKind::*field, const std::string& value) {
  const auto* found = std::ranges::find(Tabs, value, field);
  return found == std::end(Tabs) ? std::nullopt : std::optional(Tap(found - Tabs));
}

// Not while a page lies over it.
bool IsShowing(Tap tap) {
  auto views = ViewController::GetInstance();
  const Ref<BaseView> current = views->currentView();
  return current && current->Object()->Name() == KindOf(tap).mainView &&
         std::ranges::none_of(views->currentScene()->viewStack(), [&](const Ref<BaseView>& view) {
           // The current view doesn't count as lying over itself, and views that don't fill the
           // screen leave the tab's view showing.
           return view && view != current && view->isOpaqueFullscreen;
         });
}

}  // namespace

Ref<FooterView> FooterView::Get() {
  return ViewController::GetInstance()->GetView("FooterView").As<FooterView>();
}

void FooterView::OnLoad() {
  autoCreateCollider = isOpaqueFullscreen = false;
}

void FooterView::Init() {
  TutorialController::GetInstance()->CheckFirstLoginSyncProgress();
  ScreenLayout layout("footer_ui_00_00");
  layout.Build(Object(), {"FOOTER", "FOOTER_MAIN", "FOOTER_SHOP", "FOOTER_MAIN_GACHA", "FOOTER_MAIN_CARACTER",
                          "FOOTER_MAIN_ADVENTURE", "FOOTER_MAIN_MYPAGE"});
  _footerMain = layout.Layer("FOOTER");
  // _Slide moves _footerMain alone, so the background has to hang below it to come along.
  layout.Move("BG", _footerMain);

  for (size_t i = 0; i < _tabs.size(); ++i) {
    const TabKind& kind = Tabs[i];
    // Button and highlight are named after their folder, such as FOOTER_SHOP_BTNR_SHOP. Badge and
    // flash have their whole names in the table.
    const std::string folder = std::string(kind.folder) + "_";
    Tab& tab = _tabs[i] = {layout.Layer(folder + kind.button), layout.Layer(folder + "SELECTED_ICON"),
                           layout.Layer(kind.badge), layout[kind.flash]->uiSprite};
    tab.button->GetComponent<engine::TouchArea>()->SetShape(engine::TouchArea::Shape::Box);
    // Made transparent and not switched off, because _Flash only raises the alpha.
    tab.flash->SetAlpha(0);
    tab.selected->SetActive(false);
    tab.badge->SetActive(false);
  }
}

void FooterView::Reset(const CV::ViewOptions&) {
  ResetView(0);
}

// ---- Coming and going

void FooterView::Show(const engine::Value& options, bool) {
  if (!std::exchange(_isShown, true)) SetActive(true);
  const bool showButton = options.Or<Options>({}).showButton;
  // Slides only when the wish differs from the last one, so repeated calls don't start the
  // movement again.
  if (std::exchange(_currentStatus.showButton, showButton) != showButton) _Slide(showButton);
}

// Also when a battle's end has switched it on behind a screen that hides it: it would take taps there.
void FooterView::Hide(const engine::Value&, bool) {
  _isShown = false;
  SetActive(false);
}

void FooterView::_Slide(bool in) {
  // Otherwise two tweens would pull at the same layer.
  if (_slide) _slide->Kill();
  // The way in starts from the full 400 below, even if a slide out was cut short. The way out
  // starts wherever the layer stands.
  if (in) _footerMain->SetLocalPosition({0, -SlideWay, 0});
  _slide = Tween::MoveY(_footerMain, in ? 0 : -SlideWay, FooterSlideSeconds);
}

// ---- The highlight

bool FooterView::SelectTap(Tap tap) {
  if (tap == _viewState) return false;
  _Tab(tap).selected->SetActive(true);
  // The exchange stores the new tab and yields the old one, whose highlight goes out. Both tabs
  // differ here, since the same tab has already returned false.
  _Tab(std::exchange(_viewState, tap)).selected->SetActive(false);
  return true;
}

void FooterView::ResetView(const std::string& viewName) {
  // A view that isn't the main view of a tab counts as the home tab.
  ResetView(static_cast<int32_t>(FindTab(&TabKind::mainView, viewName).value_or(Tap::MyPage)));
}

void FooterView::ResetView(int32_t viewNum) {
  _Tab(Tap(viewNum)).selected->SetActive(true);
  _viewState = Tap(viewNum);
}

void FooterView::SetActiveBadge(const std::vector<Tap>& taps) {
  for (Tap tap : taps) _Tab(tap).badge->SetActive(true);
}

// ---- The tabs

void FooterView::OnClickButton(Ref<engine::SceneObject> button) {
  const std::string name = button->Name();
  if (name == "BTN_BACK") return CV::GameStateController::GetInstance()->RunState(State::MyPageMainState);
  // BTNR_GROWTH isn't in the table and stands for the home tab.
  const std::optional<Tap> tap = name == "BTNR_GROWTH" ? Tap::MyPage : FindTab(&TabKind::button, name);
  // Editing is ended only for a button that belongs to a tab. If the state may not change,
  // highlight and screen both stay as they are.
  if (!tap || !_FinishEditing()) return;
  SelectTap(*tap);
  // A tap on the tab whose screen is already open does no more than this. BTNR_MYPAGE is the
  // exception and starts the home screen again.
  if (name == "BTNR_MYPAGE" || !IsShowing(*tap)) _ChangeView(*tap);
}

// False where the teams that are being edited can't be saved; their state tells the player, also in a picker.
bool FooterView::_FinishEditing() {
  if (!CV::GameStateController::GetInstance()->CanChangeState(State::Any)) return false;
  Ref<BaseView> current = ViewController::GetInstance()->currentView();
  // The editor has to hear of the end before _ChangeView runs another state. On other views both
  // casts come out empty.
  if (auto editor = current.As<MixTeamView>()) editor->FinishEditing();
  if (auto editor = current.As<TutorEditTeamView>()) editor->FinishEditing();
  return true;
}

void FooterView::_ChangeView(Tap tap) {
  _Flash(tap);
  auto canvases = KOVA_Manager::Instance();
  tap == Tap::Shop ? canvases->ChildAllDelete() : canvases->ViewDelete();
  // This tab and the next open through functions of their own, so the states in their table rows
  // aren't used here.
  if (tap == Tap::Gacha) return GachaTopView::Open();
  if (tap == Tap::Hero) return TeamMainState::RunWithCharaTop();
  CV::GameStateController::GetInstance()->RunState(KindOf(tap).state);
}

void FooterView::_Flash(Tap tap) {
  Ref<engine::SpriteWidget> flash = _Tab(tap).flash;
  flash->SetAlpha(1);
  // Keeps its own reference to the sprite for the time of the tween. The angles go back to zero so
  // that the next flash doesn't start turned.
  auto putOut = [flash] {
    flash->Object()->SetLocalAngles({});
    flash->SetAlpha(0);
  };
  Tween::Turn(flash->Object(), 190, 1)->SetEase(Ease::OutBack)->OnComplete({flash, putOut});
}

void FooterView::GotoTeamPage(const std::string&) {
  // Comes before the change of state, so the editor starts after the refresh. The name that is
  // handed in plays no part.
  UserTeamLogic::GetInstance()->RefreshTeamData();
  CV::GameStateController::GetInstance()->RunState(State::EditMixTeamState, {{"MYPAGE_EDIT", true}});
}

void FooterView::GotoGrowth() {
  // Leads nowhere: it only logs, in Japanese, that this function can no longer be used.
  Watchdog::LogError("この関数はもう使えません");
}

// ---- The end of the tutorial's locks

void FooterView::PlayGrowthUnlockAnimation() {
  StartRoutine(_Unlock());
}

// Shows two tabs in grey with a lock on each, lets the locks open and brings the color back. It
// has to run as a routine, since its steps wait for one another.
engine::Routine FooterView::_Unlock() {
  constexpr float LockScale = 0.4f, ColorSeconds = 2;
  const Ref<engine::SpriteWidget> tabs[] = {_Tab(Tap::World).button->GetComponent<engine::SpriteWidget>(),
                                            _Tab(Tap::Hero).button->GetComponent<engine::SpriteWidget>()};
  const std::shared_ptr<engine::Atlas> colored = _Tab(Tap::MyPage).flash->GetAtlas();
  // The grey share is set on a clone's material, so widgets that keep the colored atlas don't turn
  // grey as well.
  const auto grey = CV::ShortcutExtensions::CloneAtlas(colored, "Custom/Sprite/AlphaMap_GreyScale");
  auto setGrey = [grey](double share) { grey->material->SetFloat("_Grey", static_cast<float>(share)); };
  // Fully grey before the tabs take the clone, so they don't show a colored frame first.
  setGrey(1);
  for (const auto& tab : tabs) {
    tab->SetAtlas(grey);
    Part lock = CV::ResourceManager::GetInstance()->Load("Tutorial/lock")->Make(tab->Object());
    lock->SetLayer(SymbolicConstant::UI2DLayer);
    lock->SetLocalScale({LockScale, LockScale, LockScale});
    lock->SetParent(Object());
    lock->GetComponent<engine::Renderer>()->sortingOrder = 1;
    lock->GetComponent<engine::SkeletonAnimation>()->Set(0, "open", false);
    // 1.2 + 2 = 3.2 seconds, the same as the waits of 0.5 and 0.7 and the change of color below,
    // so the locks go about when the color is back.
    engine::Destroy(lock, 1.2 + ColorSeconds);
  }
  co_await engine::Seconds(0.5);
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_3008);
  co_await engine::Seconds(0.7);
  // The share of grey falls from 1 to 0, and the routine goes on only when the tween has ended.
  co_await Tween::Between(1.0, 0.0, ColorSeconds, {this, setGrey});
  // Back to the shared atlas, which looks the same now that no grey is left; the tabs no longer
  // need the clone.
  for (const auto& tab : tabs) tab->SetAtlas(colored);
}
