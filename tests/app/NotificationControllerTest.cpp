/*
 * Checks which notices are scheduled on the device as the server's list, stamina, mail and the
 * player's setting change. Scheduled writes them as text with their seconds from Now, so that one
 * comparison covers texts, times and order.
 */
#include "app/NotificationController.h"
#include "data/Model.h"
#include "data/account/AccountReplies.h"
#include "data/player/UserPrefs.h"
#include "data/player/UserProfile.h"
#include "engine/platform/Device.h"

namespace {

struct NotificationControllerTest : ModelTest {
  static std::string Scheduled() {
    std::string all;
    for (const auto& notice : engine::Device::Scheduled())
      all += notice.text + "@" + std::to_string(notice.unixSeconds - Now) + " ";
    return all;
  }
};

TEST_F(NotificationControllerTest, FollowThePlayer) {
  Texts({{"NOTIFICATION_MESSAGE_1", "full"},
         {"NOTIFICATION_MESSAGE_3", "back"},
         {"NOTIFICATION_MESSAGE_4", "mail"}});
  auto notifications = NotificationController::GetInstance();
  Server::Json::LoginJson login;
  // The empty, the past and the damaged entry are dropped, and a time of 0 becomes 30 seconds from
  // the present.
  login.data.notification = {{"1|event|" + std::to_string(Now + 50), "", "2|over|" + std::to_string(Now - 5),
                              "3|soon|0", "damaged"}};
  notifications->UpdateServerNotification(login);
  EXPECT_EQ(Scheduled(), "back@259200 event@50 soon@30 ");

  UserProfile profile;
  Server::Json::UserJson user;
  // One point of stamina is missing, which puts "full" at 180 seconds.
  user.currentStamina = "99";
  user.maxStamina = "100";
  user.lastStaminaRecharge = user.lastTicketRecharge = user.freeDrawCooldownTime = std::to_string(Now);
  profile.UpdateBasicProfile(user, true);
  EXPECT_EQ(Scheduled(), "full@180 back@259200 event@50 soon@30 ");
  Pass(60);
  notifications->UpdateUserMailNotification(CV::Timestamp(Now + 100));
  // A minute later the event at 50 is past and gone, and "soon" has moved to 60 + 30.
  EXPECT_EQ(Scheduled(), "full@180 back@259200 mail@100 soon@90 ");

  // This one setting silences the other notices as well, and switching it on brings them back.
  UserPrefs::fullStaminaNotificationEnabled.Set(false);
  notifications->ResetNotificationSchedule();
  EXPECT_EQ(Scheduled(), "");
  UserPrefs::fullStaminaNotificationEnabled.Set(true);
  notifications->ResetNotificationSchedule();
  EXPECT_EQ(Scheduled(), "full@180 back@259200 mail@100 soon@90 ");
}

}  // namespace
