#pragma once

#include <algorithm>
#include <map>

#include "app/ApplicationControl.h"
#include "data/game/GameEnums.h"
#include "foundation/time/Timestamp.h"

namespace Server::Json {
struct LoginJson;
}

class UserProfile;

// A notice, and when the device shows it.
struct LocalNotificationInfo {
  using Type = Game::LocalNotificationType;
  Type type() const { return std::min(static_cast<Type>(id), Type::Other); }

  int32_t id;  // the game's own have that of their type
  std::string message;
  CV::Timestamp time;
};

// What the device tells the player while the game isn't running: full stamina, a reminder to come back, mails
// that expire, and what the server has to say. Each change schedules all of it anew, unless the player has
// switched notifications off.
class NotificationController : public LogicComponent<NotificationController> {
 public:
  static const engine::ClassInfo& Class();

  void ClearAllReceivedLocalNotification();
  void CancelAllScheduledLocalNotification();
  // Replaces one with the same id. An unset time is soon.
  void AddLocalNotification(int32_t id, std::string message, CV::Timestamp time);

  void UpdateServerNotification(const Server::Json::LoginJson& json);
  void UpdateUserProfileNotification(const UserProfile& profile);
  void UpdateUserMailNotification(CV::Timestamp time);
  void ResetNotificationSchedule();  // after the player's choice changed

 private:
  void _AddLocalized(LocalNotificationInfo::Type type, CV::Timestamp time);

  std::map<int32_t, LocalNotificationInfo> _localNotifications;
};
