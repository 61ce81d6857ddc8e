// The record of an entry, the result of a report, and the screens that show it.

#include <gmock/gmock.h>

#include "app/view/ViewController.h"
#include "battle/entry/GameEnterLogic.h"
#include "battle/entry/GameResultLogic.h"
#include "battle/entry/victory/BattleVictoryView.h"
#include "battle/presentation/Stage.h"
#include "data/player/HelperCardItem.h"
#include "data/stages/BattleReplies.h"
#include "data/stages/StageController.h"
#include "foundation/text/Locale.h"
#include "screens/shop/ReceiveRewardView.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserTeamLogic.h"
#include "support/Adventurer.h"
#include "support/LongPlay.h"
#include "support/OnScreen.h"
#include "support/RestlessPlayer.h"
#include "support/TopDialog.h"
#include "ui/dialog/DialogOrder.h"
#include "ui/icon/RewardIcon.h"

using engine::Image;
using Game::ContentType;
using LocalPlayer::Profile;
using Server::Json::BattleCompleteJson;
using testing::ElementsAre;
using Type = BattleVictoryView::type;
using Title = ReceiveRewardView::Title;

namespace {

// The lending player's record, split at the bars. The colour tag belongs to the name and is part
// of the text the friendship offer is searched for.
constexpr const char* Lender = "77|[FF0000]たま|12|1003|900|210|130|25|50|1|30|1003|103|305|1|false|10|1";

engine::Ref<CV::ViewController> Views() {
  return CV::ViewController::GetInstance();
}

// A test makes a result with Result, opens a screen on it with Open, and goes through its steps
// with TapOk. Look collects pictures in frames, which Strip joins into one to compare, and
// closings counts how often a screen has called back.
class Victory : public testing::Test {
 protected:
  // As in a battle, there is no frame.
  Victory() {
    Views()->SwitchView("EmptyView");
    Views()->SetHeaderVisible(false);
    Views()->SetFooterVisible(false);
    // An EXPECT, as ASSERT can't be used in a constructor.
    EXPECT_TRUE(hero.WaitsForCalm());
  }

  // With so many different rewards in its boxes.
  static BattleCompleteJson Reply(size_t rewards) {
    // Eleven in all, so no test may ask for more. Fields are type, id, amount. No two share both
    // type and id, so none of them can be joined with another.
    const Server::Json::BattleReward all[] = {{"1", "", "300"},    {"20", "1005", "1"}, {"70", "1", "2"},
                                              {"2", "", "5"},      {"5", "", "3"},      {"50", "1", "1"},
                                              {"60", "1", "1"},    {"70", "2", "1"},    {"70", "3", "4"},
                                              {"20", "1021", "1"}, {"70", "4", "1"}};
    BattleCompleteJson reply;
    // The first box is empty. The second has icon 3 for more than five rewards, 2 for two to five,
    // and 1 for one or none.
    reply.data.rewardBoxes = {Profile().uid,
                              "1200",
                              "25",
                              "40",
                              {{"", {}},
                               {rewards > 5   ? "3"
                                : rewards > 1 ? "2"
                                              : "1",
                                {all, all + rewards}}}};
    reply.data.userExp = {"3,10,35,1060"};
    return reply;
  }
  static BattleCompleteJson WithEverything(BattleCompleteJson reply) {
    // Each entry is a level, the experience before and after within it, and what the level needs.
    // Here level 3 is filled from 50 to 60 of 60, and level 4 from 0 to 15 of 80.
    reply.data.userExp = {"3,50,60,60", "4,0,15,80"};
    // Here the amount comes before the id, the reverse of the boxes: "20|1|1005" is one of card
    // 1005. The zone's reward below is split by commas instead.
    reply.data.firstCompleteReward = {"2|1|"};
    reply.data.zoneCompleteReward = "2,5,";
    return reply;
  }
  // The data belongs to the singleton, and the screens read it from there. After another call the
  // singleton holds the newer reply's result, so take the reference again.
  static GameResultData& Result(const BattleCompleteJson& reply) {
    GameResultLogic::GetInstance()->CreateGameResultData(
        StageController::GetInstance()->GetZone(401)->GetFloor(4011), reply);
    return *GameResultLogic::GetInstance()->resultData;
  }

