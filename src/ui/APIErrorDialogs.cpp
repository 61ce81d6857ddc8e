// What the server layer tells the player when something went wrong.

#include "app/GameControl.h"
#include "app/LoadingController.h"
#include "app/SystemInformation.h"
#include "app/state/GameStateController.h"
#include "engine/platform/Settings.h"
#include "engine/scene/Engine.h"
#include "foundation/system/NativeCallBridge.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "server/API.h"
#include "server/BestRequest.h"
#include "ui/DialogController.h"

using APIError = DialogController::APIError;
using Type = DialogButton::ButtonType;

namespace {

// The addresses are settings with built-in defaults, and StoreOf reads them when the update dialog
// is built, not at start-up.
const engine::Setting appStoreAddress("app-store-address", "https://example.com/orlunde/ios",
                                      "the game's App Store page");
const engine::Setting googlePlayAddress("google-play-address", "https://example.com/orlunde/android",
                                        "the game's Google Play page");
const engine::Setting productAddress("product-address", "https://example.com/orlunde", "the game's web site");

constexpr const char *TitleButton = "タイトルへ", *OfficialSiteButton = "公式へ";

void GoToTitle() {
  CV::GameStateController::GetInstance()->RunState(IGameState::State::LaunchState);
}

// Chooses the fallback for missing texts, and can be nested: in TitleOf the caller's title wins,
// then the message's own, then the general error title.
std::string Or(const std::string& text, const std::string& otherwise) {
  return text.empty() ? otherwise : text;
}

std::string TitleOf(const Common::Message& message, const std::string& title) {
  return Or(title, Or(message.title, "LABEL_TITLE_ERR"));
}

// The sub-code stands in only when the main code is 0. With code 0 and subCode 12 the text ends in
// a new line with "(ERR: 12)"; with code 5 and subCode 12 it shows 5.
std::string TextOf(const Common::Message& message) {
  int32_t code = message.code != 0 ? message.code : message.subCode;
  return message.message + "\n(ERR: " + std::to_string(code) + ")";
}

// A time-out opens two dialogs. Once the request was answered, what is left of them only closes.
engine::Action<> Unanswered(const APIError::Request& request, const engine::Action<>& action) {
  // The count of answers is copied when the dialog is built and compared when the button is
  // pressed. If it was 2 then and is 3 now, the action is skipped. The copied pointer keeps the
  // request alive as long as the dialog's button may need it.
  return [request, action, answers = request->answers] {
    if (request->answers == answers) action();
  };
}
// Needs a request, because Unanswered reads its count at once. Callers that may have none check
// first.
engine::Action<> Retry(const APIError::Request& request) {
  return Unanswered(request, [request] { request->Retry(); });
}

// The buttons of a dialog of the canvas front end. Each closes it when its work is done.
struct Answers {
  // `reset` counts only together with `enter`: Push hands over neither when `enter` is empty.
  engine::Action<> enter{}, reset{};
  std::string enterText{}, resetText{};
  bool closable = true;
};
void Push(const std::string& head, const std::string& text, const Answers& answers = {}) {
  using Common::Locale;
  auto manager = KOVA_Manager::Instance();
  // Without a manager the message is dropped silently, and the caller isn't told.
  if (!manager) return;
  auto dialog = manager->DialogPush(Locale::Get(head), Locale::Get(text));
  auto closing = [dialog](const engine::Action<>& work) -> engine::Action<> {
    // An empty action is passed on empty, so that a button without work isn't given a wrapper that
    // looks like work.
    if (!work) return {};
    return [dialog, work] {
      // The work comes before the closing, so a dialog that the work opens is pushed while this
      // one is still there.
      work();
      if (dialog) dialog->PopOut();
    };
  };
  if (answers.enter) dialog->SetUpDialog(closing(answers.enter), closing(answers.reset), {});
  dialog->SetUpDialogButtonText(Locale::Get(answers.enterText), "", Locale::Get(answers.resetText));
  dialog->CloseButtonActive(answers.closable);
}

// The corner's close button is off, as the player would otherwise be left without an answer to the
// failed request.
Answers OfferRetry(const engine::Action<>& retry, const char* text = "") {
  return {.enter = retry, .enterText = text, .closable = false};
}
// The roles differ from OfferRetry: here `enter` leaves and `reset` tries again, while there
// `enter` is the retry. Swap the actions and the texts together.
Answers OfferRetryAndTitle(const engine::Action<>& retry, const engine::Action<>& giveUp) {
  return {.enter = giveUp,
          .reset = retry,
          .enterText = TitleButton,
          .resetText = "LABEL_RETRY",
          .closable = false};
}
// Who has tried again in vain may also leave.
Answers OfferRetry(const APIError::Request& request, bool canLeave, const char* text = "") {
  // With `canLeave` false, the first failure offers only a retry. After one retry the count is 1,
  // and the way to the title joins it. `text` names the button only in the first case. Both
  // actions go through Unanswered, so an old dialog can't pull the player to the title once the
  // answer is there.
  return canLeave || request->retryCount() > 0
             ? OfferRetryAndTitle(Retry(request), Unanswered(request, &GoToTitle))
             : OfferRetry(Retry(request), text);
}

// Comes back after each wait.
void ShowDeadEnd(float waitingTime, bool hasWaited = false) {
  // Pressing the button shows the loading screen, whose callback opens this dialog again with
  // `hasWaited` set. From BlockingDialog, which passes 10, the first dialog has just the wait
  // button, and each later one also offers the title.
  const engine::Action<> wait = [waitingTime] {
    LoadingController::GetInstance()->ShowLoading(waitingTime,
                                                  [waitingTime] { ShowDeadEnd(waitingTime, true); });
  };
  Push("LABEL_TITLE_ERR", "ERROR_2", hasWaited ? OfferRetryAndTitle(wait, &GoToTitle) : OfferRetry(wait));
}

// A dialog whose button is the only way on.
DialogHandler::Ptr ShowWayOn(const std::string& title, const std::string& text, const char* button,
                             const engine::Action<>& work) {
  // Unlike Push, this goes through DialogController and gives the caller a handler with which it
  // can hide the dialog.
  auto info = DialogInfo::OfMessage(title, text);
  info->AddBottomButton(button, Type::BottomOK, DialogItem::Callback(work));
  // The back key would close the dialog without running `work`, and whoever waits for that
  // callback would never go on.
  info->isBackDisabled = true;
  return DialogController::Show(info);
}

void ReturnToTitle() {
  using State = IGameState::State;
  auto* states = CV::GameStateController::GetInstance();
  // Before any state runs, Any stands in. It is neither of the two states below, so the launch
  // state is started then too.
  State now = states->currentState() ? states->currentState()->state : State::Any;
  // In the launch state or the main menu nothing happens, so pressing the button there doesn't
  // start the launch again.
  if (now != State::LaunchState && now != State::MainMenuState) states->RunState(State::LaunchState);
}

struct Store {
  std::string name, address;
};
Store StoreOf(const std::string& platform) {
  if (platform == "ios") return {"App Store", appStoreAddress.Get()};
  if (platform == "android") return {"Google Play", googlePlayAddress.Get()};
  // This build has no store to name, so a translated text takes the name's place and the web site
  // the address's.
  if (platform == "apk") return {Common::Locale::Get("UI_A03_2"), productAddress.Get()};
  return {};
}

}  // namespace

