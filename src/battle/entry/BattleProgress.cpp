#include "battle/entry/BattleProgress.h"

using Self = BattleProgress;
DESCRIBE(BattleProgress, engine::NoBase, {"statistic", &Self::statistic}, {"currentWave", &Self::currentWave},
         {"turn", &Self::turn}, {"feverGage", &Self::feverGage}, {"victory", &Self::victory},
         {"skillCoolTime", &Self::skillCoolTime}, {"isUsingActiveSkill", &Self::isUsingActiveSkill},
         {"enemyTurn", &Self::enemyTurn}, {"enemyActionCache", &Self::enemyActionCache},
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
