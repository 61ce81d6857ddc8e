/*
 * Plays one simulated player's life deed by deed and turns what a frame watch saw into counters,
 * which the figures at the end hold against their limits. The watch can ask the life for its
 * current deed, so that slow frames can be told apart by what the player was doing. Memory is
 * sampled only after a deed that brought a new day.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <iostream>

#include "Figure.h"
#include "support/FrameWatch.h"
#include "support/Life.h"
#include "support/LongPlay.h"

namespace {

// One player's life, from the first start on. The report names what was slow.
void LifeLongPlay(benchmark::State& state) {
  const size_t days = static_cast<size_t>(PlaySize(1, 11));
  const int mostDeeds = PlaySize(15, 100'000);
  FrameWatch watch;
  TestServer server(Life::World());
  Player player(server);
  Life life(player, {.frameRate = 60});
  watch.deed = [&life] { return life.Deed(); };
  double afterDay2 = 0, afterLastDay = 0;
  // `mostDeeds` bounds a life that stops bringing new days. Otherwise the loop ends when the list
  // holds more than `days` entries, with 11 at the twelfth, or when the main line is finished.
  for (auto _ : state)
    for (int deed = 0; deed < mostDeeds && life.Days().size() <= days && !life.HasFinishedMainLine();
         ++deed) {
      const size_t today = life.Days().size();
      if (const auto lives = life.DoesNext(); !lives) return state.SkipWithError(lives.message());
      // `today` is the size before the deed, so a value of 2 marks the step from the second entry
      // to the third.
      if (life.Days().size() == today) continue;
      if (today == 2) afterDay2 = FrameWatch::Megabytes();
      // Overwritten at each later change of day, so the last one stays. At the step from 2 both
      // samples are taken, and a life that ends there shows hardly any growth.
      if (today >= 2) afterLastDay = FrameWatch::Megabytes();
    }
  state.counters["slow"] = watch.SlowFramesOf1000();
  state.counters["slowest"] = watch.SlowestFrame();
  state.counters["tap"] = watch.SlowestTap();
  state.counters["peak"] = watch.PeakMegabytes() + watch.PeakMegabytesOfPictures();
  state.counters["more"] = afterLastDay - afterDay2;
  std::cerr << watch.Report();
}
BENCHMARK(LifeLongPlay)->Iterations(1);

const Figure figures[] = {
    Figure({.what = "one player's life: frames above 4 ms",
            .bench = "LifeLongPlay",
            .counter = "slow",
            .atMost = 1,
            .unit = "of 1,000"}),
    Figure({.what = "its slowest frame, loading apart",
            .bench = "LifeLongPlay",
            .counter = "slowest",
            .atMost = 33}),
    Figure({.what = "from a tap to the first frame of the next screen, where no request lies between",
            .bench = "LifeLongPlay",
            .counter = "tap",
            .atMost = 50}),
    Figure({.what = "what the game holds in memory at its peak, with its pictures",
            .bench = "LifeLongPlay",
            .counter = "peak",
            .atMost = 400,
            .unit = "MB"}),
    Figure({.what = "how much more it holds after its last day than after the second",
            .bench = "LifeLongPlay",
            .counter = "more",
            .atMost = 1,
            .unit = "MB"}),
};

}  // namespace
