/*
 * Times what a canvas costs the processor in each frame, once with nothing changing and once with
 * a single new text. The screen is built and warmed up with an offscreen window; then the window
 * is set to none, and the loop queues the canvas and draws the queue by itself. Before that
 * switch, the unchanged case runs ten frames and reports an error if they allocate.
 */
#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/input/ScriptedInput.h"
#include "engine/platform/Window.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Time.h"

using namespace engine;

namespace {

constexpr int Count = 500;

// A canvas of 500 pictures and texts: lists of rows, in which each row is drawn after the one before.
struct Screen {
  Screen() {
    Time::SetClock(&clock);
    Input::SetSource(std::make_shared<ScriptedInput>());
    Window::Open(Window::Kind::Offscreen, 640, 1136);
    SceneObject::Create("Camera")->AddComponent<Camera>();
    Ref<SceneObject> root = SceneObject::Create("Canvas");
    canvas = root->AddComponent<Canvas>();
    auto texture = Texture::Make(Image(8, 8, Color32(80, 200, 100)));
    texture->name = "square";
    AtlasSprite sprite(texture);
    for (int i = 0; i < Count; ++i) {
      Ref<SceneObject> object = SceneObject::Create("Object", root);
      // Twenty to a row, 40 apart, from -380 to 380. Object 45 stands at x = 5 * 40 - 380 = -180
      // and y = 2 * 60 - 700 = -580.
      object->SetLocalPosition(
          {static_cast<float>(i % 20) * 40 - 380, static_cast<float>(i / 20) * 60 - 700});
      if (i < Count / 2) {
        object->AddComponent<CanvasImage>()->SetSprite(sprite);
      } else {
        text = object->AddComponent<CanvasText>();
        text->SetText("バブル" + std::to_string(i));
      }
    }
    // What is built only in the first frames is done before a bench starts to count.
    for (int i = 0; i < 3; ++i) Frame();
  }
  // The engine stops while its clock still exists. Then the pointer is taken back, because the
  // clock is a member and goes with the screen.
  ~Screen() {
    Engine::Stop();
    Time::SetClock(nullptr);
  }
  void Frame() {
    clock.seconds += 1.0 / 60;
    Engine::RunFrame();
  }

  ManualClock clock;
  Ref<Canvas> canvas;
  // The last text made, number 499, which stands for the clock in the bench below.
  Ref<CanvasText> text;
};

// Whole frames, drawing included, on which nothing changes: they ask for no memory.
void UnchangedCanvas(benchmark::State& state) {
  Screen screen;
  size_t before = AllocationCount();
  for (int i = 0; i < 10; ++i) screen.Frame();
  if (AllocationCount() != before)
    state.SkipWithError(("allocations in ten frames: " + std::to_string(AllocationCount() - before)).c_str());
  Window::Open(Window::Kind::None, 640, 1136);
  screen.Frame();
  DrawQueue queue;
  Painter painter;
  for (auto _ : state) {
    screen.Frame();
    screen.canvas->Queue(queue, *screen.canvas->GetCamera());
    painter.Begin({});
    queue.Draw(painter);
  }
}
BENCHMARK(UnchangedCanvas)->Unit(benchmark::kMicrosecond);

// One text changes in each frame, as with a clock.
void CanvasWithClock(benchmark::State& state) {
  Screen screen;
  Window::Open(Window::Kind::None, 640, 1136);
  DrawQueue queue;
  Painter painter;
  int second = 0;
  for (auto _ : state) {
    // A different number each time, so that every frame has a real change to deal with.
    screen.text->SetText(std::to_string(++second));
    screen.Frame();
    screen.canvas->Queue(queue, *screen.canvas->GetCamera());
    painter.Begin({});
    queue.Draw(painter);
  }
}
BENCHMARK(CanvasWithClock)->Unit(benchmark::kMicrosecond);

}  // namespace
