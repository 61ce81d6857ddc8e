/*
 * Plays scripted battles to a chosen point, takes them up again from their stored progress and
 * compares what follows with what was there before. A text script sets team, speeds and health;
 * PlayTurns then counts turn starts and captures a Moment at the last of them. The tests differ in
 * when the resume comes: at a turn's start, while the retry question is open, after a victory,
 * before any turn, or around a fever. NoteTurns comes just before the part under test, so that
 * battle.turns tells of that part alone.
 */
#include "Battle.h"
#include "app/StoreDataController.h"
#include "battle/entry/GameEnterLogic.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/turns/TurnRace.h"
#include "data/stages/FloorInfo.h"
#include "foundation/numbers/RandLib.h"
#include "support/LongPlay.h"
#include "support/RecordedBattle.h"
#include "support/TopDialog.h"

using namespace GP;

namespace {

// A gap in the team, statuses that change speed and attack, an enemy with a script, a player who falls.
constexpr const char* Varied = R"(
    usePlayerIndexes 0 2 3
    numWave 2
    obstacle 98
    coolTime 2
    playerAtkSpeed 100
    playerHP3 50
    playerAcitiveSkillID0 21
    playerActiveSkillArgs0 3 60
    playerAcitiveSkillID2 22
    playerActiveSkillArgs2 3 50
    enemyHP 1800
    enemyAtkSpeed 300
    enemySkillEvery 2
    enemyAcitiveSkillID 6
    enemyActiveSkillArgs 1 1 150)";

// What has to come back. Bubbles get other places.
struct Moment {
  // Drops two entries that may differ after a resume. The kinds of the bubbles are added below, so
  // a field that comes back with other bubbles is still noticed.
  explicit Moment(const Battle& battle) : state(StateOfTurn()) {
    state.erase("bubbles");
    state.erase("cursors");
    state["gem"] = std::to_string(static_cast<int>(PlayerEatBubbleHandler::GetInstance()->typeToBeGen));
    state["wave"] = std::to_string(battle->waveLogic->currentWave);
    state["clock"] = std::to_string(battle->timeHandler->secondPassed);
    // If the sequence stood elsewhere after a resume, later waits would be drawn differently and
    // the order of turns would drift from the first play.
    state["order's cursor"] = std::to_string(RandLib::GetSeed(RandLib::Sequence::ATB));
    for (const GP::Player* player : battle->playerTeam->players())
      state["team"] += player->spd().ToString() + (player->isDead ? " down, " : ", ") +
                       std::to_string(player->elapsedTurnFromStart) + " turns, ";
    state["enemy's turns"] = std::to_string(battle.enemy().elapsedTurnFromStart);
    // Type and element share one number: type 2 with element 3 is written as 23.
    for (const Bubble* bubble : battle->bubbleHandler->activeBubbles)
      state["kinds"] += std::to_string(static_cast<int>(bubble->bubbleType) * 10 + bubble->element) + " ";
  }
  TurnState state;
};

// C++ lets a protected member's address be taken only through the derived class, yet the pointer's
// type belongs to the base, so it works on a plain GPMainLogic without a cast.
struct Paid : GPMainLogic {
  static void Retry(GPMainLogic* gp) { (gp->*&Paid::_OnRetrySuccess)(); }
};

// Plays until so many more turns have started, those after a skill included, and tells of the last.
std::optional<Moment> PlayTurns(Battle& battle, int count) {
  std::optional<Moment> moment;
  KeyObj listener;
  // The count may run on below zero, so the moment is taken once, at the turn where it reaches 0.
  // An empty result means that fewer turns than asked have started, as when the battle ends first.
  auto onTurn = [&](Character*) {
    if (--count == 0) moment.emplace(battle);
  };
  battle.events().playerStartTurnEvent.Add({&listener, onTurn}, &listener);
  battle.events().enemyStartTurnEvent.Add({&listener, onTurn}, &listener);
  EXPECT_TRUE(BattlePlayer(battle.drive()).PlaysUntil([&] { return moment.has_value(); }));
  return moment;
}

}  // namespace

TEST(ResumeLongPlay, ABattleGoesOnFromTheStartOfItsLastTurn) {
  Battle battle(Varied);
  int resumes = 0;
  // With a step of 2, two more turns start and the second is captured; after the resume the first
  // turn to start must be that second one again. The loop ends when a step finds too few turns
  // left.
  for (int step = PlaySize(5, 2); std::optional<Moment> before = PlayTurns(battle, step); ++resumes) {
    battle.Resume();
    std::optional<Moment> after = PlayTurns(battle, 1);
    ASSERT_TRUE(after);
    EXPECT_EQ(after->state, before->state) << "resume " << resumes;
    EXPECT_EQ(battle.progress().statistic.restoreCount(), resumes + 1);
  }
  EXPECT_GE(resumes, 2);
  EXPECT_TRUE(battle.WaitsForEnd());
}

