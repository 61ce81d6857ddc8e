#pragma once

#include <array>
#include <map>

#include "battle/entry/GPStatistics.h"
#include "battle/entry/GameResultData.h"
#include "data/skills/EnemyActions.h"
#include "multiplayer/records/TurnMessages.h"

// All that is needed to go on with a battle from the start of its last turn. The battle writes into it as it
// runs; it goes to the device with each turn's record.
class BattleProgress {
 public:
  // How far the player has come with going on after a defeat. Before that he is asked, as the floor has it.
  enum class Revival : int32_t { None, RetrySent, ContinueOffered, ContinueSent };
  static const engine::ClassInfo& Class();

  BattleProgress() = default;
  BattleProgress(int32_t floorId, int32_t zoneId, double startTimeInMilliseconds)
      : statistic(floorId, zoneId, startTimeInMilliseconds) {}

  void Update(float dt) { statistic.Update(dt); }
  void UpdateGameTurnMessage(MPGame::GameTurnMessage message);
  const MPGame::GameTurnMessage& gameTurnMessage() const { return _gameTurnMessage; }
  bool isProgressExist() const { return _isProgressExist; }   // it holds a turn
  int32_t useActiveSkill() const { return _useActiveSkill; }  // in that turn; -1 for none
  void SetObstacleHash(Long hash);
  void CopyGameResultData(const GameResultData& reported) { result = reported; }

  // The players of a room who are gone.
  void AddDisconnectedPlayer(const std::string& pid);
  std::string GetDiscconectedPlayerUidJson() const;

  GP::GPStatistics statistic;
  int32_t currentWave = 0;
  int32_t turn = 0;  // the turns left
  float feverGage = 0;

  Revival revival = Revival::None;
  bool isWon = false;  // with what is to be reported:
  int32_t endWave = 0;
  float enemyHPLeft = 0;
  bool victory = false;  // it has been reported, with this result:
  GameResultData result;

  std::array<int32_t, 4> skillCoolTime{};  // by slot
  bool isUsingActiveSkill = false;         // the next turn follows a skill
  int32_t enemyTurn = 0;
  std::vector<std::map<int32_t, Gorsefin::EnemyActionCache>> enemyActionCache;  // by enemy
  std::vector<int32_t> elapsedTurns;  // of the enemies, then of the players; none in older records

  // The turn order, by character: the coming waits, the time left, the speed.
  std::vector<std::vector<float>> speedDatas;
  std::vector<float> startSpeeds;
  std::vector<Long> characterChangeSpds;

 private:
  MPGame::GameTurnMessage _gameTurnMessage;
  bool _isProgressExist = false;
  int32_t _useActiveSkill = 0;
  std::vector<Long> _obstacleHash;  // each once
  std::vector<std::string> _disconnectedPlayerUid;
};
