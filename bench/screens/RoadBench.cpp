/*
 * Measures three uses of the adventure screens by one logged-in account: opening the stage
 * selection, opening the daily list and dragging the worlds. Each benchmark logs a Traveller in
 * with the same Veteran state and lets it settle before the loop, so that the login stays out of
 * the time. The two openings draw a frame as part of what is timed.
 */
#include <benchmark/benchmark.h>

#include "Figure.h"
#include "engine/drawing/Camera.h"
#include "frontend2/adventure/StageView.h"
#include "screens/adventure/Traveller.h"

namespace {

const Player::LoggedIn Veteran{
    .cleared = "1127", .state = IGameState::State::AdventureMainState, .phone = {.draws = false}};

void DrawFrame(Player& player) {
  player.GetDrive().Frame();
  engine::Camera::RenderAll();
}

// With the seven stages of an area, and its first frame.
void OpenStageSelection(benchmark::State& state) {
  TestServer server;
  Traveller player(server, Veteran);
  player.Settles();
  for (auto _ : state) {
    // Takes away the selection of the round before, which is part of the time here.
    KOVA_Manager::Instance()->ViewDelete();
    StageView::Open(2);
    DrawFrame(player);
  }
}
BENCHMARK(OpenStageSelection)->Iterations(50)->Unit(benchmark::kMillisecond);
const Figure selection({.what = "opening the stage selection", .bench = "OpenStageSelection", .atMost = 15});

// A new view each time, as after a battle.
void OpenDailyList(benchmark::State& state) {
  TestServer server;
  Traveller player(server, Veteran);
  player.Settles();
  player.PressesAndSettles("Controls/Daily");  // this one keeps the atlases loaded
  auto views = CV::ViewController::GetInstance();
  for (auto _ : state) {
    engine::Ref<BaseView> list = views->CreateView("DailyStageView");
    DrawFrame(player);
    // Without both steps the next round wouldn't build a new view. They are timed as well.
    views->RemoveView(list);
    views->ClearCache(CV::ViewController::ClearLevel::All);
  }
}
BENCHMARK(OpenDailyList)->Iterations(20)->Unit(benchmark::kMillisecond);
const Figure daily({.what = "opening the list of daily floors", .bench = "OpenDailyList", .atMost = 15});

void DragWorlds(benchmark::State& state) {
  TestServer server;
  Traveller player(server, Veteran);
  player.Settles();
  player.GetDrive().Press(engine::Vector2{320, 700});
  float frame = 0;
  for (auto _ : state) {
    // The finger stays down and swings between x = 70 and x = 570, once in about 126 iterations
    // (20 times 2 pi).
    player.GetDrive().Move({320 + 250 * std::sin(++frame / 20), 700});
    engine::Camera::RenderAll();
  }
}
BENCHMARK(DragWorlds)->Iterations(300)->Unit(benchmark::kMillisecond);
const Figure dragging({.what = "a frame of dragging the worlds", .bench = "DragWorlds", .atMost = 1});

}  // namespace
