// The server's clock was ahead while somebody played, and has been put right.
#include <gmock/gmock.h>

#include "services/Fighter.h"

namespace {

using namespace fighting;

constexpr int64_t day = 86400;

class ClockTest : public FighterTest {
 protected:
  // Runs before any player joins, so all that a test does first is stamped 100 days ahead.
  ClockTest() { Wait(100 * day); }
  void PutTheClockRight() { Wait(-100 * day); }
};

TEST_F(ClockTest, WhatComesBackWithTimeDoesSo) {
  Fighter player = Join();
  player.AccountCall("guild/apply", {{"guildId", "101"}});
  const GameClient::Parameters machine = {{"machineId", "2"}}, draw = {{"machineId", "2"}, {"quantity", "1"}};
  ASSERT_EQ(player.AccountCall("shop/draw_card", draw)["respond"], 1);
  ASSERT_EQ(player.AccountCall("guild/request_air", machine)["respond"], 1);
  ASSERT_EQ(Respond(player.Enter(mainLine)), 1);
  const int64_t stamina = player.Has("currentStamina");

  PutTheClockRight();
  const Json login = player.Login();
  // Going back neither takes stamina away nor refills it.
  EXPECT_EQ(login["user"]["currentStamina"], std::to_string(stamina));
  // The cooldown was set 100 days ahead; left like that, it would block the free draw for as long.
  EXPECT_LE(Number(login["user"]["freeDrawCooldownTime"]), std::stoll(tuesday) + day);
  EXPECT_EQ(login["user"]["lastCheckRankingTime"], tuesday);
  // Granted again, although the last request now lies in the future.
  EXPECT_EQ(Respond(player.AccountCall("guild/request_air", machine)), 1);
  Wait(day);
  EXPECT_EQ(player.Login()["user"]["currentStamina"], login["user"]["maxStamina"]);
  EXPECT_EQ(player.AccountCall("shop/draw_card", draw)["user"]["diamond"], login["user"]["diamond"])
      << "free";
}

TEST_F(ClockTest, NoDayIsMissingFromThoseInARow) {
  Fighter player = Join();
  Wait(day);
  player.Login();
  // Back on the day of joining, whose present is taken. The following day then counts a second
  // time: joining, the next day and its repetition make the 3 below.
  Wait(-day);
  EXPECT_EQ(player.Login()["data"]["dailyFirstLogin"], "0") << "it has had its present";
  Wait(day);
  EXPECT_EQ(player.Login()["data"]["dailyFirstLogin"], "1");
  EXPECT_EQ(player.AccountCall("user/portfolio")["data"]["continuousLogin"], "3");
}

}  // namespace
