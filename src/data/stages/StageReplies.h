/*
 * Declares the shapes of the server's replies about stages, dungeons, rankings and helpers. Each
 * reply derives from a common base and wraps its content in a data member, whose lists stay
 * unparsed text until a controller or ranking reads them record by record.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/player/PlayerReplies.h"
#include "data/stages/BattleReplies.h"
#include "engine/objects/ClassInfo.h"
#include "server/BaseReply.h"
#include "server/TextList.h"

// Stages, dungeon runs, rankings and helpers.
namespace Server::Json {

struct PvpShuffleData {
  static const engine::ClassInfo& Class();
  TextList zones, floors;
  // Arrives as text. StageController turns it into a number and then a timestamp.
  std::string lastRefreshTime;
};

struct PvpShuffleJson : GenericJson {
  using Data = PvpShuffleData;
  static const engine::ClassInfo& Class();
  Data data;
};

struct PvpListRankJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    // Each list can be missing on its own, and ZoneRanking then keeps its earlier rows.
    TextList top100, myRank;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct HellListRankJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    // Rows of the first and third lists also yield a guild id, by which HellRanking assigns them
    // to the player's guilds.
    TextList guildMemberRankings, topRankings, myGuildRankings;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct PvpListRewardJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string userRank;
    TextList scoreRewards, rankRewards;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct MainLineHelperJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList helperList;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct DungeonStartJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    // A single zone as text, not a list.
    std::string zone;
    TextList dungeonFloors, previousDungeonFloors;
    std::vector<RewardBox> rewardBoxes;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct DungeonEndJson : DungeonStartJson {
  static const engine::ClassInfo& Class();
  // Optional, so a reply without user data can be told from one whose data is empty.
  std::optional<UserDataJson> userData;
};

}  // namespace Server::Json
