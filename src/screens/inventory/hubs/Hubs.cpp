/*
 * Leads the player from the heroes tab and the tutors' hub to the hero and tutor grids. A state's
 * OnEnter picks a view, the view builds its buttons from a layout, and OnClickButton matches the
 * button's name to a further state or view. The grids are opened with a "BackView", the name of
 * the screen to return to. Both hubs create their guide in Reset and give it up in Cleanup;
 * entering and the transitions use that guide, so Reset has to come before them.
 */
#include "app/sound/SoundManager.h"
#include "app/state/SettledState.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/text/Locale.h"
#include "frontend2/cards/CharaTopView.h"
#include "screens/inventory/grids/TutorInventoryView.h"
#include "screens/inventory/hubs/HubStates.h"
#include "screens/inventory/hubs/HubViews.h"
#include "screens/menu/frame/FooterView.h"
#include "screens/menu/frame/HelperView.h"
#include "server/logic/UserTeamLogic.h"
#include "tutorial/TutorialController.h"

using Common::Locale;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using State = IGameState::State;
using TutorLayout = TutorInventoryView::TutorInventoryLayout;

DESCRIBE(TeamMainState, CV::GameState)
DESCRIBE(TutorMainState, CV::GameState)
DESCRIBE(HubView, BaseView)
DESCRIBE(TeamMainView, HubView)
DESCRIBE(TutorMainView, HubView)
DESCRIBE(HeroOrTutorSelectView, SlidingMenuView)

namespace {

Ref<CV::ViewController> Views() {
  return CV::ViewController::GetInstance();
}

// The title follows from the layout: UpGrade takes UI_F09_10, while Sale, BatchSale or any other
// value takes UI_F09_11.
void OpenTutors(TutorLayout layout, const char* backView) {
  Views()->SwitchView("TutorInventoryView",
                      {{"Title", Locale::Get(layout == TutorLayout::UpGrade ? "UI_F09_10" : "UI_F09_11")},
                       {"BackView", backView},
                       {"TutorInventoryLayout", layout}});
}

void OpenHeroes(InventoryLayout layout, const std::string& title, const char* backView) {
  Views()->SwitchView(
      "HeroInventoryView",
      {{"Title", title}, {"BackView", backView}, {"InventoryLayout", layout}, {"SelectedCardMax", 0}});
}

}  // namespace

// ---- The states

void TeamMainState::RunWithCharaTop() {
  auto* states = CV::GameStateController::GetInstance();
  states->RunState(State::TeamMainState);
  // Running the state is a request that may not be followed. The check keeps the character top
  // from opening over some other state.
  if (states->IsHeadingFor(State::TeamMainState)) CharaTopView::Open();
}

// The action travels in the state's options under OPENS, and OnEnter calls it.
void TeamMainState::RunWith(engine::Action<> open) {
  CV::GameStateController::GetInstance()->RunState(State::TeamMainState, {{OPENS, std::move(open)}});
}

bool TeamMainState::OnEnter() {
  // The direct way skips the hub and goes straight to the tutors' list. The two options set here
  // are not for that list: they wait in the state until the player goes back to
  // HeroOrTutorSelectView, whose Reset picks them up. Mode 0 keeps its heroes' button visible.
  if (stateOptions.Get<std::string>(DIRECT_VIEW) == DIRECT_VIEW_TUTOR_VIEW) {
    stateOptions.Set("DIRECT_TITLE", "売却");
    stateOptions.Set(HeroOrTutorSelectView::SELECT_MODE, 0);
    OpenTutors(TutorLayout::UpGrade, "HeroOrTutorSelectView");
  } else {
    Views()->SwitchView("TeamMainView");
    // Called after the switch, so that a screen opened by the action replaces the hub and not the
    // other way round.
    stateOptions.Get<engine::Action<>>(OPENS)();
  }
  if (Ref<FooterView> footer = FooterView::Get()) footer->SelectTap(FooterView::Tap::Hero);
  return false;
}

