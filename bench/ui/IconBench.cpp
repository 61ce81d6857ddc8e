/*
 * Measures what card icons cost: making the two icon managers anew, giving thirty icons their
 * content, and running frames in which their texts fade. The benchmarks share Grid, which starts a
 * test server and a player and then fills a panel with icons taken from CardIconManager. Timed
 * loops cover only the work in question, so setup stays outside them or runs while the timer is
 * paused.
 */
#include <benchmark/benchmark.h>

#include "Figure.h"
#include "app/resource/ResourceManager.h"
#include "data/cards/Tutor.h"
#include "engine/drawing/Camera.h"
#include "engine/scene/Engine.h"
#include "engine/widgets/Panel.h"
#include "support/Player.h"
#include "ui/icon/CardIconManager.h"
#include "ui/icon/RewardIconManager.h"

using namespace engine;

namespace {

// Thirty icons of a logged-in player, in a panel.
struct Grid {
  Grid() {
    panel->SetLayer(8);
    panel->AddComponent<Panel>();
    for (int i = 0; i < 30; ++i) {
      // The ids repeat after 24 cards while the levels go on: entry 23 has id 1024 and level 24,
      // entry 24 has id 1001 again and level 25.
      tutors.push_back(std::make_shared<Tutor>(Tutor::Values{.monsterId = 1001 + i % 24, .level = 1 + i}));
      icons.push_back(CardIconManager::GetInstance()->Get());
      icons.back()->Object()->SetParent(panel, SceneObject::Keep::Local);
    }
  }
  void SetUp() {
    // Moving the list on by one gives each icon another tutor than in the call before, so repeated
    // calls don't set the same content again. After the first call icon 0 shows the tutor of level
    // 2.
    std::ranges::rotate(tutors, tutors.begin() + 1);
    for (size_t i = 0; i < icons.size(); ++i) icons[i]->SetupTutor(tutors[i]);
  }

  // The order of these members matters: the player is built with the server, and both exist before
  // the panel looks for "UI Root". They are destroyed in reverse, icons first and server last.
  TestServer server;
  Player player{server, {.state = IGameState::State::Any, .phone = {.draws = false}}};
  Ref<SceneObject> panel = SceneObject::Create("Grid", Scene::Find("UI Root"));
  std::vector<std::shared_ptr<Tutor>> tutors;
  CardIconManager::Icons icons;
};

void FillIconPools(benchmark::State& state) {
  Grid grid;
  auto atlas = CV::ResourceManager::GetInstance()->Load<Atlas>("ICON/RewardIcon/Common/CommonAtlas");
  for (auto _ : state) {
    state.PauseTiming();
    Destroy(CardIconManager::GetInstance()->Object());
    Destroy(RewardIconManager::GetInstance()->Object());
    grid.player.GetDrive().Frame();
    state.ResumeTiming();
    CardIconManager::GetInstance();
    RewardIconManager::GetInstance();
  }
}
BENCHMARK(FillIconPools)->Unit(benchmark::kMillisecond);

void SetUpCardIcons(benchmark::State& state) {
  Grid grid;
  for (auto _ : state) grid.SetUp();
}
BENCHMARK(SetUpCardIcons)->Unit(benchmark::kMicrosecond);

// During an event, with all three texts on every icon.
void FadeCardIconTexts(benchmark::State& state) {
  Grid grid;
  grid.SetUp();
  for (const Ref<CardIcon>& icon : grid.icons) {
    icon->SetEventBonus(10);
    icon->ShowLabel(CardIcon::LabelType::InUse);
  }
  CardIconManager::GetInstance()->SetHavingEvent(true);
  // Compared with the count after the loop, so that a run in which no panel was built again fails
  // instead of reporting a time that is too good.
  uint64_t builds = Panel::BuildCount();
  for (auto _ : state) {
    grid.player.GetDrive().clock.seconds += Drive::FrameSeconds;
    Engine::RunFrame();
    CardIconManager::GetInstance()->SwitchTextAnimation(grid.icons);
    Camera::RenderAll();  // a changed alpha costs its time where the vertices are written
  }
  if (Panel::BuildCount() == builds) state.SkipWithError("no text was written anew");
}
BENCHMARK(FadeCardIconTexts)->Unit(benchmark::kMicrosecond);

const Figure figures[] = {
    Figure({.what = "filling the pools of card and reward icons", .bench = "FillIconPools", .atMost = 10}),
    Figure({.what = "setting up 30 card icons", .bench = "SetUpCardIcons", .atMost = 0.5}),
    Figure(
        {.what = "a frame of 30 card icons with fading texts", .bench = "FadeCardIconTexts", .atMost = 0.2}),
};

}  // namespace
