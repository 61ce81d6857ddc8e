/*
 * Runs the screen on which players wait before a battle they play together. `Reset` takes the
 * local player from the room and starts listening to it; after that, reports from the room lead to
 * a refresh of the rows, to a lock while the battle starts, or to a dialog that ends in another
 * state. Two flags steer this: `_canUseBackButton` is true while nobody has started the battle,
 * and `_isOver` lets only the first reason for leaving through. The room is looked up afresh
 * through `Room()` and may be null at any time, so its users check it first.
 */
#include "multiplayer/screens/AdventureMultiRoomView.h"

#include <cmath>
#include <sstream>

#include "app/state/GameStateController.h"
#include "battle/entry/GameEnterLogic.h"
#include "data/player/UserTeam.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Time.h"
#include "foundation/text/Locale.h"
#include "guild/GuildLogic.h"
#include "guild/chat/GuildChatController.h"
#include "multiplayer/battle/MPCore.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/lobby/MPRoom.h"
#include "multiplayer/screens/RoomTeamItem.h"
#include "ui/DialogController.h"
#include "ui/SharedComponents.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconManager.h"

using engine::Ease;
using engine::Ref;
using engine::SceneObject;
using Game::MultiplayInviteType;
using MPGame::MPLobbyLogic;
using MPGame::PlayerStatus;
using Animate = CV::TransitionShortcutExtensions;
using Dress = CV::ShortcutExtensions;
using State = IGameState::State;
using Type = DialogButton::ButtonType;

DESCRIBE(AdventureMultiRoomView, BaseView)

namespace {

// Both are in seconds: the pause between two invitations to the guild, and how long a dot stays
// lit.
constexpr double GuildInviteCD = 60, DotSeconds = 0.3;
constexpr float Slide = 100, SlideSeconds = 0.25f, FadeSeconds = 0.15f;

struct Messenger {
  const char *text, *icon;
  MultiplayInviteType type;
};
constexpr Messenger Messengers[] = {
    {"MP_SHARE_LINK_LINE", "LINE_ICON", MultiplayInviteType::Line},
    {"MP_SHARE_LINK_WHATSAPP", "WHATSAPP_ICON", MultiplayInviteType::Whatsapp},
    {"MP_SHARE_LINK_OTHER", "FBMSG_ICON", MultiplayInviteType::Other}};

MPGame::RoomPtr Room() {
  return MPLobbyLogic::GetInstance()->currentRoom();
}

GameEnterLogic& Entry() {
  return *GameEnterLogic::GetInstance();
}

// Puts the icon left of the button's middle, by three eighths of its width: for a width of 400
// that is 400 * -3 / 8 = -150. It shares the label's depth. The button's object and label must
// exist by then.
void AddIcon(const DialogButton& button, const char* sprite) {
  const int width = button.button()->Object()->GetComponent<engine::SpriteWidget>()->Width();
  Dress::CreateSprite(button.button()->Object(), engine::Resources::Load<engine::Atlas>("UI/UIDialog"),
                      sprite, {static_cast<float>(width * -3 / 8), 0, 0})
      ->SetDepth(button.label()->Depth());
}

}  // namespace

// ---- Building

void AdventureMultiRoomView::Init() {
  headerComponent = titleBarComponent = CV::ViewComponentState::Top;
  footerComponent = bannerComponent = CV::ViewComponentState::Hide;
  titleBarOptions.title = Common::Locale::Get("UI_D04_20");
  backgroundType = Background::BG01;

  _layout = ScreenLayout("UI_D04");
  _layout.Build(Object(), {"MID", "FADEIN", "MID_STAGE", "MID_TEAM_MEMBER", "MID_TEAM_MEMBER_LOADING",
                           "FADEIN_EVENT_BONUS"});
  for (const char* group : {"MID", "FADEIN"}) _layout.Layer(group)->AddComponent<engine::Widget>();
  const auto dialogAtlas = engine::Resources::Load<engine::Atlas>("UI/UIDialog");
  Dress::SetDialogAtlas(_layout["MID_BG"]->uiSprite, dialogAtlas, "SLICEDSPRITESCALEAREA");
  Dress::SetDialogAtlas(_layout["MID_TEAM_MEMBER_FRAME"]->uiSprite, dialogAtlas, "LIST_UNIT_FRAME");
  Dress::AddOutline(_layout.Label("MID_TXT_TITLE"), Dress::ToColor("295389"));
  Dress::AddOutline(_layout.Label("FADEIN_EVENT_BONUS_TXT_BONUS"), Dress::ToColor("663300"));
  _layout.Label("MID_STAGE_TXT")->SetMarks(false);

  auto makeButton = [this](const char* place, const char* name, const char* text) {
    return CV::SharedComponents::ShareGameObject(_layout.Layer("MID"), _layout.Rect(place), name,
                                                 Type::BottomLongOK, text, true)
        ->GetComponent<engine::Button>();
  };
  _startBtn = makeButton("MID_REF_BTN_RIGHT", "BTN_START", "UI_D04_1");
  _inviteBtn = makeButton("MID_REF_BTN_LEFT", "BTN_INVITE", "UI_D04_9");
  _BuildRows();
}

