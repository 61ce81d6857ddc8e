/*
 * Puts single rules of players and enemies to the test inside a running battle: how eaten bubbles
 * turn into hits, healing and MP, how damage is modified and capped, which moments skills hear of,
 * how an enemy picks targets, and how skills and queued actions fit into a turn. Most tests wait
 * for a move, arrange the field or the characters directly, act, and compare HP, events or
 * counters. Lay arranges the bubbles that HitsOfShot then shoots at, and the latter returns once
 * the turn is over.
 */
#include "Battle.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler.h"
#include "battle/flow/characters/EnemyAI.h"
#include "battle/hud/team/PlayerIcon.h"
#include "battle/skills/core/GPAction.h"
#include "battle/skills/statuses/Statuses.h"
#include "foundation/numbers/RandLib.h"
#include "support/TopDialog.h"

using namespace GP;
using enum BubbleType;
using testing::ElementsAre;

namespace {

constexpr const char* Duel = "usePlayerIndexes 0\n playerAtkSpeed 900\n playerAtk 1000\n enemyHP 900000\n";

struct Kind {
  BubbleType type;
  int element = 1, count = 1;
};

// Lays these bubbles into the way of a shot straight up, and one beside it unless all shall be eaten.
void Lay(Battle& battle, const std::vector<Kind>& kinds, bool eatsAll) {
  BubbleHandler& field = *battle->bubbleHandler;
  field.ClearAllActiveBubbles();
  for (Kind kind : kinds) field.ShowMultipleBubble(kind.count, kind.type, {}, kind.element);
  if (!eatsAll) field.ShowMultipleBubble(1, Norm);
  field.StopMoving();
  float y = 0;
  for (Bubble* bubble : field.activeBubbles) bubble->SetPos({-200, y += 0.3f}, 0, 0);
  // The last one, added only for this, moves out of the column; since it stays uneaten, the bonus
  // for clearing the field isn't given.
  if (!eatsAll) field.activeBubbles.back()->SetPos({-201.4f, 1}, 0, 0);
}

std::vector<Long> HitsOfShot(Battle& battle) {
  std::vector<Long> hits;
  // The key lives as long as this call, like the vector the listener writes to, so later shots
  // don't reach it.
  KeyObj listener;
  battle.events().enemyTakeDmgEvent.Add(
      {&listener, [&](EO_EnemyTakeDmg& hit) { hits.push_back(hit.finalDmg); }}, &listener);
  int turnsLeft = battle.turnsLeft();
  battle.fighter().Shoots({0, 1});
  EXPECT_TRUE(battle.drive().WaitFor([&] { return battle.turnsLeft() < turnsLeft; }, 20));
  return hits;
}

}  // namespace

TEST(CharactersTest, EatenBubblesBecomeAnAttack) {
  struct Case {
    std::vector<Kind> kinds;
    bool eatsAll;
    std::vector<Long> hits;
  };
  // At an attack of 1000, hit n is 3000 / (n + 2): 1000, 750, 600 and so on. Bubbles of element 1
  // give two hits and others one, so 2 * 2 + 3 makes 7. DmgX2 doubles once even when two are
  // eaten, ReduceDmg halves, eating everything adds half again (1000 * 2 * 1.5 = 3000), and a
  // DmgX2 alone makes no hit.
  const Case cases[] = {
      {{{Norm, 1, 2}, {Norm, 3, 3}}, false, {1000, 750, 600, 500, Long("428.5714"), 375, Long("333.3333")}},
      {{{Norm}, {DmgX2, 1, 2}}, false, {2000, 1500}},
      {{{Norm}, {DmgX2}}, true, {3000, 2250}},
      {{{Norm, 4}, {ReduceDmg}}, false, {500}},
      {{{DmgX2}}, false, {}}};
  Battle battle(Duel);
  for (const Case& c : cases) {
    ASSERT_TRUE(battle.fighter().WaitsForMove());
    Lay(battle, c.kinds, c.eatsAll);
    Long hp = battle.enemy().currentHP();
    EXPECT_EQ(HitsOfShot(battle), c.hits);
    // Each hit loses its fraction before it is taken from the HP, so 428.5714 costs 428.
    for (Long hit : c.hits) hp -= static_cast<int>(hit);
    EXPECT_EQ(battle.enemy().currentHP(), hp);
  }
}

