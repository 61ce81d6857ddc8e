#include "battle/entry/GameResultData.h"

#include <algorithm>

#include "battle/entry/BattleProgress.h"
#include "data/game/AssetManager.h"
#include "data/records/Record.h"
#include "data/stages/FloorInfo.h"
#include "server/logic/LocalPlayer.h"

using Self = GameResultData;
DESCRIBE(GameResultData, engine::NoBase, {"isCleared", &Self::isCleared}, {"isNewRecord", &Self::isNewRecord},
         {"floorInfo", &Self::floorInfo}, {"countOfAllBubblesAte", &Self::countOfAllBubblesAte},
         {"scoreOfAllBubblesAte", &Self::scoreOfAllBubblesAte}, {"countOfSkillUse", &Self::countOfSkillUse},
         {"scoreOfSkillUse", &Self::scoreOfSkillUse},
         {"countOfTenComboOrAbove", &Self::countOfTenComboOrAbove},
         {"scoreOfTenComboOrAbove", &Self::scoreOfTenComboOrAbove},
         {"countOfPreemptiveKill", &Self::countOfPreemptiveKill},
         {"scoreOfPreemptiveKill", &Self::scoreOfPreemptiveKill}, {"timeLeft", &Self::timeLeft},
         {"scoreOfTimeLeft", &Self::scoreOfTimeLeft}, {"averageCombo", &Self::averageCombo},
         {"scoreOfAverageCombo", &Self::scoreOfAverageCombo}, {"scoreOfNoOnesDead", &Self::scoreOfNoOnesDead},
         {"scoreOfRetry", &Self::scoreOfRetry}, {"subscore", &Self::subscore},
         {"factorOfDifficulty", &Self::factorOfDifficulty}, {"factorOfTeamBonus", &Self::factorOfTeamBonus},
         {"totalScore", &Self::totalScore}, {"playerUids", &Self::playerUids},
         {"playerRewardBoxIconId", &Self::playerRewardBoxIconId}, {"playerRewards", &Self::playerRewards},
         {"clearZoneReward", &Self::clearZoneReward}, {"firstClearReward", &Self::firstClearReward},
         {"Exp", &Self::Exp}, {"Coin", &Self::Coin}, {"HeroExp", &Self::HeroExp},
         {"IsLevelUp", &Self::IsLevelUp}, {"AfterLevel", &Self::AfterLevel},
         {"ExpToNextLevel", &Self::ExpToNextLevel})

void GameResultData::AddPlayer(std::string uid, int32_t rewardBoxType, Rewards rewards) {
  playerUids.push_back(std::move(uid));
  playerRewardBoxIconId.push_back(
      AssetManager::Icon::GetIconIdAsString(Game::ContentType::Chest, rewardBoxType));
  playerRewards.push_back(std::move(rewards));
}

void GameResultData::SetScore(std::string text) {
  std::ranges::replace_if(
      text, [](char sign) { return sign == ',' || sign == '#'; }, '|');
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

GameResultData::Rewards GameResultData::GetPlayerReward(int32_t playerIndex) const {
  if (playerIndex < 0 || playerIndex >= std::ssize(playerRewards)) return {};
  return playerRewards[static_cast<size_t>(playerIndex)];
}
