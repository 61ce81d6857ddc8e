/*
 * Draws cards at the shop's machines against a test server, from the first tap to the money and
 * cards that remain. Start logs a player in; a test then reaches a machine through its banner on
 * the tab (TapOnBanner) or its row in the list (OpenList, TapInRow). A confirmed question sends
 * the draw to the server and starts the show, which the Shopper skips or watches; BackAtTheTab
 * then leaves the result for the banners. Server faults must be set before the step that is to
 * meet them. Some tests also compare the game's own profile with the server's.
 */
#include <gmock/gmock.h>

#include "app/state/GameStateController.h"
#include "engine/platform/Device.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/shop/GachaItem.h"
#include "screens/menu/frame/FooterView.h"
#include "screens/shop/Shopper.h"
#include "screens/shop/gacha/GachaRow.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/Present.h"
#include "support/RestlessPlayer.h"
#include "ui/list/SimpleListPrefab.h"

namespace {

using engine::Ref;
using engine::Scene;
using Row = GachaView::GachaItem;
using Step = Shopper::Stage;

constexpr int Light = 1, Daily = 2, Shelf = 3, Moon = 4, Friends = 5, Ticket = 6;
constexpr int64_t Day = 86400;

// With so many free diamonds and bought ones.
std::map<std::string, std::string> Diamonds(int free, int bought = 0) {
  // The bought ones are written down for both platforms but counted once in the total:
  // Diamonds(30, 100) gives 130 in all, 30 free ones and 100 in each purchased field.
  return {{"diamond", std::to_string(free + bought)},
          {"freeDiamond", std::to_string(free)},
          {"androidPurchasedDiamond", std::to_string(bought)},
          {"iosPurchasedDiamond", std::to_string(bought)}};
}

class Gacha : public testing::Test {
 protected:
  Gacha() { server.Set("bingo.counts", "0"); }
  void Start(Player::LoggedIn who, bool draws = false) {
    who.phone.draws = draws;
    player.emplace(server, who);
    player->WaitsForCalm();
    player->Waits(1.2);
  }

  // --- The tab

  static Ref<GachaItem> Banner(int machine) {
    // Without such a banner the result is an empty Ref, which the tests also read as a sign that
    // the tab is closed.
    for (const auto& banner : Scene::FindComponents<GachaItem>())
      if (banner->gachaData->id == machine) return banner;
    return {};
  }
  void TapOnBanner(int machine, const char* button) {
    ASSERT_TRUE(player->GetDrive().WaitFor([&] { return bool(Banner(machine)); }));
    player->Waits(1);
    player->GetDrive().Tap(engine::TouchReceiver::PointOn(*Banner(machine)->Object()->Find(button)).value());
  }
  // Needs the result of a draw on the screen. Light's banner is the proof of arrival whichever
  // machine was drawn, because the way leads back to all machines; a test that wants another tab
  // must choose it again.
  void BackAtTheTab() {
    player->Taps("OK");
    ASSERT_TRUE(player->GetDrive().WaitFor([] { return bool(Banner(Light)); }));
    player->WaitsForCalm();
  }

  // --- The list

  void OpenList(int machine) {
    CV::GameStateController::GetInstance()->RunState(IGameState::State::ShopMainState,
                                                     {{"MODE", "GACHA"}, {"MachineID", machine}});
    player->Waits(0.5);
    ASSERT_TRUE(player->IsAt("GachaView"));
    player->Waits(0.5);
  }
  static Ref<Row> RowOf(int machine) {
    for (const auto& item : Scene::Find("GachaView")->GetComponentBelow<SimpleListPrefab>()->GetShowItems())
      if (item.As<Row>()->machine()->id == machine) return item.As<Row>();
    return {};
  }
  void TapInRow(int machine, const char* button) {
    ASSERT_TRUE(RowOf(machine));
    player->GetDrive().Tap(RowOf(machine)->Object()->Find(button)->Path());
  }

