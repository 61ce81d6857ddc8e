/*
 * Plays battles many times over in child processes and gathers how they went. Repeat makes a slot
 * for each rehearsal in shared memory and forks rows, each of which forks its rehearsals one after
 * the other. Rehearse copies a battle that already stands at its beginning, by forking;
 * RehearseTogether builds a server and a party in each child. A Witness writes straight into the
 * slot, so Rehearsal has to stay plain data without pointers of its own.
 */
#include "support/Rehearsal.h"

#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>

#include <algorithm>
#include <csignal>
#include <cstdio>

#include "TemporaryFolder.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/flow/turns/WaveLogic.h"
#include "foundation/events/MyEvent.h"
#include "foundation/numbers/BattleRandom.h"
#include "foundation/numbers/RandLib.h"
#include "support/SharedBattle.h"

namespace {

constexpr double FrameRate = 30;

GP::GPMainLogic* Battle() {
  return GP::GPEnterLogic::RunningBattle();
}

// Notes how the battle of this process goes.
class Witness {
 public:
  Witness(GP::GPMainLogic& battle, Rehearsal& result) : _battle(battle), _result(result) {
    GP::GPEventSystem& events = *battle.eventSystem;
    events.victoryEvent.Add({&_listener, [this] { _result.isWon = true; }}, &_listener);
    // The count in secondPassed is what this code reports as turns.
    events.startWaveEvent.Add({&_listener, [this] { _startOfWave = _battle.timeHandler->secondPassed; }},
                              &_listener);
    // Shots of a fever attack don't count.
    events.playerEndEatBubbleEvent.Add(
        {&_listener, [this](const GP::EO_EndEatBubble& eaten) { _result.shots += eaten.isFeverAtk ? 0 : 1; }},
        &_listener);
  }
  // And whether it has ended.
  bool Looks() {
    // Written anew at each look, so the figures are those of the last one. If the last wave began
    // at 12 and the count is now 17, it took 5.
    _result.turns = _battle.timeHandler->secondPassed;
    _result.turnsOfLastWave = _result.turns - _startOfWave;
    _result.wave = _battle.waveLogic->currentWave;
    return _battle.IsEnding() && _battle.isEndingGameOrRetry;
  }

