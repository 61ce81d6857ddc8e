/*
 * Times two moments on a bubble field: a steady frame while the player aims, and the call that
 * lets a long shot go. Both fill the field with the same crowd and aim at the same point. The
 * first also counts what its thread allocates over all timed frames, and the second reports
 * processor time by hand, so that laying out the field stays out of it.
 */
#include <benchmark/benchmark.h>

#include <ctime>

#include "Allocations.h"
#include "Figure.h"
#include "battle/field/Field.h"

namespace {

// Thirty blocks along the top, of which some move, and sixty bubbles.
void Crowd(Field& field, int splits) {
  std::string layout;
  // Three rows of ten. Block 13 stands at x = 3 * 0.33 - 1.5 = -0.51 and y = 3 + 1 * 0.3 = 3.3.
  // Every fifth block does damage, and every third gets the longer description.
  for (int i = 0; i < 30; ++i)
    layout += Field::Block(i % 5 == 0 ? ObstacleType::Damage : ObstacleType::NotThrough,
                           {static_cast<float>(i % 10) * 0.33f - 1.5f, 3 + static_cast<float>(i / 10) * 0.3f},
                           i % 3 == 0 ? "d 9|r 0 0 90 90 4 360 90 90" : "d 9");
  field.Lay(layout);
  field.bubbles().ShowMultipleBubble(splits, GP::BubbleType::Split, GP::BubbleSize::Large);
  field.bubbles().SpawnBubbles(60 - splits, 0, 0);
  field.bubbles().StartMoving();
  field.drive().Run(1);
}

void AimingFrame(benchmark::State& state) {
  Field field("style 1");
  GP::PlayerEatBubbleHandler_JP::Current()->CountDownEnable = false;
  Crowd(field, 0);
  field.style().SetPreviewLineLength(1, &field);
  field.fighter().Aims({0.4f, 1});
  // Whatever the first aiming frames allocate is done before the count begins.
  field.drive().Run(20);
  size_t before = AllocationCount();
  for (auto _ : state) field.drive().Frame();
  state.counters["allocations"] = static_cast<double>(AllocationCount() - before);
}
BENCHMARK(AimingFrame)->Iterations(3000)->Unit(benchmark::kMicrosecond);

// The first shot of a battle, whose memory is all cold.
void LongestShot(benchmark::State& state) {
  for (auto _ : state) {
    Field field("style 1");
    Crowd(field, 12);
    field.style().shootLineLengthManager->Add(Long(20), &field);
    BattlePlayer fighter = field.fighter();
    fighter.Aims({0.4f, 1});
    std::clock_t before = std::clock();
    fighter.LetsGo();
    state.SetIterationTime(static_cast<double>(std::clock() - before) / CLOCKS_PER_SEC);
    // The time means something only for a shot of this length, so any other number of segments
    // fails the bench instead of giving a figure.
    if (field.style().GetStartShootData().lineDataCount != 80)
      return state.SkipWithError("the shot is shorter");
  }
}
BENCHMARK(LongestShot)->Iterations(10)->UseManualTime()->Unit(benchmark::kMillisecond);

const Figure aiming({.what = "a steady aiming frame with 60 bubbles and 30 blocks",
                     .bench = "AimingFrame",
                     .counter = "allocations",
                     .atMost = 0,
                     .unit = "allocations"});
const Figure shot({.what = "the frame that starts a shot of 80 segments",
                   .bench = "LongestShot",
                   .atMost = 1});

}  // namespace
