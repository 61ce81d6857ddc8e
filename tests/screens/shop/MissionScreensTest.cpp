// The missions, the bingo and the offers for heroes, as a player meets them.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "data/missions/MissionController.h"
#include "data/missions/MissionInfo.h"
#include "data/missions/UserMission.h"
#include "data/player/PortfolioReplies.h"
#include "data/rewards/UserMail.h"
#include "engine/canvas/CanvasScroll.h"
#include "engine/input/TouchRouter.h"
#include "engine/scene/Scene.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVAState.h"
#include "frontend2/header/KOVAHeader.h"
#include "frontend2/missions/MissionIcon.h"
#include "frontend2/missions/MissionView.h"
#include "screens/inventory/grids/HeroInventoryViewUnit.h"
#include "screens/menu/home/SheepMissionBtn.h"
#include "screens/shop/ReceiveRewardView.h"
#include "screens/shop/Shopper.h"
#include "screens/shop/missions/MissionBingoView.h"
#include "screens/shop/missions/MissionMainView.h"
#include "screens/shop/missions/MissionNormalView.h"
#include "screens/shop/missions/MissionOfferView.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserCardLogic.h"
#include "server/logic/UserMailLogic.h"
#include "server/logic/UserMissionLogic.h"
#include "server/logic/UserProfileLogic.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/OnScreen.h"
#include "support/Pictures.h"
#include "support/RestlessPlayer.h"
#include "ui/UIEventTriggerExtra.h"
#include "ui/icon/CardIcon.h"
#include "ui/list/SimpleListPrefab.h"

namespace {

using engine::Ref;
using engine::Scene;
using engine::SceneObject;
using engine::Vector2;
using LocalPlayer::Profile;
using testing::ElementsAre;
using testing::IsEmpty;
using Texts = std::vector<std::string>;

constexpr int64_t Day = 86400;

// What completes every cell of the first board, as the server's command "deeds" takes it.
constexpr const char* WholeBoard =
    "2:10:20 3:1 3:2 3:3 3:4 3:5 3:6 3:7 3:8 3:9 3:10 4:0:5 5:30:20 7:0:12 8:0:4";
constexpr const char* FiveRareTutors = "20,1,1002 20,1,1006 20,1,1010 20,1,1014 20,1,1018";

// Empty when nothing of that kind is found, so the tests use it both to reach a screen and to ask
// whether it is open.
template <class View>
Ref<View> Shown() {
  return Scene::FindComponent<View>();
}

Ref<BaseView> TopView() {
  return CV::ViewController::GetInstance()->topView();
}

// Plays the mission screens as a logged-in player. Begin comes first, because deeds and presents
// are addressed by the player's uid. Does tells the server alone; the game learns of it with a
// later reply, such as the list for a screen that is opened or a login. ChangeProfile,
// ChooseFavourite and ReceivePresent act through the game itself without opening a menu, so
// whatever screen is open must notice them at once.
class MissionScreens : public testing::Test {
 protected:
  void Begin(Player::LoggedIn who) {
    // Set before the player exists, so a new one starts without mails and the mailbox holds just
    // what a test brings about.
    server.Set("newPlayer.mails", "0");
    player.emplace(server, who);
  }
  void BeginUnseen() { Begin({.phone = {.draws = false}}); }
  void Does(const std::string& deeds) { server.Set("deeds " + Profile().uid, deeds); }
  void Open(const std::string& screen) {
    player->Opens(screen);
    player->Waits(1);
  }
  // Each Tap ends with it, so the next step finds the screen at rest. Where a test must act while
  // something still moves, it calls the player's own Taps or Opens instead.
  void Calm() {
    EXPECT_TRUE(player->WaitsForCalm());
    player->Waits(0.8);
  }
  engine::Image Picture() {
    player->Waits(1);  // the last tap sparkles
    return player->Picture();
  }
  void Tap(const std::string& text) {
    player->Taps(text);
    Calm();
  }
  void Tap(const Ref<SceneObject>& object) {
    ASSERT_TRUE(object);
    // Takes a point at which the object really receives a touch. If there is none, the test fails
    // here with the object's path instead of tapping on something else.
    std::optional<Vector2> place = engine::TouchReceiver::PointOn(*object);
    ASSERT_TRUE(place) << object->Path();
    player->GetDrive().Tap(*place);
    Calm();
  }
  void ChangeProfile() {
    UserProfileLogic::GetInstance()->ChangeMessage("アワがすき", {});
    Calm();
  }
  void ChooseFavourite() {
    API::UserFavoriteChara(Profile().inventory.GetTutor(1005),
                           [](const API::GetPortfolioJson& reply) { LocalPlayer::Apply(reply.user); });
    Calm();
  }
  void ReceivePresent(const std::string& reward) {
    server.Set("mail " + Profile().uid, reward);
    UserMailLogic::GetInstance()->ClaimAllMailReward(Game::ContentType::Coin, {}, true);
    Calm();
  }
  void PressBack() {
    player->GetDrive().PressKey(engine::Key::Back);
    Calm();
  }
  // Moves evenly about the middle: −500 drags from x 570 to x 70 and brings up the tabs further
  // right.
  void DragTabs(float by) {
    player->GetDrive().Drag({320 - by / 2, 908}, {320 + by / 2, 908});
    player->Waits(2);
  }

