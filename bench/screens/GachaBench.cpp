/*
 * Measures the show of ten cards in two ways: what it costs to set up, and what a frame costs
 * while it is tapped through. Theatre holds the server and the player and begins shows under the
 * scene's root; the benchmarks run the frames and dismantle each show before they begin the next.
 */
#include <benchmark/benchmark.h>

#include "Figure.h"
#include "app/resource/ResourceManager.h"
#include "engine/scene/Template.h"
#include "screens/shop/gacha/GachaPerformance.h"
#include "support/Player.h"

using namespace engine;
using Stage = GachaPerformance::State;

namespace {

struct Theatre {
  // The body runs after the server and the player below are initialised, so Begin can look for the
  // root in the scene.
  Theatre() { Begin()->Dismantle(); }  // loads the pictures

  Ref<GachaPerformance> Begin() {
    auto show = CV::ResourceManager::GetInstance()
                    ->Load("Gacha_Source/GachaPerformance")
                    ->Make(Scene::Find("UI Root"))
                    ->GetComponent<GachaPerformance>();
    show->Init();
    show->Reset();
    show->StartPerformance({1005, 1002, 1007, 1010, 1013, 1020, 1021, 1015, 1018, 1012}, {}, {}, {});
    return show;
  }

  TestServer server;
  Player player{server, {.opens = "KOVAState", .phone = {.draws = false}}};
};

void SetUpGachaShow(benchmark::State& state) {
  Theatre theatre;
  for (auto _ : state) {
    Ref<GachaPerformance> show = theatre.Begin();
    theatre.player.GetDrive().Frame();
    state.PauseTiming();
    // Taking the show down isn't timed, so only Begin and one frame count.
    show->Dismantle();
    theatre.player.GetDrive().Frame();
    state.ResumeTiming();
  }
}
BENCHMARK(SetUpGachaShow)->Unit(benchmark::kMillisecond);

// From the tap on the book to the last page, again and again.
void GachaShowFrame(benchmark::State& state) {
  Theatre theatre;
  Ref<GachaPerformance> show = theatre.Begin();
  for (auto _ : state) {
    // A show at its last state is replaced by a new one with the timer paused, so that the 2000
    // iterations can span several shows.
    if (show->CurrentState() == Stage::WaitLeave) {
      state.PauseTiming();
      show->Dismantle();
      show = theatre.Begin();
      theatre.player.GetDrive().Frame(2);
      state.ResumeTiming();
    }
    show->OnClickGachaBackground();
    theatre.player.GetDrive().Frame();
  }
}
BENCHMARK(GachaShowFrame)->Unit(benchmark::kMillisecond)->Iterations(2000);

const Figure figures[] = {
    Figure({.what = "setting up the show of ten cards", .bench = "SetUpGachaShow", .atMost = 20}),
    Figure({.what = "a frame of the show of ten cards", .bench = "GachaShowFrame", .atMost = 1}),
};

}  // namespace
