/*
 * Plays the account flow against a test server: a Phone starts the engine, registers or logs in
 * through the account manager, and waits for what its listener hears. The server belongs to the
 * fixture and outlives the phones, so registered players remain when a phone is restarted or
 * replaced. HandOverTest builds on this with two players, the second on a new phone, and moves the
 * first one's account there. Other tests look at what a login fills in and at the texts of the
 * game's content.
 */
#include <gmock/gmock.h>

#include "TemporaryFolder.h"
#include "app/GameControl.h"
#include "app/SystemControl.h"
#include "data/account/AccountReplies.h"
#include "data/account/UserAccountManager.h"
#include "data/cards/CardInfoController.h"
#include "data/game/GameSetting.h"
#include "data/game/MasterData.h"
#include "data/game/SettingLinks.h"
#include "data/missions/MissionInfo.h"
#include "data/player/UserProfileController.h"
#include "data/rewards/LuckyDraw.h"
#include "data/rewards/Shop.h"
#include "data/rewards/UserLoginReward.h"
#include "data/skills/SkillInfoController.h"
#include "data/stages/Ranking.h"
#include "data/stages/StageController.h"
#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "foundation/formats/Encoding.h"
#include "foundation/formats/MCSVFile.h"
#include "foundation/storage/MPlayerPrefs.h"
#include "foundation/storage/PlayerPrefsWrapper.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_DialogBase.h"
#include "growth/GrowthInfoController.h"
#include "server/API.h"
#include "server/logic/UserGameEventLogic.h"
#include "support/ScreenDrive.h"
#include "support/TestServer.h"

namespace {

// A phone with the game, new out of the box.
class Phone {
 public:
  explicit Phone(const TestServer& server) : _server(server) { _Start(); }
  // The listener goes before the engine that it belongs to. The folder stays, and with it the
  // stored account, so this is the same phone after the game was closed.
  void Restart() {
    _player.reset();
    _drive.reset();
    _Start();
  }

  UserAccountManager& Accounts() { return *UserAccountManager::GetInstance(); }
  // The name of the player who is logged in after this.
  std::string Register(const std::string& name) {
    // The answer to the guest login is heard and thrown away; otherwise the next Hear would return
    // it instead of the result of the registration.
    Accounts().LoginWithGuest();
    Hear();
    Accounts().RegisterAccount(name, 4001);
    return Hear() == "login" ? Player().username() : "nobody";
  }
  // With all set to false, the login renews the player and leaves zones and cards as they are.
  std::string LogIn(bool all = true) {
    Accounts().LoginAccount(all);
    return Hear() == "login" ? Player().username() : "nobody";
  }
  // A login puts a new profile in place, so a reference from here should not be kept across one.
  // Tests that compare the two hold the shared pointer instead.
  static UserProfile& Player() { return *UserProfileController::GetInstance()->localProfile(); }
  template <class Condition>
  bool WaitFor(Condition condition) {
    return _drive->WaitFor(condition, 20);
  }
  // What the account manager tells next; "" when nothing comes.
  std::string Hear() {
    // Waits for a message and takes it out, so the next call waits for a new one. One slot is all
    // there is: a second message before the call overwrites the first.
    WaitFor([this] { return !_player->heard.empty(); });
    return std::exchange(_player->heard, "");
  }

 private:
  // Turns each callback into a short text, so that a test can compare what happened with a single
  // string.
  struct Listener final : engine::Owner, IUserAccountListener {
    void OnUserBindKeyCompleted(bool exists, const Server::Json::BindJson& reply) override {
      heard = exists ? "key of " + reply.data.name : "unknown key";
    }
    void OnUserBindDeviceCompleted(bool exists, const Server::Json::BindJson& reply) override {
      heard = exists ? "device of " + reply.data.name : "unknown device";
    }
    void OnUserLoginCompleted() override { heard = "login"; }
    void OnUserRebindKeyCompleted(bool success) override {
      heard = success ? "new password" : "old password";
    }
    std::string heard;
  };
  void _Start() {
    // The engine has to run before settings can be read, and the server's settings are in place
    // before the account manager gets its listener.
    _drive.emplace(Drive::Options{.draws = false});
    engine::Setting::ReadFile(_server.GameSettings());
    _player.emplace();
    Accounts().RegisterListener(&*_player);
  }