// The first row is the one from the layout; the others are copies of it. It is built before the
// loop, so that the copies take over a finished row, and each row then learns its own index.
void AdventureMultiRoomView::_BuildRows() {
  const Ref<SceneObject> team = SceneObject::Create("TEAM", _layout.Layer("MID"));
  const Ref<SceneObject> first = _layout.Move("MID_TEAM_MEMBER", team);
  first->AddComponent<RoomTeamItem>()->Build(_layout);
  // The distance between two rows comes from two reference places of the layout. If they lie at y
  // = 40 and y = -80, the step is 120, and the rows sit 0, 120, 240 and so on below the first.
  const float step = _layout.Place("MID_TEAM_REF_MEMBER_2").y - _layout.Place("MID_TEAM_REF_MEMBER_3").y;
  for (int i = 0; i < MPGame::Const::MAXTEAMSIZE; ++i) {
    const Ref<SceneObject> row = i == 0 ? first : first->Copy(team);
    // For `i` = 0 this leaves the first row where it is, so its position stays a sound base for
    // the rows after it.
    row->SetLocalPosition(first->LocalPosition() - engine::Vector3{0, step * static_cast<float>(i), 0});
    _memberList.emplace_back(row->GetComponent<RoomTeamItem>())->Initialize(i);
  }
}

// ---- Coming and going

void AdventureMultiRoomView::Reset(const CV::ViewOptions& options) {
  _isOver = false;
  _canUseBackButton = true;
  // As if the last invitation were a whole pause ago, so the first one after opening the screen
  // never has to wait, even with the clock at 0.
  _guildInviteTime = -GuildInviteCD;
  // What the caller passes counts before what the room says. The fallback is worked out in either
  // case, hence the check for a missing room.
  _isEvent = options.Get("IS_EVENT", Room() && Room()->isEventZone());
  _localPlayer = Room() ? Room()->GetLocalPlayer() : nullptr;
  _layout.Label("MID_TXT_TITLE")->SetText(Common::Locale::Get("UI_D04_10", "@NUM", Entry().roomPassword()));
  // Listening begins before the first refresh, and `Cleanup` ends it.
  MPLobbyLogic::GetInstance()->AddViewRoomObserver(this);
  _Refresh();
  if (!_dots) _dots = engine::Routine::Start(Object(), _ChangeIconColour());
}

// Catches up on what may have happened while the screen was coming in: the room may be gone, or
// its master. Otherwise the local player is reported ready here, once the screen stands, and only
// if he was not ready yet.
void AdventureMultiRoomView::OnEnterDidFinish() {
  if (!Room())
    OnLocalConfirmDisconnect(nullptr, MPGame::ErrorCode::Disconnected);  // before this screen listened
  else if (_localPlayer && _localPlayer->playerStatusDetails() == PlayerStatus::NotReady)
    _localPlayer->SetIsReady();
  // A room outlasts a master who has dropped out, so he may have gone before this player came.
  if (const RoomPtr room = Room(); room && !room->GetMasterPlayer())
    MPLobbyLogic::GetInstance()->QueueUpRoomEvent(room, MPGame::RoomEvent::OnPlayerLeftRoom,
                                                  room->GetPlayerByPid(room->masterPid()));
  BaseView::OnEnterDidFinish();
}

