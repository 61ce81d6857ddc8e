/*
 * Sets up one player of known means and asks the model what that player may do: draw cards, buy
 * shop items, claim mail. The fixture loads a login into the profile singleton, helpers join
 * fields with "|" into the records that the controllers and FromJson parse, and the logic
 * singletons answer with a bool and write the reason through a pointer. Times are offsets from
 * Now, so a case can sit exactly on a limit. Two tests also hold pointers across list updates to
 * show that entries are refreshed in place.
 */
#include "data/Model.h"
#include "data/account/AccountReplies.h"
#include "data/player/UserProfileController.h"
#include "data/rewards/LuckyDraw.h"
#include "data/rewards/Shop.h"
#include "data/rewards/UserMail.h"

using LuckyDraw::LuckyDrawLogic;
using LuckyDraw::LuckyDrawMachineController;
using Reason = Game::ShopPurchaseReasonType;

namespace {

// The balances are the limits the cases lean on: a price of 100 coins is met and 101 isn't. The
// inventory record adds 4 exp rolls to the 7 soul rolls, which makes 11 for prices in rolls.
struct ShopTest : ModelTest {
  // A player with 100 coins, 30 diamonds and 50 friend points.
  ShopTest() {
    Server::Json::LoginJson login;
    auto& user = login.user.emplace();
    user.coin = "100";
    user.diamond = "30";
    user.friendPoint = "50";
    user.soulRoll = "7";
    user.currentStamina = "5";
    user.maxStamina = "10";
    user.currentTicket = user.maxTicket = "5";
    // All three clocks start at Now, so no time has passed that could add stamina or tickets to
    // the balances.
    user.lastStaminaRecharge = user.lastTicketRecharge = user.freeDrawCooldownTime = std::to_string(Now);
    login.itemInventory = {{"2|6|4"}};
    UserProfileController::GetInstance()->UpdateLocalProfile(login, true);
  }
  static std::string At(int seconds) { return std::to_string(Now + seconds); }
};

// ---- The gacha

// Costs of one draw, of ten, and the fallback; what the machine still holds; when it is free; draws at once.
std::string Machine(int id, int type, const char* cost, const char* multi, const char* fallback,
                    const char* left = "", int freeAt = 0, int minimum = 1, int closed = 0) {
  // The free time enters the record twice, as the 11th and the 15th field, with the closed flag
  // just before the second.
  return std::to_string(id) + "|" + std::to_string(type) + "|t|d|i|" + cost + "|" + multi + "|" + fallback +
         "|40|" + left + "|" + std::to_string(freeAt) + "|0|0|" + std::to_string(closed) + "|" +
         std::to_string(freeAt) + "|" + std::to_string(minimum) + "|3|1|p";
}

// A price is "type,amount", where type 1 is paid in coins, 2 in diamonds and 13 in friend points.
// Machine 2 asks 500 coins, more than the 100 held, so it falls back on 3 diamonds. Machine 3 asks
// the same without a fallback and is refused.
TEST_F(ShopTest, WhetherCardsCanBeDrawn) {
  LuckyDrawMachineController::GetInstance()->UpdateLuckyDrawMachineList(
      {{Machine(1, 1, "1,100", "1,1000", ""), Machine(2, 2, "1,500", "", "2,3"),
        Machine(3, 2, "1,500", "", ""), Machine(4, 3, "1,500", "", "", "", 0),
        Machine(5, 3, "1,500", "", "", "", Now + 60), Machine(6, 4, "1,1", "1,10", "", "8,3,1,0"),
        Machine(7, 5, "1,1", "1,1", ""), Machine(8, 6, "13,50", "13,500", ""),
        Machine(9, 1, "1,100", "1,10", "", "", 0, 10), Machine(10, 1, "1,1", "1,1", "", "", 0, 1, 1)}});
  struct Case {
    int machine, count;
    bool can;
    Reason reason;
  };
  // A count of 2 fits neither the single nor the ten-draw price, and ten without a ten-draw price
  // is a wrong request too. Machine 4 is free because its time is 0, while machine 5 is free in 60
  // seconds and until then needs its 500 coins. Machine 9 takes ten at once for 10 coins. The
  // unknown id 99 gets the same answer as the closed machine 10.
  for (auto [machine, count, can, reason] : {Case{1, 1, true, Reason::Asset},
                                             {1, 10, false, Reason::LackAsset},
                                             {1, 2, false, Reason::WrongRequest},
                                             {2, 1, true, Reason::FallbackAsset},
                                             {3, 1, false, Reason::LackAsset},
                                             {3, 10, false, Reason::WrongRequest},
                                             {4, 1, true, Reason::Free},
                                             {5, 1, false, Reason::LackAsset},
                                             {6, 1, true, Reason::Asset},
                                             {6, 10, false, Reason::MeetLimit},
                                             {7, 1, false, Reason::WrongRequest},
                                             {8, 1, true, Reason::Asset},
                                             {8, 10, false, Reason::LackAsset},
                                             {9, 10, true, Reason::Asset},
                                             {10, 1, false, Reason::NotAvailable},
                                             {99, 1, false, Reason::NotAvailable}}) {
    // Reset for each case, so a reason left over from the one before can't satisfy the check.
    Reason given{};
    EXPECT_EQ(LuckyDrawLogic::GetInstance()->CanDrawCard(machine, count, &given), can)
        << machine << "×" << count;
    EXPECT_EQ(given, reason) << machine << "×" << count;
  }
}

TEST_F(ShopTest, MachinesKnowWhatTheyHold) {
  auto* machines = LuckyDrawMachineController::GetInstance();
  machines->UpdateLuckyDrawMachineList(
      {{Machine(1, 1, "1,1", "", ""), Machine(2, 2, "1,1", "", "2,3"),
        Machine(4, 3, "1,1", "", "", "", Now + 60), Machine(6, 4, "1,1", "", "", "8,3,1,0")}});
  // Held until the end of the test, where it must show the numbers of a later update.
  auto pool = machines->GetLuckyDrawMachine(6);
  // The sum over the rarities: 8 + 3 + 1 + 0.
  EXPECT_EQ(pool->GetLimitedDrawRemainCount(), 12);
  EXPECT_EQ(pool->GetCardRemainCount(Game::Rare::R), 3);
  // A rarity outside the list counts as 0 cards.
  EXPECT_EQ(pool->GetCardRemainCount(Game::Rare(50)), 0);
  // The fallback for ten is derived from the one for a single draw: 3 diamonds × 10 = 30, even
  // though this machine has no ten-draw price.
  EXPECT_TRUE(machines->GetLuckyDrawMachine(2)->fallbackCostMulti->IsSameValue("2|30|", '|'));
  auto* logic = LuckyDrawLogic::GetInstance();
  Reason reason{};
  EXPECT_TRUE(logic->CanResetLuckyDrawMachine(6, &reason));
  EXPECT_FALSE(logic->CanResetLuckyDrawMachine(1, &reason));
  EXPECT_EQ(reason, Reason::WrongRequest);
  // -2 means that the free draw is still to come, -1 that the machine has none or doesn't exist.
  // The 5 is neither, so the call has to write the code itself.
  for (auto [machine, code] : {std::pair(4, -2), {1, -1}, {99, -1}}) {
    int32_t given = 5;
    EXPECT_FALSE(logic->CanFreeToDraw(machine, &given));
    EXPECT_EQ(given, code);
  }
  // Machine 4 is free from Now + 60, so the limit itself already counts as free.
  Pass(60);
  int32_t code = 5;
  EXPECT_TRUE(logic->CanFreeToDraw(4, &code) && code == 0);
  EXPECT_TRUE(logic->CanRequestAir(4, &code) && code == 0);

  machines->UpdateLuckyDrawMachineList(std::vector<std::string>());
  EXPECT_TRUE(machines->GetLuckyDrawMachine(1)) << "an empty list says nothing";
  // A list with entries replaces the old one: machine 1 is dropped, while machine 6 keeps its
  // object and takes the new count.
  machines->UpdateLuckyDrawMachineList({{Machine(6, 4, "1,1", "", "", "1")}});
  EXPECT_FALSE(machines->GetLuckyDrawMachine(1));
  EXPECT_EQ(pool->GetLimitedDrawRemainCount(), 1);
}

// ---- The shop

std::string Item(int id, const char* price, int limit = 0, int left = 0, const std::string& start = "0",
                 const std::string& end = "0") {
  // A limit of 0 means that the item isn't limited, whatever the count left, and a start or end of
  // "0" leaves that side of the sale open.
  return std::to_string(id) + "|70,5,1|" + std::to_string(limit) + "|" + std::to_string(left) + "|0|" +
         price + "|" + start + "|" + end + "|0";
}

TEST_F(ShopTest, WhetherAnItemCanBeBought) {
  struct Case {
    std::string record;
    Reason reason;
  };
  // A limited item with 0 left is refused, and so is one that starts in 5 seconds or ended a
  // second ago. Prices of type 70 are paid in rolls: 10 is within the 11 held and 12 isn't. The
  // player has nothing of type 90.
  for (const auto& [record, reason] : {Case{Item(1, "1,100"), Reason::None},
                                       {Item(1, "1,101"), Reason::LackAsset},
                                       {Item(1, "1,1", 3, 0), Reason::MeetLimit},
                                       {Item(1, "1,1", 3, 1), Reason::None},
                                       {Item(1, "1,1", 0, 0, At(5)), Reason::NotAvailable},
                                       {Item(1, "1,1", 0, 0, At(-5), At(-1)), Reason::NotAvailable},
                                       {Item(1, "70,10,2"), Reason::None},
                                       {Item(1, "70,12,2"), Reason::LackAsset},
                                       {Item(1, "90,1"), Reason::LackAsset}}) {
    Reason given{};
    EXPECT_EQ(ShopLogic::GetInstance()->CanBuyItem(*ShopItem::FromJson(record), &given),
              reason == Reason::None)
        << record;
    EXPECT_EQ(given, reason) << record;
  }
  int32_t expRolls = 0, soulRolls = 0;
  Reason reason{};
  EXPECT_TRUE(ShopLogic::GetInstance()->CanBuyItemUsingExpRoll(*ShopItem::FromJson(Item(1, "70,10,2")),
                                                               &reason, &expRolls, &soulRolls));
  // Exp rolls go first: all 4 of them, then 6 of the 7 soul rolls make up the price of 10.
  EXPECT_EQ(expRolls, 4);
  EXPECT_EQ(soulRolls, 6);
}

TEST_F(ShopTest, KeepsItsLists) {
  using Game::ShopType;
  auto* items = ShopItemController::GetInstance();
  items->UpdateShopItemList({{Item(1, "1,1"), Item(2, "1,1", 3, 2)}}, ShopType::Normal);
  // Each shop type has its own list, so id 1 can stand in both.
  items->UpdateShopItemList({{Item(1, "1,1")}}, ShopType::LevelUpItem);
  auto second = items->GetShopItemById(2, ShopType::Normal);
  second->Bought(1);
  EXPECT_EQ(second->remainCount, 1);
  // Buying more than is left stops at 0 instead of going negative.
  second->Bought(5);
  EXPECT_EQ(second->remainCount, 0);
  auto shown = second->itemToBuy;
  // With true as the last argument the list is merged: item 1 stays although it's absent, and item
  // 2 is refreshed in the object already held, along with its itemToBuy. That leaves two normal
  // items and one of the other type.
  items->UpdateShopItemList({{Item(2, "1,1", 3, 3)}}, ShopType::Normal, true);
  EXPECT_EQ(second->remainCount, 3);
  EXPECT_EQ(second->itemToBuy, shown);
  EXPECT_EQ(items->GetShopItems().size(), 3u);
  // Without that argument {} empties the list of its type and leaves the other type alone.
  items->UpdateShopItemList({}, ShopType::LevelUpItem);
  EXPECT_EQ(items->GetShopItems().size(), 2u);
  EXPECT_FALSE(items->GetShopItemById(1, ShopType::LevelUpItem));
}

TEST_F(ShopTest, AnOfferShowsItsLastDay) {
  Common::ServerTime::UpdateUserTimeZone(9);
  int32_t midnight = 1'700'060'400;  // 00:00 on the 16th of November in Tokyo
  // An offer that ends at midnight is last on sale the day before, so the date shown is the 15th,
  // not the 16th.
  EXPECT_EQ(ShopItem::FromJson(Item(1, "1,1", 0, 0, "0", std::to_string(midnight)))->endTime(),
            CV::Timestamp(midnight - 3600, 9).ToStringDate());
  EXPECT_EQ(ShopItem::FromJson(Item(1, "1,1"))->endTime(), "--");
}

// ---- Mails

TEST_F(ShopTest, RewardsOfMails) {
  struct Case {
    const char* reward;
    int expires;
    bool isClaimed, canClaim;
  };
  // A mail can still be claimed at the very second it expires. At(-Now) gives "0", which here
  // counts as long expired and not as unlimited, unlike the end of a shop item. Rewards of type 4
  // can't be claimed even in time.
  for (auto [reward, expires, isClaimed, canClaim] : {Case{"1|500|", 1, false, true},
                                                      {"1|500|", 0, false, true},
                                                      {"1|500|", -1, false, false},
                                                      {"1|500|", -Now, false, false},
                                                      {"1|500|", 1, true, false},
                                                      {"3|5|", 1, false, true},
                                                      {"4|5|", 1, false, false}}) {
    // The reward ends in a bar of its own, so with the next one it fills three fields, the last of
    // them empty.
    auto mail = UserMail::FromJson("7|1|" + std::string(reward) + "|t|m|0|" + At(expires) + "|" +
                                   (isClaimed ? "1" : "0"));
    EXPECT_EQ(mail->CanClaimReward(), canClaim) << reward << " " << expires;
  }
}

}  // namespace
