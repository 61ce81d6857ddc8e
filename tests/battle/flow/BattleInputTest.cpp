/*
 * Checks what a battle is made from and what it reports at its end, without playing one. GPData is
 * filled either from a debug configuration text or from the team and floor held by GameEnterLogic;
 * both are shared state that must be set up before the data is read. The last tests cover the
 * reward boxes and the statistics as JSON.
 */
#include "app/SystemControl.h"
#include "battle/entry/GPStatistics.h"
#include "battle/entry/GameEnterLogic.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/data/GPTesting.h"
#include "data/account/AccountReplies.h"
#include "data/cards/Tutor.h"
#include "data/player/UserProfileController.h"
#include "data/skills/SkillInfoController.h"
#include "data/stages/FloorData.h"
#include "data/stages/FloorInfo.h"
#include "foundation/system/Debug.h"
#include "support/Player.h"

using namespace GP;

namespace {

GPData FromConfig(const std::string& config) {
  // ReadConfig leaves its result where InitFromConfig picks it up; nothing is passed between them,
  // so their order matters.
  GPTesting::ReadConfig(config);
  GPData data;
  data.InitFromConfig();
  return data;
}

}  // namespace

TEST(BattleInputTest, TheMostExactKeyOfADebugConfigurationCounts) {
  Drive drive({.draws = false});
  // A number before a key names the wave and one after it the character. Wave 0 therefore has 5000
  // HP from the plain enemyHP, while in wave 1 enemy 0 gets 600 and enemy 1 gets 70.
  GPData data = FromConfig(R"(
      enemyHP = 5000; 7        // only the first number counts
      1enemyHP 600
      1enemyHP1 70
      1numEnemy 2              /* numWave 9
                                  playerAtk 9 */
      numWave
      "//" playerHP
      usePlayerIndexes 2, x, 0
      playerAtk2 "http://" 300
      playerPassiveSkillIDs0 3 4
      playerPassiveSkillArgs 5
      playerPassiveSkillArgs0_1 6 7
      obstacle 12
      ** sceneID 4)");
  // The numWave with a value stands in a comment and the other has none, so the default of 3
  // remains.
  ASSERT_EQ(data.waveDatas.size(), 3);
  EXPECT_EQ(data.waveDatas[0].enemyData.at(0).remainHp, 5000);
  EXPECT_EQ(data.waveDatas[1].enemyData.at(0).hp, 600);
  EXPECT_EQ(data.waveDatas[1].enemyData.at(1).hp, 70);
  EXPECT_EQ(data.newObstacleID, std::vector(3, 12));
  EXPECT_EQ(data.sceneID, 1);

  ASSERT_EQ(data.playerDatas.size(), 2);
  const GPPlayerData &first = data.playerDatas[0], &second = data.playerDatas[1];
  // The x is skipped, leaving players 2 and 0: index keeps the number and arrayIndex tells the
  // place in the team.
  EXPECT_EQ(std::pair(first.index, first.arrayIndex), std::pair(2, 0));
  EXPECT_EQ(std::pair(first.atk, second.atk), std::pair(Long(300), Long(100)));
  EXPECT_EQ(second.activeSkillInfo.at(0).skillName, "回復のエフェクト");
  EXPECT_EQ(second.passiveSkillInfo.at(0).args, std::vector<Long>{5});
  // Skill index 0 is the active skill, so 2 is the second passive one, which has its own arguments
  // from the key ending in 0_1.
  EXPECT_EQ(data.GetBuffData(0, 2).args, (std::vector<Long>{6, 7}));
  // A missing skill and a missing player give different placeholders, told apart only by the
  // capital D.
  EXPECT_EQ(data.GetBuffData(0, 3).name, "unDefined");
  EXPECT_EQ(data.GetBuffData(7, 0).name, "undefined");
  EXPECT_EQ(data.GetBuffData(7, -2).args, (std::vector<Long>{3, 1, 3}));
}

TEST(BattleInputTest, FaultsOfADebugConfigurationAreTold) {
  Drive drive({.draws = false});
  if (Debug::isDebugBuild) {
    ExpectError("have duplicated key in GPConfig file sceneID");
    ExpectError("failed to load gp testing text");
  }
  // Of two equal keys the first wins. A text that can't be read leaves the default scene, 1.
  EXPECT_EQ(FromConfig("sceneID 2\nsceneID 3").sceneID, 2);
  EXPECT_EQ(FromConfig("/**/**\nsceneID 2").sceneID, 1);
}

