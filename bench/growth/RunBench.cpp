/*
 * Times three parts of a raising run: drawing a round's events, saving the progress, and playing a
 * run from start to end without input. Every bench first makes a server and a player on it, then
 * begins its run through NewRun on the one shared controller. Where the run has to play itself,
 * the automatic controller is switched on before StartGame.
 */
#include <benchmark/benchmark.h>

#include "Figure.h"
#include "growth/Events.h"
#include "growth/events/GrowthEventSystem.h"
#include "growth/run/GrowthAutoController.h"
#include "growth/run/GrowthController.h"
#include "server/logic/LocalPlayer.h"
#include "support/Player.h"

using Growth::GrowthAutoController;
using Growth::GrowthController;

namespace {

// The controller is a single instance, so each call starts a new hero on the same object; the
// profile it reads has to be there already.
GrowthController& NewRun() {
  GrowthController& controller = *GrowthController::GetInstance();
  controller.StartGrowthHero(1, *LocalPlayer::Profile().currentTutorTeam(), "こむぎ", 4003, {}, false, {});
  return controller;
}

// Each has a limit and conditions, and all can happen.
void DrawRound(benchmark::State& state) {
  using enum Game::Growth::TriggerCondition;
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  std::vector<TestEvent> events;
  for (int32_t id = 1; id <= 1000; ++id)
    events.push_back(
        {.id = id, .story = id % 2, .limit = 1, .conditions = {{ROUND, {1, 45}}, {TUTOR, {1001}}}});
  SetEvents(events);
  // The events are set before the run begins.
  GrowthController& controller = NewRun();
  // The progress gets a history of 80 events to search. Their ids, 2000 to 2079, lie outside 1 to
  // 1000, so they use up no limit of the events to draw from.
  for (int32_t played = 0; played < 80; ++played)
    controller.GetProgress()->AddTriggeredEvent(2000 + played, 1);
  for (auto _ : state) EXPECT_EQ(controller.eventSystem()->GetRandomEventList(4).size(), 4u);
}
BENCHMARK(DrawRound)->Unit(benchmark::kMillisecond);
const Figure drawing({.what = "drawing a round from 1,000 events", .bench = "DrawRound", .atMost = 1});

void SaveRun(benchmark::State& state) {
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  // With this on, StartGame plays the run to its end before it returns, as AutomaticRun checks.
  // The progress saved below is therefore that of a complete run.
  GrowthAutoController::GetInstance()->SetEnable(true);
  GrowthController& controller = NewRun();
  controller.StartGame();
  GrowthAutoController::GetInstance()->SetEnable(false);
  for (auto _ : state) controller.SaveGrowthProgress(true);
}
// A fixed number of saves, so the long setup isn't repeated while the library looks for a count.
BENCHMARK(SaveRun)->Unit(benchmark::kMillisecond)->Iterations(200);
const Figure saving({.what = "saving a raising run after its last round", .bench = "SaveRun", .atMost = 2});

void AutomaticRun(benchmark::State& state) {
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  GrowthAutoController::GetInstance()->SetEnable(true);
  for (auto _ : state) {
    // Each iteration needs a new run, since the one before has reached its end.
    NewRun().StartGame();
    EXPECT_EQ(GrowthController::GetInstance()->GetProgress()->currentPhase, Game::Growth::Phase::EndStory);
    // Inside the timing, so that what a run leaves for the next frame is counted with it.
    player.GetDrive().Frame();
  }
}
BENCHMARK(AutomaticRun)->Unit(benchmark::kMillisecond);
const Figure automatic({.what = "an automatic raising run", .bench = "AutomaticRun", .atMost = 50});

}  // namespace
