/*
 * Plays through the making and finding of a room with timed routines and a random draw, without
 * asking any server. Both routines move the screen from one `SearchRoomState` to the next, and
 * that state alone decides the message and whether the buttons work. Whichever way a room is
 * "reached", `ToWaitingRoomView` ends it with a dialog. The second half keeps a player's data and
 * his row, whose labels and icons follow from its `joinState`.
 */
#include "multiplayer/screens/RandomMatchLobby.h"

#include "app/view/ViewController.h"
#include "engine/math/Random.h"
#include "foundation/text/Locale.h"
#include "ui/DialogController.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIcon.h"

using Common::Locale;
using engine::Ref;
using engine::SceneObject;
using Lobby = BattlePreparationRandomMatchLobbyView;
using Unit = BattlePreparationPlayerUnit;

DESCRIBE(BattlePreparationRandomMatchLobbyView, BaseView)
DESCRIBE(BattlePreparationPlayerUnit, engine::Component, {"cardicon", &Unit::cardicon},
         {"cardlv", &Unit::cardlv}, {"userName", &Unit::userName}, {"ready", &Unit::ready},
         {"joinIcon", &Unit::joinIcon}, {"noJoinLBL", &Unit::noJoinLBL}, {"joinLBL", &Unit::joinLBL},
         {"playerRoomId", &Unit::playerRoomId})

// ---- The screen

void Lobby::Init() {
  footerComponent = bannerComponent = titleBarComponent = CV::ViewComponentState::Hide;
  backgroundType = Background::DARK;
  _layout = ScreenLayout("UI_7_3_1");
  _layout.Build(Object());
  const Ref<SceneObject> fixed = SceneObject::Create("StaticGo", Object());
  _layout.Move("BTN_BACK", fixed, "BTN_MainBack");
  _layout.Move("TXT_TITLE", fixed, "LBL_Title");
  _layout.Move("PANEL_BACKGROUD", fixed, "PANEL_BACKGROUD");
  _layout.Move("731_TXT_ROOM_LIST", Object(), "LBL_ROOM_LIST");
  _layout.Move("731_TXT_MESSAGE", Object(), "LBL_MESSAGE");
  _layout.Move("731_PANEL_MESSAGE_FRAME", Object(), "PANEL_FrameMessage");
  _layout.Move("731_PANEL_ROOM_LIST_FRAME", Object(), "PANEL_FrameList");

  // The layout has only one button here. The second is a copy, mirrored at the middle: with the
  // first at x = 150 it lies at x = -150. It needs its own name, since `OnClickButton` tells
  // buttons apart by that.
  const Ref<SceneObject> refresh = _layout.Move("731_BTN_RESEARCH", Object(), "BTN_731_Refresh");
  const Ref<SceneObject> create = refresh->Copy(Object());
  create->SetName("BTN_731_CreateRoom");
  const engine::Vector3 place = refresh->LocalPosition();
  create->SetLocalPosition({-place.x, place.y, place.z});
  create->GetComponentBelow<engine::Label>(true)->SetText(Locale::Get("UI_7_0_0_15"));
  _refreshBTN = refresh->GetComponent<engine::Button>();
  _createBTN = create->GetComponent<engine::Button>();
}

void Lobby::Reset(const CV::ViewOptions&) {
  Object()->SetLocalScale({1, 1, 1});
}

void Lobby::OnFocusIn() {
  BaseView::OnFocusIn();
  SetMessageWithState(SearchRoomState::NoAction);
}

void Lobby::OnClickButton(Ref<SceneObject> button) {
  if (button->Name() == "BTN_MainBack") OnBackButtonEvent();
  if (button->Name() == "BTN_731_CreateRoom") _testingSequence = StartRoutine(_CreateRoom());
  if (button->Name() == "BTN_731_Refresh") _testingSequence = StartRoutine(_SearchRoom());
}

bool Lobby::OnBackButtonEvent() {
  // A routine left running would later open its dialog over another screen.
  if (_testingSequence) _testingSequence->Stop();
  CV::ViewController::GetInstance()->PopView(this);
  return true;
}

