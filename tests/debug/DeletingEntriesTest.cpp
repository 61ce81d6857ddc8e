/*
 * Lets the developer console delete the account, all data, the run or the bundles while a run, a
 * battle, a story or home stands behind it, and checks that the game can still be played. A test
 * first brings its player to the place in question, then a Developer works the entry, and the
 * checks look at the screen that follows. Both tests which delete the account share the same
 * closing checks.
 */
#include <gtest/gtest.h>

#include <string>

#include "debug/Developer.h"
#include "engine/scene/Time.h"
#include "frontend2/header/KOVAHeader.h"
#include "screens/growth/Raiser.h"
#include "support/BattlePlayer.h"

// The entries that take away what the screen behind the console stands on.
namespace {

const Player::LoggedIn Unseen{.phone = {.draws = false}};

// The player taps through the title and must meet the consent button again, with no header left
// over. The time scale belongs to the whole engine, so one left by the run or the battle's menu
// would go on into the title.
void DeletesTheAccountAndIsAskedAnew(Player& player) {
  Developer(player).Does("ConfigTab", "DeleteLocalAccount");
  player.TapsThroughTitle();
  EXPECT_TRUE(player.Sees("同意する", 10));
  EXPECT_FALSE(KOVAHeader::instance()->IsShown());
  EXPECT_EQ(engine::Time::Scale(), 1);
}

TEST(DeletingEntries, TheAccountGoesInARun) {
  TestServer server;
  Raiser player(server);
  player.Begins(1);
  DeletesTheAccountAndIsAskedAnew(player);
}

TEST(DeletingEntries, TheAccountGoesUnderTheMenuOfABattle) {
  TestServer server;
  Adventurer player(server, Unseen);
  player.Enters(1011);
  ASSERT_TRUE(player.WaitsForTurn());
  player.GetDrive().PressKey(engine::Key::Back);
  player.Waits(1);
  DeletesTheAccountAndIsAskedAnew(player);
}

TEST(DeletingEntries, AllDataGoesInARunWhichIsLeft) {
  TestServer server;
  Raiser player(server);
  player.Begins(1);
  Developer(player).Does("ConfigTab", "ResetAllData");
  player.Waits(3);
  EXPECT_NE(Raiser::Screen(), "GrowthMainView");
  EXPECT_TRUE(player.WaitsForCalm(10));
}

TEST(DeletingEntries, TheRunGoesInTheMiddleOfAStory) {
  TestServer server;
  Raiser player(server);
  player.Begins(1);
  player.Plays(0);
  // The reset has to strike while the story is on the screen, so the test stops here if the story
  // never shows.
  ASSERT_TRUE(player.GetDrive().WaitFor([] { return Raiser::Screen() == "DramaView"; }));
  Developer developer(player);
  developer.Does("GrowthTab", "ResetGrowth");
  player.Waits(3);
  EXPECT_TRUE(player.WaitsForCalm(10));
  EXPECT_NE(Raiser::Screen(), "DramaView");
  // The same console is used again after the reset, to show that a new run can still begin.
  developer.Does("GrowthTab", "StoryPlayer");
  EXPECT_TRUE(player.Reaches("GrowthMainView"));
}

TEST(DeletingEntries, ANewRunTakesThePlaceOfOneThatGoesOn) {
  TestServer server;
  Raiser player(server);
  player.Begins(1);
  Developer(player).Does("GrowthTab", "StoryPlayer");
  player.Waits(3);
  ASSERT_TRUE(player.Reaches("GrowthMainView"));
  EXPECT_EQ(Raiser::Hero().name, "大中天");
  player.Plays(0);
  player.Waits(1);
  ASSERT_TRUE(player.Reaches("GrowthMainView"));
  // The new run counts from its own start, so one turn brings it to round 2.
  EXPECT_EQ(Raiser::Run().GetCurrentRound(), 2);
}

TEST(DeletingEntries, DataAndBundlesGoAtHomeAndABattleIsStillWon) {
  TestServer server;
  Adventurer player(server, Unseen);
  Developer developer(player);
  developer.Does("ConfigTab", "ResetAllData");
  developer.Does("ConfigTab", "DeleteAllBundles");
  player.Enters(1011);
  ASSERT_TRUE(player.Wins());
  EXPECT_TRUE(player.ComesHome());
}

}  // namespace
