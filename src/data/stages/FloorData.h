#pragma once

#include "data/cards/Hero.h"
#include "data/game/GameEnums.h"

namespace Server::Json {
struct BattleEnterData;
}

// A further condition for winning a battle.
class FloorChallenge {
 public:
  static const engine::ClassInfo& Class();
  static std::shared_ptr<FloorChallenge> FromJson(std::string_view json, char separator);

  Game::BattleChallengeType type{};
  const std::vector<Long>& GetValues() const { return _values; }
  std::string GetDetails() const;  // for the player

 private:
  std::vector<Long> _values;
};

// What a floor forbids.
struct FloorLimitation {
  Game::BattleLimitationType type{};
  std::vector<int32_t> values;

  static std::shared_ptr<FloorLimitation> FromJson(std::string_view json);
};

// The enemies that come together.
class WaveData {
 public:
  static const engine::ClassInfo& Class();

  void AddEnemyData(std::shared_ptr<Hero> enemy, int32_t remainHp);
  const std::vector<std::shared_ptr<Hero>>& enemies() const { return _enemies; }
  const std::vector<int32_t>& remainHps() const { return _remainHps; }  // -1: all of it

  int32_t waveId = 0;  // from 1
  int32_t obstableId = 0, BubblePattern = 0;
  int32_t ConditionId = 0, ActionId = 0;  // the enemies' script and their skills

 private:
  std::vector<std::shared_ptr<Hero>> _enemies;
  std::vector<int32_t> _remainHps;
};

// What waits in the battle that is being entered.
class FloorData {
 public:
  static const engine::ClassInfo& Class();
  static std::shared_ptr<FloorData> FromJson(const Server::Json::BattleEnterData& data);

  void AddWaveData(std::shared_ptr<WaveData> wave) { waves.push_back(std::move(wave)); }
  void AddChallenge(std::shared_ptr<FloorChallenge> challenge) { challenges.push_back(std::move(challenge)); }

  int32_t floorId = 0;
  std::vector<std::shared_ptr<WaveData>> waves;
  std::vector<std::shared_ptr<FloorChallenge>> challenges;
};
