/*
 * Plays the card grids against a test server: filtering and sorting, sales of tutors and heroes,
 * offers, pickers and the results of a draw. A case sets up the player's cards, opens a view, taps
 * cards by id and compares the numbers, the grey cells and the dialog texts with what is expected.
 * Several cases also read coins, cards and teams from the profile and end with a restart to see
 * that the server agrees. The order of the taps matters, since the numbers on the cells follow it.
 */
#include "app/GameControl.h"
#include "data/player/UserPrefs.h"
#include "data/rewards/LuckyDraw.h"
#include "frontend2/KOVA_Manager.h"
#include "screens/inventory/Browser.h"
#include "screens/inventory/grids/InventoryPopups.h"
#include "screens/inventory/grids/SimpleTutorInventoryView.h"
#include "screens/inventory/grids/TutorInventoryView.h"
#include "screens/inventory/selling/TutorTradeView.h"
#include "server/logic/UserCardLogic.h"
#include "support/Present.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::UnorderedElementsAre;
using TutorLayout = TutorInventoryView::TutorInventoryLayout;
namespace Filter = Game::Filter;

// A new player's hero 1 leads 1001 and 1005; 1009, 1013 and 1017 stand only in the tutor team.

void OpenBatchSale(Browser& player) {
  player.Opens("TutorInventoryView",
               {{"Title", "住人の売却"}, {"TutorInventoryLayout", TutorLayout::BatchSale}});
}

// As the card's details do, before they close.
void Lock(const std::shared_ptr<Card>& card) {
  if (card->IsHero())
    static_cast<Hero&>(*card).SetFavouriteIcon(Game::FavouriteIcon::sword);
  else
    UserCardLogic::GetInstance()->SetFavouriteTutor(static_cast<Tutor*>(card.get()), true);
  // The view beneath looks at its cards again when it comes to the front, and the tests below
  // expect a locked card to leave the selection then. Without this call the lock would be set but
  // the open grid wouldn't have been told.
  CV::ViewController::GetInstance()->topView()->BecomeFront();
}

TEST(CardGrids, AFilterButtonNarrowsItsGroupUntilAllOrNoneAreChosen) {
  // A press may change the button's own group alone, so the bits of Others are set before each
  // press and must come back as they were. Within the group, a press on the full set leaves just
  // the pressed one, and taking away the last one fills the set again: Three, then Male gives
  // Male, and Male once more gives Three.
  constexpr uint64_t Three = Filter::Male | Filter::Female | Filter::Undefine, Others = Filter::All & ~Three;
  const struct {
    uint64_t before, pressed, after;
  } cases[] = {{Three, Filter::Male, Filter::Male},
               {Filter::Male, Filter::Male, Three},
               {Filter::Male, Filter::Female, Filter::Male | Filter::Female},
               {Filter::Male | Filter::Female, Filter::Male, Filter::Female},
               {Filter::Male | Filter::Female, Filter::Undefine, Three}};
  Drive drive({.draws = false});
  auto button = engine::SceneObject::Create("Button")->AddComponent<HeroInventoryFilterViewButton>();
  button->group = Three;
  for (const auto& test : cases) {
    button->filter = test.pressed;
    EXPECT_EQ(button->Pressed(Others | test.before), Others | test.after);
  }
}

