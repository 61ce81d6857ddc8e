/*
 * Keeps a player's state as JSON and turns it into the records that replies are made of. NewPlayer
 * fills the state from the settings and hands out the first gifts through Receive, which passes
 * each reward on to a counter or to the tutors, heroes or items. Recharge changes the state as
 * time passes, while UserRecord, PortfolioRecord and PlayerRecords only read it. Numbers are
 * stored as text, so arithmetic goes through Number and Set.
 */
#include "Player.h"

#include <algorithm>
#include <sstream>

namespace services {
namespace {

// Record writes the fields in the order of these lists, so moving a name moves its field in the
// result. The literals are joined without a break, hence the blank at the end of each but the
// last.
constexpr const char* tutorColumns =
    "id copies level created maxLevel hp atk spd exp reqExp reqCoin skillExp skillLevel monsterId step "
    "activeSkillIds "
    "passiveSkillIds";
constexpr const char* heroColumns =
    "id monsterId name tier coins hp atk spd skillLevel activeSkillIds passiveSkillIds tutor1 tutor2 tutor3 "
    "tutor4 "
    "tutor5 created score level reqExp role expId";
constexpr const char* itemColumns = "id type amount";
// monsterId stands here twice and is written at both places; taking one out would shift the fields
// behind it.
constexpr const char* favouriteTutorColumns =
    "isTutor id name playerLevel monsterId hp atk spd level maxLevel element rarity monsterId activeSkillIds "
    "passiveSkillIds skillLevel";
constexpr const char* favouriteHeroColumns =
    "isTutor id name index monsterId hp atk spd level activeSkillIds passiveSkillIds skillLevel";
constexpr const char* helperColumns =
    "uid name playerLevel monsterId hp atk spd level maxLevel element rarity monsterId activeSkillIds "
    "passiveSkillIds "
    "skillLevel";

// Joins the named fields with '|'. A missing one leaves its place empty, so that the others keep
// theirs: "id type amount" with id 5 and amount 3 but no type gives "5||3". Fields that are
// present must be texts, or value() throws, and at least one column is needed for substr(1).
std::string Record(const Json& object, const std::string& columns) {
  std::istringstream names(columns);
  std::string record;
  for (std::string name; names >> name;) record += "|" + object.value(name, "");
  return record.substr(1);
}

Json Records(const Json& objects, const char* columns) {
  Json records = Json::array();
  for (const auto& [id, object] : objects.items()) records.push_back(Record(object, columns));
  return records;
}

// Empty text, or text that doesn't start with a number, counts as 0, which is why a missing field
// can be read as zero.
int64_t ToNumber(const std::string& text) {
  return std::atoll(text.c_str());
}

// Empty text gives no parts, and a separator at the end adds none, but one in the middle does:
// "a,,b" gives three parts and "a,b," two.
std::vector<std::string> Split(const std::string& text, char separator) {
  std::istringstream parts(text);
  std::vector<std::string> result;
  for (std::string part; std::getline(parts, part, separator);) result.push_back(part);
  return result;
}

// Another copy of a tutor who is there already only raises the number of copies.
void AddTutor(Json& tutors, const std::string& id, int64_t copies, const Tables& master, int64_t now) {
  if (tutors.contains(id)) {
    tutors[id]["copies"] = std::to_string(ToNumber(tutors[id]["copies"]) + copies);
    return;
  }
  const Json card = master.Find("tutors", id);
  if (card.empty()) throw std::runtime_error("no tutor " + id);
  // The copies don't include the tutor itself: receiving 3 of a new one stores "2", and one more
  // later makes it "3".
  tutors[id] = {{"id", id},
                {"copies", std::to_string(copies - 1)},
                {"level", "1"},
                {"created", std::to_string(now)},
                {"maxLevel", card["maxLevel"]},
                {"hp", card["hp"]},
                {"atk", card["atk"]},
                {"spd", card["spd"]},
                {"exp", "0"},
                {"reqExp", "100"},
                {"reqCoin", "100"},
                {"skillExp", "0"},
                {"skillLevel", "1"},
                {"monsterId", id},
                {"step", "0"},
                {"activeSkillIds", card["activeSkillIds"]},
                {"passiveSkillIds", card["passiveSkillIds"]}};
}

// Unlike tutors, heroes with the same monsterId are kept as separate entries, each under a number
// of its own.
void AddHero(Json& heroes, const std::string& monsterId, const Tables& master, int64_t now) {
  const Json card = master.Find("heros", monsterId);
  if (card.empty()) throw std::runtime_error("no hero " + monsterId);
  int64_t id = 0;
  // The ids are compared as numbers, since as text "9" would come after "10". With heroes 1 and 4
  // the next one gets 5.
  for (const auto& [other, hero] : heroes.items()) id = std::max(id, ToNumber(other));
  Json hero = card;
  hero["id"] = std::to_string(id + 1);
  hero["tier"] = "1";
  hero["coins"] = "0";
  hero["created"] = std::to_string(now);
  hero["score"] = "0";
  hero["level"] = "1";
  hero["reqExp"] = "100";
  hero["role"] = "1";
  hero["expId"] = "1";
  heroes[std::to_string(id + 1)] = hero;
}

void AddItem(Json& items, const std::string& type, const std::string& id, int64_t amount) {
  // Type and id together make the key, because the same id may occur under several types: id 5 of
  // type 12 is kept as "12:5".
  Json& item = items[type + ":" + id];
  item = {
      {"id", id}, {"type", type}, {"amount", std::to_string(ToNumber(item.value("amount", "")) + amount)}};
}

Json GroupRecord(const Settings& settings, const std::string& prefix) {
  Json record = Json::object();
  for (const auto& [name, value] : settings.Group(prefix)) record[name] = value;
  return record;
}

}  // namespace

int64_t Player::Number(const std::string& name) const {
  return ToNumber(data["user"].value(name, ""));
}
void Player::Set(const std::string& name, int64_t value) {
  data["user"][name] = std::to_string(value);
}

// "diamond" counts all diamonds, "freeDiamond" the free ones among them, which are spent first.
// Paying 30 out of 100 with 20 free leaves 70 and 0. Nothing changes when there are too few.
bool Player::PayDiamonds(int64_t price) {
  if (Number("diamond") < price) return false;
  Set("diamond", Number("diamond") - price);
  Set("freeDiamond", std::max<int64_t>(0, Number("freeDiamond") - price));
  return true;
}

// A reward reads "type,amount" or "type,amount,id": "20,1,1001" is one tutor with id 1001. Fewer
// than two parts, a type that is no number or an unknown type throws.
void Player::Receive(const std::string& reward, const Tables& master, int64_t now) {
  const auto parts = Split(reward, ',');
  const int type = std::stoi(parts.at(0));
  const int64_t amount = ToNumber(parts.at(1));
  const std::string value = parts.size() > 2 ? parts[2] : "";
  const auto add = [&](const char* name) { Set(name, Number(name) + amount); };
  switch (type) {
    case 1:
      return add("coin");
    case 2:
      // Free diamonds raise both counters, as PayDiamonds expects the total to include them.
      add("freeDiamond");
      return add("diamond");
    case 3:
      return add("currentStamina");
    case 4:
      return add("currentTicket");
    case 5:
      return add("soulRoll");
    case 6:
      return add("fragment");
    case 13:
      return add("friendPoint");
    case 20:
      return AddTutor(data["tutors"], value, amount, master, now);
    case 30:
      return AddHero(data["heroes"], value, master, now);
    // From here on the second argument is the type under which the item is stored, which differs
    // from the reward's: reward 50 goes to items of type 2.
    case 7:
      return AddItem(data["items"], "12", value, amount);
    case 40:
      return AddItem(data["items"], "1", value, amount);
    case 50:
      return AddItem(data["items"], "2", value, amount);
    case 51:
      return AddItem(data["items"], "3", value, amount);
    case 60:
      return AddItem(data["items"], "4", value, amount);
    case 61:
      return AddItem(data["items"], "5", value, amount);
    case 70:
      return AddItem(data["items"], "6", value, amount);
    default:
      throw std::runtime_error("no reward of type " + std::to_string(type));
  }
}

Player NewPlayer(const Settings& settings, const Tables& master, int64_t now) {
  Player player;
  // Every section is made, even if empty, because the functions below read them with [] from a
  // const object, which is undefined for a missing key.
  player.data = {{"user", GroupRecord(settings, "user.")},
                 {"portfolio", GroupRecord(settings, "portfolio.")},
                 {"userData", Json::object()},
                 {"tutors", Json::object()},
                 {"heroes", Json::object()},
                 {"items", Json::object()}};
  // Gifts are parted by single blanks. A doubled blank would give an empty gift, for which Receive
  // throws.
  for (const std::string& gift : Split(settings.Text("newPlayer"), ' ')) {
    player.Receive(gift, master, now);
  }
  // Recharge counts from the last two of these times; left at 0, they would make a new player seem
  // to have waited since 1970.
  for (const char* time : {"created", "lastStaminaRecharge", "lastTicketRecharge"}) player.Set(time, now);
  return player;
}

// Gives back a point for each full span and keeps the rest of the time. With a span of 300, 3 of
// 10 points, last time 1000 and now 1700, two points are gained and the last time becomes 1600, so
// 100 seconds already count towards the next point.
void Recharge(Player& player, const Settings& settings, int64_t now) {
  const auto recharge = [&](const std::string& name, const char* spanName) {
    // At least one second, since the span is divided by below.
    const int64_t span = std::max(1, settings.Number(spanName));
    const int64_t missing = player.Number("max" + name) - player.Number("current" + name);
    const int64_t since = player.Number("last" + name + "Recharge");
    // Rewards can lift the current value above the maximum. The inner max then keeps the upper
    // bound from falling below 0, and nothing is taken away. A last time in the future gains
    // nothing either.
    const int64_t gained = std::clamp<int64_t>((now - since) / span, 0, std::max<int64_t>(0, missing));
    player.Set("current" + name, player.Number("current" + name) + gained);
    // Once full, the time restarts at now, so that waiting at the maximum saves up no points for
    // later.
    player.Set("last" + name + "Recharge", gained >= missing ? now : since + gained * span);
  };
  recharge("Stamina", "settings.restoreStaminaTimespan");
  recharge("Ticket", "settings.restoreTicketTimespan");
}

// Starts from the settings and lays the player's own values over them, so a field that exists only
// in the settings still reaches players made before it. The computed fields come last and win over
// both.
Json UserRecord(const Player& player, const Settings& settings, int64_t now) {
  Json record = GroupRecord(settings, "user.");
  record.update(player.data["user"]);
  record["uid"] = std::to_string(player.uid);
  record["serverTime"] = std::to_string(now);
  record["heroCount"] = std::to_string(player.data["heroes"].size());
  record["twitterConnect"] = static_cast<int>(player.Number("twitterConnect"));
  record["notificationList"] = {
      {"newReward", "0"}, {"newMessage", "0"}, {"newFbRequest", "0"}, {"newClaimableMission", "0"}};
  // The player's day ends at four in the morning.
  const int64_t hours = player.Number("timezone") - 4;
  // The double remainder keeps the result right when the shifted time is negative. At midnight UTC
  // with timezone 9, five hours of the player's day have passed and 68400 seconds remain; exactly
  // at four it gives 86400, not 0.
  const int64_t rest = 86400 - ((now + hours * 3600) % 86400 + 86400) % 86400;
  const int fixedRest = settings.Number("dailyUpdateExpire");
  record["dailyUpdateExpire"] = std::to_string(fixedRest > 0 ? fixedRest : rest);
  return record;
}

Json PortfolioRecord(const Player& player, const Settings& settings, const Tables& master) {
  Json record = GroupRecord(settings, "portfolio.");
  record.update(player.data["portfolio"]);
  record["uid"] = std::to_string(player.uid);
  record["totalTutorCount"] = record["tutorAlbumCount"] = std::to_string(player.data["tutors"].size());
  record["totalHeroCount"] = std::to_string(player.data["heroes"].size());
  // The choice is stored as "id,flag", where the flag "1" means a tutor and another one a hero.
  // Anything but two parts gives an empty object, for which an empty text is sent.
  const auto card = [&](const char* name) {
    const auto chosen = Split(player.data["user"].value(name, ""), ',');
    Json shown = Json::object();
    if (chosen.size() != 2) return shown;
    const bool isTutor = chosen[1] == "1";
    shown = player.data[isTutor ? "tutors" : "heroes"].value(chosen[0], shown);
    // AddTutor doesn't store element and rarity with the player, so they are looked up in the
    // table.
    if (isTutor)
      shown.update({{"element", master.Find("tutors", chosen[0]).value("element", "")},
                    {"rarity", master.Find("tutors", chosen[0]).value("rarity", "")}});
    shown["isTutor"] = chosen[1];
    shown["uid"] = record["uid"];
    shown["playerLevel"] = player.data["user"]["level"];
    // A tutor's entry has no name of its own, so the player's stands in that column; a hero keeps
    // the one from its entry.
    if (isTutor) shown["name"] = player.data["user"]["name"];
    return shown;
  };
  const Json favourite = card("favoriteCharacter");
  const Json helper = card("helperCharacter");
  const bool isTutor = favourite.value("isTutor", "") == "1";
  record["favoriteCharacter"] =
      favourite.empty() ? "" : Record(favourite, isTutor ? favouriteTutorColumns : favouriteHeroColumns);
  record["helperCharacter"] = helper.empty() ? "" : Record(helper, helperColumns);
  return record;
}

Json PlayerRecords(const Player& player, const Settings& settings, int64_t now) {
  Json records = {{"user", UserRecord(player, settings, now)},
                  {"userData", Json::object()},
                  {"tutorInventory", Records(player.data["tutors"], tutorColumns)},
                  {"heroInventory", Records(player.data["heroes"], heroColumns)},
                  {"itemInventory", Records(player.data["items"], itemColumns)}};
  for (const char* list : {"missions", "missionProgressStage", "guilds", "guildMembers"})
    records[list] = Json::array();
  for (const char* list :
       {"airReceiverUid", "favouriteTutors", "favouriteHeroes", "bookMarkHeroes", "completedStory",
        "completedMainlineFloor", "userRewardHistory", "completedDungeon", "characterStoryProgress"}) {
    // Lists the player doesn't have yet are sent as empty arrays, so that each member is there.
    records["userData"][list] = player.data["userData"].value(list, Json::array());
  }
  return records;
}

}  // namespace services
