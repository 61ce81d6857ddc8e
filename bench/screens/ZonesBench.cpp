/*
 * Measures the adventure's map, its dragging and a floor switch on the client's side, and two
 * requests on the server's side. The client's benchmarks open the view that they need through the
 * player's options and then time a creation or single frames. Both requests go through
 * AskAmongMany, which prepares the account and reports the server's processor time instead of the
 * elapsed time.
 */
#include <benchmark/benchmark.h>

#include "Figure.h"
#include "app/view/ViewController.h"
#include "engine/drawing/Camera.h"
#include "server/API.h"
#include "server/logic/UserStageLogic.h"
#include "support/Adventurer.h"
#include "support/LongPlay.h"

namespace {

using CV::ViewController;
using engine::Vector2;

// Drawn for a device that isn't there.
void Frame(Player& player) {
  player.GetDrive().Frame();
  engine::Camera::RenderAll();
}

// Building the screen and filling it, as after each battle. The map that is shown keeps the atlases loaded.
void OpenMap(benchmark::State& state) {
  TestServer server;
  Player player(server, {.opens = "AdventureMapView", .phone = {.draws = false}});
  for (auto _ : state) {
    const engine::Ref<BaseView> map = ViewController::GetInstance()->CreateView("AdventureMapView");
    state.PauseTiming();
    // Only the copy just built is destroyed, outside the timing; the map that the player opened
    // stays.
    engine::Destroy(map->Object());
    player.GetDrive().Frame();
    state.ResumeTiming();
  }
}
BENCHMARK(OpenMap)->Iterations(10)->Unit(benchmark::kMillisecond);
const Figure opening({.what = "opening the adventure's map", .bench = "OpenMap", .atMost = 15});

void DragMap(benchmark::State& state) {
  TestServer server;
  Player player(server, {.opens = "AdventureMapView", .phone = {.draws = false}});
  player.GetDrive().Press(Vector2{320, 730});
  float time = 0;
  for (auto _ : state) {
    // The finger swings between x = 70 and x = 570. At 0.05 a step, a full swing takes about 126
    // of the 200 iterations.
    player.GetDrive().Move({320 + 250 * std::sin(time += 0.05f), 730});
    engine::Camera::RenderAll();
  }
}
BENCHMARK(DragMap)->Iterations(200)->Unit(benchmark::kMillisecond);
const Figure dragging({.what = "a frame of the map's dragged carousel", .bench = "DragMap", .atMost = 1});

// Two levels down, with the filling of the new rows.
void SwitchFloor(benchmark::State& state) {
  TestServer server;
  Player player(server, {.opens = "AdventureCorridorView", .phone = {.draws = false}});
  player.GetDrive().Tap("STAGE3/BUTTON3");
  player.Waits(1);
  player.Taps("OK");
  // The loop must start after the answer, or it would time frames of waiting instead of the
  // switch.
  if (!player.WaitsForCalm()) return state.SkipWithError("the skip isn't answered");
  // The result is the mean over the 90 frames, so a single slow one is spread over them.
  for (auto _ : state) Frame(player);
}
BENCHMARK(SwitchFloor)->Iterations(90)->Unit(benchmark::kMillisecond);
const Figure switching({.what = "a frame of a dungeon's floor switch", .bench = "SwitchFloor", .atMost = 1});

// The server's processor time for a request, its cipher included.
void AskAmongMany(benchmark::State& state, void (*ask)()) {
  // Takes a plain function pointer, so the lambdas passed in can't capture anything. The hero has
  // to win and come back before the loop, since he needs points; if that or a reply fails, the
  // benchmark ends with an error instead of a time.
  TestServer server;
  Adventurer hero(server, {.phone = {.draws = false}});
  server.Set("crowd 0", std::to_string(PlaySize(100, 10'000)));
  hero.Enters(4011);
  if (!hero.Wins() || !hero.ComesBack()) return state.SkipWithError("he gets no points");
  for (auto _ : state) {
    // The difference is read around one request and its reply, so the client's own work isn't in
    // it. It counts only because both benchmarks are registered with UseManualTime.
    const double before = server.ProcessorSeconds();
    ask();
    if (!hero.WaitsForCalm()) return state.SkipWithError("no reply comes");
    state.SetIterationTime(server.ProcessorSeconds() - before);
  }
}

void RankingLongPlay(benchmark::State& state) {
  AskAmongMany(state, [] { UserStageLogic::GetInstance()->RequestZoneRanking(401, {}); });
}
BENCHMARK(RankingLongPlay)->Iterations(10)->UseManualTime()->Unit(benchmark::kMillisecond);
const Figure ranking({.what = "the server's ranking of 10,000 accounts",
                      .bench = "RankingLongPlay",
                      .atMost = 20});

void SupportCardsLongPlay(benchmark::State& state) {
  AskAmongMany(state, [] { API::MainLineHelper(0, "", [](const Server::Json::MainLineHelperJson&) {}); });
}
BENCHMARK(SupportCardsLongPlay)->Iterations(10)->UseManualTime()->Unit(benchmark::kMillisecond);
const Figure cards({.what = "the server's support cards among 10,000 accounts",
                    .bench = "SupportCardsLongPlay",
                    .atMost = 20});

}  // namespace
