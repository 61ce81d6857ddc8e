/*
 * Drives battles to their end and checks what comes then: the questions after a defeat, retry and
 * continue, quitting, turns running out, and long plays over many seeds and layouts. A test
 * describes its battle in a config text, brings it to a moment by waiting, steps in through the
 * dialogs or by calling the logic directly, and reads endState once WaitsForEnd has returned.
 * Before that, isEndingGameOrRetry tells that the battle is closing or asking.
 */
#include "Battle.h"
#include "app/StoreDataController.h"
#include "battle/field/moves/PlayerEatBubbleHandler.h"
#include "battle/flow/DirectToGP.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/data/GPData.h"
#include "battle/presentation/input/InputHandler.h"
#include "data/stages/FloorData.h"
#include "foundation/objects/GPObjs.h"
#include "support/BuiltAnew.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/Pictures.h"
#include "support/RestlessPlayer.h"
#include "support/TopDialog.h"

using namespace GP;
using testing::HasSubstr;

namespace {

// The only player has 10 HP and falls before getting a move, so a test just waits for the dialog.
// The closing line break lets more settings be appended.
constexpr const char* Hopeless = "usePlayerIndexes 0\n playerHP 10\n enemyAtkSpeed 900\n enemyHP 90000\n";
constexpr const char* Striker =
    "usePlayerIndexes 0\n playerAtkSpeed 900\n playerAcitiveSkillID 6\n playerActiveSkillArgs 1 1 100";

std::string WaitsForDialog(Battle& battle) {
  // A wait that fails isn't reported here: the text is then empty and the caller's HasSubstr
  // fails.
  battle.drive().WaitFor([] { return !TopDialog::Text().empty(); }, 20);
  battle.drive().Run(0.7);
  return TopDialog::Text();
}

std::string Answers(Battle& battle, const std::string& button) {
  TopDialog::Press(battle.drive(), button);
  // Without this pause the dialog just answered could still be on top, and its old text would be
  // returned.
  battle.drive().Run(0.5);
  return WaitsForDialog(battle);
}

// What a paid retry does, without the server.
struct Paid : GPMainLogic {
  // A protected member can be named here only through the derived class, hence &Paid. The
  // pointer's type still belongs to GPMainLogic, so it works on the running battle and no Paid is
  // created.
  static void Retry(GPMainLogic* gp) { (gp->*&Paid::_OnRetrySuccess)(); }
};

}  // namespace

TEST(BattleEndTest, ALostBattleAsksUntilThePlayerGivesUp) {
  Battle battle(Hopeless, {});
  EXPECT_THAT(WaitsForDialog(battle), HasSubstr("夢石を1個使って、復活"));
  EXPECT_PICTURE("battle/retry", battle.drive().Picture());
  battle->QuitGame();  // too late
  battle.drive().PressKey(engine::Key::Back);
  battle.drive().Run(0.5);
  EXPECT_THAT(WaitsForDialog(battle), HasSubstr("ほんとうに"));
  // The first Cancel takes back giving up and returns to the retry question; the second declines
  // the retry and asks for confirmation again. It takes OK there to end the battle.
  EXPECT_THAT(Answers(battle, "LABEL_CANCEL"), HasSubstr("復活しますか"));
  EXPECT_THAT(Answers(battle, "LABEL_CANCEL"), HasSubstr("ほんとうに"));
  TopDialog::Press(battle.drive(), "LABEL_OK");
  EXPECT_FALSE(battle.WaitsForEnd(2.9));
  ASSERT_TRUE(battle.WaitsForEnd(0.5));
  EXPECT_EQ(battle.endState, GPEndState::GameOver);
}

TEST(BattleEndTest, WithoutDiamondsTheRetryLeadsToTheContinueAndThatToItself) {
  Battle battle(Hopeless, {});
  WaitsForDialog(battle);
  EXPECT_THAT(Answers(battle, "LABEL_OK"), HasSubstr("復活できません"));
  EXPECT_THAT(Answers(battle, "LABEL_OK"), HasSubstr("夢石を5個使って、コンティニュー"));
  EXPECT_PICTURE("battle/continue", battle.drive().Picture());
  EXPECT_THAT(Answers(battle, "LABEL_YES"), testing::Not(HasSubstr("コンティニュー")));
  EXPECT_THAT(Answers(battle, "LABEL_OK"), HasSubstr("コンティニュー"));
  battle.drive().PressKey(engine::Key::Back);
  ASSERT_TRUE(battle.WaitsForEnd());
  EXPECT_EQ(battle.endState, GPEndState::GameOver);
}

