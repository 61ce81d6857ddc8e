/*
 * Measures the processor time from the start of a process to its first picture, once for a bare
 * window and once for the game's title. Each iteration forks a child that does the work and leaves
 * its numbers in memory shared with the parent, which reports them as manual time. The title's
 * server is started in the parent, outlives the children and is reached through a global pointer
 * set before the fork.
 */
#include <SDL.h>
#include <SDL_opengles2.h>
#include <benchmark/benchmark.h>
#include <malloc.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <ctime>

#include "Figure.h"
#include "TemporaryFolder.h"
#include "engine/drawing/Texture.h"
#include "engine/platform/Http.h"
#include "engine/platform/Settings.h"
#include "engine/platform/Window.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"
#include "screens/menu/launch/LandingView.h"
#include "services/ServerProcess.h"

using namespace engine;

namespace {

struct Measured {
  double firstFrame = 0, pictures = 0, steadyFrame = 0, megabytes = 0;  // in processor seconds
};

// The default clock adds up all threads of the process and starts from zero in a forked child, so
// a plain reading there is the time spent since the fork.
double ProcessorSeconds(clockid_t clock = CLOCK_PROCESS_CPUTIME_ID) {
  timespec time{};
  clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
}

// Runs the work as a program of its own: nothing is loaded yet, not even the driver of the screen.
Measured InNewProcess(void (*work)(Measured*)) {
  // Ordinary memory would be copied at the fork, and what the child writes would never reach the
  // parent.
  void* shared = mmap(nullptr, sizeof(Measured), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  auto* measured = new (shared) Measured;
  pid_t process = fork();
  if (process == 0) {
    work(measured);
    // Leaves without the exit handlers and static destructors that the child inherited from the
    // parent.
    _exit(0);
  }
  // The numbers are complete only once the child has ended, so they are copied after this.
  waitpid(process, nullptr, 0);
  Measured result = *measured;
  munmap(shared, sizeof(Measured));
  return result;
}

// The least that a program needs to show something: a window, a context, one clear frame.
void BareProgram(Measured* measured) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_Init(SDL_INIT_VIDEO);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_Window* window = SDL_CreateWindow("", 0, 0, 640, 1136, SDL_WINDOW_OPENGL);
  SDL_GL_CreateContext(window);
  auto clear = reinterpret_cast<decltype(&glClear)>(SDL_GL_GetProcAddress("glClear"));
  clear(GL_COLOR_BUFFER_BIT);
  SDL_GL_SwapWindow(window);
  measured->firstFrame = ProcessorSeconds();
}

// Set before the fork: the child gets a copy of both the pointer and the object it points to, at
// the same address.
const ServerProcess* server;

void Title(Measured* measured) {
  TemporaryFolder folder;
  Setting::ReadFile(server->GameSettings());
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  ManualClock clock;
  // From here on the game's time moves only when `run` adds a sixtieth of a second, however long a
  // frame really takes.
  Time::SetClock(&clock);
  Window::Open(Window::Kind::Offscreen, 640, 1136);
  // The title's own pictures are loaded first, to know how much they take.
  std::vector<std::shared_ptr<Texture>> pictures;
  double start = ProcessorSeconds();
  for (const char* path : {"UI/UIDialog", "UI/UI_Landing", "Monsters/4000"})
    pictures.push_back(Resources::Load<Texture>(path));
  measured->pictures = ProcessorSeconds() - start;
  Engine::Start("Main");
  // The frames on the way to the title aren't drawn. Drawing comes back for the one frame that
  // counts as the first.
  Window::SetDrawing(false);
  auto run = [&](int frames) {
    for (int i = 0; i < frames; ++i) {
      Http::Wait(1.0 / 60);
      clock.seconds += 1.0 / 60;
      Engine::RunFrame();
    }
  };
  while (!Scene::FindComponent<LandingView>()) run(1);
  Window::SetDrawing(true);
  run(1);
  measured->firstFrame = ProcessorSeconds();

  struct mallinfo2 memory = mallinfo2();
  // Blocks in use on the heap, plus the large ones that malloc maps on their own and `uordblks`
  // leaves out.
  measured->megabytes = static_cast<double>(memory.uordblks + memory.hblkhd) / 1e6;
  // Five seconds of game time, so that what happens just after the title appears stays out of the
  // steady frames.
  run(300);
  constexpr int Frames = 300;
  start = ProcessorSeconds(CLOCK_THREAD_CPUTIME_ID);  // other threads fill the pixels
  run(Frames);
  measured->steadyFrame = (ProcessorSeconds(CLOCK_THREAD_CPUTIME_ID) - start) / Frames;
}

void FirstFrameOfBareProgram(benchmark::State& state) {
  for (auto _ : state) state.SetIterationTime(InNewProcess(BareProgram).firstFrame);
}
BENCHMARK(FirstFrameOfBareProgram)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(5);

void FirstFrameOfTitle(benchmark::State& state) {
  ServerProcess running;
  server = &running;
  Measured all;
  for (auto _ : state) {
    const Measured measured = InNewProcess(Title);
    state.SetIterationTime(measured.firstFrame);
    all.firstFrame += measured.firstFrame;
    all.pictures += measured.pictures;
    all.steadyFrame += measured.steadyFrame;
    all.megabytes += measured.megabytes;
  }
  // The sums grow over all iterations and the library divides them by their number. Five runs of
  // 0.3 s with 0.1 s of pictures each sum to 1.5 and 0.5, so "without them, ms" is 1000 / 5 = 200.
  auto mean = [](double sum) { return benchmark::Counter(sum, benchmark::Counter::kAvgIterations); };
  state.counters["of it pictures, ms"] = mean(all.pictures * 1e3);
  state.counters["without them, ms"] = mean((all.firstFrame - all.pictures) * 1e3);
  state.counters["steady frame, ms"] = mean(all.steadyFrame * 1e3);
  state.counters["allocated, MB"] = mean(all.megabytes);
}
BENCHMARK(FirstFrameOfTitle)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(5);

const Figure figures[] = {
    Figure({.what = "from the start to the title, without loading its pictures, against a bare program with "
                    "an empty window",
            .bench = "FirstFrameOfTitle",
            .counter = "without them, ms",
            .against = "FirstFrameOfBareProgram",
            .atMost = 3}),
    Figure({.what = "a frame of the title",
            .bench = "FirstFrameOfTitle",
            .counter = "steady frame, ms",
            .atMost = 2}),
};

}  // namespace
