/*
 * Measures the story player in three ways: a frame while a line is being typed, the loading of a
 * long script, and the building of its view. A Reader on a test server provides the game, and the
 * scripts are put together as text before the loops begin.
 */
#include <benchmark/benchmark.h>

#include "Figure.h"
#include "app/view/ViewController.h"
#include "story/Reader.h"

namespace {

void TypingFrame(benchmark::State& state) {
  TestServer server;
  Reader reader(server);
  std::string line;
  // Nine times ten characters, a line of 90, to keep the typing going.
  for (int i = 0; i < 9; ++i) line += "ながいながいせりふ。";
  // The jump back to label a repeats the message without end, whatever number of iterations is
  // run.
  reader.Begins(",SETBG,STORY_BG_101\nL,SETCHAR,4001\nR,SETCHAR,1009\nALL,CHARIN,O\n,LABEL,a\nL,MSG," + line +
                "\n,GOTO,a\n");
  for (auto _ : state) {
    // Once the arrow shows, a click goes on from the finished line.
    if (const auto bubble = Reader::Bubble(); bubble && bubble->arrow->Active())
      DramaView::Open()->OnClickScreen();
    reader.GetDrive().Frame();
    engine::Panel::PrepareAll();
  }
}
BENCHMARK(TypingFrame)->Unit(benchmark::kMillisecond);
const Figure typing({.what = "a frame of a story while a line is typed",
                     .bench = "TypingFrame",
                     .atMost = 0.5});

void LoadScript(benchmark::State& state) {
  TestServer server;
  Reader reader(server);
  std::string rows;
  // 250 rounds of four rows make the 1,000. The labels differ, from _0 to _249.
  for (int i = 0; i < 250; ++i)
    rows += "L,CHARFACE,HAPPY\nL,MSG,いっしょにさがそう。ほら、あそこ！\nL,EMOJI,HEART\n,LABEL,_" +
            std::to_string(i) + "\n";
  Reader::Writes(rows);
  for (auto _ : state) DramaController::GetInstance()->LoadFile(Reader::Written);
}
BENCHMARK(LoadScript)->Unit(benchmark::kMillisecond);
const Figure loading({.what = "loading a script of 1,000 rows", .bench = "LoadScript", .atMost = 2});

void BuildStoryView(benchmark::State& state) {
  TestServer server;
  Reader reader(server);
  auto build = [] { return CV::ViewController::GetInstance()->CreateView("DramaView"); };
  build();  // keeps the atlases loaded
  for (auto _ : state) {
    const engine::Ref<BaseView> view = build();
    state.PauseTiming();
    engine::Destroy(view->Object());
    reader.GetDrive().Frame();
    state.ResumeTiming();
  }
}
BENCHMARK(BuildStoryView)->Unit(benchmark::kMillisecond);
const Figure building({.what = "building the story view", .bench = "BuildStoryView", .atMost = 15});

}  // namespace
