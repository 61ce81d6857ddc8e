#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/ClassInfo.h"

class BattleProgress;
class Content;
class FloorInfo;

// How a battle ended and what it gave, for the victory screens.
class GameResultData {
 public:
  using Rewards = std::vector<std::shared_ptr<Content>>;
  static const engine::ClassInfo& Class();

  GameResultData() = default;
  GameResultData(bool isCleared_, std::shared_ptr<FloorInfo> floorInfo_)
      : isCleared(isCleared_), floorInfo(std::move(floorInfo_)) {}

  // Somebody who found a box, of the kind 1 to 3.
  void AddPlayer(std::string uid, int32_t rewardBoxType, Rewards rewards);
  void SetScore(std::string text);  // its 18 fields; missing ones are 0
  void CopyBattleProgress(const BattleProgress& progress);

  int32_t numberOfPlayers() const { return static_cast<int32_t>(playerUids.size()); }
  int32_t localPlayerIndex() const;  // 0 without players, -1 where he isn't among them
  Rewards GetPlayerReward(int32_t playerIndex) const;
  const std::shared_ptr<Content>& GetClearZoneReward() const { return clearZoneReward; }

  bool isCleared = false, isNewRecord = false;
  std::shared_ptr<FloorInfo> floorInfo;

  int32_t countOfAllBubblesAte = 0, scoreOfAllBubblesAte = 0, countOfSkillUse = 0, scoreOfSkillUse = 0;
  int32_t countOfTenComboOrAbove = 0, scoreOfTenComboOrAbove = 0;
  int32_t countOfPreemptiveKill = 0, scoreOfPreemptiveKill = 0;
  int32_t timeLeft = 0, scoreOfTimeLeft = 0, averageCombo = 0, scoreOfAverageCombo = 0;
  int32_t scoreOfNoOnesDead = 0, scoreOfRetry = 0, subscore = 0;
  float factorOfDifficulty = 0, factorOfTeamBonus = 0;
  int32_t totalScore = 0;

  std::vector<std::string> playerUids, playerRewardBoxIconId;
  std::vector<Rewards> playerRewards;
  std::shared_ptr<Content> clearZoneReward, firstClearReward;  // or none

  int32_t Exp = 0, Coin = 0, HeroExp = 0;
  bool IsLevelUp = false;
  int32_t AfterLevel = 0;
  std::vector<int32_t> ExpToNextLevel{0};  // what was missing in each level that the battle touched
};