TEST(CharactersTest, EatenBubblesHealAndGiveMPUnlessALockForbidsIt) {
  Battle battle(std::string(Duel) + "enemyAtk 0");
  GP::Player& player = battle.player();
  for (bool isLocked : {false, true}) {
    ASSERT_TRUE(battle.fighter().WaitsForMove());
    // This sets the HP rather than adding to it, so both rounds begin at 100.
    player.ModifyCurrentHP(100);
    if (isLocked)
      for (ManagedLock* lock : {&player.atkLock, &player.healLock, &player.recoverMPLock})
        lock->Lock(&battle);
    Lay(battle, {{Norm, 1, 3}, {Norm, 2}, {Heal, 1, 2}}, false);
    EXPECT_EQ(HitsOfShot(battle).size(), isLocked ? 0 : 7);
    EXPECT_EQ(player.currentHP(), isLocked ? 100 : 700);
    EXPECT_EQ(player.currentMP(), 12);
  }
}

TEST(CharactersTest, ListenersChangeADamageInTheirOrder) {
  using enum ModifyAttrType;
  struct Case {
    TakeDmgType type;
    int element;
    std::vector<std::pair<ModifyAttrType, Long>> modifiers;
    Long dmg;
  };
  // In the first case both shares of the original 100 end up doubled: (100 + 50 + 50) * 2 + 7 =
  // 407. For Retribute only the doubling shows, giving 200. A result below zero becomes 0, and
  // after SetAbs a later factor changes nothing. Without modifiers, element 3 adds 30 percent here
  // and element 2 takes off 30.
  const Case cases[] = {
      {TakeDmgType::Norm, -1, {{MulToOri, 0.5}, {MulToCurr, 2}, {MulToOri, 0.5}, {Add, 7}}, 407},
      {TakeDmgType::Retribute, -1, {{MulToOri, 0.5}, {MulToCurr, 2}, {Substract, 9}}, 200},
      {TakeDmgType::Norm, -1, {{Add, -500}}, 0},
      {TakeDmgType::Norm, -1, {{SetAbs, 3}, {MulToCurr, 2}}, 3},
      {TakeDmgType::Norm, 3, {}, 130},
      {TakeDmgType::Norm, 2, {}, 70}};
  Battle battle;
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  for (const Case& c : cases) {
    // A fresh key for each case, so that the modifiers of one don't carry over to the next.
    KeyObj skill;
    auto modify = [&c](EO_CalcCharTakeDmg& calc) {
      for (auto [type, value] : c.modifiers) calc.ModifyValue(type, value);
    };
    battle.events().playerCalcTakeDmgEvent.Add({&skill, modify}, &skill);
    EO_PlayerTakeDmg& hit = battle.player().CalcDmg(&battle.enemy(), 100, c.type, c.element,
                                                    DmgEffectType::Normal, DmgTextType::Normal);
    EXPECT_EQ(hit.finalDmg, c.dmg);
    EXPECT_EQ(hit.enemy.Get(), &battle.enemy());
    hit.Free();
  }

  battle.player(1).CalcDamageSpot(nullptr, 5000, TakeDmgType::Status, -1, {}, {});
  EXPECT_EQ(battle.player(1).currentHP(), 1);
  battle.events().enemyCalcTakeDmgEvent.Add([](EO_CalcEnemyTakeDmg& calc) { calc.SetForceHP1(); }, &battle);
  battle.Hurt(battle.enemy(), 10);
  EXPECT_EQ(battle.enemy().currentHP(), 1);
}

