/*
 * Times two tools for developers inside a running game: opening the raising page of the debug
 * console, and writing the report on a battle's resources. Each bench first brings a player to the
 * right place, so that the loop holds only the tool's own work, for the page together with one
 * frame.
 */
#include <benchmark/benchmark.h>

#include <string>

#include "Figure.h"
#include "debug/Developer.h"
#include "debug/memory/ResourcesLogGenerator.h"
#include "screens/growth/Raiser.h"

namespace {

// With the frame that arranges it, and frees the page before.
void OpenRaisingPage(benchmark::State& state) {
  constexpr size_t GrowthTab = 2;
  TestServer server;
  Raiser player(server);
  player.Begins(1);
  Developer(player).Opens("GrowthTab");
  for (auto _ : state) {
    Developer::Console()->ShowPage(GrowthTab);
    player.GetDrive().Frame();
  }
}
BENCHMARK(OpenRaisingPage)->Unit(benchmark::kMillisecond);
const Figure page({.what = "opening the debug console's raising page",
                   .bench = "OpenRaisingPage",
                   .atMost = 15});

void ResourcesReport(benchmark::State& state) {
  TestServer server;
  Adventurer player(server, {.phone = {.draws = false}});
  player.Enters(1011);
  if (!player.WaitsForTurn()) return state.SkipWithError("no battle");
  // The report arrives through a callback. Passing its size to `DoNotOptimize` there keeps the
  // text in use.
  for (auto _ : state)
    ResourcesLogGenerator::GetInstance()->GetResourcesReport(
        [](const std::string& text) { benchmark::DoNotOptimize(text.size()); });
}
BENCHMARK(ResourcesReport)->Unit(benchmark::kMillisecond);
const Figure report({.what = "the report on a battle's resources", .bench = "ResourcesReport", .atMost = 20});

}  // namespace
