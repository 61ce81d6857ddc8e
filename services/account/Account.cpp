// Making an account, finding it again from this device or another, and logging in.
#include "account/PublicCard.h"
#include "core/Calendar.h"
#include "core/Crypto.h"
#include "core/Sessions.h"

namespace services {
namespace {

constexpr size_t keyCodeLength = 16;
constexpr size_t passwordMin = 6, passwordMax = 12;
constexpr int wrongOldPassword = 110, wrongHandOver = 112, linkIsTaken = 133, badPassword = 144, noLink = 145;

// Without signs that are easily taken for others: players copy the code by hand.
std::string NewKeyCode() {
  static const std::string signs = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
  std::string code;
  // 32 signs divide the 256 values of a byte evenly, so each sign is equally likely. Byte 70 gives
  // 70 % 32 = 6, the letter G. Another number of signs would favour the first ones.
  for (const unsigned char byte : Random(keyCodeLength)) code += signs[byte % signs.size()];
  return code;
}

// A password is stored as "salt:hash:rounds".
std::string StoredPassword(const Call& call, const std::string& password) {
  // The rounds are stored along with the hash, so a changed setting applies to new passwords while
  // older ones can still be checked. The lambda holds copies and doesn't use the call.
  return call.Slowly("new password", [password, rounds = call.settings.Number("passwordRounds")] {
    const std::string salt = Hex(Random(16));
    return Record({salt, HashPassword(password, salt, rounds), rounds}, ':');
  });
}
// Hashes the given password again with the salt and rounds from the stored text, not with those of
// the settings. A stored text without exactly three parts, such as an empty one, matches no
// password.
bool IsPassword(const Call& call, const std::string& password, const std::string& stored) {
  const std::vector<std::string> parts = Split(stored, ':');
  if (parts.size() != 3) return false;
  return parts[1] ==
         call.Slowly(stored, [=] { return HashPassword(password, parts[0], ToNumber(parts[2])); });
}

// Offers a session for this account to the device that asks.
void Offer(Call& call, int64_t uid) {
  // The uid is passed in because the account was found by device, code or link, or has just been
  // made, and need not be call.uid.
  const Fields& user = call.FindPlayer(uid)->user;
  call.reply["data"] = {
      {"existAccount", "1"},
      {"existDevice", "1"},
      {"existLogin", "1"},
      {"uid", Field(uid)},
      {"name", user.Text("name")},
      {"lastLogin", user.Text("lastLogin")},
      {"level", user.Text("level")},
      {"deviceModel", ""},
      {"sessionId", Sessions(call.database).Offer(uid, call.parameters.Text("clientUniqueKey"))}};
}

void BindDevice(Call& call) {
  const int64_t uid = call.database.Number("SELECT uid FROM accounts WHERE device = ?",
                                           {call.parameters.Text("clientUniqueKey")});
  // 0 stands for no account. An unknown device is no error: the reply says so, and the game can go
  // on to register.
  if (uid != 0) return Offer(call, uid);
  call.reply["data"] = {{"existAccount", "0"}, {"existDevice", "0"}, {"existLogin", "0"}};
}

void BindKey(Call& call) {
  // Codes are made of capitals and digits only, so raising the typed code to capitals lets players
  // enter it in small letters.
  const auto found = call.database.Run("SELECT uid, password FROM accounts WHERE keyCode = upper(?)",
                                       {call.parameters.Text("keyCode")});
  // An unknown code and a wrong password get the same refusal, so the reply doesn't tell which
  // codes exist. The check for an empty result has to come first, as found[0] is read after it.
  if (found.empty() || !IsPassword(call, call.parameters.Text("password"), found[0][1])) {
    throw Refusal(wrongHandOver, "wrong hand-over code or password");
  }
  Offer(call, ToNumber(found[0][0]));
}

void RebindKey(Call& call) {
  const std::string& password = call.parameters.Text("newPassword");
  // The length is counted in bytes, so a letter outside ASCII can count more than once.
  if (password.size() < passwordMin || password.size() > passwordMax) {
    throw Refusal(badPassword, "wrong password length");
  }
  const Database::Row account =
      call.database.Run("SELECT password, keyCode FROM accounts WHERE uid = ?", {call.uid}).at(0);
  if (account[1] != call.parameters.Text("keyCode"))
    throw Refusal(wrongOldPassword, "another account's code");
  // An account without a password gets its first one without the old one; after that the old one
  // is required.
  if (!account[0].empty() && !IsPassword(call, call.parameters.Text("oldPassword"), account[0])) {
    throw Refusal(wrongOldPassword, "wrong old password");
  }
  call.database.Run("UPDATE accounts SET password = ? WHERE uid = ?",
                    {StoredPassword(call, password), call.uid});
  call.player().user.Set("hasPassword", true);
}

// Each account takes room on the disk.
void CountNewcomer(Call& call) {
  if (call.guest.empty()) return;
  // Keeps the last 24 hours. Times in the future, as left behind when the clock was set back, are
  // removed too, because they would otherwise count for longer than a day.
  call.database.Run("DELETE FROM newcomers WHERE time <= ? OR time > ?", {call.now - daySeconds, call.now});
  call.database.Run("INSERT INTO newcomers VALUES (?, ?)", {call.guest, call.now});
  // The newcomer was added before counting and is included: with a limit of 3 the third account
  // passes and the fourth is refused.
  if (call.database.Number("SELECT count(*) FROM newcomers WHERE guest = ?", {call.guest}) >
      call.settings.Number("guest.accounts"))
    throw Refusal(Respond::Notice, "too many new accounts from one address");
}

void Register(Call& call) {
  // Comes first, so that a refused guest causes no new player.
  CountNewcomer(call);
  const std::string& name = CheckedName(call.parameters.Text("name"));
  const std::string& device = call.parameters.Text("clientUniqueKey");
  const std::string keyCode = NewKeyCode();
  Player& player = call.NewPlayer();
  player.user.Set("name", name);
  player.user.Set("keyCode", keyCode);
  player.user.Set("created", call.now);
  // A device has one account; the one before it can still be reached by its code.
  call.database.Run("UPDATE accounts SET device = NULL WHERE device = ?", {device});
  // Must follow the update above, which would otherwise take the device away from the new account
  // as well.
  call.database.Run("UPDATE accounts SET device = ?, keyCode = ? WHERE uid = ?",
                    {device, keyCode, player.uid});
  Offer(call, player.uid);
}

void FullLogin(Call& call) {
  call.player().user.Raise("loginCount", 1);
  call.player().user.Set("lastLogin", call.now);
  Json data = call.settings.Group("login.");
  // Features go first, because the loop below fills in only the tables that are still missing from
  // data.
  TellFeatures(&Feature::onFullLogin, call, data);
  // The lists that no feature has made the player's own are the same for all.
  for (const std::string& table : call.master.Names()) {
    if (!data.contains(table)) data[table] = RowRecords(call.master.Rows(table), call.now);
  }
  call.reply["data"] = std::move(data);
  call.reply["settings"] = call.settings.Group("settings.");
}

void Login(Call& call) {
  // With "refresh" set, the login isn't counted and the lists are left out, while the features'
  // additions and the user's records are sent either way. FullLogin has to run before the features
  // add to the reply, since it replaces "data" and "settings" as a whole.
  if (call.parameters.Text("refresh").empty()) FullLogin(call);
  TellFeatures(&Feature::addToLogin, call, call.reply);
  call.ReplyUser();
  call.ReplyUserData();
}

// The line break keeps the two parts apart: without it "ab" with "c" would give the same digest as
// "a" with "bc". There is no salt, so the same tokens give the same digest and LinkedUid can
// search for it.
std::string TwitterDigest(const Call& call) {
  return Hex(Sha256(call.parameters.Text("twitterAccessToken") + "\n" +
                    call.parameters.Text("twitterAccessTokenSecret")));
}
int64_t LinkedUid(Call& call) {
  return call.database.Number("SELECT uid FROM accounts WHERE twitter = ?", {TwitterDigest(call)});
}

void BindTwitter(Call& call) {
  const int64_t linked = LinkedUid(call);
  // Linking the same account again is allowed; only a link held by another one is refused.
  if (linked != 0 && linked != call.uid) throw Refusal(linkIsTaken, "linked to another account");
  call.database.Run("UPDATE accounts SET twitter = ? WHERE uid = ?", {TwitterDigest(call), call.uid});
  call.player().user.Set("twitterConnect", true);
  call.ReplyUser();
}

void RebindTwitter(Call& call) {
  const int64_t linked = LinkedUid(call);
  if (linked == 0) throw Refusal(noLink, "no account is linked");
  Offer(call, linked);
}

void UnbindTwitter(Call& call) {
  call.database.Run("UPDATE accounts SET twitter = NULL WHERE uid = ?", {call.uid});
  call.player().user.Set("twitterConnect", false);
  call.ReplyUser();
}

void AddAccount(Call& call, Json& user) {
  const int64_t fixedRest = call.settings.Number("dailyUpdateExpire");
  user["uid"] = Field(call.uid);
  user["serverTime"] = Field(call.now);
  // A setting above 0 replaces the seconds left until the next day starts, at four in Japan. At
  // time 0 the next day starts at 68400, so 68400 is sent; at the very start of a day it is 86400.
  user["dailyUpdateExpire"] = Field(fixedRest > 0 ? fixedRest : StartOf(DayOf(call.now) + 1) - call.now);
  user["twitterConnect"] = call.player().user.Number("twitterConnect");  // the only one that is no text
}

using enum Account;

// Step 100 brings passwords kept as salt and hash in one piece into the form that IsPassword
// splits: the first 32 signs, 16 bytes in hex, are the salt, and 100000 is added as the rounds. It
// also turns '|' into '/' in names and introductions, since '|' parts the fields of records. Step
// 102 makes the table that CountNewcomer needs.
const AddFeature accountFeature({
    .name = "account",
    .endpoints =
        {
            {"user/bind_device", None, "clientUniqueKey:key", BindDevice},
            {"user/bind_key", None, "clientUniqueKey:key keyCode:text password:text", BindKey},
            {"user/rebind_key", First, "keyCode:text oldPassword?:text newPassword:text", RebindKey},
            {"user/register", None,
             "clientUniqueKey:key name:text monsterId:id loginType:text fbuid?:text fbAccessToken?:text",
             Register},
            {"user/login", Last, "refresh?:flag", Login},
            {"user/bind_fb", None, "clientUniqueKey:key fbuid:text fbAccessToken:text", NotHere},
            {"user/rebind_fb", First, "fbuid?:text fbAccessToken?:text", NotHere},
            {"user/bind_twitter", Last, "twitterAccessToken:text twitterAccessTokenSecret:text platform:text",
             BindTwitter},
            {"user/rebind_twitter", LastWithoutSession,
             "twitterAccessToken:text twitterAccessTokenSecret:text", RebindTwitter},
            {"user/unbind_twitter", First, "", UnbindTwitter},
        },
    .steps = {{100, R"(
      UPDATE accounts SET password = substr(password, 1, 32) || ':' || substr(password, 33) || ':100000';
      UPDATE accounts SET player = json_replace(player,
        '$.user.name', replace(player ->> '$.user.name', '|', '/'),
        '$.portfolio.selfIntroduction', replace(player ->> '$.portfolio.selfIntroduction', '|', '/')))"},
              {102, "CREATE TABLE newcomers (guest TEXT, time INTEGER)"}},
    .addToUser = AddAccount,
});

}  // namespace
}  // namespace services
