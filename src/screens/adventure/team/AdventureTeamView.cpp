/*
 * Shows the player's team before a battle and starts what the current flow asks for. Each flow
 * maps through Ways to a kind of start and a view to go back to. Reset takes the flow from the
 * options, _FollowZone adapts it to the zone of the running state, _Decide acts on it when the
 * button is pressed, and OnBackButtonEvent uses it to find the way back. The flow is kept in
 * static globals because the screen is left for the team editor and then reset without options.
 * UserTeamLogic is told on entering and on leaving, so Reset and OnLeave belong together.
 */
#include "screens/adventure/team/AdventureTeamView.h"

#include "app/GameControl.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewLogic.h"
#include "battle/entry/GameEnterLogic.h"
#include "data/stages/EventBonus.h"
#include "data/stages/FloorInfo.h"
#include "data/stages/ZoneInfo.h"
#include "foundation/text/Locale.h"
#include "frontend2/header/HeaderManager.h"
#include "screens/adventure/AdventureState.h"
#include "screens/adventure/StageEntry.h"
#include "screens/adventure/team/RoomEntry.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserTeamLogic.h"
#include "ui/DialogController.h"
#include "ui/ShortcutExtensions.h"

using CV::ViewController;
using Game::ZoneType;
using Flow = AdventureTeamView::Flow;
using State = IGameState::State;

DESCRIBE(AdventureTeamView, MixTeamView)

namespace {

// MainLine is apart from Solo because such a floor may tell a story instead of, or before, a
// battle.
enum class Start { Solo, MainLine, CreateRoom, AskForCode, JoinRoom };
struct Way {
  Start start;
  const char* backView;
};
// In the order of the flows.
constexpr Way Ways[] = {
    {Start::Solo, "AdventureExploreView"},   {Start::CreateRoom, "AdventureExploreView"},
    {Start::AskForCode, "AdventureMapView"}, {Start::JoinRoom, "AdventureMapView"},
    {Start::MainLine, "MainLineStageView"},  //
    {Start::Solo, "AdventureCorridorView"},  {Start::CreateRoom, "AdventureCorridorView"},
    {Start::Solo, "DailyStageView"},         {Start::CreateRoom, "DailyStageView"},
    {Start::Solo, "AdventureMapView"},       {Start::CreateRoom, "AdventureMapView"},
    {Start::Solo, "AdventureMapView"},       {Start::CreateRoom, "AdventureMapView"},
};
// Catches a flow added without a row, but not rows in the wrong order: WayOf uses the flow's
// number as the index.
static_assert(std::size(Ways) == static_cast<size_t>(Flow::SearchMP) + 1);

const Way& WayOf(Flow flow) {
  return Ways[static_cast<size_t>(flow)];
}

// What comes after the team.
const char* TextOf(Start start) {
  return start == Start::CreateRoom   ? "TEAM_CREATE_ROOM"
         : start == Start::AskForCode ? "TEAM_ASK_FOR_CODE"
         : start == Start::JoinRoom   ? "UI_D09_01"
                                      : "ADVENTURE_SET_OUT";
}

ZoneType ZoneOfState() {
  const auto& state = CV::GameStateController::GetInstance()->currentState();
  // Before any state runs, this is the default value of the type.
  return state ? state->stateOptions.Get<ZoneType>("ZONE_TYPE") : ZoneType();
}

void ReturnToStageSelection() {
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
  AdventureState::RunMainLine(GameEnterLogic::GetInstance()->currentWorldId());
}

}  // namespace

void AdventureTeamView::Init() {
  _isShowHelper = true;
  MixTeamView::Init();
  _SetTitle(Common::Locale::Get("UI_F02_5"));
}

void AdventureTeamView::SetBackGround() {
  MixTeamView::SetBackGround();
  // Comes after the base call, so that the base can't overwrite it.
  footerOptions.showButton = false;
}

