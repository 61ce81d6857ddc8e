/*
 * Drives the debug console the way a developer would, on top of a simulated player and an
 * in-process test server. Developer opens tabs and presses or fills entries, and the tests then
 * read the effect from the game's singletons, the preferences, the screen or the server's log. The
 * player has to exist before the Developer that wraps it, and an entry can be pressed once its tab
 * is open. Other tests cover when the console starts, that looking at it changes nothing, and that
 * it works above dialogs, loading and battles.
 */
#include <gmock/gmock.h>

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "app/LoadingController.h"
#include "data/account/UserAccountManager.h"
#include "data/player/UserProfileController.h"
#include "debug/Developer.h"
#include "debug/pages/DebugOptionsConfig.h"
#include "debug/pages/DebugOptionsGrowth.h"
#include "debug/pages/DebugOptionsMenu.h"
#include "debug/pages/SmallPages.h"
#include "engine/canvas/CanvasText.h"
#include "engine/drawing/Texture.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Storage.h"
#include "foundation/system/Watchdog.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/lobby/MPPlayer.h"
#include "multiplayer/lobby/MPRoom.h"
#include "screens/growth/Raiser.h"
#include "support/BattlePlayer.h"
#include "support/TopDialog.h"
#include "ui/DialogController.h"

namespace {

using testing::HasSubstr;
using testing::Not;

// For tests that compare no pictures, so nothing needs to be drawn.
const Player::LoggedIn Unseen{.phone = {.draws = false}};

bool IsLoggedIn() {
  return UserProfileController::GetInstance()->localProfile() != nullptr;
}

// Every button of the tabs, one after the other.
void PressEverything(Player& player, Developer& developer, const std::set<std::string_view>& without,
                     std::string_view onlyTab = {}) {
  for (const engine::ConsolePage& page : Developer::Console()->Pages()) {
    if (!onlyTab.empty() && page.tab != onlyTab) continue;
    developer.Opens(std::string(page.tab));
    for (const engine::ConsoleEntry& entry : page.entries) {
      // Entries that aren't methods are values with controls of their own, and pressing makes no
      // sense for them.
      if (!entry.member.isMethod || without.contains(entry.member.name)) continue;
      SCOPED_TRACE(entry.member.name);
      developer.Presses(std::string(entry.member.name));
      // Lets the requests and dialogs of one entry settle before the next, so that a failure shows
      // up under the right name.
      player.WaitsForCalm(1);
    }
  }
  player.Waits(1);
}

TEST(DebugConsole, TheTitleStartsItOnceAndOnlyOnAPrivilegedDevice) {
  TestServer server;
  Player player(server);
  ASSERT_TRUE(player.Sees(Player::Notice));
  EXPECT_FALSE(Developer::Console());

  // The game starts over and the privilege is granted before the title appears, since it is the
  // title that decides whether to start the console.
  player.StartGame();
  Developer::MakePrivileged();
  ASSERT_TRUE(player.Sees(Player::Notice));
  const auto console = Developer::Console();
  ASSERT_TRUE(console);
  Developer developer(player);
  developer.Does("ConfigTab", "DeleteLocalAccount");
  ASSERT_TRUE(player.WaitsForCalm());
  // Deleting the account brings the title back; the console must still be the same single object.
  EXPECT_EQ(engine::Scene::FindComponents<engine::DebugConsole>(), std::vector{console});

  // Nobody is logged in at this point, so every entry has to cope without a profile, and none may
  // create one.
  PressEverything(player, developer, {});
  EXPECT_FALSE(IsLoggedIn());
}

TEST(DebugConsole, ItsTabsShowEverythingAndChangeNothing) {
  TestServer server;
  Raiser player(server, {});
  // Taken before the console opens and compared at the end, like the server's log further down.
  const std::string standing = Adventurer::Standing();
  DebugOptions::DebugThisRun();
  Developer developer(player);
  player.Waits(1);
  EXPECT_TRUE(player.Sees("60.0", 0));
  EXPECT_PICTURE("debug/handle", player.Picture());

  // The number of entries on each tab. Adding or removing one means changing its number here and
  // renewing the picture.
  const std::map<std::string, size_t> entries = {{"MenuTab", 37},    {"ConfigTab", 9}, {"GrowthTab", 57},
                                                 {"LogTab", 6},      {"MultiTab", 2},  {"ChatTab", 1},
                                                 {"FacebookTab", 0}, {"GameTab", 0},   {"SuccessTab", 2}};
  ASSERT_EQ(Developer::Console()->Pages().size(), entries.size());
  const std::string log = server.Log();
  for (const engine::ConsolePage& page : Developer::Console()->Pages()) {
    const std::string tab(page.tab);
    EXPECT_EQ(page.entries.size(), entries.at(tab));
    developer.Opens(tab);
    if (tab == "ConfigTab") {  // its port and folders differ from run to run
      EXPECT_TRUE(player.Sees("\nTemp: " + engine::Storage::CacheFolder(), 0));
      engine::Scene::Find("Debug console/Panel/Page/Entries/ServerIp/Value")
          ->GetComponent<engine::CanvasText>()
          ->SetText("Server: …\nTemp: …\nPer: …");
    }
    player.Waits(0.2);
    EXPECT_PICTURE("debug/" + tab, player.Picture());
    // Longer pages don't fit in one picture, so they are scrolled to the end for a second.
    if (page.entries.size() < 10) continue;
    Developer::Scroll()->SetPosition({0, 0});
    EXPECT_PICTURE("debug/" + tab + "_end", player.Picture());
  }
  EXPECT_EQ(server.Log(), log);
  // Showing an option must not write its default into the preferences.
  EXPECT_FALSE(engine::Preferences::Has("SerSSL") || engine::Preferences::Has("Localization"));
  ASSERT_TRUE(IsLoggedIn());
  EXPECT_EQ(Adventurer::Standing(), standing);
}

TEST(DebugConsole, ValuesAreWrittenByTheirControls) {
  TestServer server;
  Player player(server, Unseen);
  Developer developer(player);
  developer.Opens("MenuTab");
  developer.Presses("TutorialFlow/Less");
  // Entered numbers are held to the range of the option: 99 becomes 21, as Less above leaves the
  // flow at 0.
  developer.Enters("TutorialStep", "99");
  EXPECT_EQ(DebugOptionsMenu::Current()->tutorialFlow, 0);
  EXPECT_EQ(DebugOptionsMenu::Current()->tutorialStep, 21);
  developer.Presses("SetHalfTimeScale");
  developer.Presses("SetHalfTimeScale");
  // Each press scales the present value by 0.7, so two give 0.7 × 0.7 = 0.49.
  EXPECT_FLOAT_EQ(engine::Time::Scale(), 0.49f);
  developer.Presses("SetTimeScale");
  EXPECT_EQ(engine::Time::Scale(), 1);

  developer.Opens("MultiTab");
  developer.Enters("MultiRoomId", "へや7");
  EXPECT_EQ(DebugOptionsMulti::Current()->MultiRoomId(), "へや7");
  EXPECT_TRUE(player.Sees("Local Player: \nNot Connected\nRoom: \nNot Connected\n", 0));

  developer.Opens("ConfigTab");
  developer.Presses("ServerSSL/Button");
  developer.Presses("Localization/Button");
  // The default of 1 is returned when nothing is stored, so 0 proves that the press was saved.
  EXPECT_EQ(engine::Preferences::GetInt("SerSSL", 1), 0);
  EXPECT_EQ(engine::Preferences::GetText("Localization"), "1");
  // Must be there first, or its absence after the press would prove nothing.
  ASSERT_TRUE(engine::Preferences::Has("ACC"));
  // Choosing a server, even the present one, forgets ACC and leads back to the title.
  developer.Presses("server/Names/Production");  // the one that is lit
  EXPECT_FALSE(engine::Preferences::Has("ACC"));
  EXPECT_TRUE(player.Sees(Player::Notice));
}

TEST(DebugConsole, ItTellsHowARoomStandsButNoSession) {
  TestServer server;
  Player player(server, {.opens = "AdventureMultiRoomView", .phone = {.draws = false}});
  ASSERT_TRUE(player.Sees("さそう"));
  const MPGame::RoomPtr room = MPGame::MPLobbyLogic::GetInstance()->currentRoom();
  ASSERT_TRUE(room);
  const std::string text = DebugOptionsMulti::Current()->LogMultiplay();
  EXPECT_THAT(text, HasSubstr("password: " + room->password() + "\nplayers: \n[0] ねこ, "));
  EXPECT_THAT(text, Not(HasSubstr("Not Connected")));
  // The room's password may be shown in this text, but a player's session must not be.
  EXPECT_THAT(text, Not(HasSubstr(room->GetLocalPlayer()->identifier().session)));
}

TEST(DebugConsole, ItWorksAboveDialogsAndLocksAndKeepsItsInput) {
  TestServer server;
  Adventurer player(server, Unseen);
  Drive& drive = player.GetDrive();
  Developer developer(player);
  developer.Does("MenuTab", "MaintenanceDialog");
  player.Waits(6);
  developer.Opens("LogTab");
  // The Back key goes to the console first: it closes, and the dialog beneath keeps its button for
  // the tap that follows.
  drive.PressKey(engine::Key::Back);
  EXPECT_FALSE(Developer::Console()->IsOpen());
  player.Taps("もう一度");
  EXPECT_TRUE(player.SeesNoLonger("もう一度", 2));

  LoadingController::GetInstance()->ShowLoading(1, {});
  player.Waits(0.5);
  // With loading shown and time stopped, the console has to react by itself, or a scale of 0 could
  // not be undone.
  engine::Time::SetScale(0);
  developer.Does("MenuTab", "SetTimeScale");
  EXPECT_EQ(engine::Time::Scale(), 1);
  player.Waits(1);

  player.Enters(1011);
  ASSERT_TRUE(player.WaitsForTurn());
  BattlePlayer fighter(drive);
  // Pressing and releasing are split to look in between: the touch on the handle must not reach
  // the game.
  drive.Press("Debug console/Handle");
  EXPECT_TRUE(engine::Input::Touches().empty());
  drive.Release(*drive.PlaceOf("Debug console/Handle"));
  ASSERT_TRUE(Developer::Console()->IsOpen());
  developer.Opens("GameTab");
  // The same shot is made twice. With the console open it's swallowed and the player may still
  // move; once closed, it counts as the move.
  fighter.Shoots({0, 1});
  player.Waits(0.2);
  EXPECT_TRUE(BattlePlayer::MayMove());
  developer.Closes();
  fighter.Shoots({0, 1});
  player.Waits(0.2);
  EXPECT_FALSE(BattlePlayer::MayMove());

  for (auto [entry, path] : {std::pair{"RetryGame", "pvp/retry"}, {"FailGame", "pvp/fail"}}) {
    developer.Does("MenuTab", entry);
    // The request has to be on its way already, with no error dialog above it.
    EXPECT_THAT(GameServer::GetInstance()->GetCurrentRequest()->url, HasSubstr(path));
    EXPECT_EQ(TopDialog::Text(), "");
  }
}

TEST(DebugConsole, EveryEntryIsPressedAtHome) {
  TestServer server;
  Player player(server, Unseen);
  Developer developer(player);
  PressEverything(player, developer,
                  {"DeleteLocalAccount", "ResetAllData", "DeleteAllBundles", "StoryPlayer"});
}

TEST(DebugConsole, EveryEntryIsPressedInARun) {
  TestServer server;
  Raiser player(server);
  player.Begins(1);
  Developer developer(player);
  // The first pass leaves out ResetGrowth and the two players so that the rest meets a run in
  // progress; the second presses them as well.
  PressEverything(player, developer, {"ResetGrowth", "DramaPlayer", "StoryPlayer"}, "GrowthTab");
  PressEverything(player, developer, {"DeleteLocalAccount"});
}

TEST(DebugConsole, ARunIsEditedMovedToItsLastRoundAndFinished) {
  TestServer server;
  Raiser player(server);
  Developer developer(player);
  developer.Does("GrowthTab", "StoryPlayer");
  ASSERT_TRUE(player.Reaches("GrowthMainView"));
  EXPECT_EQ(Raiser::Hero().name, "大中天");
  EXPECT_EQ(Raiser::Run().storyHash, "");

  developer.Opens("GrowthTab");
  const auto tutor = Raiser::Run().GetTutorAtIndex(0);
  developer.Presses("MaxTutorScore");
  EXPECT_EQ(tutor->score(), 100);
  developer.Presses("SetTutor1");
  EXPECT_TRUE(player.Sees("Score: \n" + tutor->name() + ":70", 0));
  developer.Enters("Stamina", "35");
  developer.Presses("SetStamina");
  EXPECT_EQ(Raiser::Hero().currentEnergy, 35);
  // Close to the top, so that MaxGrowthEXP has to stop at 9999.
  Raiser::Hero().exps[0] = 9500;
  developer.Presses("MaxGrowthEXP");
  developer.Presses("SetExpB");
  EXPECT_EQ(Raiser::Hero().exps[0], 9999);
  EXPECT_EQ(Raiser::Hero().exps[1], 1);
  // Status3 is pressed twice and kept once, which makes two statuses with Status1.
  for (const char* entry : {"RemoveAllStatus", "Status3", "Status3", "Status1"}) developer.Presses(entry);
  EXPECT_EQ(Raiser::Hero().statuses.size(), 2u);
  developer.Presses("RemoveAllStatus");
  EXPECT_TRUE(Raiser::Hero().statuses.empty());

  // Fetched anew each time, because SelectEvent puts another event into the slot.
  auto offer = [] { return Raiser::Controller().GetGrowthEvent(0); };
  Raiser::Controller().SetGrowthEvent(0, offer()->info());
  developer.Presses("toogleTutor1");
  developer.Enters("RandomEventId", "101");
  developer.Presses("SelectEvent");
  EXPECT_EQ(offer()->eventId(), 101);
  // The tutor was toggled before the event was chosen, so the choice must carry over to the new
  // event.
  EXPECT_THAT(offer()->currentTutors(), testing::ElementsAre(tutor));
  developer.Presses("toogleTutor1");
  EXPECT_TRUE(offer()->currentTutors().empty());

  developer.Presses("GrowthSkipTurn");
  EXPECT_EQ(Raiser::Run().GetCurrentRound(), 2);
  developer.Presses("SetAsLastTurn");
  // A second press must not go beyond round 45.
  developer.Presses("SetAsLastTurn");
  EXPECT_EQ(Raiser::Run().GetCurrentRound(), 45);
  developer.Presses("AutoRun/Button");
  developer.Presses("ReRandom");
  developer.Closes();
  EXPECT_TRUE(player.Reaches("GrowthResultView"));
}

TEST(DebugConsole, TheReportsArriveAndFollowWhatIsLoaded) {
  TestServer server;
  Player player(server, Unseen);
  Developer developer(player);
  developer.Opens("LogTab");
  // Returns what one press added to the server's log, which is how a report is seen to have
  // arrived.
  auto reportOf = [&](const char* entry) {
    const size_t before = server.Log().size();
    developer.Presses(entry);
    player.Waits(0.2);
    return server.Log().substr(before);
  };
  // The handle keeps the texture loaded while both reports are made. 512 × 512 pixels of 4 bytes
  // are 1,048,576 bytes, listed as 1.00 MB in one report and 1024 in the other.
  auto texture = engine::Resources::Load<engine::Texture>("UI/UI_5_2_0_1_RGB4");
  EXPECT_THAT(reportOf("ReportTexture"),
              HasSubstr("<color=#fdff58>[1.00  MB] ( 512, 512, Color ) UI/UI_5_2_0_1_RGB4</color>"));
  const std::string resources = reportOf("ReportResources");
  // The log holds the text in escaped form, so a tab appears as a backslash and a t.
  EXPECT_THAT(resources, HasSubstr("<color=#fdff58>1024.00000</color>  \\tUI/UI_5_2_0_1_RGB4"));
  EXPECT_THAT(resources, HasSubstr("CurrentState: MyPageMainState\\n"));
  EXPECT_THAT(resources, Not(HasSubstr("Number Of SceneObject")));
  // Gives up the last handle, after which neither report may name the texture.
  texture.reset();
  for (const char* entry : {"ReportTexture", "ReportResources"})
    EXPECT_THAT(reportOf(entry), testing::AllOf(HasSubstr("report {"), Not(HasSubstr("UI_5_2_0_1_RGB4"))));
  EXPECT_THAT(reportOf("ReportWatchdog"), HasSubstr("Application Start"));
  // Three million characters, so the report has to be shortened before it's sent.
  for (int line = 0; line < 1000; ++line) Watchdog::Log(std::string(3000, 'x'));
  EXPECT_THAT(reportOf("ReportWatchdog"), HasSubstr("xxx")) << "the server takes no more than a megabyte";

  // Looks through the whole log and not just the reports, so no request of this test may have
  // written these values there.
  const auto& account = UserAccountManager::GetInstance()->localAccount();
  for (const std::string& secret : {account->sessionId, account->clientUniqueKey})
    EXPECT_THAT(server.Log(), Not(HasSubstr(secret)));
}

}  // namespace
