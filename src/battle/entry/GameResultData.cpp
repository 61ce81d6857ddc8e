/*
 * Fills the record of a finished battle from its raw parts and answers questions about its
 * players. The score comes as one text whose fields count by position, while each player adds one
 * entry to three parallel lists. An index found among the uids therefore also picks that player's
 * rewards. A result kept in a battle's progress can replace all of it at once.
 */
#include "battle/entry/GameResultData.h"

#include <algorithm>

#include "battle/entry/BattleProgress.h"
#include "data/game/AssetManager.h"
#include "data/records/Record.h"
#include "data/stages/FloorInfo.h"
#include "server/logic/LocalPlayer.h"

DESCRIBE(GameResultData, engine::NoBase, {"isCleared", &GameResultData::isCleared},
         {"isNewRecord", &GameResultData::isNewRecord}, {"floorInfo", &GameResultData::floorInfo},
         {"countOfAllBubblesAte", &GameResultData::countOfAllBubblesAte},
         {"scoreOfAllBubblesAte", &GameResultData::scoreOfAllBubblesAte},
         {"countOfSkillUse", &GameResultData::countOfSkillUse},
         {"scoreOfSkillUse", &GameResultData::scoreOfSkillUse},
         {"countOfTenComboOrAbove", &GameResultData::countOfTenComboOrAbove},
         {"scoreOfTenComboOrAbove", &GameResultData::scoreOfTenComboOrAbove},
         {"countOfPreemptiveKill", &GameResultData::countOfPreemptiveKill},
         {"scoreOfPreemptiveKill", &GameResultData::scoreOfPreemptiveKill},
         {"timeLeft", &GameResultData::timeLeft}, {"scoreOfTimeLeft", &GameResultData::scoreOfTimeLeft},
         {"averageCombo", &GameResultData::averageCombo},
         {"scoreOfAverageCombo", &GameResultData::scoreOfAverageCombo},
         {"scoreOfNoOnesDead", &GameResultData::scoreOfNoOnesDead},
         {"scoreOfRetry", &GameResultData::scoreOfRetry}, {"subscore", &GameResultData::subscore},
         {"factorOfDifficulty", &GameResultData::factorOfDifficulty},
         {"factorOfTeamBonus", &GameResultData::factorOfTeamBonus},
         {"totalScore", &GameResultData::totalScore}, {"playerUids", &GameResultData::playerUids},
         {"playerRewardBoxIconId", &GameResultData::playerRewardBoxIconId},
         {"playerRewards", &GameResultData::playerRewards},
         {"clearZoneReward", &GameResultData::clearZoneReward},
         {"firstClearReward", &GameResultData::firstClearReward}, {"Exp", &GameResultData::Exp},
         {"Coin", &GameResultData::Coin}, {"HeroExp", &GameResultData::HeroExp},
         {"IsLevelUp", &GameResultData::IsLevelUp}, {"AfterLevel", &GameResultData::AfterLevel},
         {"ExpToNextLevel", &GameResultData::ExpToNextLevel})

void GameResultData::AddPlayer(std::string uid, int32_t rewardBoxType, Rewards rewards) {
  // All three lists grow by one entry here, so the same index means the same player in each.
  // Filling only some of them would give players the rewards of others.
  playerUids.push_back(std::move(uid));
  playerRewardBoxIconId.push_back(
      AssetManager::Icon::GetIconIdAsString(Game::ContentType::Chest, rewardBoxType));
  playerRewards.push_back(std::move(rewards));
}

void GameResultData::SetScore(std::string text) {
  // Fields may be parted by any of three signs, and turning two of them into '|' leaves one flat
  // row: "900,30#200,4" becomes "900|30|200|4".
  std::ranges::replace_if(
      text, [](char sign) { return sign == ',' || sign == '#'; }, '|');
  // The order of the arguments is the format. The first twelve fields are pairs with the score
  // before its count, so the row above gives scoreOfAllBubblesAte 900 and countOfAllBubblesAte 30.
  // The last six stand alone.
  Record{text}(scoreOfAllBubblesAte, countOfAllBubblesAte, scoreOfSkillUse, countOfSkillUse,
               scoreOfTenComboOrAbove, countOfTenComboOrAbove, scoreOfPreemptiveKill, countOfPreemptiveKill,
               scoreOfTimeLeft, timeLeft, scoreOfAverageCombo, averageCombo, scoreOfNoOnesDead, scoreOfRetry,
               subscore, factorOfDifficulty, factorOfTeamBonus, totalScore);
}

void GameResultData::CopyBattleProgress(const BattleProgress& progress) {
  *this = progress.result;
}

int32_t GameResultData::localPlayerIndex() const {
  if (playerUids.empty()) return 0;
  auto own = std::ranges::find(playerUids, LocalPlayer::Profile().uid);
  return own == playerUids.end() ? -1 : static_cast<int32_t>(own - playerUids.begin());
}

// A negative index is turned away before the cast to size_t, which would make it huge. The -1 of a
// player who isn't listed thus gives an empty list, as does 0 when there are no players.
GameResultData::Rewards GameResultData::GetPlayerReward(int32_t playerIndex) const {
  if (playerIndex < 0 || playerIndex >= std::ssize(playerRewards)) return {};
  return playerRewards[static_cast<size_t>(playerIndex)];
}
