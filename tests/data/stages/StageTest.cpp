/*
 * Parses zones, floors, dungeons, battles and rankings from bar-separated records and checks what
 * the model derives from them: opening times, difficulties, prices, ranks and rewards. SetUpZones
 * passes a login to the stage controller, which owns the zones and links the floors to them; later
 * updates go to the same controller. What depends on the player, such as cleared dungeons or the
 * own guild, is read from the profile and guild controllers, which the tests fill first or change
 * midway. Ranking tests work on a controller of their own.
 */
#include "data/Model.h"
#include "data/account/AccountReplies.h"
#include "data/player/UserProfileController.h"
#include "data/stages/BattleReplies.h"
#include "data/stages/FloorData.h"
#include "data/stages/Ranking.h"
#include "data/stages/StageController.h"
#include "data/stages/StageReplies.h"
#include "foundation/formats/MCSVFile.h"
#include "guild/GuildController.h"

using Game::BattleType;
using Game::Difficulty;
using testing::ElementsAre;

namespace {

// The first 14 fields of a zone, or 24 with the ten that only dungeons fill.
std::string Zone(int id, int type, const std::string& times = "0|0|0|0", const std::string& more = "") {
  // Of the eleven bars, ten leave the dungeon's fields empty and the last begins `more` as the
  // 25th field.
  return std::to_string(id) + "|" + std::to_string(type) + "|" + times + "|0|z||森||0|0|0" +
         (more.empty() ? "" : "|||||||||||" + more);
}
std::string Floor(int id, int zone, const std::string& cost = "", int world = 0, int area = 0) {
  return std::to_string(id) + "|" + std::to_string(zone) + "|2|f|1|1|3|||||0||2,1.5|" + cost + "||0|0||7,8|" +
         std::to_string(world) + "|" + std::to_string(area) + "|0|50";
}
std::string At(int seconds) {
  return std::to_string(ModelTest::Now + seconds);
}

struct StageTest : ModelTest {
  StageController* SetUpZones(const std::vector<std::string>& zones,
                              const std::vector<std::string>& floors = {}) {
    Server::Json::LoginJson login;
    login.data.zones = zones;
    login.data.floors = floors;
    stages->SetupWithJson(login);
    return stages;
  }
  StageController* stages = StageController::GetInstance();
};

TEST_F(StageTest, ZonesOpenAndClose) {
  struct Case {
    std::string times;  // display, end of the event, its start, end of the rewards
    bool isDisplayed, isAvailable;
  };
  // A zone is shown from its display time until the rewards end, but can be played just between
  // the start and end of the event. In the fourth case the event ended a second ago and the zone
  // stays visible for its rewards. Without a display time it appears at its start, and an end of 0
  // doesn't close it.
  for (const auto& [times, isDisplayed, isAvailable] :
       {Case{"0|0|0|0", true, true},
        {At(-9) + "|" + At(20) + "|" + At(10) + "|" + At(30), true, false},
        {At(-9) + "|" + At(9) + "|" + At(-5) + "|" + At(30), true, true},
        {At(-9) + "|" + At(-1) + "|" + At(-5) + "|" + At(30), true, false},
        {At(-9) + "|" + At(-3) + "|" + At(-5) + "|" + At(-1), false, false},
        {"0|0|" + At(10) + "|" + At(30), false, false},
        {"0|0|" + At(-10) + "|" + At(30), true, true}}) {
    auto zone = ZoneInfo::FromJson(Zone(5, 2, times));
    EXPECT_EQ(zone->canDisplay(), isDisplayed) << times;
    EXPECT_EQ(zone->isAvailable(), isAvailable) << times;
  }
}

TEST_F(StageTest, ZonesHaveDifficulties) {
  Server::Json::LoginJson login;
  login.user.emplace().maxPvpDifficulty = "6";
  auto* profiles = UserProfileController::GetInstance();
  profiles->UpdateLocalProfile(login, true);
  struct Case {
    int type;
    std::string record;
    std::vector<int32_t> limits;
    int32_t open;
  };
  // With 6 reached, two of the default limits are open, 2 and 6. Of 7 and 9 one is open although
  // both are higher, so a zone with limits has at least one. Types 1 and 3 have none, even if the
  // record lists some.
  for (const auto& [type, record, limits, open] : {Case{2, "", {2, 6, 8, 11}, 2},
                                                   {2, "7,9|4|500|20", {7, 9}, 1},
                                                   {1, "7,9", {}, 0},
                                                   {3, "7,9", {}, 0}}) {
    auto zone = ZoneInfo::FromJson(Zone(5, type, "0|0|0|0", record));
    EXPECT_EQ(zone->difficulties(), limits) << type;
    EXPECT_EQ(zone->difficultyCount(), open) << type;
    // Just the long record has a third part, 500; the others fall back on 1.
    EXPECT_EQ(zone->bossMaxHp, record.size() > 3 ? 500 : 1);
  }
}

TEST_F(StageTest, Floors) {
  // Floor 31 names a zone that isn't in the list, which must not disturb the rest.
  SetUpZones({Zone(1, 4), Zone(2, 2)}, {Floor(11, 1, "3,5", 1, 0), Floor(12, 1, "1,5", 1, 1),
                                        Floor(13, 1, "", 1, 1), Floor(21, 2), Floor(31, 3)});
  auto zone = stages->GetZone(1);
  EXPECT_EQ(zone->GetFloors().size(), 3u);
  EXPECT_EQ(zone->GetFloors(1, 0).size(), 1u);
  EXPECT_EQ(zone->GetFloors(1, 1).size(), 2u);
  auto floor = stages->GetFloor(11, 1, BattleType(2));
  // No field of the record holds 60, so this is the default time.
  EXPECT_EQ(floor->battleTime, 60);
  EXPECT_EQ(floor->sceneId, 1);
  // The record gives two factors, and the missing third is filled with 1.
  EXPECT_THAT(floor->difficultyFactors, ElementsAre(2, 1.5f, 1));
  EXPECT_EQ(floor->AfterScenarioID(), 8);
  EXPECT_EQ(floor->zone, zone.get());
  // Floor 11 costs "3,5", which is 5 stamina, so the 9 set here is ignored. Floor 12 costs coins
  // and takes the 9.
  floor->SetStamina(9);
  zone->GetFloor(12)->SetStamina(9);
  EXPECT_EQ(floor->stamina(), 5) << "a price in stamina comes before the floor's own";
  EXPECT_EQ(zone->GetFloor(12)->stamina(), 9);
  // A floor is found only through its own zone.
  EXPECT_FALSE(stages->GetFloor(11, 2, BattleType(2)));
}

TEST_F(StageTest, ZonesChange) {
  SetUpZones({Zone(1, 4), Zone(6, 6), Zone(3, 2)}, {Floor(11, 1), Floor(61, 6)});
  // Kept to compare with the object that the controller sets aside when the update below replaces
  // the zone.
  auto hell = stages->GetZone(6);
  ASSERT_EQ(hell->type, Game::ZoneType::Hell);
  stages->UpdateZones({{Zone(1, 4), Zone(6, 6)}});
  EXPECT_EQ(stages->GetZoneList().size(), 2u);
  EXPECT_EQ(stages->GetZone(6)->HellFloor(), 61) << "floors stay";
  // The replaced Hell zone is handed out once; asking again gives null, as does a zone of another
  // type.
  EXPECT_EQ(stages->GetOldHellZoneForAnimation(6), hell);
  EXPECT_FALSE(stages->GetOldHellZoneForAnimation(6));
  EXPECT_FALSE(stages->GetOldHellZoneForAnimation(1));
  // Zone 6 is missing here, but since one record can't be read, its absence isn't taken as a
  // removal.
  stages->UpdateZones({{Zone(1, 4), "damaged"}});
  EXPECT_TRUE(stages->GetZone(6)) << "a damaged list removes nothing";
  // The new floors replace the old: 11 goes, 12 and 13 remain.
  stages->UpdateFloorsOfZone(1, std::vector{Floor(12, 1), Floor(13, 1)});
  EXPECT_EQ(stages->GetZone(1)->GetFloors().size(), 2u);
  EXPECT_EQ(stages->GetZone(1)->HellFloor(), -1);
}

TEST_F(StageTest, Dungeons) {
  // The fields after the zone's own are the levels per difficulty, two numbers of progress, keys
  // and chests, three rewards and three prices, each in the order Easy, Normal, Hard.
  std::string record = Zone(9, 7) + "|5,8,12|3|0|2,1,0,4|1,10|||90,3||1,7|";
  auto dungeon = std::dynamic_pointer_cast<DungeonZoneInfo>(ZoneInfo::FromJson(record));
  ASSERT_TRUE(dungeon);
  EXPECT_EQ(dungeon->GetLevelCount(Difficulty::Hard), 12);
  // The 0 in the 17th field stands for no difficulty, so no visit is under way. A 7 in that place
  // makes the record invalid.
  EXPECT_FALSE(dungeon->IsStarted());
  EXPECT_EQ(dungeon->currentLevelCount(), 1);
  EXPECT_EQ(dungeon->numKeyCollected, 2);
  EXPECT_EQ(dungeon->numChestCollected[3], 4);
  EXPECT_EQ(dungeon->GetDungeonInfo(Difficulty::Easy).reward->amount(), 10);
  struct Case {
    Difficulty difficulty;
    int32_t keys;
  };
  // A price counts as keys just when it is of type 90. Normal has no price and Hard asks for type
  // 1, so both answer 999.
  for (auto [difficulty, keys] :
       {Case{Difficulty::Easy, 3}, {Difficulty::Normal, 999}, {Difficulty::Hard, 999}})
    EXPECT_EQ(dungeon->GetDungeonInfo(difficulty).numDungeonKeyRequired(), keys) << int(difficulty);
  EXPECT_THROW(ZoneInfo::FromJson(Zone(9, 7) + "|5,8,12|3|7|"), std::invalid_argument)
      << "no such difficulty";

  // The dungeon was made before this login, so isCleared must look into the profile when it's
  // called. "9|2" is zone 9 on Normal.
  Server::Json::LoginJson login;
  login.userData.emplace().completedDungeon = {{"9|2"}};
  UserProfileController::GetInstance()->UpdateLocalProfile(login, true);
  EXPECT_TRUE(dungeon->GetDungeonInfo(Difficulty::Normal).isCleared());
  EXPECT_FALSE(dungeon->GetDungeonInfo(Difficulty::Easy).isCleared());
}

TEST_F(StageTest, WhatWaitsInABattle) {
  Texts({{"BATTLE_CHALLENGE_3", "@VAL2を@VAL1"}, {"ELEMENT_5", "闇"}});
  EXPECT_EQ(FloorChallenge::FromJson("3,2,5", ',')->GetDetails(), "闇を2");
  // A challenge without a text gives an empty string, not its key.
  EXPECT_EQ(FloorChallenge::FromJson("9,2,5", ',')->GetDetails(), "");
  Server::Json::BattleEnterJson::Data data;
  EXPECT_FALSE(FloorData::FromJson(data));
  // The damaged record is dropped, which moves enemy 22 to index 1 and keeps the HP list in step
  // with the enemies. The second wave has no records and still counts, with ids starting from 1.
  data.waveList = {{{{"1|21|敵|90|8|7|1|0|0|45|3|2|9|8", "damaged", "2|22|敵|90|8|7|1|0|0|-1|4|2|9|8"}}}, {}};
  auto floor = FloorData::FromJson(data);
  ASSERT_EQ(floor->waves.size(), 2u);
  EXPECT_EQ(floor->waves[0]->enemies()[1]->monsterId(), 22);
  EXPECT_THAT(floor->waves[0]->remainHps(), ElementsAre(45, -1));
  EXPECT_EQ(floor->waves[0]->obstableId, 4) << "the last enemy's";
  EXPECT_EQ(floor->waves[1]->waveId, 2);
}

// ---- Rankings

TEST_F(StageTest, RankingRows) {
  EXPECT_FALSE(UserRankingInfo::FromTop100Json("1|Bob|1"));
  auto mine = UserRankingInfo::FromMyRankJson("3|u7|Ann|1.25|1520.9");
  // Points may arrive with a fraction, which is cut off and not rounded.
  EXPECT_EQ(mine->userPoint, 1520);
  EXPECT_EQ(mine->userBonus, 1.25f);
  auto top = UserRankingInfo::FromHellTopRankingsJson("3|u7|Ann|1.25|1520.9");
  EXPECT_EQ(top->uid, "u7");
  // This kind of row has its points in the fourth field, so 1.25 is read and becomes 1.
  EXPECT_EQ(top->userPoint, 1);
  auto* rankings = ZoneRankingController::GetInstance();
  rankings->SetupRankingInfo(5, {{}, {.top100 = {{"1|Bob|1|900"}}, .myRank = {{"3|u7|Ann|1.25|15"}}}});
  rankings->SetupRankingInfo(5, {{}, {.top100 = {{"1|Cid|1|900", "2|Bob|1|900"}}, .myRank = {}}});
  EXPECT_EQ(rankings->GetRankingInfoByZoneId(5)->topHundredList.size(), 2u);
  EXPECT_EQ(rankings->GetRankingInfoByZoneId(5)->myRankingList.size(), 1u) << "absent lists stay";
  EXPECT_FALSE(rankings->GetRankingInfoByZoneId(6));

  // Rows that lack a field are left out, and sums may be greater than other numbers.
  rankings->SetupRankingInfo(5, {{},
                                 {.top100 = {{"1|Bob|1", "1|Cid|1|3000000000"}},
                                  .myRank = {{"3|u7|Ann|1.25", "", "4|u8|Bea|0|5000000000.5"}}}});
  const auto ranking = rankings->GetRankingInfoByZoneId(5);
  ASSERT_EQ(ranking->topHundredList.size(), 1u);
  // Greater than 2,147,483,647, the most that 32 signed bits hold.
  EXPECT_EQ(ranking->topHundredList[0]->userPoint, 3'000'000'000);
  ASSERT_EQ(ranking->myRankingList.size(), 1u);
  EXPECT_EQ(ranking->myRankingList[0]->userPoint, 5'000'000'000);
  // Two header lines come before the rows, and the points are in the seventh column.
  ranking->UpdateFromCSV(CV::MCSVFile::LoadStream("zone\nid\n5,0,u8,Bea,1,0,3000000000\n5,0,u9,Cid,2,0\n"));
  ASSERT_EQ(ranking->topHundredList.size(), 2u);
  EXPECT_EQ(ranking->topHundredList[0]->userPoint, 3'000'000'000);
}

TEST_F(StageTest, GuildsFightInHell) {
  // Makes g1 the player's guild, whose members are ranked below; E belongs to g2 and is left out.
  Guild::GuildController::GetInstance()->UpdateLocalGuilds({{"g1|1|G|d|1|1|x|Bob|4|20"}}, false);
  auto* rankings = ZoneRankingController::GetInstance();
  rankings->SetupHellRankingInfo(
      5, {{},
          {.guildMemberRankings = {{"a|g1|A|80", "b|g1|B|90", "c|g1|C|100", "d|g1|D|90", "e|g2|E|5"}},
           .topRankings = {{"1|g9|Nine", "2|g8|Eight|4000000000"}},
           .myGuildRankings = {{"1|g1|g1|G", "7|g1|g1|G|8"}}}});
  const auto hell = rankings->GetHellRankingInfoByZoneId(5);
  ASSERT_EQ(hell->topGuildList.size(), 1u);
  EXPECT_EQ(hell->topGuildList[0]->userPoint, 4'000'000'000);
  EXPECT_EQ(hell->guildGuildRanking[0].size(), 1u);
  std::vector<std::pair<std::string, int32_t>> ranks;
  for (const auto& member : rankings->GetHellRankingInfoByZoneId(5)->guildMemberRanking[0])
    ranks.emplace_back(member->userName, member->userRanking);
  // Members are sorted by points and equal points share a rank: 100 is first, both 90s are second,
  // and 80 is fourth because three are ahead of it.
  EXPECT_THAT(ranks, ElementsAre(std::pair("C", 1), std::pair("B", 2), std::pair("D", 2), std::pair("A", 4)));
}

TEST_F(StageTest, RewardsOfRising) {
  Texts({{"LABEL_CLASS_RAISE", "@C1→@C2"}, {"LABEL_CLASS_DROP", "@C1→@C2"}, {"LABEL_CLASS_KEEP", "@C1"}});
  auto* rankings = ZoneRankingController::GetInstance();
  // Each call replaces the rewards of the one before. The ids expected below leave the record's
  // first number as their remainder by 8: 25 = 3 × 8 + 1, 47 = 5 × 8 + 7, 44 = 5 × 8 + 4.
  auto ids = [&](const char* record) {
    rankings->SetupRankingReward(Server::Json::TextList({record}));
    std::vector<int32_t> found;
    for (const auto& reward : rankings->GetRankingRewardsByZoneId(1)) found.push_back(reward->id);
    return found;
  };
  EXPECT_THAT(ids("1|1,1|1,1|1,1|1,1|1,1|1,1|1,1|1,1"), ElementsAre(25, 17));
  EXPECT_THAT(ids("7|1,1|1,1|1,1|1,1|1,1|1,1|1,1|1,1"), ElementsAre(47, 39, 31));
  // The fifth list is empty, and 28, which would follow 36, is missing from the ids.
  EXPECT_THAT(ids("4|1,1|1,1|1,1|1,1||1,1|1,0|1,50"), ElementsAre(44, 36, 20));
  // An amount of 0, as in "1,0", is left out, so the "1,50" stands alone. Zone 9 gets the same
  // rewards as zone 1.
  EXPECT_EQ(rankings->GetRankingRewardsByZoneId(9)[2]->rewards.size(), 1u) << "nothing isn't shown";
  // An empty list keeps the three rewards already there.
  rankings->SetupRankingReward(Server::Json::TextList());
  EXPECT_EQ(rankings->GetRankingRewardsByZoneId(1).size(), 3u);

  rankings->SetupRankingReward(
      CV::MCSVFile::LoadStream("a,b,c,d\na,b,c,d\n5,1,x,\"1#9#,2#3#\"\n6,2,y,1#1#\n7,1,z,1#1#\n"));
  // For zone 2 the table gives the rows with 1 in the second column, x and z.
  const auto& ofTable = rankings->GetRankingRewardsByZoneId(2);
  ASSERT_EQ(ofTable.size(), 2u);
  EXPECT_EQ(ofTable[0]->rewards.at(1)->amount(), 3);
  EXPECT_EQ(ofTable[1]->title, "z");
}

}  // namespace
