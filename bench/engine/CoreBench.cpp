/*
 * Times the engine's core: calling a list of subscribers, running a frame full of components,
 * tweens and routines, and copying a template. Plain function pointers that do the same addition
 * are the measure for the action list, whose limit is therefore a ratio. The frame bench moves a
 * clock by hand and fails if any of its timed frames allocates.
 */
#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "Figure.h"
#include "engine/animation/Tween.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "engine/scene/Time.h"

using namespace engine;

namespace {

struct Subscriber : Owner {
  void Hear(int n) { sum += n; }
  int sum = 0;
};
Subscriber subscriber;
void Hear(int n) {
  subscriber.sum += n;
}

void CallFunctionPointers(benchmark::State& state) {
  std::vector<void (*)(int)> functions(20, &Hear);
  for (auto _ : state) {
    // Makes the compiler assume that the pointers are read and may change here. Otherwise it could
    // call `Hear` directly, or fold the twenty additions into one.
    benchmark::DoNotOptimize(functions.data());
    benchmark::ClobberMemory();
    for (auto function : functions) function(1);
  }
}
BENCHMARK(CallFunctionPointers);

void CallActionListOfMethods(benchmark::State& state) {
  ActionList<int> list;
  for (int i = 0; i < 20; ++i) list.Add({&subscriber, &Subscriber::Hear});
  for (auto _ : state) list(1);
}
BENCHMARK(CallActionListOfMethods);

class Moving : public Component {
 public:
  static const ClassInfo& Class();
  void OnUpdate() override { place += Time::Delta(); }
  float place = 0;
  int first = 1, second = 2;
};
DESCRIBE(Moving, Component, {"place", &Moving::place}, {"first", &Moving::first}, {"second", &Moving::second})

Routine Waiting() {
  for (;;) co_await NextFrame();
}

// 2,000 components, 500 tweens, 200 routines.
void Frame(benchmark::State& state) {
  ManualClock clock;
  Time::SetClock(&clock);
  for (int i = 0; i < 2000; ++i) SceneObject::Create("moving")->AddComponent<Moving>();
  auto host = SceneObject::Create("host")->AddComponent<Moving>();
  for (int i = 0; i < 200; ++i) host->StartRoutine(Waiting());
  // Two tweens a round make the 500. The first moves an object of its own, while all 250 of the
  // second kind act on the one host. They loop without end, so that the load stays the same
  // however many frames are timed.
  for (int i = 0; i < 250; ++i) {
    Tween::Move(SceneObject::Create("moved"), {10, 20}, 1)->SetLoops(Tween::Endless);
    Tween::To(host, &Moving::place, 1, 1)->SetLoops(Tween::Endless, Tween::Loop::BackAndForth);
  }
  // The first frame may allocate while everything starts up, so it runs before the count.
  Engine::RunFrame();
  size_t allocations = 0;
  for (auto _ : state) {
    clock.seconds += 1.0 / 60;
    // Read close around the frame, so that only its own allocations are added.
    size_t before = AllocationCount();
    Engine::RunFrame();
    allocations += AllocationCount() - before;
  }
  if (allocations > 0) state.SkipWithError("a steady frame allocates");
  Engine::Stop();
}
BENCHMARK(Frame)->Unit(benchmark::kMicrosecond);

void CopyTemplate50Times(benchmark::State& state) {
  std::string text = "object Root\n", errors;
  // Thirteen children and the root make the 14 objects, with three components to a child, 39 in a
  // copy. Only the third has a value of its own to set.
  for (int i = 0; i < 13; ++i)
    text += "  object Child\n    + Moving\n    + Moving\n    + Moving\n      place 3\n";
  auto original = Template::Read(text, &errors);
  for (auto _ : state) {
    for (int i = 0; i < 50; ++i) original->Make();
    // Clearing the copies isn't part of the time, but without it they would pile up, 50 more in
    // each iteration.
    state.PauseTiming();
    Scene::Clear();
    state.ResumeTiming();
  }
  original.reset();
  Engine::Stop();
}
BENCHMARK(CopyTemplate50Times)->Unit(benchmark::kMillisecond);

const Figure figures[] = {
    Figure({.what = "an action list of 20 bound methods against plain function pointers",
            .bench = "CallActionListOfMethods",
            .against = "CallFunctionPointers",
            .atMost = 1.5}),
    Figure({.what = "a frame with 2,000 components, 500 tweens and 200 routines",
            .bench = "Frame",
            .atMost = 100,
            .unit = "µs"}),
    Figure(
        {.what = "copying a template of 14 objects 50 times", .bench = "CopyTemplate50Times", .atMost = 2}),
};

}  // namespace
