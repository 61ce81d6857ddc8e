#include <gtest/gtest.h>

#include "support/Player.h"

namespace {

constexpr const char *Notice = "タップしてすすむ", *Start = "タップしてはじめる";

void LogsIn(Player& player) {
  ASSERT_TRUE(player.Sees(Notice));
  player.Waits(1);
  player.TapsAnywhere();
  ASSERT_TRUE(player.Sees(Start));
  player.TapsAnywhere();
}

void BeginsNewGame(Player& player, const std::string& name) {
  player.Taps("はじめから遊ぶ");
  player.Taps("なまえ");
  player.Types(name);
  player.Taps("OK");
}

TEST(LaunchRoad, ANewPlayerComesHomeAndIsKnownAtTheNextStart) {
  ServerProcess server;
  Player player(server);
  ASSERT_TRUE(player.Sees(Notice));
  player.Waits(1);
  EXPECT_PICTURE("launch/notice", player.Picture());
  player.TapsAnywhere();
  ASSERT_TRUE(player.Sees(Start));
  player.Waits(3);
  EXPECT_PICTURE("launch/title", player.Picture());
  player.TapsAnywhere();
  ASSERT_TRUE(player.Sees("同意する"));
  player.Waits(1);
  EXPECT_PICTURE("launch/terms", player.Picture());
  player.Taps("同意する");
  player.Waits(2);
  EXPECT_PICTURE("launch/choice", player.Picture());
  BeginsNewGame(player, "ねこ");
  player.Waits(3);
  EXPECT_PICTURE("launch/home", player.Picture());
  EXPECT_TRUE(player.Sees("ねこ"));

  player.StartGame();
  LogsIn(player);
  EXPECT_TRUE(player.Sees("ねこ"));
}

}  // namespace
