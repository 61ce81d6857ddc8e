/*
 * Shows a battle invitation of a guild as a banner that slides in over the screen. ReceiveMsg
 * filters the chat's messages and makes a card; Push stores it in infoData, creates the view if
 * there is none, has Reset take the card over and starts the slide. Joining or the close button
 * leads to Pop, which slides the banner out and forgets the cards seen so far. The slides are
 * routines that share _tween and _isLeaving, since one may begin while the other still runs.
 */
#include "guild/chat_screen/DropDownMsgBox.h"

#include "app/state/GameStateController.h"
#include "data/player/UserProfileController.h"
#include "engine/animation/Tween.h"
#include "engine/canvas/CanvasOrder.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/SpriteWidget.h"
#include "engine/widgets/TouchArea.h"
#include "guild/GuildController.h"
#include "guild/chat/GuildChatInfo.h"
#include "guild/chat/GuildShareItemInfo.h"
#include "guild/chat_screen/GuildPsdShareItemLoader.h"
#include "guild/chat_screen/ShareCards.h"
#include "render2d/screen/WidaCamControl.h"
#include "screens/menu/frame/FooterView.h"
#include "server/logic/UserSettingLogic.h"
#include "story/view/DramaView.h"
#include "ui/DialogController.h"

using engine::Ref;
using engine::SceneObject;
using State = IGameState::State;

DESCRIBE(DropDownMsgBox, BaseView)
DESCRIBE(DropDownMsgBoxController, engine::Component)

namespace {

// Heights of the card: a slide covers 718 - 568 = 150 units in half a second.
constexpr float Shown = 568, Hidden = 718, BoxSlideSeconds = 0.5f;
constexpr int AboveHeaderAndDialogs = engine::LowestCanvasOrder + 5;
constexpr int AboveGachaShow = 151;

GuildShareItemInfo::Ptr SampleInvitation() {
  // Six fields, as FromReceiveBattleInvite gives null for fewer. The time 0 makes the card count
  // as closed, since 0 + 3600 is long past.
  return GuildShareItemInfo::FromReceiveBattleInvite("UID", "UserName", Guild::MemberLevel::Normal, "ABCDEF",
                                                     "FloorName|1|Skill1|True|Skill2|False", "0");
}

// The world tab's state declines an invitation, and lays its frame over the screen that is there. Most
// screens can't bear that: the footer covers a run's buttons, a room is quit, a team can't be edited any
// more.
bool ScreenOutlastsItsState() {
  const auto* states = CV::GameStateController::GetInstance();
  const Ref<FooterView> footer = FooterView::Get();
  return (states->IsHeadingFor(State::MyPageMainState) || states->IsHeadingFor(State::GuildState)) &&
         footer && footer->Object()->Active();
}

}  // namespace

// ---- The banner

void DropDownMsgBox::Init() {
  isOpaqueFullscreen = false;
  engine::Destroy(Object()->GetComponent<engine::TouchArea>());
  const Ref<engine::Panel> panel = Object()->GetComponent<engine::Panel>();
  panel->SetDepth(10000);
  panel->SetSortingOrder(AboveHeaderAndDialogs);

  const Ref<SceneObject> card = GuildPsdShareItemLoader::GetInstance()->CreateShareItem("JOIN");
  _findWingmanItem = card->AddComponent<GuildFindWingmanItem>();
  card->SetParent(Object(), SceneObject::Keep::Local);
  card->SetLocalPosition({0, Shown});
  card->Find("IMG_BG")->AddComponent<engine::TouchArea>();

  const Ref<SceneObject> close = card->Find("IMG_ICON")->Copy(card);
  // OnClickButton knows the button by this name; the copied icon only lends its object.
  close->SetName("BTN_CLOSE");
  close->SetLocalPosition({225.2f, -26.6f});
  const auto cross = close->GetComponent<engine::SpriteWidget>();
  cross->SetSprite("SEARCHPANEL_TOP_BTN_CLEARNAME");
  cross->SetSize(25, 25);
  close->AddComponent<engine::TouchArea>()->SetBox({}, {60, 56});  // a finger is larger than the cross
  close->AddComponent<engine::Button>();
  card->SetActive(false);
}

void DropDownMsgBox::Reset(const CV::ViewOptions& /*options*/) {
  if (const auto& info = DropDownMsgBoxController::GetInstance()->infoData) Setup(info);
}

void DropDownMsgBox::Setup(std::shared_ptr<GuildShareItemInfo> info) {
  _infoData = std::move(info);
  _findWingmanItem->SetupDropDown(*_infoData, {this, &DropDownMsgBox::_Join});
}

