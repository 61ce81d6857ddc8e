/*
 * Runs the mail box screen. MailboxState switches to the view, which requests the mail list
 * whenever it is reset and fills its rows once the reply arrives. A tap on a row, or the button
 * for all, sends a claim to UserMailLogic and shows the outcome in a dialog. Dismissing that
 * dialog reads the mails from the local profile again, so list, count and button change together.
 * Reward icons are borrowed from RewardIconManager and go back after the screen has slid out.
 */
#include "screens/menu/mail/MailBoxView.h"

#include <algorithm>

#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "data/rewards/UserMail.h"
#include "engine/animation/Tween.h"
#include "foundation/text/Locale.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserTeamLogic.h"
#include "ui/DialogController.h"
#include "ui/PsdUITools.h"
#include "ui/ScreenParts.h"
#include "ui/SharedComponents.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/IconRows.h"
#include "ui/icon/RewardIconManager.h"
#include "ui/list/SimpleListPrefab.h"

using Common::Locale;
using engine::Ref;
using engine::SceneObject;
using Animate = CV::TransitionShortcutExtensions;
using ButtonType = DialogButton::ButtonType;

DESCRIBE(MailboxState, CV::GameState)
DESCRIBE(MailBoxViewUnit, SimpleOptionItem, {"height", &MailBoxViewUnit::height},
         {"iconPos", &MailBoxViewUnit::iconPos})
DESCRIBE(MailBoxView, BaseView)

namespace {

// Stands alone in the label until the list arrives; _Refresh then appends the number of unclaimed
// mails.
constexpr const char* CountPrefix = "プレゼント件数:";
// AboveIcon has to stay the greater of the two, so that the layer for received mails lies over the
// reward icon.
constexpr int MailIconDepth = 100, AboveIcon = 200;
constexpr float MailSlideSeconds = 0.3f;
constexpr engine::Vector3 Aside{100, 0, 0};

// Look of the small tag by mail type. A type without an entry here leaves the row's tag untouched.
constexpr struct {
  Game::MailType type;
  const char *sprite, *label, *color;
} Tags[] = {{Game::MailType::Compensation, "LITTLE_GREEN", "UI_J01_4", "FFFFFF"},
            {Game::MailType::Reward, "LITTLE_YELLOW", "UI_J01_3", "663300"},
            {Game::MailType::System, "LITTLE_BLUE", "UI_J01_2", "FFFFFF"}};

void ShowResult(const DialogInfo::Ptr& info) {
  info->AddBottomButton("LABEL_OK", ButtonType::BottomOK);
  DialogController::Show(info);
}

}  // namespace

// Drops the helper card and ends team editing before the view comes up.
bool MailboxState::OnEnter() {
  auto* teams = UserTeamLogic::GetInstance();
  teams->RemoveHelperCard(true);
  teams->CancelTeamEdit();
  teams->ExitEditTeam();
  // Kept in the state object, because OnBackButtonEvent later casts the current state to
  // MailboxState and runs this value.
  previousState = controller->rootState();
  CV::ViewController::GetInstance()->SwitchView("MailBoxView");
  return false;
}

// ---- A row

Ref<engine::Label> MailBoxViewUnit::_Label(const char* path) const {
  return Object()->Find(path)->GetComponent<engine::Label>();
}

// May run repeatedly on one row with different mails: the icon is fetched only while the row has
// none, and the other parts are overwritten.
void MailBoxViewUnit::ItemCreate(const engine::Value& data) {
  mailData = data.Or<std::shared_ptr<UserMail>>(nullptr);
  if (!_rewardIcon) {
    _rewardIcon = RewardIconManager::GetInstance()->Get();
    _rewardIcon->Object()->SetParent(Object(), SceneObject::Keep::Local);
    // Set after the parent, so iconPos counts from the row and not from the screen.
    _rewardIcon->Object()->SetLocalPosition(iconPos);
    _rewardIcon->SetDepth(MailIconDepth);
  }
  _rewardIcon->SetReward(mailData->reward);
  _Label("TXT_TITLE")->SetText(mailData->title);
  _Label("TXT_REWARD")->SetText(mailData->reward->text());
  _Label("TXT_REMAINTIME")->SetText(Locale::Get("UI_J01_13", "@TIME", mailData->remainTime()));
  // Exactly one of the two layers is active, depending on whether the reward was received.
  Object()->Find("TAKEN")->SetActive(mailData->isClaimed);
  Object()->Find("CLAIM")->SetActive(!mailData->isClaimed);
  _ShowType();
}

void MailBoxViewUnit::_ShowType() {
  for (const auto& tag : Tags) {
    if (tag.type != mailData->type) continue;
    Object()->Find("TYPE_FRAME")->GetComponent<engine::SpriteWidget>()->SetSprite(tag.sprite);
    _Label("TYPE_TXT_TYPE")->SetText(Locale::Get(tag.label));
    _Label("TYPE_TXT_TYPE")->SetColor(CV::ShortcutExtensions::ToColor(tag.color));
  }
}

