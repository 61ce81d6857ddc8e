// Whatever the server answers to a screen, the player goes on and owns what the server says.

#include <map>

#include "engine/scene/Scene.h"
#include "engine/widgets/TouchArea.h"
#include "engine/widgets/TouchHandler.h"
#include "guild/GuildLogic.h"
#include "server/logic/LocalPlayer.h"
#include "support/Adventurer.h"
#include "support/LongPlay.h"
#include "support/OnScreen.h"
#include "support/RestlessPlayer.h"

namespace {

// How a player gets a request sent: from home to a screen, as `Player::Opens` takes it, and on by touches.
// Each names a part of an object's path, or a text that is shown.
struct Question {
  std::string endpoint, screen;
  std::vector<std::string> touches;
};

// What a finger can reach, by its path.
std::map<std::string, engine::Vector2> Touchables() {
  std::map<std::string, engine::Vector2> all;
  auto add = [&](const engine::Ref<engine::SceneObject>& object) {
    if (auto place = engine::TouchReceiver::PointOn(*object)) all.emplace(object->Path() + "/", *place);
  };
  for (const engine::TouchArea* area : engine::TouchArea::All()) add(area->Object());
  for (const auto& handler : engine::Scene::FindComponents<engine::TouchHandler>())
    if (!handler->Object()->GetComponent<engine::TouchArea>()) add(handler->Object());
  return all;
}

class Asker : public Adventurer {
 public:
  using Adventurer::Adventurer;

  // `beforeLast` runs before the touch that sends the request.
  void Asks(const Question& question, const std::function<void()>& beforeLast) {
    if (question.touches.empty()) beforeLast();
    if (!question.screen.empty()) Opens(question.screen);
    for (const std::string& touch : question.touches) {
      Waits(1.2);
      EXPECT_TRUE(WaitsForCalm()) << "before " << touch;
      if (&touch == &question.touches.back()) beforeLast();
      _Does(touch);
    }
  }

 private:
  void _Does(const std::string& deed) {
    const auto hasPrefix = [&](const char* word) { return deed.starts_with(word); };
    if (deed == "back") return GetDrive().PressKey(engine::Key::Back);
    if (deed == "retreats") return Retreats();
    if (deed == "wins") return Expect(Wins());
    if (deed == "falls") return Expect(Falls());
    if (hasPrefix("enters ")) return Enters(std::stoi(deed.substr(7)));
    if (hasPrefix("types ")) return Types(deed.substr(6));
    if (hasPrefix("swipes to ")) return _SwipesTo(deed.substr(10));
    if (const size_t sign = deed.find('='); sign != std::string::npos) {
      TypesInto(deed.substr(0, sign), deed.substr(sign + 1));
      return GetDrive().PressKey(engine::Key::Return);
    }
    if (const auto place = OnScreen::PlaceOf(deed)) return GetDrive().Tap(*place);
    for (const auto& [path, place] : Touchables())
      if (path.find(deed) != std::string::npos) return GetDrive().Tap(place);
    ADD_FAILURE() << "he finds no " << deed << " among\n" << OnScreen::AllTexts();
  }
  static void Expect(const testing::AssertionResult& result) { EXPECT_TRUE(result); }
  void _SwipesTo(const std::string& zone) {
    for (int swipe = 0; swipe < 15 && OnScreen::AllTexts().find(zone) == std::string::npos; ++swipe) {
      GetDrive().Drag({540, 568}, {100, 568}, 0.1);
      Waits(0.7);
    }
  }
};

constexpr const char *Late = "late", *Answers[] = {"respond:3", "respond:7", "respond:8", "respond:11", Late};

class QuestionsLongPlay : public testing::Test {
 protected:
  void Begin(Player::LoggedIn who) {
    who.phone.draws = false;
    player.emplace(server, who);
  }