// While `_canUseBackButton` is true no battle has been started, so a master who leaves has to tell
// the guild chat that his room is off. After a start `_StartMultiplayGame` has done so already.
// The rows give their icons back before the list of them is emptied.
void AdventureMultiRoomView::OnLeave() {
  if (Room() && _canUseBackButton && _IsMaster())  // by a door that closes the screen before the room
    GuildChatController::GetInstance()->SendBattleNotAvailable();
  Cleanup();
  if (_dots) _dots->Stop();
  for (const Ref<RoomTeamItem>& row : _memberList) row->ReturnIcon();
  _cardIconList.clear();
}

void AdventureMultiRoomView::Cleanup() {
  MPLobbyLogic::GetInstance()->RemoveViewRoomObserver(this);
}

engine::Routine AdventureMultiRoomView::OnTransitionIn() {
  co_await BaseView::OnTransitionIn();
  const Ref<SceneObject> mid = _layout.Layer("MID");
  Animate::Move(mid, {Slide, 0, 0}, {}, SlideSeconds);
  Animate::Fade(mid, 0, 1, SlideSeconds)->SetEase(Ease::InCubic);
  Animate::Fade(_layout.Layer("FADEIN"), 0, 1, FadeSeconds, SlideSeconds);
}

engine::Routine AdventureMultiRoomView::OnTransitionOut() {
  const Ref<SceneObject> mid = _layout.Layer("MID");
  Animate::MoveTo(mid, {Slide, 0, 0}, SlideSeconds);
  Animate::Fade(mid, 1, 0, SlideSeconds)->SetEase(Ease::OutCubic);
  Animate::Fade(_layout.Layer("FADEIN"), 1, 0, FadeSeconds);
  // Longer than the slide (0.25) and the fade (0.15), so both have run out before the base class
  // goes on with the transition.
  co_await engine::Seconds(0.3);
  co_await BaseView::OnTransitionOut();
}

// While a battle is starting the press is swallowed, but only as long as there is a room; without
// one the player could not get away otherwise. `_isOver` is set before the change of state, so
// that a report which arrives on the way out opens no dialog. The player returns to the zone he
// came from.
bool AdventureMultiRoomView::OnBackButtonEvent() {
  if (!_canUseBackButton && Room()) return true;
  _isOver = true;
  CV::GameStateController::GetInstance()->RunState(State::AdventureMainState,
                                                   {{"ZONE_ID", Entry().currentZoneId()}});
  return true;
}

void AdventureMultiRoomView::_GoHome() {
  _isOver = true;
  CV::GameStateController::GetInstance()->RunState(State::MyPageMainState);
}

// ---- What it shows

bool AdventureMultiRoomView::_IsMaster() const {
  // Asks the player that `Reset` kept and not the current room, so it can still be used when the
  // room has gone. Without a local player nobody here is master.
  return _localPlayer && _localPlayer->isMaster();
}

// Draws everything anew from the current room, so it can be called after any change and as often
// as needed. The icon list is rebuilt along with the rows, since `OnLateUpdate` hands it on and
// must not hold icons that a row no longer shows.
void AdventureMultiRoomView::_Refresh() {
  _cardIconList.clear();
  for (const Ref<RoomTeamItem>& row : _memberList) {
    row->Setup(Room());
    if (!row->icon) continue;
    // Outside an event zone the cards must not show a bonus that would not count.
    if (!_isEvent) row->icon->SetEventBonus(0);
    _cardIconList.push_back(row->icon);
  }
  const std::string floor = Room() ? Room()->floorName() : "";
  // A room without a floor name, or no room, hides the whole stage line.
  _layout.Layer("MID_STAGE")->SetActive(!floor.empty());
  _layout.Label("MID_STAGE_TXT")->SetText(Common::Locale::Get("UI_D04_STAGE", "@FLOOR", floor));
  _layout.Layer("FADEIN_EVENT_BONUS")->SetActive(_isEvent);
  if (_isEvent) {
    std::ostringstream bonus;
    // The bonus is that of the whole team as it would be put together now; a value of 15 reads "+
    // 15 %".
    bonus << "+ " << Entry().CreateMultiplayTeam()->GetTeamBonus(true) << " %";
    _layout.Label("FADEIN_EVENT_BONUS_TXT_BONUS")->SetText(bonus.str());
  }
  _UpdateReadyButton();
}