TEST(CardGrids, OrderAndFilterAreKeptForEachUse) {
  TestServer server;
  Browser player(server, {.gets = Browser::Everybody(3), .levels = "1008:60 1007:20"}, true);
  player.Touches("HERO/BTNR_LIST");
  EXPECT_PICTURE("inventory/heroes", player.Picture());
  player.Touches("BTN_SWITCH_SELECTED_G00");
  EXPECT_EQ(player.Listed().size(), 25u) << "a card that is only a look is left out";
  EXPECT_EQ(player.Reads("LBL_Capacity"), "26/250");
  EXPECT_PICTURE("inventory/tutors", player.Picture());
  // The cell is looked up by its full path and then by its place, since both are relied on from
  // outside the grid. A renamed row or a cell that moves by 25 or more fails here.
  auto second =
      player.Find("GroupMid/SimpleGridPrefab(Clone)/Scroll View/StartPoint/listItem - 0/gridItem - 1");
  ASSERT_TRUE(second && second->GetComponent<engine::Button>() && second->Find("CardIcon(Clone)"));
  EXPECT_LT((player.PlaceOfCard(player.Listed()[1]) - engine::Vector2{220, 828}).Length(), 25)
      << "where the lessons point";

  player.Touches("BTN_Filter");
  // By the rule of the first test, BTN_Rare_0 narrows its group to itself and BTN_Rare_1 then
  // joins it, so two of them stay chosen.
  player.TapsButtons({"BTN_Element_0", "BTN_Rare_0", "BTN_Rare_1"});
  EXPECT_PICTURE("inventory/filter", player.Picture());
  player.Touches("BottomGo/BTN_Confirm");
  EXPECT_THAT(player.Listed(), UnorderedElementsAre(1007, 1008, 1026));

  player.Touches("BTN_Sort");
  player.Touches("UI_F06/BTN_ATK");
  EXPECT_PICTURE("inventory/sort", player.Picture());
  player.Touches("BottomGo/BTN_Confirm");
  EXPECT_THAT(player.Listed(), ElementsAre(1008, 1007, 1026));
  // While the cards are sorted by attack, the label that otherwise holds the level shows the
  // attack.
  EXPECT_EQ(player.Cells()[0]->cardIcon->level()->Text(), player.Cards().GetTutor(1008)->atk().ToString());
  // This turns the order round at once, without a confirmation. The choice of the level after it
  // is left by going back and must have no effect.
  player.Touches("BTN_SortOrder");
  player.Touches("BTN_Sort");
  player.Touches("UI_F06/BTN_LV");
  player.GoesBack();
  // With levels 20 and 60, 1007 and 1008 would stand the same way by level, so it is the stored
  // order read below that shows that attack has been kept.
  EXPECT_THAT(player.Listed(), ElementsAre(1026, 1007, 1008));

  player.StartLoggedIn(IGameState::State::TeamMainState);
  EXPECT_EQ(UserPrefs::GetOrderType("TutorAllView"), Game::Order::AtkAscending);
  // The heroes have an order of their own, which sorting the tutors must not touch.
  EXPECT_EQ(UserPrefs::GetOrderType("HeroAllView"), Game::Order::CreateTimeDesending);
  player.OpensSample("SimpleTutorInventoryView");
  // Another view of the same tutors comes up with the same filter and order.
  EXPECT_THAT(player.Listed(), ElementsAre(1026, 1007, 1008));
  player.Touches("BTN_Filter");
  // The two buttons chosen before are still on: 0 goes and leaves 1, 3 joins it, then 1 goes and
  // leaves 3. Together with BTN_Gender_2 that fits no card.
  player.TapsButtons({"BTN_Rare_0", "BTN_Rare_3", "BTN_Rare_1", "BTN_Gender_2", "BottomGo/BTN_Confirm"});
  EXPECT_PICTURE("inventory/nobody", player.Picture());
  player.TapsButtons({"BTN_Filter", "BTN_RESET", "BTN_Cancel"});
  EXPECT_EQ(player.Listed().size(), 25u) << "cancelling doesn't undo a reset";
}

TEST(CardGrids, NothingIsSeenBeforeTheGridSlidesIn) {
  TestServer server;
  Browser player(server, {.phone = {.draws = false}});
  OpenBatchSale(player);
  auto view = CV::ViewController::GetInstance()->topView();
  // The reset puts the open view back to its state before the entrance. The widgets are read
  // straight after it, as time passing in between could let some of them appear.
  view->Reset(view->viewOptions());
  for (const auto& widget : view->Object()->GetComponentsBelow<engine::Widget>())
    EXPECT_EQ(widget->FinalAlpha(), 0) << widget->Object()->Name();
}

