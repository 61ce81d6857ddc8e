#pragma once

#include "foundation/Singleton.h"
#include "server/Replies.h"

// What the home screen shows after a login.
class UserGameEventLogic : public Singleton<UserGameEventLogic> {
 public:
  void UpdateFirstLoginStatus(const Server::Json::LoginJson& json);
  bool autoShowAnnouncement() const { return _autoShowAnnouncement; }  // on the first login of a day

 private:
  bool _autoShowAnnouncement = false;
};