// Only the master can press the buttons, and only until he starts. He may invite at any time
// before that, but start only when `CanStartMultiplayGame` agrees.
void AdventureMultiRoomView::_UpdateReadyButton() {
  const bool decides = _IsMaster() && _canUseBackButton;
  _startBtn->SetEnabled(decides && Entry().CanStartMultiplayGame());
  _inviteBtn->SetEnabled(decides);
  // The first reason that fits wins, so the order counts: a running start hides all else, and a
  // guest never reads hints meant for the master. The third case reads the button that was set
  // just above, so it has to come after that.
  const char* hint = !_canUseBackButton     ? "UI_D04_HINT_STARTING"
                     : !_IsMaster()         ? "UI_D04_HINT_GUEST"
                     : _startBtn->Enabled() ? "UI_D04_HINT_READY"
                     : _LacksCards()        ? "UI_D04_HINT_CARDS"
                                            : "UI_D04_HINT_ALONE";
  _layout.Label("MID_TXT_HINT")->SetText(Common::Locale::Get(hint));
}

// With the friends who are there the team would have a gap, and more of them may never come.
bool AdventureMultiRoomView::_LacksCards() const {
  // A master who is alone lacks friends and not cards, so he gets the other hint.
  return Room() && Room()->playerCount() > 1 && !Entry().CreateMultiplayTeam()->IsFull();
}

// Lights the same dot in all rows, one after the other, and begins again at 0 after the last. The
// loop has no end of its own; `OnLeave` stops it.
engine::Routine AdventureMultiRoomView::_ChangeIconColour() {
  for (int lit = 0;; lit = (lit + 1) % RoomTeamItem::Dots) {
    for (const Ref<RoomTeamItem>& row : _memberList) row->LightDot(lit);
    co_await engine::Seconds(DotSeconds);
  }
}

void AdventureMultiRoomView::OnLateUpdate() {
  CardIconManager::GetInstance()->SwitchTextAnimation(_cardIconList);
}

// ---- What the room reports

void AdventureMultiRoomView::OnPlayerStatusChanged(const RoomPtr&, const PlayerPtr& player) {
  // Relies on the order of `PlayerStatus`: up to `IsReady` the player is still waiting and the
  // rows are redrawn; anything beyond means that the battle is on its way. Then the back button
  // and the master's buttons are locked on this device too, whoever the player is.
  const PlayerStatus status = player->playerStatusDetails();
  if (status == PlayerStatus::NotSet) return;
  if (status <= PlayerStatus::IsReady) return _Refresh();
  _canUseBackButton = false;
  _UpdateReadyButton();
}

// Without its master, or once disabled, the room is over for everyone, which a dialog explains
// before the player goes home. If the local player himself has left, he goes without a dialog.
// When another guest leaves, only the rows change.
void AdventureMultiRoomView::OnPlayerLeftRoom(const RoomPtr& room, const PlayerPtr& player) {
  if (room->IsDisabledRoom() || player->isMaster())
    _TellOfEnd("UI_D04_12", "UI_D04_13", {this, &AdventureMultiRoomView::_GoHome});
  else if (player->isLocal())
    _GoHome();
  else
    _Refresh();
}

// Every way out of the room but the battle comes by here.
void AdventureMultiRoomView::OnLocalConfirmDisconnect(const RoomPtr&, MPGame::ErrorCode) {
  // Remembers whether the battle was still to be started, and unlocks the back button in the same
  // step. Without that `OnBackButtonEvent`, which the dialogs below run, would swallow the way out
  // while a room is still there.
  const bool wasWaiting = std::exchange(_canUseBackButton, true);
  if (_IsMaster()) GuildChatController::GetInstance()->SendBattleNotAvailable();
  // The header has doors too, and who goes through one knows that he leaves.
  if (!CV::GameStateController::GetInstance()->IsHeadingFor(State::BattleLobbyState)) return;
  const engine::Action<> back{this, &AdventureMultiRoomView::OnBackButtonEvent};
  // Picks the message by who ended the room. A guest is named. The master is blamed only if the
  // battle had not been started yet. Everything else, also when nobody is known to have ended it,
  // gets the third message.
  const PlayerPtr& gone = MPGame::MPCore::GetInstance()->roomEndedBy();
  if (gone && !gone->isMaster())
    _TellOfEnd("UI_D04_12", Common::Locale::Get("UI_K05_7", "@NAME", gone->name()), back);
  else if (gone && wasWaiting)  // once he has started, he may have closed it without wanting to
    _TellOfEnd("UI_D04_12", "UI_D04_13", back);
  else
    _TellOfEnd("UI_D04_14", "UI_D04_15", back);
}

