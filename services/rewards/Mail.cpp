#include "rewards/Mail.h"

namespace services {
namespace {

void AddToUser(Call& call, Json& user) {
  const int64_t waiting =
      call.database.Number("SELECT count(*) FROM mails WHERE uid = ? AND expires > ?", {call.uid, call.now});
  user["notificationList"]["newReward"] = Field(waiting);
  user["notificationList"]["newMessage"] = "0";
}

using enum Account;
constexpr Handler notYet = PENDING("listing and claiming mails");

const AddFeature feature({
    .name = "mail",
    .endpoints =
        {
            {"reward/mailbox/list", First, "", notYet},
            {"reward/mailbox/claim", First, "rewardId:int", notYet},
            {"reward/mailbox/claim_all", First, "rewardType?:int", notYet},
        },
    .steps = {{301, R"(
      CREATE TABLE mails (id INTEGER PRIMARY KEY AUTOINCREMENT, uid INTEGER, reward TEXT, title TEXT,
        message TEXT, created INTEGER, expires INTEGER);
      CREATE INDEX mailsByPlayer ON mails (uid, id))"}},
    .addToUser = AddToUser,
});

}  // namespace

void SendMail(Call& call, int64_t uid, const Reward& reward, const std::string& title,
              const std::string& message) {
  call.database.Run(
      "INSERT INTO mails (uid, reward, title, message, created, expires) VALUES (?, ?, ?, ?, ?, ?)",
      {uid, reward.Text(), title, message, call.now, call.now + call.settings.Number("mail.lifetime")});
  call.database.Run(
      "DELETE FROM mails WHERE id IN (SELECT id FROM mails WHERE uid = ? ORDER BY id DESC LIMIT -1 OFFSET ?)",
      {uid, call.settings.Number("mail.limit")});
}

}  // namespace services
