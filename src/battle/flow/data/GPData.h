#pragma once

#include <array>
#include <memory>
#include <vector>

#include "battle/skills/core/SkillRecords.h"
#include "foundation/numbers/Long.h"
#include "multiplayer/records/MPPlayerServerIdentifier.h"

class Card;
class FloorChallenge;
class GameEnterLogic;
class WaveData;

namespace GP {

// A team has this many slots. Numbers from here on stand for enemies: in `characterID` and `atbIndex`.
inline constexpr int32_t PlayerSlots = 4;

// What a character brings into a battle. Its active skills are numbered from 0, and the passive ones go on
// from there.
struct GPCharacterData {
  int32_t characterID = 0;  // whom a saved status names: a player's slot, or 4 + an enemy's wave
  int32_t index = 0;        // a player's slot, an enemy's position in its wave
  int32_t monsterID = 1;
  Long hp = 1000, atk = 100, spd = 10;
  int32_t element = 1, gender = 1;
  std::vector<GPActiveSkillInfo> activeSkillInfo;  // never empty in a battle
  std::vector<GPPassiveSkillInfo> passiveSkillInfo;
  std::shared_ptr<Card> card;  // none in a debug battle

  void SetParam(int32_t hp_, int32_t atk_, int32_t spd_, int32_t element_);
  GPBuffInfo GetBuffInfo(int32_t skillIndex) const;
};

struct GPPlayerData : GPCharacterData {
  GPPlayerData() = default;
  GPPlayerData(const std::shared_ptr<Card>& card_, int32_t index_, int32_t arrayIndex_);
  GPPlayerData(int32_t index_, int32_t arrayIndex_);  // from the debug configuration

  int32_t arrayIndex = 0;  // among the players, without the gaps of empty slots
};

// The factors of a floor on its enemies' HP, attack and speed.
using DifficultyFactors = std::array<float, 3>;

struct GPEnemyData : GPCharacterData {
  GPEnemyData() = default;
  // A `remainHp_` of -1 is all of it.
  GPEnemyData(const std::shared_ptr<Card>& card_, int32_t wave_, int32_t index_,
              const DifficultyFactors& difficultyFactors, int32_t remainHp_, int32_t conditionId,
              int32_t actionId);
  GPEnemyData(int32_t wave_, int32_t index_);  // from the debug configuration

  Long remainHp = 1000;  // with which it starts
  int32_t wave = 0;
  int32_t ConditionId = 0, ActionId = 0;  // its script and its skills
};

struct GPWaveData {
  GPWaveData() = default;
  GPWaveData(int32_t wave_, const WaveData& waveData, const DifficultyFactors& difficultyFactors);
  explicit GPWaveData(int32_t wave_);  // from the debug configuration

  int32_t wave = 0;  // from 0
  std::vector<GPEnemyData> enemyData;
};

// The whole input of one battle. The battle only reads it.
struct GPData {
  static constexpr int32_t BurnSkillIndex = -2;  // of the burn, which no character's skill gives

  GPData() = default;
  // Without `enterLogic`, or with `useTestData`, from the debug configuration.
  GPData(GameEnterLogic* enterLogic, bool useTestData);

  void InitForRealData(GameEnterLogic& enterLogic);
  void InitForTestData();
  void InitFromConfig();  // the same with what `GPTesting` holds now
  // Tells of the skill that made a status.
  GPBuffInfo GetBuffData(int32_t characterID, int32_t skillIndex) const;

  bool isGrowthBattle = false;
  int32_t sceneID = 1;
  std::vector<GPPlayerData> playerDatas;  // by slot, the support card last
  std::vector<GPWaveData> waveDatas;
  std::vector<std::shared_ptr<FloorChallenge>> floorChallenges;  // only in growth battles
  int32_t obstacleID = 0;                                        // of the debug configuration
  std::vector<int32_t> newObstacleID;                            // each wave's layout; -1 for none
  int32_t gpTime = 60;                                           // the turn limit
  std::vector<MPGame::MPPlayerServerIdentifier> multiplayPlayerIdentifiers;
};

}  // namespace GP
