#include <gtest/gtest.h>

#include "data/UserAccountManager.h"
#include "data/UserProfile.h"
#include "data/UserProfileController.h"
#include "support/Player.h"

namespace {

TEST(LaunchRoad, ANewPlayerComesHomeAndIsKnownAtTheNextStart) {
  ServerProcess server;
  Player player(server);
  ASSERT_TRUE(player.Sees(Player::Notice));
  player.Waits(1);
  EXPECT_PICTURE("launch/notice", player.Picture());
  player.TapsAnywhere();
  ASSERT_TRUE(player.Sees(Player::Start));
  player.Waits(3);
  EXPECT_PICTURE("launch/title", player.Picture());
  player.TapsAnywhere();
  ASSERT_TRUE(player.Sees("同意する"));
  player.Waits(1);
  EXPECT_PICTURE("launch/terms", player.Picture());
  player.Taps("同意する");
  player.Waits(2);
  EXPECT_PICTURE("launch/choice", player.Picture());
  player.Taps("はじめから遊ぶ");
  player.Taps("なまえ");
  player.Types("ねこ");
  player.Taps("OK");
  player.Waits(3);
  EXPECT_PICTURE("launch/home", player.Picture());
  EXPECT_TRUE(player.Sees("ねこ"));

  player.StartGame();
  player.TapsThroughTitle();
  EXPECT_TRUE(player.Sees("ねこ"));
}

TEST(LaunchRoad, DeclinedTermsLeadBackToTheTitle) {
  ServerProcess server;
  Player player(server);
  player.TapsThroughTitle();
  player.Taps("同意しない");
  ASSERT_TRUE(player.SeesNoLonger("同意しない"));
  player.TapsAnywhere();
  EXPECT_TRUE(player.Sees("同意する"));
}

TEST(LaunchRoad, DISABLED_WithoutAServerTheTitleComesAndTheNextTapTriesAgain) {
  ServerProcess server;
  Player player(server);
  player.BeginsNewGame("ねこ");

  server.Set("fault", "drop data/config");
  player.StartGame();
  player.Taps("OK");  // of the message that nobody answers
  player.TapsThroughTitle();
  ASSERT_TRUE(player.Sees("もう一度"));
  server.Set("fault", "");
  player.Taps("もう一度");
  EXPECT_TRUE(player.Sees("ねこ"));
}

TEST(LaunchRoad, MaintenanceEndsWithItsCountdown) {
  ServerProcess server;
  Player player(server);
  player.BeginsNewGame("ねこ");
  server.Set("fault", "respond:4 user/login 1");
  player.StartGame();
  player.TapsThroughTitle();
  ASSERT_TRUE(player.Sees("メンテナンス中"));
  player.Waits(1);
  EXPECT_PICTURE("launch/maintenance", player.Picture());
  player.Waits(60);
  player.Taps("もう一度");
  EXPECT_TRUE(player.Sees("ねこ"));
}

TEST(LaunchRoad, AnAccountMovesToAnotherPhoneAndBack) {
  ServerProcess server;
  Player first(server);
  first.BeginsNewGame("ねこ");
  UserAccountManager::GetInstance()->RebindKey("", "secret1");
  first.Waits(2);
  std::string code = UserProfileController::GetInstance()->localProfile()->keyCode;
  first.ExitGame();

  auto takesOver = [&](Player& player) {
    player.TapsThroughTitle();
    player.Taps("同意する");
    player.Taps("コードで引き継ぐ");
    player.TypesInto("Code/Field", code);
    EXPECT_PICTURE("launch/takeover", player.Picture());
    player.TypesInto("Password/Field", "secret1");
    player.Taps("OK");
    ASSERT_TRUE(player.Sees("名前:ねこ"));
    player.Taps("OK");
    EXPECT_TRUE(player.Sees("ねこ"));
  };
  Player second(server);
  takesOver(second);
  second.ExitGame();

  first.StartGame();
  first.TapsThroughTitle();
  EXPECT_FALSE(first.Sees("ねこ", 5)) << "its session has ended";
}

// Wherever the game is killed, the next start leads home.
TEST(LaunchRoad, AKillAtAnyStepLosesNothing) {
  ServerProcess server;
  Player player(server);
  const char* steps[] = {Player::Notice, "同意する", "はじめから遊ぶ", "なまえ"};
  for (const char* step : steps) {
    player.StartGame();
    if (step != Player::Notice) player.TapsThroughTitle();
    if (step == steps[2] || step == steps[3]) player.Taps("同意する");
    if (step == steps[3]) player.Taps("はじめから遊ぶ");
    EXPECT_TRUE(player.Sees(step)) << step;
  }
  player.StartGame();
  player.BeginsNewGame("ねこ");
}

}  // namespace
