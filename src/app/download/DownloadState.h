#pragma once

#include "app/state/LoggingInState.h"

// Brings the player up to date before another state: a new login when that of the day has expired, and all
// bundles that are missing. The state option "NextState" names the state that follows, the home state unless
// it is given.
class DownloadState : public LoggingInState {
 public:
  static const engine::ClassInfo& Class();

  bool OnEnterDataRequest() override;
  bool OnEnter() override;

 private:
  void _Download();
  void _RunNextState();
};