// The message isn't shown; the text is fixed. `waitingTime` matters only without a request, when
// there is nothing to send again.
void APIError::RetryDialog(const Request& request, const Message& /*msg*/, float waitingTime) {
  if (!request) return ShowDeadEnd(waitingTime);
  Push("LABEL_TITLE_ERR", "ERROR_2", OfferRetry(request, false));
}

void APIError::DailyUpdateDialog() {
  Message message = API::GetErrorMessageWithErrorCode(3);
  Push(message->title, message->message, {.enter = [] { GameControl::GetInstance()->DailyUpdate(true); }});
  // Handed back only after Push has read the title and text. The dialog's action doesn't hold the
  // message, so nothing uses it later.
  Common::Message::Return(message);
}

void APIError::MaintenanceDialog(const Json& json, const Request& request) {
  auto info = DialogInfo::OfMessage("ERROR_4", json.errorDetail.errorMessage);
  info->isBackDisabled = true;
  // Without a request the button gets an empty callback, and there is nothing to send again.
  const DialogItem::Callback retry(request ? Retry(request) : engine::Action<>());
  // The server's wait sets the countdown, so a wait of 30 starts it at 30.
  info->AddBottomButton("LABEL_RETRY", Type::BottomCountdown, retry, true, SfxId::SE_0000)->countdown =
      json.errorDetail.wait;
  // Both are captured by copy, because the page is opened long after the caller's references may
  // have ended. The callback given to the web view builds this dialog anew from the same data,
  // with the countdown at its first value.
  auto openPage = [json, request](const std::string&) {
    KOVA_Manager::Instance()->OpenWebView(
        json.m_web_addr, [json, request] { MaintenanceDialog(json, request); }, false);
  };
  info->AddBottomButton(OfficialSiteButton, Type::BottomOK, openPage, true, SfxId::SE_0000);
  Show(info);
}