// The exchange empties the member while handing the icon over, so a second call does nothing and a
// later ItemCreate fetches a new one.
void MailBoxViewUnit::ReturnIcon() {
  if (_rewardIcon) RewardIconManager::GetInstance()->Return(std::exchange(_rewardIcon, {}));
}

// ---- The screen

void MailBoxView::Init() {
  ScreenParts::UseMenuFrame(*this);
  titleBarOptions.title = Locale::Get("UI_J01_1");
  _layout = ScreenLayout("UI_J01");
  _layout.Build(Object(), {"TOP", "MID", "UNIT", "UNIT_TAKEN"});
  _layout.Label("TOP_PANEL_TXT_MES")->SetText("合計200件を越えると古いものから削除されます");
  _layout.Label("TOP_PANEL_TXT_BOX")->SetText(CountPrefix);
  _groupMid = _layout.Layer("MID");
  // Gives the group an alpha of its own, which Reset sets to zero and the transitions fade.
  _groupMid->AddComponent<engine::Widget>();
  // OnClickButton recognises the button by this name.
  _allDiamondBtn =
      CV::SharedComponents::ShareGameObject(_groupMid, _layout.Rect("REF_DIAMOND"), "BTN_AllDiamond",
                                            ButtonType::BottomLongOK, "UI_J01_7", false)
          ->GetComponent<engine::Button>();
  _AddList();
}

// Builds one row from the layout as the pattern for the list, which starts empty. The unit's
// height and icon place must be set before CreatePrefab receives it.
void MailBoxView::_AddList() {
  Ref<SceneObject> row = _layout.Layer("UNIT");
  // Under the claim layer, the caption appears and disappears along with it.
  _layout.Move("UNIT_TXT_CLAIM", _layout.Layer("UNIT_CLAIM"));
  PsdUITools::AdjustDepth(_layout.Layer("UNIT_TAKEN"), AboveIcon);
  Ref<MailBoxViewUnit> unit = row->AddComponent<MailBoxViewUnit>();
  unit->height = _layout.Rect("UNIT_FRAME").height();
  // Centring the children moves them within the row, so the icon's place from the layout needs the
  // same shift.
  unit->iconPos = _layout.Place("UNIT_REF_ICON") - PsdUITools::SetChildrenAlignToCenter(row);

  const PsdUIRectInfo& area = _layout.Rect("REF_LIST");
  // The layout marks where a second row would stand; what the row's height doesn't fill is the
  // gap. With places at y 100 and -20 and a height of 110, 100 + 20 - 110 leaves 10.
  float gap = _layout.Place("UNIT_FRAME").y - _layout.Place("REF_UNIT_2").y - unit->height;
  _listPrefab = SimpleListPrefab::CreatePrefab(int(area.width()), int(area.height()), unit, Mails(), this,
                                               true, int(gap));
  _listPrefab->Object()->SetParent(_groupMid, SceneObject::Keep::Local);
  _listPrefab->Object()->SetLocalPosition(area.GetPos(0));
  // The pattern itself must not remain on the screen, and is removed once the list has been made
  // from it.
  engine::Destroy(row);
}

// Hides the group until OnTransitionIn fades it in. The rows are not filled here but in _OnListed,
// when the reply is there.
void MailBoxView::Reset(const CV::ViewOptions& /*options*/) {
  _groupMid->GetComponent<engine::Widget>()->SetAlpha(0);
  UserMailLogic::GetInstance()->RequestMailList({this, &MailBoxView::_OnListed});
}

void MailBoxView::_OnListed() {
  _Refresh(true);
  // Looks at the number of mails, not of unclaimed ones: a box holding only received mails still
  // gets the second voice line.
  bool isEmpty = LocalPlayer::Profile().mailCount() == 0;
  SoundManager::GetInstance()->PlayVO(isEmpty ? VoiceOver::VO_Mail_1 : VoiceOver::VO_Mail_2);
}

// A profile without a mail list counts as an empty one. With five mails, two of them received, the
// label ends in 3 and the button is enabled; with none waiting it is disabled.
void MailBoxView::_Refresh(bool toTop) {
  Mails mails = LocalPlayer::Profile().mails().value_or(Mails());
  _listPrefab->RefreshListWithData(mails, toTop);
  auto waiting = std::ranges::count(mails, false, &UserMail::isClaimed);
  _layout.Label("TOP_PANEL_TXT_BOX")->SetText(CountPrefix + std::to_string(waiting));
  _allDiamondBtn->SetEnabled(waiting > 0);
}