  // The quick play gives each endpoint one of the answers, in turns. The last one brings what was asked for.
  void ExpectWaysOn(const std::vector<Question>& questions) {
    for (size_t i = 0; i < questions.size(); ++i)
      if (PlaySize(0, 1) == 0)
        ExpectWayOn(questions[i], Answers[i % std::size(Answers)]);
      else
        for (const char* answer : Answers) ExpectWayOn(questions[i], answer);
  }

 private:
  void ExpectWayOn(const Question& question, const char* answer) {
    SCOPED_TRACE(question.endpoint + " answered with " + answer);
    const std::string refusal = "\n" + question.endpoint + " refused with";
    const size_t refusals = Count(refusal);
    const bool isLate = answer == Late;
    if (isLate) AllowError("isn't waited for");
    player->Asks(question, [&] {
      if (isLate)
        player->GetDrive().SlowServer(100, question.endpoint);
      else
        server.Set("fault", std::string(answer) + " " + question.endpoint + " 1");
    });
    if (isLate)
      EXPECT_TRUE(player->Sees("(ERR: -1002)", 90));
    else
      EXPECT_TRUE(player->GetDrive().WaitFor([&] { return Count(refusal) > refusals; }, 20))
          << "it wasn't sent";
    player->GetDrive().SlowServer(0);
    server.Set("fault", "");
    player->Waits(1);
    ReadsDialogs();
    RestlessPlayer restless(player->GetDrive(), {.stepsOfVisit = 1});
    EXPECT_TRUE(restless.Plays(1));
    EXPECT_TRUE(player->AgreesWithServer());
  }
  // A time-out has two, and the answer may lie between them.
  void ReadsDialogs() {
    for (const char* button : {"もう一度", "もう一度", "OK", "もう一度"}) {
      if (const auto place = OnScreen::PlaceOf(button)) player->GetDrive().Tap(*place);
      player->Waits(1.5);
    }
  }
  size_t Count(const std::string& text) const {
    size_t count = 0;
    const std::string log = "\n" + server.Log();
    for (size_t at = log.find(text); at != std::string::npos; at = log.find(text, at + 1)) ++count;
    return count;
  }

