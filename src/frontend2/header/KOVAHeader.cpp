/*
 * Shows the player's name, level, stamina and money in a header and answers its buttons. A
 * notification about the profile only sets _isStale; OnLateUpdate then refreshes everything, as it
 * also does when a second has passed, which keeps the stamina countdown running. The experience
 * panel opens by a tap on the level, and while it is open the header listens for view changes in
 * order to close it.
 */
#include "frontend2/header/KOVAHeader.h"

#include <algorithm>
#include <cstdio>

#include "app/state/GameStateController.h"
#include "app/view/LoadingView.h"
#include "app/view/ViewController.h"
#include "app/view/ViewLogic.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/input/DoubleClick.h"
#include "engine/scene/Time.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/header/HeaderManager.h"
#include "frontend2/header/PresentBox.h"
#include "frontend2/menu/MenuContents.h"
#include "server/logic/LocalPlayer.h"
#include "ui/ShortcutExtensions.h"

using Common::Locale;
using LocalPlayer::Profile;
using State = IGameState::State;

DESCRIBE(KOVAHeader, engine::Component, {"name", &KOVAHeader::userName}, {"level", &KOVAHeader::levelText},
         {"expGauge", &KOVAHeader::_expGauge}, {"expPanel", &KOVAHeader::expObject},
         {"exp", &KOVAHeader::expText}, {"stamina", &KOVAHeader::apText},
         {"staminaGauge", &KOVAHeader::_staminaGauge}, {"countdown", &KOVAHeader::timeCountText},
         {"coins", &KOVAHeader::coinText}, {"diamonds", &KOVAHeader::diamondText},
         {"presentBadge", &KOVAHeader::presentNotification}, {"noticeBadge", &KOVAHeader::mailNotification},
         {"back", &KOVAHeader::BackButton}, {"OnClickLevel", &KOVAHeader::OnClickLevel},
         {"OnBackButton", &KOVAHeader::OnBackButton}, {"OnClickMail", &KOVAHeader::OnClickMail},
         {"OnClickPresentBox", &KOVAHeader::OnClickPresentBox}, {"OnClickMenu", &KOVAHeader::OnClickMenu})

namespace {

// Stays between 0 and 1 for a gauge: 120 of 100 gives 1, and a whole of 0 or less gives 0 instead
// of a division by zero.
float Share(int32_t part, int32_t whole) {
  return whole > 0 ? std::clamp(static_cast<float>(part) / static_cast<float>(whole), 0.f, 1.f) : 0;
}

std::string MinutesAndSeconds(int32_t seconds) {
  char text[32];
  // Minutes aren't split into hours: 754 seconds become "12:34", and 3700 become "61:40".
  std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60, seconds % 60);
  return text;
}

// The loading page holds only the widgets, but these buttons have to wait too while a room is joined.
bool IsJoiningRoom() {
  return CV::ViewController::GetInstance()->topView().As<LoadingView>() != nullptr;
}

}  // namespace

engine::Ref<KOVAHeader> KOVAHeader::instance() {
  auto manager = HeaderManager::Instance();
  // None while there is no manager, so callers have to test the result.
  return manager ? manager->header : nullptr;
}

void KOVAHeader::OnCreated() {
  // The present amount is passed along, so that setting the direction doesn't replace it with a
  // default.
  _expGauge->SetShape(
      {.amount = _expGauge->FillAmount(), .direction = engine::SpriteShape::Direction::Vertical});
  using enum CV::MNotificationIndex;
  for (CV::MNotificationIndex change : {LocalProfile_Updated, LocalProfile_Changed})
    CV::MNotificationController::GetInstance()->RegisterObserver(this, change);
}

void KOVAHeader::Init() {
  SetActive(true);
  _ShowExperience(false);
}

void KOVAHeader::SetActive(bool flag) {
  // Comes before the object is switched on, so it doesn't appear with old values.
  _Refresh();
  Object()->SetActive(flag);
}

bool KOVAHeader::IsShown() const {
  return Object()->Active();
}

void KOVAHeader::Show(bool isshow) {
  BackButton->SetActive(isshow);
}

// ---- What it shows

void KOVAHeader::HandleNotification(CV::MNotificationIndex, engine::Identity, const engine::Value&) {
  // Several notifications before the next OnLateUpdate thus cost one refresh.
  _isStale = true;
}