  // The next received view's "title: reward", which is closed then; empty if none comes.
  std::string Receives() {
    // Waits up to 6 seconds for a reward view that lies on top and is ready. Hence an empty answer
    // also tells that nothing came in that time.
    if (!player->GetDrive().WaitFor([] { return TopView().As<ReceiveRewardView>() && TopView()->IsReady(); },
                                    6))
      return "";
    Ref<BaseView> view = TopView();
    // Title 1 comes with a single mission or cell, 2 with a line and 3 with an offer. An offer's
    // view has no reward object, so its answer is just "3: ".
    auto reward = view->viewOptions().Get<std::shared_ptr<Content>>("Reward");
    std::string told =
        std::to_string(view->viewOptions().Get<int32_t>("Title")) + ": " + (reward ? reward->text() : "");
    // Compares with the very view that was found, because the next reward may open as soon as this
    // one closes and must not be tapped away too. Twenty taps are the limit.
    for (int taps = 0; TopView() == view && taps < 20; ++taps) player->TapsAnywhere();
    return told;
  }
  Texts ReceivesAll() {
    Texts told;
    // Ends with the first empty answer, so each call also spends the full wait to make sure that
    // nothing more comes.
    for (std::string next; !(next = Receives()).empty();) told.push_back(next);
    return told;
  }

  static std::shared_ptr<MissionInfo> MissionOf(int32_t id) {
    auto ladder = UserMissionLogic::GetInstance()->GetAvailableMissionGroups().at(0);
    for (const auto& mission : ladder->missions())
      if (mission->id == id) return mission;
    return nullptr;
  }
  static Ref<MissionItem> HubRow(int32_t missionId) {
    for (const auto& row : Shown<SimpleListPrefab>()->GetShowItems())
      if (row.As<MissionItem>()->GetMissionInfo()->id == missionId) return row.As<MissionItem>();
    return {};
  }
  static std::vector<int32_t> HubRows() {
    std::vector<int32_t> ids;
    for (const auto& row : Shown<SimpleListPrefab>()->GetShowItems())
      ids.push_back(row.As<MissionItem>()->GetMissionInfo()->id);
    return ids;
  }
  static Ref<SceneObject> HubPart(const char* path) { return Shown<MissionMainView>()->Object()->Find(path); }
  static bool CanClaimAll() { return HubPart("BTN_AllReceive")->GetComponent<engine::Button>()->Enabled(); }
  static Ref<SceneObject> Cell(int index) {
    for (const auto& button : Shown<MissionBingoView>()->Object()->GetComponentsBelow<engine::Button>())
      if (button->Object()->Name() == "cell" + std::to_string(index)) return button->Object();
    return {};
  }
  static Ref<SceneObject> HeroCell(uint32_t heroId) {
    // The id numbers the hero in the inventory, not his kind: the tests look for 2 and 3, where
    // the kinds are 4003 and 4001. Cells without a hero or an icon are passed over.
    for (const auto& cell : Scene::FindComponents<HeroInventoryViewUnit>())
      if (cell->unitdata.card && cell->unitdata.card->id() == heroId && cell->cardIcon)
        return cell->cardIcon->buttonExtra()->Object();
    return {};
  }
  // Read anew for each use, because a claim sorts the rows again: what was row 1 may be the last
  // one afterwards.
  static std::vector<Ref<MissionIcon>> CanvasRows() {
    return Shown<MissionView>()->parentTransform->GetComponentsBelow<MissionIcon>();
  }
  static Texts CanvasTitles() {
    Texts titles;
    for (const auto& row : CanvasRows()) titles.push_back(row->descriptionText->Text());
    return titles;
  }