TEST(CardGrids, WhoSellsAMemberOfARaisingTeamIsToldSo) {
  TestServer server;
  Browser player(server, {.phone = {.draws = false}});
  OpenBatchSale(player);
  // 1009 is in no hero team, so it can be chosen, but it does stand in the tutor team, which the
  // question has to mention.
  player.TapsCards({1009});
  player.Touches("SELL/BTN_OK");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("育成チームから"));
}

TEST(CardGrids, TheSaleOfOneTellsHowManyOfTheSameStay) {
  TestServer server;
  Browser player(server, {.gets = "20,3,1022"});
  OpenBatchSale(player);
  // Three copies are owned and one is sold in each round, so the question speaks of two left, then
  // one, then none. The sales are really made, and the next round starts from what the last one
  // left.
  for (const char* left : {"あと2人のこります", "あと1人のこります", "いなくなります"}) {
    player.TapsCards({1022});
    player.Touches("SELL/BTN_OK");
    EXPECT_THAT(TopDialog::Text(), HasSubstr(left));
    player.Presses("LABEL_OK");
    player.Settles();
    player.Presses("LABEL_BACK");
  }
}

TEST(CardGrids, TheSaleOfSeveralCountsAndMarksThoseWhoGoForGood) {
  TestServer server;
  Browser player(server, {.gets = "20,2,1022 20,3,1023 20,1,1024"});
  OpenBatchSale(player);
  // Chooses the cards, opens the question and counts the marks in it, then declines and taps the
  // same cards again to take them out. Cards chosen before the call stay chosen and count in the
  // question too.
  const auto asks = [&](const CardIds& ids, const std::string& text, int marked) {
    player.TapsCards(ids);
    player.Touches("SELL/BTN_OK");
    EXPECT_THAT(TopDialog::Text(), HasSubstr(text));
    int marks = 0;
    TopDialog::EachText([&](const std::string& mark, const auto& object) {
      // The marks can be in the dialog without being shown, so only those active in the scene add
      // one.
      marks += mark == "おわかれ" && object->ActiveInScene();
    });
    EXPECT_EQ(marks, marked) << text;
    player.Presses("LABEL_NO");
    player.TapsCards(ids);  // nobody is chosen any more
  };
  asks({1022, 1023}, "同じ住人がのこります", 0);
  // 1022 has a second copy and isn't marked, while 1009 and 1024 are the last of their kind, which
  // makes two.
  asks({1022, 1009, 1024}, "「おわかれ」の2人は、\nいなくなります", 2);
  asks({1013, 1009}, "「おわかれ」の2人は、\nいなくなります", 2);
  // 1024 is chosen as a single copy and a second one arrives while the sale is open. With 1022 and
  // 1009 added, 1009 alone goes for good. A count taken from the time of the choice would give
  // two.
  player.TapsCards({1024});
  ASSERT_TRUE(ReceiveAPresent(player, server, "20,1,1024"));
  asks({1022, 1009}, "「おわかれ」の1人は、\nいなくなります", 1);
}

