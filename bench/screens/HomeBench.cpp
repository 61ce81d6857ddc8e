#include <benchmark/benchmark.h>

#include "Figure.h"
#include "engine/drawing/Camera.h"
#include "support/Player.h"

namespace {

// The hero breathes, the sheep dozes, the banners turn and the header counts.
void IdleHomeFrame(benchmark::State& state) {
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  player.Waits(2);
  for (auto _ : state) {
    player.GetDrive().clock.seconds += Drive::FrameSeconds;
    engine::Engine::RunFrame();
    engine::Camera::RenderAll();  // writes the vertices
  }
}
BENCHMARK(IdleHomeFrame)->Unit(benchmark::kMillisecond);

const Figure frame({.what = "a frame of the idle home screen", .bench = "IdleHomeFrame", .atMost = 1});

}  // namespace
