/*
 * Plays the shop through its screens: a Shopper taps buttons and reads dialogs while a TestServer
 * answers, and the outcome is checked on the views, in the local profile and against the server.
 * Start comes first in a test, because the helpers that tap and scroll work through the player it
 * creates. For a purchase, TurnTo picks the page, TapOffer lets RowOf scroll to the offer and taps
 * its button, and Buy confirms the dialog. Failures are staged by setting a fault on the server
 * before the step that sends the request.
 */
#include <gmock/gmock.h>

#include "app/AppLinkHandler.h"
#include "app/GameControl.h"
#include "app/state/GameStateController.h"
#include "data/rewards/Shop.h"
#include "engine/platform/Device.h"
#include "frontend2/header/KOVAHeader.h"
#include "screens/shop/Shopper.h"
#include "screens/shop/store/CoinShopView.h"
#include "screens/shop/store/CoinShopViewUnit.h"
#include "support/Present.h"
#include "ui/list/SimpleListPrefab.h"

namespace {

using engine::Ref;
using engine::Scene;
using Page = CoinShopView::Page;

class Store : public testing::Test {
 protected:
  // Takes the login by value, so that the drawing switch can be set on it here. A test that uses
  // EXPECT_PICTURE passes true for draws.
  void Start(Player::LoggedIn who, bool draws = false) {
    who.phone.draws = draws;
    player.emplace(server, who);
    player->WaitsForCalm();
    player->Waits(1.2);
  }
  void TapOnHub(const std::string& button) { player->GetDrive().Tap("ShopMainView/SHOP/" + button); }
  void TurnTo(const char* page) {
    player->Taps(page);
    player->Waits(0.8);
  }
  // Needs a CoinShopView in the scene, as the first one found is taken without a look at whether
  // there is one.
  static Ref<CoinShopView> CoinShop() { return Scene::FindComponents<CoinShopView>().front(); }

  // Scrolls to an offer of the page.
  Ref<CoinShopViewUnit> RowOf(int offer) {
    // Tries up to 30 scroll positions on the page now shown, and leaves the list standing where
    // the offer was found.
    auto list = CoinShop()->Object()->GetComponentBelow<SimpleListPrefab>();
    for (int index = 0; index < 30; ++index) {
      list->ShowListItemAsTop(index, false);
      // The frame runs between the scroll and the reading, so that the rows read belong to the new
      // position.
      player->GetDrive().Frame();
      for (const auto& item : list->GetShowItems()) {
        auto row = item.As<CoinShopViewUnit>();
        // The right id is not enough: the button must have a place as well, since TapOffer taps
        // that same path.
        if (row->unitData->id == offer && player->GetDrive().PlaceOf(row->Object()->Path() + "/BTN_FRAME"))
          return row;
      }
    }
    // An empty Ref means that the page does not hold the offer; some tests check for just that.
    return {};
  }
  // The offer must be on the current page, because the row is used without a check for an empty
  // Ref.
  void TapOffer(int offer) { player->GetDrive().Tap(RowOf(offer)->Object()->Path() + "/BTN_FRAME"); }
  // Expects the offer's dialog to be open already. A failed ASSERT_TRUE leaves this helper but not
  // the test that called it.
  void Buy() {
    player->Taps("買う");
    ASSERT_TRUE(player->Sees("手に入れました。"));
    player->Answers("OK");
  }