TEST(CardGrids, ABatchSaleGivesWhatItShows) {
  TestServer server;
  Browser player(server,
                 {.gets = Browser::Everybody(), .levels = "1004:5", .user = {{"helperCharacter", "1013,1"}}},
                 true);
  // The coins are kept as a starting value, so that the sums below don't depend on what a new
  // player owns.
  const int32_t coins = player.Coins();
  OpenBatchSale(player);
  // 1001 and 1005 stand in the hero team and 1013 is the helper set up above. The members that are
  // just in the tutor team stay free to be sold.
  EXPECT_THAT(player.Disabled(), ElementsAre(1001, 1005, 1013));
  EXPECT_PICTURE("inventory/sale_empty", player.Picture());
  // With nobody chosen, the button must not open a question.
  player.Touches("SELL/BTN_OK");
  EXPECT_EQ(TopDialog::Text(), "");

  // Of the twelve taps, 1001 is refused as a member and the next ten are taken. 1014 would be the
  // eleventh, so it gets no number and turns grey like the other cells that can't be added.
  player.TapsCards({1001, 1002, 1003, 1004, 1006, 1007, 1008, 1009, 1010, 1011, 1012, 1014});
  EXPECT_THAT(player.Disabled(), testing::Contains(1014)) << "ten are chosen";
  player.TapsCards({1003});
  // Taking out 1003 closes the gap in the numbers, and with nine chosen the cells that were grey
  // for want of room are free again.
  EXPECT_THAT(player.Numbered(), ElementsAre(1002, 1004, 1006, 1007, 1008, 1009, 1010, 1011, 1012));
  EXPECT_THAT(player.Disabled(), ElementsAre(1001, 1005, 1013));
  EXPECT_EQ(player.Reads("COIN_GET_TXT_NUMBER"), "6,000");
  EXPECT_PICTURE("inventory/sale", player.Picture());
  player.Touches("SELL/BTN_OK");
  EXPECT_THAT(TopDialog::Text(), testing::AllOf(HasSubstr("住人9人"), HasSubstr("レアリティの高い"),
                                                HasSubstr("強化済み"), Not(HasSubstr("限界突破済"))));
  EXPECT_PICTURE("inventory/sale_question", player.Picture());

  // The first request for the sale is dropped and the player has to ask again. The coins and the
  // rolls must still come just once.
  server.Set("fault", "drop v2/tutor/batch_sell 1");
  player.Presses("LABEL_OK");
  player.Taps("もう一度");
  ASSERT_TRUE(player.Sees("売却しました"));
  EXPECT_THAT(TopDialog::Text(),
              testing::AllOf(HasSubstr("黄金の大巻物 x 11"), HasSubstr("獲得コイン 6000")));
  EXPECT_EQ(player.Coins(), coins + 6000);
  EXPECT_EQ(player.Cards().GetItemAmount(Game::ItemType::ExpRoll, 20), 11);
  player.Settles();
  player.Presses("LABEL_BACK");
  EXPECT_THAT(player.Numbered(), IsEmpty());
  // 1009 was owned twice, once from the start and once from the gift, so one copy is still listed.
  // 1002 was owned once and is gone.
  EXPECT_THAT(player.Listed(), testing::AllOf(testing::Contains(1009), Not(testing::Contains(1002))));

  player.TapsCards({1009});
  player.Touches("SELL/BTN_OK");
  // The second tap must not sell again: 1009 brings 50, so the coins end at 6000 + 50 above the
  // start.
  player.PressesTwice("LABEL_OK");
  EXPECT_EQ(player.Coins(), coins + 6050);
  // The last 1009 leaves a 0 in its slot of the tutor team, and the others don't move up. That is
  // why 1013 is still found at index 3.
  EXPECT_THAT(player.Teams(), HasSubstr("1001,1005,0,1013,1017"));
  EXPECT_EQ(LocalPlayer::Profile().tutorTeams()[0]->GetCardAtIndex(3), player.Cards().GetTutor(1013));
  player.ExpectsTheSameAfterARestart();
}

TEST(CardGrids, ALockedCardLeavesTheSelectionAndNoGuardFalls) {
  TestServer server;
  Browser player(server, {.gets = "20,1,1001 20,2,1002 20,2,1003 20,1,1004 20,2,1006"});
  OpenBatchSale(player);
  // 1002, 1003 and 1006 are owned twice and 1004 once, which decides who is still chosen after the
  // lock below.
  player.TapsCards({1002, 1003, 1004, 1006});
  Lock(player.Cards().GetTutor(1003));
  EXPECT_THAT(player.Numbered(), ElementsAre(1002, 1006)) << "and so does one without a spare copy";
  EXPECT_THAT(player.Disabled(), testing::Contains(1001)) << "a member, though it has one";
  // The sum follows the selection down to the two cards that are left, without a further tap.
  EXPECT_EQ(player.Reads("COIN_GET_TXT_NUMBER"), "300");
  player.TapsCards({1004, 1003});
  // 1004 comes back at the end, after 1006, and not at its old place.
  EXPECT_THAT(player.Numbered(), ElementsAre(1002, 1006, 1004)) << "all but the locked one can come back";
  player.Touches("SELL/BTN_SMALLYELLOW");
  EXPECT_THAT(player.Numbered(), IsEmpty());

  player.StartLoggedIn(IGameState::State::TeamMainState);
  player.OpensSample("ReinforceTutorInventoryView");
  // The lock on 1003 is still known after the new login and blocks the card in this view too.
  EXPECT_THAT(player.Disabled(), ElementsAre(1001, 1003, 1005));
  player.TapsCards({1002, 1004, 1009});
  Lock(player.Cards().GetTutor(1002));
  // Here 1004 and 1009 keep their numbers though there is just one of each. Unlike in the sale
  // above, the lock takes out nobody but the locked card.
  EXPECT_THAT(player.Numbered(), ElementsAre(1004, 1009));
}