TEST(BattleEndTest, TheQuestionIsInOrderWhenASkillHasFelledTheTeam) {
  // With a skill every turn, the blow that fells the 10 HP player is a skill, so its cut-in is
  // still there when the question opens.
  Battle battle(
      std::string(Hopeless) + "enemySkillEvery 1\n enemyAcitiveSkillID 6\n enemyActiveSkillArgs 1 1 150", {});
  ASSERT_TRUE(battle.drive().WaitFor([] { return !TopDialog::Text().empty(); }, 20));
  battle.drive().Run(0.5);
  battle.drive().Picture();  // the camera of the cut-in draws first, and sees the dialog too
  battle.drive().Run(3);     // it has gone
  EXPECT_TRUE(LooksBuiltAnew(battle.drive()));
}

TEST(BattleEndTest, ARetreatEndsATurnThatHasAnotherShot) {
  for (bool isInFlight : {false, true}) {
    SCOPED_TRACE(isInFlight);
    Battle battle("playerAtkSpeed 900\n enemyHP 90000");
    ASSERT_TRUE(battle.fighter().WaitsForMove());
    // Two shots left means the first one doesn't end the turn. The test then quits either while
    // that shot flies or after it, when the second is awaited.
    PlayerEatBubbleHandler::GetInstance()->numShootLeft = 2;
    battle.fighter().Shoots({0, 1});
    if (!isInFlight) ASSERT_TRUE(battle.fighter().WaitsForMove());
    ASSERT_TRUE(battle.events().endWaveLock.isLocked());
    battle->QuitGame();
    ASSERT_TRUE(battle.WaitsForEnd());
    EXPECT_EQ(battle.endState, GPEndState::QuitGame);
  }
}

TEST(BattleEndTest, AContinueAndThenARetryEachLetOneTurnStart) {
  Battle battle(std::string(Hopeless) + "turns 20\n coolTime 5");
  WaitsForDialog(battle);
  Answers(battle, "LABEL_OK");
  Answers(battle, "LABEL_OK");
  battle.NoteTurns();
  battle->ReBattle();
  // A continue restores the full 20 turns and 10 HP and makes the skill ready, although its
  // cooldown is 5.
  EXPECT_EQ(battle.turnsLeft(), 20);
  EXPECT_EQ(battle.player().currentHP(), 10);
  EXPECT_TRUE(battle.player().CanUseActiveSkill());
  battle.drive().Frame(2);
  EXPECT_EQ(battle.turns, "0");

  battle.drive().WaitFor([] { return BattlePlayer::MayMove(); });
  battle.Hurt(battle.player(), 10);
  battle.player().StartEndCharacterTurn();
  ASSERT_TRUE(battle.drive().WaitFor([&] { return battle->isEndingGameOrRetry; }));
  Paid::Retry(battle.gp());
  // A retry adds 30 turns to what is left: 20, less the one just ended, gives 49. Unlike the
  // continue it doesn't make the skill ready.
  EXPECT_EQ(battle.turnsLeft(), 20 + 30 - 1);
  EXPECT_FALSE(battle.player().isDead);
  EXPECT_EQ(battle.player().currentCDRemain(), 5);
}

TEST(BattleEndTest, AFallInTheCourseOfASkillCostsOneRetry) {
  Battle battle(Striker);
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  // The skill closes a turn of its own, and the player falls right there. The listener stays, so
  // the test stops at the next move, before another turn end.
  battle.events().playerEndTurnEvent.Add([](GP::Player* who) { Battle::Hurt(*who, 5000); }, &battle);
  battle.fighter().UsesSkill(0);
  ASSERT_TRUE(battle.drive().WaitFor([&] { return battle->isEndingGameOrRetry; }, 20));
  Paid::Retry(battle.gp());
  EXPECT_FALSE(battle.player().isDead);
  EXPECT_TRUE(battle.fighter().WaitsForMove());
}

TEST(BattleEndTest, WhenBothSidesFallAContinueEndsTheWave) {
  Battle battle(Striker);
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  // Both sides fall in one turn. After the continue the enemy's fall still counts, so wave 0 is
  // done and wave 1 begins with the full 60 turns.
  battle.Hurt(battle.enemy(), 5000);
  battle.Hurt(battle.player(), 5000);
  battle.player().StartEndCharacterTurn();
  ASSERT_TRUE(battle.drive().WaitFor([&] { return battle->isEndingGameOrRetry; }));
  battle->ReBattle();
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  EXPECT_EQ(battle->waveLogic->currentWave, 1);
  EXPECT_EQ(battle.turnsLeft(), 60);
}

