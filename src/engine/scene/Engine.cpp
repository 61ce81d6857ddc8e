/*
 * Drives the program frame by frame, with registered steps and the scene's and routines' own
 * passes in one fixed order. `FrameStep` objects enter functions into a table by phase, and
 * `RunSteps` calls those of one phase. `Run` repeats `RunFrame` at the wanted rate until the quit
 * flag is set or its condition holds.
 */
#include "engine/scene/Engine.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <thread>
#include <vector>

#include "engine/objects/Global.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"

namespace engine {

namespace {

struct Step {
  int order;
  void (*run)();
};

// Made at first use, because static `FrameStep` objects of other .cpp files may be constructed
// before this file's own statics.
std::array<std::vector<Step>, static_cast<size_t>(Phase::Count)>& Steps() {
  static auto* steps = new std::array<std::vector<Step>, static_cast<size_t>(Phase::Count)>;
  return *steps;
}

struct EngineState {
  bool quitting = false;
  int frameRate = 60;
};
Global<EngineState> engineState;

void RunSteps(Phase phase) {
  for (const Step& step : Steps()[static_cast<size_t>(phase)]) {
    // Caught for each step, so a failing one doesn't keep the rest of the phase from running.
    try {
      step.run();
    } catch (...) {
      ReportError({});
    }
  }
}

FrameStep loadResources(Phase::Arrivals, &Resources::LoadQueued);

}  // namespace

FrameStep::FrameStep(Phase phase, void (*run)(), int order) {
  auto& steps = Steps()[static_cast<size_t>(phase)];
  // Equal orders keep the sequence of registration: a new 0 among 0, 0, 5 goes before the 5.
  auto after =
      std::upper_bound(steps.begin(), steps.end(), order, [](int a, const Step& b) { return a < b.order; });
  steps.insert(after, {order, run});
}

void Engine::Start(std::string_view firstScene) {
  Scene::Change(firstScene);
  RunSteps(Phase::StartUp);
}

void Engine::RunFrame() {
  Time::Advance();
  RunSteps(Phase::Input);
  RunSteps(Phase::Arrivals);
  RunSteps(Phase::Tweens);
  Scene::RunStarts();
  Scene::RunUpdates();
  Routine::ResumeWaiting();
  RunSteps(Phase::Animators);
  Scene::RunLateUpdates();
  Scene::RunStarts();
  RunSteps(Phase::Layout);
  Routine::ResumeAtEndOfFrame();
  RunSteps(Phase::Drawing);
  Scene::FreeDestroyed();
}

void Engine::Run(const Func<bool>& until) {
  using Clock = std::chrono::steady_clock;
  Clock::time_point next = Clock::now();
  while (!engineState->quitting && !until()) {
    RunFrame();
    next += std::chrono::microseconds(1'000'000 / engineState->frameRate);
    // After a slow frame the rhythm starts anew instead of catching up.
    next = std::max(next, Clock::now() - std::chrono::milliseconds(1));
    std::this_thread::sleep_until(next);
  }
}

void Engine::Stop() {
  Scene::Quit();
  Scene::Clear();
  // Last, so that components can still reach global state while they are told and destroyed.
  ResetGlobals();
}

void Engine::Quit() {
  engineState->quitting = true;
}
bool Engine::Quitting() {
  return engineState->quitting;
}
void Engine::SetFrameRate(int framesPerSecond) {
  // The lower bound also keeps `Run` from dividing by zero.
  engineState->frameRate = std::clamp(framesPerSecond, 1, 240);
}
int Engine::FrameRate() {
  return engineState->frameRate;
}

}  // namespace engine
