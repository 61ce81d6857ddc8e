/*
 * Plays the screens on which tutors and heroes are raised with rolls, other tutors, books or
 * pooled experience. The usual path is to open a screen for a target, choose what to spend, read
 * the preview, press the decide button, answer the question, sit through the effect and compare
 * the result with the preview. Faults are set on the server just before the request they are meant
 * for, as an earlier one to the same path would use them up. Many tests end by comparing the
 * belongings after a restart. The last two run through the screens repeatedly to find leftovers
 * and dead ends.
 */
#include <gmock/gmock.h>

#include "engine/widgets/Button.h"
#include "frontend2/cards/GuidReinforceItemSelect.h"
#include "frontend2/header/KOVAHeader.h"
#include "screens/cards/Collector.h"
#include "screens/cards/effects/TutorReinfoceEffView.h"
#include "screens/cards/raising/HeroReinforceView.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/Pictures.h"
#include "support/Present.h"
#include "support/RestlessPlayer.h"
#include "support/TopDialog.h"
#include "ui/icon/CardIcon.h"
#include "ui/icon/CardIconDiamond.h"
#include "ui/icon/RewardIconManager.h"
#include "ui/list/SimpleGridPrefab.h"

namespace {

bool CanPress(const std::string& button) {
  return Collector::Find(button)->GetComponent<engine::Button>()->Enabled();
}

// On the canvas picker, by the roll's place in its list.
void TapsRoll(Collector& player, int index, const char* part = "Icon") {
  // Rows hold five rolls, so index 7 is the third child of the second row. PointOn gives a point
  // where the part can really be touched and must find one, as its result is used directly.
  player.GetDrive().Tap(*engine::TouchReceiver::PointOn(
      *Collector::Find("List/Rows")->Child(index / 5)->Child(index % 5)->Find(part)));
}

// Each place stands for one tap and so for one more roll: {0, 0} takes two of the first kind. It
// starts from the raising screen and returns there through the Decide button.
void ChoosesRolls(Collector& player, std::initializer_list<int> places) {
  player.Touches("ITEM_ICONM_0");
  for (int place : places) {
    TapsRoll(player, place);
    player.Settles(0.1);
  }
  player.Touches("Board/Decide");
}

// Where a part of the screen lies, from the middle of the design screen.
engine::Vector2 PlaceOf(const engine::Ref<engine::SceneObject>& object) {
  // Rounded, so that places can be compared exactly with whole numbers.
  engine::Vector3 place = engine::Scene::Find("UI Root")->LocalPoint(object->Position());
  return {std::round(place.x), std::round(place.y)};
}

// In the grid on top.
void TapsCard(Collector& player, uint32_t id) {
  // Finds icons that exist in the grid now and skips the cells that hold no card. A card without a
  // cell adds a failure, and the test goes on.
  for (const auto& icon : CV::ViewController::GetInstance()
                              ->topView()
                              ->Object()
                              ->GetComponentBelow<SimpleGridPrefab>()
                              ->Object()
                              ->GetComponentsBelow<CardIcon>())
    if (icon->GetCard() && icon->GetCard()->id() == id) {
      // PlaceOf counts from the middle of the screen, the drive from a corner. Half of the 640 by
      // 1136 design size is added, so (0, 240) becomes (320, 808).
      player.GetDrive().Tap(PlaceOf(icon->Object()) + engine::Vector2(320, 568));
      return player.Settles(1.5);
    }
  ADD_FAILURE() << "no cell shows " << id;
}

// The slot has the same name as on the roll screen, but here it opens the grid of tutors, which is
// closed by its own confirm button.
void ChoosesTutors(Collector& player, std::initializer_list<uint32_t> ids) {
  player.Touches("ITEM_ICONM_0");
  for (uint32_t id : ids) TapsCard(player, id);
  player.Touches("BTN_Confirm");
}

TEST(RaisingScreens, TheMenuLeadsToEachScreenAndThatToATarget) {
  TestServer server;
  Collector player(server, {});
  // The buttons' names say nothing about where they lead, so the pairs are spelled out. The first
  // one fixes the type and the braces after it follow.
  for (auto [button, screen] : {std::pair("BTNR_TEAM", "TutorReinforceView"),
                                {"BTNR_LIST", "TutorSkillReinforceView"},
                                {"BTNR_SELL", "TutorLimitBreakView"}}) {
    player.Opens("ReinforceMenuView");
    player.Touches(std::string("HERO/") + button, 2);
    EXPECT_FALSE(CanPress("BTN_DECIDE")) << screen;
    EXPECT_EQ(PlaceOf(player.Find("TUTOR/ICON_BG_01")), engine::Vector2(0, 240));
    EXPECT_EQ(PlaceOf(player.Find("BTN_DECIDE")), engine::Vector2(0, -360));
    // Without a target the portrait opens the list of tutors. Once one is chosen, the same touch
    // must do nothing, and Back returns to the list.
    player.Touches("TUTOR/ICON_BG_01");
    TapsCard(player, 1009);
    EXPECT_EQ(player.Screen(), screen);
    EXPECT_EQ(player.Reads("TUTOR/NAME"), "モコモ");
    player.Touches("TUTOR/ICON_BG_01");
    EXPECT_EQ(player.Screen(), screen) << "it has its target";
    player.GetDrive().PressKey(engine::Key::Back);
    player.Settles();
    EXPECT_EQ(player.Screen(), "SimpleTutorInventoryView");
  }
  player.Opens("ReinforceMenuView");
  player.Touches("HERO/BTNR_REINFORCE", 2);
  TapsCard(player, 1);
  player.Touches("Buttons/Level");
  EXPECT_EQ(player.Screen(), "HeroReinforceView");
}

TEST(RaisingScreens, AHeroTakesWhatThePoolGives) {
  TestServer server;
  Collector player(server, {.user = {{"heroExp", "1234"}}}, true);
  HeroReinforceView::OpenView(player.Cards().GetHero(1));
  player.Settles();
  auto amount = [] { return Collector::Reads("SKILLED_USE_TXT_NUMBER"); };
  EXPECT_FALSE(CanPress("BTN_OK02"));
  player.Touches("BTNR_MINUS");
  EXPECT_EQ(amount(), "0");
  // Holding the button repeats its step, about ten times in a second. The tolerance allows for the
  // repeats not falling on exact times.
  player.GetDrive().Press({484, 260});
  player.Waits(1);
  player.GetDrive().Release({484, 260});
  EXPECT_NEAR(std::stoi(amount()), 10, 2);
  player.Touches("BTN_SMALLYELLOW");
  // Typing appends, so the roughly 10 on display becomes something like 10999 and is cut to the
  // 1234 in the pool.
  player.Types("999");
  EXPECT_EQ(amount(), "1234");
  player.Touches("BTN_MAXIMUM");
  player.Touches("BTN_SMALLYELLOW");
  // Three digits are taken from 1234, which leaves 1. Typing 6 makes it 16, and after the field is
  // opened again 7 makes it 167.
  for (int digit = 0; digit < 3; ++digit) player.GetDrive().PressKey(engine::Key::Backspace);
  player.Types("6");
  player.Touches("BTN_SMALLYELLOW");
  player.Types("7");
  EXPECT_EQ(amount(), "167") << "typing goes on behind the number";
  player.Touches("BTN_MINIMUM");
  player.Touches("BTN_SMALLYELLOW");
  player.Types("234");  // the levels take 60, 70 and 80
  player.GetDrive().PressKey(engine::Key::Return);
  player.Settles();
  // The three levels take 60 + 70 + 80 = 210, which leads from level 1 to 4. The remaining 24 of
  // the 234 stand in the bar.
  EXPECT_EQ(player.Reads("LV_AFTER_NUMBER02") + " " + player.Reads("EXP_N_TXT") + " " +
                player.Reads("PHYSICAL_AFTER_NUBMER"),
            "4 24 682");
  EXPECT_PICTURE("cards/hero_level_up", player.Picture());

  player.Touches("BTN_OK02");
  // The question shows what will be left in the pool: 1234 - 234 = 1000.
  EXPECT_EQ(player.Reads("POPUP/12_01_homu_reinforce/SKILLED_USE_TXT_NUMBER"), "1000");
  EXPECT_PICTURE("cards/hero_question", player.Picture());
  // An empty PointOn means that no touch can reach the menu, so the header is blocked as long as
  // the question is open.
  EXPECT_FALSE(engine::TouchReceiver::PointOn(*OnScreen::Find("Header/Band/Menu"))) << "it waits, too";
  CV::ViewController::GetInstance()->SetHeaderVisible(false);  // as after a raising run
  player.Touches("POPUP/12_01_homu_reinforce/BTN_OK02", 0.6);
  EXPECT_FALSE(KOVAHeader::instance()->IsShown()) << "it would lie over the effect";
  // A tap in the middle of the effect must not skip it or leave the result screen.
  player.TapsAnywhere();
  player.Settles(2);
  ASSERT_EQ(player.Screen(), "HeroReinforceEffView");
  // The commit has already changed the hero in the inventory, yet the result screen must still
  // show the old value of 640 beside the new ones.
  EXPECT_EQ(player.Reads("PHYSICAL_BEFORE_NUBMER"), "640");
  EXPECT_EQ(player.Reads("LV_AFTER_NUMBER02"), std::to_string(player.Cards().GetHero(1)->level()));
  EXPECT_EQ(LocalPlayer::Profile().HeroExp, 1000);
  EXPECT_PICTURE("cards/hero_result", player.Picture());
  player.ExpectsTheSameAfterARestart();
}

TEST(RaisingScreens, ARaisedHeroGrowsFromItsOwnValuesToTheLastLevel) {
  TestServer server;
  Collector player(server, {.user = {{"heroExp", "99999"}}});
  HeroReinforceView::OpenView(Hero::FromJson("7|4001|ルカ|3|250|2000|80|70|2|131|301|||||||1200|49|300|1|1"));
  player.Settles();
  player.Touches("BTN_MAXIMUM");
  // The pool would allow 99999, but the maximum stops at the 300 that the last level still takes.
  // The value grows from the hero's own 2000 by 14, the same step as for hero 1, who goes from 640
  // to 682 in three levels.
  EXPECT_EQ(player.Reads("SKILLED_USE_TXT_NUMBER"), "300");
  EXPECT_EQ(player.Reads("PHYSICAL_AFTER_NUBMER"), "2,014");
  EXPECT_EQ(player.Reads("EXP_N_TXT") + "/" + player.Reads("EXP_D_TXT"), "13,820/13,820");
}

TEST(RaisingScreens, ATutorGrowsByTheChosenRolls) {
  TestServer server;
  Collector player(server, {.gets = "70,2,2 70,5,3 70,1,4 70,9,5 70,3,11 70,1,12 70,1,20"}, true);
  player.Opens("TutorReinforceView");
  EXPECT_FALSE(CanPress("BTN_DECIDE"));
  EXPECT_PICTURE("cards/reinforce_nobody", player.Picture());
  player.OpensFor("TutorReinforceView", 1001);
  player.Touches("ITEM_ICONM_0");
  ASSERT_EQ(player.Find("List/Rows")->ChildCount(), 2);
  // Twelve taps, of which two must be ignored: a roll costs 20 coins, so ten of them make 200.
  for (int place : {0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}) TapsRoll(player, place);
  player.Settles();
  EXPECT_EQ(player.Reads("Board/Coins"), "200") << "ten at most";
  player.Touches("Board/Reset");
  EXPECT_EQ(player.Reads("Board/Level"), "1/30");
  for (int place : {0, 0, 0, 4, 4, 5, 7, 7}) {
    TapsRoll(player, place);
    player.Settles(0.1);
  }
  // Takes one of the first kind back, which leaves seven of the eight rolls tapped above.
  TapsRoll(player, 0, "Minus");
  player.Settles();
  EXPECT_PICTURE("cards/rolls", player.Picture());

  // The picker's preview must arrive unchanged on the raising screen. That one shows the level
  // without its maximum, hence the added "/30".
  std::string previewed = player.Reads("Board/Level");
  player.Touches("Board/Decide");
  EXPECT_EQ(player.Reads("AFTER_PARAM/LEVLE") + "/30", previewed);
  EXPECT_PICTURE("cards/reinforce", player.Picture());
  std::string hp = player.Reads("AFTER_PARAM/HP");
  // Worked out before the commit, because the price is gone from the screen afterwards. Other
  // labels put a comma into thousands, where stoi would stop, so this works for prices below 1000.
  int32_t coinsLeft = player.Coins() - std::stoi(player.Reads("COIN_TEXT_USE"));
  player.Touches("BTN_DECIDE");
  EXPECT_PICTURE("cards/reinforce_question", player.Picture());
  EXPECT_EQ(PlaceOf(player.Find("ITEM_ICONM_0")), engine::Vector2(-255, -155));
  engine::Ref<engine::SceneObject> buttons = player.Find("Dialog_Buttons");
  // OK is the last child of the buttons. These places are checked because a tutorial points at
  // fixed spots of the screen.
  engine::Vector2 ok = PlaceOf(buttons->Child(buttons->ChildCount() - 1));
  EXPECT_NEAR(ok.x, 135, 20) << "where the tutorial points";
  EXPECT_NEAR(ok.y, -190, 20);
  player.Taps("OK");
  player.Settles(0.8);
  player.TapsAnywhere();
  player.Settles(2);
  ASSERT_EQ(player.Screen(), "TutorReinfoceEffView") << "no tap counts during the effect";
  EXPECT_EQ(player.Reads("CHARA_HP_STATUS_TXT"), hp);
  player.GetDrive().Tap({320, 100});
  player.Settles();
  // Back on the raising screen, the values that were the preview are now the tutor's own. The
  // choice has been spent, so there is nothing to decide on.
  EXPECT_EQ(player.Reads("PARAM/HP"), hp);
  EXPECT_FALSE(CanPress("BTN_DECIDE"));
  EXPECT_EQ(player.Coins(), coinsLeft);
  // The team must hold the raised tutor as well, not a copy with the old values.
  EXPECT_EQ(LocalPlayer::Profile().currentTeam()->GetCardAtIndex(1)->hp().ToString(), hp)
      << "who fights next";
  player.ExpectsTheSameAfterARestart();
}

TEST(RaisingScreens, RollsThatAreReceivedAboveThePickerCanBeChosenThere) {
  TestServer server;
  Collector player(server, {.gets = "70,2,2"});
  // Rolls are looked up by id instead of by place, since a new kind that arrives can shift the
  // others. The id is that of the item: "70,2,2" gives two of roll 2.
  const auto icon = [](int32_t roll) {
    for (const auto& each : engine::Scene::FindComponents<GuidReinforceIcon>())
      if (each->itemData->id() == roll) return each->Object();
    return engine::Ref<engine::SceneObject>();
  };
  const auto count = [&](int32_t roll) {
    return icon(roll) ? icon(roll)->Find("Count")->GetComponent<engine::CanvasText>()->Text() : "none";
  };
  const auto tap = [&](int32_t roll) {
    player.GetDrive().Tap(*engine::TouchReceiver::PointOn(*icon(roll)->Find("Icon")));
    player.Settles();
  };
  player.OpensFor("TutorReinforceView", 1001);
  player.Touches("ITEM_ICONM_0");
  // The third tap goes beyond the two that the player owns and must change nothing. The count
  // reads chosen/owned.
  for (int taps = 0; taps < 3; ++taps) tap(2);
  EXPECT_EQ(count(3) + " " + count(2), "none 2/2");
  const std::string experience = player.Reads("Board/Gained");
  ASSERT_TRUE(ReceiveAPresent(player, server, "70,1,3"));
  ASSERT_TRUE(ReceiveAPresent(player, server, "70,3,2"));
  // The three new ones raise roll 2 from two to five owned while the two chosen stay. Roll 3
  // appears for the first time, with none chosen. The experience to be gained must not move
  // either.
  EXPECT_EQ(count(3) + " " + count(2), "0/1 2/5") << "what he had chosen stays chosen";
  EXPECT_EQ(player.Reads("Board/Gained"), experience);
  tap(2);
  tap(3);
  EXPECT_EQ(count(3) + " " + count(2), "1/1 3/5");
  player.Touches("Board/Decide");
  EXPECT_TRUE(CanPress("BTN_DECIDE"));
}

TEST(RaisingScreens, WhatCannotHelpIsNotSent) {
  TestServer server;
  // Three ways to have no valid raise: no coins for 1001, a tutor 1005 who is already at the last
  // level 30, and a picker that is left without deciding.
  Collector player(server, {.gets = "70,10,2", .levels = "1001:29 1005:30", .user = {{"coin", "0"}}});
  const int32_t coins = player.Coins();
  player.OpensFor("TutorReinforceView", 1001);
  ChoosesRolls(player, {0, 0, 0, 0, 0, 0, 0, 0, 0, 0});
  player.Touches("BTN_DECIDE");
  EXPECT_TRUE(player.Sees("コインが不足しているため、\n強化を行えません。"));
  player.Taps("OK");
  player.Settles();
  player.OpensFor("TutorReinforceView", 1005);
  ChoosesRolls(player, {0});
  player.Touches("BTN_DECIDE");
  EXPECT_TRUE(player.Sees("レベルが最大になっています"));
  player.Taps("OK");
  player.Settles();

  // Another slot than before must open the same picker. Back closes just the picker and drops the
  // tap made in it.
  player.Touches("ITEM_ICONM_3");
  TapsRoll(player, 0);
  player.Settles();
  player.GetDrive().PressKey(engine::Key::Back);
  player.Settles();
  EXPECT_FALSE(player.Find("GuidReinforceItemSelect"));
  EXPECT_EQ(player.Reads("PARAM/LEVLE"), "30") << "the same tutor, without a choice";
  EXPECT_FALSE(CanPress("BTN_DECIDE"));
  EXPECT_EQ(player.Coins(), coins);
}

TEST(RaisingScreens, WhoTeachesASkillShowsNoBonusOfAnEvent) {
  TestServer server;
  Collector player(server, {.gets = "20,1,1007"});
  // Makes sure that there is a bonus at all. Without one, a missing percent sign would prove
  // nothing.
  ASSERT_GT(player.Cards().GetTutor(1007)->pvpEventBonus(), 0);
  player.OpensFor("TutorSkillReinforceView", 1001);
  ChoosesTutors(player, {1007});
  EXPECT_EQ(OnScreen::AllTexts().find('%'), std::string::npos);
  player.Touches("BTN_DECIDE");
  EXPECT_EQ(TopDialog::Text().find('%'), std::string::npos);
}

TEST(RaisingScreens, OtherTutorsTeachASkill) {
  TestServer server;
  Collector player(server, {.gets = "20,1,1003", .levels = "1013:2"}, true);
  player.OpensFor("TutorSkillReinforceView", 1001);
  ChoosesTutors(player, {1003, 1013});
  // Each teacher costs 100 coins, thus 200 for two.
  EXPECT_EQ(player.Reads("LVVALUE_TXT_02") + " " + player.Reads("COIN_TEXT_USE"), "5 200");
  EXPECT_EQ(player.Reads("EXPVALUE_TXT_02"), "経験値 50/250");
  EXPECT_PICTURE("cards/skill", player.Picture());
  player.Touches("BTN_DECIDE");
  // One question has to carry all the warnings that apply. 1013 was put at level 2 above, which is
  // why the text must speak of a raised tutor.
  EXPECT_THAT(TopDialog::Text(),
              testing::AllOf(testing::HasSubstr("レアリティの高い"), testing::HasSubstr("強化済み"),
                             testing::HasSubstr("育成チームから"), testing::HasSubstr("いなくなります")));
  EXPECT_PICTURE("cards/skill_question", player.Picture());
  player.Taps("OK");
  player.Settles(3);
  EXPECT_EQ(player.Reads("CHARA_SKL_LV_NUM_TXT"), "5");
  // The player had a single 1013, so teaching uses it up and the inventory no longer finds it.
  EXPECT_FALSE(player.Cards().GetTutor(1013));
  player.ExpectsTheSameAfterARestart();
}

TEST(RaisingScreens, WhoTeachesASkillStaysAsLongAsThereAreCopies) {
  TestServer server;
  Collector player(server, {.gets = "20,1,1003 20,1,1013"});
  player.OpensFor("TutorSkillReinforceView", 1001);
  // The question is answered with no, so nothing is spent and the same teachers can be chosen
  // again in the next call.
  const auto reads = [&](std::initializer_list<uint32_t> teachers, const char* text) {
    ChoosesTutors(player, teachers);
    player.Touches("BTN_DECIDE");
    EXPECT_THAT(TopDialog::Text(), testing::HasSubstr(text));
    player.Taps("いいえ");
    player.Settles();
  };
  // With the one received there are two of 1013, so one remains. 1003 has no second copy, and
  // adding it must turn the message into the one about leaving.
  reads({1013}, "あと1人のこります");
  reads({1003, 1013}, "「おわかれ」の1人は、\nいなくなります");
}

TEST(RaisingScreens, WhoReachesTheLastLevelReadsWhatIsLost) {
  TestServer server;
  Collector player(server, {.gets = "70,1,20 20,1,1003 20,1,1004", .levels = "1001:29"});
  // Tells whether the question warns of experience that would be lost, then declines, so the cases
  // don't influence each other.
  const auto reads = [&] {
    player.Touches("BTN_DECIDE");
    const bool isTold = TopDialog::Text().find("上限をこえた経験値") != std::string::npos;
    player.Taps("いいえ");
    player.Settles();
    return isTold;
  };
  player.OpensFor("TutorReinforceView", 1001);
  // At level 29 the first kind of roll fits into what is missing to level 30, while the second
  // kind goes beyond it.
  ChoosesRolls(player, {0});
  EXPECT_FALSE(reads());
  ChoosesRolls(player, {1});
  EXPECT_TRUE(reads());

  player.OpensFor("TutorSkillReinforceView", 1001);  // the last level takes 2250
  ChoosesTutors(player, {1004});
  EXPECT_FALSE(reads());
  ChoosesTutors(player, {1003, 1004});
  EXPECT_TRUE(reads());
  player.Touches("BTN_DECIDE");
  player.Taps("OK");
  player.Settles(3);
  player.OpensFor("TutorSkillReinforceView", 1001);
  ChoosesTutors(player, {1013});
  EXPECT_FALSE(reads()) << "nobody is taken";
}

TEST(RaisingScreens, ALimitIsBroken) {
  TestServer server;
  Collector player(server, {.gets = "20,1,1004 61,1,7", .levels = "1004:60"}, true);
  player.OpensFor("TutorLimitBreakView", 1004);
  // One book raises the limit by 4, from 60 to 64. After the commit the preview therefore goes on
  // to 68, with no book left for it.
  EXPECT_EQ(player.Reads("NOW_LEVEL_TXT") + " " + player.Reads("AFTER_LEVEL_TXT"), "Lv 60/60 Lv 60/64");
  EXPECT_PICTURE("cards/limit_break", player.Picture());
  player.Touches("BTN_DECIDE");
  EXPECT_PICTURE("cards/limit_break_question", player.Picture());
  player.Taps("OK");
  player.Settles(2);
  // The commit ends in the tutor's card, which has to be closed to get back to the screen.
  player.Touches("Card/Close");
  EXPECT_EQ(player.Reads("AFTER_LEVEL_TXT") + " " + player.Reads("USE_ITEM_TXT"), "Lv 60/68 0/1");
  player.Touches("BTN_DECIDE");
  EXPECT_TRUE(player.Sees("限界突破に必要な本が足りません。"));
  player.ExpectsTheSameAfterARestart();
}

// Each commit is refused, then loses its reply, with its OK tapped twice both times.
TEST(RaisingScreens, NoCommitSpendsTwiceOrKeepsTheTouch) {
  TestServer server;
  Collector player(server, {.gets = "61,3,1", .user = {{"heroExp", "500"}}});
  // The price is in coins, except for the hero's, which is one point of pooled experience.
  const struct {
    std::string path;
    std::function<void()> choose;
    const char* decide;
    int32_t price;
  } commits[] = {
      {"growth/tutor", [&] { player.OpensFor("TutorReinforceView", 1001), ChoosesRolls(player, {0}); },
       "BTN_DECIDE", 20},
      {"growth/tutor_skill",
       [&] { player.OpensFor("TutorSkillReinforceView", 1001), ChoosesTutors(player, {1013}); }, "BTN_DECIDE",
       100},
      {"growth/tutor_limit_break", [&] { player.OpensFor("TutorLimitBreakView", 1001); }, "BTN_DECIDE", 1000},
      {"growth/hero",
       [&] {
         HeroReinforceView::OpenView(player.Cards().GetHero(1)), player.Settles(),
             player.Touches("BTNR_PLUS");
       },
       "BTN_OK02", 1},
  };
  // Adds both currencies, so one sum serves all four commits. None of them pays with both.
  auto wealth = [] { return Collector::Coins() + LocalPlayer::Profile().HeroExp; };
  for (const auto& commit : commits) {
    SCOPED_TRACE(commit.path);
    // The fault is set after the decide button has been pressed, so that it meets the commit and
    // not a preview. The point of the OK button is taken before the first tap, as the question may
    // be gone by the second. The hero's question has no Dialog_Buttons and is found by its own
    // path.
    auto confirmTwice = [&](const std::string& fault) {
      player.Touches(commit.decide);
      server.Set("fault", fault + " " + commit.path + " 1");
      engine::Ref<engine::SceneObject> buttons = player.Find("Dialog_Buttons");
      engine::Vector2 ok = PlaceOf(buttons ? buttons->Child(buttons->ChildCount() - 1)
                                           : player.Find("POPUP/12_01_homu_reinforce/BTN_OK02"));
      for (int tap = 0; tap < 2; ++tap) player.GetDrive().Tap(ok + engine::Vector2(320, 568));
      player.Settles();
      EXPECT_TRUE(KOVAHeader::instance()->Object()->ActiveInScene());
    };
    commit.choose();
    const std::string before = player.Belongings();
    const int32_t left = wealth() - commit.price;
    // A refusal must leave everything as it was. It must keep the choice too, for the next round
    // presses decide again without choosing.
    confirmTwice("respond:0,172");
    EXPECT_TRUE(player.Sees("コインが足りません。"));
    player.Taps("OK");
    player.Settles();
    EXPECT_EQ(player.Belongings(), before);

    // Here just the reply is lost. Asking again must succeed and the price must have been paid
    // exactly once, which is compared with the sum worked out before both rounds.
    confirmTwice("drop");
    player.Taps("もう一度");
    player.Settles(3);
    EXPECT_EQ(wealth(), left);
    player.Opens("EmptyView");
  }
  player.ExpectsTheSameAfterARestart();
}

TEST(RaisingScreens, OnlyTheNewestPreviewCounts) {
  TestServer server;
  Collector player(server, {});
  player.OpensFor("TutorReinforceView", 1001);
  player.Touches("ITEM_ICONM_0");
  // Each request is answered faster than the one before, so the replies arrive in reverse order.
  // The one for three rolls comes first with 60 coins, and the later ones for two rolls and one
  // roll must not replace it with 40 or 20.
  for (double delay : {2.0, 1.0, 0.1}) {
    player.GetDrive().SlowServer(delay);
    TapsRoll(player, 0);
  }
  EXPECT_EQ(player.Reads("GuidReinforceIcon/Count"), "3/10") << "the icon doesn't wait";
  player.Settles(3);
  EXPECT_EQ(player.Reads("Board/Coins"), "60");

  // Even when the preview is refused, the roll that was taken back stays taken back: the icon goes
  // from 3 to 2.
  server.Set("fault", "respond:0,170 growth/tutor 1");
  TapsRoll(player, 0, "Minus");
  EXPECT_TRUE(player.Sees("必要なものが足りません。"));
  EXPECT_EQ(player.Reads("GuidReinforceIcon/Count"), "2/10");
}

// The player sees what is to be chosen again, and can.
TEST(RaisingScreens, APreviewThatDoesNotComeForgetsTheChoice) {
  TestServer server;
  Collector player(server, {.gets = "61,3,1"});
  for (const char* fault : {"respond:8", "respond:0,170"}) {
    SCOPED_TRACE(fault);
    player.OpensFor("TutorReinforceView", 1001);
    player.Touches("ITEM_ICONM_0");
    TapsRoll(player, 0);
    player.Settles();
    // Set after the picker's own preview has come, so that the one asked for by Decide is hit. The
    // slot must then be empty, and a fresh choice must work.
    server.Set("fault", fault + std::string(" growth/tutor 1"));
    player.Touches("Board/Decide");
    player.Taps("OK");
    player.Settles();
    EXPECT_FALSE(player.Find("ITEM_ICONM_0")->GetComponentBelow<RewardIcon>());
    ChoosesRolls(player, {0});
    EXPECT_TRUE(CanPress("BTN_DECIDE"));

    // This screen asks for its preview while it opens, so the fault has to be there before.
    // Choosing the same target again must ask once more.
    server.Set("fault", fault + std::string(" growth/tutor_limit_break 1"));
    player.OpensFor("TutorLimitBreakView", 1001);
    player.Taps("OK");
    player.Settles();
    EXPECT_FALSE(CanPress("BTN_DECIDE"));
    player.Touches("ICON_BG_01");
    TapsCard(player, 1001);
    EXPECT_TRUE(CanPress("BTN_DECIDE"));
  }
}

TEST(RaisingScreens, EffectsGrowWithTheRarityAndEndWithinTwoSeconds) {
  TestServer server;
  Collector player(server, {.gets = "20,1,1007 20,1,1016"});
  // The first three go by the tutor's rarity. The last is opened as a limit break, which has an
  // effect of its own.
  for (auto [id, effect] :
       {std::pair(1001u, "Common"), {1007, "Rare"}, {1016, "Rarest"}, {1009, "LimitBreak"}}) {
    if (id == 1009)
      TutorReinfoceEffView::OpenLimitBreakCardView(player.Cards().GetTutor(id), "1", {}, {}, true);
    else
      TutorReinfoceEffView::OpenCardView(player.Cards().GetTutor(id), {}, {}, true);
    // The panel in front must be missing after 1.2 seconds and present after 2, so the effect is
    // seen but doesn't hold the player up.
    player.Waits(1.2);
    EXPECT_FALSE(player.Find("TutorReinfoceEffView/FRONT")) << id;
    EXPECT_TRUE(player.Find(std::string("EFFECT_NODE/") + effect)) << id;
    player.Waits(0.8);
    EXPECT_TRUE(player.Find("TutorReinfoceEffView/FRONT")) << id;
    player.GetDrive().Tap({320, 100});
    player.Settles();
    EXPECT_NE(player.Screen(), "TutorReinfoceEffView");
  }
}

TEST(RaisingScreens, CopiesAndBooksUpgradeATutor) {
  TestServer server;
  // Two of 1003 are given, one to be raised and one to be used up as its copy.
  Collector player(server, {.gets = "20,2,1003 60,1,2", .levels = "1003:9"}, true);
  int refreshes = 0;
  CV::ViewController::GetInstance()->PushView(
      "TutorUpgradeView",
      {{"Tutor", player.Cards().GetTutor(1003)}, {"Refresh", engine::Action<>([&] { ++refreshes; })}});
  player.Settles();
  EXPECT_PICTURE("cards/upgrade", player.Picture());
  for (const char* tile : {"BTN_Action0", "BTN_Action1"}) {
    player.Touches(tile);
    player.Taps("OK");
    player.Settles(4);
    player.TapsAnywhere();
    player.Settles();
  }
  // Refresh has to be called once for each upgrade. The copy took the level from 9 to 10 and is
  // gone, so its tile can't be pressed again.
  EXPECT_EQ(refreshes, 2);
  EXPECT_EQ(player.Reads("TXT_LV"), "Lv.10[00ff00]/52[-]");
  EXPECT_FALSE(CanPress("BTN_Action0"));
  player.ExpectsTheSameAfterARestart();
}

TEST(RaisingScreens, AMissingBookLeadsToTheShop) {
  TestServer server;
  Collector player(server, {.gets = "20,1,1003"});
  CV::ViewController::GetInstance()->PushView("TutorUpgradeView", {{"Tutor", player.Cards().GetTutor(1003)}});
  player.Settles();
  player.Touches("BTN_Action2", 2);
  EXPECT_EQ(player.Screen(), "CoinShopView");
}

TEST(RaisingScreens, IconsGoBackAsTheyCame) {
  TestServer server;
  Collector player(server, {.gets = "20,1,1003"});
  // Icons are borrowed from shared managers. This screen hides one and the next greys some, and
  // opening another view hands them back. If they returned in that condition, the next screen to
  // borrow them would show them so.
  player.Opens("TutorReinforceView");  // without a target, its portrait is hidden
  CV::ViewController::GetInstance()->PushView("TutorUpgradeView", {{"Tutor", player.Cards().GetTutor(1003)}});
  player.Settles();  // what the player lacks is grey
  player.Opens("EmptyView");

  EXPECT_TRUE(CardIconDiamondManager::GetInstance()->Get()->Object()->Active());
  // The argument true includes hidden objects, since the icons waiting in the manager may be
  // inactive.
  for (const auto& icon : RewardIconManager::GetInstance()->Object()->GetComponentsBelow<RewardIcon>(true))
    EXPECT_EQ(icon->Icon()->GetColor(), engine::Color::White);
}

TEST(RaisingScreens, WhatIsSentAgainEndsAsIfNothingHadHappened) {
  TestServer server;
  Collector player(server, {.gets = "61,1,1"});
  player.OpensFor("TutorReinforceView", 1001);
  player.Touches("ITEM_ICONM_0");
  // First the preview in the picker loses its reply, then the one on the way back to the screen.
  // Both must end with the price of a single roll, 20, so repeating a request doesn't count the
  // roll twice.
  for (bool decides : {false, true}) {
    server.Set("fault", "drop growth/tutor 1");
    if (decides)
      player.Touches("Board/Decide");
    else
      TapsRoll(player, 0);
    player.Taps("もう一度");
    player.Settles();
    EXPECT_EQ(player.Reads(decides ? "COIN_TEXT_USE" : "Board/Coins"), "20");
  }
  EXPECT_TRUE(CanPress("BTN_DECIDE"));

  player.OpensFor("TutorLimitBreakView", 1001);
  player.Touches("BTN_DECIDE");
  // Set after decide, so that the commit loses its reply. The retry must break the limit once:
  // from 30 to 32 and no further.
  server.Set("fault", "drop growth/tutor_limit_break 1");
  player.Taps("OK");
  player.Taps("もう一度");
  player.Settles(2);
  // The card that opens after the retry must be fully usable, which locking the tutor shows.
  player.Touches("Card/Lock");
  player.Touches("Card/Close");
  player.ExpectsTheSameAfterARestart();
  EXPECT_EQ(player.Cards().GetTutor(1001)->maxLevel(), 32);
  EXPECT_TRUE(player.Cards().GetTutor(1001)->IsProtected());
}

// These are opened by name without any options, so each has to cope with having no card. They go
// through Player::Opens, since some are canvas views and not views of the ViewController.
constexpr const char* Screens[] = {"CharactorView",          "TutorCardView",        "HeroCardView",
                                   "HeroReinforceView",      "HeroReinforceEffView", "TutorReinfoceEffView",
                                   "ReinforceMenuView",      "TutorUpgradeView",     "FavouriteIconView",
                                   "GuidReinforceItemSelect"};

TEST(RaisingLongPlay, VisitsLeaveNothingBehind) {
  TestServer server;
  Collector player(server, {});
  auto visit = [&] {
    for (const char* screen : Screens) {
      player.Player::Opens(screen);
      player.Settles(2);
      player.Opens("EmptyView");
    }
    for (const char* screen :
         {"TutorReinforceView", "TutorSkillReinforceView", "TutorLimitBreakView", "EmptyView"})
      player.OpensFor(screen, 1001);
  };
  // Two rounds come before the count starts, so that caches filled on a first visit are not taken
  // for leftovers.
  for (int round = 0; round < 2; ++round) visit();
  Leftovers leftovers;
  for (int round = 0; round < PlaySize(2, 30); ++round) visit();
  // Each visit ends on EmptyView, so no raising screen is open when this is measured. Up to 512
  // KiB may remain.
  EXPECT_TRUE(leftovers.AreNone(512 << 10)) << "voices that are heard for the first time stay loaded";
}

TEST(RaisingLongPlay, ARestlessPlayerNeverGetsStuck) {
  TestServer server;
  Collector player(server,
                   {.gets = "61,5,1 70,20,12 20,3,1002 20,1,1004 1,50000,", .user = {{"heroExp", "5000"}}});
  size_t visit = 0;
  // The fixed seed makes a run repeatable. Each visit opens the next entry of Screens and begins
  // again after the last, with visit outliving the player who refers to it. The large stocks above
  // keep the raising screens usable for long.
  RestlessPlayer restless(player.GetDrive(),
                          {.seed = 3,
                           .enter = [&] { player.Player::Opens(Screens[visit++ % std::size(Screens)]); },
                           .stepsOfVisit = 25});
  EXPECT_TRUE(restless.Plays(PlaySize(50, 2000)));
}

}  // namespace
