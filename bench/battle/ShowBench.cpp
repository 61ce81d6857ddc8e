/*
 * Times frames of a whole battle together with their drawing: the one that sets it up, steady ones
 * of aiming, and those of a fight up to its victory. Two frame steps, one in the input phase and
 * one in the drawing phase, bracket each frame, but they act only while a meter exists. So a bench
 * chooses what is timed and drawn by where it creates its meter.
 */
#include <benchmark/benchmark.h>

#include <ctime>
#include <numeric>

#include "Allocations.h"
#include "Figure.h"
#include "ThreadTime.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/data/GPData.h"
#include "data/stages/FloorData.h"
#include "engine/drawing/Camera.h"
#include "support/BattlePlayer.h"
#include "support/TestBattle.h"

namespace {

constexpr const char* Floor =
    "enemyHP 4000 \n enemyAtk 10 \n coolTime 3 \n playerAcitiveSkillID 6 \n"
    "playerActiveSkillArgs 1 1 200 \n obstacle 5";

// While it lives, every frame is drawn for a device that isn't there, and timed.
struct Meter {
  // The room is taken beforehand, so that up to 100,000 frames can be stored without an
  // allocation. DrawnAimingFrame counts allocations while its meter runs and would otherwise see
  // the vector grow.
  Meter() {
    frames.reserve(100'000);
    running = this;
  }
  ~Meter() { running = nullptr; }

  // The meter that both steps write to. Only one may live at a time: a second would take its
  // place, and the end of either would set this to null for both.
  static inline Meter* running = nullptr;
  double frameStart = 0;
  std::vector<double> frames;
};
// Reads the time of the calling thread, as the step at the end does, so both must run on the same
// thread for the difference to mean anything.
engine::FrameStep begin(
    engine::Phase::Input,
    [] {
      if (Meter::running) Meter::running->frameStart = ThreadMilliseconds();
    },
    -1);
engine::FrameStep end(
    engine::Phase::Drawing,
    [] {
      if (!Meter::running) return;
      engine::Camera::RenderAll();
      Meter::running->frames.push_back(ThreadMilliseconds() - Meter::running->frameStart);
    },
    1);

// The frame in which it is built. The banner of a challenge keeps that apart from the loading.
void BattleSetUp(benchmark::State& state) {
  TestBattle battle(Floor, {.draws = false},
                    [](GP::GPData& data) { data.floorChallenges = {FloorChallenge::FromJson("2|3", '|')}; });
  auto waitForBattle = [&battle] { battle.drive().WaitFor([&battle] { return battle.gp() != nullptr; }); };
  waitForBattle();
  for (auto _ : state) {
    // The battle before must be gone, as `waitForBattle` only looks whether there is one.
    GP::GPEnterLogic::GetInstance()->AbortGame();
    battle.drive().Run(0.2);
    battle.Start(Floor);
    Meter meter;
    waitForBattle();
    // The wait stops as soon as the battle exists, so the last frame stored is the one that built
    // it. Frames are in milliseconds, the library takes seconds.
    state.SetIterationTime(meter.frames.back() / 1e3);
  }
}
BENCHMARK(BattleSetUp)->Iterations(10)->UseManualTime()->Unit(benchmark::kMillisecond);

void DrawnAimingFrame(benchmark::State& state) {
  TestBattle battle(Floor);
  BattlePlayer fighter(battle.drive());
  fighter.WaitsForMove();
  GP::PlayerEatBubbleHandler_JP::Current()->CountDownEnable = false;
  battle->bubbleHandler->SpawnBubbles(60, 0, 0);
  fighter.Aims({0.4f, 1});
  // Created before the warm-up, so that those frames are drawn too and what drawing allocates at
  // first stays out of the count.
  Meter meter;
  battle.drive().Run(20);
  size_t before = AllocationCount();
  for (auto _ : state) battle.drive().Frame();
  state.counters["allocations"] = static_cast<double>(AllocationCount() - before);
}
BENCHMARK(DrawnAimingFrame)->Iterations(2000)->Unit(benchmark::kMicrosecond);

// With skills and fevers, up to the victory.
void FramesOfABattle(benchmark::State& state) {
  for (auto _ : state) {
    TestBattle battle(Floor);
    battle.drive().Run(4);  // the program reads its sounds, one a frame, as it does on the title screen
    // The first battle serves only to warm the program up. It is replaced by a fresh one, so that
    // the fight is played from its beginning under the meter.
    GP::GPEnterLogic::GetInstance()->AbortGame();
    battle.drive().Run(0.2);
    battle.Start(Floor);
    Meter meter;
    if (auto won = BattlePlayer(battle.drive()).Plays(); !won) return state.SkipWithError(won.message());
    // Covers all frames since the meter began, so the one that sets the battle up counts as well
    // as those of the fight.
    state.counters["longest, ms"] = std::ranges::max(meter.frames);
    state.counters["mean, ms"] = std::accumulate(meter.frames.begin(), meter.frames.end(), 0.0) /
                                 static_cast<double>(meter.frames.size());
  }
}
BENCHMARK(FramesOfABattle)->Iterations(1)->Unit(benchmark::kMillisecond);

const Figure figures[] = {
    Figure({.what = "setting a battle up, its resources loaded", .bench = "BattleSetUp", .atMost = 30}),
    Figure({.what = "a frame of aiming on a full field, drawn", .bench = "DrawnAimingFrame", .atMost = 0.5}),
    Figure({.what = "2000 of these frames",
            .bench = "DrawnAimingFrame",
            .counter = "allocations",
            .atMost = 0,
            .unit = "allocations"}),
    Figure({.what = "the longest frame of a battle that is won",
            .bench = "FramesOfABattle",
            .counter = "longest, ms",
            .atMost = 8}),
};

}  // namespace
