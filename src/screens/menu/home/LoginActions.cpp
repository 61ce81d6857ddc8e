/*
 * Runs a fixed list of steps for the home screen, one at a time. A step returns false when there
 * is nothing to wait for, and the loop goes straight to the next; true stops the loop until
 * _RunNextLoginAction is called again, by a callback or through OnViewStateChanged. _next
 * remembers the place, and _isRunning ties the listener and the hidden header to the time between
 * Begin and End.
 */
#include "screens/menu/home/LoginActions.h"

#include "app/AppLinkHandler.h"
#include "app/resource/AssetBundleManager.h"
#include "app/view/ViewController.h"
#include "data/player/UserProfile.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/header/HeaderManager.h"
#include "guild/friends/FacebookRequestLogic.h"
#include "screens/menu/home/LoginCalendars.h"
#include "server/AskServer.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserGameEventLogic.h"
#include "server/logic/UserMissionLogic.h"

using Common::Locale;
using CV::ViewController;
using engine::Action;

namespace {

UserGameEventLogic* Events() {
  return UserGameEventLogic::GetInstance();
}

// The constant true lets a step return "condition && Push(...)": the view opens only if the
// condition holds, and the step reports just that.
bool Push(const char* view, const CV::ViewOptions& options = {}) {
  ViewController::GetInstance()->PushView(view, options);
  return true;
}

}  // namespace

void LoginActions::Begin() {
  HeaderManager::Instance()->HideHeader();
  // Beginning again during a run starts from the first step without adding the listener twice.
  if (!std::exchange(_isRunning, true)) ViewController::GetInstance()->AddViewListener(this);
  _next = 0;
  _RunNextLoginAction();
}

void LoginActions::_RunNextLoginAction() {
  static constexpr bool (LoginActions::*actions[])() = {
      &LoginActions::_downloadBundleView,    &LoginActions::_ShowAnnouncementView,
      &LoginActions::_ShowLoginBonus,        &LoginActions::_ShowEventBonus,
      &LoginActions::_ShowReverseLoginBonus, &LoginActions::_ShowFacebookGetDiew,
      &LoginActions::_DailyLoginCompleted,   &LoginActions::_ShowBingoEvent,
      &LoginActions::_RunAppLinkEvent};
  // _next grows before the step runs, so a callback continues behind it. If the first two steps
  // return false and _ShowLoginBonus opens its view, _next is 3 and closing the view leads to
  // _ShowEventBonus. After End, a late callback runs no step.
  while (_isRunning && _next < std::size(actions))
    if ((this->*actions[_next++])()) return;
  End();
}

void LoginActions::End() {
  // Both the loop and a leaving home screen may call this; the second call changes nothing.
  if (!std::exchange(_isRunning, false)) return;
  ViewController::GetInstance()->RemoveViewListener(this);
  HeaderManager::Instance()->ShowAgain();
}

void LoginActions::OnViewStateChanged(engine::Ref<BaseView> view, CV::ViewState state) {
  if (state != CV::ViewState::OnExitDidFinish) return;
  const std::string& name = view->Object()->Name();
  // These three views are pushed without a callback, so their names are matched here. The next
  // step waits until the old view has finished leaving.
  if (name == "LoginDailyBonusView" || name == "LoginEventBonusView" || name == "FacebookGetDiceView")
    _RunNextLoginAction();
}

bool LoginActions::_downloadBundleView() {
  const auto size = AssetBundleManager::GetInstance()->GetSizeOfBundlesToDownload();
  if (size < 1) return false;
  auto download = [this] {
    KOVA_Manager::Instance()->DialogDelete();
    Push("DownloadView", {{"OnComplete", engine::Action<>(this, &LoginActions::_RunNextLoginAction)}});
  };
  // The close button is off, so the chain goes on by confirming, and DownloadView continues it
  // when complete.
  KOVA_Manager::Instance()
      ->DialogPush(Locale::Get("DIALOG_CONFIRM_TITLE"),
                   AssetBundleManager::ConvertSizeForAppearance(size) + Locale::Get("D_DOWNLOAD_CONFIRM"), {},
                   {this, download})
      ->CloseButtonActive(false);
  return true;
}

bool LoginActions::_ShowAnnouncementView() {
  const std::string& address = LocalPlayer::Profile().announcementUrl;
  if (!Events()->ShouldShowAnnouncementView() || address.empty()) return false;
  KOVA_Manager::Instance()->m_webView->Offer(address, {this, &LoginActions::_RunNextLoginAction});
  return true;
}

bool LoginActions::_ShowLoginBonus() {
  return Events()->ShouldShowDailyLoginRewardView() &&
         Push("LoginDailyBonusView", {{"isFromSetting", false}});
}

bool LoginActions::_ShowEventBonus() {
  return Events()->ShouldShowEventLoginRewardView() &&
         Push("LoginEventBonusView", {{"type", LoginEventBonusView::RewardType::NormalEvent}});
}

bool LoginActions::_ShowReverseLoginBonus() {
  return Events()->ShouldShowReverseLoginRewardView() &&
         Push("LoginEventBonusView", {{"type", LoginEventBonusView::RewardType::ReverseLogin}});
}

bool LoginActions::_ShowFacebookGetDiew() {
  FacebookRequestLogic* gifts = FacebookRequestLogic::GetInstance();
  if (!gifts->IsShowReceivedRequestReplies()) return false;
  // A failed request skips the gifts but not the steps after them.
  AskServer([gifts](const Action<>& then) { gifts->RequestAllFriendInfos(then); },
            {this, [] { Push("FacebookGetDiceView"); }}, {this, &LoginActions::_RunNextLoginAction});
  return true;
}

bool LoginActions::_DailyLoginCompleted() {
  // Placed behind the bonuses, so a chain ended earlier doesn't report completion.
  Events()->FirstLoginHandlingCompleted();
  return false;
}

// The home screen leaves, and that ends the chain.
bool LoginActions::_ShowBingoEvent() {
  UserMissionLogic* missions = UserMissionLogic::GetInstance();
  if (!missions->IsShowBingoView()) return false;
  const Action<> show(this, [] {
    ViewController::GetInstance()->SwitchView(
        "MissionMainView", {{"BINGO_NEW_COMPLETED", true}, {"BACK", std::string("BredStoryView")}});
  });
  AskServer([missions](const Action<>& then) { missions->GetMissionList(then); }, show,
            {this, &LoginActions::_RunNextLoginAction});
  return true;
}

bool LoginActions::_RunAppLinkEvent() {
  AppLinkHandler* links = AppLinkHandler::GetInstance();
  // The last step returns false, so the loop runs out and End brings the header back.
  if (links->IsThereAnyActionReceived()) links->ExecuteAppLinkAction();
  return false;
}
