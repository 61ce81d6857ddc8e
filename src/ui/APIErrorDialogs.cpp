// What the server layer tells the player when something went wrong.

#include "app/LoadingController.h"
#include "app/NativeCallBridge.h"
#include "app/SystemInformation.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "engine/Engine.h"
#include "engine/Pending.h"
#include "engine/Settings.h"
#include "foundation/Locale.h"
#include "server/API.h"
#include "server/BestRequest.h"
#include "ui/DialogController.h"

using APIError = DialogController::APIError;
using Button = DialogController::Button;
using Type = DialogButton::ButtonType;

namespace {

const engine::Setting appStoreAddress("app-store-address", "https://example.com/orlunde/ios",
                                      "the game's App Store page");
const engine::Setting googlePlayAddress("google-play-address", "https://example.com/orlunde/android",
                                        "the game's Google Play page");
const engine::Setting productAddress("product-address", "https://example.com/orlunde", "the game's web site");

constexpr const char *TitleButton = "タイトルへ", *OfficialSiteButton = "公式へ";

std::string Or(const std::string& text, const std::string& otherwise) {
  return text.empty() ? otherwise : text;
}

std::string TitleOf(const Common::Message& message, const std::string& title) {
  return Or(title, Or(message.title, "LABEL_TITLE_ERR"));
}

std::string TextOf(const Common::Message& message) {
  int32_t code = message.code != 0 ? message.code : message.subCode;
  return message.message + "\n(ERR: " + std::to_string(code) + ")";
}

DialogItem::Callback Retry(const APIError::Request& request) {
  return [request](const std::string&) { request->Retry(); };
}

void ReturnToTitle() {
  using State = IGameState::State;
  auto* states = CV::GameStateController::GetInstance();
  State now = states->currentState() ? states->currentState()->state : State::Any;
  if (now != State::LaunchState && now != State::MainMenuState) states->RunState(State::LaunchState);
}

struct Store {
  std::string name, address;
};
Store StoreOf(const std::string& platform) {
  if (platform == "ios") return {"App Store", appStoreAddress.Get()};
  if (platform == "android") return {"Google Play", googlePlayAddress.Get()};
  if (platform == "apk") return {Common::Locale::Get("UI_A03_2"), productAddress.Get()};
  return {};
}

}  // namespace

// Comes back after each wait until a request gets through or the game ends.
void APIError::RetryDialog(const Request& request, float waitingTime) {
  auto again = [waitingTime](const std::string&) {
    LoadingController::GetInstance()->ShowLoading(waitingTime,
                                                  [waitingTime] { RetryDialog(nullptr, waitingTime); });
  };
  Show("LABEL_TITLE_ERR", "ERROR_2",
       {Button{"LABEL_RETRY", Type::BottomOK, request ? Retry(request) : again}});
}

void APIError::DailyUpdateDialog() {
  Message message = API::GetErrorMessageWithErrorCode(3);
  Show(message->title, message->message, [](const std::string&) { PENDING("the daily login"); });
  Common::Message::Return(message);
}

void APIError::MaintenanceDialog(const Json& json, const Request& request) {
  auto info = DialogInfo::Make();
  info->title = "ERROR_4";
  info->AddLine(
      {DialogLabel::Make(json.errorDetail.errorMessage)->SetAlignment(DialogItem::Alignment::Center)});
  info->AddBottomButton("LABEL_RETRY", Type::BottomCountdown, Retry(request), true, SfxId::SE_0000)
      ->countdown = json.errorDetail.wait;
  // The page opens outside the game; the dialog is there again when the player comes back.
  info->AddBottomButton(
      OfficialSiteButton, Type::BottomOK,
      [json, request](const std::string&) {
        NativeCallBridge::OpenUrl(json.m_web_addr);
        MaintenanceDialog(json, request);
      },
      true, SfxId::SE_0000);
  Show(info);
}

// The game can't go on without the update, so the dialog comes back.
void APIError::AppUpdateDialog() {
  Store store = StoreOf(CV::SystemInformation::platform());
  auto update = [address = store.address](const std::string&) {
    NativeCallBridge::OpenUrl(address);
    AppUpdateDialog();
  };
  Show("DIALOG_CONFIRM_TITLE", Common::Locale::Get("UI_A03_1", "@STORE", store.name),
       {Button{"LABEL_UPDATE", Type::BottomOK, update}});
}

void APIError::BannedAcDialog(const Json& json, bool) {
  Show("LABEL_TITLE_ERR", Or(json.errorDetail.displayMessage, "ERROR_8"), [](const std::string&) {
    ReturnToTitle();
    CV::ViewController::GetInstance()->SetTitleBerVisible(false);
  });
}

void APIError::DeletePpDialog() {
  Show("LABEL_TITLE_ERR", "ERROR_7");
}

void APIError::NoticeDialog(const Json& json, bool quitApp) {
  Show("LABEL_TITLE_ERR", Or(json.errorDetail.displayMessage, "ERROR_8"), [quitApp](const std::string&) {
    if (quitApp) engine::Engine::Quit();
  });
}

void APIError::LoginKickDialog(const Json& json) {
  Show("LABEL_TITLE_ERR", Or(json.errorDetail.displayMessage, "ERROR_9"),
       [](const std::string&) { engine::Engine::Quit(); });
}

DialogHandler::Ptr APIError::AssetBundleDialog(engine::Action<> callback) {
  return Show("LABEL_TITLE_ERR", "ERROR_10",
              {Button{"LABEL_RETRY", Type::BottomOK, [callback](const std::string&) { callback(); }}});
}

void APIError::ErrorDialog(const Json& json, const Request& request, const std::string& title) {
  Message message = API::GetErrorMessageFromJson(json);
  ErrorDialog(message, request, false, title);
  Common::Message::Return(message);
}

void APIError::ErrorDialog(const Message& msg, const Request& request, bool enable_title_btn,
                           const std::string& title2) {
  std::vector<Button> buttons;
  if (request && enable_title_btn)
    buttons.push_back({TitleButton, Type::BottomCancel, [](const std::string&) {
                         CV::GameStateController::GetInstance()->RunState(IGameState::State::LaunchState);
                       }});
  if (request)
    buttons.push_back({"LABEL_RETRY", Type::BottomOK, Retry(request)});
  else
    buttons.push_back({"LABEL_OK"});
  Show(TitleOf(*msg, title2), TextOf(*msg), std::move(buttons));
}

void APIError::ErrorDialog(const Json& json, engine::Action<> callback, const std::string& title) {
  Message message = API::GetErrorMessageFromJson(json);
  ErrorDialog(message, std::move(callback), title);
  Common::Message::Return(message);
}

void APIError::ErrorDialog(const Message& msg, engine::Action<> callback, const std::string& title2) {
  Show(TitleOf(*msg, title2), TextOf(*msg), [callback](const std::string&) { callback(); });
}
