#include "battle/entry/BattleProgress.h"

#include "multiplayer/MPCommon.h"

using Self = BattleProgress;
DESCRIBE(BattleProgress, engine::NoBase, {"statistic", &Self::statistic}, {"currentWave", &Self::currentWave},
         {"turn", &Self::turn}, {"feverGage", &Self::feverGage}, {"revival", &Self::revival},
         {"isWon", &Self::isWon}, {"endWave", &Self::endWave}, {"enemyHPLeft", &Self::enemyHPLeft},
         {"victory", &Self::victory}, {"result", &Self::result}, {"skillCoolTime", &Self::skillCoolTime},
         {"isUsingActiveSkill", &Self::isUsingActiveSkill}, {"enemyTurn", &Self::enemyTurn},
         {"enemyActionCache", &Self::enemyActionCache}, {"elapsedTurns", &Self::elapsedTurns},
         {"speedDatas", &Self::speedDatas}, {"startSpeeds", &Self::startSpeeds},
         {"characterChangeSpds", &Self::characterChangeSpds}, {"gameTurnMessage", &Self::_gameTurnMessage},
         {"isProgressExist", &Self::_isProgressExist}, {"useActiveSkill", &Self::_useActiveSkill},
         {"obstacleHash", &Self::_obstacleHash})

void BattleProgress::UpdateGameTurnMessage(MPGame::GameTurnMessage message) {
  _gameTurnMessage = std::move(message);
  _isProgressExist = true;
  _useActiveSkill = -1;
}

void BattleProgress::SetObstacleHash(Long hash) {
  if (std::ranges::find(_obstacleHash, hash) == _obstacleHash.end()) _obstacleHash.push_back(hash);
}

void BattleProgress::AddDisconnectedPlayer(const std::string& pid) {
  _disconnectedPlayerUid.push_back(MPGame::Common::PidToUid(pid));
}

std::string BattleProgress::GetDiscconectedPlayerUidJson() const {
  std::string text;
  for (const std::string& uid : _disconnectedPlayerUid) text += (text.empty() ? "" : "|") + uid;
  return text;
}