TEST(CardGrids, WhoBecomesTheHelperOrTheFavouriteLeavesTheSale) {
  TestServer server;
  Browser player(server, {});
  OpenBatchSale(player);
  player.TapsCards({1009, 1013, 1017});
  // Both cards are chosen for the sale before their details are opened, so the change made there
  // has to reach a selection that already exists.
  for (const auto& [id, choice] : {std::pair(1009, "Card/Help"), {1017, "Card/Like"}}) {
    player.GetDrive().Press(player.PlaceOfCard(uint32_t(id)));
    // The finger stays down long enough to count as a long press, which opens the details instead
    // of changing the choice.
    player.Waits(0.8);
    player.GetDrive().Release(player.PlaceOfCard(uint32_t(id)));
    player.Settles(2);
    player.Touches(choice);
    player.Touches("Card/Close");
  }
  EXPECT_THAT(player.Numbered(), ElementsAre(1013));
  EXPECT_THAT(player.Disabled(), UnorderedElementsAre(1001, 1005, 1009, 1017));
}

TEST(CardGrids, ALongPressOpensTheDetailsAndChoosesNothing) {
  TestServer server;
  Browser player(server, {.gets = "20,2,1002"});
  OpenBatchSale(player);
  // The first time, the card's figure is still to be loaded when the finger lets go.
  for (const char* figure : {"new", "known"}) {
    player.GetDrive().Press(player.PlaceOfCard(1002));
    player.Waits(0.6);
    // Letting go must not count as a tap on the cell, or 1002 would have a number once the details
    // are closed.
    player.GetDrive().Release(player.PlaceOfCard(1002));
    player.Settles();
    EXPECT_TRUE(player.Find("Card/Lock")) << figure;
    player.GoesBack();
    EXPECT_THAT(player.Numbered(), IsEmpty()) << figure;
  }
  player.TapsCards({1002});
  // A short tap still chooses after the long presses, so these haven't left the cell blocked.
  EXPECT_THAT(player.Numbered(), ElementsAre(1002));
}

TEST(CardGrids, HeroesAreSoldUnlessTheServerRefuses) {
  TestServer server;
  Browser player(server, {.gets = "30,4,4003"}, true);
  const int32_t coins = player.Coins();
  player.OpensSample("HeroSale");
  // The button is off as long as nobody is chosen.
  EXPECT_FALSE(player.Find("BTN_Confirm")->GetComponent<engine::Button>()->Enabled());
  // The four new heroes have the ids 2 to 5 beside the first one. Hero 1 leads a team and gets no
  // number, the others are numbered in the order of the taps, and the lock then takes 3 out.
  player.TapsCards({1, 4, 3, 2});
  Lock(player.Cards().GetHero(3));
  EXPECT_THAT(player.Numbered(), ElementsAre(4, 2));
  player.Settles();
  EXPECT_PICTURE("inventory/hero_sale", player.Picture());
  player.Touches("BTN_Confirm");
  player.Presses("LABEL_OK");
  EXPECT_THAT(player.Listed(), UnorderedElementsAre(1, 3, 5));
  // Heroes 4 and 2 bring 1000 each.
  EXPECT_EQ(player.Coins(), coins + 2000);
  EXPECT_EQ(player.Reads("LBL_Capacity"), "3");

  // Just the profile in the game puts hero 5 at the head of the team, which frees hero 1 in the
  // grid. The server still has hero 1 as the leader and refuses the sale.
  LocalPlayer::Profile().teams()[0]->SetCardUidAtIndex(5, 0);  // the server knows better
  player.TapsCards({1});
  player.Touches("BTN_Confirm");
  player.Presses("LABEL_OK");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("売却できません"));
  EXPECT_EQ(player.Cards().heroCount(), 3);
  // The collector's own check is called by name, because the team changed above is known to the
  // game alone and the check of Browser, which compares the teams, would fail.
  player.Collector::ExpectsTheSameAfterARestart();
  EXPECT_EQ(player.Cards().GetHero(3)->GetFavouriteIcon(), Game::FavouriteIcon::sword);
}

