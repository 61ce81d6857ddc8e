/*
 * Times three uses of a card grid for an account that holds 999 tutors: creating its view, tapping
 * a cell and scrolling the list. Each benchmark owns a Picker, which brings up a server and a
 * player, fills the local inventory and can create or show the view. The loops then drive the
 * view's components directly.
 */
#include <benchmark/benchmark.h>

#include "Figure.h"
#include "app/view/ViewController.h"
#include "engine/widgets/Panel.h"
#include "screens/inventory/grids/HeroInventoryView.h"
#include "server/logic/LocalPlayer.h"
#include "support/Player.h"

using namespace engine;

namespace {

// A player with 999 tutors, and the picker of ten.
struct Picker {
  Picker() {
    UserInventory& cards = LocalPlayer::Profile().inventory;
    // Tops up what the profile already holds: starting from 5 tutors, i runs from 5 to 998 and
    // adds 994, with the ids 5005 to 5998.
    for (int32_t i = cards.tutorCount(); i < 999; ++i)
      cards.AddTutor(std::make_shared<Tutor>(Tutor::Values{.monsterId = 1001 + i % 24,
                                                           .level = 1 + i % 30,
                                                           .createTime = 1'800'000'000 + i,
                                                           .uniqueId = uint32_t(5000 + i)}));
  }
  Ref<BaseView> Create() {
    return views->CreateView(
        "ReinforceTutorInventoryView",
        {{"InventoryLayout", InventoryLayout::SkillRainForce}, {"SelectedCardMax", 10}, {"AllTutor", true}});
  }
  Ref<SceneObject> Show() {
    Ref<BaseView> view = Create();
    views->PushView(view);
    player.Waits(1);
    return view->Object();
  }

  // The order matters, since the player is initialised from the server. The constructor's body
  // runs after all three and so finds a profile to fill.
  TestServer server;
  Player player{server, {.phone = {.draws = false}}};
  Ref<CV::ViewController> views = CV::ViewController::GetInstance();
};

// Built anew each time, as at its first opening.
void OpenCardGrid(benchmark::State& state) {
  Picker picker;
  for (auto _ : state) {
    Ref<BaseView> view = picker.Create();
    // Removing the view and emptying the cache isn't timed, but without it the next Create
    // wouldn't be a first opening.
    state.PauseTiming();
    picker.views->RemoveView(view);
    picker.views->ClearCache(CV::ViewController::ClearLevel::All);
    picker.player.GetDrive().Frame();
    state.ResumeTiming();
  }
}
BENCHMARK(OpenCardGrid)->Unit(benchmark::kMillisecond);

void TapCardGrid(benchmark::State& state) {
  Picker picker;
  Ref<SceneObject> screen = picker.Show();
  auto cells = screen->GetComponentsBelow<HeroInventoryViewUnit>();
  size_t taps = 0;
  for (auto _ : state) {
    // Goes round the first ten cells, as many as SelectedCardMax, so the eleventh tap returns to
    // the first cell.
    screen->GetComponent<BaseView>()->OnClickButton(cells[taps++ % 10]->cardIcon->Object());
    Panel::PrepareAll();
  }
}
BENCHMARK(TapCardGrid)->Unit(benchmark::kMicrosecond);

// As fast as a finger flings it, down and up again.
void ScrollCardGrid(benchmark::State& state) {
  Picker picker;
  Ref<SimpleGridPrefab> grid = picker.Show()->GetComponentBelow<SimpleGridPrefab>();
  int frame = 0;
  for (auto _ : state) {
    // Frames 0 to 499 move by 40 and frames 500 to 999 by -40, then it repeats.
    grid->scrollView->MoveBy({0, frame++ / 500 % 2 ? -40.f : 40.f});
    picker.player.GetDrive().Frame();
    Panel::PrepareAll();
  }
}
BENCHMARK(ScrollCardGrid)->Unit(benchmark::kMicrosecond);

const Figure figures[] = {
    Figure({.what = "opening the grid with 999 tutors", .bench = "OpenCardGrid", .atMost = 10}),
    Figure({.what = "a tap in the picker of ten among 999 tutors", .bench = "TapCardGrid", .atMost = 1}),
    Figure(
        {.what = "a frame of the scrolling grid with 999 tutors", .bench = "ScrollCardGrid", .atMost = 0.5}),
};

}  // namespace