TEST(ResumeTest, TurnsThatARetryHasBoughtComeBackBeyondTheFloorsLimit) {
  Battle battle("turns 10\n enemyAtkSpeed 4000", {.draws = false}, [](GPData&) {
    auto floor = std::make_shared<FloorInfo>();
    floor->maxTurnNum = 10;
    GameEnterLogic::GetInstance()->GetCurrentGameEnterData()->currentFloorInfo = floor;
  });
  // The 10 turns become 40. At the start of the third turn two are spent, so 38 are left; cutting
  // the restored count to the floor's 10 would lose the bought ones.
  battle->timeHandler->AddTime(30);
  PlayTurns(battle, 3);
  battle.Resume();
  EXPECT_EQ(battle.turnsLeft(), 38);
  EXPECT_EQ(battle->timeHandler->passedTime, 2);
}

TEST(ResumeTest, ARetryStillEndsTheTurnInWhichTheTeamHasFallen) {
  for (bool isTakenUp : {false, true}) {
    SCOPED_TRACE(isTakenUp);
    Battle battle("usePlayerIndexes 0\n playerHP 10\n enemyAtkSpeed 900\n turns 20");
    auto isAsked = [&] { return battle->isEndingGameOrRetry; };
    ASSERT_TRUE(battle.drive().WaitFor(isAsked, 20));
    battle.drive().Run(2);
    ASSERT_EQ(battle.turnsLeft(), 20);
    if (isTakenUp) battle.Resume();
    ASSERT_TRUE(battle.drive().WaitFor(isAsked, 20));
    Paid::Retry(battle.gp());
    // The retry adds 30 turns and the interrupted turn is then counted, which gives 49 whether or
    // not the battle was resumed in between.
    EXPECT_EQ(battle.turnsLeft(), 20 + 30 - 1);
  }
}

TEST(ResumeTest, WhenBothSidesHaveFallenTheWaveEndsAfterTheQuestion) {
  for (auto [isTakenUp, isRetry] : {std::pair(false, true), {true, true}, {true, false}}) {
    SCOPED_TRACE(testing::Message() << isTakenUp << isRetry);
    Battle battle("usePlayerIndexes 0\n playerHP 10\n enemyAtkSpeed 900\n turns 20");
    battle.events().enemyEndTurnEvent.Add([](Enemy* enemy) { enemy->ModifyCurrentHP(0); }, &battle);
    auto isAsked = [&] { return battle->isEndingGameOrRetry; };
    ASSERT_TRUE(battle.drive().WaitFor(isAsked, 20));
    battle.drive().Run(2);
    if (isTakenUp) battle.Resume();
    ASSERT_TRUE(battle.drive().WaitFor(isAsked, 20));
    // From here on no turn may start before wave 1 is reached. The retry leaves 49 turns, the
    // other answer the 20 there were.
    battle.NoteTurns();
    isRetry ? Paid::Retry(battle.gp()) : battle->ReBattle();
    EXPECT_TRUE(battle.drive().WaitFor([&] { return battle->waveLogic->currentWave == 1; }, 20));
    EXPECT_EQ(battle.turns, "");
    EXPECT_EQ(battle.turnsLeft(), isRetry ? 20 + 30 - 1 : 20);
  }
}

TEST(ResumeTest, AWaveThatEndsInTheLastTurnIsNotSavedWithoutItsEnemy) {
  Battle battle("turns 1\n enemyHP 1\n playerAtkSpeed 100");
  ASSERT_TRUE(battle.fighter().PlaysUntil([&] { return battle->isEndingGameOrRetry; }));
  EXPECT_EQ(battle->waveLogic->currentWave, 1);
  // The wave had already moved on to 1 when the question came, but the resume goes back to the
  // turn's start: wave 0, an enemy with 1 point of health and the one turn unspent.
  battle.Resume();
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  EXPECT_EQ(battle->waveLogic->currentWave, 0);
  EXPECT_EQ(battle.enemy().currentHP(), 1);
  EXPECT_EQ(battle.turnsLeft(), 1);
}

