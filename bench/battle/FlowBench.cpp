/*
 * Replays a recorded battle and reports how many seconds of the game's clock pass in one second of
 * processor time. Setting the battle up lies outside both readings, and a replay that reports a
 * failure ends the bench without a figure.
 */
#include <benchmark/benchmark.h>

#include <ctime>

#include "Figure.h"
#include "support/RecordedBattle.h"

namespace {

// From the first frame after loading to the end, with the save of every turn.
void ReplayFloor(benchmark::State& state) {
  RecordedBattle recording("tests/battle/recordings/threeWaves.battle");
  double played = 0, computed = 0;
  for (auto _ : state) {
    TestBattle battle(recording.config());
    double start = battle.drive().clock.seconds;
    std::clock_t before = std::clock();
    if (auto same = recording.Replay(battle); !same) return state.SkipWithError(same.message());
    computed += static_cast<double>(std::clock() - before) / CLOCKS_PER_SEC;
    played += battle.drive().clock.seconds - start;
  }
  // A ratio of sums over all iterations: three replays of 200 s that take 0.5 s each give 600 /
  // 1.5 = 400.
  state.counters["speed"] = played / computed;
}
BENCHMARK(ReplayFloor)->Iterations(3)->Unit(benchmark::kMillisecond);

const Figure speed({.what = "a recorded floor of three waves, with its saves and nothing drawn",
                    .bench = "ReplayFloor",
                    .counter = "speed",
                    .atLeast = 300,
                    .unit = "× as fast as played"});

}  // namespace
