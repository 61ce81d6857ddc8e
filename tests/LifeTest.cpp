// One player's life, from a fresh install to the end of the main line. `./check --long Life` lives ten of
// them side by side, and tells how each day went. Every second of them spends his coins.
#include <filesystem>
#include <iostream>

#include "app/state/GameStateController.h"
#include "battle/entry/GameEnterLogic.h"
#include "engine/platform/Storage.h"
#include "support/Life.h"
#include "support/LongPlay.h"
#include "support/SharedBattle.h"
#include "support/TopDialog.h"

namespace {

namespace files = std::filesystem;
// The lives below are measured against these numbers: tries at a king through TriesOf, and
// progress through Stage, where 1111 or more means that the first world is done.
constexpr int32_t LastKingOfFirstWorld = 1020, SecondWorld = 1111, LastKing = 1235;

std::vector<std::string> World(unsigned seed) {
  std::vector<std::string> options = Life::World();
  options.insert(options.end(), {"--set", "seed=" + std::to_string(seed)});
  return options;
}

// It matters whether the variable is set, not what it says. The result is the last seed itself, so
// a small of 0 asks for no seeds.
unsigned LastSeed(unsigned small) {
  return std::getenv("ORLUNDE_LONG_PLAYS") ? 10 : small;
}

class LifeLongPlay : public testing::TestWithParam<unsigned> {};
// Range leaves its end out, hence the + 1: without the variable it is Range(1, 2) and seed 1 plays
// alone, with it seeds 1 to 10 play.
INSTANTIATE_TEST_SUITE_P(Seeds, LifeLongPlay, testing::Range(1u, LastSeed(1) + 1));

TEST_P(LifeLongPlay, AnHourADayLeadsToTheEndOfTheMainLine) {
  TestServer server(World(GetParam()));
  Player player(server);
  // Even seeds use the shops and odd ones don't, so a run over several seeds covers both ways to
  // live.
  Life life(player, {.seed = GetParam(), .shops = GetParam() % 2 == 0});
  const int deeds = PlaySize(12, 5000);
  // The number of deeds bounds a life that doesn't reach the end, and the first deed that fails
  // ends the test.
  for (int deed = 0; deed < deeds && !life.HasFinishedMainLine(); ++deed) ASSERT_TRUE(life.DoesNext());
  // The expectations below need a finished life; a short play ends here, having shown that its
  // deeds succeed.
  if (PlaySize(0, 1) == 0) return;

  std::cout << life.Diary();
  ASSERT_TRUE(life.HasFinishedMainLine());
  EXPECT_GT(life.TriesOf(LastKing), 0);
  const Life::Day& first = life.Days().front();
  EXPECT_GT(first.firstDrawOfTen, 0);
  EXPECT_LT(first.firstDrawOfTen, 30);
  // Zero passes too, so it is a value from 1 to 30 that fails: stamina gone too soon on the first
  // day.
  EXPECT_TRUE(first.outOfStamina == 0 || first.outOfStamina > 30) << first.outOfStamina;
  EXPECT_GT(life.Days().size(), 2u);
  EXPECT_LE(life.Days().size(), 14u);
  EXPECT_LE(life.MostTries(), 5);
  EXPECT_TRUE(life.IsInGuild());
  EXPECT_TRUE(life.HasNewHero());
  EXPECT_TRUE(life.HasClearedDungeon());
}

class StubbornLifeLongPlay : public testing::TestWithParam<unsigned> {};
// Without the variable this is Range(1, 1), which is empty. GoogleTest would report a suite
// without instances as a failure, so the next line permits it.
INSTANTIATE_TEST_SUITE_P(Seeds, StubbornLifeLongPlay, testing::Range(1u, LastSeed(0) + 1));
GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(StubbornLifeLongPlay);  // but with `--long`

// Plays until the king has been tried twice, the second world is reached or 2000 deeds are done.
// True means that he beat the team once.
bool LosesToLastKing(unsigned seed) {
  TestServer server(World(seed));
  Player player(server);
  Life life(player, {.seed = seed, .improves = false, .isCurious = false});
  // Who has lost to him tries again, before anything further on.
  for (int deed = 0; deed < 2000; ++deed) {
    if (life.TriesOf(LastKingOfFirstWorld) > 1 || life.Stage() >= SecondWorld) break;
    // ASSERT_TRUE can't be used in a function that returns a value. The failure is recorded by
    // hand, and returning true keeps the caller from playing a second life after it.
    if (const testing::AssertionResult next = life.DoesNext(); !next) {
      ADD_FAILURE() << next.message();
      return true;
    }
  }
  // The second try is the proof of a lost first one. Whoever passes him at once leaves the loop by
  // the stage with one try, which gives false.
  return life.TriesOf(LastKingOfFirstWorld) == 2;
}

// One in twenty is lucky; nobody is twice.
TEST_P(StubbornLifeLongPlay, ATeamThatIsNeverImprovedLosesToTheFirstWorldsLastKing) {
  // The second life, of seed 103 for seed 3, is played only if the first one got past the king.
  EXPECT_TRUE(LosesToLastKing(GetParam()) || LosesToLastKing(GetParam() + 100));
}

// ---- With a second game

// What a phone keeps.
void CopyPhone(const files::path& from, const files::path& to) {
  // The target is emptied first: files that the source lacks would otherwise stay, and copy fails
  // on a file that exists already. An empty source therefore gives a fresh phone, but for its
  // bundles.
  for (const files::directory_entry& file : files::directory_iterator(to))
    if (file.path().filename() != "bundles") files::remove_all(file);
  for (const files::directory_entry& file : files::directory_iterator(from))
    if (file.path().filename() != "bundles")
      files::copy(file, to / file.path().filename(), files::copy_options::recursive);
}

// His day is over, and his friend is there: they win a daily floor, by touch and without luck.
TEST(LifeWithAFriendLongPlay, HeWinsTogetherWithASecondGame) {
  if (PlaySize(0, 1) == 0) return;
  TestServer server(World(1));
  TemporaryFolder phone;
  // An empty folder to copy from, which wipes the phone before the life begins.
  files::create_directories(phone.path + "/nothing");
  Party alone(server, {.players = 1});
  alone.Plays([&](Guest& me) {
    me.ExitGame();
    CopyPhone(phone.path + "/nothing", engine::Storage::DataFolder());
    me.StartGame();
    Life life(me, {});
    while (life.Days().size() < 2) ASSERT_TRUE(life.DoesNext());
    me.ExitGame();
    files::create_directories(phone.path + "/kept");
    CopyPhone(engine::Storage::DataFolder(), phone.path + "/kept");
    // The life has moved the date on. It goes out as a note, and the server is set to it before
    // the second party begins.
    me.Tells("date", std::to_string(server.Date()));
    me.StartGame();
  });
  server.SetDate(std::stoll(alone.Note("date")));

  Party together(server, {.players = 2,
                          .who = {.user = {{"tutorialFinished", "1"}}, .phone = {.draws = false}},
                          .frameRate = 10});
  together.Plays([&](Guest& me) {
    if (me.seat == 0) {
      // The restart would lose the clock and the frame hook that the party gave this game, so both
      // are read before the exit and put back after the start.
      const auto asGuest = me.GetDrive().beforeFrame;
      const double now = me.Now();
      me.ExitGame();
      CopyPhone(phone.path + "/kept", engine::Storage::DataFolder());
      me.StartLoggedIn();
      me.GetDrive().clock.seconds = now;
      me.GetDrive().beforeFrame = asGuest;
    }
    CV::GameStateController::GetInstance()->RunState(IGameState::State::AdventureMainState);
    me.Waits(2);
    // A failed ASSERT_TRUE leaves this lambda and not the test, so the steps after it still run.
    auto presses = [&](const char* path) {
      me.Waits(1);
      ASSERT_TRUE(me.WaitsForCalm());
      me.GetDrive().Tap(path);
    };
    SharedBattle battle(me);
    battle.fighter.habits.aimError = 5;
    if (me.seat == 0) {
      presses("Controls/Daily");
      presses("listItem - 0/BUTTON");
      me.Taps("みんなで遊ぶ");
      presses("PARTY/BTN_DECISION");
      ASSERT_TRUE(me.Sees("ルームコードを教え"));
      // Seat 0 passes the room's code on once the dialog with it is up; seat 1 types it in at its
      // Hears("code").
      me.Tells("code", GameEnterLogic::GetInstance()->roomPassword());
    } else {
      me.Taps("冒険マップ");
      me.Taps("ルームに入る");
      presses("PARTY/BTN_DECISION");
      me.Waits(1);
      me.TypesInto("DialogInput(Clone)", me.Hears("code"));
      me.Taps("OK");
      ASSERT_TRUE(me.Sees("1Pが出発"));
    }
    // Both seats meet here, so that seat 0 doesn't press start before seat 1 is in the room.
    me.Meets();
    if (me.seat == 0) presses("MID/BTN_START");
    ASSERT_TRUE(me.GetDrive().WaitFor(&SharedBattle::Get, 60)) << TopDialog::Text();
    ASSERT_TRUE(battle.Plays());
    EXPECT_TRUE(me.GetDrive().WaitFor(
        [] { return CV::ViewController::GetInstance()->GetView("BattleVictoryView") != nullptr; }, 60));
    EXPECT_TRUE(me.ComesBack());
    EXPECT_TRUE(me.AgreesWithServer());
  });
}

}  // namespace