TEST(CharactersTest, TheLowestCapLimitsTheDamageOfATurn) {
  Battle battle("playerHP 333 \n enemyHP 90000 \n enemyAtk 0");
  GP::Player& player = battle.player();
  KeyObj wide, narrow;
  player.maxDmgHandler.Add(Long(5) / 10, &wide);
  // A tenth of 333 HP rounds up to a cap of 34, so three hits of 20 take 20, 14 and 0. Removing
  // the narrow cap doesn't loosen the running turn; in the next one half of 333, rounded up to
  // 167, applies.
  player.maxDmgHandler.Add(Long(1) / 10, &narrow);
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  std::vector<int> left;
  for (int dmg : {20, 20, 20}) {
    battle.Hurt(player, dmg);
    left.push_back(player.currentHP());
    player.maxDmgHandler.Remove(&narrow);  // the wider one counts from the next turn on
  }
  EXPECT_THAT(left, ElementsAre(313, 299, 299));
  battle.Hurt(battle.player(1), 100);
  EXPECT_EQ(battle.player(1).currentHP(), 233);

  Lay(battle, {}, false);
  HitsOfShot(battle);
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  battle.Hurt(player, 1000);
  EXPECT_EQ(player.currentHP(), 299 - 167);
}

TEST(CharactersTest, SkillsHearOnlyOfTheirMoments) {
  using enum UpdateFrequency;
  Battle battle(
      "usePlayerIndexes 0 1\n playerAtkSpeed0 300\n playerAtkSpeed1 0\n enemyAtkSpeed 150\n enemyHP 90000\n"
      "playerAcitiveSkillID 6\n playerActiveSkillArgs 1 1 100");
  // The turn of player 0, with its skill and a shot of two hits. Then the enemy's, who hits the only one
  // left.
  const std::pair<UpdateFrequency, std::array<int, 3>> heardByEach[] = {
      {Never, {0, 0, 0}},
      {TimePerSecondChange, {2, 2, 2}},
      {SelfStartTurnBeforeSpawnBubbleEvent, {2, 0, 1}},
      {SelfStartTurn, {2, 0, 1}},
      {SelfStartNormTurn, {1, 0, 1}},
      {SelfEndTurn, {2, 0, 1}},
      {SelfEndNormTurn, {1, 0, 1}},
      {SelfHPChange, {1, 1, 3}},
      {SelfMPChange, {1, 1, 0}},
      {SelfTakeDmg, {1, 1, 3}},
      {SelfTakeNormDmg, {1, 0, 2}},
      {SelfNormAtked, {2, 0, 1}},
      {PlayerDie, {1, 1, 1}},
      {PlayerStartTurn, {2, 2, 2}},
      {PlayerStartNormTurn, {1, 1, 1}},
      {PlayerEndEatGem, {1, 1, 1}},
      {PlayerSelfEndEatGem, {1, 0, 0}},
      {PlayerEndTurn, {2, 2, 2}},
      {EnemyStartTurn, {1, 1, 1}},
      {EnemyStartNormTurn, {1, 1, 1}},
      {EnemyEndTurn, {1, 1, 1}},
      {StartTurn, {3, 3, 3}},
      {StartNormTurn, {2, 2, 2}},
      {EndTurn, {3, 3, 3}},
      {EndNormTurn, {2, 2, 2}},
      {SelfActiveSkillUsed, {1, 0, 0}}};
  ASSERT_TRUE(battle.drive().WaitFor([&] { return battle->enemyTeam->Count() > 0; }));
  Character* characters[] = {&battle.player(0), &battle.player(1), &battle.enemy()};
  std::map<UpdateFrequency, std::array<int, 3>> heard;
  // Listeners under this key are removed right after they are added, and a call to one fails the
  // test.
  KeyObj gone;
  for (const auto& [frequency, expected] : heardByEach)
    for (size_t i = 0; i < 3; ++i) {
      // A map doesn't move its elements, so the pointer stays valid while more frequencies are
      // added.
      int* count = &heard[frequency][i];
      battle.events().AddEvent([count] { ++*count; }, characters[i], frequency, &battle);
      battle.events().AddEvent([] { ADD_FAILURE(); }, characters[i], frequency, &gone);
      battle.events().RemoveEvent(frequency, &gone);
    }

  BattlePlayer fighter = battle.fighter();
  ASSERT_TRUE(fighter.WaitsForMove());
  battle.Hurt(battle.player(1), 5000);
  fighter.UsesSkill(0);
  ASSERT_TRUE(fighter.WaitsForMove());
  Lay(battle, {{Norm}}, false);
  fighter.Shoots({0, 1});
  // Pausing at the end of the enemy's turn keeps a third turn from adding to the counts.
  battle.events().enemyEndTurnEvent.Add([&](Enemy*) { battle->isGamePaused.SetTrue(&battle); }, &battle);
  ASSERT_TRUE(battle.drive().WaitFor([&] { return battle.turnsLeft() == 58; }, 20));
  for (const auto& [frequency, expected] : heardByEach)
    EXPECT_EQ(heard[frequency], expected) << int(frequency);
}

