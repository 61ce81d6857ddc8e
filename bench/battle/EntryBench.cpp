#include <benchmark/benchmark.h>

#include "Figure.h"
#include "app/view/ViewController.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "engine/drawing/Camera.h"
#include "support/Adventurer.h"

namespace {

// From the battle's state to the file on the disk.
void StoreTurn(benchmark::State& state) {
  TestServer server;
  Adventurer hero(server, {.phone = {.draws = false}});
  hero.Enters(1011);
  if (!hero.WaitsForTurn()) return state.SkipWithError("no turn comes");
  GP::GPMainLogic* battle = GP::GPEnterLogic::RunningBattle();
  for (auto _ : state) {
    GameBattleLogic::GetInstance()->LogicUpdate(1);  // so that there is something new to write
    battle->StartSyncOrSaveTurnData(battle->playerTeam->Item(0), false);
  }
}
BENCHMARK(StoreTurn)->Iterations(100)->Unit(benchmark::kMillisecond);
const Figure storing({.what = "storing a turn of a battle", .bench = "StoreTurn", .atMost = 2});

// The banner, the counting and the box, with the battle behind them, drawn for a device that isn't there.
void VictoryFrame(benchmark::State& state) {
  TestServer server;
  Adventurer hero(server, {.phone = {.draws = false}});
  hero.Enters(1011);
  auto isShown = [] { return bool(CV::ViewController::GetInstance()->GetView("BattleVictoryView")); };
  if (!hero.Wins() || !hero.GetDrive().WaitFor(isShown)) return state.SkipWithError("no victory comes");
  for (auto _ : state) {
    hero.GetDrive().Frame();
    engine::Camera::RenderAll();
  }
}
BENCHMARK(VictoryFrame)->Iterations(300)->Unit(benchmark::kMillisecond);
const Figure victory({.what = "a frame of the victory screen", .bench = "VictoryFrame", .atMost = 1});

}  // namespace
