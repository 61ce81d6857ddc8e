#pragma once

#include <array>
#include <map>
#include <memory>
#include <vector>

#include "data/game/GameEnums.h"
#include "foundation/time/Timestamp.h"

namespace Server::Json {
struct UserDataJson;
}

class FloorInfo;
class Tutor;
class UserInventory;
class ZoneInfo;

// What a reply tells of a zone's last reward.
struct RewardHistory {
  static const engine::ClassInfo& Class();
  int32_t zoneID = 0, type = 0, rewardID = 0, amount = 0;
};

// What the player has completed. It only grows until the next login.
class UserProgress {
 public:
  using Difficulties = std::array<bool, size_t(Game::Difficulty::ARRAY_CAPACITY)>;
  static const engine::ClassInfo& Class();

  // Lists that the reply lacks change nothing.
  void Update(const Server::Json::UserDataJson& userData);

  const std::map<int32_t, int32_t>& GetHero() const { return _growthHeroesCount; }  // by growth story
  int32_t GetHeroCreatedCountWithStoryId(int32_t storyId) const;  // raised in a growth story
  const std::map<int32_t, std::vector<int32_t>>& GetMainLine() const { return _completedMainlineFloor; }
  const std::vector<int32_t>& GetCompletedMainLineFloorWithZoneId(int32_t zoneId) const;
  bool IsCleardMainLineFloorWithZoneId(const FloorInfo& floorInfo) const;
  int32_t GetRewardHistoryAmount(int32_t zoneId) const;
  bool IsZoneCompleted(int32_t zoneId, Game::Difficulty difficulty) const;
  // The characters with stories, each with the level that the player has reached in them.
  std::vector<std::pair<int32_t, int32_t>> GetCharaStoryData() const;
  int32_t GetCharaMaxedLevel(int32_t tutor_master_id) const;
  // A card for each of these characters, to be shown only.
  std::vector<std::shared_ptr<Tutor>> GetCharaStoryTutorList() const;

  const std::vector<int32_t>& GetMonsterOwned() const { return _monsterOwned; }  // ever
  bool IsMonsterOwned(int32_t monsterId) const;
  void UpdateWithInventory(const UserInventory& inventory);

  // For the debug pages: every floor of these zones, and no other.
  void TestUpdateCompletedMainLineFloor(const std::vector<std::shared_ptr<ZoneInfo>>& zones);

  CV::Timestamp lastUpdateTime;

 private:
  std::vector<int32_t> _monsterOwned;
  std::map<int32_t, int32_t> _growthHeroesCount;
  std::map<int32_t, std::vector<int32_t>> _completedMainlineFloor;
  std::map<int32_t, RewardHistory> _userRewardHistory;
  std::map<int32_t, Difficulties> _userZoneClearHistory;
  std::vector<int32_t> _characterStories, _characterStoryLevels;  // in the order of the reply
};
