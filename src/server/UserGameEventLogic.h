#pragma once

#include "foundation/objects/Singleton.h"
#include "server/Replies.h"

// What the home screen shows after a login.
class UserGameEventLogic : public Singleton<UserGameEventLogic> {
 public:
  void Init();

  void UpdateFirstLoginStatus(const Server::Json::LoginJson& json);
  bool autoShowAnnouncement() const { return _autoShowAnnouncement; }  // on the first login of a day
  void FirstLoginHandlingCompleted() { _autoShowAnnouncement = false; }

  // The announcement shows until the player turns it off for the day.
  bool ShouldShowAnnouncementView() const { return _autoShowAnnouncement || IsNotShowAgainToday(); }
  bool IsNotShowAgainToday() const;  // false: it is turned off
  void SetAnnounceOneDayTime(bool reset);

 private:
  bool _autoShowAnnouncement = false;
  std::string _today;  // when it was turned off; empty for never
};
