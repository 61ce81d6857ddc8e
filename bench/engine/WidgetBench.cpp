/*
 * Measures what a frame costs on a screen of widgets that stays the same. Screen builds the panels
 * under a clock set by hand and runs frames; the bench first checks that drawing is batched and
 * that a change rebuilds one panel only, then times frames without a window. In each timed round
 * it prepares the panels and fills a draw queue itself, after the engine's frame.
 */
#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "Figure.h"
#include "engine/input/ScriptedInput.h"
#include "engine/platform/Window.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Time.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/SpriteWidget.h"
#include "engine/widgets/WidgetRoot.h"

using namespace engine;

namespace {

// 5 * 100 gives the 500 widgets of the figure.
constexpr int Layer = 8, PanelCount = 5, WidgetsPerPanel = 100;

// As screens are: in each panel sprites of three atlases, and texts above them.
struct Screen {
  // Clock and input are replaced before the window and the widgets exist, so that no frame depends
  // on real time or a real device.
  Screen() {
    Time::SetClock(&clock);
    Input::SetSource(std::make_shared<ScriptedInput>());
    Window::Open(Window::Kind::Offscreen, 640, 1136);
    root = WidgetRoot::Make("Root", Layer);
    std::vector<std::shared_ptr<Atlas>> atlases;
    for (int i = 0; i < 3; ++i) {
      // The red part, 0, 80 or 160, makes three different textures; each becomes an atlas of its
      // own.
      auto texture = Texture::Make(Image(8, 8, Color32(80 * i, 200, 100)));
      texture->name = "square";
      atlases.push_back(Atlas::OfTexture(texture));
    }
    for (int p = 0; p < PanelCount; ++p) {
      Ref<SceneObject> panel = Add(root->Object());
      panel->AddComponent<Panel>()->SetDepth(p);
      for (int i = 0; i < WidgetsPerPanel; ++i) {
        Ref<SceneObject> object = Add(panel);
        // Ten columns and ten rows around the middle: widget 37 is at x = 7 * 60 - 270 = 150 and y
        // = 3 * 100 - 450 = -150. All centres lie within the 640 × 1136 window.
        object->SetLocalPosition(
            {static_cast<float>(i % 10) * 60 - 270, static_cast<float>(i / 10) * 100 - 450});
        // Of each four widgets three are sprites, one per atlas, and the fourth is a label: 75 and
        // 25 in a panel. The depth follows the atlas, so sprites of one texture lie together and
        // can share a draw call.
        if (i % 4 < 3) {
          Ref<SpriteWidget> sprite = object->AddComponent<SpriteWidget>();
          sprite->Show(atlases[static_cast<size_t>(i % 4)], "square");
          sprite->SetSize(50, 50);
          sprite->SetDepth(i % 4);
        } else {
          // Overwritten each time, so the member ends as the last label of the last panel.
          label = object->AddComponent<Label>();
          label->SetText("バブル " + std::to_string(i));
          label->SetDepth(3);
        }
      }
    }
    // Lets the first building of the panels pass before anything is counted or timed.
    for (int i = 0; i < 3; ++i) Frame();
  }
  // The engine stops while the clock still works; then the clock is detached, before the member it
  // points to is destroyed.
  ~Screen() {
    Engine::Stop();
    Time::SetClock(nullptr);
  }
  void Frame() {
    clock.seconds += 1.0 / 60;
    Engine::RunFrame();
  }
  static Ref<SceneObject> Add(const Ref<SceneObject>& parent) {
    Ref<SceneObject> object = SceneObject::Create("Object", parent);
    object->SetLayer(Layer);
    return object;
  }

  ManualClock clock;
  Ref<WidgetRoot> root;
  Ref<Label> label;
};

// All that a frame does before the drawing, of a screen with 500 widgets on which nothing changes.
void UnchangedScreen(benchmark::State& state) {
  Screen screen;
  // Five panels with three atlases and one font each make 5 * 4 = 20. An error here ends the bench
  // without a value, and the program then returns 1.
  if (Window::DrawCalls() > 20) state.SkipWithError("more than 20 draw calls");
  uint64_t built = Panel::BuildCount();
  screen.label->SetText("もう一度");
  screen.Frame();
  if (Panel::BuildCount() != built + 1) state.SkipWithError("one label has to rebuild one panel");
  Window::Open(Window::Kind::None, 640, 1136);
  // Takes up the change of window before the timing starts.
  screen.Frame();
  for (auto _ : state) {
    screen.Frame();
    Panel::PrepareAll();
    DrawQueue queue;
    for (Drawable* drawable : Drawable::Shown()) drawable->Queue(queue, *screen.root->GetCamera());
  }
}
BENCHMARK(UnchangedScreen)->Unit(benchmark::kMicrosecond);

// Without a bench to compare with, the limit is a time per iteration, here in microseconds.
const Figure figures[] = {
    Figure({.what = "an unchanged screen of 500 widgets",
            .bench = "UnchangedScreen",
            .atMost = 100,
            .unit = "µs"}),
};

}  // namespace