// Once, though several reports may follow each other.
void AdventureMultiRoomView::_TellOfEnd(const char* title, const std::string& message,
                                        engine::Action<> then) {
  // `_GoHome` and `OnBackButtonEvent` set the flag as well, so no dialog appears over a screen
  // that the player is already leaving.
  if (std::exchange(_isOver, true)) return;
  auto info = DialogInfo::Make();
  info->title = title;
  auto text = DialogLabel::Make(message);
  text->marks = false;  // players name themselves
  info->AddLine({text->SetAlignment(DialogItem::Alignment::Center)});
  info->AddBottomButton("LABEL_OK", Type::BottomOK);
  // The player may have gone elsewhere while the dialog was open; `then` would pull him out of
  // that state again.
  info->dismissCallback = {
      this, [then] {
        if (CV::GameStateController::GetInstance()->IsHeadingFor(State::BattleLobbyState)) then();
      }};
  DialogController::Show(info)->SetDialogSortingOrder(2);
}

// ---- The master's buttons

void AdventureMultiRoomView::OnClickButton(Ref<SceneObject> button) {
  if (button->Name() == "BTN_INVITE") _Invite();
  // Asks again for what enabled the button, because the room may have changed since the last
  // refresh.
  if (button->Name() == "BTN_START" && _canUseBackButton && Entry().CanStartMultiplayGame())
    _StartMultiplayGame();
}

// Team and identifier have to be in place before the battle is entered. The lock comes last: it
// disables both buttons, shows the starting hint and keeps `OnLeave` from writing to the guild
// chat a second time.
void AdventureMultiRoomView::_StartMultiplayGame() {
  GuildChatController::GetInstance()->SendBattleNotAvailable();
  Entry().SetMultiplayTeam();
  Entry().SetMultiplayPlayerIdentifier(Entry().CreateMultiplayPlayerIdentifier());
  Entry().EnterMultiplayGameplay();
  _canUseBackButton = false;
  _UpdateReadyButton();
}

void AdventureMultiRoomView::_Invite() {
  auto info = DialogInfo::Make();
  info->title = "UI_D04_9";
  std::vector<std::shared_ptr<DialogButton>> buttons;
  auto add = [&](const char* text, DialogItem::Callback action) {
    buttons.push_back(DialogButton::Make(text, Type::Menu, std::move(action), true, SfxId::SE_0000));
    info->AddLine({buttons.back()->SetAlignment(DialogItem::Alignment::Center)});
  };
  // The messengers go in first, so `buttons[i]` belongs to `Messengers[i]` when the icons are
  // added below. The guild's button, if there is one, follows them and gets no icon.
  for (const Messenger& messenger : Messengers)
    add(messenger.text, [type = messenger.type](const std::string&) { Entry().InviteMultiplayPlayer(type); });
  if (Guild::GuildLogic::GetInstance()->HasGuild() && GuildChatController::IsGuildChatEnable())
    add("UI_D04_11", {this, &AdventureMultiRoomView::_InviteGuild});
  info->AddBottomButton("LABEL_OK", Type::BottomCancel);
  DialogController::Show(info);
  for (size_t i = 0; i < std::size(Messengers); ++i) AddIcon(*buttons[i], Messengers[i].icon);
}

// Guards the guild chat against a flood of invitations. After one at 100 s, a press at 130.5 s
// leaves 100 + 60 - 130.5 = 29.5 s, shown as 30. Rounding up means the dialog never speaks of 0
// seconds while the player still has to wait.
void AdventureMultiRoomView::_InviteGuild(const std::string&) {
  const double left = _guildInviteTime + GuildInviteCD - engine::Time::Now();
  if (left > 0) {
    DialogController::Show("UI_D04_18",
                           Common::Locale::Get("UI_D04_19", "@NUM", static_cast<int>(std::ceil(left))));
    return;
  }
  _guildInviteTime = engine::Time::Now();
  Entry().InviteMultiplayPlayer(MultiplayInviteType::Guild);
  DialogController::Show("UI_D04_16", "UI_D04_17");
}
