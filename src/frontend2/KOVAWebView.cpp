/*
 * Sends a web address to the system's browser and shows a panel in the game until the player
 * closes it. Open and Offer both store the close action and set up the toggle before the panel
 * appears; Open then launches the browser at once, while Offer leaves that to a button. Closing
 * runs the action, saves the toggle's choice and ends in Exit, which drops the action and the
 * mask.
 */
#include "frontend2/KOVAWebView.h"

#include "foundation/system/NativeCallBridge.h"
#include "frontend2/KOVA_Manager.h"
#include "server/logic/UserGameEventLogic.h"
#include "ui/dialog/DialogOrder.h"

DESCRIBE(KOVAWebView, engine::Component, {"close", &KOVAWebView::closeButton},
         {"closeText", &KOVAWebView::closeButtonText}, {"today", &KOVAWebView::todayOpenToggle},
         {"offer", &KOVAWebView::_offer}, {"opened", &KOVAWebView::_opened},
         {"OnClickOpen", &KOVAWebView::OnClickOpen}, {"OnClickClose", &KOVAWebView::OnClickClose})

void KOVAWebView::Open(const std::string& url, const engine::Action<>& closeAction, bool toggleActive) {
  SetWebView(closeAction, toggleActive);
  _Show(url, false);
  OnClickOpen();
}

void KOVAWebView::Offer(const std::string& url, const engine::Action<>& closeAction) {
  SetWebView(closeAction, true);
  _Show(url, true);
  // Has to follow _Show, which sets the toggle from the saved choice and would overwrite this.
  todayOpenToggle->SetOn(true);  // once a day is enough, unless the player wants them at every return
}

void KOVAWebView::_Show(const std::string& url, bool isOffered) {
  _url = url;
  _offer->SetActive(isOffered);
  _opened->SetActive(!isOffered);
  todayOpenToggle->SetOn(!UserGameEventLogic::GetInstance()->IsNotShowAgainToday());
  Object()->SetActive(true);
  _SetMask(KOVA_Manager::Instance()->InstanceWIDAMask(2));
  DialogOrder::OpenedOnCanvas(Object());
}

void KOVAWebView::OnClickOpen() {
  // The test is case-sensitive: for an empty address or one with another scheme the panel still
  // shows, but no browser opens.
  if (_url.starts_with("https://") || _url.starts_with("http://")) NativeCallBridge::OpenUrl(_url);
}

void KOVAWebView::SetWebView(const engine::Action<>& closeAction, bool toggleActive) {
  if (closeAction) _closeAction = closeAction;
  todayOpenToggle->Object()->SetActive(toggleActive);
}

void KOVAWebView::SetButtontext(const std::string& closeText) {
  if (!closeText.empty()) closeButtonText->SetText(closeText);
}

void KOVAWebView::OnClickClose() {
  // A copy, because the action may replace or clear _closeAction while it runs.
  engine::Action<> action = _closeAction;
  action();
  // Without a visible toggle the player had no choice to make, so the saved one stays.
  if (todayOpenToggle->Object()->Active())
    UserGameEventLogic::GetInstance()->SetAnnounceOneDayTime(!todayOpenToggle->On());
  Exit();
}

// Closes the panel without running the close action, as KOVA_Manager::ClearPage needs.
void KOVAWebView::Exit() {
  Reset();
  _SetMask({});
  Object()->SetActive(false);
}

void KOVAWebView::Reset() {
  _closeAction = {};
}

// There is one at most: a forgotten one would block the screens behind it for good.
void KOVAWebView::_SetMask(engine::Ref<engine::SceneObject> mask) {
  engine::Destroy(m_WIDAMask);
  m_WIDAMask = mask;
}
