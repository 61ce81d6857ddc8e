/*
 * Loads skill tables into the controller from login records, from the device and from CSV files,
 * then reads numbers and texts back. Each category has its own table, and a load replaces just the
 * tables that it carries. The data classes look a skill up by id and level and fill its values
 * into a text chosen by category and type, so Texts must be set before they're asked.
 */
#include "data/Model.h"
#include "data/account/AccountReplies.h"
#include "data/skills/SkillData.h"
#include "data/skills/SkillInfoController.h"

using Game::SkillCategory;
using testing::ElementsAre;

namespace {

// The fixture's records are shared by all tests here; the "damaged" one among them must be skipped
// without harm to its neighbour.
struct SkillTest : ModelTest {
  SkillTest() {
    Server::Json::LoginJson login;
    login.data.activeSkills = {{"101|6|2|10|3|60,1,3,2,250,4,5,6,7,8,9,11||10,2,2.5||||||||7|x", "damaged"}};
    login.data.passiveSkills = {{"301|5|1|20|1.5||2|302", "302|5|0|20|1||"}};
    login.data.bossActiveSkills = {{"501|6|1|0|1|9,8,7||||||||||0", "502|7|1|0|1|||||||||||0"}};
    login.data.bossPassiveSkills = {{"701|5|1|0|3||"}};
    skills->UpdateSettings(login);
  }
  SkillInfoController* skills = SkillInfoController::GetInstance();
};

TEST_F(SkillTest, ReadsItsRecords) {
  auto active = skills->GetActiveSkill(101);
  EXPECT_EQ(active->element, Game::Element::Fire);
  // The cooldown is a difference of two fields: 10 - 3.
  EXPECT_EQ(active->coolTime(), 7);
  // Each level of an active skill lists its MP first, then its time factor, then the values that
  // texts call @VAL1 and on.
  EXPECT_EQ(active->GetSkillMP(1), 60);
  EXPECT_THAT(active->GetArguments(2), ElementsAre(10, 2, Long(2.5f))) << "an empty level is left out";
  EXPECT_EQ(active->GetTimeFactor(9), 2) << "beyond the last level its last";
  // Skill 502 has no numbers at all, so its MP is 1 by default.
  EXPECT_EQ(skills->GetBossSkill(502)->GetSkillMP(1), 1);
  auto passive = skills->GetPassiveSkill(301);
  EXPECT_TRUE(passive->isGoldenSkill());
  EXPECT_EQ(passive->next_skill_id, 302);
  EXPECT_EQ(skills->GetPassiveSkill(302)->next_skill_id, 0);
  // A gap in a passive record reads as 0, which keeps the third value in third place. The same
  // numbers serve every level asked for here.
  EXPECT_THAT(passive->GetArguments(5), ElementsAre(Long(1.5f), 0, 2));
  EXPECT_EQ(skills->GetBossPassiveSkill(701)->skillCategory, SkillCategory::PassiveSkill);
  EXPECT_FALSE(skills->GetPassiveSkill(101));

  Server::Json::LoginJson login;
  login.data.activeSkills.emplace();
  skills->UpdateSettings(login);
  EXPECT_FALSE(skills->GetActiveSkill(101)) << "an empty list clears";
  EXPECT_TRUE(skills->GetBossSkill(501)) << "an absent one doesn't";
  for (auto category : {SkillCategory::ActiveSkill, SkillCategory::PassiveSkill, SkillCategory::BossSkill,
                        SkillCategory::BossPassiveSkill})
    EXPECT_TRUE(skills->GetSkill(category, 0)) << "cards without skills carry the id 0";
}

TEST_F(SkillTest, TellsWhatItDoes) {
  Texts({{"AS_101", "炎"},
         {"AS_DESC_6", "@VAL1 @VAL10 @E1"},
         {"PS_DESC_5", "+@VAL1%"},
         {"AS_BUFF_6", "強@VAL1"},
         {"BAS_BUFF_7", "敵"},
         {"PS_BUFF_5", "守@VAL3"},
         {"BPS_BUFF_5", "敵守@VAL1"},
         {"ELEMENT_3", "草"}});
  ActiveSkillData active(101, 1);
  EXPECT_EQ(active.name(), "炎");
  // @VAL1 is the third number of the level, 3, and @VAL10 the twelfth, 11. @E1 names the element
  // whose number is the first value, hence ELEMENT_3.
  EXPECT_EQ(active.details(), "3 11 草");
  EXPECT_EQ(ActiveSkillData(101, 2).buffDetails(), "強2") << "active skills show whole numbers";
  // Type 6 has no BAS_BUFF text, so the player's AS_BUFF_6 is used with the value 7. Type 7 has
  // one of its own.
  EXPECT_EQ(BossSkillData(501, 1).buffDetails(), "強7") << "an enemy's skill may have a text of its own";
  EXPECT_EQ(BossSkillData(502, 1).buffDetails(), "敵");
  EXPECT_EQ(PassiveSkillData(301, SkillCategory::PassiveSkill).details(), "+1.5%");
  EXPECT_EQ(PassiveSkillData(301, SkillCategory::PassiveSkill).buffDetails(), "守2");
  EXPECT_EQ(PassiveSkillData(701, SkillCategory::BossPassiveSkill).buffDetails(), "敵守3");
}

TEST_F(SkillTest, TablesStayOnTheDevice) {
  skills->Save(true);
  Server::Json::LoginJson login;
  // Present but empty lists clear three of the tables, so what is found afterwards must come from
  // Load.
  login.data.activeSkills = login.data.passiveSkills = login.data.bossActiveSkills.emplace();
  skills->UpdateSettings(login);
  EXPECT_TRUE(skills->Load());
  EXPECT_EQ(skills->GetActiveSkill(101)->GetSkillMP(1), 60);
  EXPECT_EQ(skills->GetPassiveSkill(301)->next_skill_id, 302);
  EXPECT_EQ(skills->GetBossSkill(501)->skillCategory, SkillCategory::BossSkill);
}

TEST_F(SkillTest, TablesFromFiles) {
  Table("PassiveSkills", "-,id\n-,311,5,1,20,1,,3,name\n-,312,5,0,20,,,,name\n");
  Table("ActiveSkills", "-,id\n-,111,6,3,10,2,\"60,1,3\",,\"60,1,4\",,,,,,,,name\n");
  skills->SetupWithCSV();
  // In a table file the empty cell is dropped instead of read as 0, so "1,,3" gives two values.
  EXPECT_THAT(skills->GetPassiveSkill(311)->GetArguments(1), ElementsAre(1, 3));
  EXPECT_TRUE(skills->GetPassiveSkill(312)->GetArguments(1).empty());
  EXPECT_THAT(skills->GetActiveSkill(111)->GetArguments(2), ElementsAre(60, 1, 4));
  // The skills loaded from the login stay beside those of the files.
  EXPECT_TRUE(skills->GetActiveSkill(101));
}

}  // namespace