  // Declared before the player, so it is destroyed after the player that was created with it.
  TestServer server;
  std::optional<Shopper> player;
};

TEST_F(Store, TheTabLeadsToTheCounterAndFromThereToAllThatIsSold) {
  Start({.gets = "51,30,2 6,20,"}, true);
  player->GetDrive().Tap("FOOTER/SHOP/BTNR_SHOP");
  ASSERT_TRUE(player->IsAt("ShopMainView"));
  player->Waits(1);
  EXPECT_PICTURE("shop/top", player->Picture());
  player->Taps("資金決済法の表示");
  EXPECT_THAT(engine::Device::OpenedLinks().back(), testing::EndsWith("/funds.html"));

  player->Taps("コインショップ");
  ASSERT_TRUE(player->IsAt("CoinShopView"));
  EXPECT_FALSE(player->Sees("スタミナ回復", 0)) << "the hub's button behind it took no touch";
  // Called for its scrolling alone, so that the picture is taken with offer 13 in the list.
  RowOf(13);
  EXPECT_PICTURE("shop/coins", player->Picture());
  TurnTo("アイテム交換");
  EXPECT_PICTURE("shop/items", player->Picture());
  TurnTo("巻物・かけら");
  EXPECT_PICTURE("shop/rolls", player->Picture());

  player->GoesBack();
  ASSERT_TRUE(player->IsAt("ShopMainView"));
  player->Taps("回復・ガチャ");
  player->Waits(1);
  EXPECT_PICTURE("shop/hub", player->Picture());
  KOVAHeader::instance()->OnClickMenu();
  player->Taps("フレンド");
  ASSERT_TRUE(player->IsAt("KOVAView"));
  player->Waits(1);
  player->GoesBack();
  ASSERT_TRUE(player->IsAt("ShopMainView"));
  TapOnHub("BTNR_EGG");
  EXPECT_TRUE(player->IsAt("GachaView"));

  player->Opens("ShopView");
  player->Waits(1);
  EXPECT_PICTURE("shop/plain_list", player->Picture());
}

TEST_F(Store, TheHubSellsWhatIsNotFullForAsLongAsDiamondsLast) {
  // Three diamonds cover three purchases, which are more capacity, stamina and tickets, and so the
  // count ends at 0.
  Start({.user = {{"diamond", "3"}, {"freeDiamond", "3"}, {"currentStamina", "1"}, {"currentTicket", "4"}},
         .opens = "ShopMainView"});
  player->Taps("持てる数をふやす");
  player->Answers("OK");
  EXPECT_TRUE(player->Sees("持てる数がふえました。"));
  player->Answers("OK");
  player->Answers("回復・ガチャ");

  const struct {
    const char *button, *bought, *isFull;
  } refills[] = {{"BTNR_ENERGY", "スタミナを回復しました。", "満タン"},
                 {"BTNR_TICKET", "チケットを回復しました。", "チケットは満タンです。"}};
  for (const auto& [button, bought, isFull] : refills) {
    TapOnHub(button);
    player->Answers("OK");
    EXPECT_TRUE(player->Sees(bought));
    player->Answers("OK");
    // The second tap meets a full gauge. In the ticket round no diamond is left by then, so the
    // message about being full also shows that this is judged before the price.
    TapOnHub(button);
    EXPECT_TRUE(player->Sees(isFull));
    player->Answers("OK");
  }
  EXPECT_EQ(Shopper::Owns().diamonds(), 0);
  EXPECT_EQ(Shopper::Owns().inventory.tutorCapacity(), 255);
  EXPECT_TRUE(player->AgreesWithServer());
}

TEST_F(Store, ADiamondBuysTheOneTicketThatWasPromisedAndWithoutOneNothingIsSold) {
  Start({.user = {{"diamond", "1"}, {"freeDiamond", "1"}, {"currentStamina", "1"}, {"currentTicket", "0"}},
         .opens = "ShopMainView"});
  player->Answers("回復・ガチャ");
  TapOnHub("BTNR_TICKET");
  EXPECT_TRUE(player->Sees("チケットが1枚ふえます。"));
  player->Answers("OK");
  player->Answers("OK");
  EXPECT_EQ(Shopper::Owns().currentTicket(), 1);

  for (const char* button : {"BTNR_ENERGY", "BTNR_TICKET"}) {
    TapOnHub(button);
    EXPECT_TRUE(player->Sees("夢石が足りません。", 2)) << button;
    player->Answers("OK");
  }
  player->Opens("ShopMainView");
  // Here the question still appears and is confirmed before the refusal, whereas the two hub
  // buttons refuse at once.
  player->Taps("持てる数をふやす");
  player->Answers("OK");
  EXPECT_TRUE(player->Sees("夢石が足りません。", 2)) << "this one the server refuses";
  player->Answers("OK");
  EXPECT_TRUE(player->IsAt("ShopMainView"));
  EXPECT_TRUE(player->AgreesWithServer());
}

TEST_F(Store, EachKindOfPriceIsConfirmedInItsOwnWordsAndPaid) {
  // The diamond value is the total: 3 free and 10 paid make 13. Offer 11 takes 5, first the 3 free
  // ones and then 2 paid ones, which leaves 8.
  Start({.owns = "30,1,4001 20,1,1001 20,1,1005 70,4,1 70,12,2 51,25,2 51,8,3 6,10,",
         .user =
             {{"diamond", "13"}, {"freeDiamond", "3"}, {"androidPurchasedDiamond", "10"}, {"soulRoll", "20"}},
         .opens = "CoinShopView"});
  const struct {
    const char* page;
    int offer;
    const char* question;
  } purchases[] = {
      {"コイン・夢石", 1, "スタミナを20回復する。"},
      {"コイン・夢石", 11, "無償夢石：3 → 0\n有償夢石：10 → 8"},
      {"アイテム交換", 16,
       "王さまのかけら x 20で\nガチャチケットを買いますか？\n持っている王さまのかけら：25"},
      {"アイテム交換", 20, "ほのおのかけら x 8で"},
      {"巻物・かけら", 22, "ばんのう巻物 x 6と\n水の経験の巻物 x 4で"},
      {"巻物・かけら", 23, "\n\n火の経験の巻物 x 10で"},
      {"巻物・かけら", 24, "\n\nばんのう巻物 x 10で"},
      {"巻物・かけら", 25, "かけら x 10で"},
      {"巻物・かけら", 10, "ばんのう巻物 x 10で"},
  };
  for (const auto& [page, offer, question] : purchases) {
    TurnTo(page);
    TapOffer(offer);
    EXPECT_TRUE(player->Sees(question, 2));
    Buy();
  }
  EXPECT_EQ(Shopper::Owns().diamonds(), 8);
  // The minus terms are the rolls asked for by offers 22, 24 and 10, and the sum is 9. Without the
  // 10 and 5 gained on the way, 4 would be left before offer 10, which asks for 10.
  EXPECT_EQ(Shopper::Owns().soulRoll(), 20 + 10 - 6 - 10 + 5 - 10);
  EXPECT_TRUE(player->AgreesWithServer());
}

TEST_F(Store, WhatIsSoldOutTooDearOrOverIsRefused) {
  Start({.user = {{"coin", "0"}, {"diamond", "20"}, {"freeDiamond", "20"}}, .opens = "CoinShopView"}, true);
  TapOffer(12);
  server.Set("fault", "drop shop/buy_item 1");
  player->Taps("買う");
  // The retry dialog is answered if it comes up, and the test goes on either way.
  if (player->Sees("もう一度", 5)) player->Taps("もう一度");
  player->Answers("OK");
  // Exactly 10 means that the offer was delivered once, even if the purchase had to be sent again.
  EXPECT_EQ(Shopper::Owns().inventory.GetItemAmount(Game::ItemType::LuckyDrawCoin, 1), 10);
  EXPECT_TRUE(RowOf(12)->mask->Active());

  // Offer 11 costs 5 diamonds, so its refusal means that fewer than 5 of the 20 are left after
  // offer 12.
  for (auto [offer, reason] :
       {std::pair(3, "コインが足りません。"), {11, "夢石が足りません。"}, {12, "もう売り切れです。"}}) {
    TapOffer(offer);
    EXPECT_TRUE(player->Sees(reason, 2));
    player->Waits(0.6);
    if (offer == 12) EXPECT_PICTURE("shop/sold_out", player->Picture());
    player->Answers("キャンセル");
  }

  // The row is fetched before the sleep and clicked directly afterwards, so the purchase is tried
  // from a row that was shown while the offer was still on sale.
  Ref<CoinShopViewUnit> weekly = RowOf(13);
  EXPECT_EQ(weekly->endTimeLBL->Text(), "2023年11月20日まで");
  player->Sleeps(6 * 86400);
  weekly->ClickBtn();
  EXPECT_TRUE(player->Sees("この商品の販売は終わりました。"));
  player->Answers("OK");
  EXPECT_FALSE(RowOf(13));
}

TEST_F(Store, AnOfferThatHasGoneLeavesTheShelfWhenItIsRefused) {
  Start({.opens = "CoinShopView"});
  server.Set("fault", "respond:0,503 shop/buy_item 1");
  TapOffer(3);
  player->Taps("買う");
  ASSERT_TRUE(player->Sees("この商品は、いまは買えません。"));
  // The new list, with offer 1 alone in it, must be in place before OK is tapped, because the
  // shelf is loaded again after that.
  server.Set("writtenReply", R"({"data":{"shopItems":["1|7,1,3|0|0|0|1,500,|0|0|0|"]}})");
  server.Set("fault", "written shop/list_item 1");
  player->Answers("OK");
  player->Waits(1);
  EXPECT_TRUE(RowOf(1));
  EXPECT_FALSE(RowOf(3));
}

TEST_F(Store, WithoutAnAnswerTheWayToItsShelvesEndsAtItsFront) {
  Start({});
  // COINSHOP stands here twice because its way depends on two requests, and each is made to fail
  // in turn.
  const std::pair<const char*, const char*> ways[] = {{"GACHA", "shop/list_luckydraw"},
                                                      {"COINSHOP", "shop/list_item"},
                                                      {"COINSHOP", "v2/tutor/list_exchange"}};
  // Besides checking the front, this returns to MyPageMainView, so that the next round starts from
  // the same screen.
  const auto goHome = [&] {
    EXPECT_TRUE(player->IsAt("ShopMainView"));
    player->GetDrive().Tap("FOOTER/MAIN/MYPAGE/BTNR_MYPAGE");
    EXPECT_TRUE(player->IsAt("MyPageMainView"));
  };
  const auto readsRefusal = [&] {
    EXPECT_TRUE(player->Sees("(ERR: 170)"));
    player->Taps("OK");
    goHome();
  };
  for (const auto& [mode, endpoint] : ways) {
    // The checks sit in shared lambdas, so the trace is what tells which endpoint a failure
    // belongs to.
    SCOPED_TRACE(endpoint);
    server.Set("fault", std::string("respond:11 ") + endpoint + " 1");
    CV::GameStateController::GetInstance()->RunState(IGameState::State::ShopMainState, {{"MODE", mode}});
    // After this fault no dialog has to be answered, unlike after error 170 below.
    goHome();
    server.Set("fault", std::string("respond:0,170 ") + endpoint + " 1");
    CV::GameStateController::GetInstance()->RunState(IGameState::State::ShopMainState, {{"MODE", mode}});
    readsRefusal();
  }
  // The same refusal, now reached through the footer's button instead of RunState.
  server.Set("fault", "respond:0,170 shop/list_luckydraw 1");
  player->GetDrive().Tap("FOOTER/MAIN/GACHA/BTNR_GACHA_");
  readsRefusal();
}

TEST_F(Store, TheOptionsChooseThePage) {
  Start({.gets = "51,25,2", .opens = "CoinShopView"});
  auto open = [&](const CV::ViewOptions& options) {
    // Goes by way of EmptyView, so that CoinShopView is entered anew with the given options.
    CV::ViewController::GetInstance()->SwitchView("EmptyView");
    player->IsAt("EmptyView");
    CV::ViewController::GetInstance()->SwitchView("CoinShopView", options);
    player->IsAt("CoinShopView");
    player->Waits(0.7);
    return CoinShop()->CurrentPage();
  };
  EXPECT_EQ(open({{"Page", Page::none}}), Page::none);
  EXPECT_EQ(open({{"Page", Page::item}, {"ItemID", 2}}), Page::item);
  TapOffer(16);
  // This check waits for the dialog. The next one allows no time, and would pass too early if the
  // dialog were not up yet.
  EXPECT_TRUE(player->Sees("を買いますか？"));
  EXPECT_FALSE(player->Sees("持っている王さま", 0)) << "the zone's own fragments";
  player->Answers("キャンセル");

  // Leaves one offer, which belongs to the coin page. The item page then has nothing to show, so
  // asking for it ends on the coin page and its tab is gone.
  ShopItemController::GetInstance()->UpdateShopItemList(
      std::vector<std::string>{"1|7,1,3|0|0|0|1,500,|0|0|0|"}, Game::ShopType::Normal);
  EXPECT_EQ(open({{"Page", Page::item}}), Page::coin);
  EXPECT_FALSE(player->Sees("アイテム交換", 0));
}

TEST_F(Store, RollsThatAreReceivedAboveTheirPageAreCountedThere) {
  Start({.user = {{"soulRoll", "0"}}, .opens = "CoinShopView"});
  TurnTo("巻物・かけら");
  // The label is kept from before the present, so the page must recolour it in place. Offer 24
  // asks for 10 rolls: 0 are too few, 777 are enough.
  const auto price = RowOf(24)->priceLBL;
  EXPECT_NE(price->GetColor(), engine::Color::White) << "too dear";
  ASSERT_TRUE(ReceiveAPresent(*player, server, "5,777,"));
  EXPECT_TRUE(player->Sees("777", 1));
  EXPECT_EQ(price->GetColor(), engine::Color::White);
}

TEST_F(Store, DiamondsAreNotSoldAndTheCallerHearsOnceThatThisWasSaid) {
  Start({}, true);
  // A counter rather than a flag, so that a callback that runs twice fails the test too.
  int closings = 0;
  GameControl::OpenDiamondShop([&] { ++closings; });
  EXPECT_TRUE(player->Sees("いまの夢石：" + std::to_string(Shopper::Owns().diamonds())));
  player->Waits(0.6);
  EXPECT_PICTURE("shop/diamonds", player->Picture());
  player->Answers("OK");
  EXPECT_EQ(closings, 1);

  AppLinkHandler::GetInstance()->DoAppLinkAction("7", "");
  player->Answers("OK");
  EXPECT_TRUE(player->IsAt("MyPageMainView"));
}

}  // namespace
