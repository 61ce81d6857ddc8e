/*
 * Collects notices in a map by id and copies those still to come to the device's schedule. The
 * Update methods change their entries and then call ResetNotificationSchedule, which cancels
 * everything and schedules the map again. AddLocalNotification changes the map only, so its caller
 * has to see to the schedule.
 */
#include "app/NotificationController.h"

#include "data/account/AccountReplies.h"
#include "data/player/UserPrefs.h"
#include "data/player/UserProfile.h"
#include "data/records/RecordList.h"
#include "engine/platform/Device.h"
#include "foundation/system/Debug.h"
#include "foundation/system/Watchdog.h"
#include "foundation/text/Locale.h"
#include "foundation/time/ServerTime.h"

using Common::ServerTime;
using NotificationType = LocalNotificationInfo::Type;

DESCRIBE(NotificationController, engine::Component)

static constexpr int32_t FromServer = 100;  // the ids of the server's entries come after it
// The first is 259200 seconds, three days.
static constexpr int32_t ComeBackSeconds = 3 * 24 * 3600, SoonSeconds = 30;

void NotificationController::ClearAllReceivedLocalNotification() {
  engine::Device::ClearDelivered();
}
void NotificationController::CancelAllScheduledLocalNotification() {
  Watchdog::Log("CancelAllScheduledLocalNotification");
  engine::Device::CancelScheduled();
}

void NotificationController::AddLocalNotification(int32_t id, std::string message, CV::Timestamp time) {
  _localNotifications[id] = {id, std::move(message), time};
}
void NotificationController::_AddLocalized(NotificationType type, CV::Timestamp time) {
  // The type's number is both the map's id and the end of the text's key: type 2 reads
  // "NOTIFICATION_MESSAGE_2". So there is one notice per type, and a new type needs a text.
  auto id = static_cast<int32_t>(type);
  AddLocalNotification(id, Common::Locale::Get("NOTIFICATION_MESSAGE_" + std::to_string(id)), time);
}

void NotificationController::UpdateServerNotification(const Server::Json::LoginJson& json) {
  // Each login moves this reminder three days ahead, so it appears only to players who stay away
  // that long.
  _AddLocalized(NotificationType::NDayLogin, ServerTime::UnixTimestampNow() + ComeBackSeconds);
  EachRecord(json.data.notification, "notification", [this](std::string_view record) {
    int32_t id = 0;
    std::string message;
    CV::Timestamp time;
    Record(record, 3)(id, message, time);
    // The server's id 5 becomes 105, which keeps it from replacing a notice of the game's own.
    AddLocalNotification(id + FromServer, std::move(message), time);
  });
  ResetNotificationSchedule();
}
void NotificationController::UpdateUserProfileNotification(const UserProfile& profile) {
  _AddLocalized(NotificationType::FullStamina, profile.fullStaminaTimestamp());
  ResetNotificationSchedule();
}
void NotificationController::UpdateUserMailNotification(CV::Timestamp time) {
  _AddLocalized(NotificationType::RewardExpire, time);
  ResetNotificationSchedule();
}

void NotificationController::ResetNotificationSchedule() {
  // Comes before the look at the player's choice, so that switching notifications off also removes
  // what was scheduled earlier.
  CancelAllScheduledLocalNotification();
  if (!UserPrefs::fullStaminaNotificationEnabled()) return;
  CV::Timestamp now = ServerTime::UnixTimestampNow();
  for (const auto& [id, info] : _localNotifications) {
    if (!(info.time > now)) continue;
    // If now is 1000, an unset time becomes 1030 and 1500 stays as it is; 900 has been skipped
    // above.
    CV::Timestamp time = info.time.isAny() ? now + SoonSeconds : info.time;
    Debug::Log("Notification: id " + std::to_string(id) + ", " + time.ToStringFull() + ", " +
               std::to_string(time - now));
    // The id isn't passed on, so a changed notice reaches the device by scheduling the whole map
    // again.
    engine::Device::Schedule({engine::Device::ProductName(), info.message, time.time});
  }
}
