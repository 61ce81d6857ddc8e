#include "frontend2/menu/MenuContents.h"

#include "app/LoadingController.h"
#include "app/resource/ResourceManager.h"
#include "data/account/UserAccountManager.h"
#include "data/game/ServerConfig.h"
#include "data/player/UserProfileController.h"
#include "engine/input/Input.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/account/TakeOverContents.h"
#include "frontend2/account/TwitterContents.h"
#include "frontend2/account/TwitterEventHandler.h"
#include "server/API.h"
#include "ui/DialogController.h"

using Common::Locale;
using engine::Ref;

DESCRIBE(MenuContents, engine::Component)

namespace {

Ref<KOVA_DialogBase> Push(const char* head, const char* message) {
  return KOVA_Manager::Instance()->DialogPush(Locale::Get(head), message ? Locale::Get(message) : "");
}

bool HasPassword() {
  return UserProfileController::GetInstance()->localProfile()->hasKeyCodePassword;
}

}  // namespace

// ---- Handing the account over to another device

void MenuContents::OpenTrancferDialog() {
  m_Dialog->PopOut();
  Ref<KOVA_DialogBase> dialog = Push("UI_J05_37", nullptr);
  auto contents = dialog->SetUpDialog(CV::ResourceManager::GetInstance()->Load("TakeOverContents"))
                      ->GetComponent<TakeOverContents>();
  contents->GetNewPassword()->SetPlaceholder(
      Locale::Get("UI_J05_50", "@MIN", ServerConfig::transferPWDMin, "@MAX", ServerConfig::transferPWDMax));
  contents->GetTakeOverCode()->SetValue(UserProfileController::GetInstance()->localProfile()->keyCode);
  contents->GetOldPassword()->Object()->Parent()->SetActive(HasPassword());
  contents->GetCopyButton()->onClick.Add({dialog, [contents] {
                                            engine::Input::SetClipboard(contents->GetTakeOverCode()->Value());
                                            Push("UI_J05_57", "UI_J05_64");
                                          }});
  auto enter = [dialog, contents] {
    const std::string& newPassword = contents->GetNewPassword()->Value();
    std::string oldPassword = HasPassword() ? contents->GetOldPassword()->Value() : "";
    if (!_OnPasswordChanged(newPassword, oldPassword)) return;
    UserAccountManager::GetInstance()->RebindKey(oldPassword, newPassword);
    dialog->PopOut();
  };
  dialog->SetUpDialog({dialog, enter}, {}, {dialog, &KOVA_DialogBase::PopOut});
}

bool MenuContents::_OnPasswordChanged(const std::string& newPass, const std::string& oldPass) {
  auto isLongEnough = [](const std::string& text) { return text.size() >= ServerConfig::transferPWDMin; };
  if (isLongEnough(newPass) && (!HasPassword() || (isLongEnough(oldPass) && newPass != oldPass))) return true;
  Push("LABEL_TITLE_ERR", "SUB_ERR_MSG_144");
  return false;
}

// ---- The link to the other network

void MenuContents::OnTwitterDialog() {
  Push("TWITTER_OPTION_TITLE", "TWITTER_MENU_MSG")
      ->SetUpChoice({this, &MenuContents::OnTwitterConnectDialog});
}

// It stays open, so that a mistyped PIN can be mended.
void MenuContents::OnTwitterConnectDialog() {
  Ref<KOVA_DialogBase> dialog = Push("TWITTER_OPTION_TITLE", nullptr);
  auto contents = dialog->SetUpDialog(CV::ResourceManager::GetInstance()->Load("TwitterContents"))
                      ->GetComponent<TwitterContents>();
  dialog->SetUpDialog({this, [this, contents] { _BindTwitter(contents->GetCode()); }}, {},
                      {dialog, &KOVA_DialogBase::PopOut});
  TwitterEventHandler::Instance()->StartConnect();
}

void MenuContents::_BindTwitter(const std::string& pin) {
  auto loading = LoadingController::GetInstance();
  loading->AddLoadingTask(GetIdentity());
  auto bind = [this, loading](const std::string& token, const std::string& secret) {
    loading->RemoveLoadingTask(GetIdentity());
    API::BindTwitter(token, secret, [](const Server::Json::TutorStoryList& reply) {
      if (reply.respond != 1) return DialogController::APIError::ErrorDialog(reply, API::GetCurrentRequest());
      if (reply.user)
        UserProfileController::GetInstance()->localProfile()->UpdateBasicProfile(*reply.user, false);
      KOVA_Manager::Instance()->DialogPush(Locale::Get("UI_E04_2"),
                                           Locale::Get("UI_E04_2") + Locale::Get("UI_D08_12"));
    });
  };
  auto miss = [this, loading] {
    loading->RemoveLoadingTask(GetIdentity());
    Push("TWITTER_OPTION_TITLE", "TWITTER_REBIND_MISS");
  };
  TwitterEventHandler::Instance()->GenerateAccessToken(pin, {this, bind}, {this, miss});
}

void MenuContents::OnTwitterCancelDialog() {
  auto unbind = [] {
    API::UnBindTwitter("", "", [](const Server::Json::BindJson& reply) {
      if (reply.respond != 1) return DialogController::APIError::ErrorDialog(reply, API::GetCurrentRequest());
      UserProfileController::GetInstance()->localProfile()->IsTwitterConnect = 0;
      Push("TWITTER_BIND_CANCEL", "TWITTER_BIND_CANCEL_COMP_MES");
    });
  };
  Push("TWITTER_BIND_CANCEL", "TWITTER_BIND_CANCEL_MES")->SetUpChoice(unbind);
}