// Without options it returns from a team edit, and keeps its flow.
void AdventureTeamView::Reset(const CV::ViewOptions& options) {
  // _openedWith keeps the flow as it was asked for, while _FollowZone may change _currentFlow.
  // Opened with Single in an event zone, they end as Single and Daily, and _IsFromEvent relies on
  // that difference.
  if (options.IsKeyExist("Flow")) *_openedWith = *_currentFlow = options.Get<Flow>("Flow");
  // Without the option the earlier code stays, so a room can still be joined after a team edit.
  _currentPassword = options.Get("Password", _currentPassword);
  once = false;
  UserTeamLogic::GetInstance()->EnterEditTeam(this);
  _ResetPages("AdventureTeamView");
  LocalPlayer::Profile().ChangeTeam(_currentPageIndex);
  // Has to come before the next two steps, as both read the flow that it may change.
  _FollowZone(options);
  _isMultiplay = *_currentFlow != Flow::Single;
  CV::ShortcutExtensions::SetLocalizedText(_layout.Label("PARTY_BTN_DECISION"),
                                           TextOf(WayOf(*_currentFlow).start));

  // A back action takes the place of `OnBackButtonEvent`, so it drops the support card, too.
  if (engine::Action<> goBack = *ViewLogic::BackButtonAction) {
    *ViewLogic::BackButtonAction = [goBack] {
      // goBack is a copy of the earlier action; reading the global here instead would make this
      // action call itself. The action that _FollowZone may have set just before is wrapped as
      // well.
      UserTeamLogic::GetInstance()->RemoveHelperCard(true);
      goBack();
    };
  }
}

void AdventureTeamView::OnLeave() {
  UserTeamLogic::GetInstance()->LeaveEditTeam(this);
}

void AdventureTeamView::_FollowZone(const CV::ViewOptions& options) {
  const ZoneType zone = ZoneOfState();
  // The option wins over the zone. A daily zone doesn't count as an event here, though both get
  // the flow Daily below.
  _isEvent =
      options.Get("isEvent", zone == ZoneType::Event || zone == ZoneType::Boss || zone == ZoneType::Hell);

  Start start = WayOf(*_currentFlow).start;
  // Flows that create or join a room keep what they were opened with, whatever the zone.
  if (start != Start::Solo && start != Start::MainLine) return;
  if (zone == ZoneType::Event || zone == ZoneType::Daily) *_currentFlow = Flow::Daily;
  if (zone == ZoneType::MainLine) {
    *_currentFlow = Flow::MainLine;
    // An action set by someone else goes first; this one just fills the gap.
    if (!*ViewLogic::BackButtonAction) *ViewLogic::BackButtonAction = &ReturnToStageSelection;
  }
}

bool AdventureTeamView::_GetsEventBonus() const {
  const auto& state = CV::GameStateController::GetInstance()->currentState();
  const auto zone = ZoneOfEventBonus();
  // The bonus holds for a single zone, so its id must match that of the running state; without an
  // id there, 0 is compared.
  return state && zone && zone->id == state->stateOptions.Get("ZONE_ID", 0);
}

void AdventureTeamView::_ChangeTeam(int32_t index) {
  MixTeamView::_ChangeTeam(index);
  LocalPlayer::Profile().ChangeTeam(index);
}

// The editor opens at the team that is shown. The support card stays for the way back.
void AdventureTeamView::ChangeMember(int32_t, const std::string&) {
  StateOptions options{{AdventureState::INTERRUPT_EDIT_TAG, true}};
  // The key is set just when there is a bonus, so it is absent otherwise instead of false.
  if (_GetsEventBonus()) options.Set("EventBonus", true);
  CV::GameStateController::GetInstance()->RunState(State::EditMixTeamState, options);
}

bool AdventureTeamView::OnBackButtonEvent() {
  UserTeamLogic::GetInstance()->RemoveHelperCard(true);
  State caller = viewOptions().callerState();
  // This flow goes back to the main state of the adventure instead of the one it was called from.
  if (*_currentFlow == Flow::MPJoinRoomExternal && caller == State::AdventureState)
    caller = State::AdventureMainState;
  if (caller != State::Any)
    CV::GameStateController::GetInstance()->RunState(caller);
  else
    ViewController::GetInstance()->SwitchView(WayOf(_IsFromEvent() ? Flow::Single : *_currentFlow).backView);
  return true;
}

