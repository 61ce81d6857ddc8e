#include "core/Player.h"

#include <algorithm>

#include "cards/Cards.h"
#include "core/Calendar.h"
#include "core/Rewards.h"

namespace services {
namespace {

constexpr const char* favouriteTutorColumns =
    "isTutor id name playerLevel monsterId hp atk spd level maxLevel element rarity monsterId activeSkillIds "
    "passiveSkillIds skillLevel";
constexpr const char* favouriteHeroColumns =
    "isTutor id name index monsterId hp atk spd level activeSkillIds passiveSkillIds skillLevel";
constexpr const char* helperColumns =
    "uid name playerLevel monsterId hp atk spd level maxLevel element rarity monsterId activeSkillIds "
    "passiveSkillIds skillLevel";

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

Json Player::Kept(const char* name, const std::string& id) const {
  return data.value(name, Json::object()).value(id, Json::object());
}

Player NewPlayer(const Settings& settings, const Tables& master, int64_t now) {
  Player player;
  player.data = {{"user", GroupRecord(settings, "user.")},
                 {"portfolio", GroupRecord(settings, "portfolio.")},
                 {"userData", Json::object()},
                 {"tutors", Json::object()},
                 {"heroes", Json::object()},
                 {"items", Json::object()}};
  for (const std::string& gift : Split(settings.Text("newPlayer"), ' ')) {
    Receive(player, ReadReward(gift), master, now);
  }
  for (const char* time : {"created", "lastStaminaRecharge", "lastTicketRecharge"}) player.Set(time, now);
  return player;
}

void Recharge(Player& player, const Settings& settings, int64_t now) {
  const auto recharge = [&](const std::string& name, const char* spanName) {
    const int64_t span = std::max(1, settings.Number(spanName));
    const int64_t missing = player.Number("max" + name) - player.Number("current" + name);
    const int64_t since = player.Number("last" + name + "Recharge");
    const int64_t gained = std::clamp<int64_t>((now - since) / span, 0, std::max<int64_t>(0, missing));
    player.Set("current" + name, player.Number("current" + name) + gained);
    player.Set("last" + name + "Recharge", gained >= missing ? now : since + gained * span);
  };
  recharge("Stamina", "settings.restoreStaminaTimespan");
  recharge("Ticket", "settings.restoreTicketTimespan");
}

Json UserRecord(const Player& player, const Settings& settings, int64_t now) {
  Json record = GroupRecord(settings, "user.");
  record.update(player.data["user"]);
  record["uid"] = std::to_string(player.uid);
  record["serverTime"] = std::to_string(now);
  record["heroCount"] = std::to_string(player.data["heroes"].size());
  record["twitterConnect"] = static_cast<int>(player.Number("twitterConnect"));
  record["notificationList"] = {
      {"newReward", "0"}, {"newMessage", "0"}, {"newFbRequest", "0"}, {"newClaimableMission", "0"}};
  const int64_t rest = StartOf(DayOf(now) + 1) - now;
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
  const auto card = [&](const char* name) {
    const auto chosen = Split(player.data["user"].value(name, ""), ',');
    Json shown = Json::object();
    if (chosen.size() != 2) return shown;
    const bool isTutor = chosen[1] == "1";
    shown = player.data[isTutor ? "tutors" : "heroes"].value(chosen[0], shown);
    if (isTutor) {
      const Json& card = master.Find("tutors", "id", chosen[0]);
      shown.update({{"element", card.at("element")}, {"rarity", card.at("rarity")}});
    }
    shown["isTutor"] = chosen[1];
    shown["uid"] = record["uid"];
    shown["playerLevel"] = player.data["user"]["level"];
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

Json Belongings(const Player& player, const Settings& settings, int64_t now) {
  return {{"user", UserRecord(player, settings, now)},
          {"tutorInventory", Inventory(player.data["tutors"], TutorRecord)},
          {"heroInventory", Inventory(player.data["heroes"], HeroRecord)},
          {"itemInventory", Inventory(player.data["items"], ItemRecord)}};
}

Json PlayerRecords(const Player& player, const Settings& settings, int64_t now) {
  Json records = Belongings(player, settings, now);
  records["userData"] = Json::object();
  for (const char* list : {"missions", "missionProgressStage", "guilds", "guildMembers"})
    records[list] = Json::array();
  for (const char* list :
       {"airReceiverUid", "favouriteTutors", "favouriteHeroes", "bookMarkHeroes", "completedStory",
        "completedMainlineFloor", "userRewardHistory", "completedDungeon", "characterStoryProgress"}) {
    records["userData"][list] = player.data["userData"].value(list, Json::array());
  }
  return records;
}

}  // namespace services