Ref<engine::Tween> DropDownMsgBox::_Slide(float to, bool in) {
  // Only one tween may move the card, so a new slide takes over from one that still runs.
  if (_tween) _tween->Kill();
  _isLeaving = !in;
  _tween = engine::Tween::MoveY(_findWingmanItem->Object(), to, BoxSlideSeconds);
  _tween->SetEase(in ? engine::Ease::OutCubic : engine::Ease::InCubic);
  return _tween;
}

engine::Routine DropDownMsgBox::TransitionIn() {
  _findWingmanItem->Object()->SetActive(true);
  // Each slide-in starts at Hidden, so a banner that is already there jumps back and comes in
  // again with the new invitation.
  _findWingmanItem->Object()->SetLocalPosition({0, Hidden});
  co_await _Slide(Shown, true);
}

engine::Routine DropDownMsgBox::TransitionOut() {
  // A second Pop during the slide would start it over. The flag falls at the end, or in _Slide
  // when a new card comes in.
  if (_isLeaving) co_return;
  co_await _Slide(Hidden, false);
  // Switching the card off now would hide the one that is coming in.
  if (_tween) co_return;  // a new invitation has come meanwhile
  _isLeaving = false;
  _findWingmanItem->Object()->SetActive(false);
}

void DropDownMsgBox::OnClickButton(Ref<SceneObject> button) {
  if (button->Name() == "BTN_CLOSE") DropDownMsgBoxController::GetInstance()->Pop();
}

void DropDownMsgBox::_Join() {
  // The refusal dialog is still open. A refusal leaves the banner in place, so the player can try
  // again after closing the dialog.
  if (_isDialogExisting) return;
  const auto views = CV::ViewController::GetInstance();
  const Ref<DramaView> story = DramaView::Open();
  if (views->GetView("GrowthIntroMovieView") || (story && story->IsCGPlaying()))
    return _Refuse("UI_Z01_1", "UI_Z01_2");
  if (views->GetView("DrawGachaView")) return _Refuse("UI_Z01_3", "UI_Z01_4", AboveGachaShow);
  if (ScreenOutlastsItsState())
    GuildFindWingmanItem::JoinBattle(*_infoData);
  else
    GuildFindWingmanItem::TellRoomCode(*_infoData);
  DropDownMsgBoxController::GetInstance()->Pop();
}

void DropDownMsgBox::_Refuse(const char* title, const char* text, int sortingOrder) {
  const DialogInfo::Ptr info = DialogInfo::OfMessage(title, text);
  info->AddBottomButton("LABEL_OK", DialogButton::ButtonType::BottomOK);
  info->dismissCallback = {this, [this] { _isDialogExisting = false; }};
  // Set before Show, so that it can't overwrite what an early dismissal has reset; the callback
  // lets _Join work again.
  _isDialogExisting = true;
  const DialogHandler::Ptr dialog = DialogController::Show(info);
  if (sortingOrder != 0) dialog->SetDialogSortingOrder(sortingOrder);
}

// ---- Its controller

void DropDownMsgBoxController::ReceiveMsg(const GuildChatInfo& info, const std::string& guildId) {
  // The worker passes on live messages of each type, so the others and invitations older than a
  // day end here.
  if (info.type != GuildChatInfo::MessageType::BattleInvite || info.IsExpired()) return;
  if (!UserSettingLogic::GetInstance()->GetGuildNotiEnabled()) return;
  const auto& state = CV::GameStateController::GetInstance()->currentState();
  // No banner during a game or in the main menu; without a current state it may appear.
  if (state && (state->state == State::GameplayState || state->state == State::MainMenuState)) return;
  const auto guild = Guild::GuildController::GetInstance()->GetUserGuildWithGuildId(guildId);
  if (!guild || info.uid == UserProfileController::GetInstance()->localProfile()->uid) return;

  const auto card = GuildShareItemInfo::FromInvitationOf(guild->GetGuildMember(info.uid).get(), info);
  // Null means that the room data couldn't be read. The list holds the cards since the last Pop,
  // so a repeat whose time differs by less than ten seconds brings no second banner.
  if (!card || card->IsAmong(_chatInfoList)) return;
  _chatInfoList.push_back(card);
  Push(card);
}

void DropDownMsgBoxController::Push(std::shared_ptr<GuildShareItemInfo> card) {
  // Set before Reset, which reads the card from here. A null card brings up the sample instead.
  infoData = card ? std::move(card) : SampleInvitation();
  if (!_msgBox) {
    _msgBox = CV::ViewController::GetInstance()->CreateView("DropDownMsgBox").As<DropDownMsgBox>();
    _msgBox->Object()->SetParent(WidaCamControl::instance()->overlayPanelGO, SceneObject::Keep::Local);
  }
  _msgBox->Reset({});
  StartRoutine(_msgBox->TransitionIn());
}

void DropDownMsgBoxController::Pop() {
  if (_msgBox) StartRoutine(_msgBox->TransitionOut());
  _chatInfoList.clear();
}