TEST(ResumeTest, AVictoryThatWasReportedIsWonAgainWithoutATurn) {
  Battle battle("numWave 1\n enemyHP 1\n playerAtkSpeed 100");
  ASSERT_TRUE(battle.fighter().Plays());
  battle.Resume();
  battle.NoteTurns();
  ASSERT_TRUE(battle.WaitsForEnd());
  EXPECT_EQ(battle.endState, GPEndState::Victory);
  EXPECT_EQ(battle.turns, "");
}

TEST(ResumeTest, ABattleThatHadNoTurnYetBeginsAnew) {
  Battle battle;
  battle.Resume();
  // Without a turn there is no state to return to, so the battle does not count as restored,
  // though the attempt itself is counted.
  EXPECT_FALSE(battle->isRestored);
  EXPECT_EQ(battle.progress().statistic.restoreCount(), 1);
  EXPECT_TRUE(battle.fighter().WaitsForMove());
}

TEST(ResumeTest, ABattleOfARaisingRunStoresNothing) {
  Battle battle("", {.draws = false}, [](GPData&) {
    GameEnterLogic::GetInstance()->GetCurrentGameEnterData()->battleType = Game::BattleType::Growth;
  });
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  EXPECT_FALSE(StoreDataController::GetInstance()->IsGameplayProgressExist());
}

TEST(ResumeTest, AWaveThatAFeverHasWonGoesOnWithoutATurn) {
  Battle battle("enemyHP 1\n playerAtkSpeed 100");
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  auto* style = PlayerEatBubbleHandler_JP::Current();
  style->SetFeverGage(100);
  ASSERT_TRUE(style->EnterFever(0));
  ASSERT_TRUE(battle.drive().WaitFor([&] { return battle->waveLogic->currentWave == 1; }, 30));
  // This leads back to wave 0, and wave 1 must then come without a turn of anybody.
  battle.Resume();
  EXPECT_EQ(battle->waveLogic->currentWave, 0);
  battle.NoteTurns();
  EXPECT_TRUE(battle.drive().WaitFor([&] { return battle->waveLogic->currentWave == 1; }, 30));
  EXPECT_EQ(battle.turns, "");
  EXPECT_TRUE(battle.fighter().WaitsForMove());
}

TEST(ResumeTest, ATurnThatAFeverHasEndedIsOverAlsoWhenItIsTakenUp) {
  // Who begins it, all cool-downs, and what the server hears of the turns before.
  using Turn = std::tuple<std::string, std::array<int32_t, 4>, std::string>;
  // Plays up to the end of a fever, holding the turn open, then either resumes or lets the turn
  // end. The enemy's huge health keeps the fever from winning the wave.
  auto nextTurn = [](bool resumes) -> Turn {
    Battle battle("enemyHP 9000000\n playerAtkSpeed 100\n coolTime 9");
    EXPECT_TRUE(battle.fighter().WaitsForMove());
    auto* style = PlayerEatBubbleHandler_JP::Current();
    style->SetFeverGage(100);
    EXPECT_TRUE(style->EnterFever(0));
    battle.events().endTurnLock.Lock(&battle);  // as a counter-attack would
    EXPECT_TRUE(battle.drive().WaitFor([&] { return !style->isFeverPlaying(); }, 30));
    if (resumes)
      battle.Resume();
    else
      battle.events().endTurnLock.UnLock(&battle);
    battle.NoteTurns();
    EXPECT_TRUE(battle.fighter().WaitsForMove());
    EXPECT_GT(battle->bubbleHandler->ActiveBubbleCount(), 0);
    const std::string report = GameBattleLogic::GetInstance()->GetStatisticsJson();
    // The report is compared from its waves on. If that key were absent, substr would throw rather
    // than let two empty texts match.
    return {battle.turns, Battle::progress().skillCoolTime, report.substr(report.find("\"waves\""))};
  };
  EXPECT_EQ(nextTurn(true), nextTurn(false));
}

TEST(ResumeTest, AfterTheLastTurnTheNextInOrderFollows) {
  Battle battle("turns 1\n playerAtkSpeed 100");
  auto order = [&] {
    std::vector<int32_t> coming;
    for (const Character* who : battle->aTBHandler->race().Upcoming()) coming.push_back(who->atbIndex());
    return coming;
  };
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  const std::vector<int32_t> first = order();
  ASSERT_TRUE(battle.fighter().PlaysUntil([&] { return battle.turnsLeft() == 0; }));
  const std::vector<int32_t> next = order();
  // Were both orders alike, the last comparison could not tell whether the race had moved on.
  ASSERT_NE(next, first);
  battle.Resume();
  EXPECT_EQ(order(), next);
}
