/*
 * Checks mission texts, the progress of mission groups, the memory of what the server reported and
 * the conditions a hero must meet. What a mission asks for comes from one record, the player's
 * state from another: a reply updates UserMissionProgress, and a group takes that state over in
 * UpdateMissionStatuses. So that call has to follow a reply before the group is asked for counts
 * or its current step.
 */
#include "data/Model.h"
#include "data/Records.h"
#include "data/account/AccountReplies.h"
#include "data/cards/CardInfoController.h"
#include "data/missions/MissionInfo.h"
#include "data/player/UserProfileController.h"
#include "data/skills/SkillInfoController.h"

using Game::MissionGroupType;
using testing::ElementsAre;

namespace {

struct MissionTest : ModelTest {
  static std::shared_ptr<MissionInfo> Mission(int id, int kind, int target = 1,
                                              const std::string& value = "") {
    return MissionInfo::FromJson(std::to_string(id) + "|1|||" + std::to_string(target) + "|1|100||" +
                                 std::to_string(kind) + "|" + value);
  }
  UserProfile profile;
};

TEST_F(MissionTest, SayWhatToDo) {
  Texts({{"MISSION_TITLE_1", "@value1回"},
         {"PS_301", "火"},
         {"ELEMENT_2", "炎"},
         {"MONSTER_1001", "ミケ"},
         {"GMONSTER_1001", "みけ"}});
  Server::Json::LoginJson login;
  login.data.tutors = {{TutorMasterRecord(1001)}};
  login.data.passiveSkills = {{"301|5|0|1|||", "305|5|0|1|||"}};
  CardInfoController::GetInstance()->UpdateTutorSettings(login);
  SkillInfoController::GetInstance()->UpdateSettings(login);
  EXPECT_EQ(Mission(1, 1, 5)->title, "5回");
  struct Case {
    int kind;
    const char *value, *detail;
  };
  // An empty amount reads as 0, and skill 305 has no text, so only 301 shows. Kind 14 shows the
  // target 5 instead of its value 3. Kind 33 takes the GMONSTER text and puts [R] in front, where
  // kind 10 takes MONSTER; an id without a text gives an empty string.
  for (auto [kind, value, detail] : {Case{2, "12345", "12,345"},
                                     {2, "", "0"},
                                     {7, "305,301", "火"},
                                     {8, "20", "R"},
                                     {10, "1001", "ミケ"},
                                     {10, "7", ""},
                                     {13, "a,b", "a,b"},
                                     {14, "3", "5"},
                                     {28, "2", "炎"},
                                     {29, "9", "1"},
                                     {33, "1001", "[R]みけ"}}) {
    Texts({{"MISSION_DESC_" + std::to_string(kind), "@value2"},
           {"PS_301", "火"},
           {"ELEMENT_2", "炎"},
           {"MONSTER_1001", "ミケ"},
           {"GMONSTER_1001", "みけ"}});
    EXPECT_EQ(Mission(1, kind, 5, value)->description, detail) << kind;
  }
}

TEST_F(MissionTest, CountWhatThePlayerDid) {
  auto group = MissionInfoGroup::FromJson("1|週|3|0|0|0|0|0");
  for (int id = 1; id <= 9; ++id) group->AddMissionInfo(Mission(id, 1, 10));
  for (int id = 1; id <= 4; ++id)
    group->AddMissionProgressInfo(MissionInfo::FromProgressJson(std::to_string(id) + "|1|段|1|5|"));
  group->Setup();
  // Steps lie 3 missions apart, so the last asks for 12 although the group has nine.
  std::vector<int32_t> targets;
  for (const auto& step : group->missionProgresses()) targets.push_back(step->MaxValue);
  EXPECT_THAT(targets, ElementsAre(3, 6, 9, 12));

  Server::Json::GenericJson reply;
  reply.missions.emplace();
  // Missions 1 to 7 are claimed, 8 is finished but unclaimed and 9 stands at 4 of 10. Only claimed
  // ones count towards the steps, hence 7 and not 8. Steps 1 and 2 are claimed, which makes the
  // third, with its 9, the current one.
  for (int id = 1; id <= 7; ++id) reply.missions->push_back(std::to_string(id) + "|1|10|0|1");
  reply.missions->push_back("8|1|10|1|0");
  reply.missions->push_back("9|1|4|0|0");
  reply.missionProgressStage = {{"1|0|3|1", "2|0|6|1"}};
  profile.UpdateBasicProfile(reply, false);
  group->UpdateMissionStatuses(&profile);
  EXPECT_EQ(group->currentMissionProgressMaxProgress(), 9);
  EXPECT_EQ(group->currentMissionProgressProgress(), 7);
  const auto& steps = group->missionProgresses();
  EXPECT_EQ(group->currentMissionProgress(), steps[2]);
  EXPECT_TRUE(group->IsMissionProgressClaimed(*steps[1]));
  EXPECT_FALSE(group->IsMissionProgressClaimed(*steps[2]));
  EXPECT_EQ(steps[2]->userProgress(), "7/9");
  EXPECT_EQ(group->missions()[8]->userProgress(), "4/10");
  EXPECT_EQ(group->claimableMissionCount(), 1);
  EXPECT_THAT(group->GetNewCompletedMissions(), ElementsAre(group->missions()[7]));
  EXPECT_FALSE(group->isCleared());

  reply.missions = {{"9|1|10|0|0"}};
  reply.missionProgressStage = {{"3|0|9|1", "4|0|12|1"}};
  profile.UpdateBasicProfile(reply, false);
  // Claims 8 and 9; of 9|x just the id before the separator counts. With 9 now at 10 of 10,
  // nothing is left to claim, and the group learns of it in the next call.
  profile.missionProgress->GetMissionAllClime({{"8", "9|x"}}, false);
  group->UpdateMissionStatuses(&profile);
  EXPECT_EQ(group->currentMissionProgress(), steps[3]) << "it stays on the last step";
  EXPECT_EQ(group->claimableMissionCount(), 0);
  EXPECT_TRUE(group->isCleared());
}

TEST_F(MissionTest, RememberTheServersNews) {
  UserMissionProgress progress;
  Server::Json::GenericJson reply;
  reply.missions = {{"1|1|5|1|1", "2|2|5|1|0", "3|3|5|0|0", "damaged"}};
  progress.UpdateBasic(reply);
  // The record says both new and claimed, but on first sight the claim is held back; the same
  // record in a later reply sets it. The blank reply between them leaves the bingo flag as it was.
  auto first = progress.GetMission(MissionGroupType::Common, 1, false);
  EXPECT_TRUE(first->isNewCompleted && !first->isClaimed);
  EXPECT_TRUE(progress.hasNewCompletedBingoMission);
  EXPECT_FALSE(progress.GetMission(MissionGroupType(3), 3, false));
  progress.UpdateBasic({});
  EXPECT_TRUE(progress.hasNewCompletedBingoMission);
  reply.missions = {{"1|1|5|1|1", "2|2|5|0|1"}};
  progress.UpdateBasic(reply);
  EXPECT_TRUE(first->isNewCompleted && first->isClaimed);
  // The flag follows the latest list, in which cell 2 is no longer new, while the cell itself
  // stays new until SetClaimed.
  EXPECT_FALSE(progress.hasNewCompletedBingoMission);
  auto cell = progress.GetMission(MissionGroupType::BingoEvent, 2, false);
  EXPECT_TRUE(cell->isNewCompleted) << "until the board has shown it";
  cell->SetClaimed();
  progress.UpdateBasic(reply);
  EXPECT_FALSE(cell->isNewCompleted);
}

TEST_F(MissionTest, ALoginForgetsWhatItLeavesOutButForUntoldCells) {
  const auto controller = UserProfileController::GetInstance();
  Server::Json::LoginJson login;
  login.user.emplace().uid = "7";
  login.missions = {{"1|1|5|0|1", "2|2|5|1|0", "3|2|5|0|1", "4|2|5|1|0"}};
  login.missionProgressStage = {{"1|0|3|1"}};
  controller->UpdateLocalProfile(login, true);
  // Mission 1 and cell 3 aren't listed again and weren't new, so they go. Cell 2 is left out too,
  // but it was still new, so it stays; cell 4 is listed as no longer new and yet keeps its mark.
  login.missions = {{"4|2|5|0|1", "5|1|1|0|0"}};
  login.missionProgressStage = {};
  controller->UpdateLocalProfile(login, true);

  const UserMissionProgress& now = *controller->localProfile()->missionProgress;
  EXPECT_FALSE(now.GetMission(MissionGroupType::Common, 1, false));
  EXPECT_FALSE(now.GetMission(MissionGroupType::Common, 1, true));
  EXPECT_TRUE(now.GetMission(MissionGroupType::Common, 5, false));
  EXPECT_FALSE(now.GetMission(MissionGroupType::BingoEvent, 3, false));
  for (int32_t cell : {2, 4}) {
    const auto untold = now.GetMission(MissionGroupType::BingoEvent, cell, false);
    EXPECT_TRUE(untold && untold->isNewCompleted) << cell;
  }
}

TEST_F(MissionTest, StepsOfASeries) {
  struct Case {
    int kindA, targetA, valueA, kindB, targetB, valueB, first;  // 0: none of one series
  };
  // For kind 5, missions with equal values form a series ordered by target, so 10 comes before 20.
  // Kind 14 goes by value alone, 4 before 5, even with targets 9 and 1. Kind 16 goes by value too
  // but needs equal targets.
  for (auto [kindA, targetA, valueA, kindB, targetB, valueB, first] : {Case{5, 10, 1, 5, 20, 1, 1},
                                                                       {5, 30, 1, 5, 20, 1, 2},
                                                                       {5, 10, 1, 5, 20, 2, 0},
                                                                       {5, 10, 1, 6, 20, 1, 0},
                                                                       {14, 1, 5, 14, 9, 4, 2},
                                                                       {16, 1, 4, 16, 1, 5, 1},
                                                                       {16, 1, 4, 16, 2, 5, 0}}) {
    auto a = Mission(1, kindA, targetA, std::to_string(valueA)),
         b = Mission(2, kindB, targetB, std::to_string(valueB));
    const MissionInfo* smaller = a->CompareWith(*b);
    EXPECT_EQ(smaller ? smaller->id : 0, first) << kindA << " " << targetA;
  }
}

TEST_F(MissionTest, AskForAHero) {
  auto hero = Hero::FromJson("77|4001|ルカ|3|250|900|80|70|2|2001|3001,3002||||||0|1200|5|30|2|1");
  struct Case {
    const char* condition;
    bool isValid;
  };
  // The hero has 3 and 80 in the fields that types 1 and 2 look at, so 4 and 81 are too much. Type
  // 7 takes several ids joined by +, and one match is enough: 3002 is there, 5 and 6 aren't. A
  // blank value or an unknown type fails.
  for (auto [condition, isValid] : {Case{"0||t", true},
                                    {"1|3|t", true},
                                    {"1|4|t", false},
                                    {"2|80|t", true},
                                    {"2|81|t", false},
                                    {"7|5+3002|t", true},
                                    {"7|5+6|t", false},
                                    {"2||t", false},
                                    {"9|1|t", false}}) {
    auto parsed = MissionCondition::FromJson(condition, '|');
    EXPECT_EQ(parsed->IsTargetValid(hero.get()), isValid) << condition;
    // Without a hero, only the condition that asks for nothing can hold.
    EXPECT_EQ(parsed->IsTargetValid(nullptr), parsed->type == Game::MissionConditionType::NONE);
  }
}

}  // namespace
