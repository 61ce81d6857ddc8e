/*
 * Measures basic parts against plain counterparts: Long against int64_t, an event against a loop
 * over function pointers, and reading CSV against copying its cells. Each pair does the same work
 * on the same data, so the figures can limit the ratio of their times. A last bench times a frame
 * in which many delayed calls wait.
 */
#include <benchmark/benchmark.h>

#include <random>

#include "Allocations.h"
#include "Figure.h"
#include "engine/scene/Engine.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/formats/MCSVFile.h"

namespace {

// Multiplication and division take at most 3 times as long as on plain numbers.
template <class Number, class Work>
void Calculate(benchmark::State& state, Work work) {
  // The fixed seed gives every number type the same pairs. The divisor lies between 1 and 1,000,
  // so it is never zero, and the largest product, 999,999,000, is far from overflowing.
  std::mt19937 random(1);
  std::vector<std::pair<Number, Number>> pairs(1000);
  for (auto& [a, b] : pairs) a = Number(random() % 1'000'000), b = Number(random() % 1'000 + 1);
  // DoNotOptimize keeps the results alive; otherwise the compiler could drop the calculation. One
  // iteration is 1,000 calculations.
  for (auto _ : state)
    for (const auto& [a, b] : pairs) benchmark::DoNotOptimize(work(a, b));
}
void MultiplyPlain(benchmark::State& state) {
  Calculate<int64_t>(state, [](int64_t a, int64_t b) { return a * b; });
}
void MultiplyLong(benchmark::State& state) {
  Calculate<Long>(state, [](Long a, Long b) { return a * b; });
}
void DividePlain(benchmark::State& state) {
  Calculate<int64_t>(state, [](int64_t a, int64_t b) { return a / b; });
}
void DivideLong(benchmark::State& state) {
  Calculate<Long>(state, [](Long a, Long b) { return a / b; });
}
BENCHMARK(MultiplyPlain);
BENCHMARK(MultiplyLong);
BENCHMARK(DividePlain);
BENCHMARK(DivideLong);

// An event with 20 handlers takes at most 1.5 times as long as a loop over functions, and allocates nothing.
int64_t sum;
void Hear(int number) {
  sum += number;
}
void LoopOverFunctions(benchmark::State& state) {
  std::vector<void (*)(int)> functions(20, &Hear);
  for (auto _ : state) {
    // The compiler has to assume that the pointers may have changed, so it can't resolve the calls
    // in advance and inline them.
    benchmark::DoNotOptimize(functions.data());
    benchmark::ClobberMemory();
    for (auto function : functions) function(1);
  }
}
struct Subscriber : engine::Owner {
  void Hear(int number) { sum += number; }
};
void RaiseEvent(benchmark::State& state) {
  MyEvent<int> event(20);
  Subscriber key;
  // The third argument runs through 0, 1 and 2, so the handlers aren't all added with the same
  // one.
  for (int i = 0; i < 20; ++i) event.Add({&key, &Subscriber::Hear}, &key, i % 3);
  // Taken after the handlers are added, so that only allocations while raising count; a single one
  // in all iterations fails the bench.
  size_t before = AllocationCount();
  for (auto _ : state) event.Invoke(1);
  if (AllocationCount() != before) state.SkipWithError("raising an event allocates");
}
BENCHMARK(LoopOverFunctions);
BENCHMARK(RaiseEvent);

// Reading 10 MB of CSV text takes at most 3 times as long as copying its cells into strings.
std::string TenMegabytes() {
  std::string text;
  // Stops with the row that reaches ten million bytes. Each row has seven cells, among them one in
  // quotes with a comma inside, one of multi-byte text and one that is empty.
  for (int row = 0; text.size() < 10'000'000; ++row) {
    std::string number = std::to_string(row);
    text += number + ",LABEL_" + number + ",1.25,\"a text, in quotes\",短い文,,Y\n";
  }
  return text;
}
void CopyCells(benchmark::State& state) {
  CV::MCSVFile table = CV::MCSVFile::LoadStream(TenMegabytes());
  std::vector<std::string_view> cells;
  // The cells are collected as views before the timing, so the loop pays only for the vector and
  // its strings. The table has to outlive them.
  for (int row = 0; row < table.NumRow(); ++row)
    for (int col = 0; col < table.NumColOfRow(row); ++col) cells.push_back(table._GetData(row, col));
  for (auto _ : state) benchmark::DoNotOptimize(std::vector<std::string>(cells.begin(), cells.end()));
}
void ReadCsv(benchmark::State& state) {
  std::string text = TenMegabytes();
  // Parses the whole text anew each time and keeps nothing between iterations.
  for (auto _ : state) benchmark::DoNotOptimize(CV::MCSVFile::LoadStream(text));
}
BENCHMARK(CopyCells)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadCsv)->Unit(benchmark::kMillisecond);

// 10,000 delayed calls cost a frame in which none is due less than 20 µs.
void WaitingCalls(benchmark::State& state) {
  engine::ManualClock clock;
  engine::Time::SetClock(&clock);
  auto driver = engine::SceneObject::Create("driver")->AddComponent<UpdateControl>();
  // 7919 shares no factor with 10,000, so the delays are 10,000 different ones in mixed order: i =
  // 1 adds 7919, i = 2 adds 15838 % 10000 = 5838. The clock is never moved on, so none falls due.
  for (int i = 0; i < 10'000; ++i) UpdateControl::CallFuncAfter([] {}, 1e9 + i * 7919 % 10'000);
  for (auto _ : state) driver->OnUpdate();
  engine::Engine::Stop();
}
BENCHMARK(WaitingCalls)->Unit(benchmark::kMicrosecond);

// All four limits are ratios, so they don't depend on how fast the machine is.
const Figure figures[] = {
    Figure({.what = "an event with 20 bound methods against plain function pointers",
            .bench = "RaiseEvent",
            .against = "LoopOverFunctions",
            .atMost = 1.5}),
    Figure({.what = "`Long`: multiplying against plain integers",
            .bench = "MultiplyLong",
            .against = "MultiplyPlain",
            .atMost = 3}),
    Figure({.what = "`Long`: dividing against plain integers",
            .bench = "DivideLong",
            .against = "DividePlain",
            .atMost = 3}),
    Figure({.what = "reading a table against copying its cells",
            .bench = "ReadCsv",
            .against = "CopyCells",
            .atMost = 3}),
};

}  // namespace
