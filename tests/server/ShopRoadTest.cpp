/*
 * Plays a purchase and two card draws through the shop and lucky draw logic against the local
 * server. Each test makes an account, requests the list on offer, waits, and then compares the
 * callback's contents with what the profile holds.
 */
#include "data/rewards/LuckyDraw.h"
#include "data/rewards/Shop.h"
#include "server/ServerLayer.h"

namespace {

using Game::ItemType;
using LuckyDraw::DrawCardResult;
using LuckyDraw::LuckyDrawLogic;

using ShopRoadTest = ServerLayerTest;

TEST_F(ShopRoadTest, BuysWhatThePlayerCanPay) {
  // Set before the account is made, so that the new profile has coins to spend.
  server->Set("user.coin", "5000");
  MakeAccount("ルル");
  auto* shop = ShopLogic::GetInstance();
  shop->RequestItemList({});
  Wait();
  auto items = shop->GetAvailableShopItems();
  ASSERT_GE(items.size(), 2u);
  std::shared_ptr<ShopItem> item = items[1];
  // Taken before the purchase, as the checks below measure the difference.
  const int32_t coins = Profile()->coins(),
                owned = Profile()->inventory.GetItemAmount(ItemType::ItemConsume, 5601);
  ShopLogic::Reason reason{};
  ASSERT_TRUE(shop->CanBuyItem(*item, &reason));

  ShopLogic::Contents gained;
  shop->BuyItem(item, 3, [&](const ShopLogic::Contents& contents) { gained = contents; });
  Wait();
  ASSERT_EQ(gained.size(), 1u);
  // Three purchases of one item arrive as a single content with three times its amount.
  EXPECT_EQ(gained[0]->amount(), 3 * item->itemToBuy->amount());
  EXPECT_EQ(Profile()->coins(), coins - 3 * item->coins());
  EXPECT_EQ(Profile()->inventory.GetItemAmount(ItemType::ItemConsume, 5601), owned + gained[0]->amount());
  // The three have used up the item's limit, so the refusal is about the limit and not about
  // coins.
  EXPECT_FALSE(shop->CanBuyItem(*item, &reason));
  EXPECT_EQ(reason, ShopLogic::Reason::MeetLimit);
}

TEST_F(ShopRoadTest, DrawsWhatTheMachineOffers) {
  MakeAccount("ルル");
  auto* draws = LuckyDrawLogic::GetInstance();
  draws->RequestLuckyDrawMachineList({});
  Wait();
  auto machines = draws->GetLuckyDrawMachineList();
  ASSERT_EQ(machines.size(), 6u);
  std::shared_ptr<LuckyDraw::LuckyDrawMachine> daily = machines[1];
  LuckyDrawLogic::Reason reason{};
  EXPECT_TRUE(draws->CanDrawCard(daily->id, 1, &reason));
  EXPECT_EQ(reason, LuckyDrawLogic::Reason::Free);

  std::vector<DrawCardResult> results;
  auto take = [&](const DrawCardResult& result) { results.push_back(result); };
  // Each draw calls take once, so results[0] is the free draw and results[1] the draw of ten.
  draws->DrawCard(daily, 1, take);
  Wait();
  draws->DrawCard(machines[0], 10, take);
  Wait();
  ASSERT_EQ(results.size(), 2u);
  EXPECT_FALSE(daily->IsFreeToDrawNow());
  // The ten cards come as one group of ten uids.
  ASSERT_EQ(results[1].drawedTutorUID.size(), 1u);
  EXPECT_EQ(results[1].drawedTutorUID[0].size(), 10u);
  for (uint32_t card : results[1].drawedTutorUID[0]) EXPECT_TRUE(Profile()->inventory.GetTutorWithUid(card));
}

}  // namespace