bool TutorMainState::OnEnter() {
  // Despite its name, IS_TRADE opens the plain list, the same as BTN_VIEW does. The Sale layout is
  // reached through BTN_TRADE.
  if (stateOptions.Get<bool>("IS_TRADE"))
    OpenTutors(TutorLayout::UpGrade, "TutorMainView");
  else
    Views()->SwitchView("TutorMainView");
  return false;
}

// ---- Both hubs

void HubView::_Build(const char* layout, const char* folder, const std::string& title) {
  ScreenParts::UseMenuFrame(*this);
  titleBarOptions = {.title = title, .showBackButton = false};
  _layout = ScreenLayout(layout);
  _layout.Build(Object(), {folder});
  // The label's name is derived from the folder: "HERO" gives "HERO_TITLE_TXT". A new layout has
  // to follow this pattern.
  _layout.Label(folder + std::string("_TITLE_TXT"))->SetText(title);
  for (const auto& area : _layout.Layer(folder)->GetComponentsBelow<engine::TouchArea>())
    area->SetShape(engine::TouchArea::Shape::Box);
}

void HubView::_AddGuide(HelperView::HelperType outfit) {
  _helperView = Views()->CreateView("HelperView", {}, true).As<HelperView>();
  _helperView->SetActive(true);
  AddView(_helperView);
  auto sounds = SoundManager::GetInstance();
  // One of the two greetings is picked at random, and the returned line chooses the dialog text,
  // so that voice and text agree.
  VoiceOver line = sounds->PlayRandomVO(VoiceOver::VO_Inventory_6, VoiceOver::VO_Inventory_7, 0.5f, true);
  _helperView->SetUp(outfit, sounds->GetVODialog(line));
}

void HubView::Cleanup() {
  // The field is emptied as the guide is handed over, so the hub keeps no reference to a removed
  // view.
  Views()->RemoveView(std::exchange(_helperView, {}));
}

// ---- The heroes tab

void TeamMainView::Init() {
  _Build("UI_F01", "HERO", "キャラクター");
}

void TeamMainView::Reset(const CV::ViewOptions&) {
  _AddGuide(HelperView::HERO);
  // Without a remembered value the next _FollowCharaTop counts as the first, which is what brings
  // in the new guide.
  _isCovered.reset();
}

// On the way out the character top goes first. What it has covered doesn't come up for that moment.
void TeamMainView::OnLateUpdate() {
  if (IsReady() && CV::IsStateSettled()) _FollowCharaTop();
}

// Runs on entering and again from OnLateUpdate, but acts only on a change. An empty _isCovered
// equals neither true nor false, so the first call after Reset goes through. If the sequence is
// empty, true, true, false, the first call hides the covered parts, the second returns early and
// the third shows all parts again.
void TeamMainView::_FollowCharaTop() {
  bool isCovered = CharaTopView::IsOpen();
  bool isFirst = !_isCovered.has_value();
  if (std::exchange(_isCovered, isCovered) == isCovered) return;
  for (SceneObject* part : _layout.Layer("HERO")->Children())
    part->SetActive(!isCovered || part->Name() == "BTNR_REINFORCE" || part->Name().starts_with("TITLE_"));
  // The guide is handled once per Reset, not whenever the character top closes. During a tutorial
  // it is hidden instead of greeting.
  if (!isFirst) return;
  bool greets = !TutorialController::GetInstance()->IsAnyRunning();
  _helperView->SetActive(greets);
  if (greets) _helperView->TransitionIn(individualTranDuration);
}

void TeamMainView::OnClickButton(Ref<SceneObject> button) {
  const std::string& name = button->Name();
  if (name == "BTNR_TEAM") {
    UserTeamLogic::GetInstance()->RefreshTeamData();
    CV::GameStateController::GetInstance()->RunState(State::EditMixTeamState);
  } else if (name == "BTNR_LIST") {
    OpenHeroes(InventoryLayout::AllView, "一覧", "TeamMainView");
  } else if (name == "BTNR_SELL") {
    OpenTutors(TutorLayout::BatchSale, "TeamMainView");
  } else if (name == "BTNR_REINFORCE") {
    // This button stays visible while the character top is open, so the top has to be closed
    // before the view changes.
    CharaTopView::Close();
    Views()->SwitchView("ReinforceMenuView", viewOptions());
  }
}

