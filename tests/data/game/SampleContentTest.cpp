/*
 * Logs a new guest in to a test server and checks that the content it delivers is complete and
 * agrees with the game's own tables. The fixture does the whole login, so each test starts with a
 * fresh profile and filled controllers. The first test then walks from the profile through cards,
 * skills, enemies, heroes, zones and stories, and the second compares the level and item tables
 * with the settings in force.
 */
#include <gmock/gmock.h>

#include <set>

#include "TemporaryFolder.h"
#include "data/account/UserAccountManager.h"
#include "data/cards/CardInfoController.h"
#include "data/cards/Tutor.h"
#include "data/game/Content.h"
#include "data/game/GameSetting.h"
#include "data/game/MasterData.h"
#include "data/player/UserInventory.h"
#include "data/player/UserProfile.h"
#include "data/player/UserProfileController.h"
#include "data/skills/SkillInfoController.h"
#include "data/stages/StageController.h"
#include "foundation/formats/MCSVFile.h"
#include "foundation/text/Locale.h"
#include "growth/GrowthInfoController.h"
#include "growth/GrowthStory.h"
#include "support/ScreenDrive.h"
#include "support/TestServer.h"

namespace {

// Counts the replies, so that the fixture can wait for each step of the login.
struct Listener final : engine::Owner, IUserAccountListener {
  void OnUserLoginCompleted() override { ++logins; }
  void OnUserBindDeviceCompleted(bool, const Server::Json::BindJson&) override { ++binds; }
  int logins = 0, binds = 0;
};

// The real game with a new player of the real server: everything that the tables name must be there.
class SampleContentTest : public testing::Test {
 protected:
  // The steps depend on each other: the listener is registered before the first request so that no
  // reply is missed, and the account is named once the device is bound.
  SampleContentTest() {
    Common::Locale::Setup("JA");
    auto accounts = UserAccountManager::GetInstance();
    accounts->RegisterListener(&listener);
    accounts->LoginWithGuest();
    drive.WaitFor([&] { return listener.binds > 0; });
    accounts->RegisterAccount("ルル", 1);
    drive.WaitFor([&] { return listener.logins > 0; });
  }

  // An @ betrays an argument that was not filled in, such as @ARG1, and capitals with an
  // underscore a key shown in place of its text, such as ICON_0007.
  static void ExpectText(const std::string& text) {
    EXPECT_FALSE(text.empty());
    EXPECT_THAT(text, testing::Not(testing::ContainsRegex("@|[A-Z]+_")));
  }
  // Members are destroyed in reverse order, so the listener and the drive go before the server,
  // and the folder goes last.
  TemporaryFolder folder;
  TestServer server;
  ScreenDrive drive{{.draws = false}};
  Listener listener;
};

TEST_F(SampleContentTest, IsWhole) {
  // Without a login and a profile everything below would fail or dereference null, so these stop
  // the test.
  ASSERT_EQ(listener.logins, 1);
  const auto& profile = UserProfileController::GetInstance()->localProfile();
  ASSERT_TRUE(profile);
  EXPECT_EQ(profile->username(), "ルル");
  EXPECT_TRUE(profile->currentTeam()->IsFull());
  EXPECT_TRUE(profile->currentTutorTeam()->IsFull());
  EXPECT_EQ(UserProfile::dailyLoginRewards().size(), 7u);

  const auto& cards = CardInfoController::GetInstance()->GetCardInfos();
  EXPECT_EQ(cards.size(), 26u);
  for (const auto& card : cards) {
    SCOPED_TRACE(card->monsterId);
    ExpectText(card->name());
    EXPECT_EQ(card->growthInfo.monsterId, card->monsterId);
    EXPECT_TRUE(card->GetItemRequiredToRevolve());
    for (const auto& skill : card->warriorData.GetActiveSkills()) {
      ExpectText(skill->details());
      EXPECT_GT(skill->arguments().size(), 2u);
    }
    for (const auto& skill : card->warriorData.GetPassiveSkills()) {
      ExpectText(skill->name());
      ExpectText(skill->details());
    }
  }

  auto masters = MasterData::Instance();
  for (int32_t id = 10; id <= 52; ++id) {
    const EnemyActions* actions = masters->GetEnemyAction(id);
    // Not every id in this range needs actions; the check for null skips the gaps.
    for (int32_t i = 0; actions && i < actions->GetValidSkillCount(); ++i)
      ExpectText(BossSkillData(actions->skill_data[i].id, actions->skill_data[i].level).details());
  }
  for (int32_t id = 1; id <= 3; ++id) {
    Gorsefin::EnemyAction script(masters->GetEnemyConditionalActions(id)->data);
    EXPECT_LE(script.GetAction(1, 100, 100), 2);
  }
  for (const auto& hero : profile->inventory.GetAllHeroes()) {
    // For level 1 the calculation must return the hero's own hp, as nothing has been added yet.
    EXPECT_EQ(masters->CalcHeroParameta(*hero, 1).hp, int32_t(hero->hp()));
    // 60 points must take a new hero to level 2 and no further.
    EXPECT_EQ(masters->CalcUseExpHero(60, *hero).level, 2);
  }

  auto* stages = StageController::GetInstance();
  std::set<Game::ZoneType> kinds, openKinds;  // zones of one kind take turns in the week
  for (const auto& zone : stages->GetZoneList()) {
    kinds.insert(zone->type);
    if (zone->isAvailable()) openKinds.insert(zone->type);
    // The comparison works both ways: a dungeon must have no floors, and a zone of another kind
    // must have some.
    EXPECT_EQ(zone->GetFloors().empty(), zone->type == Game::ZoneType::Dungeon) << zone->name;
  }
  EXPECT_EQ(kinds.size(), 9u);
  // Single zones may be closed today, but each kind needs at least one that is open.
  EXPECT_EQ(openKinds, kinds);
  auto* growth = Growth::GrowthInfoController::GetInstance();
  EXPECT_EQ(growth->GetStory(1)->GetChapters(2).size(), 2u);
  EXPECT_EQ(growth->GetAvailableWorldCount(), 1);
}

TEST_F(SampleContentTest, TheGamesTablesFitTheServers) {
  using Game::GameSetting;
  auto levels = CV::MCSVFile::LoadFile("BaseExp");
  ASSERT_TRUE(levels);
  EXPECT_EQ(GameSetting::Monster::maxLevel(), levels->NumRow());
  for (int32_t row = 0; row < levels->NumRow(); ++row) {
    int32_t level = levels->GetInt(row, 0);
    // The factor 1 leaves the table's number unchanged, so the two can be compared directly.
    EXPECT_EQ(GameSetting::Monster::CardRequiredToLevelUp(level, 1), levels->GetInt(row, 2)) << level;
    EXPECT_EQ(GameSetting::Monster::PvpLevelBonus(level), levels->GetFloat(row, 3)) << level;
  }

  auto items = CV::MCSVFile::LoadFile("ItemSetting");
  ASSERT_TRUE(items);
  for (int32_t row = 0; row < items->NumRow(); ++row) {
    auto type = Game::ConstExtensions::ToContentType(Game::ItemType(items->GetInt(row, 1)));
    Content item(type, 1, items->GetString(row, 0));
    // 0000 is the icon of contents that have no row in the icon table.
    EXPECT_NE(item.iconId(), "0000");
    ExpectText(item.text());
    ExpectText(item.contentTypeDescription());
  }
}

}  // namespace