  TestServer server;
  std::optional<Shopper> player;
};

TEST_F(Gacha, TheTabShowsTheMachinesByTheirCurrency) {
  Start({.opens = "GachaTopView"}, true);
  EXPECT_PICTURE("gacha/tab", player->Picture());
  EXPECT_FALSE(player->Sees("とくべつ", 0));
  player->Taps("無料・なかよし");
  player->Waits(1);
  EXPECT_PICTURE("gacha/tab_free", player->Picture());
  EXPECT_FALSE(Banner(Daily)->Object()->Find("Buttons/Ten")->Active());

  player->GetDrive().Tap("Tabs/Ticket");
  TapOnBanner(Ticket, "Rates");
  EXPECT_THAT(engine::Device::OpenedLinks().back(),
              testing::MatchesRegex("http://127.0.0.1:[0-9]+/html/luckydraw\\?id=6"));
  player->Answers("とじる");
  TapOnBanner(Ticket, "Buttons/One");
  EXPECT_TRUE(player->Sees("ガチャチケット:3 → 2"));
  player->Waits(0.6);
  EXPECT_PICTURE("gacha/tab_question", player->Picture());
}

TEST_F(Gacha, TenCardsAreDrawnAndTheWayLeadsBackToAllMachines) {
  Start({.user = Diamonds(30, 100)}, true);
  const int cards = Shopper::Cards();
  player->GetDrive().Tap("FOOTER/MAIN/GACHA/BTNR_GACHA_");
  TapOnBanner(Light, "Buttons/Ten");
  // Ten cards cost 50: the 30 free diamonds go first, and the missing 20 come from the 100 bought
  // ones.
  EXPECT_TRUE(player->Sees("無償夢石：30 → 0\n有償夢石：100 → 80"));
  player->Taps("OK");
  ASSERT_TRUE(player->Reaches(Step::Enter));
  EXPECT_FALSE(Banner(Light));

  EXPECT_GT(player->WatchesShow(), 0);
  ASSERT_TRUE(player->IsAt("SimpleTutorInventoryView"));
  player->Waits(1);
  EXPECT_PICTURE("gacha/result", player->Picture());
  BackAtTheTab();
  EXPECT_TRUE(Banner(Light) && Banner(Moon));
  EXPECT_EQ(Shopper::Cards(), cards + 10);
  EXPECT_EQ(Shopper::Owns().diamonds(), 80);
  EXPECT_TRUE(player->AgreesWithServer());
}

TEST_F(Gacha, FriendPointsAndTicketsPayForTheirMachines) {
  Start({.gets = "13,1050,", .opens = "GachaTopView"});
  const int cards = Shopper::Cards();
  const struct {
    const char *tab, *button;
    int machine;
    const char* question;
  } draws[] = {{"Tabs/Friend", "Buttons/Ten", Friends, "フレンドポイント:1050 → 50"},
               {"Tabs/Ticket", "Buttons/One", Ticket, "ガチャチケット:3 → 2"}};
  for (const auto& [tab, button, machine, question] : draws) {
    player->GetDrive().Tap(tab);
    TapOnBanner(machine, button);
    EXPECT_TRUE(player->Sees(question));
    player->Taps("OK");
    ASSERT_TRUE(player->SkipsShow());
    BackAtTheTab();
  }
  EXPECT_EQ(Shopper::Cards(), cards + 11);
  EXPECT_EQ(Shopper::Owns().FriendPoint, 50);
  EXPECT_TRUE(player->AgreesWithServer());
}

TEST_F(Gacha, ADoubleTapALostReplyAndAKillPayAndGrantOnce) {
  Start({.user = Diamonds(120), .opens = "GachaTopView"});
  const int cards = Shopper::Cards();
  TapOnBanner(Light, "Buttons/Ten");
  player->Waits(0.6);
  // Loses one reply to the draw. Together with the double click and the kill below, this gives
  // three chances to pay twice; 120 − 50 = 70 diamonds and ten more cards show that a single draw
  // was made.
  server.Set("fault", "drop shop/draw_card 1");
  // Both clicks go to the button itself, with no frame between them in which the dialog could
  // close.
  auto ok = Scene::FindComponents<KOVA_DialogBase>().front()->m_Dialog_EnterButton;
  ok->OnClick();
  ok->OnClick();
  if (player->Sees("もう一度", 5)) player->Taps("もう一度");
  ASSERT_TRUE(player->Reaches(Step::Enter));
  player->TapsAnywhere();

  player->KillGame();
  // The new login takes cards and diamonds from the server, so the checks read what was kept there
  // rather than what the show had left in the game.
  player->StartLoggedIn();
  EXPECT_EQ(Shopper::Cards(), cards + 10);
  EXPECT_EQ(Shopper::Owns().diamonds(), 70);
}

TEST_F(Gacha, TheFreeDrawComesBackTheNextDayAndMachinesWorkWithoutBanners) {
  server.Set("fault", "page /pictures/machine");
  Start({.owns = "30,1,4001 20,1,1001 20,1,1005 50,3,1", .user = Diamonds(4), .opens = "GachaTopView"});
  EXPECT_TRUE(player->Sees("光の本ガチャ", 0));
  for (const char* question :
       {"無料で1回引きますか？", "無償夢石：4 → 2"}) {  // and no ticket, which brings more elsewhere
    // First the day's free draw, then one for 2 diamonds. The tab is chosen again in each turn
    // because BackAtTheTab ends among all machines.
    player->Taps("無料・なかよし");
    TapOnBanner(Daily, "Buttons/One");
    EXPECT_TRUE(player->Sees(question));
    player->Taps("OK");
    ASSERT_TRUE(player->SkipsShow());
    BackAtTheTab();
  }
  EXPECT_EQ(Shopper::Owns().diamonds(), 2);

  player->ExitGame();
  player->Sleeps(Day);
  player->StartLoggedIn();
  player->Opens("GachaTopView");
  player->Taps("無料・なかよし");
  EXPECT_TRUE(player->Sees("今日は無料！"));
}

TEST_F(Gacha, ADrawMayFillTheInventoryButNotOverfillIt) {
  auto user = Diamonds(100);
  user["tutorCapacity"] = "11";
  // Two tutors (the entries that begin with 20) and ten new ones make 12, one more than the
  // capacity of 11, so the draw is refused and an extension offered.
  Start({.owns = "30,1,4001 20,1,1001 20,1,1005", .user = user, .opens = "GachaTopView"});
  server.Set("settings.diamondExtendInventory", "3");
  player->StartLoggedIn();
  player->Opens("GachaTopView");
  TapOnBanner(Light, "Buttons/Ten");
  EXPECT_TRUE(player->Sees("これ以上、住人を持てません。"));
  player->Answers("OK");
  EXPECT_TRUE(player->Sees("夢石3個で"));
  player->Answers("OK");
  EXPECT_TRUE(player->Sees("持てる数がふえました。"));
  EXPECT_TRUE(player->Sees("住人：11 → 16人", 0));
  EXPECT_EQ(Shopper::Owns().inventory.tutorCapacity(), 16);
  EXPECT_EQ(Shopper::Owns().diamonds(), 97) << "one extension, and no draw";
  player->Answers("OK");
  EXPECT_TRUE(player->Sees("無償 97／有償 0", 0));

  // Changes the game's own copy alone; the server still has 16. With 2 + 10 = 12 the draw fills
  // the inventory exactly, which is allowed, so the price is asked.
  Shopper::Owns().inventory.tutorInventory.capacity = 12;
  TapOnBanner(Light, "Buttons/Ten");
  EXPECT_TRUE(player->Sees("夢石 x 50で、10回引きますか？"));
}

TEST_F(Gacha, AFullInventoryThatCannotGrowSaysWhy) {
  auto user = Diamonds(0);
  user["tutorCapacity"] = "5";
  Start({.user = user});
  OpenList(Light);
  TapInRow(Light, "BASIC/BTN_FIRST");
  EXPECT_TRUE(player->Sees("持てる数をふやす")) << "the inventory is checked before the price";
  EXPECT_TRUE(player->Sees("所持夢石：0", 0));

  // The server's limit is now no higher than the player's capacity of 5. Nothing is left to
  // extend, so the dialog leads to the team screen to tidy up instead.
  server.Set("settings.tutorCapacity", "5");
  player->StartLoggedIn();
  player->Opens("GachaTopView");
  TapOnBanner(Light, "Buttons/One");
  EXPECT_TRUE(player->Sees("住人を整理しに行きますか？"));
  player->Answers("OK");
  EXPECT_FALSE(Banner(Light));
  EXPECT_EQ(CV::GameStateController::GetInstance()->currentState()->state, IGameState::State::TeamMainState);
}

TEST_F(Gacha, TheListShowsEachKindOfMachine) {
  Start({.gets = "13,150, 51,12,1", .opens = "GachaView"}, true);
  EXPECT_PICTURE("gacha/list", player->Picture());
  player->Taps("いつもの");
  player->Waits(0.5);
  EXPECT_PICTURE("gacha/list_normal", player->Picture());
  EXPECT_TRUE(
      Scene::Find("GachaView/SimpleListPrefab(Clone)/Scroll View/StartPoint/listItem - 0/FREE/BTN_FREE"));

  TapInRow(Friends, "BASIC/BTN_SECOND");
  EXPECT_TRUE(player->Sees("フレンドポイントが足りません。 \n現在 150\n必要1000"));
  player->Answers("OK");
  TapInRow(Daily, "FREE/INFO/BTN_DETAIL");
  player->Answers("とじる");
  EXPECT_THAT(engine::Device::OpenedLinks().back(), testing::EndsWith("/news.html"));
  player->Answers("OK");
  ASSERT_TRUE(player->IsAt("GachaView"));
  OpenList(Ticket);
  TapInRow(Ticket, "SINGLE/BTN_FIRST");
  player->Waits(0.6);
  EXPECT_PICTURE("gacha/list_question", player->Picture());
  player->Answers("キャンセル");
  RowOf(Ticket)->_ShowDetailDialog();
  player->Waits(0.6);
  EXPECT_PICTURE("gacha/list_details", player->Picture());
  player->Answers("OK");
  player->GoesBack();
  EXPECT_TRUE(player->IsAt("ShopMainView"));
  EXPECT_EQ(FooterView::Get()->selectedTap(), FooterView::Tap::Shop);
}

TEST_F(Gacha, TheListCountsATicketThatIsReceivedAboveIt) {
  Start({.owns = "50,1,1"});
  OpenList(Ticket);
  // Held across the present: this very label has to change from 1 to 1 + 4 = 5 without the list
  // being opened again.
  const Ref<engine::Label> count =
      RowOf(Ticket)->Object()->Find("SINGLE/AMOUNT/NUM")->GetComponent<engine::Label>();
  EXPECT_EQ(count->Text(), "x 1");
  ASSERT_TRUE(ReceiveAPresent(*player, server, "50,4,1"));
  EXPECT_EQ(count->Text(), "x 5");
}

TEST_F(Gacha, APoolIsDrawnDownToItsRefusalAndReset) {
  Start({.gets = "51,55,1", .user = Diamonds(40)});
  OpenList(Shelf);
  TapInRow(Shelf, "SPECIAL/EXTRA/TOTAL_BTNR_RESET");
  EXPECT_TRUE(player->Sees("本だなは、まだいっぱいです。"));
  player->Answers("OK");

  // Each turn takes ten of the hundred. Coins pay for the first five, 55 → 45 down to 15 → 5; in
  // the sixth the 5 left are too few, so the 40 free diamonds go.
  for (int draw = 0; draw < 6; ++draw) {
    TapInRow(Shelf, "SPECIAL/BTN_SECOND");
    int coins = 55 - 10 * draw;  // five are too few for ten cards, though enough for one
    EXPECT_TRUE(player->Sees(coins > 5 ? std::to_string(coins) + " → " + std::to_string(coins - 10)
                                       : "無償夢石：40 → 0"));
    player->Taps("OK");
    ASSERT_TRUE(player->SkipsShow());
    OpenList(Shelf);
  }
  // Six draws have taken 60. The pool refuses the seventh with 40 left, and the reset below brings
  // it back to 100.
  TapInRow(Shelf, "SPECIAL/BTN_SECOND");
  EXPECT_TRUE(player->Sees("本だなの本が少なくなりました。"));
  player->Answers("OK");
  EXPECT_TRUE(player->Sees("x 40", 0));
  TapInRow(Shelf, "SPECIAL/EXTRA/TOTAL_BTNR_RESET");
  player->Answers("OK");
  EXPECT_TRUE(player->Sees("x 100", 0));
}

TEST_F(Gacha, AMachineThatEndsLeavesTheList) {
  Start({.user = Diamonds(4)});
  OpenList(Moon);
  TapInRow(Moon, "BASIC/BTN_FIRST");
  EXPECT_TRUE(player->Sees("夢石が足りません。\n所持夢石：4\n(有償夢石:0)\n(無償夢石:4)"));
  player->Answers("OK");

  player->Sleeps(5 * Day);
  player->Waits(2);
  EXPECT_FALSE(RowOf(Moon));
  EXPECT_TRUE(RowOf(Light) && RowOf(Shelf));
}

TEST_F(Gacha, TheMachineThatWasConfirmedIsDrawnWhateverItsRowShowsThen) {
  Start({.gets = "51,1,1"});
  OpenList(Shelf);
  TapInRow(Shelf, "SPECIAL/BTN_FIRST");
  auto* machines = LuckyDraw::LuckyDrawMachineController::GetInstance();
  // Lets the row show another machine while the question for Shelf is still open, as a list that
  // reuses its rows may do. OK must draw from Shelf all the same: 100 − 1 = 99.
  RowOf(Shelf)->ItemCreate(machines->GetLuckyDrawMachine(Light));
  player->Taps("OK");
  ASSERT_TRUE(player->Reaches(Step::Enter));
  EXPECT_EQ(machines->GetLuckyDrawMachine(Shelf)->GetLimitedDrawRemainCount(), 99);
}

TEST_F(Gacha, AShowGoesOnWhenItsListIsGone) {
  Start({});
  OpenList(Daily);
  auto views = CV::ViewController::GetInstance();
  RowOf(Daily)->OpenDrawGachaView(
      {.drawedTutorId = {{1017}}, .newTutorId = {1017}, .drawedTutorUID = {{1017}}});
  // Takes the list away from under the running show. The show must not need it to end, to present
  // the result or to find the way back.
  views->PopView(views->GetView("GachaView"));
  ASSERT_TRUE(player->SkipsShow());
  EXPECT_TRUE(player->Sees("ホーム", 2));
  BackAtTheTab();
}

TEST_F(Gacha, BackClosesWhatLiesOverTheResultBeforeItLeadsToTheMachines) {
  Start({.opens = "GachaTopView"});
  TapOnBanner(Light, "Buttons/One");
  player->Taps("OK");
  ASSERT_TRUE(player->SkipsShow());
  player->GetDrive().Tap(engine::Vector2{95, 832});  // the card
  player->Waits(1.5);
  ASSERT_TRUE(Scene::Find("CharactorView"));
  // Each press of back closes just the topmost thing: the card's view, then the filter, and with
  // nothing left above it the result itself.
  player->GoesBack();
  player->Waits(1.5);
  player->Answers("しぼりこみ");
  player->GoesBack();
  player->Waits(1.5);
  EXPECT_TRUE(player->IsAt("SimpleTutorInventoryView"));
  player->GoesBack();
  EXPECT_TRUE(player->GetDrive().WaitFor([] { return bool(Banner(Light)); }));
}

TEST_F(Gacha, WhatTheServerRefusesIsToldAndTheTabStays) {
  Start({.opens = "GachaTopView"});
  for (auto [subcode, told] : {std::pair("170", "夢石が足りません。"),
                               {"504", "本だなの本が"},
                               {"505", "このガチャは終わりました。"}}) {
    // The 1 limits the refusal to a single request, so the last draw of the test meets a working
    // server and shows that the tab still takes orders.
    server.Set("fault", std::string("respond:0,") + subcode + " shop/draw_card 1");
    TapOnBanner(Light, "Buttons/One");
    player->Answers("OK");
    EXPECT_TRUE(player->Sees(told, 2));
    player->Answers("OK");
  }
  TapOnBanner(Light, "Buttons/One");
  player->Taps("OK");
  EXPECT_TRUE(player->SkipsShow());
}

using GachaLongPlay = Gacha;

TEST_F(GachaLongPlay, DrawsLeaveNothingBehind) {
  // 3000 diamonds pay for 60 draws of ten; the longest play needs two and then 50 more, 2600 in
  // all.
  Start({.user = Diamonds(3000), .opens = "GachaTopView"});
  auto draw = [&] {
    server.Set("seed", "5");  // always the same ten: what belongs to a card is loaded once, and kept
    TapOnBanner(Light, "Buttons/Ten");
    player->Taps("OK");
    ASSERT_TRUE(player->SkipsShow());
    server.Set("seed", "6");
    BackAtTheTab();
    player->Waits(3);
  };
  // Two draws first, so that whatever is loaded once and kept is there before Leftovers takes its
  // count.
  draw();
  draw();
  Leftovers leftovers;
  for (int i = 0; i < PlaySize(2, 50); ++i) draw();
  EXPECT_TRUE(leftovers.AreNone());
}

TEST_F(GachaLongPlay, ARestlessPlayerNeverGetsStuck) {
  Start({.gets = "13,5000, 51,50,1 6,400,", .user = Diamonds(900)});
  const char* screens[] = {"GachaTopView", "GachaView", "CoinShopView", "ShopMainView", "DrawGachaView"};
  // Counts on between visits, so the screens come in turn and the sixth visit starts over with
  // GachaTopView.
  size_t visit = 0;
  RestlessPlayer restless(player->GetDrive(),
                          {.seed = 1,
                           .enter = [&] { player->Opens(screens[visit++ % std::size(screens)]); },
                           .stepsOfVisit = PlaySize(10, 40)});
  EXPECT_TRUE(restless.Plays(PlaySize(50, 3000)));
}

}  // namespace
