#include "account/Profile.h"

#include <iostream>
#include <sstream>

#include "account/Account.h"
#include "core/Rewards.h"

namespace services {
namespace {

constexpr size_t introductionLimit = 30;

void ReplyUser(Call& call) {
  call.reply["user"] = UserRecord(call.player, call.world.settings, call.now);
}

void SaveTeams(Call& call, const char* name, size_t size, bool hasHero) {
  const std::string teams = call.Parameter("teamList");
  std::istringstream parts(teams);
  for (std::string team; std::getline(parts, team, '|');) {
    std::istringstream slots(team);
    size_t index = 0;
    for (std::string id; std::getline(slots, id, ','); ++index) {
      const char* owned = hasHero && index == 0 ? "heroes" : "tutors";
      if (id != "0" && !call.player.data[owned].contains(id))
        throw Refusal{2, 0, "card " + id + " is not owned"};
    }
    if (index != size) throw Refusal{2, 0, "a team has " + std::to_string(index) + " slots"};
  }
  call.player.data["user"][name] = teams;
  ReplyUser(call);
}

void SaveCharacter(Call& call, const char* name) {
  const std::string character = call.Parameter("characterId");
  const auto comma = character.find(',');
  if (!character.empty()) {
    const bool isHero = character.substr(comma + 1) == "2";
    if (!call.player.data[isHero ? "heroes" : "tutors"].contains(character.substr(0, comma))) {
      throw Refusal{2, 0, "card " + character + " is not owned"};
    }
  }
  call.player.data["user"][name] = character;
  ReplyUser(call);
  call.reply["data"] = PortfolioRecord(call.player, call.world.settings, call.world.master);
}

// Fills up stamina or tickets.
void Refill(Call& call, const std::string& name, const char* price) {
  if (call.player.Number("current" + name) >= call.player.Number("max" + name)) throw Refusal{0, 500, "full"};
  Charge(call.player, {Diamonds, call.world.settings.Number(price)});
  call.player.Set("current" + name, call.player.Number("max" + name));
  call.player.Set("last" + name + "Recharge", call.now);
  ReplyUser(call);
}

}  // namespace

void DataConfig(Call& call) {
  Json& data = call.reply["data"];
  for (const auto& [name, value] : call.world.settings.Group("config.")) data[name] = value;
  data["verionKey"] = call.Parameter("versionKey");
  data["fileHash"] = Md5(call.world.content.BundleList());
  data["bundlePaths"] = {call.world.settings.Text("server") + "/bundles/"};
  data["specialDevice"] = {{"deviceName", Json::array()}, {"setting", Json::array()}};
  data["loadingConfig"] = {{"imgSwitchTime", ""}, {"imgSwitchPath", ""}};
  data["landingBanners"] = Records(call.world.lists.Rows("landingBanners"), call.now);
  data["abTests"] = Records(call.world.master.Rows("abTests"), call.now);
}

// Reports go to the server's own log, one line each.
void Watchdog(Call& call) {
  const Json report = {{"type", call.Parameter("type")},
                       {"uid", call.Parameter("uid")},
                       {"systemInfo", call.Parameter("systemInfo")},
                       {"log", call.Parameter("logmessage")}};
  std::clog << "report " << report.dump(-1, ' ', false, Json::error_handler_t::replace) << std::endl;
}

void ChangeName(Call& call) {
  const std::string name = call.Parameter("name");
  CheckName(name);
  call.player.data["user"]["name"] = name;
  ReplyUser(call);
}

void ChangeIntroduction(Call& call) {
  const std::string text = call.Parameter("selfIntroduction");
  if (Characters(text) > introductionLimit) throw Refusal{2, 0, "the introduction is too long"};
  call.player.data["portfolio"]["selfIntroduction"] = text;
  ReplyUser(call);
}

void SaveHeroTeam(Call& call) {
  SaveTeams(call, "heroTeamList", 3, true);
}
void SaveTutorTeam(Call& call) {
  SaveTeams(call, "tutorTeamList", 5, false);
}

void SaveTeamName(Call& call) {
  call.player.data["user"]["teamName"] = call.Parameter("teamName");
  ReplyUser(call);
}

void SavePreference(Call& call) {
  Json& preference = call.player.data["preference"];
  for (const char* name : {"bgmVolume", "seVolume", "voiceChatVolume", "bgmEnabled", "seEnabled",
                           "voiceChatEnabled", "notification", "growthDramaFastForward"}) {
    preference[name] = call.Parameter(name);
  }
  ReplyUser(call);
}

void Portfolio(Call& call) {
  const std::string target = call.Parameter("targetUid");
  const Player player = target.empty() ? call.player : FindPlayer(call.world.database, "uid = ?", target);
  if (player.uid == 0) throw Refusal{0, 0, "no player " + target};
  ReplyUser(call);
  call.reply["data"] = PortfolioRecord(player, call.world.settings, call.world.master);
}

void SaveFavourite(Call& call) {
  SaveCharacter(call, "favoriteCharacter");
}
void SaveHelper(Call& call) {
  SaveCharacter(call, "helperCharacter");
}

void PurchaseStamina(Call& call) {
  Refill(call, "Stamina", "settings.diamondRestoreStamina");
}
void PurchaseTicket(Call& call) {
  Refill(call, "Ticket", "settings.diamondRestoreTicket");
}

void PurchaseInventory(Call& call) {
  constexpr int64_t slotsPerExtension = 5;
  const int64_t quantity = std::stoll(call.Parameter("qty"));
  const int64_t capacity = call.player.Number("heroCapacity") + quantity * slotsPerExtension;
  if (quantity < 1) throw Refusal{2, 0, "nothing to extend"};
  if (capacity > call.world.settings.Number("settings.heroCapacity"))
    throw Refusal{0, 501, "no larger inventory"};
  Charge(call.player, {Diamonds, quantity * call.world.settings.Number("settings.diamondExtendInventory")});
  call.player.Set("heroCapacity", capacity);
  ReplyUser(call);
}

}  // namespace services
