/*
 * Plays the start of the game as a player does, against a test server: from the notice over the
 * title, the terms and the choice of a new game or a takeover to home. Making a Player already
 * starts the game, so a fault that shall meet the first start is set on the server before that.
 * The tests steer by the texts on the screen, and the name ねこ tells that home is reached. Accounts
 * live on the server, where another Player or a new start finds them again.
 */
#include <gmock/gmock.h>

#include "app/resource/DownloadController.h"
#include "app/state/GameStateController.h"
#include "data/player/UserProfile.h"
#include "data/player/UserProfileController.h"
#include "engine/platform/Device.h"
#include "frontend2/account/TwitterEventHandler.h"
#include "frontend2/header/KOVAHeader.h"
#include "frontend2/menu/MenuContents.h"
#include "screens/menu/launch/LandingView.h"
#include "server/GameServer.h"
#include "support/LongPlay.h"
#include "support/OnScreen.h"
#include "support/Player.h"
#include "support/RestlessPlayer.h"

namespace {

// Calls the header's click handler and then looks the menu up in the scene. The header has to be
// there, so the callers begin a new game first.
engine::Ref<MenuContents> OpenMenu() {
  KOVAHeader::instance()->OnClickMenu();
  return engine::Scene::FindComponent<MenuContents>();
}

TEST(LaunchRoad, ANewPlayerComesHomeAndIsKnownAtTheNextStart) {
  TestServer server;
  Player player(server);
  ASSERT_TRUE(player.Sees(Player::Notice));
  player.Waits(1);
  EXPECT_PICTURE("launch/notice", player.Picture());
  player.TapsAnywhere();
  ASSERT_TRUE(player.Sees(Player::Start));
  // An earlier visit's banner comes late.
  DownloadController::GetInstance()->Download(
      GameServer::GetInstance()->configServerPath() + "/pictures/banner-gacha.png",
      CV::ViewController::GetInstance()->GetView("LandingView").As<LandingView>());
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
  ASSERT_TRUE(player.Sees("ここに名前を入力"));
  player.Waits(1);
  EXPECT_PICTURE("launch/name", player.Picture());
  player.Taps("ここに名前を入力");
  player.Types("ねこ");
  player.Taps("OK");
  ASSERT_TRUE(player.PassesLoginActions());
  EXPECT_TRUE(player.Sees("ねこ"));

  // The second start has to fetch its files again, but the account outlives that: neither the
  // terms nor the name are asked for before home.
  player.RemovesDownloads();
  player.StartGame();
  player.TapsThroughTitle();
  ASSERT_TRUE(player.PassesLoginActions());
  EXPECT_TRUE(player.Sees("ねこ"));
}

TEST(LaunchRoad, ANameShowsAsItWasTyped) {
  TestServer server;
  Player player(server);
  player.BeginsNewGame("[FF0000]ね");
  // With marks off, the text draws [FF0000] as the letters that were typed instead of reading it
  // as a colour.
  EXPECT_FALSE(
      engine::Scene::Find("KOVA/Header/Band/Name")->GetComponent<engine::CanvasText>()->Style().marks);
}

TEST(LaunchRoad, DeclinedTermsLeadBackToTheTitle) {
  TestServer server;
  Player player(server);
  player.TapsThroughTitle();
  player.Taps("同意しない");
  ASSERT_TRUE(player.SeesNoLonger("同意しない"));
  ASSERT_TRUE(player.Sees(Player::Start)) << "what to do now";
  player.TapsAnywhere();
  EXPECT_TRUE(player.Sees("同意する"));
}

TEST(LaunchRoad, TheTitleInvitesOnceAtEachVisit) {
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  auto* states = CV::GameStateController::GetInstance();
  states->RunState(IGameState::State::LaunchState);
  player.TapsThroughTitle();
  ASSERT_TRUE(player.PassesLoginActions());
  states->RunState(IGameState::State::LaunchState);
  const auto isInviting = [] {
    const auto frame = OnScreen::Find("LandingView/FRONT/PANEL");
    return frame && frame->GetComponent<engine::Widget>()->Alpha() == 1;
  };
  ASSERT_TRUE(player.GetDrive().WaitFor(isInviting));
  // This wait is meant to run out. It gives false if the panel's alpha stayed at 1 for the whole 3
  // seconds; a title that fades in a second time would end it early with true.
  EXPECT_FALSE(player.GetDrive().WaitFor([&] { return !isInviting(); }, 3)) << "it went and came again";
}

TEST(LaunchRoad, WithoutAServerTheTitleComesAndTheNextTapTriesAgain) {
  TestServer server;
  Player player(server);
  player.BeginsNewGame("ねこ");

  // This fault has no count at its end, unlike those with a 1, and holds until the empty text
  // takes it back. The tap after that is the first to get an answer.
  server.Set("fault", "drop data/config");
  player.StartGame();
  player.Taps("OK");  // of the message that nobody answers
  player.TapsThroughTitle();
  ASSERT_TRUE(player.Sees("もう一度"));
  server.Set("fault", "");
  player.Taps("もう一度");
  EXPECT_TRUE(player.Sees("ねこ"));
}

TEST(LaunchRoad, ARefusedConfigurationLeadsToTheTitle) {
  TestServer server;
  server.Set("fault", "respond:8 data/config 1");
  Player player(server);
  player.Taps("OK");
  EXPECT_TRUE(player.Sees(Player::Notice));
}

TEST(LaunchRoad, ASlowServerIsWaitedFor) {
  TestServer server;
  Player player(server);
  player.GetDrive().SlowServer(3);
  player.BeginsNewGame("ねこ");
}

TEST(LaunchRoad, AnOldGameOnlyLeadsToItsUpdate) {
  TestServer server;
  server.Set("config.minVer", "9.0");
  Player player(server);
  player.Taps("アップデート");
  EXPECT_THAT(engine::Device::OpenedLinks(), testing::SizeIs(1));
  player.TapsThroughTitle();
  player.Taps("アップデート");
  ASSERT_TRUE(player.Sees(Player::Start));
  player.TapsAnywhere();
  EXPECT_TRUE(player.Sees("新しいバージョン"));
}

TEST(LaunchRoad, MaintenanceEndsWithItsCountdown) {
  TestServer server;
  Player player(server);
  player.BeginsNewGame("ねこ");
  // Spoils a single login, so the one that もう一度 sends after the countdown is answered as usual.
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
  TestServer server;
  Player first(server);
  first.BeginsNewGame("ねこ");
  OpenMenu()->OpenTrancferDialog();
  first.TypesInto("New/Field", "short");
  first.Taps("OK");
  first.Taps("いままでとちがうものに");
  first.Taps("OK");
  first.TypesInto("New/Field", "secret1");
  first.Taps("コピー");
  ASSERT_TRUE(first.Sees("コピーしました"));
  std::string code = engine::Input::Clipboard();
  first.Taps("OK");
  first.Taps("OK");
  ASSERT_TRUE(first.Sees("パスワードを決めました"));
  first.ExitGame();

  // Serves both phones. It first tries a wrong password, secret2, to show that the refusal keeps
  // the code in its field, and then the right one. A failed ASSERT leaves just this lambda, and
  // the test goes on behind the call.
  auto takesOver = [&](Player& player) {
    player.TapsThroughTitle();
    player.Taps("同意する");
    player.Taps("コードで引き継ぐ");
    player.TypesInto("Code/Field", "A2B3C4D5E6F7G8H9");  // for the picture: each run's code is another
    if (&player != &first) EXPECT_PICTURE("launch/takeover", player.Picture());
    player.TypesInto("Code/Field", code);
    player.TypesInto("Password/Field", "secret2");
    player.Taps("OK");
    ASSERT_TRUE(player.Sees("コードかパスワードがちがいます。"));
    player.Taps("OK");
    player.TypesInto("Password/Field", "secret1");  // the code is still there
    player.Taps("OK");
    ASSERT_TRUE(player.Sees("名前:ねこ"));
    player.Taps("OK");
    ASSERT_TRUE(player.SeesNoLonger("名前:ねこ"));
    ASSERT_TRUE(player.PassesLoginActions());
    EXPECT_TRUE(player.Sees("ねこ"));
  };
  Player second(server);
  takesOver(second);
  second.ExitGame();

  // The first phone has lost the account to the second. It gets it back with the same code and
  // password, which a takeover doesn't use up.
  first.StartGame();
  first.TapsThroughTitle();
  EXPECT_TRUE(first.Sees("ほかの端末でログイン"));
  first.ExitGame();
  first.StartGame();
  takesOver(first);
}

TEST(LaunchRoad, AnAccountIsFoundByItsLinkToAnotherNetwork) {
  TestServer server;
  // Stands in for the network's sign-in: PIN 1234 gives the account neko, another gives nothing.
  // Before it is set, the game says that Twitter can't be used here. Both phones get the same
  // token, by which the second finds the first one's account.
  auto signIn = [] {
    TwitterEventHandler::Instance()->client.accessToken =
        [](const std::string& pin) -> std::optional<TwitterClient::AccessToken> {
      if (pin != "1234") return std::nullopt;
      return TwitterClient::AccessToken{"token", "secret", "neko"};
    };
  };
  Player first(server);
  first.BeginsNewGame("ねこ");
  OpenMenu()->OnTwitterDialog();
  first.Taps("OK");
  EXPECT_TRUE(first.Sees("ここでは、Twitterを使えません。"));
  first.Taps("OK");
  signIn();
  OpenMenu()->OnTwitterDialog();
  first.Taps("OK");
  first.TypesInto("Code/Field", "99");
  first.Taps("OK");
  ASSERT_TRUE(first.Sees("連携できませんでした"));
  first.Taps("OK");
  first.TypesInto("Code/Field", "1234");
  first.Taps("OK");
  ASSERT_TRUE(first.Sees("設定完了"));
  first.ExitGame();

  Player second(server);
  second.TapsThroughTitle();
  signIn();
  second.Taps("同意する");
  second.Taps("Twitterで引き継ぐ");
  second.TypesInto("Code/Field", "1234");
  second.Taps("OK");
  ASSERT_TRUE(second.Sees("名前:ねこ"));
  second.Taps("OK");
  ASSERT_TRUE(second.SeesNoLonger("名前:ねこ"));
  ASSERT_TRUE(second.PassesLoginActions());
  EXPECT_TRUE(second.Sees("ねこ"));
}

// Wherever the game is killed, the next start leads home.
TEST(LaunchRoad, AKillAtAnyStepLosesNothing) {
  TestServer server;
  Player player(server);
  const char* steps[] = {Player::Notice, "同意する", "はじめから遊ぶ", "ここに名前を入力"};
  // Starting anew cuts the game off at the step that the round before had reached. Then he goes
  // just far enough: for はじめから遊ぶ he passes the title and agrees, and for the name field he also
  // taps はじめから遊ぶ. The steps are told apart by their pointers, which come from this same array.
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

TEST(LaunchRoadLongPlay, ARestlessPlayerComesHome) {
  TestServer server;
  // One seed in the quick play and fifty in the long one. The seed makes the difference between
  // the rounds, and each has a new Player at the same server.
  for (int seed = 1; seed <= PlaySize(1, 50); ++seed) {
    Player player(server);
    ASSERT_TRUE(player.Sees(Player::Notice));
    ASSERT_TRUE(RestlessPlayer(player.GetDrive(), {.seed = seed}).Plays(60));
  }
}

}  // namespace
