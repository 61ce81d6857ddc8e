#pragma once

#include "app/state/GameState.h"
#include "data/account/UserAccountManager.h"

namespace Server::Json {
struct ConfigJson;
}

// The base of the states that log in again before they show anything.
class LoggingInState : public CV::GameState, public IUserAccountListener {
 public:
  static const engine::ClassInfo& Class();

  bool WillExitDataRequest() override;
  void OnUnanswered() override;  // leads to the title
  void OnUserLoginCompleted() override;

 protected:
  // For `OnEnterDataRequest`: fetches the configuration, logs in and ends the step. A refusal leads to the
  // title. Where the day's login has expired it is a full one, which leaves nothing of the old page.
  void LogInAgain();

 private:
  void _OnConfiguration(const Server::Json::ConfigJson& reply);

  bool _isNewDay = false;
};