  TestServer server;
  std::optional<Shopper> player;
};

// ---- The canvas screen

TEST_F(MissionScreens, AWonBattleWakesTheSheepAndPaysForTenCards) {
  Begin({});
  EXPECT_EQ(Profile().newClaimableMissionCount(), 0);
  player->Enters(1011);
  ASSERT_TRUE(player->Wins());
  ASSERT_TRUE(player->ComesHome());
  EXPECT_GT(Profile().newClaimableMissionCount(), 0);
  Calm();
  if (Shown<MissionBingoView>()) PressBack();  // a long combo has filled one of its cells
  Tap(Shown<SheepMissionBtn>()->button()->Object());
  int32_t before = Profile().diamonds();
  ASSERT_EQ(CanvasTitles().at(1), "バトルに1回勝とう");

  // The claim reaches the server but its first reply is lost. The repeated claim must not pay
  // again: before + 5, not + 10.
  server.Set("fault", "drop mission/general/claim 1");
  Tap(CanvasRows()[1]->receiveButton->Object());
  player->Taps("もう一度");
  ASSERT_TRUE(player->Sees("ミッション達成！"));
  Tap("OK");
  EXPECT_EQ(Profile().diamonds(), before + 5);
  EXPECT_EQ(CanvasTitles().back(), "バトルに1回勝とう");
  EXPECT_FALSE(CanvasRows().back()->receiveButton->Enabled());
  PressBack();
  EXPECT_FALSE(Shown<MissionView>());
  EXPECT_TRUE(Adventurer::IsHome());

  player->GetDrive().Tap("FOOTER/MAIN/GACHA/BTNR_GACHA_");
  Calm();
  player->Taps("夢石 x 50");
  player->Taps("OK");
  EXPECT_GT(player->WatchesShow(), 0);
  player->Taps("OK");
  EXPECT_TRUE(player->Sees("夢石 x 80")) << "he is back among all the machines";
  EXPECT_EQ(Profile().diamonds(), before + 5 - 50);
  EXPECT_TRUE(player->AgreesWithServer());
  Open("MissionView");
  EXPECT_TRUE(MissionOf(108)->isUserCompleted()) << "ten cards were drawn";
}

TEST_F(MissionScreens, TheSampleKeepsToWhatTheScreensCanShow) {
  BeginUnseen();
  Open("MissionView");
  for (const auto& group : UserMissionLogic::GetInstance()->GetAvailableMissionGroups()) {
    // The first parameter seen for each type. try_emplace leaves an earlier entry alone, so a
    // second mission of the same type with another value fails the comparison.
    std::map<int32_t, std::string> parameters;
    for (const auto& mission : group->missions()) {
      std::string texts = mission->title + mission->description + mission->reward->text();
      if (mission->reward->amount() > 0) EXPECT_EQ(texts.find_first_of("_@"), std::string::npos) << texts;
      if (group->type != Game::MissionGroupType::Common) continue;
      EXPECT_EQ(parameters.try_emplace(mission->type, mission->valueString).first->second,
                mission->valueString);
      EXPECT_NE(mission->reward->rewardType(), Game::ContentType::Hero);
      EXPECT_NE(mission->reward->rewardType(), Game::ContentType::FriendPoint);
    }
  }
}

TEST_F(MissionScreens, TheCanvasScreenSortsClaimsAllAndTurnsPages) {
  Begin({});
  Does("2:5:5 5:10");
  Open("MissionView");
  EXPECT_THAT(CanvasTitles(),
              ElementsAre("ごほうびを4個受け取ろう", "バトルに1回勝とう", "5コンボを決めて勝とう",
                          "ガチャを1回引こう", "ステージを2個クリアしよう", "仲間を1回強化しよう",
                          "プロフィールを1回変えよう", "Rの住人を2人集めよう"));
  EXPECT_FALSE(Shown<MissionView>()->termObject->Active());
  EXPECT_PICTURE("missions/canvas", Picture());

  Tap("一括受け取り");
  Tap("OK");
  EXPECT_TRUE(player->Sees("夢石×25\nコイン×1500"));
  Tap("OK");
  EXPECT_FALSE(Shown<MissionView>()->allReceiveButton->Enabled());

  Tap("まいにち");
  EXPECT_TRUE(player->Sees("11月16日 03:59まで"));
  Tap(CanvasRows()[1]->receiveButton->Object());
  Tap("OK");
  EXPECT_PICTURE("missions/canvas_daily", Picture());
  Tap(CanvasRows()[1]->receiveButton->Object());
  EXPECT_TRUE(player->Sees("スタミナは満タンです。"));
  Tap("OK");

  // Far more deeds, so that claims wait in more tabs than fit on the screen. The markers tell on
  // which side: right before the first tap, left after the tabs have moved.
  Does(std::string(WholeBoard) + " 2:20:300 4:0:30 5:30:100 7:0:50 1:1:20");
  Open("MissionView");
  Ref<MissionView> view = Shown<MissionView>();
  EXPECT_TRUE(view->hiddenRight->Active()) << "something waits in tabs that can't be seen";
  EXPECT_FALSE(view->hiddenLeft->Active());
  Tap(view->hiddenRight);
  EXPECT_FALSE(view->hiddenRight->Active());
  EXPECT_TRUE(view->hiddenLeft->Active());
  Tap(view->hiddenLeft);
  Tap("記録");
  for (const char* text : {"一括受け取り", "OK", "OK"}) Tap(text);
  // A page holds 20 rows: 5 open missions and 21 claimed ones make 26, so the second page has 6.
  EXPECT_EQ(CanvasRows().size(), 20u);
  EXPECT_FALSE(view->pageLeftButton->Enabled());
  Tap(view->pageRightButton->Object());
  EXPECT_EQ(CanvasRows().size(), 6u) << "21 claimed ones, after the next of five kinds";
  EXPECT_FALSE(view->pageRightButton->Enabled());
  Tap("はじめて");
  EXPECT_FALSE(view->pageLeftButton->Enabled());
}

TEST_F(MissionScreens, TheTabOfABoardLeadsToItsCeremony) {
  BeginUnseen();
  Does("2:1:3");
  Open("MissionView");
  DragTabs(-500);
  player->Taps("ひるのビンゴ");
  EXPECT_THAT(ReceivesAll(), ElementsAre("1: " + Content(Game::ContentType::Coin, 500).text()));
  // The board takes the place of the list instead of lying on it, so a single back leads home.
  EXPECT_FALSE(Shown<MissionView>());
  PressBack();
  EXPECT_TRUE(Adventurer::IsHome());
}

TEST_F(MissionScreens, ChallengesLeadToWhereTheyAreDone) {
  BeginUnseen();
  const struct {
    size_t row;
    const char* sees;
  } ways[] = {{1, "冒険マップ"}, {4, "10回引く"}, {5, "一覧"}, {6, "プロフィール"}};
  for (const auto& [row, sees] : ways) {
    player->StartLoggedIn();
    Open("MissionView");
    // Rows beyond the third lie below the edge; 0 scrolls to the bottom and 1 to the top.
    Shown<MissionView>()->scroll->SetPosition({0, row > 3 ? 0.0f : 1.0f});
    player->Waits(0.1);
    Tap(CanvasRows().at(row)->challengeButton->Object());
    EXPECT_TRUE(player->Sees(sees, 3));
    if (row != 5) continue;
    PressBack();
    EXPECT_EQ(TopView()->Object()->Name(), "TeamMainView") << "the missions lie no longer behind it";
  }
  for (int32_t type : {0, 5, 34, 35, 58}) EXPECT_FALSE(MissionIcon::ChallengeTypeCheck(type)) << type;
}

TEST_F(MissionScreens, WhatIsDoneInAMenuAboveTheCanvasScreenCanBeClaimedThere) {
  BeginUnseen();
  Open("MissionView");
  EXPECT_NE(CanvasTitles().at(1), "プロフィールを1回変えよう");
  // The open list must sort itself again: the completed mission moves up to row 1 and its button
  // goes on.
  ChangeProfile();
  EXPECT_EQ(CanvasTitles().at(1), "プロフィールを1回変えよう");
  EXPECT_TRUE(CanvasRows()[1]->receiveButton->Enabled());
  EXPECT_TRUE(Shown<MissionView>()->allReceiveButton->Enabled());
  // The mission asks for two tutors of this rarity, so the first brings 1/2 and the second makes
  // it claimable.
  ReceivePresent("20,1,1002");
  EXPECT_TRUE(player->Sees("1/2"));
  ReceivePresent("20,1,1006");
  EXPECT_EQ(CanvasTitles().at(2), "Rの住人を2人集めよう");
  EXPECT_TRUE(CanvasRows()[2]->receiveButton->Enabled());
}

// ---- The hub

TEST_F(MissionScreens, TheHubClaimsOneOrAll) {
  Begin({});
  Does("2:5:2 5:10");
  Open("MissionMainView");
  EXPECT_THAT(HubRows(), ElementsAre(11, 101, 106, 107, 104)) << "the step, what can be claimed, the rest";
  EXPECT_FALSE(HubPart("MAIN/LEFT")->Active());
  EXPECT_TRUE(HubPart("MAIN/RIGHT")->Active());
  EXPECT_PICTURE("missions/hub", Picture());

  Tap(HubRow(11)->Object()->Find("BTN_FRAME"));
  EXPECT_TRUE(TopView().As<MissionNormalView>()) << "an open step leads nowhere";
  Tap(HubRow(101)->Object()->Find("BTN_FRAME"));
  EXPECT_EQ(Receives(), "1: " + Content(Game::ContentType::Diamond, 5).text());
  // 102 steps in for the claimed 101, behind those that can be claimed, so the list keeps five
  // rows.
  EXPECT_THAT(HubRows(), ElementsAre(11, 106, 107, 102, 104));

  Tap("まいにち");
  Tap("一括受け取り");
  Tap("OK");
  EXPECT_TRUE(player->Sees(Content(Game::ContentType::Diamond, 1).text()));
  PressBack();  // as good as its button
  // 50 to begin with, 5 for mission 101 and 2 for what the daily tab paid.
  EXPECT_EQ(Profile().diamonds(), 50 + 5 + 2);
  EXPECT_FALSE(CanClaimAll());
  player->GetDrive().Drag({320, 300}, {320, 800});
  player->Waits(2);
  EXPECT_PICTURE("missions/hub_claimed", Picture());

  Tap(HubPart("MAIN/RIGHT"));
  EXPECT_TRUE(HubPart("MAIN/LEFT")->Active());
  Tap(HubPart("MAIN/RIGHT"));
  EXPECT_FALSE(HubPart("MAIN/RIGHT")->Active());
  PressBack();
  EXPECT_TRUE(Adventurer::IsHome());
}

TEST_F(MissionScreens, WhatIsDoneInAMenuAboveTheHubCanBeClaimedThere) {
  BeginUnseen();
  Open("MissionMainView");
  EXPECT_NE(HubRows().at(1), 111);
  // Turns the hub without a tap on its tabs, so the test doesn't depend on which of them are in
  // view.
  auto turnTo = [&](Game::MissionGroupType type) {
    Shown<MissionMainView>()->ChangeView(1, type);
    Calm();
  };
  turnTo(Game::MissionGroupType::BingoEvent);
  // One deed counts in two groups: it brings the board's cell to 1/4 and completes mission 111 in
  // the tab that isn't shown, which is why that tab's badge says 1.
  ChooseFavourite();
  EXPECT_EQ(MissionController::GetInstance()
                ->GetMissionInfoGroupById(Game::MissionGroupType::BingoEvent, 1)
                ->missions()[5]
                ->userProgress(),
            "1/4");
  EXPECT_EQ(HubPart("SCROLL VIEW")
                ->GetComponentBelow<MissionTypeItem>()
                ->Object()
                ->Find("BADGE/TXT")
                ->GetComponent<engine::Label>()
                ->Text(),
            "1");
  turnTo(Game::MissionGroupType::Common);
  EXPECT_EQ(HubRows().at(1), 111);
  EXPECT_TRUE(CanClaimAll());
  ReceivePresent("20,1,1002 20,1,1006");
  EXPECT_EQ(HubRows().at(2), 112);

  Shown<MissionMainView>()->ChangeView(2, Game::MissionGroupType::BingoEvent);
  Calm();
  ChangeProfile();
  EXPECT_FALSE(Shown<MissionBingoView>()->Object()->Find("MAIN")->Active()) << "the board is locked";
}

TEST_F(MissionScreens, TheHubLeadsToWhereAMissionIsDone) {
  BeginUnseen();
  const struct {
    int32_t type;
    const char* view;
  } ways[] = {{5, "LoginDailyBonusView"}, {26, "SettingMenuView"}, {23, "GachaView"},
              {2, "WorldMainView"},       {12, "GuildMainView"},   {34, "MissionNormalView"},
              {32, "TutorInventoryView"}};
  for (const auto& [type, view] : ways) {
    player->StartLoggedIn();
    // A list with a single mission, id 1. Its type is overwritten in the game below, so each way
    // can be tried without a mission of that kind on the server. The reply serves one request, so
    // it is set again in each turn.
    server.Set("writtenReply",
               R"({"data":{"missionGroups":["1|a|0|0|0|0|0|0"],"missions":["1|1|||1|1|1||2|"]}})");
    server.Set("fault", "written mission/list 1");
    Open("MissionMainView");
    HubRow(1)->GetMissionInfo()->type = type;
    Tap(HubRow(1)->Object()->Find("BTN_FRAME"));
    EXPECT_TRUE(CV::ViewController::GetInstance()->GetView(view)) << type;
    if (type != 26) continue;
    Tap("プロフィール");
    EXPECT_TRUE(player->Sees("自己紹介")) << "which the mission asks to change";
    Tap(OnScreen::Find("BTN_MESSAGE"));
    EXPECT_TRUE(player->Sees("自己紹介変更"));
    EXPECT_FALSE(player->Sees("TEXT", 1));
  }
}

TEST_F(MissionScreens, FewGroupsStandInTheMiddleAndManyScrollAgain) {
  BeginUnseen();
  server.Set("writtenReply", R"({"data":{"missionGroups":["1|ひとつ|0|0|0|0|0|0","2|ふたつ|0|0|0|0|0|0"]}})");
  server.Set("fault", "written mission/list 1");
  Open("MissionMainView");
  auto tabs = Shown<MissionMainView>()->Object()->GetComponentsBelow<MissionTypeItem>();
  ASSERT_EQ(tabs.size(), 2u);
  auto xOf = [&](size_t tab) { return engine::TouchReceiver::PointOn(*tabs[tab]->Object())->x; };
  DragTabs(-100);
  // Two tabs that stand evenly about the middle have x values that add up to the width: 320 − d
  // and 320 + d give 640. The drag before must not move them.
  EXPECT_NEAR(xOf(0) + xOf(1), 640, 4);
  EXPECT_FALSE(HubPart("MAIN/RIGHT")->Active());

  PressBack();
  // An answer without groups, for one request. The opening after that gets the real list again and
  // must scroll, although the tabs stood still before.
  server.Set("fault", "respond:0 mission/list 1");
  Open("MissionMainView");
  EXPECT_TRUE(player->Sees("いまはミッションがありません"));

  PressBack();
  Open("MissionMainView");
  DragTabs(-300);
  EXPECT_TRUE(HubPart("MAIN/LEFT")->Active());
}

TEST_F(MissionScreens, YesterdaysMissionHasEndedAndTheFinishedLadderHides) {
  Begin({.gets = FiveRareTutors, .phone = {.draws = false}});
  server.Set("bingo.counts", "0");
  Does(WholeBoard);
  Open("MissionMainView");
  for (const char* text : {"一括受け取り", "OK", "OK", "まいにち"}) Tap(text);
  EXPECT_TRUE(player->AgreesWithServer()) << "the game adds the tutors and the items itself";
  // The hub stays open over the end of the day, so it still offers a mission that the server no
  // longer accepts, and the tap brings up 402.
  player->Sleeps(Day);
  Tap(HubRow(201)->Object()->Find("BTN_FRAME"));
  EXPECT_TRUE(player->Sees("402"));

  player->StartLoggedIn();
  Open("MissionMainView");
  // The ladder is finished and all claimed, so the daily group has moved to the front; its mission
  // counts from 0 again.
  EXPECT_EQ(UserMissionLogic::GetInstance()->GetAvailableMissionGroups().at(0)->title, "まいにち");
  EXPECT_EQ(HubRow(201)->GetMissionInfo()->userProgress(), "0/2");
}

// ---- Bingo

TEST(BingoBoard, HasItsLinesAndItsSpiral) {
  EXPECT_THAT(MissionBingoView::Line(1), ElementsAre(5, 6, 7, 8, 9));
  EXPECT_THAT(MissionBingoView::Line(9), ElementsAre(4, 9, 14, 19, 24));
  EXPECT_THAT(MissionBingoView::Line(10), ElementsAre(0, 6, 12, 18, 24));
  EXPECT_THAT(MissionBingoView::Line(11), ElementsAre(4, 8, 12, 16, 20));
  // From the first cell round the edge and inwards, to the middle one, 12.
  EXPECT_THAT(MissionBingoView::Spiral(), ElementsAre(0, 1, 2, 3, 4, 9, 14, 19, 24, 23, 22, 21, 20, 15, 10, 5,
                                                      6, 7, 8, 13, 18, 17, 16, 11, 12));
}

TEST_F(MissionScreens, TheFirstBoardIsPlayedToItsEndAndMailsWhatItAnnounces) {
  Begin({});
  Does("2:10:9 7:0:8 5:10:15 4:0:2");
  Open("MissionBingoView");
  EXPECT_FALSE(CanClaimAll());
  Texts told = ReceivesAll();
  EXPECT_EQ(told.size(), 10u + 1) << "ten cells, and the last column";
  Tap(Cell(7));
  EXPECT_TRUE(player->Sees("9/15"));
  EXPECT_PICTURE("missions/bingo_cell", Picture());
  Tap(Cell(7));
  Tap(Cell(12));
  Tap("報酬");
  EXPECT_TRUE(player->Sees("リコ"));
  Tap("OK");
  EXPECT_PICTURE("missions/bingo", Picture());
  DragTabs(-300);
  Tap("よるのビンゴ");
  EXPECT_FALSE(engine::TouchReceiver::PointOn(*Cell(0)));
  EXPECT_PICTURE("missions/bingo_locked", Picture());

  // The next login leads from home to the board by itself.
  Does(WholeBoard);
  server.Set("give " + Profile().uid, FiveRareTutors);
  player->StartLoggedIn();
  // Eleven have been told already, so 24 + 12 − 11 = 25 more are taken here and the last reward is
  // left. That leaves time for the picture of the spiral, which runs before it.
  for (int rest = 24 + 12 - static_cast<int>(told.size()); rest > 0; --rest) told.push_back(Receives());
  player->Waits(1.8);
  EXPECT_PICTURE("missions/bingo_spiral", player->Picture());
  told.push_back(Receives());
  EXPECT_EQ(told.back(), "2: " + Content(Game::ContentType::Hero, 1, "4003").text());
  EXPECT_THAT(ReceivesAll(), IsEmpty());
  Tap(Cell(0));
  EXPECT_TRUE(player->Sees("ヒーローを1人育てよう"));
  EXPECT_PICTURE("missions/bingo_second", Picture());

  UserMailLogic::GetInstance()->RequestMailList({});
  Calm();
  Texts mailed;
  for (const auto& mail : *Profile().mails()) mailed.push_back(mail->reward->text());
  // Cuts off the title, "1: " or "2: ", which the mails don't have. Their order may differ, but
  // nothing may be missing, extra or doubled.
  for (std::string& text : told) text = text.substr(3);
  EXPECT_THAT(mailed, testing::UnorderedElementsAreArray(told));

  // Each visit home does so too, once.
  Does("1:1 2:1:10 5:10:10 3:1 3:2 3:3 3:4 3:5 7:0:5");
  player->Taps("ホーム");
  EXPECT_EQ(ReceivesAll().size(), 5u + 1) << "the first row, although that of the first board has lit up";
  Tap("ホーム");
  player->Waits(2);
  EXPECT_TRUE(Adventurer::IsHome());
}

TEST_F(MissionScreens, ACellThatAListHasToldOfNoLongerLeadsAwayFromHome) {
  BeginUnseen();
  Does("2:1:3");
  Open("MissionView");
  // The list has shown the completed cell, so coming home no longer opens the board; the ceremony
  // itself is still owed and is given once on the board.
  PressBack();
  player->Waits(2);
  EXPECT_TRUE(Adventurer::IsHome());

  // Each visit home logs in again, and the cell still waits for its ceremony.
  Tap("ホーム");
  player->Waits(2);
  EXPECT_TRUE(Adventurer::IsHome());
  Open("MissionBingoView");
  EXPECT_EQ(ReceivesAll().size(), 1u);
  Tap("ホーム");
  Open("MissionBingoView");
  EXPECT_THAT(ReceivesAll(), IsEmpty());
}

TEST_F(MissionScreens, ACeremonyWaitsBehindTheFriendsPageAndComesAgainAfterAVisitHome) {
  BeginUnseen();
  Does("2:10:9 7:0:8 5:10:15 4:0:2");
  Open("MissionBingoView");
  // Lays the friends page over the board and gives it 5 seconds in which a reward could open. The
  // caller closes it again, by back or by going home.
  const auto looksAtFriends = [&] {
    player->Waits(0.8);
    KOVAHeader::instance()->OnClickMenu();
    player->Taps("フレンド");
    player->Waits(5);
    EXPECT_TRUE(TopView().As<KOVAView>()) << "no reward opens behind it";
  };
  looksAtFriends();
  PressBack();
  EXPECT_EQ(Receives().substr(0, 2), "1:");
  looksAtFriends();
  Tap("ホーム");
  player->Waits(2);
  EXPECT_TRUE(Adventurer::IsHome());
  Open("MissionBingoView");
  // Starts at 1 because one of the ten cells was told before the visit home; the line they fill
  // comes after the last of them.
  for (int cell = 1; cell < 10; ++cell) EXPECT_EQ(Receives().substr(0, 2), "1:");
  looksAtFriends();
  PressBack();
  EXPECT_EQ(Receives().substr(0, 2), "2:");
  EXPECT_EQ(Receives(), "");
}

TEST_F(MissionScreens, ACellThatIsCompletedInAMenuAboveTheBoardOpensAtOnce) {
  BeginUnseen();
  Does("8:0:2");
  Open("MissionBingoView");
  Tap(Cell(5));
  EXPECT_TRUE(player->Sees("2/4"));
  // 2 of 4 at first; the profile makes it 3 while the cell's details are open, and the favourite
  // makes it 4, which starts the ceremony.
  ChangeProfile();
  EXPECT_TRUE(player->Sees("3/4"));
  ChooseFavourite();
  EXPECT_NE(Receives(), "");
  EXPECT_TRUE(Cell(5)->Parent()->Find("BASIC_IMG_OPEN")->Active());

  ReceivePresent("20,1,1002");
  EXPECT_EQ(Receives(), "") << "the next deed's reply still calls it new";
  Tap("ホーム");
  EXPECT_EQ(Receives(), "") << "so does the next login's";
  EXPECT_EQ(TopView()->Object()->Name(), "MyPageMainView");
  player->KillGame();
  player->StartLoggedIn();
  EXPECT_EQ(Receives(), "") << "the server hasn't been asked for the list since";
  EXPECT_TRUE(Adventurer::IsHome());
  Open("MissionBingoView");
  EXPECT_EQ(Receives(), "");
}

TEST_F(MissionScreens, ACeremonyThatIsCutShortComesAtTheNextVisit) {
  BeginUnseen();
  // Leaves at once and then in the middle of the ceremony. Opens is used for that, because Open
  // would wait another second.
  for (double seconds : {0.0, 0.6}) {
    // Deeds add up, so the same ones complete something new in the second turn.
    Does("2:1:3 7:0:3");
    player->Opens("MissionBingoView");
    player->Waits(seconds);
    PressBack();
    EXPECT_EQ(Receives(), "");
    ASSERT_TRUE(Adventurer::IsHome()) << "which doesn't lead to the board by itself";
    Open("MissionBingoView");
    EXPECT_THAT(ReceivesAll(), testing::Not(IsEmpty()));
    PressBack();
    Open("MissionBingoView");
    EXPECT_EQ(Receives(), "");
    EXPECT_FALSE(Cell(0)->Parent()->Find("BASIC_IMG_CLOSE")->Active());
    Tap(Cell(1));
    EXPECT_TRUE(player->Sees("ステージを3個クリアしよう", 1));
    PressBack();
  }

  Does("4:0:5 5:30:20");
  player->Opens("MissionBingoView");
  player->Waits(0.6);
  // Takes away the progress under the running ceremony. Closing the board must not count on
  // finding its group there.
  Profile().missionProgress = std::make_shared<UserMissionProgress>();  // a new login knows no board
  PressBack();
  EXPECT_TRUE(Adventurer::IsHome());
}

TEST_F(MissionScreens, ALineThatIsCutShortComesAtTheNextVisitWithoutItsCell) {
  for (const bool leavesFromLastCell : {false, true}) {
    BeginUnseen();
    Does("2:10:9 7:0:8 5:10:15 4:0:2");
    Open("MissionBingoView");
    // The flag counts as a number: false takes all ten cells and leaves while the line lights up;
    // true starts at 1, takes nine and leaves while the tenth reward is open. Either way the next
    // visit owes the line alone, since the tenth cell has been told.
    for (int cell = leavesFromLastCell; cell < 10; ++cell) EXPECT_EQ(Receives().substr(0, 2), "1:");
    player->Waits(leavesFromLastCell ? 4 : 0.3);
    leavesFromLastCell ? Open("HeroInventoryView") : PressBack();
    Open("MissionBingoView");
    EXPECT_EQ(Receives().substr(0, 2), "2:");
    EXPECT_EQ(Receives(), "");
    PressBack();
    Open("MissionBingoView");
    EXPECT_EQ(Receives(), "");
  }
}

TEST_F(MissionScreens, WhatABoardHasToldOutlastsItsScreen) {
  BeginUnseen();
  Does("2:10:9 7:0:8 5:10:15 4:0:2");
  Open("MissionBingoView");
  for (int cell = 0; cell < 10; ++cell) EXPECT_EQ(Receives().substr(0, 2), "1:");
  player->Waits(0.3);
  PressBack();
  // Throws away the cached screen, so what has been told must be kept outside of it.
  CV::ViewController::GetInstance()->ClearCache(CV::ViewController::ClearLevel::All);  // as a battle does
  Open("MissionBingoView");
  EXPECT_EQ(Receives().substr(0, 2), "2:") << "the line that was lighting up, without its cell";
  EXPECT_EQ(Receives(), "");
}

TEST_F(MissionScreens, CellsThatWaitForTheirCeremonyOutlastTheGame) {
  BeginUnseen();
  Does("2:10:9 7:0:8 5:10:15 4:0:2");
  Open("MissionBingoView");
  for (int cell = 0; cell < 3; ++cell) EXPECT_EQ(Receives().substr(0, 2), "1:");
  // Three cells were told and each turn tells one more, once after a kill and once after an
  // orderly exit, so the loop below goes on at 5.
  for (const bool isKilled : {true, false}) {
    isKilled ? player->KillGame() : player->ExitGame();
    player->StartLoggedIn();
    player->Waits(2);
    EXPECT_TRUE(Adventurer::IsHome()) << "they wait for the next visit";
    Open("MissionBingoView");
    EXPECT_EQ(Receives().substr(0, 2), "1:");
  }
  for (int cell = 5; cell < 10; ++cell) EXPECT_EQ(Receives().substr(0, 2), "1:");
  EXPECT_EQ(Receives().substr(0, 2), "2:");
  EXPECT_EQ(Receives(), "");
  player->StartLoggedIn();
  Open("MissionBingoView");
  EXPECT_EQ(Receives(), "");
}

TEST_F(MissionScreens, ABoardOfAnotherSizeStaysEmptyAlsoWithANewCell) {
  BeginUnseen();
  ExpectError("A bingo board must have 5 × 5 cells");
  server.Set("writtenReply", R"({"data":{"bingoGroups":["9|0|ちいさい|3|2,2,|2,3,|0|0|0|01"],)"
                             R"("bingoMissions":["901|1|9|||1|1|500||0|2|0"]},"missions":["901|2|1|1|0"]})");
  server.Set("fault", "written mission/list 1");
  Open("MissionMainView");
  // A board of the wrong size gets no cells at all, and the one that is reported as completed
  // opens no reward.
  EXPECT_FALSE(Cell(0));
  EXPECT_EQ(Receives(), "");
  PressBack();
  EXPECT_TRUE(Adventurer::IsHome());
}

// ---- Offers

TEST_F(MissionScreens, AnOfferTakesOnlyAFittingHeroAndCoolsDown) {
  Begin({.gets = "30,1,4003 30,1,4001"});
  Open("MissionOfferView");
  EXPECT_PICTURE("missions/offers", Picture());
  auto offer = [&](size_t row) {
    Tap(Shown<SimpleListPrefab>()->GetShowItems().at(row)->Object()->Find("BTN_FRAME"));
  };
  auto lock = [](uint32_t heroId, bool isLocked) {
    UserCardLogic::GetInstance()->SetFavouriteHero(Profile().inventory.GetHero(heroId).get(), isLocked);
  };
  // The lock is set after the hero was picked and before OK, so the check has to happen at the
  // claim and not just in the list of heroes.
  auto pick = [&](uint32_t heroId, bool locksIt = false) {
    Tap("えらぶ");
    Tap(HeroCell(heroId));
    Tap(Common::Locale::Get("UI_H06_2"));
    lock(heroId, locksIt);
    Tap("OK");
    Calm();
  };
  offer(1);
  EXPECT_PICTURE("missions/offer", Picture());
  Tap("えらぶ");
  PressBack();
  Calm();

  offer(0);
  // Hero 3 has the wrong element, hero 2 fits. A refused or locked hero stays with the player, and
  // the offer can be opened again.
  pick(3);
  EXPECT_TRUE(player->Sees("合っていません。\n\n水属性のヒーロー"));
  Tap("OK");
  offer(0);
  pick(2, true);
  EXPECT_TRUE(player->Sees("ロック中"));
  Tap("OK");
  lock(2, false);
  offer(0);
  pick(2);
  EXPECT_EQ(Receives(), "3: ");
  // Two of three heroes are left, and the 3 diamonds come on top of 50.
  EXPECT_EQ(Profile().inventory.heroCount(), 2);
  EXPECT_EQ(Profile().diamonds(), 53);
  player->Sleeps(Day / 4);
  player->Waits(1.1);
  EXPECT_PICTURE("missions/offer_cooling", Picture());
  offer(0);
  Tap("えらぶ");
  EXPECT_TRUE(player->Sees("ヒーローの条件")) << "the button is off";
  Tap("キャンセル");
  player->Sleeps(Day);
  EXPECT_TRUE(player->SeesNoLonger("受付お休み中", 1.1));
}

TEST_F(MissionScreens, AnOffersItemsArriveOnceAlsoAfterALostReply) {
  Begin({.gets = "30,1,4003", .phone = {.draws = false}});
  Open("MissionOfferView");
  Tap(Shown<SimpleListPrefab>()->GetShowItems().at(1)->Object()->Find("BTN_FRAME"));
  Tap("えらぶ");
  Tap(HeroCell(2));
  Tap(Common::Locale::Get("UI_H06_2"));
  // Lost after the server has taken the hero and paid. The repeated claim must give the same
  // reward once: 50 + 5 = 55.
  server.Set("fault", "drop mission/offer/claim 1");
  player->Taps("OK");
  player->Taps("もう一度");
  EXPECT_EQ(Receives(), "3: ");
  EXPECT_TRUE(player->SeesNoLonger("はじめてのおつかい", 1)) << "it is offered once";
  EXPECT_EQ(Profile().diamonds(), 55);
  EXPECT_TRUE(player->AgreesWithServer());
}

// ---- For a long time

using MissionScreensLongPlay = MissionScreens;

TEST_F(MissionScreensLongPlay, VisitsLeaveNothingBehind) {
  BeginUnseen();
  auto visit = [&] {
    Open("MissionView");
    Tap("記録");
    DragTabs(-500);
    Tap("ひるのビンゴ");
    DragTabs(-500);
    Tap("町の依頼");
    Tap(Shown<SimpleListPrefab>()->GetShowItems().at(0)->Object()->Find("BTN_FRAME"));
    // Cancelled, so no hero is given away and the next visit finds the same offers.
    Tap("キャンセル");
    Tap("おまつり");
    PressBack();
  };
  // One visit before the count, since what is loaded once and kept is no leftover.
  visit();
  Leftovers leftovers;
  for (int i = 0; i < PlaySize(2, 50); ++i) visit();
  EXPECT_TRUE(leftovers.AreNone());
}

TEST_F(MissionScreensLongPlay, ARestlessPlayerNeverGetsStuck) {
  Begin({.gets = "30,3,4003", .phone = {.draws = false}});
  int visits = 0;
  auto enter = [&] {
    // The last number grows with each visit, so new deeds keep arriving. The screens take turns:
    // when visits is 5, the second one opens, since 5 % 4 = 1.
    Does("2:6:2 5:20:3 7:0 3:" + std::to_string(visits));
    const char* screens[] = {"MissionBingoView", "MissionView", "MissionOfferView", "MissionMainView"};
    player->Opens(screens[visits++ % 4]);
  };
  RestlessPlayer restless(player->GetDrive(), {.seed = 1, .enter = enter, .stepsOfVisit = 30});
  EXPECT_TRUE(restless.Plays(PlaySize(120, 2000)));
}

}  // namespace
