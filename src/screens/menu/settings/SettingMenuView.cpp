/*
 * Builds the settings menu as a dialog with one button per entry, and carries out what each entry
 * does: push another screen, open a link or ask a question first. Linking Twitter takes three
 * steps, from a question to a dialog for the PIN and on to the binding, while unlinking needs only
 * the question. The menu dialog is kept in `_menu`, because unlinking has to close it.
 */
#include "screens/menu/settings/SettingMenuView.h"

#include "app/state/GameStateController.h"
#include "data/game/ServerConfig.h"
#include "data/game/SettingLinks.h"
#include "frontend2/account/TwitterEventHandler.h"
#include "frontend2/account/TwitterLink.h"
#include "screens/menu/profile/ProfileEdits.h"
#include "screens/menu/settings/SettingPreferenceView.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserInventoryLogic.h"
#include "ui/DialogController.h"
#include "ui/dialog/DialogInput.h"

using ButtonType = DialogButton::ButtonType;
using Self = SettingMenuView;

DESCRIBE(SettingMenuView, FolderDialogView)

namespace {

// Only OK runs `onYes`; Cancel has an empty callback. The action is captured by copy, so it is
// still there however late the player answers.
void Ask(const char* title, const char* message, const engine::Action<>& onYes) {
  DialogController::Show(title, message, "LABEL_CANCEL", ButtonType::BottomCancel, {}, "LABEL_OK",
                         ButtonType::BottomOK, [onYes](const std::string&) { onYes(); });
}

}  // namespace

void SettingMenuView::OnEnterDidFinish() {
  using Entry = std::pair<const char*, void (Self::*)()>;
  constexpr int Height = 725;
  _menu = DialogInfo::Make();
  _menu->title = "LABEL_SETTING";
  _menu->maxHeight = Height;
  // Each entry pairs a label with the method it calls. The last one is chosen by the state of the
  // link at this moment and does not change while the menu is open.
  std::vector<Entry> entries{{"UI_J03_01", &Self::_ShowSetting},
                             {"UI_J03_05", &Self::_ShowDevelopmentTeam},
                             {"UI_J03_06", &Self::_ShowTermsOfUse},
                             {"UI_J03_02", &Self::_ShowLoginBonus},
                             {"UI_J05_37", &Self::OpenTrancferDialog},
                             LocalPlayer::Profile().IsTwitterConnect
                                 ? Entry("TWITTER_BIND_CANCEL", &Self::OnTwitterCancelDialog)
                                 : Entry("TWITTER_OPTION_TITLE", &Self::OnTwitterDialog)};
  // The profile goes in front of the finished list, so the other entries keep their order.
  if (viewOptions().Get<bool>("PROFILE"))
    entries.insert(entries.begin(), {"UI_J05_1", &Self::_ShowPlayerProfile});
  for (const Entry& entry : entries) {
    // The method pointer is copied into the callback, because `entries` is gone by the time a
    // button is tapped.
    DialogItem::Callback open{this, [this, method = entry.second](const std::string&) { (this->*method)(); }};
    _menu->AddLine({DialogButton::Make(entry.first, ButtonType::Menu, open)
                        ->SetAlignment(DialogItem::Alignment::Center)});
  }
  _menu->AddBottomButton("LABEL_OK", ButtonType::BottomOK);
  _ShowInDialog(_menu);
}

void SettingMenuView::_ShowSetting() {
  CV::ViewController::GetInstance()->PushView("SettingPreferenceView",
                                              {{"Layout", SettingPreferenceView::Layout::normal}});
}

void SettingMenuView::_ShowDevelopmentTeam() {
  CV::ViewController::GetInstance()->PushView("CreditView");
}

void SettingMenuView::_ShowPlayerProfile() {
  // The screen is pushed from the callback of the request, not beside it, so it opens only once
  // the request has called back.
  UserPortfolioLogic::GetInstance()->RequestLocalPortfolio(
      {this, [] { CV::ViewController::GetInstance()->PushView("PlayerInfoView"); }});
}

void SettingMenuView::_ShowSocialLink() {
  CV::ViewController::GetInstance()->PushView("SocialLinkView");
}

void SettingMenuView::_ShowTermsOfUse() {
  // Without a link to the terms in the login data a tap does nothing.
  if (const auto& terms = UserProfile::loginData()->settingLinks.termOfServices) terms->OpenUrl();
}

void SettingMenuView::_ShowLoginBonus() {
  Ask("DIALOG_CONFIRM_TITLE", "BACK_TITLE_CONFIRM",
      [] { CV::GameStateController::GetInstance()->RunState(IGameState::State::LaunchState); });
}

void SettingMenuView::OpenTrancferDialog() {
  ProfileEdits::ShowHandOver();
}

// ---- The link to the other network

void SettingMenuView::OnTwitterDialog() {
  // The first step of linking. OK leads on to `OnTwitterConnectDialog`, and Cancel ends it here.
  Ask("TWITTER_OPTION_TITLE", "TWITTER_MENU_MSG", {this, &Self::OnTwitterConnectDialog});
}

void SettingMenuView::OnTwitterConnectDialog() {
  // When no connection is possible the method ends without a dialog.
  if (!TwitterEventHandler::CanConnect()) return;
  auto info = DialogInfo::OfMessage("TWITTER_OPTION_TITLE", "TWITTER_CONNECT_MES");
  info->AddLine({DialogInput::Make("PIN")
                     ->SetCharacterLimit(ServerConfig::playerNameLimit)
                     ->SetAlignment(DialogItem::Alignment::Center)});
  info->AddBottomButton("LABEL_BACK", ButtonType::BottomCancel);
  info->AddBottomButton("LABEL_OK", ButtonType::BottomOK);
  // Runs with the result of the PIN dialog. Any button but OK leaves without binding; after OK one
  // of the two actions reports how it went.
  auto bind = [this](const DialogResult& result) {
    if (result.buttonName != "LABEL_OK") return;
    TwitterLink::Bind(
        *this, result.GetInputField("PIN"),
        [] { DialogController::Show("Twitter連携完了", "Twitter引き継ぎ連携登録が完了しました"); },
        [] { DialogController::Show("TWITTER_OPTION_TITLE", "連携認証に失敗しました"); });
  };
  info->resultCallback = {this, bind};
  DialogController::Show(info);
  // Connecting starts once the dialog has been shown. The binding itself waits for the PIN that is
  // entered there.
  TwitterEventHandler::Instance()->StartConnect();
}

void SettingMenuView::OnTwitterCancelDialog() {
  // The menu is hidden before the request goes out, so it closes whatever the outcome. Only the
  // message waits for `Unbind` to call back.
  auto unbind = [this] {
    _menu->Hide();  // its entry would be out of date
    TwitterLink::Unbind(
        [] { DialogController::Show("TWITTER_BIND_CANCEL", "TWITTER_BIND_CANCEL_COMP_MES"); });
  };
  Ask("TWITTER_BIND_CANCEL", "TWITTER_BIND_CANCEL_MES", {this, unbind});
}
