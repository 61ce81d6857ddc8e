/*
 * Keeps the parts of a battle's progress that need more than a plain assignment: the message of
 * the last turn, the hashes of obstacles and the players who are gone. It also ties the members to
 * the names under which they are described.
 */
#include "battle/entry/BattleProgress.h"

#include "multiplayer/MPCommon.h"

// Private members appear without their underscore. The list of disconnected players has no entry
// here.
DESCRIBE(BattleProgress, engine::NoBase, {"statistic", &BattleProgress::statistic},
         {"currentWave", &BattleProgress::currentWave}, {"turn", &BattleProgress::turn},
         {"feverGage", &BattleProgress::feverGage}, {"revival", &BattleProgress::revival},
         {"isWon", &BattleProgress::isWon}, {"endWave", &BattleProgress::endWave},
         {"enemyHPLeft", &BattleProgress::enemyHPLeft}, {"victory", &BattleProgress::victory},
         {"result", &BattleProgress::result}, {"skillCoolTime", &BattleProgress::skillCoolTime},
         {"isUsingActiveSkill", &BattleProgress::isUsingActiveSkill},
         {"enemyTurn", &BattleProgress::enemyTurn}, {"enemyActionCache", &BattleProgress::enemyActionCache},
         {"elapsedTurns", &BattleProgress::elapsedTurns}, {"speedDatas", &BattleProgress::speedDatas},
         {"startSpeeds", &BattleProgress::startSpeeds},
         {"characterChangeSpds", &BattleProgress::characterChangeSpds},
         {"gameTurnMessage", &BattleProgress::_gameTurnMessage},
         {"isProgressExist", &BattleProgress::_isProgressExist},
         {"useActiveSkill", &BattleProgress::_useActiveSkill},
         {"obstacleHash", &BattleProgress::_obstacleHash})

void BattleProgress::UpdateGameTurnMessage(MPGame::GameTurnMessage message) {
  // A new message starts a turn in which no skill has been used yet, hence the -1. Before the
  // first message that field is 0, so it should be read only once isProgressExist() is true.
  _gameTurnMessage = std::move(message);
  _isProgressExist = true;
  _useActiveSkill = -1;
}

void BattleProgress::SetObstacleHash(Long hash) {
  // The hashes stay in the order in which they first came.
  if (std::ranges::find(_obstacleHash, hash) == _obstacleHash.end()) _obstacleHash.push_back(hash);
}

void BattleProgress::AddDisconnectedPlayer(const std::string& pid) {
  // The id is converted on the way in, and a player added twice is listed twice.
  _disconnectedPlayerUid.push_back(MPGame::Common::PidToUid(pid));
}

// The result is a plain list with bars, not JSON: "a" and "b" give "a|b", and no players give an
// empty text.
std::string BattleProgress::GetDiscconectedPlayerUidJson() const {
  std::string text;
  for (const std::string& uid : _disconnectedPlayerUid) text += (text.empty() ? "" : "|") + uid;
  return text;
}