TEST(CharactersTest, AnEnemyAttacksTheLivingAndPrefersWhoProvokes) {
  Battle battle("usePlayerIndexes 0 1 3");
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  battle.player(0).dodgeManager.Add(Long(-40), &battle);
  EnemyAI_Random ai(battle.gp(), &battle.enemy());
  // The weights go by player index, and the dodge of -40 leaves player 0 with 1 against 30. Index
  // 2 isn't in this team, so the sum is 61 and 610 draws should give about 10, 300 and 300.
  EXPECT_THAT(ai.targetProb, ElementsAre(1, 30, 30, 30));
  RandLib::Seeds before = RandLib::GetSeeds();
  // With no more players than targets asked for, all are returned and no random number is spent.
  EXPECT_EQ(ai.GetTargets(4), battle->playerTeam->players());
  EXPECT_EQ(RandLib::GetSeeds(), before);

  std::map<int, int> drawn;
  for (int i = 0; i < 610; ++i) ++drawn[ai.GetTargets(1).at(0)->index()];
  EXPECT_NEAR(drawn[0], 10, 9);
  EXPECT_NEAR(drawn[1], 300, 50);

  battle.Hurt(battle.player(1), 5000);
  EXPECT_THAT(ai.GetTargets(3), testing::UnorderedElementsAre(&battle.player(0), &battle.player(3)));
  auto provoke = PlayerStatus::CreateManually("", "", 1, {3, 0}, 0, 5);
  provoke->type = StatusType::Provoke;
  battle.player(0).statuses->AddStatus(provoke, true);
  EXPECT_THAT(ai.GetTargets(2), ElementsAre(&battle.player(0)));
}

TEST(CharactersTest, AnEnemyFollowsItsScriptUnlessItIsSilenced) {
  Battle battle(
      "usePlayerIndexes 0\n playerAtkSpeed 0\n playerHP 90000\n enemyAtkSpeed 4000\n enemySkillEvery 2\n"
      "enemyAcitiveSkillID 6\n enemyActiveSkillArgs 1 1 500");
  std::vector<Long> blows;
  battle.events().playerTakeDmgEvent.Add([&](EO_PlayerTakeDmg& hit) { blows.push_back(hit.finalDmg); },
                                         &battle);
  auto lockUp = [&](Enemy* enemy) {
    // The elapsed count begins at 0, so these are the fourth and fifth turns. The fourth would
    // bring the skill and falls back to a normal blow; the fifth brings no blow, so five turns
    // give four.
    if (enemy->elapsedTurnFromStart == 3) enemy->activeSkillLock.Lock(&battle);
    if (enemy->elapsedTurnFromStart == 4) enemy->atkLock.Lock(&battle);
  };
  battle.events().enemyStartTurnEvent.Add(lockUp, &battle);
  ASSERT_TRUE(battle.drive().WaitFor([&] { return battle.turnsLeft() == 55; }, 30));

  auto normal = testing::AllOf(testing::Ge(90), testing::Le(109));
  EXPECT_THAT(blows, ElementsAre(normal, 500, normal, normal));
  EXPECT_EQ(battle.progress().enemyTurn, 3);
}

