#include <benchmark/benchmark.h>

#include "Figure.h"
#include "engine/canvas/CanvasScroll.h"
#include "engine/drawing/Camera.h"
#include "engine/scene/Scene.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/header/KOVAHeader.h"
#include "frontend2/header/PresentBox.h"
#include "server/logic/LocalPlayer.h"
#include "support/Player.h"

using engine::Scene;

namespace {

// At home, with a present box that is full.
struct FullBox {
  FullBox() {
    std::string rewards = "2,5,";
    for (int i = 1; i < KOVAHeader::presentMaxCount; ++i) rewards += " 1," + std::to_string(100 + i) + ",";
    server.Set("mail " + LocalPlayer::Profile().uid, rewards);
  }
  // From the request to the first frame that shows it.
  void Open() {
    PresentBox::Open(false);
    player.GetDrive().WaitFor([] { return Scene::Find("ScrollContent"); });
    Draw();
  }
  // Up to the vertices: what the graphics card does with them is not the processor's time.
  void Draw() {
    player.GetDrive().Frame();
    engine::Camera::RenderAll();
  }

  TestServer server;
  Player player{server, {.phone = {.draws = false}}};
};

void OpenFullPresentBox(benchmark::State& state) {
  FullBox box;
  box.Open();
  for (auto _ : state) {
    state.PauseTiming();
    KOVA_Manager::Instance()->DialogDelete();
    box.player.Waits(0.1);
    state.ResumeTiming();
    box.Open();
  }
}
BENCHMARK(OpenFullPresentBox)->Unit(benchmark::kMillisecond)->Iterations(10);

void ScrollFullPresentBox(benchmark::State& state) {
  FullBox box;
  box.Open();
  box.player.Waits(1);
  auto scroll = Scene::Find("ScrollContent")->GetComponent<engine::CanvasScroll>();
  float place = 1;
  for (auto _ : state) {
    scroll->SetPosition({0, place -= 0.001f});  // 40 units a frame
    box.Draw();
  }
}
BENCHMARK(ScrollFullPresentBox)->Unit(benchmark::kMillisecond)->Iterations(300);

const Figure figures[] = {
    Figure({.what = "opening the present box with 200 mails", .bench = "OpenFullPresentBox", .atMost = 30}),
    Figure({.what = "a frame of scrolling it", .bench = "ScrollFullPresentBox", .atMost = 2}),
};

}  // namespace