TEST(CardGrids, AFullInventorySellsEvenTheFavouriteHeroAndOnlyOnce) {
  TestServer server;
  Browser player(server, {.gets = "30,2,4003", .user = {{"favoriteCharacter", "2,2"}}});
  const int32_t coins = player.Coins();
  // The case is worth nothing unless hero 2 really is the favourite at the start, hence an
  // assertion that ends it.
  ASSERT_EQ(LocalPlayer::Profile().FavoriteCardID(), 2u);
  GameControl::GetInstance()->HeroInventoryIsFullFlow();
  player.Settles();
  player.Presses("LABEL_SELL_HERO");
  player.TapsCards({2});
  player.Touches("BTN_Confirm");
  server.Set("fault", "drop hero/sell 1");
  player.Presses("LABEL_OK");
  player.Taps("もう一度");
  player.Settles();
  // Selling the favourite clears the setting, so that it doesn't point to a hero who is gone.
  EXPECT_EQ(LocalPlayer::Profile().FavoriteCardID(), 0u);

  player.TapsCards({3});
  player.Touches("BTN_Confirm");
  player.PressesTwice("LABEL_OK");
  EXPECT_EQ(TopDialog::Text(), "");
  EXPECT_THAT(player.Listed(), ElementsAre(1));
  // Two heroes at 1000 each: neither the repeated request for hero 2 nor the second tap for hero 3
  // has paid twice.
  EXPECT_EQ(player.Coins(), coins + 2000);
  player.GoesBack();
  EXPECT_EQ(player.Screen(), "TeamMainView");
  player.ExpectsTheSameAfterARestart();
}

TEST(CardGrids, ARefusedBatchSaleIsToldAndCanBeMadeAgain) {
  TestServer server;
  Browser player(server, {});
  const int32_t coins = player.Coins();
  OpenBatchSale(player);
  // The same steps are taken twice, first with the refusal and then without it, to show that the
  // grid is as usable as before.
  auto sell = [&] {
    player.TapsCards({1009});
    player.Touches("SELL/BTN_OK");
    player.Presses("LABEL_OK");
  };
  server.Set("fault", "respond:0,520 v2/tutor/batch_sell 1");
  sell();
  EXPECT_THAT(TopDialog::Text(), HasSubstr("売却できません"));
  player.Presses("LABEL_OK");
  // After a refusal the selection and the sum start from nothing, so the second run has to choose
  // 1009 again.
  EXPECT_THAT(player.Numbered(), IsEmpty());
  EXPECT_EQ(player.Reads("COIN_GET_TXT_NUMBER"), "0");
  EXPECT_EQ(player.Coins(), coins);
  sell();
  EXPECT_EQ(player.Coins(), coins + 50);
}