TEST(BattleEndTest, TheTurnsRunOut) {
  // The enemy is so fast that it takes both turns before the player has moved. The retry then
  // raises the count from 0 to 30, and the next frame starts exactly one turn.
  Battle battle("turns 2\n enemyAtkSpeed 4000");
  battle.NoteTurns();
  EXPECT_THAT(WaitsForDialog(battle), HasSubstr("復活しますか"));
  EXPECT_EQ(battle.turns, "EE");
  EXPECT_EQ(battle.progress().turn, 0);
  Paid::Retry(battle.gp());
  EXPECT_EQ(battle.turnsLeft(), 30);
  battle.drive().Frame();
  EXPECT_EQ(battle.turns, "EEE");
}

TEST(BattleEndTest, AQuitWaitsForWhoeverActs) {
  Battle battle("enemyAtkSpeed 4000");
  battle.NoteTurns();
  ASSERT_TRUE(battle.drive().WaitFor([&] { return battle.turns == "E"; }));
  battle->QuitGame();
  // The quit is only noted while the enemy acts; the ending begins once that turn is over, and no
  // further turn starts.
  EXPECT_FALSE(battle->isEndingGameOrRetry);
  StoreDataController::GetInstance()->ResetBattle();  // as its report will
  ASSERT_TRUE(battle.drive().WaitFor([&] { return battle->isEndingGameOrRetry; }));
  // The finishing turn must not store progress again after the reset, or the abandoned battle
  // would seem resumable.
  EXPECT_FALSE(StoreDataController::GetInstance()->IsGameplayProgressExist());
  ASSERT_TRUE(battle.WaitsForEnd());
  EXPECT_EQ(battle.endState, GPEndState::QuitGame);
  EXPECT_EQ(battle.turns, "E");
}

TEST(BattleEndTest, AWinConditionIsShownFirstAndLeavingCancelsTheStart) {
  // The callback puts a challenge into the data, and the start then waits while the condition is
  // shown. That is why there is still no battle after 1.5.
  Battle battle("enemyAtkSpeed 4000", {.draws = false},
                [](GPData& data) { data.floorChallenges = {FloorChallenge::FromJson("2|3", '|')}; });
  auto entry = GPEnterLogic::GetInstance();
  battle.drive().Run(1.5);
  EXPECT_FALSE(battle.gp());
  entry->AbortGame();
  battle.drive().Run(3);
  EXPECT_FALSE(battle.gp());

  entry->StartGame(nullptr, nullptr, {});  // and while it loads
  entry->AbortGame();
  battle.drive().Run(3);
  EXPECT_FALSE(entry->isEnteredGP || GPObjs::myT());

  battle.Start("enemyAtkSpeed 4000");
  ASSERT_TRUE(battle.drive().WaitFor([&] { return battle.gp(); }, 10));
  bool isClosed = false;
  auto banner = entry->PlayWinConditionCutin([&] { isClosed = true; });
  battle.drive().Run(2.5);
  EXPECT_TRUE(banner->ActiveInScene());
  battle.drive().Press({360, 640});
  battle.drive().Frame(2);
  battle.drive().Release({360, 640});
  EXPECT_TRUE(battle.drive().WaitFor([&] { return isClosed; }, 2));
  EXPECT_FALSE(banner->ActiveInScene());
  ASSERT_TRUE(battle.WaitsForEnd(30));
  EXPECT_EQ(battle.endState, GPEndState::Victory);  // it has held out for three turns
}

TEST(BattleEndTest, DebugBattlesFollowEachOtherAndStoreNothing) {
  TemporaryFolder folder;
  Drive drive("Battle", {.draws = false});
  ASSERT_TRUE(BattlePlayer(drive).Plays());
  engine::Ref<GPMainLogic> first = GPEnterLogic::RunningBattle();
  EXPECT_EQ(first->waveLogic->currentWave, 3);
  EXPECT_FALSE(StoreDataController::GetInstance()->IsGameplayProgressExist());
  EXPECT_FALSE(StoreDataController::GetInstance()->IsGameEnterDataExist());
  // The reference turns empty when its battle is destroyed, so this waits until the first has gone
  // and the next one takes a move.
  EXPECT_TRUE(drive.WaitFor([&] { return !first && BattlePlayer::MayMove(); }, 20));
}

