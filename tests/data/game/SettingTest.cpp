/*
 * Checks the settings that arrive with the configuration and the login, the preferences kept for
 * the player, and the sums worked out from the master tables. Settings have usable defaults before
 * the login, and SetupGameSetting replaces them from text fields. MasterData is a scene component
 * that a test fills with SetData before asking it for levels or prices.
 */
#include "data/Model.h"
#include "data/account/AccountReplies.h"
#include "data/cards/CardInfoController.h"
#include "data/cards/Tutor.h"
#include "data/game/GameSetting.h"
#include "data/game/MasterData.h"
#include "data/game/ServerConfig.h"
#include "data/game/SettingLinks.h"
#include "data/player/UserPrefs.h"

using Game::Element;
using Game::GameSetting;
using Game::ItemType;
using Game::Rare;

namespace {

struct SettingTest : ModelTest {};

TEST_F(SettingTest, AreThereBeforeTheLogin) {
  EXPECT_EQ(GameSetting::Player::StaminaRechargeSpan(), 180);
  EXPECT_EQ(GameSetting::Player::TicketRechargeSpan(), 21600);
  EXPECT_EQ(GameSetting::Monster::maxLevel(), 0);
}

TEST_F(SettingTest, ComeWithTheLogin) {
  // The columns are the item id, type, rarity and element. Items 12 and 13 differ in the id alone,
  // and the first one wins the search below.
  Table("ItemSetting", "12,4,20,0\n13,4,20,0\n14,4,20,2\n1,6,10,2\n");
  Server::Json::SettingJson json;
  json.pvpShuffleSpan = "60";
  json.ultraRareTutorEventBonus = "1.5";
  // A span of 0 would later be a divisor, so the default of 21600 stays in force.
  json.restoreTicketTimespan = "0";
  GameSetting::SetupGameSetting({{"1|2|0|1.0|1.5", "2|3|2|1.1|1.6"}}, json);
  // In these records the second field is the number of cards: 2 * 2 for level 1 and 3 * 1 for
  // level 2.
  EXPECT_EQ(GameSetting::Monster::maxLevel(), 2);
  EXPECT_EQ(GameSetting::Monster::CardRequiredToLevelUp(1, 2), 4);
  EXPECT_EQ(GameSetting::Monster::CardRequiredToLevelUp(2, 1), 3);
  EXPECT_EQ(GameSetting::Inventory::maxHeroCapacity(), 0) << "absent numbers are 0";
  EXPECT_EQ(GameSetting::Battle::shuffleSpan(), 60);
  EXPECT_EQ(GameSetting::Player::StaminaRechargeSpan(), 180) << "except those that something is divided by";
  EXPECT_EQ(GameSetting::Player::TicketRechargeSpan(), 21600);
  EXPECT_EQ(GameSetting::Monster::EventPvpRareBonus(1, Rare::UR), 1.5f);

  EXPECT_EQ(GameSetting::Item::GetItemIdWithType(ItemType::LevelUpCard, Rare::R, Element::None), 12);
  EXPECT_EQ(GameSetting::Item::GetItemIdWithType(ItemType::LevelUpCard, Rare::R, Element::Fire), 14);
  EXPECT_EQ(GameSetting::Item::GetItemIdWithType(ItemType::GrowthItem, Rare::R, Element::None), -1);
  EXPECT_EQ(GameSetting::Item::GetItemInfo(ItemType::ExpRoll, 1)->element, Element::Fire);

  // The valid capacity stands beside a broken number to show that nothing is stored unless the
  // whole reply can be read.
  json.pvpShuffleSpan = "x";
  json.heroCapacity = "5";
  EXPECT_THROW(GameSetting::SetupGameSetting({}, json), std::invalid_argument);
  EXPECT_EQ(GameSetting::Inventory::maxHeroCapacity(), 0) << "damaged settings change nothing";
}

TEST_F(SettingTest, TheServerNamesItsAddresses) {
  auto* config = ServerConfig::GetInstance();
  Server::Json::ConfigJson json;
  json.data.minVer = "0.1";
  json.data.helpWebUrl = "https://help";
  json.data.bundlePaths = {{"https://a/", "https://b/", "https://c/"}};
  // The last field is the weight in the draw. With 0 for a.png and the damaged record skipped,
  // b.png must come up in each of the 20 draws.
  json.data.landingBanners = {{"a.png|act|0", "b.png|act|5", "damaged"}};
  EXPECT_TRUE(config->Setup(json));
  EXPECT_EQ(config->help_web_url, "https://help");
  EXPECT_NE(config->bundlePaths.at(0), "https://a/") << "the first is the content server of the game server";
  EXPECT_EQ(config->bundlePaths.at(2), "https://c/");
  for (int i = 0; i < 20; ++i) EXPECT_EQ(config->GetRandomBanner()->url, "b.png");

  json.data.minVer = "99.0";
  json.data.currentVer = "99.1";
  json.data.landingBanners = {{"a.png|act|0"}};
  // A version below the minimum makes Setup return false, but the current version is still taken
  // over.
  EXPECT_FALSE(config->Setup(json)) << "the game is too old";
  EXPECT_EQ(config->currentVersion, "99.1");
  // The refused Setup left the earlier banners in place, so b.png can still be drawn. Once a Setup
  // succeeds, the list holds just the banner of weight 0 and the draw gives null.
  EXPECT_TRUE(config->GetRandomBanner());
  json.data.minVer = "0.1";
  EXPECT_TRUE(config->Setup(json));
  EXPECT_FALSE(config->GetRandomBanner());
}

TEST_F(SettingTest, ALoginBringsLinksAndBanners) {
  Server::Json::LoginJson reply;
  reply.data.dailyFirstLogin = "1";
  reply.data.banners = {{"a.png|act|5", ""}};
  reply.data.socialLinks = {{"X|https://x", "Y|https://y"}};
  // Of several terms links the first is the one used.
  reply.data.termsLinks = {{"Terms|https://terms", "Old|https://old"}};
  UserLoginData login(reply);
  EXPECT_TRUE(login.isDailyFirstLogin && !login.isTestingUser);
  EXPECT_EQ(login.bottomBanners.at(0)->action, "act");
  EXPECT_EQ(login.settingLinks.socialLinks.size(), 2u);
  EXPECT_EQ(login.settingLinks.termOfServices->url, "https://terms");
}

TEST_F(SettingTest, PlayersPreferences) {
  EXPECT_TRUE(UserPrefs::seEnabled());
  EXPECT_FALSE(UserPrefs::lowFpsModeEnabled());
  EXPECT_EQ(UserPrefs::bgmVolume(), 1);
  UserPrefs::seEnabled.Set(false);
  UserPrefs::bgmVolume.Set(0.25f);
  EXPECT_FALSE(UserPrefs::seEnabled());
  EXPECT_EQ(UserPrefs::bgmVolume(), 0.25f);
  // Order and filter are stored under the name of a list, so what is saved for L leaves M at its
  // default. An unset filter has all 64 bits set.
  EXPECT_EQ(UserPrefs::GetOrderType("L"), Game::Order::UNKNOWN);
  EXPECT_EQ(UserPrefs::GetFilterType("L"), UINT64_MAX);
  UserPrefs::SetOrderType("L", Game::Order::AtkDesending);
  // The highest bit shows that the filter survives storage as a full unsigned 64-bit number.
  UserPrefs::SetFilterType("L", 1ull << 63);
  EXPECT_EQ(UserPrefs::GetOrderType("L"), Game::Order::AtkDesending);
  EXPECT_EQ(UserPrefs::GetFilterType("L"), 1ull << 63);
  EXPECT_EQ(UserPrefs::GetOrderType("M"), Game::Order::UNKNOWN);
}

// ---- The masters that the login brings besides

struct MasterDataTest : ModelTest {
  MasterDataTest() : masters(engine::SceneObject::Create("Data")->AddComponent<MasterData>()) {}
  engine::Ref<MasterData> masters;
};

TEST_F(MasterDataTest, SpendsExperienceOnAHero) {
  Server::Json::LoginJson login;
  // Each record holds a group, a level and the points to the next level, in no particular order. A
  // need of 0 marks the last level, here 3.
  login.data.heroExpSettings = {{"1|3|0", "1|1|100", "2|1|7", "1|2|200"}};
  login.data.heros = {{"1|ルカ|0|0|4001|0|0|0|500|100|90|1|3|4|0|0|0|0|0|0|0|2"}};
  // The third and fourth fields are the range of levels a row covers, followed by the gains in hp
  // and atk. The row starting with 1 does not apply to this hero.
  login.data.growthCard = {{"1|1|1|99|50|50|50", "2|1|-9|2|10|2|1", "2|1|3|99|20|3|1"}};
  masters->SetData(login);
  auto hero = Hero::FromJson("77|4001|ルカ|3|250|900|80|70|2|2001||||||||1200|1|30|2|1");
  struct Case {
    int32_t spent, level, missing, used;
    bool isMax;
  };
  // The first step costs the hero's own remaining 30, not the table's 100. Of 100 points, 30 reach
  // level 2 and 70 go towards the next 200, so 130 are missing. Of 500, 230 are used and the rest
  // is left over.
  for (auto [spent, level, missing, used, isMax] : {Case{20, 1, 10, 20, false},
                                                    {30, 2, 200, 30, false},
                                                    {100, 2, 130, 100, false},
                                                    {500, 3, 0, 230, true}}) {
    auto result = masters->CalcUseExpHero(spent, *hero);
    EXPECT_EQ(result.level, level) << spent;
    EXPECT_EQ(result.exp, missing) << spent;
    EXPECT_EQ(result.use_exp, used) << spent;
    EXPECT_EQ(result.level_max, isMax) << spent;
  }
  auto grown = masters->CalcHeroParameta(*hero, 4);
  // The row of the level being left counts: 10 each for levels 1 and 2, then 20 for level 3.
  EXPECT_EQ(grown.hp, 900 + 10 + 10 + 20);
  EXPECT_EQ(grown.atk, 80 + 2 + 2 + 3);

  // A level and a need that no hero has give neither strength nor points.
  hero = Hero::FromJson("77|4001|ルカ|3|250|900|80|70|2|2001||||||||1200|1|-30|2|1");
  // A negative need counts as 0, so just the 200 points from level 2 to 3 are used.
  EXPECT_EQ(masters->CalcUseExpHero(500, *hero).use_exp, 200);
  hero = Hero::FromJson("77|4001|ルカ|3|250|900|80|70|2|2001||||||||1200|-5|30|2|1");
  // Level -5 counts as 0, which leaves two steps to level 2. The row reaches down to -9, so
  // without that limit seven steps would add 70.
  EXPECT_EQ(masters->CalcHeroParameta(*hero, 2).hp, 900 + 10 + 10);
}

TEST_F(MasterDataTest, PricesOfTutors) {
  Server::Json::LoginJson login;
  login.data.tutors = {
      {"1001|1|7|1|2|20|2|1001|50|2|100|10|500|80|60|1|2001||100|200|0|1||2|0|0|1|60|5|3|9"}};
  // Both rows have the same key, and the price of 50 comes from the longer one. The goods are
  // written as type, id and amount, unlike a content record, where the amount comes second.
  login.data.tutorSellSettings = {{"20|9|40,7,10|5,0,3|||", "20|9|40,7,10|5,0,3||||50"}};
  login.data.tutorSkillExpSettings = {{"10|1|5|6", "20|1|50|60"}};
  CardInfoController::GetInstance()->UpdateTutorSettings(login);
  masters->SetData(login);
  auto tutor = std::make_shared<Tutor>(
      Tutor::Values{.monsterId = 1001, .level = 1, .skillLevel = 1, .uniqueId = 1001});
  auto unknown =
      std::make_shared<Tutor>(Tutor::Values{.monsterId = 5, .level = 1, .skillLevel = 1, .uniqueId = 5});
  // The tutor given twice is counted twice: 2 * 50 coins and 2 * 10 of item 7, merged into one
  // entry. The one without a master adds nothing.
  auto sum = masters->GetTutorsSelledData({tutor, unknown, tutor});
  EXPECT_EQ(sum.coin, 100);
  ASSERT_EQ(sum.content_list.size(), 1u);
  EXPECT_TRUE(sum.content_list[0]->IsSameValue("40|20|7", '|'));
  EXPECT_EQ(masters->GetTutorSkillExpData(*tutor)->exp, 50);
  // A tutor without a master falls back to the row of rarity 10.
  EXPECT_EQ(masters->GetTutorSkillExpData(*unknown)->exp, 5);
}

}  // namespace
