// Rules of skills and statuses that no single row shows, and the nodes that no table builds.

#include <gmock/gmock.h>

#include <random>

#include "Arena.h"
#include "battle/field/moves/PlayerEatBubbleHandler.h"
#include "battle/field/obstacles/Obstacle.h"
#include "battle/field/obstacles/ObstacleHandler.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/skills/core/Element.h"
#include "battle/skills/core/SkillArgsData.h"
#include "battle/skills/core/SyncData.h"
#include "battle/skills/enemy/Shields.h"
#include "battle/skills/outcomes/TableWords.h"
#include "battle/skills/player/PlayerSkills.h"
#include "battle/skills/statuses/Statuses.h"
#include "support/LongPlay.h"

using namespace GP;
using namespace GP::Words;

namespace {

// From a source of its own, unless one is named.
std::shared_ptr<CharacterStatus> Give(Character& who, int32_t id, const std::vector<int32_t>& args,
                                      int32_t source = -1, bool replaces = true) {
  // The first number in args is the count of turns that the icons show: {2, 99} reads as SLOW2 on
  // a player, {4} as SLOW4 on the enemy.
  std::vector<Long> values(args.begin(), args.end());
  // Without a named source the id itself is the source. Two statuses of different ids then stand
  // side by side, while the same id given twice counts as one source.
  int32_t skillIndex = source == -1 ? id : source;
  std::shared_ptr<CharacterStatus> status;
  if (who.isPlayer)
    status = PlayerStatus::CreateManually("", "", id, values, 3, skillIndex);
  else
    status = EnemyStatus::CreateManually("", "", id, values, 3, skillIndex);
  // With replaces false, a status that the same source has already given stays and the new one is
  // dropped. The pointer comes back to the caller either way.
  who.statuses->AddStatus(status, replaces);
  return status;
}

// A tree of the test's own, at work for a character as long as this lives.
struct Trait {
  // The skill gets its arguments first, then its owner, and is enabled last. The destructor undoes
  // this in reverse. Each test declares its Trait after the SkillBattle, so the skill is taken
  // down while the battle still exists.
  explicit Trait(const Outcomes& outcomes, Character& owner = Arena::player(), std::vector<Long> values = {})
      : skill(New<PK_Generic>(outcomes)) {
    SkillArgsData args(std::move(values));
    skill->SetParam(args);
    skill->Init(&owner);
    skill->Enable();
  }
  ~Trait() {
    skill->Disable();
    skill->Destroy();
  }

