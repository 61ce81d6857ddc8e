/*
 * Starts tutorials from the developer console and plays on after them. One test walks through the
 * flows, skips each and looks whether the tabs still work. The other deletes the account and
 * follows the first tutorial as a new player. Both read the state from the one TutorialController.
 */
#include <gtest/gtest.h>

#include <string>

#include "debug/Developer.h"
#include "frontend2/header/KOVAHeader.h"
#include "server/logic/LocalPlayer.h"
#include "support/Adventurer.h"
#include "support/Pupil.h"
#include "tutorial/TutorialController.h"

namespace {

TEST(DebugConsole, EachFlowIsStartedAndSkippedAndTheGameGoesOn) {
  TestServer server;
  Adventurer player(server, {.phone = {.draws = false}});
  Developer developer(player);
  const TutorialController& tutorial = *TutorialController::GetInstance();
  for (TutorialFlow flow :
       {TutorialFlow::Basic, TutorialFlow::Growth, TutorialFlow::Pvp, TutorialFlow::Other}) {
    SCOPED_TRACE(static_cast<int>(flow));
    developer.Does("MenuTab", "TutorialGoStep");
    EXPECT_TRUE(tutorial.IsRunning(flow));
    EXPECT_EQ(tutorial.CurrentStep(flow), 1);
    player.Waits(2);
    developer.Does("MenuTab", "TutorialSkip");
    EXPECT_FALSE(tutorial.IsAnyRunning());
    player.Waits(2);
    ASSERT_TRUE(player.WaitsForCalm(10));
    // The tabs must answer after a skip. Home comes last, so the next flow starts from there.
    for (const char* tab : {"ショップ", "ホーム"}) {
      player.Taps(tab);
      player.Waits(1);
      ASSERT_TRUE(player.WaitsForCalm(10));
      ASSERT_EQ(Adventurer::IsHome(), tab == std::string("ホーム"));
    }
    // Moves the entry on to the next flow, which the next pass expects to start. The order of the
    // list above must therefore be the order in the console.
    developer.Does("MenuTab", "TutorialFlow/More");
  }
}

TEST(DebugConsole, AfterDeletingTheAccountANewPlayerLearnsTheGame) {
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  // Copied before the deletion, to be compared with the uid of the new account.
  const std::string uid = LocalPlayer::Profile().uid;
  server.Set("user.tutorialFinished", "0");
  Developer(player).Does("ConfigTab", "DeleteLocalAccount");
  player.TapsThroughTitle();
  EXPECT_FALSE(KOVAHeader::instance()->IsShown());
  // The server still knows the phone, and asks whether he wants to go on.
  for (const char* text : {"同意する", "いいえ", "はじめから遊ぶ", "名前"}) player.Taps(text);
  player.Types("いぬ");
  player.Taps("OK");
  ASSERT_TRUE(player.Sees("どちらのヒーローと"));
  EXPECT_NE(LocalPlayer::Profile().uid, uid);
  EXPECT_TRUE(Pupil(player).Follows(
      [] { return TutorialController::GetInstance()->CurrentStep(TutorialFlow::Basic) == 5; }));
}

}  // namespace
