/*
 * Holds the server's answers about entering, continuing, failing and completing a battle. Each
 * reply derives from a common base and carries its content in data. Single values stay the texts
 * that the server sent, so whoever uses a number has to convert it. Lists of type TextList keep
 * their records unparsed.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/game/ContentReply.h"
#include "data/player/PlayerReplies.h"
#include "engine/objects/ClassInfo.h"
#include "server/BaseReply.h"
#include "server/TextList.h"

// A battle's start and end.
namespace Server::Json {

struct RewardBox {
  static const engine::ClassInfo& Class();
  std::string type, uid;
  std::vector<ContentJson> rewards;
};

struct BattleReward {
  static const engine::ClassInfo& Class();
  std::string assetType, id, value;
};

struct BattleRewardBox {
  static const engine::ClassInfo& Class();
  std::string icon;
  std::vector<BattleReward> rewards;
};

// What a battle can yield: boxes wave by wave.
struct BattleRewardBoxes {
  static const engine::ClassInfo& Class();
  std::string uid, coin, exp, heroExp;
  std::vector<BattleRewardBox> waves;
};

// Stands outside its reply because FloorData.h declares it in advance, which C++ does not allow
// for a nested type. BattleEnterJson::Data is the same type.
struct BattleEnterData {
  struct WaveJson {
    static const engine::ClassInfo& Class();
    // One record per enemy; FloorData::FromJson splits them with '|' and makes heroes of them.
    TextList enemy;
  };
  static const engine::ClassInfo& Class();
  std::string teamPower, floor;
  // In order of appearance: FloorData numbers the waves by their place here. An empty list gives
  // no FloorData at all.
  std::vector<WaveJson> waveList;
  std::string floorHash;
  BattleRewardBoxes rewardBoxes;
};

struct BattleEnterJson : BaseJson {
  using Data = BattleEnterData;
  using WaveJson = Data::WaveJson;
  static const engine::ClassInfo& Class();
  std::optional<UserJson> user;
  Data data;
};

struct PvpContinueJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string valid;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct PvpFailJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string zone;
    TextList dungeonFloors;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

// The player's place after a ranking battle.
struct BattlePvpScore {
  static const engine::ClassInfo& Class();
  std::string userRank, userScore, raiseScore, dropScore;
};

struct BattleCompleteData {
  static const engine::ClassInfo& Class();
  std::string isNewRecord, totalScore;
  BattleRewardBoxes rewardBoxes;
  TextList floors, zones;
  std::string zone;
  TextList dungeonFloors, previousDungeonFloors;
  std::string zoneCompleteReward;
  // May be absent, so test it before reading; the same goes for userData in the reply.
  std::optional<BattlePvpScore> pvpScore;
  TextList mainlineFloors, worlds;
  std::string worldCompleteReward;
  TextList firstCompleteReward, userExp;
};

struct BattleCompleteJson : GenericJson {
  using PvpScore = BattlePvpScore;
  using Data = BattleCompleteData;
  static const engine::ClassInfo& Class();
  Data data;
  std::optional<UserDataJson> userData;
};

}  // namespace Server::Json
