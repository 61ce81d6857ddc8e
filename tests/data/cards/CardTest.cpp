/*
 * Checks how cards are built from the server's delimited records and what they compute afterwards:
 * levels, skills, costs, filters, sort orders and bonuses. The fixture gives the controllers three
 * tutor masters and a level table, and a tutor reaches its master through the monster id. Later
 * tests add CSV tables, texts, zones or an inventory, run the matching setup call and then ask the
 * card again. The controllers are reached through GetInstance, so a test loads what it needs
 * before it asks.
 */
#include "data/Model.h"
#include "data/account/AccountReplies.h"
#include "data/cards/Card.h"
#include "data/cards/CardInfoController.h"
#include "data/cards/FilterOrdering.h"
#include "data/cards/Hero.h"
#include "data/cards/Tutor.h"
#include "data/game/GameSetting.h"
#include "data/player/UserProfileController.h"
#include "data/skills/SkillInfoController.h"
#include "data/stages/StageController.h"

using Game::Element;
using Game::Order;
using Game::Rare;
using testing::ElementsAre;
namespace Filter = Game::Filter;

namespace {

// Monster 1001: fire, SR, at most level 50 and 10 more; 1002: water, N, 23 fields; 1003: a skin.
const std::vector<std::string> masters = {
    "1001|1|7|1|2|30|2|1001|50|2|100|10|500|80|60|1|2001|3001,3002|100|200|0|1|url|2|0|0|1|60|5|3|1|2",
    "1002|1|7|1|1|10|1|1002|30|1|10|1|300|50|90||||100|200|0|1|",
    "1003|1|8|1|3|40|6|1003|30|1|10|1|300|50|90|1|||100|200|0|1||4"};

// Expected sums in the tests below come from these rows: the first column is the level, the third
// the cards for one step, the fourth the PvP bonus and the last the event bonus.
struct CardTest : ModelTest {
  CardTest() {
    Table("BaseExp", "1,0,2,1.5,10\n2,2,3,2.5,20\n3,5,4,3.5,30\n");
    Server::Json::LoginJson login;
    login.data.tutors = masters;
    CardInfoController::GetInstance()->UpdateTutorSettings(login);
  }
  // The unique id is the monster id, so two tutors made for one monster share it. A monster
  // without a master, such as 5000, still gives a tutor, just one without info.
  static std::shared_ptr<Tutor> MakeTutor(int32_t monster, int32_t atk = 0, int32_t createTime = 0) {
    return std::make_shared<Tutor>(Tutor::Values{.monsterId = monster,
                                                 .level = 1,
                                                 .extendedMaxLevel = 30,
                                                 .createTime = createTime,
                                                 .atk = atk,
                                                 .skillLevel = 1,
                                                 .uniqueId = uint32_t(monster)});
  }
};

TEST_F(CardTest, ReadsATutor) {
  auto tutor = Tutor::FromJson("1001|4|70|1699999000||-1|120|5|10|20|30|40|3|1001|2|2005,2006|0,,3009,-1");
  EXPECT_EQ(tutor->id(), 1001u);
  EXPECT_EQ(tutor->numDuplicatedCards, 4);
  EXPECT_EQ(tutor->maxLevel(), 50) << "without limit breaks, what its master has";
  // The record says level 70, but level() is cut to the maximum of 50. The raw 70 is past even 50
  // plus the 10 extra levels.
  EXPECT_EQ(tutor->level(), 50);
  EXPECT_TRUE(tutor->IsFullMaxLevel()) << "this looks at the level in the record";
  // The record gives no usable hp, so the master's 500 stands, while its own atk of 120 wins over
  // the master's 80.
  EXPECT_EQ(tutor->hp(), 500);
  EXPECT_EQ(tutor->atk(), 120);
  EXPECT_EQ(tutor->rare(), Rare::SR);
  // Of the two active ids the first is kept. Among the passives the blank and the -1 are dropped,
  // but 0 stays as an id.
  EXPECT_THAT(tutor->activeSkillIds(), ElementsAre(2005));
  EXPECT_EQ(tutor->activeSkillLevel(), 3);
  EXPECT_THAT(tutor->passiveSkillIds(), ElementsAre(0, 3009));
  EXPECT_TRUE(tutor->isNew());
  Pass(1800);
  EXPECT_FALSE(tutor->isNew());
  EXPECT_THROW(Tutor::FromJson("1|2|3"), std::invalid_argument);
}

// The master is looked up when the tutor is asked, not when it is parsed, so records may arrive in
// either order. Until then the maximum level is 0.
TEST_F(CardTest, ATutorFindsItsMasterWhenItArrives) {
  auto tutor = Tutor::FromJson("9|0|5|0|0|0|0|0|0|0|0|0|1|9|0");
  EXPECT_FALSE(tutor->info());
  EXPECT_EQ(tutor->maxLevel(), 0);
  Server::Json::LoginJson login;
  login.data.tutors = {"9|1|7|1|2|20|2|9|40|2|100|10|500|80|60|1|||100|200|0|1|"};
  CardInfoController::GetInstance()->UpdateTutorSettings(login);
  EXPECT_EQ(tutor->level(), 5);
  EXPECT_EQ(tutor->maxLevel(), 40);
}

TEST_F(CardTest, ReadsMasters) {
  auto* cards = CardInfoController::GetInstance();
  auto rich = cards->GetCardInfoWithId(1001), plain = cards->GetCardInfoWithId(1002);
  EXPECT_EQ(rich->extraMaxLevel, 10);
  EXPECT_TRUE(rich->canEvolve() && rich->canUseLevelUpCard && !rich->isBuyable);
  EXPECT_TRUE(!plain->canEvolve() && plain->isBuyable && plain->isCollectable);
  EXPECT_EQ(plain->avatarInfo.role, Game::Role::HP);
  // An empty skill field in the master reads as the single id 0 at level 1, not as an empty list.
  EXPECT_EQ(plain->warriorData.activeSkillLevel(), 1);
  EXPECT_THAT(plain->warriorData.activeSkillIds(), ElementsAre(0));
  EXPECT_EQ(cards->collectableTutorCounts(), 3);
  cards->UpdateTutorSettings({});
  EXPECT_EQ(cards->GetCardInfos().size(), 3u) << "a reply without the list keeps them";
}

TEST_F(CardTest, CountsTheCardsForALevel) {
  using Game::GameSetting;
  EXPECT_EQ(GameSetting::Monster::maxLevel(), 3);
  // The table's 2 cards for level 1 are multiplied by the second argument: 2 * 2 = 4.
  EXPECT_EQ(GameSetting::Monster::CardRequiredToLevelUp(1, 2), 4);
  EXPECT_EQ(GameSetting::Monster::CardRequiredToLevelUp(9, 2), 4)
      << "beyond the table its last entry, as it is";
  EXPECT_EQ(GameSetting::Monster::PvpLevelBonus(0), 0);
  auto tutor = MakeTutor(1001);
  tutor->SetLevel(2);
  EXPECT_EQ(tutor->numCardRequiredToLevelUp(), 6);
  // From level 2 to 50: level 2 costs 3 * 2 = 6, level 3 costs 4 * 2 = 8, and the 46 levels from 4
  // to 49 lie beyond the table and cost a plain 4. That is 6 + 8 + 184 = 198.
  EXPECT_EQ(tutor->numCardRequiredToLevelMax(), 6 + 47 * 8 - 46 * 4);
  tutor->SetLevel(0);
  const int32_t all = tutor->numCardRequiredToLevelMax();
  // A level below 0 counts as 0, so even the smallest integer gives the same sum.
  tutor->SetLevel(INT32_MIN);
  EXPECT_EQ(tutor->numCardRequiredToLevelMax(), all);
}

TEST_F(CardTest, ReadsAHero) {
  // Five tutor slots follow the skills. The one with -1, the empty one and the one without a level
  // are dropped, which leaves 1001 at level 1 and 1002 at level 2. The empty passive field becomes
  // the id 0.
  auto hero = Hero::FromJson(
      "77|4001|ルカ|3|250|900|80|70|2|2001|| -1,-1 |1001,1||1002,2|1003|1699000000|1200|5|30|2|1");
  EXPECT_EQ(hero->id(), 77u);
  EXPECT_EQ(hero->tier(), Game::Tier::T6);
  EXPECT_THAT(hero->passiveSkillIds(), ElementsAre(0));
  EXPECT_THAT(hero->GetTutorsIds(), ElementsAre(1001, 1002));
  EXPECT_THAT(hero->GetTutorsLevels(), ElementsAre(1, 2));
  // The PvP bonuses of levels 1 and 2 in the fixture's table, one for each tutor the hero holds.
  EXPECT_FLOAT_EQ(hero->pvpBonus(), 1.5f + 2.5f);
  EXPECT_EQ(hero->reqexp(), 30);
  EXPECT_EQ(Hero(*hero).level(), hero->level());
  EXPECT_EQ(Hero(*hero).reqexp(), 30);
  EXPECT_EQ(hero->gender(), Game::Gender::Undefine);
  EXPECT_EQ(hero->imageId(), 4001);

  // With the last argument true the record starts at the monster id, without the hero's own id.
  // The field before the level is not read as a number, so its x does no harm, but a level of
  // 2000000000 is refused.
  auto master = Hero::FromJson("4001|ルカ|3|250|900|80|70|2|2001||||||0|0|1200|x|5", '|', true);
  EXPECT_EQ(master->score(), 1200);
  EXPECT_EQ(master->level(), 5);
  EXPECT_THROW(Hero::FromJson("4001|ルカ|3|250|900|80|70|2|2001||||||0|0|1200|x|2000000000", '|', true),
               std::invalid_argument);

  // Commas already split the fields here, so the skill ids inside one field are split by #.
  Hero::Enemy enemy = Hero::FromEnemyJson("1,21,敵,90,8,7,1,5001#5002,0,45,3,2,9,8", ',');
  EXPECT_TRUE(enemy.hero->isEnemy());
  EXPECT_THAT(enemy.hero->activeSkillIds(), ElementsAre(5001, 5002));
  EXPECT_TRUE(enemy.hero->passiveSkillIds().empty());
  EXPECT_EQ(enemy.remainHp, 45);
  EXPECT_EQ(enemy.actionId, 8);
}

TEST_F(CardTest, Filters) {
  std::vector<std::shared_ptr<Card>> cards = {MakeTutor(1001), MakeTutor(1002), MakeTutor(1003),
                                              Hero::OfMaster(4001), MakeTutor(5000)};
  struct Case {
    uint64_t filter;
    std::vector<int32_t> monsters;
  };
  // Flags of one group are alternatives and different groups must both match. Fire with Water
  // passes 1001 and 1002, but Fire with N passes none: 1001 is fire yet SR, and 1002 is N yet
  // water. Cards that pass keep their input order.
  for (const auto& [filter, monsters] : {
           Case{Filter::All, {1001, 1002, 1003, 4001, 5000}},
           {0, {1001, 1002, 1003}},  // neither the hero nor the unknown tutor has an element
           {Filter::Fire | Filter::SR, {1001}},
           {Filter::Fire | Filter::Water, {1001, 1002}},
           {Filter::Fire | Filter::N, {}},
           {Filter::SPD, {1003}},
           {Filter::CanDate, {}},
           {Filter::NotInTeam | Filter::Male, {1002}},
       }) {
    std::vector<int32_t> passed;
    for (const auto& card : FilterOrdering::GetFilteredItems(cards, filter))
      passed.push_back(card->monsterId());
    EXPECT_EQ(passed, monsters) << std::hex << filter;
  }
}

TEST_F(CardTest, Sorts) {
  // 1002 and 1001 share an atk of 50 to force a tie, and the creation times 30, 10 and 20 differ
  // from both the input order and the id order.
  std::vector<std::shared_ptr<Tutor>> cards = {MakeTutor(1002, 50, 30), MakeTutor(1001, 50, 10),
                                               MakeTutor(1003, 40, 20)};
  struct Case {
    Order order;
    std::vector<int32_t> monsters;
  };
  for (const auto& [order, monsters] : {
           Case{Order::CreateTimeDesending, {1002, 1003, 1001}},
           {Order::CreateTimeAscending, {1001, 1003, 1002}},
           {Order::RareDesending, {1003, 1001, 1002}},
           {Order::AtkDesending, {1001, 1002, 1003}},  // equal ones by monster, in both directions
           {Order::AtkAscending, {1003, 1001, 1002}},
           {Order::ElementAscending, {1002, 1001, 1003}},
           {Order::IdDesending, {1003, 1002, 1001}},
       }) {
    std::vector<int32_t> sorted;
    for (const auto& card : FilterOrdering::GetSortedItems(cards, order, Filter::All))
      sorted.push_back(card->monsterId());
    EXPECT_EQ(sorted, monsters) << int(order);
  }
  // The new creation time of 40 beats 30, so the same object moves to the front: sorting reads the
  // card's present values.
  cards[2]->UpdateBasic(*MakeTutor(1003, 0, 40));
  EXPECT_EQ(FilterOrdering::GetSortedItems(cards, Order::CreateTimeDesending, Filter::All)[0], cards[2]);
}

TEST_F(CardTest, AnEventZoneRaisesItsTutors) {
  auto tutor = MakeTutor(1001);
  auto hero = Hero::FromJson("7|4001|ルカ|3|0|9|8|7|2|2001||1001,2|1002,1|||||0|5|30|2|1");
  EXPECT_EQ(tutor->pvpEventBonus(), 0);
  Server::Json::LoginJson login;
  login.settings.emplace().superRareTutorEventBonus = "100";
  Game::GameSetting::SetupGameSetting({}, login.settings);
  login.data.zones = {"5|2|0|0|0|0|0|z|1001#1000|祭|||||", "6|5|0|0|0|0|0|z|1002#1|主|||||"};
  login.data.floors = {""};
  StageController::GetInstance()->SetupWithJson(login);
  // The zone record gives 1000 for monster 1001, the level table 10 for level 1, and the setting
  // 100 for an SR tutor.
  EXPECT_EQ(tutor->pvpEventBonus(), 1000 + 10 + 100);
  // The hero holds 1001 at level 2, hence 20 from the table. Its second tutor, 1002, adds nothing
  // although the other zone names it.
  EXPECT_EQ(hero->pvpEventBonus(), 1000 + 20 + 100);
}

TEST_F(CardTest, BonusesUnlockWithTheLevel) {
  Texts({{"LEVELBONUS_STARTSCORE", "始め@ARG1"},
         {"LEVELBONUS_RANDOMEVENTUNLOCK", "「@ARG1」"},
         {"LEVELBONUS_INJURYDOWN", "無事@ARG1"},
         {"LEVELBONUS_UNAVAILABLE", "Lv@LVで@MESSAGE"},
         {"GROWTH_EVENT_30001", "散歩"}});
  Table("GrowthEvent", "30001,1\n");
  // After the card and the level come pairs of kind and value: 1 is the start score, 8 fewer
  // injuries and 11 an event. A pair of 0 and a blank is padding.
  Table("CardLevelBonus", "1001,1,1,5,0,,11,30001,0,\n1001,10,1,3,8,2\n");
  Table("DefaultCardLevelBonus", "3,60,1,9\n3,61,1,99\n");
  auto* cards = CardInfoController::GetInstance();
  // The fixture loaded the masters before these tables existed, so the bonuses are read first and
  // then handed to the infos already there.
  cards->SetupWithLevelBonusCSV();
  cards->RefreshCardLevelBonusInTutorInfo();
  auto bonus = cards->GetCardInfoWithId(1001)->levelBonusInfo;
  EXPECT_EQ(bonus->GetStartScore(9), 5);
  // Level 10 brings a start score of 3, but the best one reached so far counts, so the 5 of level
  // 1 stays.
  EXPECT_EQ(bonus->GetStartScore(10), 5);
  // Level 60 is the card's last (50 + 10), so the 99 of level 61 is left out.
  EXPECT_EQ(bonus->GetStartScore(99), 9) << "the card's default set ends with its levels";
  EXPECT_EQ(bonus->GetExpGain(4, 50), 0);
  EXPECT_THAT(bonus->GetbonusEvents(), ElementsAre(30001));
  EXPECT_THAT(bonus->GetBonusList(10, 60), ElementsAre("始め5", "無事2", "「散歩」"));
  // The range includes its first level: these are the bonuses of level 10 itself. A range that
  // starts after its end, as below, is empty.
  EXPECT_THAT(bonus->GetNextLevelBonusList(10, 60), ElementsAre("始め3", "無事2"));
  EXPECT_TRUE(bonus->GetNextLevelBonusList(60, 59).empty());
  EXPECT_THAT(bonus->GetUnAvailableBonusList(10, 60), ElementsAre("Lv60で始め9"));
}

// A tutor of the family unlocks an event, which teaches skills.
TEST_F(CardTest, BonusesOfTheFamily) {
  // The 29 commas put the skills into the 34th column. The quotes keep the commas inside one cell,
  // where semicolons part the skills.
  Table("GrowthEvent", "30001,1,,,1001" + std::string(29, ',') + "\"SK,2,301;DISC,2,300\"\n" +
                           "30002,1,,,1001" + std::string(29, ',') + "\"SK,2,302\"\n");
  // Tutor 1001 unlocks event 30002 once the player has 1002 at level 5. The second row names
  // monster 9999, which has no master, so it does not count as valid.
  Table("CardFamilyBonus", "1001,1002,5,\"11,30002\"\n1001,9999,1,\"1,21,5\"\n");
  Texts({{"GROWTH_EVENT_30001", "散歩"}, {"GROWTH_EVENT_30002", "試合"}});
  CardInfoController::GetInstance()->SetupWithFamilyBonusCSV();
  auto tutor = MakeTutor(1001);
  EXPECT_EQ(tutor->GetVaildCardFamilyBonusList().size(), 1u);
  EXPECT_THAT(tutor->GetCardFamilyBonusUnlockEventFullList(), ElementsAre(30002));

  Server::Json::LoginJson login;
  // Level 4 is one short of the 5 that the bonus asks for.
  login.tutorInventory = {"1002|0|4|0|30|0|0|0|0|0|0|0|1|1002|0"};
  auto* profiles = UserProfileController::GetInstance();
  EXPECT_THAT(tutor->GetDisplayStoryNameList(), ElementsAre("散歩")) << "the player has no such tutor";
  profiles->UpdateLocalProfile(login, false);
  EXPECT_THAT(tutor->GetDisplayStoryNameList(), ElementsAre("散歩", "[B3B3B3]試合[-]"))
      << "its level is too low";
  EXPECT_THAT(tutor->passiveSkillIds(), ElementsAre(300, 301));
  // Raising the player's 1002 is enough: tutor 1001 is not touched, yet its stories and skills
  // change at the next call.
  profiles->localProfile()->inventory.GetTutor(1002)->SetLevel(5);
  EXPECT_THAT(tutor->GetDisplayStoryNameList(), ElementsAre("散歩", "試合"));
  EXPECT_THAT(tutor->passiveSkillIds(), ElementsAre(300, 301, 302));
  EXPECT_EQ(tutor->GetFulfilCardFamilyBonusList().size(), 1u);
}

}  // namespace