 private:
  GP::GPMainLogic& _battle;
  Rehearsal& _result;
  KeyObj _listener;
  int32_t _startOfWave = 0;
};

// Plays the battle of this process. The server hears nothing of it.
void PlayHere(Drive& drive, const BattlePlayer::Habits& habits, Rehearsal& result) {
  TemporaryFolder phone;
  // Adds what a frame of the drive lacks to a 30th of a second. Were FrameSeconds a 60th, another
  // 60th would be added, and the battle would take half as many frames.
  drive.beforeFrame = [&drive] { drive.clock.seconds += 1 / FrameRate - Drive::FrameSeconds; };
  // A fork copies the state of the random numbers too; without new seeds the battle would deal the
  // same luck in all rehearsals.
  RandLib::InitSeed(static_cast<int32_t>(habits.seed));
  GP::BattleRandom::Seed();
  Witness witness(*Battle(), result);
  EXPECT_TRUE(BattlePlayer(drive, habits).PlaysUntil([&] { return witness.Looks(); }));
}

void PlayTogether(Party::Options options, int32_t floorId, int32_t daysAhead,
                  const std::function<void(Adventurer&)>& opensIt, const BattlePlayer::Habits& habits,
                  Rehearsal& result) {
  constexpr int64_t Day = 24 * 60 * 60;
  TestServer server;
  // The date is moved before the party exists, so that nobody sees it jump.
  server.SetDate(server.Date() + daysAhead * Day);
  options.seed = habits.seed;
  Party party(server, std::move(options));
  party.Plays([&](Guest& me) {
    if (me.seat == 0 && opensIt) opensIt(me);
    SharedBattle battle(me);
    battle.Enters(floorId);
    // The figures of the other seats go here and are dropped; those of the host are the result.
    Rehearsal unread;
    Witness witness(*SharedBattle::Get(), me.seat == 0 ? result : unread);
    BattlePlayer::Habits own = habits;
    // Keeps the players apart: with room for 4 and seed 7, the seats get 28 to 31.
    own.seed = habits.seed * Party::MostPlayers + static_cast<unsigned>(me.seat);
    EXPECT_TRUE(BattlePlayer(me.GetDrive(), own).PlaysUntil([&] {
      return witness.Looks() || me.HasHeard("the end");
    }));
    if (me.seat == 0) me.Tells("the end");  // or he might leave before his own victory
  });
}

// Of this test so far: a process begins with those of the one that it comes from.
int Failures() {
  return testing::UnitTest::GetInstance()->current_test_info()->result()->total_part_count();
}

// Returns in the parent alone. The child does the deed and ends here, so nothing after the call
// runs twice.
pid_t Fork(const std::function<void()>& deed) {
  // Text that still waits in a buffer would be copied with it and printed by both processes.
  std::fflush(nullptr);
  const pid_t process = fork();
  if (process < 0) throw std::runtime_error("no process for a rehearsal");
  if (process > 0) return process;
  // Ends the child along with its parent. The setting isn't inherited by a fork, so each child
  // makes it for itself.
  prctl(PR_SET_PDEATHSIG, SIGKILL);
  const int before = Failures();
  try {
    deed();
  } catch (const std::exception& error) {  // or this process would go on with the caller's test
    ADD_FAILURE() << error.what();
  }
  std::fflush(nullptr);
  // Skips the destructors and exit handlers that were copied from the parent, and the buffers too,
  // hence the flush before it.
  std::_Exit(Failures() > before ? 1 : 0);
}

void Await(pid_t process) {
  int status = 0;
  waitpid(process, &status, 0);
  // Not 0 after a failed deed, nor after a crash. In a row this failure makes the row itself exit
  // with 1, and so it reaches the caller's test.
  EXPECT_EQ(status, 0) << "a rehearsal has failed";
}

// Each time in a process of its own, and with its own luck.
Rehearsals Repeat(const BattlePlayer::Habits& habits, int times, int atOnce,
                  const std::function<void(const BattlePlayer::Habits&, Rehearsal&)>& play) {
  const size_t size = sizeof(Rehearsal) * static_cast<size_t>(times);
  // Shared, or the children would write to copies of their own. Such memory begins as zeros, so a
  // slot that nobody fills reads as a lost battle without shots. No bytes can't be mapped, so
  // `times` must be above 0.
  void* memory = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  if (memory == MAP_FAILED) throw std::runtime_error("no memory to share");
  auto* results = static_cast<Rehearsal*>(memory);
  auto playOnce = [&](int time) {
    BattlePlayer::Habits own = habits;
    // With seed 1 and 30 times the seeds are 30 to 59, with seed 2 they are 60 to 89: no two runs
    // of the same length share any.
    own.seed = habits.seed * static_cast<unsigned>(times) + static_cast<unsigned>(time);
    play(own, results[time]);
  };
  std::vector<pid_t> rows;
  for (int row = 0; row < atOnce; ++row)
    rows.push_back(Fork([&, row] {
      // Of 5 rehearsals in 2 rows, the first plays 0, 2 and 4, the second 1 and 3. Awaiting one
      // before the next is forked keeps it to one at a time in a row.
      for (int time = row; time < times; time += atOnce) Await(Fork([&] { playOnce(time); }));
    }));
  for (const pid_t row : rows) Await(row);
  Rehearsals all;
  all.assign(results, results + times);
  munmap(memory, size);
  return all;
}

}  // namespace

int32_t Rehearsals::Wins() const {
  return static_cast<int32_t>(std::ranges::count(*this, true, &Rehearsal::isWon));
}

// The median: of 3, 5, 9 and 10 it is (9 + 5) / 2 = 7, while of 3, 5 and 9 both indexes meet at 5.
// It is 0 if none was won, so look at Wins first.
double Rehearsals::MiddleOfWon(int32_t Rehearsal::*figure) const {
  std::vector<int32_t> figures;
  for (const Rehearsal& rehearsal : *this)
    if (rehearsal.isWon) figures.push_back(rehearsal.*figure);
  std::ranges::sort(figures);
  return figures.empty() ? 0 : (figures[figures.size() / 2] + figures[(figures.size() - 1) / 2]) / 2.0;
}

Rehearsals Rehearse(Drive& drive, const BattlePlayer::Habits& habits, int times, int atOnce) {
  // Thrown before anything is forked, as each child would otherwise start without a battle.
  if (!drive.WaitFor([] { return Battle() != nullptr; }, 60)) throw std::runtime_error("no battle begins");
  return Repeat(habits, times, atOnce,
                [&](const BattlePlayer::Habits& own, Rehearsal& result) { PlayHere(drive, own, result); });
}

Rehearsals RehearseTogether(const Party::Options& party, int32_t floorId, const BattlePlayer::Habits& habits,
                            int times, int32_t daysAhead, const std::function<void(Adventurer&)>& opensIt,
                            int atOnce) {
  return Repeat(habits, times, atOnce, [&](const BattlePlayer::Habits& own, Rehearsal& result) {
    PlayTogether(party, floorId, daysAhead, opensIt, own, result);
  });
}
