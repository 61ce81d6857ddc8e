#pragma once

#include <array>
#include <map>
#include <vector>

#include "data/game/Content.h"
#include "data/stages/UserRankingInfo.h"
#include "foundation/objects/Singleton.h"
#include "server/TextList.h"

namespace Server::Json {
struct HellListRankJson;
struct PvpListRankJson;
}  // namespace Server::Json

namespace CV {
class MCSVFile;
}

// The players of an event zone by their points. A list that a reply lacks stays as it was.
struct ZoneRanking {
  using List = std::vector<UserRankingInfo::Pointer>;

  int32_t zoneId = 0;
  UserRankingInfo::Pointer userRanking;  // the player's own row, null without one
  List myRankingList;                    // those around it
  List topHundredList;

  void UpdateFromJson(const Server::Json::PvpListRankJson& json);
  // From a table that stands in for the server.
  void UpdateFromCSV(const CV::MCSVFile& zoneRankingCSV);
};

// The guilds of the hell zone, and the members of the player's guilds.
struct HellRanking {
  using List = ZoneRanking::List;
  static constexpr size_t maxGuildNum = 3;

  int32_t zoneId = 0;
  List myGuildRanking;                                                  // the player, and the player's guilds
  std::array<List, maxGuildNum> guildMemberRanking, guildGuildRanking;  // for each of those guilds
  List topGuildList;

  void UpdateFromJson(const Server::Json::HellListRankJson& json);
};

// What a rank or a change of class brings.
struct ZoneRankingReward {
  ZoneRankingReward(int32_t id, int32_t zoneId, std::string title,
                    const std::vector<std::shared_ptr<Content>>& rewards);

  int32_t id, zoneId;
  std::string title;
  std::vector<std::shared_ptr<Content>> rewards;  // those that give something
};

// The rankings that the player has looked at, by zone, and their rewards.
class ZoneRankingController : public Singleton<ZoneRankingController> {
 public:
  using Rewards = std::vector<std::shared_ptr<ZoneRankingReward>>;

  void SetupUserRankingInfo(int32_t zoneId, UserRankingInfo::Pointer entry);
  void ForgetUserRankingInfos();  // a new day may begin a new ranking, and another player has other points
  void SetupRankingInfo(int32_t zoneId, const Server::Json::PvpListRankJson& reply);
  void SetupHellRankingInfo(int32_t zoneId, const Server::Json::HellListRankJson& reply);
  // The rewards of rising, staying and falling in class, which all zones share.
  void SetupRankingReward(const Server::Json::TextList& pvpRankingRewards);
  // From a table that stands in for the server, in its order.
  void SetupRankingReward(const CV::MCSVFile& table);

  std::shared_ptr<ZoneRanking> GetRankingInfoByZoneId(int32_t zoneId) const;  // null without data
  std::shared_ptr<HellRanking> GetHellRankingInfoByZoneId(int32_t zoneId) const;
  const Rewards& GetRankingRewardsByZoneId(int32_t /*zoneId*/) const { return _rewards; }

 private:
  std::map<int32_t, std::shared_ptr<ZoneRanking>> _rankings;
  std::map<int32_t, std::shared_ptr<HellRanking>> _hellRankings;
  Rewards _rewards;
};