  const TestServer& _server;
  // Declared before the drive and so destroyed after it: the engine never outlives its files.
  TemporaryFolder _folder;
  std::optional<ScreenDrive> _drive;
  std::optional<Listener> _player;
};

class LoginTest : public testing::Test {
 protected:
  // Declared before the phone, which keeps a reference to it. The phone is optional so that a test
  // can replace it.
  TestServer server;
  std::optional<Phone> phone{std::in_place, server};
};

TEST_F(LoginTest, FillsWhoeverHoldsData) {
  ASSERT_EQ(phone->Register("ルル"), "ルル");
  const UserProfile& player = Phone::Player();
  auto* cards = CardInfoController::GetInstance();
  auto* skills = SkillInfoController::GetInstance();
  auto* growth = Growth::GrowthInfoController::GetInstance();
  auto masters = MasterData::Instance();
  // The conditions are evaluated while the array is built, right after the registration, so each
  // of them reads what that one login has brought.
  const std::pair<const char*, bool> holders[] = {
      {"time zone", Common::ServerTime::UnixTimestampNow().timeZone == 9},
      {"account", !phone->Accounts().localAccount()->keyCode.empty()},
      {"daily login", !GameControl::GetInstance()->IsUserLoginExpired()},
      {"features", SystemControl::GetInstance()->IsDefined("NO_HELPSHIFT")},
      {"settings", Game::GameSetting::Inventory::maxHeroCapacity() == 100},
      {"levels", Game::GameSetting::Monster::maxLevel() == 80},
      {"items", Game::GameSetting::Item::GetItemIdWithType(Game::ItemType::LevelUpCard, Game::Rare::R,
                                                           Game::Element::None) == 1},
      {"zones", StageController::GetInstance()->GetZoneList().size() > 1},
      {"floors", !StageController::GetInstance()->GetZone(101)->GetFloors().empty()},
      {"tutors", cards->GetCardInfos().size() >= 24},
      {"bonuses", !!cards->GetCardInfoWithId(1001)->levelBonusInfo},
      {"active skills", !!skills->GetActiveSkill(101)},
      {"passive skills", !!skills->GetPassiveSkill(301)},
      {"enemies' skills", skills->GetBossSkill(501) && skills->GetBossPassiveSkill(701)},
      {"growth stories", growth->GetStoryCount() > 0 && !growth->GetStory(1)->GetChapters(2).empty()},
      {"growth bonuses", !growth->GetEventBonusInfoList().empty()},
      {"worlds", growth->GetAvailableWorldCount() > 0},
      {"notifications", !engine::Device::Scheduled().empty()},
      {"ranking rewards", !ZoneRankingController::GetInstance()->GetRankingRewardsByZoneId(1).empty()},
      {"login bonus",
       UserProfile::dailyLoginRewardCount() == 7 && UserProfile::dailyLoginRewards()[0]->isCurrent},
      {"links", !!UserProfile::loginData()->settingLinks.termOfServices},
      {"heroes", player.inventory.heroCount() == 1 && player.currentTeam()->CaptainIsHero()},
      {"tutors", player.inventory.tutorCount() == 5 && player.currentTutorTeam()->IsFull()},
      {"things", player.inventory.GetItemAmount(Game::ItemType::GrowthItem, 1) > 0},
      {"announcements", UserGameEventLogic::GetInstance()->autoShowAnnouncement()},
      {"master heroes", !!masters->GetHeroMasterData(4001)},
      {"enemies", masters->GetEnemyAction(10) && masters->GetEnemyConditionalActions(1)},
      {"catchers", !!masters->GetCatcherMasterData(1)}};
  // An expectation rather than an assertion, so that one run names every holder that has stayed
  // empty.
  for (const auto& [holder, isFilled] : holders) EXPECT_TRUE(isFilled) << holder;
}

TEST_F(LoginTest, ARefreshIsAboutThePlayerAlone) {
  phone->Register("ルル");
  // Holding the old profile keeps it alive, so that it can be compared with the new one after the
  // refresh.
  auto before = UserProfileController::GetInstance()->localProfile();
  auto zone = StageController::GetInstance()->GetZone(101);
  auto tutor = CardInfoController::GetInstance()->GetCardInfoWithId(1001);
  std::string items;
  // Written out before the refresh, so that the amounts are compared as they were.
  for (const auto& item : before->inventory.GetAllItems()) items += item->ToJson() + " ";
  EXPECT_EQ(phone->LogIn(false), "ルル");
  // The player is a new object, while the zone and the tutor below are still the same ones: a
  // refresh does not load them again.
  EXPECT_NE(&Phone::Player(), before.get());
  EXPECT_EQ(StageController::GetInstance()->GetZone(101), zone);
  EXPECT_EQ(CardInfoController::GetInstance()->GetCardInfoWithId(1001), tutor);
  EXPECT_EQ(UserProfile::dailyLoginRewardCount(), 7);
  EXPECT_EQ(Phone::Player().currentTeam()->ToJson(), before->currentTeam()->ToJson());
  std::string again;
  for (const auto& item : Phone::Player().inventory.GetAllItems()) again += item->ToJson() + " ";
  EXPECT_EQ(again, items);
}

TEST_F(LoginTest, TheAccountStaysOnThePhone) {
  ExpectError("a stored account is unreadable");
  phone->Register("ルル");
  const UserAccount& account = *phone->Accounts().localAccount();
  // The account is stored as Base64, which hides nothing. The device's own key has to be in it,
  // but the session must not be readable there.
  std::string stored = Common::Data::FromBase64String(CV::PlayerPrefsWrapper::GetString("ACC"));
  EXPECT_NE(stored.find(account.clientUniqueKey), stored.npos);
  EXPECT_EQ(stored.find(account.sessionId), stored.npos) << "a secret in the clear";
  phone->Restart();
  EXPECT_EQ(phone->LogIn(), "ルル");

  // Half of the text, encoded again: the Base64 is still valid, but the account inside breaks off.
  // This is what raises the error announced at the top.
  CV::PlayerPrefsWrapper::SetString("ACC", Common::Data::ToBase64String(stored.substr(0, stored.size() / 2)));
  phone->Accounts().LoadLocalAccount();
  EXPECT_FALSE(phone->Accounts().IsLocalAccountExistAndValid());
  // The server still knows the device, so the player is found again without any stored account.
  phone->Accounts().LoginWithGuest();
  EXPECT_EQ(phone->Hear(), "device of ルル");
  EXPECT_EQ(phone->LogIn(), "ルル");
}

// ---- The content that comes with the game

// Nothing that a player reads is a key without a text, or has a placeholder left.
void ExpectText(const std::string& text, const std::string& what) {
  // Keys are told by their underscore and placeholders by their @, so a proper text must contain
  // neither.
  EXPECT_FALSE(text.empty() || text.find('_') != text.npos || text.find('@') != text.npos)
      << what << ": " << text;
}

// Records of a list that only an endpoint gives, without the dates that the server would fill in.
std::vector<std::string> Records(const std::string& table) {
  // The path is relative, so the tests have to run from the folder that holds content.
  std::ifstream file("content/server/" + table + ".csv");
  auto rows = CV::MCSVFile::LoadStream(std::string(std::istreambuf_iterator<char>(file), {}));
  std::vector<std::string> records;
  // Row 0 holds the column names. Columns whose name starts with # are left out, and a cell that
  // starts with @WEEK becomes 0.
  for (int32_t row = 1; row < rows.NumRow(); ++row) {
    std::string record;
    for (int32_t column = 0; column < rows.NumColOfRow(0); ++column) {
      const std::string cell = rows.GetString(row, column);
      if (!rows.GetString(0, column).starts_with('#'))
        record += "|" + (cell.starts_with("@WEEK") ? "0" : cell);
    }
    // Each cell was added with a bar in front, so the first one is cut off: "|5|0|7" becomes
    // "5|0|7". At least one column must be kept, since substr(1) throws on an empty text.
    records.push_back(record.substr(1));
  }
  return records;
}

TEST_F(LoginTest, TheContentIsWhole) {
  // Set before the registration, so that the texts loaded with it are in the language that is
  // tested.
  Common::Locale::Setup("JA");
  phone->Register("ルル");
  auto masters = MasterData::Instance();
  // An ASSERT in here leaves the lambda and not the test, so the remaining cards are still looked
  // at.
  auto expectSkills = [&](const auto& card, const std::string& who) {
    for (const auto& skill : card.GetActiveSkills()) {
      ASSERT_TRUE(skill->info()) << who;
      ExpectText(skill->name(), who);
      ExpectText(skill->details(), who);
    }
    for (const auto& skill : card.GetPassiveSkills()) {
      ASSERT_TRUE(skill->info()) << who;
      // A passive skill with id 0 must have its info but needs no text.
      if (skill->skillId == 0) continue;
      ExpectText(skill->name(), who);
      ExpectText(skill->details(), who);
    }
  };
  for (const auto& tutor : CardInfoController::GetInstance()->GetCardInfos()) {
    ExpectText(tutor->name(), "tutor " + std::to_string(tutor->monsterId));
    expectSkills(tutor->warriorData, tutor->name());
    // 80 is the highest level, so the list holds all that a tutor can reach.
    for (const std::string& bonus : tutor->levelBonusInfo->GetBonusList(80, 80))
      ExpectText(bonus, tutor->name());
    EXPECT_TRUE(tutor->rare() == Game::Rare::N || tutor->GetItemRequiredToLevelUp()) << tutor->name();
    // The lookup wants a tutor that somebody owns, so one is made up from the id alone. Each has
    // to be worth some coins.
    EXPECT_FALSE(
        masters->FindTutorSellData(*std::make_shared<Tutor>(Tutor::Values{.monsterId = tutor->monsterId}))
            .coin == 0)
        << tutor->name();
  }
  for (const auto& zone : StageController::GetInstance()->GetZoneList()) {
    EXPECT_FALSE(zone->name.empty()) << zone->id;
    for (const auto& floor : zone->GetFloors())
      for (const auto& skill : floor->GetRecommendedSkills()) EXPECT_TRUE(skill) << floor->name;
  }
  // Despite its name, FromJson takes the values with bars between them, as Records joins them.
  for (const std::string& record : Records("missions/missions")) {
    auto mission = MissionInfo::FromJson(record);
    ExpectText(mission->title, record);
    ExpectText(mission->description, record);
    ExpectText(mission->reward->text(), record);
  }
  for (const std::string& record : Records("missions/missionProgress"))
    ExpectText(MissionInfo::FromProgressJson(record)->reward->text(), record);
  for (const std::string& record : Records("shop/shopItems")) {
    auto item = ShopItem::FromJson(record);
    ExpectText(item->itemToBuy->text(), record);
    ExpectText(item->currency->text(), record);
  }
  for (const std::string& record : Records("shop/machines")) {
    auto machine = LuckyDraw::LuckyDrawMachine::FromJson(record);
    // Has to hold with the record as it stands, where cells for a date have become 0.
    EXPECT_TRUE(machine->isAvailable()) << record;
    ExpectText(machine->cost->text(), record);
  }
}

// ---- Another player's account, or one's own on a new phone

struct HandOverTest : LoginTest {
  HandOverTest() {
    phone->Register("ルル");
    // Set by the reply, which arrives in a later frame. Nothing may go on before that, as the
    // password is needed for the hand-over.
    bool isDone = false;
    API::UserRebindKey("", "secret1",
                       {[&](const Server::Json::BaseJson& reply) { isDone = reply.respond == 1; }});
    EXPECT_TRUE(phone->WaitFor([&] { return isDone; }));
    // Copied while the first phone still exists, because the profile goes with it.
    code = Phone::Player().keyCode;
    phone.reset();
    // A new phone has an empty folder, so it starts without an account, while the server knows the
    // first player.
    phone.emplace(server);
    EXPECT_EQ(phone->Register("リト"), "リト");
  }
  std::string code;
};

TEST_F(HandOverTest, TakesThePlaceOfThePresentOne) {
  const auto isRunStored = [] { return CV::MPlayerPrefs::GetByteArray("USER_GROWTH_PROGRESS").has_value(); };
  // Stands for a run that the present player has begun. Logging in as the same player must leave
  // it alone.
  CV::MPlayerPrefs::SetByteArray("USER_GROWTH_PROGRESS", "of リト");
  EXPECT_EQ(phone->LogIn(), "リト");
  EXPECT_TRUE(isRunStored());
  phone->Accounts().LoginWithKey(code, "secret1");
  EXPECT_EQ(phone->Hear(), "key of ルル");
  // The key alone does not change players; the login after it does, and then the run of the former
  // player is removed.
  EXPECT_EQ(phone->LogIn(), "ルル");
  EXPECT_FALSE(isRunStored());
  phone->Restart();
  EXPECT_EQ(phone->LogIn(), "ルル");
}

TEST_F(HandOverTest, ANewGameTakesTheOldPlayersRunOnlyOnceItHasBegun) {
  const auto isRunStored = [] { return CV::MPlayerPrefs::GetByteArray("USER_GROWTH_PROGRESS").has_value(); };
  CV::MPlayerPrefs::SetByteArray("USER_GROWTH_PROGRESS", "of リト");
  // The name is refused, so no new game has begun and the old run must still be there.
  EXPECT_EQ(phone->Register("ル#ナ"), "nobody");
  EXPECT_TRUE(isRunStored());
  EXPECT_EQ(phone->Register("ルナ"), "ルナ");
  EXPECT_FALSE(isRunStored());
}

TEST_F(HandOverTest, OneThatSucceedsOnARetryIsSavedAtOnce) {
  // One login call fails, so the first try ends in a dialog and the second succeeds.
  server.Set("fault", "respond:0,170 user/login 1");
  phone->Accounts().LoginWithKey(code, "secret1");
  EXPECT_EQ(phone->Hear(), "key of ルル");
  // Called directly, because LogIn would wait for a message that cannot come until the dialog is
  // answered.
  phone->Accounts().LoginAccount(true);
  ASSERT_TRUE(phone->WaitFor([] { return engine::Scene::FindComponent<KOVA_DialogBase>(); }));
  // The button of the dialog sends the login again.
  engine::Scene::FindComponent<KOVA_DialogBase>()->m_Dialog_EnterButton->onClick();
  EXPECT_EQ(phone->Hear(), "login");
  // Reads the stored account again without closing the game, so whatever was kept in memory alone
  // is lost.
  phone->Accounts().LoadLocalAccount();  // as after a kill
  EXPECT_EQ(phone->LogIn(), "ルル");
}

TEST_F(HandOverTest, TheOldOneStaysUntilTheNewOneIsLoggedIn) {
  phone->Accounts().LoginWithKey(code, "wrong");
  // An empty text means that the listener was told nothing in the whole waiting time.
  EXPECT_EQ(phone->Hear(), "");
  EXPECT_EQ(phone->LogIn(), "リト") << "after a wrong password";

  phone->Accounts().LoginWithKey(code, "secret1");
  EXPECT_EQ(phone->Hear(), "key of ルル");
  // The key was accepted, but no login followed. The new account must not have been stored yet, so
  // the restart finds the old one.
  phone->Restart();
  EXPECT_EQ(phone->LogIn(), "リト") << "after the game was closed at the question";

  // Each fault hits one login call, after the key was accepted. Every pass ends with the old
  // player logged in again, so the next one starts from the same state.
  for (const char* fault : {"respond:0,111", "respond:9", "drop"}) {
    server.Set("fault", fault + std::string(" user/login 1"));
    phone->Accounts().LoginWithKey(code, "secret1");
    EXPECT_EQ(phone->Hear(), "key of ルル") << fault;
    EXPECT_EQ(phone->LogIn(), "nobody") << fault;
    phone->Restart();
    EXPECT_EQ(phone->LogIn(), "リト") << fault;
  }
}

}  // namespace
