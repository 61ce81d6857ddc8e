/*
 * Times how long a screen of 150 layers takes from its layout file to the queued drawing of its
 * first frame. MakeLayout's text is written into a temporary resources folder, from where the
 * loader reads it and PsdUIBuilder turns it into widgets under a fresh panel. Each round destroys
 * its screen with the timer paused, so that the next one starts from the same state.
 */
#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "Figure.h"
#include "engine/platform/Window.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Time.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/WidgetRoot.h"
#include "ui/layout/PsdUIBuilder.h"

using namespace engine;

namespace {

// Layers should stay a multiple of ten, because MakeLayout writes ten lines for each group: 2 for
// the button, 3 texts, 4 pictures and 1 panel. 150 / 10 gives 15 groups.
constexpr int Layers = 150, UiLayer = 8;

// Fifteen groups of a panel, four pictures, three texts and a button of two layers.
std::string MakeLayout() {
  std::string text = "1\n640,1136\n";
  for (int i = 0; i < Layers / 10; ++i) {
    std::string group = "GROUP" + std::to_string(i) + "_",
                place = "," + std::to_string(100 + i * 20) + ",500,120,40,5";
    text += group + "BTN_OK@TEXT" + place + "~a24,255,255,255,m,1,24,1\n";
    text += group + "BTN_OK@NORMAL" + place + "~cBTN_OK@NORMAL\n";
    for (const char* name : {"TXT_A", "TXT_B", "TXT_C"})
      text += group + name + place + "~a20,59,47,74,m,3,24,0\n";
    for (const char* name : {"IMG_A", "IMG_B", "IMG_C", "IMG_D"})
      text += group + name + place + "~cDIALOG_TITLE\n";
    text += group + "PANEL" + place + "~b20,20,20,20~cDIALOG_BG\n";
  }
  text += "^\n";
  // The closing list names the groups without the underscore that joins them to their layers'
  // names: "GROUP0" here, "GROUP0_PANEL" above.
  for (int i = 0; i < Layers / 10; ++i) text += "GROUP" + std::to_string(i) + "\n";
  return text;
}

// From the layout to everything that a first frame needs.
void OpenScreenOf150Layers(benchmark::State& state) {
  std::filesystem::path folder = std::filesystem::temp_directory_path() / "orlunde-layout-bench";
  // Leftovers of a run that was stopped have to go first, since creating a symlink throws where
  // one exists already.
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder / "PsdData");
  for (const char* part : {"UI", "Fonts"})
    std::filesystem::create_directory_symlink(std::filesystem::absolute(Resources::Folder()) / part,
                                              folder / part);
  // The stream is a temporary, so the file is flushed and closed at the end of this statement,
  // before anything loads it.
  std::ofstream(folder / "PsdData/BENCH.txt") << MakeLayout();
  Resources::SetFolder(folder);

  ManualClock clock;
  Time::SetClock(&clock);
  Window::Open(Window::Kind::Offscreen, 640, 1136);
  Window::SetDrawing(false);
  Ref<WidgetRoot> root = WidgetRoot::Make("Root", UiLayer);
  auto atlas = Resources::Load<Atlas>("UI/UIDialog");
  for (auto _ : state) {
    Ref<SceneObject> screen = SceneObject::Create("Screen");
    screen->SetLayer(UiLayer);
    screen->AddComponent<Panel>();
    auto group = PsdUIInfoLoader::LoadUIInfoGroup("BENCH", "UIDialog");
    group->ParseWidgetType();
    PsdUIBuilder::BuildAll(*group, screen);
    screen->SetParent(root->Object(), SceneObject::Keep::Local);
    clock.seconds += 1.0 / 60;
    Engine::RunFrame();
    Panel::PrepareAll();
    DrawQueue queue;
    // Collecting the draw calls is the last timed step; drawing itself was switched off above.
    for (Drawable* drawable : Drawable::Shown()) drawable->Queue(queue, *root->GetCamera());

    state.PauseTiming();
    Destroy(screen);
    Engine::RunFrame();
    state.ResumeTiming();
  }
  atlas = nullptr;
  Engine::Stop();
  // Time was given a pointer to the local clock, so it must be reset before this function returns.
  Time::SetClock(nullptr);
  std::filesystem::remove_all(folder);
}
BENCHMARK(OpenScreenOf150Layers)->Unit(benchmark::kMillisecond);

const Figure figures[] = {
    Figure({.what = "opening a screen of 150 layers", .bench = "OpenScreenOf150Layers", .atMost = 8}),
};

}  // namespace
