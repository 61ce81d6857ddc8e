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

namespace {

constexpr double FrameRate = 30;

GP::GPMainLogic* Battle() {
  return GP::GPEnterLogic::RunningBattle();
}

// Plays the battle of this process. The server hears nothing of it.
void PlayHere(Drive& drive, BattlePlayer::Habits habits, Rehearsal& result) {
  TemporaryFolder phone;
  drive.beforeFrame = [&drive] { drive.clock.seconds += 1 / FrameRate - Drive::FrameSeconds; };
  RandLib::InitSeed(static_cast<int32_t>(habits.seed));
  GP::BattleRandom::Seed();
  GP::GPMainLogic& battle = *Battle();
  KeyObj listener;
  int32_t startOfWave = 0;
  battle.eventSystem->victoryEvent.Add({&listener, [&] { result.isWon = true; }}, &listener);
  battle.eventSystem->startWaveEvent.Add({&listener, [&] { startOfWave = battle.timeHandler->secondPassed; }},
                                         &listener);
  battle.eventSystem->playerEndEatBubbleEvent.Add(
      {&listener, [&](const GP::EO_EndEatBubble& eaten) { result.shots += eaten.isFeverAtk ? 0 : 1; }},
      &listener);
  EXPECT_TRUE(BattlePlayer(drive, habits).PlaysUntil([&] {
    result.turns = battle.timeHandler->secondPassed;
    result.turnsOfLastWave = result.turns - startOfWave;
    result.wave = battle.waveLogic->currentWave;
    return battle.IsEnding() && battle.isEndingGameOrRetry;
  }));
}

pid_t Fork(const std::function<void()>& deed) {
  std::fflush(nullptr);
  const pid_t process = fork();
  if (process < 0) throw std::runtime_error("no process for a rehearsal");
  if (process > 0) return process;
  prctl(PR_SET_PDEATHSIG, SIGKILL);
  deed();
  std::fflush(nullptr);
  std::_Exit(testing::Test::HasFailure() ? 1 : 0);
}

void Await(pid_t process) {
  int status = 0;
  waitpid(process, &status, 0);
  EXPECT_EQ(status, 0) << "a rehearsal has failed";
}

}  // namespace

int32_t Rehearsals::Wins() const {
  return static_cast<int32_t>(std::ranges::count(*this, true, &Rehearsal::isWon));
}

double Rehearsals::MiddleOfWon(int32_t Rehearsal::*figure) const {
  std::vector<int32_t> figures;
  for (const Rehearsal& rehearsal : *this)
    if (rehearsal.isWon) figures.push_back(rehearsal.*figure);
  std::ranges::sort(figures);
  return figures.empty() ? 0 : (figures[figures.size() / 2] + figures[(figures.size() - 1) / 2]) / 2.0;
}

Rehearsals Rehearse(Drive& drive, const BattlePlayer::Habits& habits, int times, int atOnce) {
  if (!drive.WaitFor([] { return Battle() != nullptr; }, 60)) throw std::runtime_error("no battle begins");
  const size_t size = sizeof(Rehearsal) * static_cast<size_t>(times);
  void* memory = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  if (memory == MAP_FAILED) throw std::runtime_error("no memory to share");
  auto* results = static_cast<Rehearsal*>(memory);
  auto play = [&](int time) {
    BattlePlayer::Habits own = habits;
    own.seed = habits.seed * 1000 + static_cast<unsigned>(time);
    PlayHere(drive, own, results[time]);
  };
  std::vector<pid_t> rows;
  for (int row = 0; row < atOnce; ++row)
    rows.push_back(Fork([&, row] {
      for (int time = row; time < times; time += atOnce) Await(Fork([&] { play(time); }));
    }));
  for (const pid_t row : rows) Await(row);
  Rehearsals all;
  all.assign(results, results + times);
  munmap(memory, size);
  return all;
}
