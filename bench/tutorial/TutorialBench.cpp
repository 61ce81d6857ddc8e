/*
 * Measures what the tutorial costs in processor time of the thread: what one overlay adds to a
 * frame of the home screen, and the slowest frame on the way through the steps. Both leave their
 * result in a counter, which the figures name, because the time of the single iteration would
 * include the preparation and the waiting.
 */
#include <benchmark/benchmark.h>

#include <algorithm>

#include "Figure.h"
#include "ThreadTime.h"
#include "engine/drawing/Camera.h"
#include "support/LongPlay.h"
#include "tutorial/NewPlayer.h"
#include "tutorial/overlays/TutorialCurryAction.h"

namespace {

// Gives the mean of the frames. It moves the clock on by hand, so the animations advance by a
// fixed step however fast the loop runs.
double FrameMilliseconds(Drive& drive, int frames) {
  const double start = ThreadMilliseconds();
  for (int i = 0; i < frames; ++i) {
    drive.clock.seconds += Drive::FrameSeconds;
    engine::Engine::RunFrame();
    engine::Camera::RenderAll();  // writes the vertices
  }
  return (ThreadMilliseconds() - start) / frames;
}

// Dimming, a clone with its arrow, and the guide, over the home screen.
void TutorialOverlayFrame(benchmark::State& state) {
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  player.Waits(2);
  FrameMilliseconds(player.GetDrive(), 120);  // the first drawing costs more
  for (auto _ : state) {
    // Taken just before the overlay opens, so that the difference below is the overlay's share
    // alone.
    const double without = FrameMilliseconds(player.GetDrive(), 120);
    const auto overlay = TutorialCurryAction()
                             .BringColorLayer()
                             .MakeButtonAndArrow({"FooterView", "FOOTER/MAIN/ADVENTURE"})
                             .Message("TUTORIAL_MES_MYPAGE_END")
                             .Run();
    player.Waits(2);
    state.counters["added"] = FrameMilliseconds(player.GetDrive(), 120) - without;
    overlay->Close();
  }
}
BENCHMARK(TutorialOverlayFrame)->Iterations(1);

// From one frame's start to the next one's, which includes what the pupil does meanwhile.
void TutorialSlowestFrameLongPlay(benchmark::State& state) {
  TestServer server;
  NewPlayer player(server);
  Drive& drive = player.GetDrive();
  double slowest = 0, start = 0;
  bool wasLoading = true;
  // Wraps the hook that is already there and still calls it each time. The drawing comes before
  // the measurement and so belongs to the frame that ends; the old hook runs before the new start
  // and isn't counted.
  drive.beforeFrame = [&, before = drive.beforeFrame] {
    const bool isLoading = engine::Scene::Find("Loading/Overlay") != nullptr;
    engine::Camera::RenderAll();
    // A frame counts only if neither of its ends falls in loading. As wasLoading begins as true,
    // the first call, whose start is still 0, is left out.
    if (!isLoading && !wasLoading && NewPlayer::Step() >= 2)
      slowest = std::max(slowest, ThreadMilliseconds() - start);
    before();
    wasLoading = isLoading;
    start = ThreadMilliseconds();
  };
  const int32_t lastStep = PlaySize(2, 9);
  for (auto _ : state)
    if (!Pupil(player).Follows([=] { return NewPlayer::Step() > lastStep; })) state.SkipWithError("stuck");
  // The hook refers to local variables, so it must go before they do.
  drive.beforeFrame = nullptr;
  state.counters["slowest"] = slowest;
}
BENCHMARK(TutorialSlowestFrameLongPlay)->Iterations(1);

const Figure overlay({.what = "what an overlay of the tutorial adds to a frame",
                      .bench = "TutorialOverlayFrame",
                      .counter = "added",
                      .atMost = 0.2});
const Figure slowest({.what = "the slowest frame of the tutorial, loading apart",
                      .bench = "TutorialSlowestFrameLongPlay",
                      .counter = "slowest",
                      .atMost = 30});

}  // namespace
