#pragma once

#include "foundation/objects/Singleton.h"

namespace Server::Json {
struct LoginJson;
}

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

  // Today's login bonus waits to be shown, until its screen claims it. The server has given it already.
  bool ShouldShowDailyLoginRewardView() const;
  bool ShouldShowEventLoginRewardView() const;
  bool ShouldShowReverseLoginRewardView() const;
  void ClaimDailyLoginReward();
  void ClaimEventLoginReward();
  void ClaimReverseLoginReward();

  bool IsBattleEventExist() const;  // an event's or a boss's zone is shown

 private:
  bool _autoShowAnnouncement = false;
  std::string _today;  // when it was turned off; empty for never
};
