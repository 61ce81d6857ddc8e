/*
 * Measures one frame of the command screen in a raising run, with its panels prepared, after the
 * run has been filled with as many tutors as it has.
 */
#include <benchmark/benchmark.h>

#include "Figure.h"
#include "screens/growth/Raiser.h"
#include "server/logic/UserSettingLogic.h"

namespace {

// With all tutors in every event, and the guide.
void RoundFrame(benchmark::State& state) {
  TestServer server;
  Raiser player(server);
  UserSettingLogic::GetInstance()->SetNewbieModeEnabled(true);
  player.Begins(1);
  // Gives each event its own info back along with all of the run's tutors, by its place in the
  // list.
  for (int32_t i = 0; const auto& event : Raiser::Controller().GetGrowthEventList())
    Raiser::Controller().SetGrowthEvent(i++, event->info(), Raiser::Run().GetTutors());
  Raiser::View()->Reset({});
  for (auto _ : state) {
    player.GetDrive().Frame();
    engine::Panel::PrepareAll();
  }
}
BENCHMARK(RoundFrame)->Unit(benchmark::kMillisecond);
const Figure frame({.what = "a frame of a raising run's command screen", .bench = "RoundFrame", .atMost = 1});

}  // namespace
