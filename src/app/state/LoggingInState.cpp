/*
 * Repeats the login before a state shows its content. It registers itself with the account
 * manager, fetches the configuration and hands it to the login, whose completion ends the step
 * through ToNextState. _isNewDay, read once at the start, decides the kind of login and whether
 * the page is cleared.
 */
#include "app/state/LoggingInState.h"

#include "app/GameControl.h"
#include "app/state/GameStateController.h"
#include "data/account/AccountReplies.h"
#include "data/game/ServerConfig.h"
#include "frontend2/KOVA_Manager.h"
#include "server/API.h"
#include "ui/DialogController.h"

DESCRIBE(LoggingInState, CV::GameState)

void LoggingInState::LogInAgain() {
  _isNewDay = GameControl::GetInstance()->IsUserLoginExpired();
  if (_isNewDay) KOVA_Manager::ClearPage();
  UserAccountManager::GetInstance()->RegisterListener(this);
  API::DataConfig({this, &LoggingInState::_OnConfiguration});
}

void LoggingInState::OnUnanswered() {
  controller->RunState(IGameState::State::LaunchState);
}

void LoggingInState::_OnConfiguration(const Server::Json::ConfigJson& reply) {
  if (controller->nextState()) return;  // the state is being left
  if (reply.respond != 1) return DialogController::APIError::ErrorDialog(reply, API::Request());
  // The login needs a configuration that Setup accepted; where Setup returns false, none starts
  // from here.
  if (ServerConfig::GetInstance()->Setup(reply)) UserAccountManager::GetInstance()->LoginAccount(_isNewDay);
}

void LoggingInState::OnUserLoginCompleted() {
  UserAccountManager::GetInstance()->UnregisterListener(this);
  if (_isNewDay) KOVA_Manager::ClearPage();  // again: a reply that was on its way may have opened a screen
  ToNextState();
}

bool LoggingInState::WillExitDataRequest() {
  // The state may be left before its login completes, so the listener comes off here as well.
  UserAccountManager::GetInstance()->UnregisterListener(this);
  return true;
}