  // Public, so that a test can also block the skill before the Trait ends.
  std::shared_ptr<PK_Generic> skill;
};

// Adds half of the usual attack, so a hit of 1000 becomes 1500 while this is active.
Outcome HalfAgain() {
  return Raise({Attr::Atk}, Const(Long(1) / 2));
}

// --- Statuses ---

TEST(Statuses, ThoseThatNoSkillGives) {
  // Expect names what differs from the usual state of the battle, so here every value that a
  // status changes must be listed, and an empty text elsewhere means that nothing is left of any
  // effect.
  SkillBattle battle({});
  for (int32_t id : {9, 13}) Give(battle.player(), id, {2, 99});
  // The subtraction spreads the two ids over the teammates: 42 goes to player 1 and 43 to player
  // 2.
  for (int32_t id : {42, 43}) Give(battle.player(id - 41), id, {3, 50});
  for (int32_t id : {9, 10, 12, 13, 28}) Give(battle.enemy(), id, {4});
  Give(battle.player(2), 0, {1});
  battle.Expect(
      "spd0=180 hit0=900 icons0=SLOW2,FEAR2 spd1=180 icons1=SPDUP3 spd2=90 icons2=SPDUP3,BURN1 spdE=9 "
      "hurt*=900 "
      "noE=skill iconsE=SLOW4,BURN4,SILENCE4,FEAR4,PROVOKE4");
}

TEST(Statuses, AnUnknownOneIsReportedAndOnlyCounts) {
  SkillBattle battle({});
  // Announced before the Give that causes it, since the report comes while the status is made or
  // added.
  ExpectError("PlayerStatusOutOfRange");
  Give(battle.player(), 34, {1});
  Give(battle.enemy(), 18, {1});
  battle.Expect("icons0=BURN1 iconsE=BURN1");
  // Both unknown statuses were given one turn. They change no value, but they count down like the
  // others and are gone once the enemy's turn has come.
  battle.Do("turnE");
  battle.Expect("");
}

TEST(Statuses, ASourceReplacesItsOwnOrKeepsIt) {
  SkillBattle battle({});
  std::string events;
  // Writes the announcements into one string, so that their order is tested along with their
  // number.
  battle.gp().eventSystem->playerAddStatusEvent.Add([&](PlayerStatus*) { events += "+"; }, &battle);
  battle.gp().eventSystem->playerRemoveStatusEvent.Add(
      [&](PlayerStatus* status) { events += "-" + std::to_string(status->id()); }, &battle);
  Give(battle.player(), 2, {3, 25}, 1);
  Give(battle.player(), 2, {5, 25}, 2);
  // Source 1 already has a status here, so this one is dropped without an event. The hit of 1500
  // is 1000 plus 25% and 25%, added up rather than multiplied.
  Give(battle.player(), 3, {4, 10}, 1, false);
  battle.Expect("hit0=1500 icons0=ATKUP3,ATKUP5");
  Give(battle.player(), 3, {4, 10}, 1);
  battle.Expect("hit0=1250 hurt0=900 icons0=ATKUP5,DMGREDUCE4");
  // Two pluses for the first two statuses, nothing for the dropped one, then "-2" as source 1
  // loses its old status and a plus for the one that takes its place.
  EXPECT_EQ(events, "++-2+");

  // Somebody who has fallen accepts no status.
  battle.Do("fell1");
  Give(battle.player(1), 2, {3, 25});
  EXPECT_EQ(battle.player(1).statuses->Count(), 0);
}

TEST(Statuses, BadOnesAreShortenedEachAndGoodOnesStay) {
  SkillBattle battle({});
  // Four different ids are four different sources, so none of these replaces another.
  Give(battle.player(), 11, {3});
  Give(battle.player(), 12, {3});
  Give(battle.player(), 28, {3});
  Give(battle.player(), 20028, {9});
  battle.Do("pass");
  // Halves the time that is left of the bad statuses, each by its own count. Two icons remain
  // afterwards, with 2 and 3 turns.
  battle.player().statuses->RedeuceBadStatusTime(Long(1) / 2, false);
  battle.Expect("icons0=PROVOKE2,PROVOKE3");
}

TEST(Statuses, OneThatEndsWhileItIsAnnouncedEndsOnce) {
  SkillBattle battle({.passives = {{33, {5}}, {45, {0, 5}}}});
  // Counts the announced ends. A status whose end is triggered again from within its own
  // announcement would be counted twice.
  int removed = 0;
  battle.gp().eventSystem->playerRemoveStatusEvent.Add([&](PlayerStatus*) { ++removed; }, &battle);
  battle.Do("ail0 pass");
  battle.Expect("");
  EXPECT_EQ(removed, 1);
}

TEST(Statuses, AnEnemyKeepsItsConstantOnesThroughARetry) {
  SkillBattle battle({.enemyPassives = {{65, {10}}}});
  battle.Do("ailE");
  // The argument false spares the constant statuses: the ailment goes, but the raise of 10% from
  // the passive skill stays, hence hurt*=1100. Its icon has no number because it has no turns to
  // count.
  battle.enemy().statuses->RemoveAllStatuses(false);
  battle.Expect("hurt*=1100 iconsE=ATKUP");
}

TEST(Statuses, OneCanRemoveItself) {
  SkillBattle battle({});
  // Has no outcome at all, just a condition that ends it, checked at each change of its owner's
  // MP. At 99 the condition fails, at 100 it holds, and the status leaves the list from within the
  // event that it is listening to.
  auto status = New<BPS_Generic>(StatusType::AtkUp, FullMP(), When::SelfMPChange, Outcomes{});
  battle.enemy().statuses->AddStatus(status, true);
  battle.Do("mpE=99");
  EXPECT_EQ(battle.enemy().statuses->Count(), 1);
  battle.Do("mpE=100");
  EXPECT_EQ(battle.enemy().statuses->Count(), 0);
}

// --- Outcomes ---

TEST(SkillRules, TheEndOfMoreHPOnlyCutsWhatIsTooMuch) {
  SkillBattle battle({});
  // A raise of 50% keeps the share of HP: 500 of 1000 becomes 750 of 1500, and 800 becomes 1200.
  // When it ends, the maximum is 1000 again. The 750 fits and stays, the 1200 is cut to 1000,
  // which is full HP and so is not listed.
  battle.Do("hp0=500 hp1=800");
  for (int slot : {0, 1}) Give(battle.player(slot), 40017, {50});
  battle.Expect("hp0=750 max0=1500 hp1=1200 max1=1500 icons0=HEALUP icons1=HEALUP");
  for (int slot : {0, 1}) battle.player(slot).statuses->RemoveGoodStatus();
  battle.Expect("hp0=750");
}

TEST(SkillRules, AContinueEndsWhatLowHPHasGiven) {
  SkillBattle battle({.passives = {{32, {40}}}});
  battle.Do("hp0=399");
  battle.Expect("hp0=399 hit0=1400 icons0=ATKUP");
  // Heal2 fills the HP, so the reason for the attack bonus is gone and its status has to go with
  // it, without waiting for a turn to end.
  battle.player().Heal2();
  battle.Expect("");
}

TEST(SkillRules, ATeammatesSkillDoesNotRepeatTheOwnersLineAndOdds) {
  SkillBattle battle({.active = {7}});
  Give(battle.player(1), 14, {3, 1, 40});
  Give(battle.player(1), 18, {3, 50});
  Give(battle.player(1), 19, {3, 50});
  // Player 2 uses a skill in the middle of player 1's turn. The bonuses of player 1 are in force
  // by then and must not be added again when the turn goes on: the line is 100 + 50 = 150, not
  // 200.
  battle.Do("turn1 use2 use");
  battle.Expect("water=60 line=150 width=150 icons1=BUBBLEUP3,LINEUP3,LINEUP3");
}

TEST(SkillRules, TheOwnersLineAndOddsEndWithAWaveThatATeammatesSkillWins) {
  SkillBattle battle({.active = {6, {1, 1, 100}}, .change = [](GPData& data) {
                        // The second wave is a copy of the first, so its number has to be set by
                        // hand, both in the wave and in its enemy.
                        data.waveDatas.push_back(GPWaveData(data.waveDatas[0]));
                        data.waveDatas[1].wave = data.waveDatas[1].enemyData[0].wave = 1;
                        data.newObstacleID = {-1, -1};
                      }});
  Give(battle.player(1), 14, {3, 1, 40});
  Give(battle.player(1), 18, {3, 50});
  Give(battle.player(1), 19, {3, 50});
  // With 1 HP left, the enemy falls to player 2's skill in the middle of player 1's turn. The turn
  // is cut short by the new wave, and the bonuses must end all the same.
  battle.Do("turn1 hpE=1 use2");
  // Waves count from 0, so 1 is the second.
  ASSERT_EQ(battle.gp().waveLogic->currentWave, 1);
  // Now the first player acts, with the usual line and odds.
  Arena::ExpectSame(battle.Look(), Arena::Read("icons1=BUBBLEUP3,LINEUP3,LINEUP3"), {"bubbles"});
}

TEST(SkillRules, AChanceCanFail) {
  // Each of these skills has a chance of 0 as its first argument, so none may leave a trace.
  SkillBattle battle({.active = {11, {0, 2}},
                      .passives = {{44, {0, 50}}, {35, {0}}},
                      .enemyActive = {12, {0, 2}},
                      .enemyPassives = {{62, {0, 1}}}});
  battle.Do("use turnE slay");
  // A survival would have left 1 HP. The HP is then left out of the comparison, as slaying has
  // changed it.
  EXPECT_LT(battle.enemy().currentHP(), 0);
  Arena::ExpectSame(battle.Look(), {}, {"hpE"});
}

TEST(SkillRules, FiltersLetOthersPass) {
  // Each of these bonuses depends on a condition that a plain turn does not meet. The one with id
  // 30, for example, needs an enemy with a bad status.
  SkillBattle battle({.passives = {{8, {50}}, {11, {50}}, {21, {50}}, {23, {50, 2}}, {30, {50}}}});
  battle.Do("pass");
  battle.Expect("");
}

TEST(SkillRules, AllDeadlyHitsOfATurnAreOneSurvival) {
  // A certain survival, twice at most. Two deadly hits in one turn use up one of the two, and the
  // count has to last through the restore, so the next deadly hit is survived as well.
  SkillBattle battle({.enemyPassives = {{62, {100, 2}}}});
  battle.Do("hit pass slay slay pass");
  battle.TakeUpAgain();
  battle.Do("slay pass");
  EXPECT_EQ(battle.enemy().currentHP(), 1);
  battle.Do("hit");
  // Both survivals are spent, so a usual hit of 1000 takes the last HP from 1 to -999.
  EXPECT_EQ(battle.enemy().currentHP(), -999);
}

TEST(SkillRules, AMoveThatRunsOutHasNoBounces) {
  SkillBattle battle({.enemyPassives = {{50, {2, 50}}}});
  // The first move makes two bounces. If they were still counted when the next move runs out, the
  // renewed shield would fall without a shot.
  battle.Do("bounce:2");
  battle.GoToTurnStart();
  battle.gp().eventSystem->enemyStartTurnEvent.Invoke(&battle.enemy());  // the shield is up again
  // Ends the move by the clock, with no shot. The shield stands, so a usual hit is still halved
  // from 1000 to 500.
  PlayerEatBubbleHandler::GetInstance()->EndAfterCountDown();
  battle.Expect("iconsE=shieldIconSpecial+iconBound+iconNormDmg2 hit*=500 skill=1000");
}

TEST(SkillRules, ATurnEndsThoughItsCounterAttackLosesItsStatus) {
  SkillBattle battle({});
  Give(battle.enemy(), 10063, {50});
  // Takes the status away while its own counter-attack is running, so the rest of that code works
  // on a status that has already left the list.
  battle.gp().eventSystem->playerTakeDmgEvent.Add(
      [&](EO_PlayerTakeDmg&) { battle.enemy().statuses->RemoveAllStatuses(); }, &battle);
  battle.Do("hit pass");
  // The hit takes 1000 of the enemy's 10000 HP, and the counter-attack gives half of it back to
  // the player. The turn still ends, or the pass would not return.
  battle.Expect("hp0=500 hpE=9000");
}

TEST(SkillRules, SeveralEnemiesShareTheirSkills) {
  SkillBattle battle(
      {.enemyActive = {2, {2, 10}}, .enemyPassives = {{3, {50}}, {59, {2, 50}}}, .change = [](GPData& data) {
         // The second enemy is a copy of the first and needs an index of its own.
         auto& enemies = data.waveDatas[0].enemyData;
         enemies.push_back(GPEnemyData(enemies[0]));
         enemies[1].index = 1;
       }});
  Enemy& second = *battle.gp().enemyTeam->Item(1);
  // The raise of 50% is for the first enemy alone, while the shield is put on both.
  EXPECT_EQ(battle.enemy().maxHP(), 15000);
  EXPECT_EQ(second.maxHP(), 10000);
  EXPECT_TRUE(second.statuses->GetStatusWithID(10059));
  battle.Do("eat:12");
  // One move breaks the shields of both enemies, so no status is left on either.
  EXPECT_EQ(second.statuses->Count() + battle.enemy().statuses->Count(), 0);
  battle.Do("turnE");
  // The first enemy's skill has reached the second one too.
  EXPECT_TRUE(second.statuses->GetStatusWithID(2) && battle.enemy().statuses->GetStatusWithID(2));
}

// --- Restores ---

TEST(SkillRestore, APriceIsAShareOfTheRestoredHP) {
  SkillBattle battle({.active = {5, {50, 2, 10}}});
  // The price is 50% of the HP at the time of use. From the restored 300 that leaves 150; a share
  // of the full 1000 could not be paid from it.
  battle.Do("hp*=300 turn0");
  battle.TakeUpAgain();
  battle.Do("use");
  EXPECT_EQ(battle.player().currentHP(), 150);
}

TEST(SkillRestore, TheExtraTurnAfterASkillStillLimitsTheDamage) {
  SkillBattle battle({.active = {6, {1, 1, 1000}}, .enemyPassives = {{73, {25}}}});
  battle.Do("use");
  // The skill has dealt 1000, and the extra turn follows. What a turn may take is 25% of 10000,
  // which is 2500, and the 1000 is part of that.
  ASSERT_EQ(battle.enemy().currentHP(), 9000);
  // Restored twice, so that a value which is read but not written again would be missed the second
  // time.
  battle.TakeUpAgain();
  battle.TakeUpAgain();
  battle.Do("slay");
  // 10000 - 2500. Had the restore forgotten the first 1000, the slaying would have taken the full
  // 2500 from 9000 and left 6500.
  EXPECT_EQ(battle.enemy().currentHP(), 7500);
}

TEST(SkillRestore, ALimitOfTheDamageComesBackToWhoHasLostIt) {
  SkillBattle battle({.active = {6, {1, 1, 1000}}, .enemyPassives = {{73, {25}}}});
  battle.Do("use");
  SyncDatas saved(&battle.gp());
  // Without the argument false, the constant statuses go too, so the limit can return from the
  // saved data alone.
  battle.enemy().statuses->RemoveAllStatuses();
  ASSERT_EQ(battle.enemy().statuses->Count(), 0);
  // The status comes back together with the damage that it has counted, hence 7500 again and not
  // 6500.
  saved.Restore(&battle.gp(), false);
  battle.Do("slay");
  EXPECT_EQ(battle.enemy().currentHP(), 7500);
}

TEST(SkillRestore, ABonusHoldsUntilTheTurnEndThatMissesItsReason) {
  SkillBattle battle({.passives = {{30, {25}}}});
  battle.Do("ailE pass");
  while (battle.enemy().statuses->HasBadStatus()) battle.Do("pass");
  // The enemy's ailment has just ended, but the bonus of 25% is not taken back before a turn ends
  // without it. In between, a restore must bring the bonus back although its condition no longer
  // holds.
  battle.Expect("hit0=1250");
  battle.TakeUpAgain();
  battle.Expect("hit0=1250");
  battle.Do("pass");
  battle.Expect("");
}

TEST(SkillRestore, WhatARevivedPlayerGetsWithTheNextWaveStillComes) {
  SkillBattle battle({.passives = {{70, {50, 10}}}, .change = [](GPData& data) {
                        data.waveDatas.push_back(GPWaveData(data.waveDatas[0]));
                        data.waveDatas[1].wave = data.waveDatas[1].enemyData[0].wave = 1;
                        data.newObstacleID = {97, 97};
                      }});
  battle.Expect("icons0=ATKUP");
  // Falling takes the bonus away, and coming back to life does not return it. That waits for the
  // next wave, and the restore below must not lose the fact that it is still due.
  battle.Do("fell0 pass");
  battle.player().Resurrect();
  battle.Do("turn0");
  battle.TakeUpAgain();
  battle.Expect("");
  // Slaying the one enemy of the first wave brings on the second, and with it the bonus.
  battle.Do("slay pass");
  ASSERT_EQ(battle.gp().waveLogic->currentWave, 1);
  battle.Expect("icons0=ATKUP");
}

TEST(SkillRestore, ABlockKeepsItsPlaceAndIsGoneAfterTheFirstWave) {
  SkillBattle battle({.passives = {{65, {2, 10}}, {66, {2, 10}}}, .change = [](GPData& data) {
                        data.waveDatas.push_back(GPWaveData(data.waveDatas[0]));
                        data.waveDatas[1].wave = data.waveDatas[1].enemyData[0].wave = 1;
                        data.newObstacleID = {1, 97};
                      }});
  auto blocks = [&] {
    // Keyed by id, so a failed emplace means that two blocks share an id. EXPECT_TRUE is used
    // because this lambda returns a value, which the ASSERT macros do not allow.
    std::map<int, std::pair<float, float>> byId;
    for (const auto& block : battle.gp().obstacleHandeler->obstacles())
      EXPECT_TRUE(
          byId.emplace(block->id, std::pair(block->Object()->Position().x, block->Object()->Position().y))
              .second);
    // Two blocks in one place would fail here. The result holds places and no ids, so blocks may
    // get new ids in a restore as long as they stay where they were.
    std::set<std::pair<float, float>> places;
    for (auto [id, place] : byId) EXPECT_TRUE(places.insert(place).second);
    return places;
  };
  auto before = blocks();
  battle.TakeUpAgain();
  EXPECT_EQ(blocks(), before);
  battle.Do("slay pass");
  ASSERT_EQ(battle.gp().waveLogic->currentWave, 1);
  // Restored once more in the second wave, as a restore could put the blocks of the first wave up
  // again.
  battle.TakeUpAgain();
  EXPECT_TRUE(blocks().empty());
}

TEST(SkillRestore, AStatusOfTheSameKindFromAnotherSourceIsNotMistaken) {
  SkillBattle battle({.active = {22, {3, 10}}, .change = [](GPData& data) {
                        // Player 1 gets the same skill with 70% instead of 10%, so the hit tells
                        // whose status is in force.
                        data.playerDatas[1].activeSkillInfo = {{22, {3, 70}, 100, 0, 0}};
                      }});
  battle.Do("use");
  SyncDatas saved(&battle.gp());
  for (Character* who : Arena::Everybody()) who->statuses->RemoveAllStatuses();
  battle.Do("use1");
  // The save holds player 0's status, while the one that is active comes from player 1. Matching
  // by kind alone would keep the wrong one, and the hit would be 1700 instead of 1100.
  saved.Restore(&battle.gp(), false);
  battle.Expect("hit*=1100 icons*=ATKUP3");
}

TEST(SkillRestore, DamagedRecordsAreSkipped) {
  SkillBattle battle({.active = {22, {3, 10}}, .passives = {{65, {2, 10}}}});
  battle.Do("use");
  // Builds a record from bare numbers, so that one can be made too short or hold values that no
  // battle writes.
  auto ints = [](std::initializer_list<int32_t> values) {
    SyncData record;
    for (int32_t value : values) record.SetIntData(value);
    return record;
  };
  // A real save first, with single records spoiled afterwards. What belongs to player 0 stays
  // whole and must be restored as usual.
  SyncDatas damaged(&battle.gp());
  damaged.characterData[1].passiveSkillData = {ints({24})};
  damaged.characterData[1].activeSkillData.resize(3);
  damaged.characterData[2].statusData = {ints({22, 0, 0, -1})};
  damaged.characterData[3].statusData = {ints({22, 0, 0, 0, INT32_MIN})};
  damaged.Restore(&battle.gp(), false);
  // Player 2's short record still yields a status, with no turns left, and it is gone after the
  // next turn.
  battle.Expect("hit0=1100 icons0=ATKUP3 hit2=1100 icons2=ATKUP0");
  // With one character too few, nothing of the save is taken: the HP of 5 set below does not
  // appear, and player 0's status just counts on from 3 to 2.
  damaged.characterData.pop_back();
  damaged.characterData[0].hp = 5;
  damaged.Restore(&battle.gp(), false);
  battle.Do("turnE");
  battle.Expect("hit0=1100 icons0=ATKUP2");
}

// --- Nodes that no table builds ---

TEST(SkillNodes, Selectors) {
  SkillBattle battle({});
  battle.Do("hp0=500 hp1=900 hp2=900");
  auto chosen = [](const Selector& selector) {
    // A selector needs a working skill around it before it can be asked. Removing good statuses is
    // an outcome that changes nothing here, as nobody has any.
    Trait trait({New<SOA_RemoveGoodStatus>(selector)});
    std::string names;
    for (Character* who : selector->GetValidCharacters()) names += std::to_string(who->atbIndex());
    return names;
  };
  // Players 1 and 2 tie at 900, and a tie yields both. The argument true turns the choice round,
  // to the lowest HP or speed, or to everybody but oneself.
  EXPECT_EQ(chosen(New<PSelector_HP>(false)), "12");
  EXPECT_EQ(chosen(New<PSelector_HP>(true)), "0");
  EXPECT_EQ(chosen(New<PSelector_Speed>(true)), "2");
  EXPECT_EQ(chosen(New<PSelector_Self>(true)), "12");
  EXPECT_EQ(chosen(New<CSelector_Link>(New<CSelector_All>())), "0124");
  PlayerSelector fastest = New<PSelector_Speed>(false);
  // A link repeats what another selector has chosen. This one is not at work for anybody yet, so
  // there is nothing to repeat. Once owner below holds it, the link yields the fastest player.
  EXPECT_EQ(chosen(New<PSelector_Link>(fastest)), "");
  Trait owner({New<SOA_RemoveGoodStatus>(fastest)});
  EXPECT_EQ(chosen(New<PSelector_Link>(fastest)), "0");
  EXPECT_FALSE(fastest->IsValid(&battle.enemy()));
}

TEST(SkillNodes, RandomSelectorsDrawOnlyWhenThereIsAChoice) {
  SkillBattle battle({});
  auto draws = [](const Selector& selector) {
    // A draw moves the seed of its sequence, so comparing the seed shows whether there was one. A
    // needless draw would shift every later result of the same sequence.
    int32_t before = RandLib::GetSeed(RandLib::Sequence::Misc);
    Trait trait({New<SOA_RemoveGoodStatus>(selector)});
    return RandLib::GetSeed(RandLib::Sequence::Misc) != before;
  };
  // Everybody has full HP, so leaving those out leaves nobody to draw from. With true they are
  // candidates, and a draw is needed.
  EXPECT_FALSE(draws(New<PSelector_RandWithoutFullHP>(false)));
  EXPECT_TRUE(draws(New<PSelector_RandWithoutFullHP>(true)));
  // One player is left standing, and one candidate needs no draw.
  battle.Do("fell1 fell2");
  EXPECT_FALSE(draws(New<PSelector_RandWithoutSameStatusPerRound>(true)));
}

TEST(SkillNodes, AValueThatGrowsIsAppliedAnewAtTheSameShareOfHP) {
  SkillBattle battle({});
  battle.Do("hp0=500");
  Trait trait({Raise({Attr::HP}, New<LongObjConstPerSelfTurn>(true, false, false))}, battle.player(), {25});
  // Each own turn adds 25%, so two turns raise the maximum to 1250 and then 1500. The HP keeps its
  // share of one half: 500, 625, 750.
  battle.Do("turn0 turn0");
  battle.Expect("hp0=750 max0=1500");
}

TEST(SkillNodes, TimedTriggers) {
  SkillBattle battle({});
  {
    // The strike starts the bonus for two turns: it is still there after the first pass and gone
    // after the second. The strike that follows does not bring it back at once.
    Trait trait(
        {New<SO_EnableWhenConditionMet>(New<SC_TakenDmg>(), When::SelfHPChange, 2, Outcomes{HalfAgain()})});
    battle.Do("struck pass");
    battle.Expect("hp0=900 hit0=1500");
    battle.Do("pass struck");
    battle.Expect("hp0=800");
  }
  {
    // Kept in a variable of its own, because the test activates it by hand once the Trait has set
    // it up.
    Outcome once = New<SO_EnableOneTurn>(Outcomes{HalfAgain()});
    Trait trait({once});
    once->Activate({});
    battle.Expect("hp0=800 hit0=1500");
    battle.Do("pass");
    battle.Expect("hp0=800");
  }
  // The earlier Traits have ended with their blocks, so their bonuses cannot mix with this one.
  // The HP lost in the first block stays lost, which is why 800 is still listed.
  Trait trait({New<SO_EnableWhenPlayerDie>(1, Outcomes{HalfAgain()})});
  battle.Do("fell2");
  battle.Expect("hp0=800 hp2=0 hit0=1500");
  battle.Do("pass");
  battle.Expect("hp0=800 hp2=0");
}

TEST(SkillNodes, SettingsHoldWhileTheyAreEnabled) {
  SkillBattle battle({});
  auto setting = [](GPSettingAttrType type) {
    return New<SO_AlterGameSetting>(Percent(), type, ModifyAttrType::MulToOri, 0);
  };
  // A reference to the live value, so that the same name shows the number of shots before and
  // after the block.
  const MaxLong& shots = *PlayerEatBubbleHandler::GetInstance()->numShoot;
  // The outcomes take the arguments one after another: 20 for the length, 50 for the width, 80 for
  // the preview, 2 shots, 3 obstacles and 3 for the last. The MP lock takes none, so a change of
  // order here must be repeated in the numbers.
  Trait trait({setting(GPSettingAttrType::ShootLineLength), setting(GPSettingAttrType::ShootLineWidth),
               New<SO_AlterPreviewLineLength>(Percent()), New<SO_NumShootPerRound>(Arg()),
               New<SO_LockRecoverMP>(), New<SO_AddNormObstacle>(Arg()),
               New<SO_ModifyResurrectTimeForWholeGame>(New<PSelector_Self>(), Minus())},
              battle.player(), {20, 50, 80, 2, 3, 3});
  battle.Expect("line=120 width=150 preview=80 no0=mp");
  EXPECT_EQ(shots.GetVal(), 2);
  EXPECT_EQ(battle.gp().obstacleHandeler->obstacles().size(), 3u);
  trait.skill->Block(&battle);
  battle.Expect("");
  EXPECT_EQ(shots.GetVal(), 1);
  EXPECT_TRUE(battle.gp().obstacleHandeler->obstacles().empty());
  EXPECT_EQ(battle.player().maxResurrectTime(), 6);
}

TEST(SkillNodes, TheOtherOutcomes) {
  SkillBattle battle({.enemyActive = {7}});
  battle.Do("hp1=200 hp2=200");
  Trait regular({New<SO_AddMPEveryTime>(Arg(), Arg()), New<SO_HealEveryTime>(Percent(), nullptr, true)},
                battle.player(), {3, 7, 10});
  Trait pause(
      {New<SO_PauseATB>(), New<SO_EnemyEatBubbleTime>(Const(4)),
       New<SO_AddShieldStatus2>(10059, Const(2), nullptr, BubbleType::Special, BubbleSize::Any, false)},
      battle.enemy());
  // The needed number of bubbles is in force as soon as the Trait is enabled, before any turn.
  EXPECT_EQ(battle.enemy()._numEatBubbleBeforeAtk.GetVal(), 4);
  battle.Expect("hp1=200 hp2=200 iconsE=shieldIconSpecial+iconSpecial2");
  battle.Do("turn0");
  // The second argument, 7, is the MP that everybody gets. The heal is 10% of 1000 and goes to one
  // player, although two are equally low.
  battle.Expect("hp1=300 hp2=200 mp*=7");
  // The enemy's turn never comes while its waiting time stands still.
  EXPECT_EQ(battle.enemy().enemyTurn, 0);
}

// --- Whatever the rows say ---

TEST(SkillRules, UnknownEffectsAreReportedAndTheTurnGoesOn) {
  for (const char* report : {" id: 33", "for player, id: 24", " id 90003"}) ExpectError(report);
  // Unknown ids on both sides, active and passive. They must neither stop the battle from being
  // set up nor change a value.
  SkillBattle battle({.active = {33},
                      .passives = {{24}, {6}},
                      .enemyActive = {90003},
                      .enemyPassives = {{INT32_MAX}, {-1}}});
  battle.Do("use turnE");
  battle.Expect("");
}

// 105 ids: four special ones, then 0 to 100.
std::vector<int32_t> AllEffects() {
  std::vector<int32_t> ids = {90001, 90002, 90049, 91050};
  for (int32_t id = 0; id <= 100; ++id) ids.push_back(id);
  return ids;
}

// Each battle has one active skill on each side and a row of passive ones.
TEST(SkillLongPlay, NoArgumentCrashesOrHoldsUpATurn) {
  AllowError("");
  const std::vector<std::vector<int32_t>> arguments = {{},
                                                       {0, 0, 0},
                                                       {-1, -200, -200},
                                                       {INT32_MAX, INT32_MAX, INT32_MAX},
                                                       {INT32_MIN, INT32_MIN, INT32_MIN},
                                                       {100, 3, 1000000},
                                                       {2, 1000000, -100}};
  SkillBattle battle({});
  std::vector<int32_t> ids = AllEffects();
  // Each round shifts the argument lists by one effect, so seven rounds try every list with each
  // chosen index.
  for (int round = 0; round < PlaySize(1, std::ssize(arguments)); ++round)
    for (size_t i = 0; i < 53; i += size_t(PlaySize(5, 1))) {
      // The index runs over the first half of the ids, and the second passive comes from the other
      // end of the list: 0 pairs with 104, and 52 with itself. With a step of 1 every effect is
      // used as a passive skill.
      const std::vector<int32_t>& args = arguments[(i + size_t(round)) % arguments.size()];
      SCOPED_TRACE("effect " + std::to_string(ids[i]) + " in round " + std::to_string(round));
      std::vector<Effect> passives = {{ids[i], args}, {ids[ids.size() - 1 - i], args}};
      auto data = std::make_shared<GPData>();
      SkillBattle::InputWith({{ids[i], args}, passives, {ids[i], args}, passives})(*data);
      // Set after InputWith, which would otherwise overwrite it. Weak blows keep the players alive
      // for more of the moves.
      data->waveDatas[0].enemyData[0].atk = 10;
      // One SkillBattle serves for all rounds, so the old battle is left before the next data is
      // started.
      battle.Leave();
      try {
        battle.Arena::Start(data);
        battle.Do("use eat:11s hit pass pass pass pass");
      } catch (const std::runtime_error& stuck) {
        // Being stuck is accepted when the battle is gone or ending, the player has fallen or the
        // skill is locked. The check for a missing battle comes first, since the others read from
        // it.
        ASSERT_TRUE(!battle.TestBattle::gp() || battle.gp().IsEnding() || battle.player().isDead ||
                    battle.player().activeSkillLock)
            << stuck.what();
      }
    }
}

// The values that the shot, the turn order, the enemy's aim and the cap of damage calculate with.
struct SkillExtremes : testing::TestWithParam<int32_t> {};

TEST_P(SkillExtremes, OfAnAttributeHoldUpNoTurn) {
  const int32_t amount = GetParam();
  const std::vector<int32_t> groups[] = {{28, 29, 43}, {5, 42}, {4, 40, 73}, {19, 41, 45}, {3, 31, 73}};
  SkillBattle battle({});
  for (const std::vector<int32_t>& group : groups) {
    SCOPED_TRACE("passive " + std::to_string(group[0]));
    std::vector<Effect> passives;
    // The amount goes in twice, so that it also reaches effects that read it from their second
    // argument.
    for (int32_t id : group) passives.push_back({id, {amount, amount}});
    auto data = std::make_shared<GPData>();
    SkillBattle::InputWith({.passives = passives})(*data);
    data->waveDatas[0].enemyData[0].atk = 10;
    battle.Leave();
    battle.Arena::Start(data);
    Give(battle.player(1), 14, {3, 1, amount});
    Give(battle.enemy(), 1, {1, amount});
    // There is no expectation: a turn that does not end makes Do throw, and that fails the test.
    battle.Do("pass pass pass");
  }
}
// The two limits of the type would overflow a careless sum or product, and -100 percent brings a
// value down to nothing.
INSTANTIATE_TEST_SUITE_P(, SkillExtremes, testing::Values(INT32_MAX, INT32_MIN, -100));

// Skills that fell somebody at an odd moment: by a price, a burn or a counter-attack, in another's turn, with
// statuses still on.
void MakeDeadly(GPData& data, int seed) {
  const std::vector<Effect> actives = {{5, {100, 2, 50}}, {25, {100, 2, 50}}, {41, {100, 2, 50}},
                                       {6, {2, 5, 300}},  {6, {1, 1, 900}},   {10, {100, 5}},
                                       {21, {3, 50}},     {30, {1, 3}}},
                            passives = {{63, {1, 900}}, {10, {30}},    {18, {1, 50}}, {20, {10}},
                                        {48, {50}},     {38, {100}},   {89, {2, 50}}, {46, {20}},
                                        {31, {50}},     {65, {2, 30}}, {74, {1, 1}},  {73, {60}},
                                        {3, {50}},      {75, {2, 50}}},
                            enemyActives = {{5, {100, 2, 50}}, {6, {1, 4, 300}}, {10, {100, 5}},
                                            {90001},           {90002},          {9, {100, 2}},
                                            {36, {3}},         {30, {1, 3}}},
                            enemyPassives = {{63, {1, 900}},   {62, {100, 1}}, {49, {1, 2, 50}},
                                             {74, {1, 1, 50}}, {32, {50}},     {18, {1, 50}},
                                             {10, {30}},       {31, {50}},     {46, {10}},
                                             {66, {200}}};
  // The standard fixes the results of this generator but not those of its distributions, so plain
  // arithmetic below makes each seed deal the same skills everywhere.
  std::minstd_rand random(static_cast<uint32_t>(seed));
  // One active skill replaces what was there, and three passive ones are added in slots 1 to 3;
  // the same one may come up twice. Each deal uses four draws, so a change in the order of deals
  // changes every battle after it.
  auto deal = [&](GPCharacterData& who, const std::vector<Effect>& own, const std::vector<Effect>& traits) {
    auto any = [&](const std::vector<Effect>& effects) { return effects[random() / 7 % effects.size()]; };
    Effect active = any(own);
    who.activeSkillInfo = {{active.id, active.args, 100, 0, 0}};
    for (int32_t slot = 1; slot <= 3; ++slot) {
      Effect passive = any(traits);
      who.passiveSkillInfo.emplace_back(passive.id, passive.args, slot);
    }
  };
  Arena::Input(data);
  // Copied before any skill is dealt. A later copy would hand the first enemy's passive skills to
  // the second, which would then get three more.
  data.waveDatas.push_back(GPWaveData(data.waveDatas[0]));
  data.newObstacleID = {-1, -1};
  data.gpTime = 20;
  for (GPPlayerData& player : data.playerDatas) deal(player, actives, passives);
  for (int32_t wave = 0; wave < 2; ++wave) {
    GPEnemyData& enemy = data.waveDatas[size_t(wave)].enemyData[0];
    data.waveDatas[size_t(wave)].wave = enemy.wave = wave;
    enemy.characterID += wave;
    enemy.SetParam(1500, 400, 150, Element::Light);
    // Follows SetParam, because it reads the HP that was set there.
    enemy.remainHp = enemy.hp;
    enemy.ConditionId = 1;
    deal(enemy, enemyActives, enemyPassives);
  }
}

TEST(SkillLongPlay, ABattleEndsWhoeverFallsWhen) {
  for (int seed = 1; seed <= PlaySize(1, 36); ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    TestBattle battle("enemySkillEvery 2 \n coolTime 2 \n seed " + std::to_string(seed), {.draws = false},
                      [seed](GPData& data) { MakeDeadly(data, seed); });
    // Adds 0.08 seconds before each frame. The hook sits on the present drive, so it is set anew
    // for each of the two parts of the play.
    auto inLongFrames = [&]() -> Drive& {
      battle.drive().beforeFrame = [&] { battle.drive().clock.seconds += 0.08; };
      return battle.drive();
    };
    // Between 10 and 29 seconds from now, depending on the seed; seed 1 gives 11.
    double pause = battle.drive().clock.seconds + 10 + seed % 20;
    ASSERT_TRUE(BattlePlayer(inLongFrames()).PlaysUntil([&] {
      return battle.drive().clock.seconds > pause && BattlePlayer::MayMove();
    }));
    // The play may also have stopped because the battle was over. Then there is no move to make
    // and nothing to resume.
    if (BattlePlayer::MayMove()) battle.Resume();
    EXPECT_TRUE(BattlePlayer(inLongFrames()).Plays());
  }
}

}  // namespace