TEST(CardGrids, AnOfferTicksOneHeroHoweverTheGridScrolls) {
  TestServer server;
  Browser player(server, {.gets = "30,44,4003"}, true);
  // Collects what the callbacks say in the order in which they come.
  std::string heard;
  CV::ViewController::GetInstance()->PushView(
      "HeroInventoryView", {{"Title", "ヒーローをえらぶ"},
                            {"BackView", "POP"},
                            {"InventoryLayout", InventoryLayout::Offer},
                            {"SelectedCardMax", 1},
                            {"OfferBackAction", engine::Action<>([&] { heard += "closed "; })},
                            {"OfferEndAction", engine::Action<std::shared_ptr<Hero>>([&](auto hero) {
                               heard += std::to_string(hero->id());
                             })}});
  player.Settles();
  auto scroll = [&](float by) {
    player.GetDrive().Drag({320, 600 - by}, {320, 600 + by});
    player.Settles(3);
  };
  player.TapsCards({2, 2});
  // The second tap on the same hero takes the tick away.
  EXPECT_THAT(player.Ticked(), IsEmpty());
  // Hero 1 leads a team and can't take the tick. Hero 40 below can, and with one place to fill it
  // replaces hero 2.
  player.TapsCards({2, 1});
  EXPECT_THAT(player.Ticked(), ElementsAre(2));
  EXPECT_PICTURE("inventory/offer", player.Picture());
  scroll(250);
  player.TapsCards({40});
  EXPECT_THAT(player.Ticked(), ElementsAre(40));
  scroll(-250);
  // Scrolled back, no cell shows 40, and the cells in view must not have kept its tick. The choice
  // itself lives on, as the answer at the end shows.
  EXPECT_THAT(player.Ticked(), IsEmpty());
  player.Touches("BTN_Confirm");
  player.Presses("LABEL_OK");
  // The view is closed before the chosen hero is handed over, so the receiver can open something
  // of its own.
  EXPECT_EQ(heard, "closed 40");
}

TEST(CardGrids, APushedPickerKeepsTheScreenBeneathOverItsTabs) {
  TestServer server;
  Browser player(server, {});
  std::vector<std::pair<uint32_t, int32_t>> picks;
  CV::ViewController::GetInstance()->PushView(
      "HeroInventoryView", {{"BackView", "POP"},
                            {"InventoryLayout", InventoryLayout::Favorite},
                            {"SelectedCardMax", 1},
                            {"BulkSetting", true},
                            {"CardChangeMember", FavouritePicked([&](uint32_t id, int32_t kind) {
                               picks.emplace_back(id, kind);
                             })}});
  player.Settles();
  // The picker stays open after a pick, even with a maximum of one, so several picks are reported
  // one by one. The first of them is the cell of the card 0.
  player.TapsCards({0, 1});
  player.Touches("BTN_SWITCH_SELECTED_G00");
  player.TapsCards({1005});
  // The second number tells the kinds apart: 0 for nobody, 2 for a hero, 1 for a tutor.
  EXPECT_THAT(picks, ElementsAre(std::pair(0u, 0), std::pair(1u, 2), std::pair(1005u, 1)));
  // One step back leaves the picker from its second tab and must not stop at the first.
  player.GoesBack();
  EXPECT_EQ(player.Screen(), "TeamMainView");
}

TEST(CardGrids, ADrawListsOnlyItsOwnCards) {
  TestServer server;
  Browser player(server, {.gets = "20,1,1025 20,1,1008 30,1,4003"}, true);
  auto show = [&](LuckyDraw::DrawCardResult draw) {
    player.Opens("SimpleTutorInventoryView",
                 {{"Title", "ガチャの結果"},
                  {"BackView", "GachaView"},
                  {"InventoryLayout", InventoryLayout::ViewOnly},
                  {"SelectedCardMax", 0},
                  {"TutorInventoryLayout", SimpleTutorInventoryView::TutorInventoryLayout::GachaResult},
                  {"GachaResult", std::make_shared<LuckyDraw::DrawCardResult>(std::move(draw))}});
  };
  // 1020 and 77 are named by the draw but not owned, so they are left out below.
  show({.newTutorId = {1008, 1025},
        .newHeroId = {2, 77},
        .drawedTutorUID = {{1008, 1001}, {1020, 1001, 1025}}});
  // The two groups are listed as one, in the drawn order read backwards, and 1001 appears twice
  // because it was drawn twice.
  EXPECT_THAT(player.Listed(), ElementsAre(1025, 1001, 1001, 1008));
  EXPECT_PICTURE("inventory/draw", player.Picture());
  player.Touches("GroupMid/GroupFadein/BTN_Confirm");
  EXPECT_EQ(player.Screen(), "HeroInventoryView");
  EXPECT_THAT(player.Listed(), ElementsAre(2));
  show({.drawedTutorUID = {{1005}}});
  // A second draw must not show cards of the first.
  EXPECT_THAT(player.Listed(), ElementsAre(1005));
}

