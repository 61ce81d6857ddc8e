#pragma once

#include <map>

#include "data/stages/FloorInfo.h"
#include "foundation/time/Timestamp.h"

// An area of the adventure with its floors.
class ZoneInfo : public engine::Owner {
 public:
  static std::shared_ptr<ZoneInfo> FromJson(std::string_view json);
  virtual ~ZoneInfo() = default;

  int32_t id = 0;
  std::string name, imageId;
  Game::ZoneType type{};
  CV::EventInterval interval;
  int32_t fragmentId = 0, machineID = 0;
  std::shared_ptr<Content> rewardWhenAllCompleted;
  bool isRewardClaimed = false;
  int32_t bossLevel = 1, bossMaxHp = 1, bossRemainingHp = 1;  // of the boss that all players fight

  bool isAvailable() const { return interval.IsAvailable(); }
  bool canDisplay() const { return interval.CanDisplay(); }
  bool isClosed() const { return interval.IsClosed(); }
  bool canClaimReward() const;
  bool isDisplayStartTime() const { return canDisplay() && !canClaimReward(); }  // shown, but not begun
  // A zone is open again as soon as its floors were shuffled.
  bool isCoolingDown() const { return false; }
  std::string nextStartTime() const { return "--"; }
  std::string startDisplayTime() const { return interval.GetEventStartDisplayTimeString(); }
  std::string endDisplayTime() const { return interval.GetEventEndDisplayTimeString(); }
  std::string claimEndDisplayTime() const { return interval.GetClaimEndDisplayTimeString(); }

  // From which of the player's difficulties on each difficulty of the zone is open; none for those without.
  std::vector<int32_t> difficulties() const;
  int32_t difficultyCount() const;  // open to the player

  // In percent, for a tutor by its monster id. The first one stays.
  void AddTutorPvpEventBonus(uint32_t tutorId, float bonus) { _tutorEventBonus.emplace(tutorId, bonus); }
  bool HasEventBonus() const { return !_tutorEventBonus.empty(); }
  bool HasTutorPvpEventBonus(uint32_t tutorId) const { return _tutorEventBonus.contains(tutorId); }
  float GetTutorPvpEventBonus(uint32_t tutorId) const;

  // Its floors can be shuffled: free after a while, for stamina before.
  void SetLastRefreshTime(CV::Timestamp lastRefreshTime) { _lastRefreshTime = lastRefreshTime; }
  int32_t GetStaminaRequiredToRefresh() const;
  int32_t GetRefreshCountDown() const;  // in seconds

  void AddFloor(std::shared_ptr<FloorInfo> floor);
  void AddFloors(const std::vector<std::shared_ptr<FloorInfo>>& floors);
  void RemoveAllFloors() { _floors.clear(); }
  void SetFloors(const std::vector<std::string>& records);
  const std::vector<std::shared_ptr<FloorInfo>>& GetFloors() const { return _floors; }
  // Of one area of a world; all of them for 0 and 0.
  std::vector<std::shared_ptr<FloorInfo>> GetFloors(int32_t world_id, int32_t area_id) const;
  std::shared_ptr<FloorInfo> GetFloor(int32_t floorId) const;  // null without one
  std::shared_ptr<FloorInfo> GetFloor(int32_t floorId, Game::BattleType floorType) const;
  // Of the one floor of a hell zone; -1 in others.
  int32_t HellStamina() const;
  int32_t HellFloor() const;

 private:
  std::vector<int32_t> _difficulties;
  std::map<uint32_t, float> _tutorEventBonus;
  CV::Timestamp _lastRefreshTime;
  std::vector<std::shared_ptr<FloorInfo>> _floors;
};

// One difficulty of a dungeon.
class DungeonInfo {
 public:
  int32_t zoneId = 0;
  Game::Difficulty difficulty = Game::Difficulty::NONE;
  int32_t numLevel = 0;
  std::shared_ptr<Content> reward, requiredItem;

  int32_t numDungeonKeyRequired() const;  // 999 where it isn't keys that it costs
  bool isCleared() const;
};

// A dungeon is played level by level on one difficulty.
class DungeonZoneInfo : public ZoneInfo {
 public:
  using PerDifficulty = std::array<int32_t, size_t(Game::Difficulty::ARRAY_CAPACITY)>;

  int32_t numKeyCollected = 0;
  PerDifficulty numChestCollected{};
  int32_t currentLevel = 0;
  Game::Difficulty currentDifficulty = Game::Difficulty::NONE;

  bool IsStarted() const { return currentDifficulty != Game::Difficulty::NONE; }
  DungeonInfo& GetDungeonInfo(Game::Difficulty difficulty);
  const DungeonInfo& GetDungeonInfo(Game::Difficulty difficulty) const {
    return const_cast<DungeonZoneInfo*>(this)->GetDungeonInfo(difficulty);
  }
  int32_t GetLevelCount(Game::Difficulty difficulty) const { return GetDungeonInfo(difficulty).numLevel; }
  int32_t currentLevelCount() const;

  // The floors of the step that was just left, until the screen has shown the way on.
  void AddPreviousFloor(std::shared_ptr<FloorInfo> floorInfo) {
    _previousFloors.push_back(std::move(floorInfo));
  }
  void RemoveAllPreviousFloors() { _previousFloors.clear(); }
  bool IsPreviousFloorsExist() const { return !_previousFloors.empty(); }
  const std::vector<std::shared_ptr<FloorInfo>>& GetPreviousFloors() const { return _previousFloors; }
  void OnSwitchFloorTransitionCompleted() { RemoveAllPreviousFloors(); }

 private:
  std::array<DungeonInfo, size_t(Game::Difficulty::ARRAY_CAPACITY)> _dungeonInfos;
  std::vector<std::shared_ptr<FloorInfo>> _previousFloors;
};
