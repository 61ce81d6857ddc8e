#include <benchmark/benchmark.h>

#include <algorithm>

#include "Figure.h"
#include "battle/flow/GPMainLogic.h"
#include "support/SharedBattle.h"

namespace {

// Of three games, the longest time that one stands at the steps of a turn, by the replaced clock. It stands
// from the moment at which its battle reaches a step, which may be before it can announce that.
void WaitingInTurn(benchmark::State& state) {
  constexpr int Players = 3, Turns = 6;
  double longest = 0;
  for (auto _ : state) {
    TestServer server;
    Party party(server, {.players = Players, .frameRate = 60});
    party.Plays([](Guest& me) {
      SharedBattle battle(me);
      battle.rig = [](GP::GPMainLogic& gp) { SharedBattle::Tames(gp); };
      battle.Enters(2011);
      battle.Suffers("delay:50");
      battle.PlaysUntil([&] { return battle.turn > 0; });
      const int32_t first = battle.endedTurns();
      const double before = battle.secondsWaited;
      battle.PlaysUntil([&] { return battle.endedTurns() >= first + Turns; });
      me.Tells("waited" + std::to_string(me.seat), std::to_string((battle.secondsWaited - before) / Turns));
    });
    for (int seat = 0; seat < Players; ++seat)
      longest = std::max(longest, std::stod(party.Note("waited" + std::to_string(seat))));
  }
  state.counters["waiting"] = longest;
}
BENCHMARK(WaitingInTurn)->Iterations(1);
const Figure waiting({.what = "waiting in a turn of a shared battle, 50 ms from the relay",
                      .bench = "WaitingInTurn",
                      .counter = "waiting",
                      .atMost = 1.2,
                      .unit = "s"});

}  // namespace