TEST(CharactersTest, ATeammatesSkillInterruptsATurnWithoutCountingDown) {
  Battle battle(
      "usePlayerIndexes 0 2\n playerAtkSpeed0 900\n coolTime 2\n enemyHP 90000\n"
      "playerAcitiveSkillID 6\n playerActiveSkillArgs 1 2 150");
  battle.NoteTurns();
  BattlePlayer fighter = battle.fighter();
  ASSERT_TRUE(fighter.WaitsForMove());
  // The list goes by player index. Player 0 has already counted one down by starting a turn;
  // player 2 still waits the full 2.
  EXPECT_THAT(battle.progress().skillCoolTime, ElementsAre(1, 0, 2, 0));
  fighter.UsesSkill(2);
  EXPECT_TRUE(fighter.MayMove()) << "it isn't ready";

  // The skill is ready now, but its question is closed without a yes, and the turn must go on as
  // if nothing had happened.
  battle.player(2).ModifyCurrentCD(-1);
  battle.drive().Tap(fighter.PlaceOf(battle.player(2).playerIcon->pos()));
  battle.drive().Run(0.6);
  TopDialog::Press(battle.drive(), "LABEL_CLOSE");
  ASSERT_TRUE(fighter.WaitsForMove(1));

  fighter.UsesSkill(2);
  EXPECT_TRUE(battle.events().endWaveLock.isLocked());
  ASSERT_TRUE(fighter.WaitsForMove());
  // The skill's arguments 2 and 150 make 300. The turn counters below stand as before, since the
  // skill interrupts player 0's turn without being counted as a turn of its own.
  EXPECT_EQ(battle.enemy().currentHP(), 90000 - 300);
  EXPECT_EQ(battle->playerTeam->currentPlayer.Get(), &battle.player(0));
  EXPECT_THAT(battle.progress().skillCoolTime, ElementsAre(1, 0, 2, 0));
  EXPECT_EQ(battle.turns, "0");
  EXPECT_EQ(battle.turnsLeft(), 60);
  EXPECT_EQ(battle.player(2).elapsedTurnFromStart, 0);
  EXPECT_TRUE(battle.NoLockIsHeld());
}

TEST(CharactersTest, ASkillIsNotUsedOnceTheMoveHasRunOutBehindItsQuestion) {
  Battle battle(Duel);
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  battle.events().playerActiveSkillClickEvent.Add([](GP::Player*) { ADD_FAILURE(); }, &battle);
  battle.player().ButtonClicked();
  battle.drive().Run(0.6);
  // The move ends while the question is still open, so agreeing to it afterwards must not use the
  // skill.
  PlayerEatBubbleHandler::GetInstance()->EndAfterCountDown();
  TopDialog::Press(battle.drive(), "TEAM_BTN_LABEL_DECIDE");
  EXPECT_TRUE(battle.fighter().WaitsForMove());
}

TEST(CharactersTest, QueuedActionsPlayOutOneByOneBeforeATurnCloses) {
  Battle battle;
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  PreEndTurnActionManager queue;
  std::string log;
  KeyObj key, laterKey;
  auto make = [&](char letter, engine::Identity of) {
    return std::make_shared<GPAction>([&log, letter] { log += letter; }, &battle.player(), of);
  };
  auto close = [&log] { log += '.'; };
  queue.Process(close);
  EXPECT_EQ(log, ".");

  auto first = make('a', &key), second = make('b', &key), later = make('c', &laterKey);
  queue.AddPreEndTurnAction(first);
  queue.AddPreEndTurnAction(second);
  queue.Process(close);
  // An action holds up the next until its isEnded is set, so b hasn't started even now.
  battle.drive().Run(2);
  EXPECT_EQ(log, ".a");
  // The run has already taken a and b, so removing their key no longer stops b, and c, added
  // meanwhile, waits for the next Process. Hence b, the closing dot, then c and its own dot.
  queue.RemovePreEndTurnAction(&key);
  queue.AddPreEndTurnAction(later);
  first->isEnded = second->isEnded = later->isEnded = true;
  battle.drive().Run(0.4);
  EXPECT_EQ(log, ".ab");
  battle.drive().Run(0.2);
  queue.Process(close);
  battle.drive().Run(1.1);
  EXPECT_EQ(log, ".ab.c.");
}
