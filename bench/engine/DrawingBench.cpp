#include <benchmark/benchmark.h>

#include "engine/DrawQueue.h"
#include "engine/Engine.h"
#include "engine/Window.h"

using namespace engine;

static void BM_Painter(benchmark::State& state) {
  Window::Open(Window::Kind::Offscreen, 1080, 1920);
  auto texture = Texture::Make(Image(256, 256, Color32(255, 255, 255, 128)));
  Material material(Shader::Sprite(), texture);
  Painter painter;
  View view;
  view.toScreen = Matrix4::Orthographic(0, 1080, 0, 1920, -1, 1);
  view.clearColor = Color::Black;
  int f = 0;
  for (auto _ : state) {
    ++f;
    painter.Begin(view);
    auto* v = painter.AddQuads({&material}, 10000);
    auto white = Painter::Pack(Color::White);
    for (int i = 0; i < 10000; i++, v += 4) {
      float x = std::fmod(i * 37.f + f, 1080.f), y = std::fmod(i * 91.f + f, 1920.f);
      v[0] = {{x, y}, white, {0, 0}};
      v[1] = {{x, y + 8}, white, {0, .03f}};
      v[2] = {{x + 8, y + 8}, white, {.03f, .03f}};
      v[3] = {{x + 8, y}, white, {.03f, 0}};
    }
    painter.End();
    state.PauseTiming();
    Window::Read();
    state.ResumeTiming();
  }
  texture.reset();
  Engine::Stop();
}
BENCHMARK(BM_Painter)->Unit(benchmark::kMillisecond)->Iterations(50);