// ---- The tutors' hub

void TutorMainView::Init() {
  _Build("UI_G01", "TUTOR", Locale::Get("UI_Z_03"));
  auto board = _layout.Layer("TUTOR_BG");
  // The title goes onto the board that the menu takes, so that it moves along with it.
  for (const char* part : {"TUTOR_TITLE_BG", "TUTOR_TITLE_TXT"}) _layout.Move(part, board);
  _menu.Take(board, {_layout.Layer("TUTOR_BTN_TEAM"), _layout.Layer("TUTOR_BTN_VIEW"),
                     _layout.Layer("TUTOR_BTN_TRADE")});
}

void TutorMainView::Reset(const CV::ViewOptions&) {
  _AddGuide(HelperView::TUTOR);
}

Routine TutorMainView::OnTransitionIn() {
  _helperView->TransitionIn(individualTranDuration);
  // Started without waiting, so the menu comes in alongside the base transition. On the way out
  // the menu is awaited, and the base transition starts only when it has gone.
  StartRoutine(_menu.In(transitionDuration));
  co_await BaseView::OnTransitionIn();
}

Routine TutorMainView::OnTransitionOut() {
  _helperView->TransitionOut(individualTranDuration);
  co_await _menu.Out();
  co_await BaseView::OnTransitionOut();
}

void TutorMainView::OnClickButton(Ref<SceneObject> button) {
  const std::string& name = button->Name();
  if (name == "BTN_TEAM")
    CV::GameStateController::GetInstance()->RunState(State::EditTutorTeamState);
  else if (name == "BTN_VIEW")
    OpenTutors(TutorLayout::UpGrade, "TutorMainView");
  else if (name == "BTN_TRADE")
    OpenTutors(TutorLayout::Sale, "TutorMainView");
}

// ---- Heroes or tutors

void HeroOrTutorSelectView::Init() {
  _Build("強化", {"ホムンクルス", "住人", "Tutorスキル強化", "Tutor限界突破"});
  // Of the four buttons only indices 0 and 1, heroes and tutors, are offered.
  for (size_t unused : {2, 3}) _btnList[unused]->SetActive(false);
}

// What the state hands over is used once. Title and mode stay until others are given.
void HeroOrTutorSelectView::Reset(const CV::ViewOptions& options) {
  // Works on a copy, in which the state's values override the caller's. After the direct way from
  // TeamMainState, the first Reset takes its title and mode 0 and empties both entries; a later
  // Reset without options falls back on the title and mode kept in this view.
  CV::ViewOptions given = options;
  if (const auto& state = CV::GameStateController::GetInstance()->currentState())
    for (auto [from, to] : {std::pair("DIRECT_TITLE", "Title"), {SELECT_MODE, SELECT_MODE}}) {
      if (!state->stateOptions[from]) continue;
      given.Set(to, state->stateOptions[from]);
      state->stateOptions.Set(from, {});
    }
  _SetTitle(given.Get<std::string>("Title", titleBarOptions.title));
  is_sell = given.Get(SELECT_MODE, is_sell);
  // Any mode other than 0 hides the heroes' button, while only mode 1 makes the tutors' button
  // open the Sale layout.
  _btnList[0]->SetActive(is_sell == 0);
}

void HeroOrTutorSelectView::OnClickButton(Ref<SceneObject> button) {
  if (button->Name() == "BTNR_REINFORCE")
    OpenHeroes(InventoryLayout::ViewOnly, Locale::Get("UI_F09_07"), "HeroOrTutorSelectView");
  else if (button->Name() == "BTNR_TEAM")
    OpenTutors(is_sell == 1 ? TutorLayout::Sale : TutorLayout::UpGrade, "HeroOrTutorSelectView");
}

// Back goes to the heroes' hub by name; a "BackView" option has no effect here.
bool HeroOrTutorSelectView::OnBackButtonEvent() {
  Views()->SwitchView("TeamMainView");
  return true;
}
