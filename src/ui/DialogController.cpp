#include "ui/DialogController.h"

#include "debug/Watchdog.h"
#include "engine/Pending.h"
#include "server/API.h"

namespace {
void Show(const std::string& name, const std::string& text) {
  Watchdog::LogError(name + ": " + text);
  PENDING("dialogs");
}
}  // namespace

void DialogController::APIError::ErrorDialog(const Server::Json::BaseJson& json, const Request& request,
                                             const std::string& title) {
  Message message = API::GetErrorMessageFromJson(json);
  ErrorDialog(message, request, false, title);
  Common::Message::Return(message);
}
void DialogController::APIError::ErrorDialog(const Server::Json::BaseJson& json,
                                             const engine::Action<>& callback, const std::string& title) {
  ErrorDialog(json, Request(), title);
  callback();
}
void DialogController::APIError::ErrorDialog(const Message& msg, const Request& /*request*/,
                                             bool /*enable_title_btn*/, const std::string& /*title2*/) {
  Show("ErrorDialog", msg->message + "\n(ERR: " + std::to_string(msg->code ? msg->code : msg->subCode) + ")");
}
void DialogController::APIError::DailyUpdateDialog() {
  Show("DailyUpdateDialog", "");
}
void DialogController::APIError::MaintenanceDialog(const Server::Json::BaseJson& json,
                                                   const Request& /*request*/) {
  Show("MaintenanceDialog", json.errorDetail.errorMessage);
}
void DialogController::APIError::AppUpdateDialog() {
  Show("AppUpdateDialog", "");
}
void DialogController::APIError::BannedAcDialog(const Server::Json::BaseJson& json, bool /*quitApp*/) {
  Show("BannedAcDialog", json.errorDetail.displayMessage);
}
void DialogController::APIError::DeletePpDialog() {
  Show("DeletePpDialog", "");
}
void DialogController::APIError::NoticeDialog(const Server::Json::BaseJson& json, bool quitApp) {
  Show(quitApp ? "NoticeDialog before quitting" : "NoticeDialog", json.errorDetail.displayMessage);
}
void DialogController::APIError::LoginKickDialog(const Server::Json::BaseJson& json) {
  Show("LoginKickDialog", json.errorDetail.displayMessage);
}
void DialogController::APIError::AssetBundleDialog(engine::Action<> /*callback*/) {
  Show("AssetBundleDialog", "");
}
