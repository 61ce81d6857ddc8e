#pragma once

#include "app/state/GameState.h"
#include "data/account/UserAccountManager.h"

// Brings the player up to date before another state: a new login when that of the day has expired, and all
// bundles that are missing. The state option "NextState" names the state that follows, the home state unless
// it is given.
class DownloadState : public CV::GameState, public IUserAccountListener {
 public:
  static const engine::ClassInfo& Class();

  bool OnEnterDataRequest() override;
  bool OnEnter() override;
  bool WillExitDataRequest() override;
  void OnUserLoginCompleted() override;

 private:
  static engine::Routine _LeaveWhenRefused(engine::Ref<DownloadState> self);
  void _StopWaitingForLogin();
  void _Download();
  void _RunNextState();

  engine::Ref<engine::RunningRoutine> _waitingForLogin;
};