void APIError::AppUpdateDialog() {
  Store store = StoreOf(CV::SystemInformation::platform());
  // The address is copied into the action, since `store` is gone by the time the button is
  // pressed.
  auto update = [address = store.address] { NativeCallBridge::OpenUrl(address); };
  Push("DIALOG_CONFIRM_TITLE", Common::Locale::Get("UI_A03_1", "@STORE", store.name),
       {.enter = update, .enterText = "LABEL_UPDATE", .closable = false});
}

// The flag is ignored here: the only way on is the title, whatever the caller passes.
void APIError::BannedAcDialog(const Json& json, bool) {
  ShowWayOn("LABEL_TITLE_ERR", Or(json.errorDetail.displayMessage, "ERROR_8"), "LABEL_OK", &ReturnToTitle);
}

void APIError::BannedAcDialog() {
  Push("LABEL_TITLE_ERR", "ERROR_6");
}

void APIError::DeletePpDialog() {
  Push("LABEL_TITLE_ERR", "ERROR_7");
}

void APIError::NoticeDialog(const Json& json, bool quitApp) {
  // The action is set even when the app should go on. It then does nothing itself, and the wrapper
  // in Push just closes the dialog.
  auto quit = [quitApp] {
    if (quitApp) engine::Engine::Quit();
  };
  Push("LABEL_TITLE_ERR", Or(json.errorDetail.displayMessage, "ERROR_8"), {.enter = quit});
}

void APIError::LoginKickDialog(const Json& json) {
  Push("LABEL_TITLE_ERR", Or(json.errorDetail.displayMessage, "ERROR_9"), {.enter = &engine::Engine::Quit});
}

DialogHandler::Ptr APIError::CannotSaveDialog(engine::Action<> callback) {
  return ShowWayOn("LABEL_TITLE_ERR", "ERROR_CANNOT_SAVE", "LABEL_RETRY", callback);
}

DialogHandler::Ptr APIError::AssetBundleDialog(engine::Action<> callback) {
  return ShowWayOn("LABEL_TITLE_ERR", "ERROR_10", "LABEL_RETRY", callback);
}

void APIError::ErrorDialog(const Json& json, const Request& request, const std::string& title) {
  Message message = API::GetErrorMessageFromJson(json);
  // Passing false keeps the title button away until the request has been retried once.
  ErrorDialog(message, request, false, title);
  Common::Message::Return(message);
}

void APIError::ErrorDialog(const Message& msg, const Request& request, bool enable_title_btn,
                           const std::string& title2) {
  Answers answers;
  // Without a request the answers keep their defaults: no action, and a dialog that can be closed.
  if (request) answers = OfferRetry(request, enable_title_btn, "LABEL_RETRY");
  Push(TitleOf(*msg, title2), TextOf(*msg), answers);
}

void APIError::ErrorDialog(const Json& json, engine::Action<> callback, const std::string& title) {
  Message message = API::GetErrorMessageFromJson(json);
  ErrorDialog(message, std::move(callback), title);
  Common::Message::Return(message);
}

// Takes the DialogController path, so `callback` runs from the single OK button and the back key
// can't skip it.
void APIError::ErrorDialog(const Message& msg, engine::Action<> callback, const std::string& title2) {
  ShowWayOn(TitleOf(*msg, title2), TextOf(*msg), "LABEL_OK", callback);
}
