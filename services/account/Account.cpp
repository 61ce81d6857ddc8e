#include "account/Account.h"

#include <algorithm>

#include "core/Calendar.h"
#include "core/Rewards.h"
#include "stages/Stages.h"

namespace services {
namespace {

constexpr size_t keyCodeLength = 16;
constexpr size_t passwordMin = 6;
constexpr size_t passwordMax = 12;
constexpr size_t nameLimit = 10;

// Without signs that are easily taken for others: players copy the code by hand.
std::string NewKeyCode() {
  static const std::string signs = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
  std::string code;
  for (const unsigned char byte : Random(keyCodeLength)) code += signs[byte % signs.size()];
  return code;
}

std::string NewPasswordHash(const std::string& password) {
  const std::string salt = Hex(Random(16));
  return salt + HashPassword(password, salt);
}
bool IsPassword(const std::string& password, const std::string& hash) {
  const std::string salt = hash.substr(0, 32);
  return !hash.empty() && salt + HashPassword(password, salt) == hash;
}

// Offers a session for the account of `player` to a device.
void Offer(Call& call, const Player& player) {
  const std::string session = Hex(Random(16));
  call.world.database.Run("INSERT INTO sessions (digest, uid, device) VALUES (?, ?, ?)",
                          {Hex(Sha256(session)), player.uid, call.Parameter("clientUniqueKey")});
  const Json& user = player.data["user"];
  call.reply["data"] = {{"existAccount", "1"},    {"existDevice", "1"},
                        {"existLogin", "1"},      {"uid", std::to_string(player.uid)},
                        {"name", user["name"]},   {"lastLogin", user["lastLogin"]},
                        {"level", user["level"]}, {"deviceModel", ""},
                        {"sessionId", session}};
}

std::string TwitterDigest(const Call& call) {
  return Hex(
      Sha256(call.Parameter("twitterAccessToken") + "\n" + call.Parameter("twitterAccessTokenSecret")));
}

// The calendar of presents: one for each day on which the player logs in, handed out at the first login.
void GivePresent(Call& call, bool isFirst, Json& data) {
  Player& player = call.player;
  const Json& calendar = call.world.master.Rows("dailyLoginReward").at(0);
  std::vector<std::string> days;
  for (const auto& [column, cell] : calendar.items()) {
    if (column.starts_with("day")) days.push_back(cell);
  }
  const size_t today = (ToNumber(player.data["portfolio"]["loginDays"]) - 1) % days.size();
  const auto id = [&](size_t day) { return days[day].substr(0, days[day].find(',')); };
  data["currentDailyLoginReward"] = id(today);
  data["claimedDailyLoginRewards"] = Json::array();
  for (size_t day = 0; day < today + !isFirst; ++day) data["claimedDailyLoginRewards"].push_back(id(day));
  if (isFirst)
    Receive(player, ReadReward(days[today].substr(days[today].find(',') + 1)), call.world.master, call.now);
}

void CountLogin(Call& call, Json& data) {
  Player& player = call.player;
  Json& portfolio = player.data["portfolio"];
  const int64_t today = DayOf(call.now);
  const int64_t last = player.data.value("lastDay", int64_t{0});
  const bool isFirst = today != last;
  if (isFirst) {
    const int64_t row = today == last + 1 ? ToNumber(portfolio["continuousLogin"]) : 0;
    portfolio["continuousLogin"] = std::to_string(row + 1);
    portfolio["loginDays"] = std::to_string(ToNumber(portfolio["loginDays"]) + 1);
    player.data["lastDay"] = today;
  }
  player.Set("loginCount", player.Number("loginCount") + 1);
  player.Set("lastLogin", call.now);
  data["dailyFirstLogin"] = isFirst ? "1" : "0";
  GivePresent(call, isFirst, data);
}

// All lists that every player gets alike, and the stages that are open to this one.
void AddMasters(const Call& call, Json& data) {
  const Tables& master = call.world.master;
  for (const std::string& table : master.Names()) data[table] = Records(master.Rows(table), call.now);
  for (const char* calendar : {"dailyLoginReward", "eventLoginReward", "reverseLoginReward"}) {
    data[calendar] = data[calendar].empty() ? Json("") : Json(data[calendar][0]);
  }
  data["mainlineFloors"] = OpenFloors(call.player, master, call.now);
}

}  // namespace

void CreateAccountTables(Database& database) {
  database.Run(
      "CREATE TABLE IF NOT EXISTS accounts (uid INTEGER PRIMARY KEY AUTOINCREMENT, device TEXT UNIQUE, "
      "keyCode TEXT UNIQUE, password TEXT, twitter TEXT UNIQUE, player TEXT)");
  database.Run(
      "CREATE TABLE IF NOT EXISTS sessions (id INTEGER PRIMARY KEY AUTOINCREMENT, digest TEXT UNIQUE, uid "
      "INTEGER, device TEXT, used INTEGER DEFAULT 0)");
}

Player PlayerOfSession(Database& database, const std::string& uid, const std::string& sessionId,
                       bool isLogin) {
  const auto found = database.Run("SELECT id, device, used FROM sessions WHERE digest = ? AND uid = ?",
                                  {Hex(Sha256(sessionId)), uid});
  if (found.empty() || (found[0][2] == "0" && !isLogin)) throw Refusal{9};
  if (found[0][2] == "0") {
    database.Run("UPDATE sessions SET used = 1 WHERE id = ?", {found[0][0]});
    database.Run("DELETE FROM sessions WHERE uid = ? AND id < ?", {uid, found[0][0]});
    database.Run("UPDATE accounts SET device = NULL WHERE device = ?", {found[0][1]});
    database.Run("UPDATE accounts SET device = ? WHERE uid = ?", {found[0][1], uid});
  }
  return FindPlayer(database, "uid = ?", uid);
}

Player FindPlayer(Database& database, const std::string& condition, const Database::Value& value) {
  const auto found = database.Run("SELECT uid, player FROM accounts WHERE " + condition, {value});
  return found.empty() ? Player{} : Player{std::stoll(found[0][0]), Json::parse(found[0][1])};
}

void SavePlayer(Database& database, const Player& player) {
  database.Run("UPDATE accounts SET player = ? WHERE uid = ?", {player.data.dump(), player.uid});
}

size_t Characters(const std::string& text) {
  return std::ranges::count_if(text, [](char byte) { return (byte & 0xc0) != 0x80; });
}

void CheckName(const std::string& name) {
  if (name.empty() || Characters(name) > nameLimit) throw Refusal{0, 140, "the name is empty or too long"};
}

void BindDevice(Call& call) {
  const Player player = FindPlayer(call.world.database, "device = ?", call.Parameter("clientUniqueKey"));
  if (player.uid != 0) return Offer(call, player);
  call.reply["data"] = {{"existAccount", "0"}, {"existDevice", "0"}, {"existLogin", "0"}};
}

void BindKey(Call& call) {
  const std::string code = call.Parameter("keyCode");
  const auto found = call.world.database.Run("SELECT password FROM accounts WHERE keyCode = ?", {code});
  if (found.empty() || !IsPassword(call.Parameter("password"), found[0][0])) {
    throw Refusal{0, 112, "wrong hand-over code or password"};
  }
  Offer(call, FindPlayer(call.world.database, "keyCode = ?", code));
}

void Register(Call& call) {
  const std::string name = call.Parameter("name");
  CheckName(name);
  Database& database = call.world.database;
  const std::string device = call.Parameter("clientUniqueKey");
  const std::string keyCode = NewKeyCode();
  Player player = NewPlayer(call.world.settings, call.world.master, call.now);
  player.data["user"]["name"] = name;
  player.data["user"]["keyCode"] = keyCode;
  // A device has one account; the one before it can still be reached by its code.
  database.Run("UPDATE accounts SET device = NULL WHERE device = ?", {device});
  database.Run("INSERT INTO accounts (device, keyCode, player) VALUES (?, ?, ?)",
               {device, keyCode, player.data.dump()});
  player.uid = database.LastId();
  Offer(call, player);
}

void Login(Call& call) {
  const Settings& settings = call.world.settings;
  const bool isFull = call.Parameter("refresh").empty();
  Json data = Json::object();
  if (isFull) CountLogin(call, data);
  call.reply = PlayerRecords(call.player, settings, call.now);
  if (!isFull) return;
  for (const auto& [name, value] : settings.Group("settings.")) call.reply["settings"][name] = value;
  for (const auto& [name, value] : settings.Group("login.")) data[name] = value;
  data["pvpScore"] = {{"userRank", "0"}, {"userScore", "0"}, {"raiseScore", "1000"}, {"dropScore", "0"}};
  data["eventPvpScore"] = {{"userRank", "0"}, {"userScore", "0"}};
  for (const char* list :
       {"fbObjects", "fbReplies", "claimedEventLoginRewards", "claimedReverseLoginRewards"}) {
    data[list] = Json::array();
  }
  AddMasters(call, data);
  call.reply["data"] = data;
}

void RebindKey(Call& call) {
  Database& database = call.world.database;
  const std::string password = call.Parameter("newPassword");
  if (password.size() < passwordMin || password.size() > passwordMax)
    throw Refusal{0, 144, "wrong password length"};
  const auto found = database.Run("SELECT password, keyCode FROM accounts WHERE uid = ?", {call.player.uid});
  if (found[0][1] != call.Parameter("keyCode")) throw Refusal{0, 110, "another account's code"};
  if (!found[0][0].empty() && !IsPassword(call.Parameter("oldPassword"), found[0][0])) {
    throw Refusal{0, 110, "wrong old password"};
  }
  database.Run("UPDATE accounts SET password = ? WHERE uid = ?",
               {NewPasswordHash(password), call.player.uid});
  call.player.Set("hasPassword", 1);
}

void BindTwitter(Call& call) {
  Database& database = call.world.database;
  const std::string digest = TwitterDigest(call);
  const Player other = FindPlayer(database, "twitter = ?", digest);
  if (other.uid != 0 && other.uid != call.player.uid) throw Refusal{0, 133, "linked to another account"};
  database.Run("UPDATE accounts SET twitter = ? WHERE uid = ?", {digest, call.player.uid});
  call.player.Set("twitterConnect", 1);
  call.reply["user"] = UserRecord(call.player, call.world.settings, call.now);
}

void RebindTwitter(Call& call) {
  const Player player = FindPlayer(call.world.database, "twitter = ?", TwitterDigest(call));
  if (player.uid == 0) throw Refusal{0, 145, "no account is linked"};
  Offer(call, player);
}

void UnbindTwitter(Call& call) {
  call.world.database.Run("UPDATE accounts SET twitter = NULL WHERE uid = ?", {call.player.uid});
  call.player.Set("twitterConnect", 0);
  call.reply["user"] = UserRecord(call.player, call.world.settings, call.now);
}

}  // namespace services