// Two players with an attack and a status, two short waves with blocks, and an enemy with a skill.
static std::string Skirmish(int seed, int style) {
  return "seed " + std::to_string(seed) + "\n style " + std::to_string(style) + R"(
      usePlayerIndexes 1 3
      numWave 2
      coolTime 2
      playerHP 400
      playerAtkSpeed 100
      playerElement3 2
      playerAcitiveSkillID1 6
      playerActiveSkillArgs1 1 3 100
      playerAcitiveSkillID3 22
      playerActiveSkillArgs3 3 50
      enemyAtkSpeed 200
      enemySkillEvery 2
      enemyAcitiveSkillID 6
      enemyActiveSkillArgs 1 1 150)";
}

TEST(BattleLongPlay, NoSeedAndNoStyleHangsOrEndsWithALockHeld) {
  for (int style :
       {GameConfig::NormalJP, GameConfig::Normal, GameConfig::CircleGP_JP, GameConfig::CircleGP_KX})
    for (int seed = 1; seed <= PlaySize(1, 25); ++seed) {
      SCOPED_TRACE("style " + std::to_string(style) + ", seed " + std::to_string(seed));
      Battle battle(Skirmish(seed, style));
      ASSERT_TRUE(BattlePlayer(battle.drive()).PlaysUntil([&] { return battle->isEndingGameOrRetry; }));
      battle.drive().Run(battle->isGamePaused ? 1 : 0);  // the last fall
      EXPECT_TRUE(battle.NoLockIsHeld());
      // A paused battle still needs answers to reach its end, so it is played on; one that isn't
      // paused ends by itself.
      ASSERT_TRUE(battle->isGamePaused ? BattlePlayer(battle.drive()).Plays() : testing::AssertionSuccess());
      EXPECT_TRUE(battle.WaitsForEnd());
    }
}

TEST(BattleLongPlay, ARestlessPlayerAlwaysGetsAMoveOrAnEnd) {
  for (int style : {GameConfig::NormalJP, GameConfig::CircleGP_KX}) {
    int battles = 0;
    auto next = [&] { return Skirmish(++battles, style) + "\n turns 9"; };
    Battle battle(next());
    auto enter = [&] {
      if (battle.endState) battle.Start(next());
    };
    auto isFree = [&] { return battle.endState || (BattlePlayer::MayMove() && !DialogOrder::Top()); };
    RestlessPlayer restless(battle.drive(), {.seed = style, .enter = enter, .isHome = isFree});
    EXPECT_TRUE(restless.Plays(PlaySize(120, 3000)));
  }
}

TEST(BattleLongPlay, EveryLayoutCanBePlayed) {
  constexpr int Layouts = 21;
  // A step of 10 tries layouts 21, 11 and 1; a step of 1 tries all 21.
  for (int layout = Layouts; layout > 0; layout -= PlaySize(10, 1)) {
    SCOPED_TRACE("layout " + std::to_string(layout));
    Battle battle("numWave 1\n enemyHP 400\n obstacle " + std::to_string(layout));
    ASSERT_TRUE(BattlePlayer(battle.drive()).Plays());
    ASSERT_TRUE(battle.WaitsForEnd());
    EXPECT_EQ(battle.endState, GPEndState::Victory);
  }
}

TEST(BattleLongPlay, LeavingAtAnyFrameLeavesNothingBehind) {
  // One whole battle runs before the count is taken, so that what is created once and then kept
  // isn't mistaken for a leftover.
  Battle battle(Skirmish(1, GameConfig::NormalJP));
  ASSERT_TRUE(BattlePlayer(battle.drive()).Plays());
  ASSERT_TRUE(battle.WaitsForEnd());
  battle.drive().Run(3);
  Leftovers leftovers;
  for (int round = 0; round < PlaySize(4, 30); ++round) {
    battle.Start(Skirmish(round, GameConfig::NormalJP));
    // The battle is left at a random moment within 25 seconds, by abort in odd rounds and by quit
    // in even ones.
    double until = battle.drive().clock.seconds + engine::Random::Range(0.0f, 25.0f);
    ASSERT_TRUE(
        BattlePlayer(battle.drive()).PlaysUntil([&] { return battle.drive().clock.seconds > until; }));
    if (round % 2)
      GPEnterLogic::GetInstance()->AbortGame();
    else if (battle.gp())
      battle->QuitGame();
    ASSERT_TRUE(battle.drive().WaitFor([&] { return !battle.gp(); }, 20));
    battle.drive().Run(3);
  }
  EXPECT_TRUE(leftovers.AreNone());
  // Hit objects come from a pool; one that isn't free was not handed back.
  for (int i = 0; i < EventObj::enemyTakeDmg().Count(); ++i) EXPECT_TRUE(EventObj::enemyTakeDmg()[i].isFree);
}
