/*
 * Gives the shared controller small tables and lines such as the login brings, and checks how it
 * files them, links them and leaves some out. Tables are put in place before the controller is
 * asked for; the test of stories, which replaces one later, announces it with a notification. The
 * tests cover events, stories, skill pools, small tables, battles and campaigns, and each brings
 * its own data.
 */
#include <set>

#include "data/Model.h"
#include "data/cards/CardInfoController.h"
#include "foundation/events/MNotificationController.h"
#include "growth/GrowthInfoController.h"

using testing::ElementsAre;

namespace Growth {
namespace {

struct GrowthInfoTest : ModelTest {
  // A row of "GrowthEvent": its first eight cells, the round, and its endings.
  static std::string Event(int id, const std::string& story, const std::string& tutors,
                           const std::string& command, const std::string& round,
                           const std::vector<std::string>& endings = {}) {
    // Tutors and endings are put in quotes because their own commas would otherwise start new
    // cells. Counted from 0, the round is cell 10 and the first ending cell 33; the row of commas
    // fills what lies between.
    std::string row = std::to_string(id) + ",1,," + story + ",\"" + tutors + "\"," + command + ",,,,," +
                      round + std::string(22, ',');
    for (const std::string& ending : endings) row += ",\"" + ending + "\"";
    return row + "\n";
  }
  // Keeps the order, so that ElementsAre also checks how the events are sorted.
  static std::vector<int32_t> Ids(const GrowthEventInfoGroup::Events& events) {
    std::vector<int32_t> ids;
    for (const auto& event : events) ids.push_back(event->eventId);
    return ids;
  }
};

TEST_F(GrowthInfoTest, FilesEvents) {
  // One row for each rule: a story or a command takes an event away from its tutors (1 and 5), two
  // tutors share one (2), tutor 0 makes it common to all (3), and a fixed round keeps it out of
  // the tutor's ordinary events (4).
  Table("GrowthEvent", Event(1, "3", "1001,1002", "", "") + Event(2, "", "1001,1002", "", "") +
                           Event(3, "", "0", "", "") + Event(4, "", "1001", "", "5") +
                           Event(5, "", "1001", "8", "") + "6,1,99.5\n");
  auto* growth = GrowthInfoController::GetInstance();
  EXPECT_THAT(Ids(growth->GetStoryEventGroup(3)->events()), ElementsAre(1));
  EXPECT_THAT(Ids(growth->GetTutorEventGroup(1001)->events()), ElementsAre(2));
  EXPECT_THAT(Ids(growth->GetTutorEventGroup(1002)->events()), ElementsAre(2));
  EXPECT_THAT(Ids(growth->GetTutorEventGroup(1001)->GetEvents(GrowthEventInfoGroup::EventType::FixedRound)),
              ElementsAre(4));
  EXPECT_THAT(Ids(growth->GetCommandEventGroup(8)->events()), ElementsAre(5));
  EXPECT_THAT(Ids(growth->GetSharedEvents()), ElementsAre(3));
  EXPECT_FALSE(growth->GetEvent(6)) << "for a later version of the game";
  // A story without events must give the same pointer both times.
  EXPECT_EQ(growth->GetStoryEventGroup(99), growth->GetStoryEventGroup(99));
}

// Events 1 and 2 lead to each other through their battles, so whatever follows battles must notice
// where it has been, or it would never end.
TEST_F(GrowthInfoTest, EventsTellHowTheyEnd) {
  Texts({{"GROWTH_EVENTDESC_SAFE", "safe"},
         {"GROWTH_EVENTDESC_MULTI", "multi"},
         {"GROWTH_EVENTDESC_BATTLE", "battle"}});
  // The battle leads to an event that leads back.
  Table("GrowthEvent", Event(1, "", "1001", "", "", {"EN,5;SK,2,301", "battle,7,2"}) +
                           Event(2, "", "9", "", "", {"SK,2,300;SK,1,5;DISC,2,299", "BATTLE,7,1"}) +
                           Event(3, "", "9", "", "", {"EN,1"}) +
                           Event(4, "", "9", "", "", {"", "", "", "EN,1"}));
  auto* growth = GrowthInfoController::GetInstance();
  // A battle decides the text even when there are other endings. Event 4 is "multi" although just
  // its fourth ending is filled.
  for (auto [id, text] : {std::pair(1, "battle"), {3, "safe"}, {4, "multi"}})
    EXPECT_EQ(growth->GetEvent(id)->GetDescriptionString(), text) << id;
  EXPECT_TRUE(growth->GetEvent(1)->IsContainBattleInResult(1));
  // Result 0 has no battle, and -1 and 4 lie outside the results; all three are answered with
  // false.
  for (int32_t index : {-1, 0, 4}) EXPECT_FALSE(growth->GetEvent(1)->IsContainBattleInResult(index));
  // 300 comes from event 2, which is reached through the battle. The 299 of the discount appears
  // only in the tutor's list below, and the 5 of "SK,1,5" in neither.
  EXPECT_THAT(growth->GetEvent(1)->GetSkillIdsInResult(false), ElementsAre(300, 301));
  EXPECT_THAT(growth->GetTutorEventPassiveSkill(1001), ElementsAre(299, 300, 301));
  EXPECT_TRUE(growth->GetTutorEventPassiveSkill(5).empty());
}

TEST_F(GrowthInfoTest, StoriesAndChapters) {
  Table("GrowthStory", "1,4,1,bg,op,se\n2,4,0,bg,op,se\n3,4,1,bg,op,se\n");
  auto* growth = GrowthInfoController::GetInstance();
  std::string past = std::to_string(Now - 5);
  // All three stories are counted, but one is available: the second is switched off by its 0, and
  // the time of the third is over.
  growth->UpdateStoryAndChapter(
      {{"1|A||1|9,2||0|0|0", "2|B||1|2||0|0|0", "3|C||1|2||0|" + past + "|" + past}},
      {{"1|春|0|0", "2|夏|0|0"}});
  EXPECT_EQ(growth->GetStoryCount(), 3);
  EXPECT_THAT(growth->GetAvailableStoryIds(), ElementsAre(1));
  auto story = growth->GetStory(1);
  EXPECT_EQ(story->GetChapters(1).at(0)->chapterName, "夏") << "unknown chapters are left out";
  EXPECT_EQ(story->numRounds(), 45);
  EXPECT_EQ(story->backGround(), "bg");

  Table("GrowthEvent", Event(1, "3", "", "", ""));
  // Makes the controller take in the table that was just replaced. The stories are asked for again
  // afterwards because their login data is not part of any table.
  CV::MNotificationController::GetInstance()->PostNotification(CV::MNotificationIndex::AssetBundle_Updated);
  EXPECT_TRUE(growth->GetEvent(1));
  EXPECT_TRUE(growth->GetStory(1)) << "new tables keep what the login brought";
}

// The pool holds 5 twice and also -1, so a careless draw could give the same skill twice or a
// skill that does not exist.
TEST_F(GrowthInfoTest, DrawsSkillsForARun) {
  GrowthStoryInfo story;
  story.SetupSkillPool("-1,1,5,10,5,20,7,1,8,1");
  std::set<std::vector<int32_t>> draws;
  // One draw could be right by luck, so there are 300. More than three different results show that
  // the choice does vary.
  for (int i = 0; i < 300; ++i) {
    auto skills = story.GetUnlockSkills();
    draws.insert(skills);
    std::set<int32_t> different(skills.begin(), skills.end());
    EXPECT_EQ(different.size(), skills.size());
    EXPECT_LE(skills.size(), 3u);
    EXPECT_FALSE(different.contains(-1));
  }
  EXPECT_GT(draws.size(), 3u);
  story.SetupSkillPool("");
  EXPECT_TRUE(story.GetUnlockSkills().empty());
}

TEST_F(GrowthInfoTest, SmallTables) {
  // The last row is marked GOOD too, but its kind is RANDOMGOOD, and it must stay out of the list.
  Table("GrowthStatus", "5,GOOD,SCORE,3,i\n6,BAD,INJURE,3,i\n11,GOOD,RANDOMGOOD,0,i\n");
  Table("GrowthNPCList", "1,3,1001,\"EN,5\"\n2,3,1002,\n3,4,1003,\n");
  Table("LearningDiscounts", "1,5\n2,10\n");
  auto* growth = GrowthInfoController::GetInstance();
  ASSERT_EQ(growth->GoodStatusList().size(), 1u);
  EXPECT_EQ(growth->GoodStatusList()[0]->statusId, 5);
  EXPECT_EQ(growth->GetNPCList(3).size(), 2u);
  EXPECT_FALSE(growth->GetNPCInfo(2)->displayResult);
  // Levels 0 and 3 are not in the table and give no discount.
  for (auto [level, percentage] : {std::pair(0, 0), {1, 5}, {2, 10}, {3, 0}})
    EXPECT_EQ(growth->GetDiscountPercentage(level), percentage);
}

TEST_F(GrowthInfoTest, BattlesOfARun) {
  auto floor = GrowthChallengeInfo::FromJson("7|試合|2|3|4|4001,2001,2002|1|3,2,5||5|2,3");
  EXPECT_EQ(floor->GetChallenges().size(), 2u);
  EXPECT_EQ(floor->userTeam->teamSize(), 3);
  EXPECT_EQ(floor->userTeam->GetCardUidAtIndex(0), 4001u);
  // The last field names two factors, 2 and 3; the third is filled up with 1.
  EXPECT_THAT(floor->difficultyFactors, ElementsAre(2, 3, 1));
  // Empty fields are allowed: there is then no team at all, and the number is 0.
  floor = GrowthChallengeInfo::FromJson("7|試合|2|3|4||||");
  EXPECT_FALSE(floor->userTeam);
  EXPECT_EQ(floor->block, 0);
}

TEST_F(GrowthInfoTest, Campaigns) {
  auto* growth = GrowthInfoController::GetInstance();
  std::string past = std::to_string(Now - 5);
  // The first campaign is for all stories, the second for story 4 alone, and the third is over. So
  // story 3 gets just the first.
  growth->UpdateEventBonus({{"1|0|2||25|5|0|0|0", "2|4|2||25|5|0|0|0", "3|0|2||25|5|0|0|" + past}});
  std::vector<int32_t> forStory3;
  for (const auto& bonus : growth->GetEventBonusInfoList())
    if (bonus->IsAvailableToStory(3)) forStory3.push_back(bonus->id);
  EXPECT_THAT(forStory3, ElementsAre(1));
  // No list at all leaves the campaigns as they are, while an empty list, as below, removes them.
  // The three that remain include the one that is over.
  growth->UpdateEventBonus({});
  EXPECT_EQ(growth->GetEventBonusInfoList().size(), 3u);
  growth->UpdateEventBonus(std::vector<std::string>());
  EXPECT_TRUE(growth->GetEventBonusInfoList().empty());
}

}  // namespace
}  // namespace Growth