TEST(CardGrids, TheScreensThatNoButtonOpens) {
  TestServer server;
  Browser player(server, {.gets = "30,1,4003 20,1,1004 20,2,1022", .user = {{"soulRoll", "3500"}}}, true);
  for (auto [sample, picture] :
       {std::pair("TutorGallery", "gallery"), {"TutorBuy", "buy"}, {"TutorSellView", "sell_dialog"}}) {
    player.OpensSample(sample);
    EXPECT_PICTURE(std::string("inventory/") + picture, player.Picture());
    // One step back from each of these has to lead to the team page, with nothing left open in
    // between.
    player.GoesBack();
    EXPECT_EQ(player.Screen(), "TeamMainView") << sample;
  }
  player.OpensSample("TeamInventoryOffer");
  player.TapsCards({2, 1004});
  EXPECT_PICTURE("inventory/mixed_offer", player.Picture());

  uint32_t picked = 0;
  player.Opens("TeamInventoryView", {{"InventoryLayout", InventoryLayout::ChooseOne},
                                     {"SelectedCardMax", 1},
                                     {"CurrentCard", 1u},
                                     {"SelectingList", CardIds{1, 1001}},
                                     {"CardChangeMember", CardPicked([&](uint32_t id) { picked = id; })}});
  // The list given as already selected is what blocks cards here, and the current card is part of
  // it.
  EXPECT_THAT(player.Disabled(), ElementsAre(1, 1001));
  player.TapsCards({2});
  // The arrows compare hero 2 with the current card, hero 1: 600 less in one value and 106 more in
  // the other.
  EXPECT_EQ(player.Reads("TO_HP"), "▼ 600");
  EXPECT_EQ(player.Reads("TO_SPD"), "▲ 106");
  EXPECT_PICTURE("inventory/replacement", player.Picture());
  player.Presses("LABEL_OK");
  EXPECT_EQ(picked, 2u);

  player.OpensSample("TutorTradeView");
  EXPECT_PICTURE("inventory/trade", player.Picture());
  player.Presses("UI_G09S_5");
  player.Presses("LABEL_OK");
  EXPECT_EQ(LocalPlayer::Profile().soulRoll(), 3650);
  // Counts the copies beyond the first: two were owned, one is traded, so none is left over. The
  // trade has brought 150.
  EXPECT_EQ(player.Cards().GetTutor(1022)->numDuplicatedCards, 0);

  player.OpensSample("TutorTradeBuy");
  // Calls the handler directly and sends no release, so the amount goes on rising by itself while
  // time passes.
  CV::ViewController::GetInstance()->GetView("TutorTradeView").As<TutorTradeView>()->OnPressUp();
  player.Waits(0.45);
  EXPECT_EQ(player.Reads("TXT_AMOUNT"), "x 2");
  player.Waits(2);
  // 3,000 for three is 1,000 each, and a fourth would need 4,000 with 3,650 at hand, so the amount
  // stops there.
  EXPECT_EQ(player.Reads("TXT_TOTAL"), "3,000");
  player.Presses("UI_G09B_5");
  player.Presses("LABEL_OK");
  EXPECT_EQ(player.Cards().GetTutor(1022)->numDuplicatedCards, 3);
  player.ExpectsTheSameAfterARestart();
}

}  // namespace
