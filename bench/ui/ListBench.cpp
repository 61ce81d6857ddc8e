/*
 * Times single frames of a list that scrolls through 10,000 numbers, and fails when a frame
 * allocates memory after the warm-up. MakeRow builds the sample row that the list is created from,
 * and BenchRow writes a row's number into its label. The lambda in ScrollLongList drives both the
 * warm-up and the timed frames, so both do the same work.
 */
#include <benchmark/benchmark.h>

#include <charconv>

#include "Allocations.h"
#include "Figure.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Time.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "engine/widgets/WidgetRoot.h"
#include "ui/list/SimpleListPrefab.h"

using namespace engine;

namespace {

// A row with three pictures and a text.
class BenchRow : public SimpleOptionItem {
 public:
  static const ClassInfo& Class();
  void ItemCreate(const Value& data) override {
    // Sixteen signs are enough for a 32-bit int, which needs at most eleven with its minus.
    // to_chars writes no closing zero, so the text ends at the returned pointer.
    char number[16];
    label->SetText({number, std::to_chars(number, number + sizeof number, *data.Get<int>()).ptr});
  }
  Ref<Label> label;
};
DESCRIBE(BenchRow, SimpleOptionItem, {"label", &BenchRow::label})

Ref<BenchRow> MakeRow() {
  Ref<SceneObject> row = SceneObject::Create("Row");
  row->AddComponent<Widget>()->SetSize(560, 80);
  auto atlas = Atlas::OfTexture(Texture::White());
  for (int i = 0; i < 3; ++i) {
    Ref<SpriteWidget> sprite = SceneObject::Create("Sprite", row)->AddComponent<SpriteWidget>();
    sprite->Show(atlas, Texture::White()->name);
    sprite->SetRect({-280 + 100 * static_cast<float>(i), -40, 80, 80});
  }
  Ref<BenchRow> item = row->AddComponent<BenchRow>();
  item->label = SceneObject::Create("Label", row)->AddComponent<Label>();
  item->label->SetRect({50, -20, 200, 40});
  return item;
}

// Scrolls through 10,000 rows, several of them in each frame, and now and then jumps to the other end.
void ScrollLongList(benchmark::State& state) {
  ManualClock clock;
  Time::SetClock(&clock);
  Ref<WidgetRoot> root = WidgetRoot::Make("Root", 8);
  std::vector<int> data(10'000);
  for (size_t i = 0; i < data.size(); ++i) data[i] = static_cast<int>(i);
  auto list = SimpleListPrefab::CreatePrefab(600, 800, MakeRow(), data, nullptr, true);
  list->Object()->SetParent(root->Object(), SceneObject::Keep::Local);

  int frame = 0;
  size_t allocations = 0;
  auto run = [&] {
    // Frame 100 jumps to row 9,000, frame 200 back to row 0, frame 300 to 9,000 again.
    if (++frame % 100 == 0) list->ShowListItem(frame % 200 ? 9'000 : 0, false);
    list->scrollView->MoveBy({0, 210});
    clock.seconds += 1.0 / 60;
    // Only the frame and the panels' preparation are counted; what the jump and the move allocate
    // is left out.
    size_t before = AllocationCount();
    Engine::RunFrame();
    Panel::PrepareAll();
    allocations += AllocationCount() - before;
  };
  // The warm-up includes a jump in each direction, at frames 100 and 200, so that memory first
  // needed for them is there before counting starts from zero.
  for (int i = 0; i < 250; ++i) run();
  allocations = 0;
  for (auto _ : state) run();
  if (allocations > 0)
    state.SkipWithError(("a steady frame allocates: " + std::to_string(allocations)).c_str());
  Engine::Stop();
  Time::SetClock(nullptr);
}
BENCHMARK(ScrollLongList)->Unit(benchmark::kMicrosecond);

const Figure figures[] = {
    Figure({.what = "a frame of a scrolling list with 10,000 rows", .bench = "ScrollLongList", .atMost = 4}),
};

}  // namespace
