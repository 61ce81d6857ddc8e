#include "app/state/LoggingInState.h"

#include "app/GameControl.h"
#include "app/state/GameStateController.h"
#include "data/game/ServerConfig.h"
#include "frontend2/KOVA_Manager.h"
#include "server/API.h"
#include "server/MRequestController.h"
#include "ui/DialogController.h"
#include "ui/dialog/DialogOrder.h"

DESCRIBE(LoggingInState, CV::GameState)

void LoggingInState::LogInAgain() {
  _isNewDay = GameControl::GetInstance()->IsUserLoginExpired();
  if (_isNewDay) KOVA_Manager::ClearPage();
  UserAccountManager::GetInstance()->RegisterListener(this);
  API::DataConfig({this, &LoggingInState::_OnConfiguration});
  _waiting = engine::Routine::Start(this, _LeaveWhenRefused(this));
}

void LoggingInState::_OnConfiguration(const Server::Json::ConfigJson& reply) {
  if (!_waiting) return;  // the state was left meanwhile
  if (reply.respond != 1) return DialogController::APIError::ErrorDialog(reply, API::Request());
  if (ServerConfig::GetInstance()->Setup(reply)) UserAccountManager::GetInstance()->LoginAccount(_isNewDay);
}

// A refusal ends in a dialog. When the player has closed it and nothing goes on, the title does.
engine::Routine LoggingInState::_LeaveWhenRefused(engine::Ref<LoggingInState> self) {
  co_await engine::Until([] { return !MRequestController::GetInstance()->IsBusy() && !DialogOrder::Top(); });
  self->controller->RunState(IGameState::State::LaunchState);
}

void LoggingInState::_StopWaiting() {
  if (auto waiting = std::exchange(_waiting, {})) waiting->Stop();
  UserAccountManager::GetInstance()->UnregisterListener(this);
}

void LoggingInState::OnUserLoginCompleted() {
  _StopWaiting();
  if (_isNewDay) KOVA_Manager::ClearPage();  // again: a reply that was on its way may have opened a screen
  ToNextState();
}

bool LoggingInState::WillExitDataRequest() {
  _StopWaiting();
  return true;
}
