/*
 * Measures what skills cost: building them for a battle, sending a hit through the passive skills
 * of both sides, and the memory that many battles with random skills leave behind. Each bench
 * describes its battles to the test battle as lines of text. Allocations are counted apart from
 * the timing, and memory is compared between two like moments, so that neither depends on how long
 * the bench runs.
 */
#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "Figure.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/skills/core/SkillCache.h"
#include "support/AllocatedBytes.h"
#include "support/BattlePlayer.h"
#include "support/LongPlay.h"
#include "support/TestBattle.h"

using namespace GP;

namespace {

// Four players with six passive skills each and five waves, all with large trees. None of them loads
// anything.
void BuildSkills(benchmark::State& state) {
  TestBattle battle(
      "numWave 5 \n playerAcitiveSkillID 41 \n playerPassiveSkillIDs 45 47 48 55 58 90 \n"
      "enemyAcitiveSkillID 5 \n enemyPassiveSkillIDs 20 47 48 62 \n playerPassiveSkillArgs 2 2 2");
  for (auto _ : state) SkillCacheHandler::GetInstance()->InitAndPreload(*battle->gpData);
}
BENCHMARK(BuildSkills)->Unit(benchmark::kMicrosecond);
const Figure building({.what = "building the skills of four players and five waves",
                       .bench = "BuildSkills",
                       .atMost = 0.5});

void DamageThroughModifiers(benchmark::State& state) {
  TestBattle battle(
      "usePlayerIndexes 0 \n playerPassiveSkillIDs 4 4 4 11 12 21 23 44 59 90 \n playerPassiveSkillArgs 0 1 "
      "1 \n"
      "enemyPassiveSkillIDs 8 8 19 45 45 47 71 71 73 90001 \n enemyPassiveSkillArgs 5 1");
  BattlePlayer(battle.drive()).WaitsForMove();
  // Player and enemy are looked up once, outside the timed part. The damage is read before `Free`,
  // because the hit must not be used after it has been given back.
  auto calculate = [&enemy = battle.enemy(), attacker = &battle.player()] {
    EO_EnemyTakeDmg& hit =
        enemy.CalcDmg(attacker, 1000, TakeDmgType::Norm, -1, DmgEffectType::Normal, DmgTextType::Normal);
    benchmark::DoNotOptimize(hit.finalDmg);
    hit.Free();
  };
  calculate();  // the labels of this turn
  size_t before = AllocationCount();
  // A fixed number of hits, counted before the timed loop. The library chooses how often that loop
  // runs, so a count taken there would change from run to run.
  for (int i = 0; i < 100; ++i) calculate();
  size_t allocations = AllocationCount() - before;
  for (auto _ : state) calculate();
  state.counters["allocations"] = static_cast<double>(allocations);
}
BENCHMARK(DamageThroughModifiers);
const Figure damage(
    {.what = "a hit through 20 modifiers", .bench = "DamageThroughModifiers", .atMost = 2, .unit = "µs"});
const Figure damageAllocations({.what = "what 100 such hits allocate",
                                .bench = "DamageThroughModifiers",
                                .counter = "allocations",
                                .atMost = 0,
                                .unit = "blocks"});

// Puts together the description of a battle with random skills. `pick` starts with a space, which
// parts its number from the name or number before it, so the player's three passive skills may
// read " 7 40 91". They come from separate ranges, so that none of them is drawn twice.
std::string RandomSkills() {
  auto pick = [](int first, int last) {
    return " " + std::to_string(engine::Random::Range(first, last + 1));
  };
  return "numWave 1 \n enemyHP 90000 \n enemyAtk 10 \n enemySkillEvery 1 \n coolTime 1 \n "
         "playerAcitiveSkillID" +
         pick(1, 32) + "\n enemyAcitiveSkillID" + pick(1, 32) + "\n playerPassiveSkillIDs" + pick(2, 23) +
         pick(28, 77) + pick(85, 100) + "\n enemyPassiveSkillIDs" + pick(2, 48) + pick(49, 100) +
         "\n playerActiveSkillArgs 2 2 3 \n enemyActiveSkillArgs 2 2 3 \n playerPassiveSkillArgs 2 2 3 \n "
         "enemyPassiveSkillArgs 2 2 3";
}

// Each is played for 40 seconds. The first half of them fills the caches of resources; a plain battle has
// just loaded when memory is measured.
void SkillBattlesLongPlay(benchmark::State& state) {
  const int battles = PlaySize(20, 200);
  for (auto _ : state) {
    TestBattle battle;
    // Ends the running battle, gives the game 0.2 s to leave it, and starts another in the same
    // test battle, so that the program and its caches live on between battles.
    auto replace = [&](const std::string& config) {
      GPEnterLogic::GetInstance()->AbortGame();
      battle.drive().Run(0.2);
      battle.Start(config);
    };
    std::vector<double> held;
    for (int i = 1; i <= battles; ++i) {
      replace(RandomSkills());
      // Counted on the game's clock, so a faster machine plays just as much as a slow one.
      double end = battle.drive().clock.seconds + 40;
      auto played =
          BattlePlayer(battle.drive()).PlaysUntil([&] { return battle.drive().clock.seconds > end; });
      if (!played) return state.SkipWithError(played.message());
      // Passes in the middle and at the end: with 20 battles at i = 10 and 20, with 200 at i = 100
      // and 200. `held` thus gets the two readings used below; the number of battles must be even
      // and at least 2 for that.
      if (i % (battles / 2) != 0) continue;
      replace("");
      // Read with the same plain battle running each time, so that the skills of the random battle
      // before it don't sway the comparison.
      held.push_back(static_cast<double>(AllocatedBytes()) / 1024);
    }
    // What was loaded once in the first half is in both readings and cancels out. What each battle
    // leaves behind adds up over the second half and shows.
    state.counters["grown"] = held[1] - held[0];
  }
}
BENCHMARK(SkillBattlesLongPlay)->Iterations(1)->Unit(benchmark::kMillisecond);
const Figure growth({.what = "memory that battles with random skills leave",
                     .bench = "SkillBattlesLongPlay",
                     .counter = "grown",
                     .atMost = 256,
                     .unit = "kB"});

}  // namespace