  // Remembers the name because TapOk builds the button's path from it.
  void Open(engine::Value type = Type::score, const char* name = "BattleVictoryView") {
    screen = name;
    Views()->PushView(name, {{"type", std::move(type)}, {"callback", Closed()}});
  }
  engine::Action<> Closed() {
    return [this] { ++closings; };
  }
  // The time counts from the previous wait and not from the opening of the screen.
  void Look(double after) {
    hero.Waits(after);
    frames.push_back(hero.Picture());
  }
  void TapOk() { hero.GetDrive().Tap(screen + "/Btns/BTN_Ok"); }
  static std::vector<engine::Ref<RewardIcon>> ShownIcons() {
    return engine::Scene::FindComponents<RewardIcon>();
  }

  TestServer server;
  // Declared after the server it is given, so it is also destroyed before it.
  Adventurer hero{server, {}};
  std::string screen;
  std::vector<Image> frames;
  int closings = 0;
};

// ---- Records

TEST_F(Victory, AnEntryReadsTheTeamsPowerAndTheBoxes) {
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  const GameEnterData& data = *entry->GetCurrentGameEnterData();
  entry->SetTeamPower("");
  EXPECT_THAT(data.teamParameta(), ElementsAre(9999, 1, 1, 0, 100));
  // An empty field and a missing one have their own defaults: the empty second becomes 999, while
  // the missing last two become 0 and 100. The empty text above gives yet another set.
  entry->SetTeamPower("5000,,30");
  EXPECT_THAT(data.teamParameta(), ElementsAre(5000, 999, 30, 0, 100));
  entry->SetRewardBoxes({{"", {}}, {"3", {}}, {"", {}}});
  EXPECT_EQ(data.GetRewardBoxDisplayNum(1), 1);
  EXPECT_EQ(data.GetRewardBoxDisplayIcon(0), -1);
  // Display index 2 shows icon 3, which belongs to the box at index 1; the last box has none.
  // Index 5 lies beyond the three boxes and gives -1.
  EXPECT_EQ(data.GetRewardBoxDisplayIcon(2), 3);
  EXPECT_EQ(data.GetRewardBoxIcon(5), -1);
}

TEST_F(Victory, AResultIsReadFromTheReport) {
  BattleCompleteJson reply = WithEverything(Reply(2));
  // All numbers differ, so one read from the wrong place is noticed. Skill use is the part before
  // the # in the second field, the time left is the second half of the fifth, and the total is the
  // last.
  reply.data.totalScore = "1,2|3#4|5,6|7,8|9,10|11,12|13|14|15|1.5|1.25|18";
  const GameResultData& result = Result(reply);
  EXPECT_EQ(result.scoreOfSkillUse, 3);
  EXPECT_EQ(result.timeLeft, 10);
  EXPECT_EQ(result.factorOfTeamBonus, 1.25f);
  EXPECT_EQ(result.totalScore, 18);
  EXPECT_TRUE(result.IsLevelUp);
  EXPECT_EQ(result.AfterLevel, 4);
  // What each level still needed at its start: 60 - 50 = 10 for the old level, 80 - 0 = 80 for the
  // new one.
  EXPECT_THAT(result.ExpToNextLevel, ElementsAre(10, 80));
  EXPECT_EQ(result.GetPlayerReward(result.localPlayerIndex()).at(1)->id(), 1005);

  reply = Reply(0);
  // Far too few fields: the total stays 0 and doesn't become 7. Without rewards there are no
  // players either.
  reply.data.totalScore = "7";
  EXPECT_EQ(Result(reply).numberOfPlayers(), 0);
  EXPECT_EQ(Result(reply).totalScore, 0);
}

TEST_F(Victory, TheTutorialsBattleHasTheSupportCardAndIsNotStored) {
  // Applied before entering, as the tutorial's battle takes its support card, 1003, from this
  // record.
  UserTeamLogic::GetInstance()->ApplyHelperCard(std::make_shared<HelperCardItem>(Lender));
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  entry->EnterTutorial();
  ASSERT_TRUE(hero.WaitsForTurn());
  EXPECT_EQ(entry->battleType(), Game::BattleType::Tutorial);
  EXPECT_EQ(entry->GetCurrentFloorInfo()->stamina(), 0);
  EXPECT_EQ(entry->GetHelperTutor()->monsterId(), 1003);
  EXPECT_FALSE(entry->CanRestore());
}

// ---- The battle's screen

TEST_F(Victory, ARealWinShowsEveryStepAndThenOffersAFriendship) {
  UserTeamLogic::GetInstance()->ApplyHelperCard(std::make_shared<HelperCardItem>(Lender));
  hero.Enters(1011);
  ASSERT_TRUE(hero.Wins());
  // The battle opens this screen itself and not through Open, so the name TapOk needs is set by
  // hand.
  screen = "BattleVictoryView";
  hero.Waits(6);
  TapOk();
  hero.Waits(1.5);
  EXPECT_PICTURE("victory/over_the_battle", hero.Picture());
  TapOk();
  hero.Waits(1);
  TapOk();
  ASSERT_TRUE(hero.Sees(Content(ContentType::Diamond, 1).text()));
  hero.Waits(1);
  TapOk();
  ASSERT_TRUE(hero.Sees("[FF0000]たま"));
  hero.Waits(1);
  EXPECT_PICTURE("victory/friend", hero.Picture());
  // Set before the request is sent by the button. The server then answers with code 170, whose
  // message must appear and must not keep the player from getting home.
  server.Set("fault", "respond:0,170 friend/request 1");
  TopDialog::Press(hero.GetDrive(), "LABEL_OK");
  ASSERT_TRUE(hero.Sees(Common::Locale::Get("SUB_ERR_MSG_170")));
  EXPECT_TRUE(hero.ComesHome());
}

TEST_F(Victory, TheEntranceFrameByFrame) {
  Result(Reply(1));
  Open();
  // The steps add up to pictures at about 0.2, 0.33, 0.5, 0.8, 1.15 and 2.15 seconds, closest
  // together while the most is moving.
  for (double step : {0.2, 0.13, 0.17, 0.3, 0.35, 1.0}) Look(step);
  EXPECT_PICTURE("victory/entrance", Strip(frames));
}

TEST_F(Victory, EachTapShowsTheNextStepAndNoneSkipsOne) {
  Result(WithEverything(Reply(11)));
  Open();
  hero.Waits(2);
  // Calls the view's handler directly, so the click arrives whatever a touch would hit. The single
  // icon checked below shows that it hasn't moved on to the rewards.
  Views()->GetView(screen)->OnClickButton(Views()->GetView(screen)->Object()->Find("Btns/BTN_Ok"));
  Look(4);
  EXPECT_TRUE(hero.Sees("1,200", 0));
  // Level 4 needs 80 and has 15, which leaves 65.
  EXPECT_TRUE(hero.Sees("65", 0)) << "to the level after the new one";
  EXPECT_EQ(ShownIcons().size(), 1u);
  for (int step = 0; step < 3; ++step) {
    TapOk();
    // The second tap comes while the step is still changing and must have no effect, or the three
    // rounds would run past the steps.
    TapOk();
    Look(1.5);
    // Of the eleven rewards only ten get an icon.
    if (step == 0) EXPECT_EQ(ShownIcons().size(), 10u);
  }
  TapOk();
  Look(2.5);
  EXPECT_PICTURE("victory/steps", Strip(frames));

  EXPECT_EQ(closings, 0);
  hero.TapsAnywhere();
  hero.Waits(1);
  EXPECT_EQ(closings, 1);
  EXPECT_FALSE(Views()->GetView(screen));
  EXPECT_TRUE(hero.WaitsForCalm());
}

TEST_F(Victory, WhatADungeonGivesEachTimeIsNoFirstReward) {
  // The third is the ordinary first reward that other tests use, for contrast. Only the pictures
  // tell the three apart.
  for (const char* reward : {"90|1|", "100|1|3", "2|1|"}) {
    BattleCompleteJson reply = Reply(0);
    reply.data.firstCompleteReward = {reward};
    Result(reply);
    Open();
    hero.Waits(5);
    TapOk();
    Look(1.5);
    TapOk();
    hero.Waits(0.5);
  }
  EXPECT_PICTURE("victory/dungeon", Strip(frames));
}

TEST_F(Victory, TwoLevelsAtOnceAreCountedFromTheOldOne) {
  BattleCompleteJson reply = Reply(0);
  // Levels 1 and 2 are filled completely, 20 of 20 and 40 of 40, and level 3 up to 10 of 60. The
  // screen has to go from 1 to 3 without naming 2 as the old level.
  reply.data.userExp = {"1,0,20,20", "2,0,40,40", "3,0,10,60"};
  Result(reply);
  Open();
  hero.Waits(6);
  TapOk();
  hero.Waits(1.5);
  EXPECT_THAT(OnScreen::AllTexts(), testing::StartsWith("1\n3\n"));
}

TEST_F(Victory, RewardsAndBoxesStandInTheirRows) {
  for (size_t rewards : {1, 5}) {
    BattleCompleteJson reply = Reply(rewards);
    // 300 and 100 coins become a single icon with x400, so the number of icons stays that of the
    // rewards. They are joined for display only: the result still holds 300.
    reply.data.rewardBoxes.waves.push_back({"1", {{"1", "", "100"}}});  // joins the other coins
    const GameResultData& result = Result(reply);
    Open(Type::hell);
    hero.Waits(6);
    TapOk();
    Look(1.5);
    EXPECT_EQ(ShownIcons().size(), rewards);
    EXPECT_TRUE(hero.Sees("x400", 0));
    EXPECT_EQ(result.GetPlayerReward(0)[0]->amount(), 300);
    TapOk();
    hero.Waits(0.5);
  }
  GameResultData& result = Result(Reply(1));
  // Eleven more players make twelve, with icons 2, 3, 1 in turn, yet only ten boxes are shown.
  for (int other = 1; other < 12; ++other) result.AddPlayer("other", 1 + other % 3, {});
  Open();
  hero.Waits(7);
  EXPECT_EQ(ShownIcons().size(), 10u);
  // Removes the screen without its callback, so the two closings counted at the end are those of
  // the loop.
  Views()->PopView();
  hero.Waits(0.5);

  // Both lists are indexed by player and have to keep the same length.
  result.playerUids.resize(4);
  result.playerRewardBoxIconId.resize(4);
  Open();
  Look(7);
  EXPECT_PICTURE("victory/rows", Strip(frames));
  EXPECT_EQ(closings, 2);
}

TEST_F(Victory, WithoutAnythingToShowTheFirstTapCloses) {
  Result(Reply(0));
  Open();
  hero.Waits(5);
  TapOk();
  // Checked without a wait: the callback comes with the tap itself.
  EXPECT_EQ(closings, 1);
}

TEST_F(Victory, ARaisingRunsBattleGetsTheBannerAlone) {
  for (Type type : {Type::growthVictory, Type::growthFail}) {
    // No result is made in this test, as these two types show nothing of one.
    Open(type);
    Look(2.5);
    TapOk();
    hero.Waits(0.5);
  }
  EXPECT_EQ(closings, 2);
  EXPECT_PICTURE("victory/raising_run", Strip(frames));
}

// ---- A story's screen

TEST_F(Victory, AStoryShowsOnlyWhatItGave) {
  Result(Reply(0));
  Open(0, "StoryVictoryView");
  // With nothing to show, this screen closes by itself, without a tap.
  hero.Waits(0.3);
  EXPECT_EQ(closings, 1);

  BattleCompleteJson reply = Reply(0);
  reply.data.firstCompleteReward = {"20|1|1005"};
  Result(reply);
  Open(0, "StoryVictoryView");
  Look(3);
  TapOk();
  hero.Waits(0.5);
  EXPECT_EQ(closings, 2);

  reply = WithEverything(Reply(5));
  // Without the zone's reward, the fourth tap closes the screen. That is the third closing, after
  // the empty story and the one with a single card.
  reply.data.zoneCompleteReward = "";
  Result(reply);
  Open(0, "StoryVictoryView");
  for (int step = 0; step < 4; ++step) {
    Look(step == 0 ? 3 : 1.5);
    TapOk();
  }
  EXPECT_EQ(closings, 3);
  EXPECT_PICTURE("victory/story", Strip(frames));
}

// ---- What was received

TEST_F(Victory, ReceivedRewardsComeOneByOneAndCanBeSkipped) {
  auto tap = [this] { hero.GetDrive().Tap(engine::Vector2{320, 100}); };
  auto coins = std::make_shared<Content>(ContentType::Coin, 500),
       card = std::make_shared<Content>(ContentType::Tutor, 1, "1005");
  ReceiveRewardView::PushViewWithRewardList(Title::missionOffer, {coins, card}, false, Closed());
  hero.Waits(0.2);
  // Comes while the coins are still appearing and only completes them.
  tap();
  EXPECT_TRUE(hero.Sees(coins->text(), 0));
  tap();  // too soon
  EXPECT_TRUE(hero.Sees(coins->text(), 0));
  // Also lets half a second pass, after which the next tap is accepted and brings the card.
  EXPECT_FALSE(hero.Sees("プレゼントボックス", 0.5));
  tap();
  EXPECT_TRUE(hero.Sees(card->text(), 2));
  hero.Waits(1);
  EXPECT_EQ(closings, 0);
  // Hits the card's own icon, which must let the tap through to close the screen.
  hero.GetDrive().Tap(engine::Vector2{320, 596});  // the card is no button here
  hero.Waits(0.5);
  EXPECT_EQ(closings, 1);
  EXPECT_TRUE(ShownIcons().empty());
}

TEST_F(Victory, ASwitchOfScreensGivesAllIconsBack) {
  Result(Reply(1));
  Open();
  hero.Waits(6);
  ReceiveRewardView::PushView(Title::get, std::make_shared<Content>(ContentType::Coin, 500), false, Closed());
  hero.Waits(2);
  // Keeps references to the icons of both open screens, one each, to check after the switch that
  // they are hidden but still exist.
  const std::vector<engine::Ref<RewardIcon>> lent = ShownIcons();
  ASSERT_EQ(lent.size(), 2u);
  Views()->SwitchView("EmptyView");
  hero.Waits(1);
  for (const auto& icon : lent) EXPECT_TRUE(icon) << "it went down with its screen";
  EXPECT_TRUE(ShownIcons().empty());
  // A switch of screens is no closing, so neither callback is called.
  EXPECT_EQ(closings, 0);
}

TEST_F(Victory, ReceivedLevelsAndClasses) {
  using enum Game::PvpClass;
  // Takes the card as it is after the gain, and the screen works out the old values: level 31 and
  // maximum 40 are shown as coming from 30 and 39.
  ReceiveRewardView::PushViewLevelup(
      std::make_shared<Tutor>(Tutor::Values{.monsterId = 1001, .level = 31, .extendedMaxLevel = 40}),
      Closed(), true);
  Look(2.5);
  EXPECT_TRUE(hero.Sees("Lv.30 → [00ff00]31[-]\nMax Lv.39 → [ffff00]40[-]", 0));
  hero.TapsAnywhere();
  // The class number falls, stays and rises, so each direction has its picture.
  for (auto [before, now] : {std::pair(C5, C3), {C4, C4}, {C1, C2}}) {
    hero.Waits(0.5);
    ReceiveRewardView::PushViewClassChange(before, now, Closed());
    hero.TapsAnywhere();  // skips nothing
    Look(3);
    hero.TapsAnywhere();
  }
  // One for the level and three for the classes. The early taps added none.
  EXPECT_EQ(closings, 4);
  EXPECT_PICTURE("victory/received", Strip(frames));
}

using VictoryLongPlay = Victory;

TEST_F(VictoryLongPlay, ARestlessPlayerNeverGetsStuck) {
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  entry->SetHelperUser(std::make_shared<HelperCardItem>(Lender));
  // Made from the user set just before, so the order matters.
  entry->SetHelperTutor(entry->GetHelperUser()->MakeTutor());
  server.Set("fault", "written friend/request");
  int openings = 0;
  auto open = [&] {
    Result(WithEverything(Reply(7)));
    // Odd openings show the battle's screen and even ones the story's, beginning with the
    // battle's.
    Open(0, ++openings % 2 ? "BattleVictoryView" : "StoryVictoryView");
  };
  // An empty view isn't enough, as a dialog such as the friendship offer may still lie over it.
  auto isClosed = [] { return Views()->topView().As<EmptyView>() && !DialogOrder::Top(); };
  RestlessPlayer restless(hero.GetDrive(), {.seed = 1, .enter = open, .isHome = isClosed});
  EXPECT_TRUE(restless.Plays(PlaySize(100, 2000)));
  // However wildly it was tapped, each screen has called back exactly once.
  EXPECT_EQ(closings, openings);
}

}  // namespace