void KOVAHeader::OnLateUpdate() {
  prevSec += engine::Time::Delta();
  if (prevSec >= 1 || _isStale) _Refresh();
}

void KOVAHeader::_Refresh() {
  // Any refresh starts the second anew, whether time, a notification or SetActive led to it.
  prevSec = 0;
  _isStale = false;
  const UserProfile& profile = Profile();
  userName->SetText(profile.username());
  levelText->SetText(std::to_string(profile.level()));
  // The text tells what is still missing, the gauge what is reached: with 50 of 120, the text says
  // 70 while the gauge stands at 50/120.
  expText->SetText(std::to_string(profile.reqexp() - profile.exp()));
  _expGauge->SetFillAmount(Share(profile.exp(), profile.reqexp()));
  CoinUpdate();
  DiamondUpdate();
  EnergyUpdate();
  PresentNotification();
  OnClickMailNotification();
}

void KOVAHeader::CoinUpdate() {
  coinText->SetText(CV::ShortcutExtensions::ToThousandsSeparators(Profile().coins()));
}

void KOVAHeader::DiamondUpdate() {
  diamondText->SetText(CV::ShortcutExtensions::ToThousandsSeparators(Profile().diamonds()));
}

void KOVAHeader::EnergyUpdate() {
  const UserProfile& profile = Profile();
  const int32_t now = profile.currentStamina(), most = profile.maxStamina();
  apText->SetText(std::to_string(now) + "/" + std::to_string(most));
  _staminaGauge->SetFillAmount(Share(now, most));
  // The countdown makes sense only below the maximum; at or above it a fixed text takes its place.
  timeCountText->SetText(now < most ? MinutesAndSeconds(profile.rechargeStaminaCountDown())
                                    : Locale::Get("UI_Z_07"));
}

void KOVAHeader::PresentNotification() {
  presentNotification->SetActive(Profile().newRewardCount() > 0);
}

void KOVAHeader::OnClickMailNotification() {
  mailNotification->SetActive(Profile().newMessageCount() > 0);
}

// ---- Its buttons

void KOVAHeader::OnClickLevel() {
  _ShowExperience(!expObject->Active());
}

void KOVAHeader::_ShowExperience(bool shows) {
  auto views = CV::ViewController::GetInstance();
  expObject->SetActive(shows);
  // Closing removes the listener even if none was added, as when Init closes a panel that was
  // never open.
  shows ? views->AddViewListener(this) : views->RemoveViewListener(this);
}

void KOVAHeader::OnViewStateChanged(engine::Ref<BaseView>, CV::ViewState state) {
  // This takes the header off the listeners while they are being told, so the controller has to
  // bear a removal during its round.
  if (state == CV::ViewState::OnEnter || state == CV::ViewState::OnExit) _ShowExperience(false);
}

void KOVAHeader::OnBackButton() {
  // The second click of a double click is dropped, or it would go back two steps.
  if (IsJoiningRoom() || engine::DoubleClick::IsSecond()) return;
  ViewLogic::GetInstance()->OnBackButtonEvent();
}

void KOVAHeader::OnClickMail() {
  const std::string& address = Profile().announcementUrl;
  // An empty address leaves nothing to open, and the page is also held back while the game can't
  // change its state.
  if (IsJoiningRoom() || address.empty() ||
      !CV::GameStateController::GetInstance()->CanChangeState(State::Any))
    return;
  KOVA_Manager::Instance()->OpenWebView(address, {}, true);
}

void KOVAHeader::OnClickMenu() {
  if (!IsJoiningRoom()) MenuContents::Open();
}

void KOVAHeader::OnClickPresentBox() {
  auto* states = CV::GameStateController::GetInstance();
  // A further tap on the way to the mailbox, or in it, does nothing.
  if (IsJoiningRoom() || states->IsHeadingFor(State::MailboxState)) return;
  // Only asks whether the change is possible; the state isn't changed here.
  if (states->CanChangeState(State::MailboxState)) OpenPresentDialog(true);
}

void KOVAHeader::OpenPresentDialog(bool playVoice) {
  PresentBox::Open(playVoice);
}

void KOVAHeader::PresentAllReceive() {
  PresentBox::ReceiveAll();
}