TEST(BattleInputTest, IsMadeOfTheTeamAndTheFloor) {
  TestServer server;
  ::Player player(server, {.phone = {.draws = false}});
  auto profile = UserProfileController::GetInstance()->localProfile();
  auto tutors = profile->inventory.GetSortedTutors();
  auto enemy = std::make_shared<Hero>(Hero::Values{.monsterId = 5001, .hp = 1000, .atk = 100, .spd = 10});

  GameEnterData& entry = *GameEnterLogic::GetInstance()->GetCurrentGameEnterData();
  entry.currentTeam = std::make_shared<UserTeam>("", 3);
  entry.currentTeam->SetCardAtIndex(tutors.at(0), 0);
  // Place 1 stays empty: characterID keeps the gap (0, 2, and 3 for the helper), while arrayIndex
  // runs on as 0, 1, 2.
  entry.currentTeam->SetCardAtIndex(tutors.at(1), 2);
  entry.helperTutor = tutors.at(2);
  entry.currentFloorInfo = std::make_shared<FloorInfo>();
  entry.currentFloorInfo->difficultyFactors = {1.5f, 2, 0.5f};
  entry.currentFloorData = std::make_shared<FloorData>();
  entry.currentFloorData->AddChallenge(std::make_shared<FloorChallenge>());
  for (auto [remainHp, obstacle, actions] : {std::tuple(800, 0, 12), {-1, 5, 9999}}) {
    auto wave = std::make_shared<WaveData>();
    wave->AddEnemyData(enemy, remainHp);
    wave->obstableId = obstacle;
    wave->ActionId = actions;
    entry.currentFloorData->AddWaveData(wave);
  }
  auto ownSkill = tutors[0]->activeSkills().at(0);
  SystemControl::GetInstance()->SetupDefineSymbolTable(
      {"DISABLED_ACTIVE_SKILL|" + ownSkill->info()->effectId().ToString()});

  Server::Json::LoginJson skills;
  skills.data.bossActiveSkills = {{"511|9|1|0|1|||||||||||0"}};
  SkillInfoController::GetInstance()->UpdateSettings(skills);

  GPData data(GameEnterLogic::GetInstance(), false);
  std::vector<std::pair<int, int>> places;
  for (const GPPlayerData& fighter : data.playerDatas)
    places.emplace_back(fighter.characterID, fighter.arrayIndex);
  EXPECT_EQ(places, (std::vector<std::pair<int, int>>{{0, 0}, {2, 1}, {3, 2}}));
  EXPECT_EQ(data.playerDatas[0].activeSkillInfo.at(0).args,
            (std::vector<Long>{static_cast<int>(tutors[0]->mainElement()), 1, 2}));
  EXPECT_EQ(data.playerDatas[0].passiveSkillInfo.at(0).skillIndex, 1);
  EXPECT_EQ(data.newObstacleID, (std::vector{-1, 5}));
  EXPECT_TRUE(data.floorChallenges.empty());  // they are for raising runs

  const GPEnemyData &hurt = data.waveDatas.at(0).enemyData.at(0),
                    &whole = data.waveDatas.at(1).enemyData.at(0);
  // The factors 1.5, 2 and 0.5 apply to HP, attack and speed: 1000 becomes 1500, 100 becomes 200
  // and 10 becomes 5. The remaining 800 HP scale as well, to 1200, and a remainder of -1 stands
  // for full HP.
  EXPECT_EQ((std::vector{hurt.hp, hurt.atk, hurt.spd, hurt.remainHp}),
            (std::vector<Long>{1500, 200, 5, 1200}));
  ASSERT_EQ(hurt.activeSkillInfo.size(), 2);
  EXPECT_EQ(hurt.activeSkillInfo[1].id, 9);  // also without arguments
  EXPECT_EQ(whole.remainHp, 1500);
  EXPECT_EQ(whole.characterID, 5);
  EXPECT_EQ(whole.activeSkillInfo.at(0).cd, 10000);
}

TEST(BattleInputTest, BoxesCountUpToAWave) {
  GameEnterData entry;
  // Only wave 1 has a box. The display functions go by what has been reached so far, so wave 7
  // still shows icon 3, whereas GetRewardBoxIcon looks at one wave alone and finds -1.
  entry.SetRewardBoxIcons({-1, 3, -1});
  EXPECT_EQ(entry.GetRewardBoxDisplayNum(1), 1);
  EXPECT_EQ(entry.GetRewardBoxDisplayIcon(0), -1);
  EXPECT_EQ(entry.GetRewardBoxDisplayIcon(7), 3);
  EXPECT_EQ(entry.GetRewardBoxIcon(5), -1);
}

TEST(BattleInputTest, TheStatisticsTellEveryTurn) {
  GPStatistics statistics(1011, 101, 1024'000);
  statistics.StartWave(0);
  statistics.StartCharacterTurn(689, 30);
  statistics.CharacterDie(2);
  statistics.Retry();
  statistics.CharacterDie(2);
  statistics.StartCharacterTurn(0, 28);
  statistics.CharacterTurnStatistic(Long(15205) / 10, 4, 6);
  statistics.Update(1.5f);
  statistics.OnEndGameEvent(2, 58, 2048'500);
  // Time after the end is no longer counted, so clientGameTime stays at 1.5.
  statistics.Update(1);
  EXPECT_EQ(
      statistics.ToJson(),
      R"({"floorId":"1011","zoneId":"101","timeUsed":"2","remainingTime":"58","countOfDeadCharacter":"1",)"
      R"("countOfUsedSkillCharacter":"1","totalDieCount":"1","totalRetryCount":"1","restoreCount":"0",)"
      R"("clientStartTime":"1024.00","clientEndTime":"2048.50","clientRestoreTimes":"",)"
      R"("clientGameTime":"1.5","waves":["1|1|689|0|0|0|30|0","1|2|0|1520.5|4|6|28|1"]})");
}
