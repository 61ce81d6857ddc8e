/*
 * Runs one player through a server's shop: drawing cards, buying offers, extending the inventory
 * and reading the page of rates. Begin fixes the clock and seed and empties the purse before it
 * registers the player, so that each test pays from the gifts it hands out. Tests then move the
 * clock to reach new periods, and tell refusals apart by their subcodes. The long test compares
 * many draws with the shares the page promises.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <regex>

#include "services/GameClient.h"
#include "support/LongPlay.h"

namespace {

using Json = GameClient::Json;
using testing::HasSubstr;

class ShopServerTest : public testing::Test {
 protected:
  // These hours are nine ahead of UTC; NextMorning is sixteen hours after Wednesday noon.
  static constexpr int64_t Wednesday = 1700017200, Day = 86400, NextMorning = 1700074800;  // noon; 4 o'clock

  // The user settings come before the registration, and the gift after it because it needs the
  // uid. Tests that need other starting values set them before calling this.
  void Begin(const std::string& gifts) {
    server.Set("clock", std::to_string(Wednesday));
    server.Set("seed", "3");
    server.Set("user.diamond", "0");
    server.Set("user.freeDiamond", "0");
    player.RegisterAndLogin("ルル");
    if (!gifts.empty()) server.Set("give " + player.uid, gifts);
  }
  Json Draw(int machine, int cards) {
    return player.AccountCall(machine == 3 ? "shop/gacha" : "shop/draw_card",
                              {{"machineId", std::to_string(machine)}, {"quantity", std::to_string(cards)}});
  }
  Json Buy(int offer) {
    return player.AccountCall("shop/buy_item", {{"shopItemId", std::to_string(offer)}, {"quantity", "1"}});
  }
  void GoTo(int64_t time) {
    server.Set("clock", std::to_string(time));
    player.LastCall("user/login");
  }
  // Needs no registered player: the test of the rate page browses without Begin.
  httplib::Result Browse(const std::string& path) {
    return httplib::Client(player.Setting("page-server")).Get(path);
  }

  // Declared before the player, who is built from it and is destroyed first.
  ServerProcess server;
  GameClient player{server};
};

TEST_F(ShopServerTest, EachMachineTakesItsPriceAndAnswersWithAllMachines) {
  Begin("");
  const struct {
    int machine, cards;
    const char *price, *member;
  } draws[] = {{1, 1, "2,5,", "diamond"},
               {4, 10, "2,80,", "diamond"},
               {5, 1, "13,100,", "friendPoint"},
               {5, 10, "13,1000,", "friendPoint"},
               {3, 10, "2,40,", "diamond"}};  // its fallback
  // The purse is empty at the start of each pass, so the first draw is refused. The gift is the
  // exact price, and a balance of 0 afterwards proves that just this was taken.
  for (const auto& [machine, cards, price, member] : draws) {
    EXPECT_EQ(Subcode(Draw(machine, cards)), 170) << machine;
    server.Set("give " + player.uid, price);
    const Json reply = Draw(machine, cards);
    EXPECT_EQ(reply["user"][member], "0") << machine;
    EXPECT_EQ(reply["data"]["machines"].size(), 6u);
  }
  // 1 card of machine 1 and 10 each of machines 4 and 3 make 21; the 11 drawn for friend points
  // are left out.
  EXPECT_EQ(player.AccountCall("user/portfolio")["data"]["diamondLuckyDraw"], "21") << "not for points";
}

TEST_F(ShopServerTest, APoolRefusesWhenItRunsLowUntilItIsReset) {
  Begin("51,100,1");
  // Six tens leave 40 cards. Another ten would need 50, while a single card needs only five.
  for (int i = 0; i < 6; ++i) ASSERT_EQ(Respond(Draw(3, 10)), 1);
  EXPECT_EQ(Subcode(Draw(3, 10)), 504) << "40 cards are fewer than five for each";
  EXPECT_EQ(Respond(Draw(3, 1)), 1);
  EXPECT_EQ(player.AccountCall("shop/reset_draw", {{"machineId", "3"}})["data"]["machines"].size(), 6u);
  EXPECT_EQ(Respond(Draw(3, 10)), 1);
}

TEST_F(ShopServerTest, TheFreeDrawAndTheLimitsBeginAnewInTheirPeriods) {
  Begin("51,500,2");
  EXPECT_EQ(player.LastCall("user/login")["user"]["freeDrawCooldownTime"], "0");
  // The free draw returns at 4 o'clock, not a full day after it was used.
  EXPECT_EQ(Draw(2, 1)["user"]["freeDrawCooldownTime"], std::to_string(NextMorning));
  for (int i = 0; i < 5; ++i) ASSERT_EQ(Respond(Buy(16)), 1);  // five a week
  for (int i = 0; i < 3; ++i) ASSERT_EQ(Respond(Buy(17)), 1);  // three a month

  GoTo(NextMorning);
  EXPECT_EQ(Draw(2, 1)["user"]["freeDrawCooldownTime"], std::to_string(NextMorning + Day));
  EXPECT_EQ(Subcode(Buy(16)), 503);
  // Five days on it is Monday: the weekly limit has begun anew, the monthly one has not.
  GoTo(Wednesday + 5 * Day);
  EXPECT_EQ(Respond(Buy(16)), 1);
  EXPECT_EQ(Subcode(Buy(17)), 503);
  // Sixteen days on lies in the next month.
  GoTo(Wednesday + 16 * Day);
  EXPECT_EQ(Respond(Buy(17)), 1);
}

TEST_F(ShopServerTest, AnOfferForDiamondsIsRefusedSoThatTheGameTellsIt) {
  Begin("2,4,");
  // The same subcode as for a draw that can't be paid.
  EXPECT_EQ(Subcode(Buy(11)), 170);
}

TEST_F(ShopServerTest, AnExtensionRaisesBothCapacitiesUpToTheirLimits) {
  server.Set("user.heroCapacity", "97");
  server.Set("user.tutorCapacity", "290");
  Begin("2,1,");
  const auto extend = [&] { return player.AccountCall("shop/purchase_inventory", {{"qty", "1"}}); };
  Json user = extend()["user"];
  // An extension adds five, as 290 to 295 shows, but 97 stops at the limit of 100.
  EXPECT_EQ(user["heroCapacity"], "100");
  EXPECT_EQ(user["tutorCapacity"], "295");
  EXPECT_EQ(Subcode(extend()), 171);
  // One of these two diamonds pays for the next extension, so the last refusal is due to the
  // limits and not to an empty purse.
  server.Set("give " + player.uid, "2,2,");
  user = extend()["user"];
  EXPECT_EQ(user["heroCapacity"], "100");
  EXPECT_EQ(user["tutorCapacity"], "300");
  EXPECT_EQ(Subcode(extend()), 501);
}

TEST_F(ShopServerTest, OnlyMachinesHaveARatePage) {
  EXPECT_THAT(Browse("/html/luckydraw?id=3")->body, HasSubstr("<th>UR<th>2.000%"));
  for (const char* query : {"", "?id=", "?id=99", "?id=%3Cscript%3E", "?other=1"}) {
    EXPECT_EQ(Browse(std::string("/html/luckydraw") + query)->status, 404) << query;
  }
}

using ShopServerLongPlay = ShopServerTest;

// The alias gives this test a suite name of its own on the same fixture.
TEST_F(ShopServerLongPlay, TheDrawsAgreeWithTheRatePage) {
  const int cards = PlaySize(600, 20000);
  Begin("2,100000,");
  std::map<std::string, std::string> names;
  std::ifstream tutors("content/master/tutors.csv");
  // Reads the name up to the first comma, the id up to the second and the rest of the line; the
  // loop ends once a part can't be read.
  for (std::string name, id, rest;
       std::getline(std::getline(std::getline(tutors, name, ','), id, ','), rest);) {
    names[id] = name;
  }
  std::map<std::string, int> drawn;
  for (int i = 0; i < cards / 10; ++i) {
    const Json reply = Draw(1, 10);
    // Counted by name, as the page lists names and not ids. An id missing from the table throws
    // here.
    for (const Json& card : reply["data"]["packs"][0]["cardIds"]) ++drawn[names.at(card["tutorId"])];
  }

  const std::string page = Browse("/html/luckydraw?id=1")->body;
  const std::regex row("<td>([^<]+)<td>([0-9.]+)%");
  double all = 0;
  for (std::sregex_iterator found(page.begin(), page.end(), row), end; found != end; ++found) {
    const double share = std::stod((*found)[2]) / 100;
    // Allows four standard deviations of a binomial count: for 600 cards and a share of 2%, 12 are
    // expected, give or take about 13.7. A name never drawn is looked up as 0.
    EXPECT_NEAR(drawn[(*found)[1]], cards * share, 4 * std::sqrt(cards * share * (1 - share))) << (*found)[1];
    // What remains after the loop was drawn but is not on the page.
    drawn.erase((*found)[1]);
    all += share;
  }
  EXPECT_NEAR(all, 1, 0.001);
  EXPECT_THAT(drawn, testing::IsEmpty()) << "cards that the page doesn't name";
}

}  // namespace