 protected:
  TestServer server;
  std::optional<Asker> player;
};

TEST_F(QuestionsLongPlay, OfTheShopAndThePresents) {
  Begin({.gets = "1,5000, 2,300, 51,30,2",
         .user = {{"currentStamina", "5"}, {"currentTicket", "1"}, {"soulRoll", "9000"}}});
  server.Set("deeds " + LocalPlayer::Profile().uid, "2:5:5 5:10");
  static_cast<void>(player->AgreesWithServer());  // it learns of them
  ExpectWaysOn({
      {"shop/list_item", "", {"FOOTER/SHOP/BTNR_SHOP", "コインショップ"}},
      {"shop/buy_item", "CoinShopView", {"listItem - 0/", "買う"}},
      {"shop/purchase_stamina", "ShopMainView", {"回復・ガチャ", "BTNR_ENERGY", "OK"}},
      {"shop/purchase_ticket", "ShopMainView", {"回復・ガチャ", "BTNR_TICKET", "OK"}},
      {"shop/purchase_inventory", "ShopMainView", {"持てる数をふやす", "OK"}},
      {"shop/list_luckydraw", "", {"FOOTER/MAIN/GACHA/BTNR_GACHA_"}},
      {"shop/draw_card", "GachaTopView", {"Buttons/One", "OK"}},
      {"shop/gacha", "GachaView", {"SPECIAL/BTN_FIRST", "OK"}},
      {"reward/mailbox/list", "", {"Band/Presents"}},
      {"reward/mailbox/claim", "", {"Band/Presents", "受け取る"}},
      {"reward/mailbox/claim_all", "", {"Band/Presents", "まとめて受け取る", "OK"}},
      {"mission/list", "", {"SheepMissionBtn"}},
      {"mission/general/claim", "MissionView", {"MissionIcon/Receive"}},
      {"mission/claim_all", "MissionView", {"一括受け取り", "OK"}},
      {"tutor/buy", "TutorTradeBuy", {"交換する", "OK"}},
  });
}

TEST_F(QuestionsLongPlay, OfCards) {
  Begin({.gets = "1,9000, 30,9,4003 20,9,1001 20,9,1002 20,9,1003 20,9,1004 61,9,1 70,9,2 70,9,20",
         .user = {{"heroExp", "500"}}});
  ExpectWaysOn({
      {"growth/hero", "HeroReinforceView", {"BTNR_PLUS", "BTN_OK02", "POPUP/12_01_homu_reinforce/BTN_OK02"}},
      {"growth/tutor",
       "TutorReinforceView",
       {"TUTOR/ICON_BG_01", "gridItem - 0/", "ITEM_ICONM_0", "Icon", "Board/Decide", "BTN_DECIDE", "OK"}},
      {"growth/tutor_skill",
       "TutorSkillReinforceView",
       {"TUTOR/ICON_BG_01", "gridItem - 0/", "ITEM_ICONM_0", "gridItem - 3/", "BTN_Confirm", "BTN_DECIDE",
        "OK"}},
      {"growth/tutor_limit_break",
       "TutorLimitBreakView",
       {"TUTOR/ICON_BG_01", "gridItem - 5/", "BTN_DECIDE", "OK"}},
      {"hero/sell", "HeroSale", {"gridItem - 1/", "BTN_Confirm", "OK"}},
      {"hero/change_name", "HeroInventoryView", {"gridItem - 0/", "Card/Name=ルル"}},
      {"hero/favourite", "HeroInventoryView", {"gridItem - 0/", "Card/Lock", "Card/Close"}},
      {"v2/tutor/favourite", "SimpleTutorInventoryView", {"gridItem - 1/", "Card/Lock", "Card/Close"}},
      {"v2/tutor/sell", "TutorTradeView", {"売却する", "OK"}},
      {"user/save_hero_team",
       "EditMixTeamState",
       {"MEMBER1/INFO/STATUS_BG00", "gridItem - 3/", "PARTY/BTN_DECISION"}},
      {"user/save_team_name", "EditMixTeamState", {"STATS_NAME_TXT", "OK"}},
      {"user/save_tutor_team",
       "EditTutorTeamState",
       {"TeamDisplay/CardIconLong/Frame", "gridItem - 3/", "back"}},
  });
}

TEST_F(QuestionsLongPlay, OfProfilesAndFriends) {
  server.Set("crowd 0", "1");
  Begin({});
  ExpectWaysOn({
      {"user/portfolio", "", {"Band/Menu", "MenuContents/Profile"}},
      {"user/change_name", "", {"Band/Menu", "MenuContents/Profile", "Profile/Name=もも"}},
      {"user/change_self_introduction",
       "",
       {"Band/Menu", "MenuContents/Profile", "Profile/Introduction=やあ"}},
      {"user/save_favorite_character", "PlayerInfoView", {"BTN_FAVORITE", "gridItem - 1/"}},
      {"user/save_helper_character", "PlayerInfoView", {"BTN_HELPER", "gridItem - 1/"}},
      {"friend/list", "", {"Band/Menu", "フレンド"}},
      {"friend/search",
       "",
       {"Band/Menu", "フレンド", "IDでさがす", "Contents/Field=2000000", "Panel/Buttons/Enter"}},
      {"friend/request",
       "",
       {"Band/Menu", "フレンド", "IDでさがす", "Contents/Field=2000000", "Panel/Buttons/Enter", "申請する",
        "OK"}},
  });
}

TEST_F(QuestionsLongPlay, OfTheWorld) {
  Begin({.gets = "1,5000, 5,50, 6,50", .cleared = "1011 1012"});
  ExpectWaysOn({
      {"mainline/helper_list", "MainStageSelectView", {"Rows/StageIcon"}},
      {"mainline/enter",
       "MainStageSelectView",
       {"Rows/StageIcon", "listItem - 0/BTN_FRAME", "PARTY/BTN_DECISION"}},
      {"pvp/shuffle", "AdventureExploreView", {"入れかえ", "OK"}},
      {"pvp/enter", "AdventureExploreView", {"STAGE1/BUTTON1", "ひとりで遊ぶ", "PARTY/BTN_DECISION"}},
      {"pvp/list_rank", "AdventureMapView", {"swipes to うでだめしの広場", "UI_D01/BTNR_RANKING"}},
      {"pvp/list_reward", "AdventureMapView", {"swipes to ぼうしまつり", "UI_D01/BTNR_REWARD"}},
      {"dungeon/start", "AdventureDiffView", {"B_EASY/BTN_EASY"}},
      {"dungeon/pass", "AdventureCorridorView", {"STAGE3/BUTTON3", "OK"}},
      {"dungeon/enter", "AdventureCorridorView", {"STAGE1/BUTTON1", "ひとりで遊ぶ", "PARTY/BTN_DECISION"}},
      {"dungeon/end", "AdventureCorridorView", {"BTNR_LEAVE", "OK"}},
      {"tutor/story_list", "", {"BTNR_ADVENTURE", "ストーリー", "gridItem - 0/"}},
      {"growth/enter",
       "GrowthPreparationState",
       {"confirmButton", "C22/BTN_MainStart", "C23/EventBonusCloseGo/BTN_MainStart", "C24/BTN_MainStart"}},
  });
}

TEST_F(QuestionsLongPlay, OfBattles) {
  Begin({.user = {{"level", "30"}, {"currentStamina", "900"}, {"diamond", "900"}, {"freeDiamond", "900"}}});
  ExpectWaysOn({
      {"pvp/complete", "", {"enters 4011", "wins"}},
      {"pvp/fail", "", {"enters 4011", "retreats"}},
      {"pvp/retry", "", {"enters 4011", "falls", "OK"}},
      {"pvp/revival", "", {"enters 2011", "falls", "はい"}},
      {"pvp/update_hell", "", {"enters 6011", "falls"}},
      {"mainline/complete", "", {"enters 1011", "wins"}},
      {"mainline/fail", "", {"enters 1011", "retreats"}},
      {"dungeon/retry", "AdventureCorridorView", {"enters 7011", "falls", "OK"}},
      {"dungeon/fail", "AdventureCorridorView", {"enters 7011", "retreats"}},
      {"dungeon/complete", "AdventureCorridorView", {"enters 7011", "wins"}},
  });
}

TEST_F(QuestionsLongPlay, OfGuilds) {
  Begin({});
  Guild::GuildLogic::GetInstance()->CreateGuild("あおぞら", "よろしく", Guild::JoinType::FreeToJoin,
                                                Guild::EmblemType::Icon, 7, "23", {}, {});
  EXPECT_TRUE(player->WaitsForCalm());
  ExpectWaysOn({
      {"guild/info", "", {"BTNR_ADVENTURE", "ギルド"}},
      {"guild/list_air", "", {"BTNR_ADVENTURE", "ギルド"}},
      {"guild/list", "GuildMainView", {"GuildIcon2"}},
      {"guild/search",
       "GuildMainView",
       {"GuildIcon2", "BTN_SELECT3", "SEARCHPANEL/TOP_BG", "types 101", "BTN_SEARCH"}},
      {"guild/list_applicant", "GuildMainView", {"BTN_DETAIL", "BTN_JUDGE"}},
      {"guild/change_setting", "GuildMainView", {"BTN_DETAIL", "BTN_SETTING", "BTN_OK"}},
      {"guild/send_air", "GuildMainView", {"BTN_CHARGELISE", "BTN_CHARGE"}},
      {"pvp/hell_rank", "AdventureMapView", {"swipes to ほのおの大あな", "BTNR_RANKING"}},
      {"guild/apply", "GuildMainView", {"GuildIcon2", "listItem - 1/BTN_JOIN", "OK"}},
      {"guild/quit", "GuildMainView", {"GuildIcon1", "BTN_DETAIL", "BTN_EXIT", "OK"}},
  });
}

}  // namespace