// Packs _Refresh and its argument into an action, as the dialogs' dismissCallback needs one.
engine::Action<> MailBoxView::_Refreshing(bool toTop) {
  return {this, [this, toTop] { _Refresh(toTop); }};
}

engine::Routine MailBoxView::OnTransitionIn() {
  co_await BaseView::OnTransitionIn();
  // Not awaited, so that the slide runs alongside the fade; both last equally long, and waiting
  // for the fade covers both.
  Animate::Move(_groupMid, Aside, {}, MailSlideSeconds);
  co_await Animate::Fade(_groupMid, 0, 1, MailSlideSeconds);
}

engine::Routine MailBoxView::OnTransitionOut() {
  Animate::Move(_groupMid, {}, Aside, MailSlideSeconds);
  co_await Animate::Fade(_groupMid, 1, 0, MailSlideSeconds);
  co_await BaseView::OnTransitionOut();
  // Last, because the icons belong to the rows still visible during the slide.
  _ReturnCardIcon();
}

void MailBoxView::_ReturnCardIcon() {
  for (const Ref<MailBoxViewUnit>& unit : Object()->GetComponentsBelow<MailBoxViewUnit>(true))
    unit->ReturnIcon();
}

bool MailBoxView::OnBackButtonEvent() {
  auto* states = CV::GameStateController::GetInstance();
  // Outside a MailboxState there is no remembered state to return to, and no state is run.
  if (auto state = std::dynamic_pointer_cast<MailboxState>(states->currentState()))
    states->RunState(state->previousState);
  return true;
}

// ---- Receiving

void MailBoxView::OnClickButton(Ref<SceneObject> button) {
  if (button->Name() == "BTN_AllDiamond") _AskToClaimAll();
}

void MailBoxView::ListItemOnClick(Ref<SimpleListPrefab> /*list*/, Ref<SimpleOptionItem> row,
                                  const engine::Value& /*data*/) {
  // The callback holds the mail, not the row: a refresh may give the row another mail before the
  // reply comes.
  const std::shared_ptr<UserMail> mail = row.As<MailBoxViewUnit>()->mailData;
  auto tell = [this, mail](const UserMailLogic::Contents& received) { _OnClaimed(mail, received); };
  // A tap on a mail that can't be claimed has no effect.
  if (mail->CanClaimReward()) UserMailLogic::GetInstance()->ClaimMailReward(mail->id, {this, tell});
}

void MailBoxView::_OnClaimed(const std::shared_ptr<UserMail>& mail, const UserMailLogic::Contents& received) {
  constexpr int IconLineSize = 110;
  // An empty result means nothing was received, so the text comes from TellFull for this one mail.
  // The list is still refreshed, without moving to the top.
  if (received.empty()) {
    auto info = DialogInfo::OfMessage("UI_J01_7", UserMailLogic::TellFull({mail}));
    info->dismissCallback = _Refreshing(false);
    return ShowResult(info);
  }
  // Only the first content is described and drawn; an amount of 5 reads as the type's text
  // followed by "5個".
  const std::shared_ptr<Content>& first = received[0];
  auto info = DialogInfo::OfMessage("受け取り結果",
                                    first->contentTypeText() + " " + std::to_string(first->amount()) + "個");
  info->dismissCallback = _Refreshing(false);
  IconRows::Put(IconRows::AddLine(*info, IconLineSize, IconLineSize), first, {});
  info->AddLine(
      {DialogLabel::Make("上記のアイテムを受け取りました。")->SetAlignment(DialogItem::Alignment::Center)});
  ShowResult(info);
}

// The claim is sent only from the OK button's callback; cancelling has none. It is limited to the
// content type Diamond.
void MailBoxView::_AskToClaimAll() {
  auto claim = [this](const std::string&) {
    UserMailLogic::GetInstance()->ClaimAllMailReward(Game::ContentType::Diamond,
                                                     {this, &MailBoxView::_OnAllClaimed}, true);
  };
  DialogController::Show("UI_J01_7", "MAIL_CLIAMEALL_CONFIRM", "LABEL_CANCEL", ButtonType::BottomCancel, {},
                         "LABEL_OK", ButtonType::BottomOK, {this, claim});
}

void MailBoxView::_OnAllClaimed(const UserMailLogic::Contents& /*received*/, const Mails& claimed,
                                const Mails& left) {
  // The heading is built from both claimed and left mails, then one line follows per claimed mail.
  // The lines use the mails' own rewards, which is why the received contents are not needed.
  std::string text = UserMailLogic::ClaimAllHeading(claimed, left);
  for (const auto& mail : claimed) text += "\n" + mail->reward->text();
  auto info = DialogInfo::OfMessage("UI_J01_7", text);
  info->dismissCallback = _Refreshing(true);
  ShowResult(info);
}
