// The present box. A mail that has been claimed is gone.
#include "rewards/Mail.h"

#include "cards/Cards.h"

namespace services {
namespace {

constexpr int unknownMail = 401, expiredMail = 402;

struct Mail {
  int64_t id = 0, kind = 0;
  Reward reward;
  std::string title, message;
  int64_t created = 0, expires = 0;
};

std::string MailRecord(const Mail& mail) {
  // TakeMail deletes the row of a claimed mail, so a mail read from the table is unclaimed.
  // ClaimAll also writes the mails it has just taken with this constant.
  constexpr bool isClaimed = false;
  // SendMail stores a reward with commas, but here its parts are joined by a bar, so 500 coins go
  // out as "1|500|".
  return Record({mail.id, mail.kind, mail.reward.Text('|'), mail.title, mail.message, mail.created,
                 mail.expires, isClaimed});
}

// Those of the player that meet a condition on one value, the newest first. What the box can't show yet comes
// up as soon as it has room.
std::vector<Mail> FindMails(Call& call, const std::string& condition, int64_t value) {
  // The condition becomes part of the SQL text, so it has to be a constant of this code with
  // exactly one question mark. That mark takes the value, between the uid and the limit. The row
  // indexes below follow the order of the selected columns.
  std::vector<Mail> mails;
  for (const Database::Row& row :
       call.database.Run("SELECT id, kind, reward, title, message, created, expires FROM mails "
                         "WHERE uid = ? AND " +
                             condition + " ORDER BY id DESC LIMIT ?",
                         {call.uid, value, call.settings.Number("mail.limit")})) {
    mails.push_back({ToNumber(row[0]), ToNumber(row[1]), ReadReward(row[2]), row[3], row[4], ToNumber(row[5]),
                     ToNumber(row[6])});
  }
  return mails;
}

std::vector<Mail> WaitingMails(Call& call) {
  // A mail that expires at this very second no longer waits. Claim draws the line at the same
  // point.
  return FindMails(call, "expires > ?", call.now);
}

// False, and the mail stays, while the player has no room for what it holds.
bool TakeMail(Call& call, const Mail& mail) {
  // This comes before the DELETE, so a mail without room is left as it was.
  if (!HasRoomFor(call.player(), mail.reward)) return false;
  call.database.Run("DELETE FROM mails WHERE id = ?", {mail.id});  // what it holds may bring a new one
  Receive(call, call.player(), mail.reward);
  return true;
}

void ListMails(Call& call) {
  Json& records = call.reply["data"]["rewards"] = Json::array();
  for (const Mail& mail : WaitingMails(call)) records.push_back(MailRecord(mail));
}

void Claim(Call& call) {
  // The search covers the player's own mails, so the id of another player's mail finds nothing. It
  // doesn't filter by time, which lets an expired mail get a refusal of its own.
  const std::vector<Mail> found = FindMails(call, "id = ?", call.parameters.Number("rewardId"));
  if (found.empty()) throw Refusal(unknownMail, "no such mail in this box");
  const Mail& mail = found[0];
  if (mail.expires <= call.now) throw Refusal(expiredMail, "the mail has expired");
  // Without room the reply is no refusal: data stays empty and the mail keeps waiting.
  Json data = Json::object();
  // ListReward looks up a card in the inventory, so it has to follow the Receive inside TakeMail.
  if (TakeMail(call, mail)) ListReward(data, call.player(), mail.reward);
  call.reply["data"] = std::move(data);
  ReplyBelongings(call);
}

// The game would take "claimedRewardIds" for a sign that nothing was received.
void ClaimAll(Call& call) {
  const int64_t onlyType = call.parameters.Number("rewardType");
  Json data = {{"claimedReward", Json::array()}, {"rewards", Json::array()}};
  std::map<std::pair<Reward::Type, int64_t>, int64_t> sums;  // by type and id
  // The loop runs over a list read beforehand. Rows that TakeMail deletes don't disturb it, and
  // mails that arrive meanwhile are left for a later request.
  for (const Mail& mail : WaitingMails(call)) {
    const Reward& reward = mail.reward;
    // A rewardType of 0 claims every type. The type is tested first, because TakeMail already
    // hands out the reward.
    const bool isTaken = (onlyType == 0 || reward.type == onlyType) && TakeMail(call, mail);
    data[isTaken ? "claimedReward" : "rewards"].push_back(MailRecord(mail));
    if (!isTaken) continue;
    // ListReward overwrites the entry of a kind, so it gets the running sum: after mails of 500
    // and 300 coins the reply says 800, not 300.
    const int64_t sum = sums[{reward.type, reward.id}] += reward.amount;
    ListReward(data, call.player(), {reward.type, sum, reward.id});
  }
  call.reply["data"] = std::move(data);
  ReplyBelongings(call);
}

void Welcome(Call& call, Player& player) {
  if (!call.settings.Number("newPlayer.mails")) return;
  for (const Fields& row : call.lists.Rows("welcomeMails")) {
    SendMail(call, player.uid, ReadReward(row.Text("reward")), row.Text("title"), row.Text("message"),
             static_cast<MailKind>(row.Number("kind")));
  }
}

void SendEach(Call& call, int64_t uid, const std::string& rewards) {
  // Each reward gets a mail of its own, so "1,500, 2,10," sends two.
  for (const Reward& reward : ReadRewards(rewards))
    SendMail(call, uid, reward, call.settings.Text("mail.title"), call.settings.Text("mail.message"));
}

void AddMails(Call& call, Json& user) {
  const int64_t waiting =
      call.database.Number("SELECT count(*) FROM mails WHERE uid = ? AND expires > ?", {call.uid, call.now});
  user["notificationList"]["newReward"] = Field(waiting);
  user["notificationList"]["newMessage"] = "0";
}

using enum Account;

// Step 310 gives older mails the kind 2, which is MailKind::Reward. The index on uid and id serves
// the lookup of one player's mails in the order of their ids.
const AddFeature mailFeature({
    .name = "mail",
    .endpoints =
        {
            {"reward/mailbox/list", First, "", ListMails},
            {"reward/mailbox/claim", First, "rewardId:int", Claim},
            {"reward/mailbox/claim_all", First, "rewardType?:int", ClaimAll},
        },
    .steps = {{301, R"(
      CREATE TABLE mails (id INTEGER PRIMARY KEY AUTOINCREMENT, uid INTEGER, reward TEXT, title TEXT,
        message TEXT, created INTEGER, expires INTEGER);
      CREATE INDEX mailsByPlayer ON mails (uid, id))"},
              {310, "ALTER TABLE mails ADD COLUMN kind INTEGER DEFAULT 2"}},
    .commands = {{"mail", SendEach}},
    .onNewPlayer = Welcome,
    .addToUser = AddMails,
});

}  // namespace

void SendMail(Call& call, int64_t uid, const Reward& reward, const std::string& title,
              const std::string& message, MailKind kind) {
  if (reward.type == Reward::FriendPoints) throw std::logic_error("no mail carries friend points");
  // The bar already separates the parts of a reward in MailRecord, so texts are stored without it:
  // "a|b" becomes "a/b".
  const auto asField = [](const std::string& text) { return Replace(text, "|", "/"); };
  call.database.Run(
      "INSERT INTO mails (uid, kind, reward, title, message, created, expires) VALUES (?, ?, ?, ?, ?, ?, ?)",
      {uid, static_cast<int64_t>(kind), reward.Text(), asField(title), asField(message), call.now,
       call.now + call.settings.Number("mail.lifetime")});
  // SQLite takes LIMIT -1 as no limit, so the inner query yields what lies beyond the newest
  // "mail.limit" mails of the player. Of those, just the expired go. With a limit of 50 and 53
  // mails, the oldest 3 are looked at, and one that can still be claimed stays until there is room
  // to show it.
  call.database.Run(
      "DELETE FROM mails WHERE expires <= ? AND id IN "
      "(SELECT id FROM mails WHERE uid = ? ORDER BY id DESC LIMIT -1 OFFSET ?)",
      {call.now, uid, call.settings.Number("mail.limit")});
}

}  // namespace services
