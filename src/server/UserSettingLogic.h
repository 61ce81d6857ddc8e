#pragma once

#include "foundation/Singleton.h"
#include "server/Replies.h"

// The player's settings on this device.
class UserSettingLogic : public Singleton<UserSettingLogic> {
 public:
  // Takes over the server's copy, which comes with a login.
  void UpdateBasic(const std::optional<Server::Json::UserDataJson>& userData);
};