// Its floors are played as daily ones are, but lie in a list of their own.
bool AdventureTeamView::_IsFromEvent() {
  return ZoneOfState() == ZoneType::Event && *_openedWith == Flow::Single;
}

// ---- Setting out

void AdventureTeamView::OnClickButton(engine::Ref<engine::SceneObject> button) {
  if (button->Name() == "BTN_DECISION")
    _Decide();
  else
    MixTeamView::OnClickButton(button);
}

void AdventureTeamView::_Decide() {
  Start start = WayOf(*_currentFlow).start;
  // Both ways of joining come before the check of the cost, so CanEnterGameplay isn't asked for
  // them here.
  if (start == Start::AskForCode) return _JoinMultiRoom();
  if (start == Start::JoinRoom) return _EnterRoom();
  // Stops a second press after a main-line floor has been started; Reset clears it for the next
  // visit.
  if (once || !_CanPayFloor()) return;
  *ViewLogic::BackButtonAction = nullptr;  // from here on, the server's answer leads the way
  if (start == Start::Solo) return _StartSoloGame();
  if (start == Start::CreateRoom) return _CreateRoom();

  // Just MainLine gets this far, as the other four starts have returned above.
  once = true;
  HeaderManager::Instance()->HideHeader();
  if (GameEnterLogic::GetInstance()->GetCurrentFloorInfo()->scenarioType() == FloorInfo::ScenarioType::BATTLE)
    _StartMainLineGame();
  else
    _StartDramaScenario();
}

bool AdventureTeamView::_CanPayFloor() {
  constexpr int32_t NoStamina = -1;
  std::shared_ptr<Common::Message> lack;
  if (GameEnterLogic::GetInstance()->CanEnterGameplay(&lack)) return true;
  // A refusal without a message is passed on silently: the button simply does nothing.
  if (!lack) return false;
  if (lack->code == NoStamina)
    GameControl::GetInstance()->DoNotEnoughStaminaAndPurchaseFlow();
  else
    DialogController::Show("LABEL_TITLE_ERR", lack->message);
  // Given back last, since the branches above still read its code and text.
  Common::Message::Return(lack);
  return false;
}

void AdventureTeamView::_StartSoloGame() {
  // The team view is replaced before the game is entered, and the same holds for the main line
  // below.
  ViewController::GetInstance()->SwitchView("EmptyView");
  GameEnterLogic::GetInstance()->EnterGameplay();
}

void AdventureTeamView::_StartMainLineGame() {
  ViewController::GetInstance()->SwitchView("EmptyView");
  GameEnterLogic::GetInstance()->EnterMainLineGameplay();
}

void AdventureTeamView::_StartDramaScenario() {
  std::shared_ptr<FloorInfo> floor = GameEnterLogic::GetInstance()->GetCurrentFloorInfo();
  // The lambda holds the floor itself, so the one recorded after the story is the one the story
  // belonged to, even if the current floor has changed meanwhile. The battle starts after that.
  StageEntry::TellStory(floor->ScenarioID(), [floor] {
    GameEnterLogic::GetInstance()->SetLastScenarioFloorInfo(floor);
    _StartMainLineGame();
  });
}

void AdventureTeamView::_CreateRoom() {
  RoomEntry::Create(_isEvent, {this, [this] { OnBackButtonEvent(); }});
}

void AdventureTeamView::_JoinMultiRoom() const {
  // Pushed on top instead of switched to, so this screen is still there when the code dialog
  // closes.
  ViewController::GetInstance()->PushView(
      "AdventureRoomEnterView", {{"IS_EVENT", _isEvent}, {"errorCatch", RoomEntry::ErrorType::NoError}});
}

void AdventureTeamView::_EnterRoom() {
  // If the room can't be joined, the player is taken back as by the back button.
  RoomEntry::Join(_currentPassword, {this, [this] { OnBackButtonEvent(); }});
}