void Lobby::SetMessageWithState(SearchRoomState state) {
  // Indexed by `SearchRoomState`, so the entries must keep the order of the enum. `Count` has no
  // entry and must not be passed.
  static constexpr const char* messages[] = {"", "UI_7_0_0_17", "UI_7_0_0_18", "UI_7_0_0_20", "UI_7_0_0_19"};
  _layout.Label("731_TXT_MESSAGE")->SetText(Locale::Get(messages[static_cast<size_t>(state)]));
  // While a routine is under way both buttons are off, so a press cannot start a second one beside
  // it.
  const bool isIdle = state == SearchRoomState::NoAction || state == SearchRoomState::NoResult;
  _createBTN->SetEnabled(isIdle);
  _refreshBTN->SetEnabled(isIdle);
}

engine::Routine Lobby::_CreateRoom() {
  SetMessageWithState(SearchRoomState::Creating);
  co_await engine::Seconds(2);
  ToWaitingRoomView();
}

engine::Routine Lobby::_SearchRoom() {
  SetMessageWithState(SearchRoomState::Searching);
  co_await engine::Seconds(1.1);
  // Up to seven rounds of a second each; a draw of 0 counts as a find. The earliest end is 1.1 + 1
  // = 2.1 s, with the entering message shown for the last second. With no find the search gives up
  // after 1.1 + 7 = 8.1 s, and the buttons come back.
  for (int step = 0; step < 7; ++step) {
    const bool isFound = engine::Random::Range(0, 10) == 0;
    if (isFound) SetMessageWithState(SearchRoomState::Entering);
    co_await engine::Seconds(1);
    if (isFound) co_return ToWaitingRoomView();
  }
  SetMessageWithState(SearchRoomState::NoResult);
}

// No stranger ever waits there. The player is told where to meet friends.
void Lobby::ToWaitingRoomView() {
  // Back to idle first, so that the buttons work again once the dialog is closed.
  SetMessageWithState(SearchRoomState::NoAction);
  DialogController::Show("UI_7_0_0_04", "RANDOM_MATCH_NOBODY");
}

// ---- Its players

void BattleLobbyUserData::JoinRoom(std::string playerName, std::string uid_, std::string pid_, bool isLocal_,
                                   const std::shared_ptr<Card>&) {
  username = std::move(playerName);
  uid = std::move(uid_);
  pid = std::move(pid_);
  // Both flags go up together, and `LeaveRoom` takes both down; `isReady` is left as it was.
  hasEnter = isJoined = true;
  isLocal = isLocal_;
}

// Whoever joins starts as not ready, even if the row was set to ready before.
void Unit::JoinRoom(const std::string& playerName, std::string uid_, std::string pid_, bool isLocal_,
                    const std::shared_ptr<Card>& card) {
  uid = std::move(uid_);
  pid = std::move(pid_);
  isLocal = isLocal_;
  _Show(playerName, card);
  _SetState(joinState::JoinNotReady);
}

// Clears what is seen and the state, but keeps `uid`, `pid` and `isLocal` until the next join.
void Unit::LeaveRoom() {
  _Show("", nullptr);
  _SetState(joinState::NotJoin);
}

void Unit::PressReady() {
  if (isJoined()) SetReady(!isReady());
}

// Does not ask whether the row is taken: either value makes an empty row count as joined.
// `PressReady` checks that beforehand.
void Unit::SetReady(bool isReady) {
  _SetState(isReady ? joinState::Ready : joinState::JoinNotReady);
}

// Without a card, icon and level are hidden and keep their old content.
void Unit::_Show(const std::string& name, const std::shared_ptr<Card>& card) {
  userName->SetText(name);
  cardicon->Object()->SetActive(card != nullptr);
  cardlv->Object()->SetActive(card != nullptr);
  if (!card) return;
  cardicon->Setup(card);
  cardlv->SetText("LV.MAX");
}

void Unit::_SetState(joinState newState) {
  // Must be set first, because `isReady` and `isJoined` below read it.
  state = newState;
  ready->SetText(Locale::Get(isReady() ? "UI_7_0_0_11" : "UI_7_0_0_12"));
  joinIcon->SetSprite(isJoined() ? "721_PLAYER_LIST_PANEL_UNIT_IMG_JOIN_ICON"
                                 : "721_PLAYER_LIST_PANEL_UNIT_IMG_NO_JOIN_ICON");
  joinLBL->Object()->SetActive(isJoined());
  noJoinLBL->Object()->SetActive(!isJoined());
}
