// Into a battle and out of it, through the real game and its server.

#include <gmock/gmock.h>

#include "app/GameControl.h"
#include "app/view/ViewController.h"
#include "battle/entry/BattleProgress.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/entry/GameEnterLogic.h"
#include "battle/entry/GameResultLogic.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/skills/core/SkillCache.h"
#include "data/stages/StageController.h"
#include "data/stages/ZoneInfo.h"
#include "engine/platform/Settings.h"
#include "foundation/storage/MPlayerPrefs.h"
#include "server/API.h"
#include "server/MRequestController.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserGameEventLogic.h"
#include "server/logic/UserStageLogic.h"
#include "support/Adventurer.h"
#include "support/BattlePlayer.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/OnScreen.h"
#include "support/TopDialog.h"
#include "ui/icon/CardIconManager.h"

using CV::MPlayerPrefs;
using LocalPlayer::Profile;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {

// Pieces of the dialogs' texts, by which the tests tell the dialogs apart. The first two are also
// compared as pointers, so a Kind must take them from here rather than repeat the text.
constexpr const char *RetryQuestion = "ターンが30ふえます", *ContinueOffer = "ターンももどり",
                     *ResumeQuestion = "つづきから遊びますか",
                     *EndedQuestion = "終わったバトルの結果を見ますか";
constexpr const char *EntryKey = "GP_GAME_ENTER_DATA", *ProgressKey = "GP_GAME_PROGRESS";
constexpr int32_t Diamonds = 20, Stamina = 900, EntryPrice = 5, RetryPrice = 1, ContinuePrice = 5;

// His stamina is above its cap, where none comes back, and no win here raises his level.
Player::LoggedIn Veteran(int32_t diamonds = Diamonds) {
  return {.user = {{"level", "30"},
                   {"currentStamina", std::to_string(Stamina)},
                   {"diamond", std::to_string(diamonds)},
                   {"freeDiamond", std::to_string(diamonds)}},
          .phone = {.draws = false}};
}

GP::GPMainLogic* Battle() {
  return GP::GPEnterLogic::RunningBattle();
}

// Both records in one string, so that one comparison shows whether either is still there.
std::string Stored() {
  return MPlayerPrefs::GetByteArray(EntryKey).value_or("") +
         MPlayerPrefs::GetByteArray(ProgressKey).value_or("");
}

// ---- Each kind of zone

struct Kind {
  const char* name;
  // exp and firstDiamonds are what a first win on the floor adds to his account; price is what the
  // first way on after a defeat costs.
  int32_t floorId, exp, firstDiamonds;
  const char* question;  // after a defeat
  int32_t price;
};
constexpr Kind MainLine{"MainLine", 1011, 25, 1, ContinueOffer, ContinuePrice},
    Daily{"Daily", 2011, 25, 0, ContinueOffer, ContinuePrice},
    Event{"Event", 3011, 35, 0, RetryQuestion, RetryPrice},
    Normal{"Normal", 4011, 25, 1, RetryQuestion, RetryPrice},
    Dungeon{"Dungeon", 7011, 20, 0, RetryQuestion, RetryPrice};

void PrintTo(const Kind& kind, std::ostream* out) {
  *out << kind.name;
}

class BattleInZone : public testing::TestWithParam<Kind> {
 protected:
  BattleInZone() {
    // A dungeon's difficulty is chosen before its floors are entered, and that request has to be
    // answered first. kind is set by now, as members are initialised before the constructor's
    // body.
    if (kind.floorId != Dungeon.floorId) return;
    UserStageLogic::GetInstance()->DungeonSelectDifficulty(701, Game::Difficulty::Easy, {});
    EXPECT_TRUE(hero.WaitsForCalm());
  }
  // Stamina is charged per entry, also for battles that were lost or left: three entries make 900
  // - 3 * 5 = 885. Neither record may remain, and the server must hold the same account.
  void ExpectHome(int32_t diamonds, int32_t entries, int32_t exp) {
    ASSERT_TRUE(hero.ComesHome());
    EXPECT_EQ(Profile().diamonds(), diamonds);
    EXPECT_EQ(Profile().currentStamina(), Stamina - entries * EntryPrice);
    EXPECT_EQ(Profile().exp(), exp);
    EXPECT_EQ(Stored(), "");
    EXPECT_TRUE(hero.AgreesWithServer());
  }
  // From the menu on he sees the loading overlay, and then the battle: never an empty window.
  void EntersBehindTheOverlay() {
    auto isLoading = [] { return engine::Scene::Find("Loading/Overlay") != nullptr; };
    hero.Enters(kind.floorId);
    ASSERT_TRUE(hero.GetDrive().WaitFor(isLoading));
    // Ends at the battle or when the overlay goes, whichever comes first; if the overlay went
    // before, the next line fails.
    ASSERT_TRUE(hero.GetDrive().WaitFor([&] { return Battle() || !isLoading(); }));
    EXPECT_TRUE(Battle()) << "nothing is shown while the battle loads";
    EXPECT_TRUE(hero.GetDrive().WaitFor([&] { return !isLoading(); }, 1));
  }
  // The server refuses the price, and its message follows the question. The back key must not
  // close that message, or the tap on OK after it would find no button.
  void IsRefusedAt(const char* question) {
    ASSERT_TRUE(hero.Sees(question));
    BattlePlayer(hero.GetDrive()).AnswersDefeat(true);
    ASSERT_TRUE(hero.Sees(Common::Locale::Get("SUB_ERR_MSG_171")));
    hero.Waits(0.5);
    hero.GetDrive().PressKey(engine::Key::Back);  // only the button leads on
    hero.Taps("OK");
  }

  // The order matters: the hero is built on the running server and must be gone before it stops.
  const Kind kind = GetParam();
  TestServer server;
  Adventurer hero{server, Veteran()};
};

// Three entries on one account, so the sums carry on. For Normal, 20 diamonds less 1 for the retry
// and 5 for the continue, with 1 back for the first win, leave 15; for MainLine two payments of 5
// and 1 back leave 11.
TEST_P(BattleInZone, ARetreatADefeatAndAWinAfterPaying) {
  EntersBehindTheOverlay();
  hero.Retreats();
  ASSERT_TRUE(hero.GetDrive().WaitFor([] { return !Battle(); }));
  EXPECT_TRUE(CV::ViewController::GetInstance()->GetView("BackgroundView")->Object()->ActiveInScene())
      << "nothing is shown behind the last dialog";
  ExpectHome(Diamonds, 1, 0);

  hero.Enters(kind.floorId);
  ASSERT_TRUE(hero.Falls());
  ASSERT_TRUE(hero.Sees(kind.question));
  ASSERT_TRUE(BattlePlayer(hero.GetDrive()).Plays());  // he gives up
  ExpectHome(Diamonds, 2, 0);

  hero.Enters(kind.floorId);
  ASSERT_TRUE(hero.Falls());
  BattlePlayer(hero.GetDrive()).AnswersDefeat(true);
  ASSERT_TRUE(hero.WaitsForTurn());
  EXPECT_EQ(Profile().diamonds(), Diamonds - kind.price);

  ASSERT_TRUE(hero.Falls());
  // With the server's prices at 999 and 20 diamonds at most, both offers are refused although the
  // game still shows them as affordable.
  server.Set("settings.diamondFloorRetry", "999");  // the game still knows the old prices
  server.Set("revivalPrice", "999");
  // Compares pointers, which works because each Kind holds one of the two constants. Where a retry
  // is offered, its refusal comes first and leads on to the continue.
  if (kind.question == RetryQuestion) IsRefusedAt(RetryQuestion);
  IsRefusedAt(ContinueOffer);
  server.Set("revivalPrice", std::to_string(ContinuePrice));
  ASSERT_TRUE(hero.Sees(ContinueOffer));
  BattlePlayer(hero.GetDrive()).AnswersDefeat(true);
  ASSERT_TRUE(hero.Wins());  // at once, where his last shot felled the enemy too
  ExpectHome(Diamonds - kind.price - ContinuePrice + kind.firstDiamonds, 3, kind.exp);
}

INSTANTIATE_TEST_SUITE_P(BattleRoad, BattleInZone, testing::Values(MainLine, Daily, Event, Normal, Dungeon),
                         testing::PrintToStringParamName());

class BattleRoad : public testing::Test {
 protected:
  // The server tells nothing about his win, as often as said: that leads to the title, and to its question.
  void WinsUnheard(const std::string& times) {
    hero.Enters(Daily.floorId);
    ASSERT_TRUE(hero.WaitsForTurn());
    // A fault names what to do, a piece of the request's path and how often. Here that many
    // reports of the win get an answer of 8.
    server.Set("fault", "respond:8 pvp/complete " + times);
    ASSERT_TRUE(hero.Wins());
    hero.Taps("OK");
    hero.TapsThroughTitle();
    ASSERT_TRUE(hero.Sees(EndedQuestion));
  }

  TestServer server;
  Adventurer hero{server, Veteran()};
};

TEST_F(BattleRoad, InHellADefeatHurtsTheBossAndAWinRaisesItsLevel) {
  constexpr const char* DamageIsLost = "ボスにあたえたダメージも、なくなります。";
  auto boss = [] { return StageController::GetInstance()->GetZone(601); };
  hero.Enters(6011);
  ASSERT_TRUE(hero.WaitsForTurn());
  hero.GetDrive().PressKey(engine::Key::Back);
  hero.Taps("リタイア");
  ASSERT_TRUE(hero.Sees(DamageIsLost));
  hero.Waits(0.5);
  hero.Taps("OK");
  ASSERT_TRUE(hero.ComesHome());
  EXPECT_EQ(boss()->bossRemainingHp, 20000);

  hero.Enters(6011);
  ASSERT_TRUE(hero.WaitsForTurn());
  hero.KillGame();
  hero.StartGame();
  hero.TapsThroughTitle();
  ASSERT_TRUE(hero.Sees(DamageIsLost));
  hero.Taps("OK");
  ASSERT_TRUE(hero.Falls());
  // 20000 on the account are 40000 on this floor, so 30000 left here must come home as 15000.
  const int32_t left = Battle()->enemyTeam->Item(0)->currentHP();  // the floor doubles it
  ASSERT_LT(left, 40000);
  // The game ends before the server's answer.
  hero.GetDrive().WaitFor([] { return GameBattleLogic::GetInstance()->battleProgress()->isWon; });
  hero.KillGame();
  hero.StartGame();
  hero.TapsThroughTitle();
  // Even a fall is recorded as won in this zone, so the title offers to show the result instead of
  // asking whether to go on.
  ASSERT_TRUE(hero.Sees(EndedQuestion));
  hero.Taps("OK");
  ASSERT_TRUE(hero.GetDrive().WaitFor([] { return Battle() && Battle()->isEndingGameOrRetry; }, 60));
  EXPECT_FALSE(Battle()->enemyTeam->CheckIfAllEnemyDie()) << "the boss was only hurt";
  ASSERT_TRUE(hero.ComesHome());
  EXPECT_EQ(boss()->bossRemainingHp, left / 2);
  EXPECT_TRUE(hero.AgreesWithServer());

  hero.Enters(6011);
  ASSERT_TRUE(hero.Wins());
  ASSERT_TRUE(hero.ComesHome());
  EXPECT_EQ(boss()->bossLevel, 2);
  // Three entries at 10 each; this floor costs more than EntryPrice.
  EXPECT_EQ(Profile().currentStamina(), Stamina - 30);
  EXPECT_TRUE(hero.AgreesWithServer());
}

// ---- Refusals

TEST_F(BattleRoad, ARefusedRetryLeadsToTheContinueAndTheBattleIsStillReported) {
  hero.Enters(Normal.floorId);
  ASSERT_TRUE(hero.Falls());
  server.Set("settings.diamondFloorRetry", "999");  // the game still knows the old price
  server.Set("revivalPrice", "999");
  hero.Taps("OK");
  ASSERT_TRUE(hero.Sees(Common::Locale::Get("SUB_ERR_MSG_171")));
  hero.Waits(0.5);
  hero.Taps("OK");
  hero.Taps("はい");
  ASSERT_TRUE(hero.Sees(Common::Locale::Get("SUB_ERR_MSG_171")));

  hero.KillGame();
  // The refusals took nothing. After the restart the continue is offered directly, without the
  // retry, so 20 - 5 + 1 = 16 diamonds remain after the win.
  server.Set("revivalPrice", "5");
  hero.ResumesAtTitle();
  ASSERT_TRUE(hero.Sees(ContinueOffer));
  EXPECT_EQ(Profile().diamonds(), Diamonds);
  hero.Taps("はい");
  ASSERT_TRUE(hero.WaitsForTurn());
  ASSERT_TRUE(hero.Wins());
  ASSERT_TRUE(hero.ComesHome());
  EXPECT_EQ(Profile().exp(), Normal.exp);
  EXPECT_EQ(Profile().diamonds(), Diamonds - ContinuePrice + Normal.firstDiamonds);
}

TEST(BattleRoadWithoutDiamonds, TheContinueOfferComesBackAfterHeHasReadWhereTheyAreEarned) {
  TestServer server;
  // One diamond short: 4 of the 5 a continue costs, which is the 4 in the text below.
  Adventurer hero(server, Veteran(ContinuePrice - 1));
  hero.Enters(MainLine.floorId);
  ASSERT_TRUE(hero.Falls());
  hero.Taps("はい");
  ASSERT_TRUE(hero.Sees("いまの夢石：4個"));
  hero.Taps("OK");
  EXPECT_TRUE(hero.Sees(ContinueOffer));
  hero.Taps("いいえ");
  EXPECT_TRUE(hero.ComesHome());
}

TEST_F(BattleRoad, ARefusedEntryLeadsBackOrCanOnlyBeRetried) {
  // One refusal each. With pvp/enter it leads home and clears the records; with mainline/enter the
  // OK sends the entry again, and as the fault is used up, the battle begins.
  server.Set("fault", "respond:0,810 pvp/enter 1");
  hero.Enters(Normal.floorId);
  hero.Taps("OK");
  ASSERT_TRUE(hero.ComesHome());
  EXPECT_EQ(Stored(), "");

  server.Set("fault", "respond:0,810 mainline/enter 1");
  hero.Enters(MainLine.floorId);
  ASSERT_TRUE(hero.Sees(Common::Locale::Get("ERROR_2")));
  hero.Taps("OK");
  EXPECT_TRUE(hero.WaitsForTurn());
}

TEST_F(BattleRoad, ABattleThatCannotBeMadeLeadsBackAndTheNextOneStarts) {
  auto& skills = GP::SkillCacheHandler::GetInstance()->playerSkillCache;
  auto leadsBack = [&] {
    ASSERT_TRUE(hero.Sees(Common::Locale::Get("ERROR_2")));
    hero.Taps("OK");
    ASSERT_TRUE(hero.ComesHome());
    EXPECT_EQ(Stored(), "");
  };
  ExpectError("the skills of this player were not built");
  hero.Enters(Normal.floorId);
  // Emptied only once the first skill is there; cleared any earlier, the cache would simply be
  // filled afterwards.
  ASSERT_TRUE(hero.GetDrive().WaitFor([&] { return skills[0] != nullptr; }));
  skills = {};
  leadsBack();

  ExpectError("no battle has been entered");
  hero.Enters(Normal.floorId);
  ASSERT_TRUE(hero.GetDrive().WaitFor([] { return !Stored().empty(); }));
  GameEnterLogic::GetInstance()->GetCurrentGameEnterData()->currentFloorData = nullptr;
  leadsBack();

  hero.Enters(Normal.floorId);
  EXPECT_TRUE(hero.WaitsForTurn());
}

TEST_F(BattleRoad, AVictoryThatTheServerDoesNotKnowEndsWithItsMessage) {
  hero.Enters(Daily.floorId);
  ASSERT_TRUE(hero.WaitsForTurn());
  // The server knows the battle by its hash, so with another one it finds none to reward.
  GameEnterLogic::GetInstance()->GetCurrentGameEnterData()->floorHash = "another";
  ASSERT_TRUE(hero.Wins());
  ASSERT_TRUE(hero.Sees("バトルのデータが見つかりません"));
  EXPECT_EQ(Stored(), "");
  hero.Taps("OK");
  ASSERT_TRUE(hero.ComesHome());
  EXPECT_EQ(Profile().exp(), 0);
}

TEST_F(BattleRoad, AContinueWhoseReplyIsLostIsPaidOnce) {
  hero.Enters(Daily.floorId);
  ASSERT_TRUE(hero.Falls());
  // The server does the work and only its reply is lost, so the retry must be recognised as the
  // same payment: 20 - 5 = 15, not 10.
  server.Set("fault", "drop pvp/revival 1");
  hero.Taps("はい");
  hero.Taps(Common::Locale::Get("LABEL_RETRY"));
  ASSERT_TRUE(hero.WaitsForTurn());
  EXPECT_EQ(Profile().diamonds(), Diamonds - ContinuePrice);
}

TEST_F(BattleRoad, ALostReplyToAVictoryIsAskedForAgain) {
  hero.Enters(Daily.floorId);
  server.Set("fault", "drop pvp/complete 1");
  ASSERT_TRUE(hero.Wins());
  hero.Taps(Common::Locale::Get("LABEL_RETRY"));
  ASSERT_TRUE(hero.ComesHome());
  EXPECT_EQ(Profile().exp(), Daily.exp);
  EXPECT_TRUE(hero.AgreesWithServer());
}

TEST_F(BattleRoad, ARefusalForAnUnknownReasonEndsAtTheTitle) {
  // Shared by the three refusals: the message, the way to the title and from there home, with no
  // battle offered and the account as the server has it.
  const auto leaves = [&] {
    ASSERT_TRUE(hero.Sees(Common::Locale::Get("ERROR_2")));
    hero.Taps("OK");
    hero.Taps("タイトルへ");
    hero.TapsThroughTitle();
    ASSERT_TRUE(hero.ComesHome());
    EXPECT_EQ(Stored(), "");
    EXPECT_TRUE(hero.AgreesWithServer());
  };
  server.Set("fault", "respond:0,170 pvp/enter 2");
  hero.Enters(Normal.floorId);
  leaves();

  server.Set("fault", "respond:0,170 pvp/complete 1");
  hero.Enters(Daily.floorId);
  ASSERT_TRUE(hero.Wins());
  leaves();

  server.Set("fault", "respond:0,170 pvp/retry 1");
  hero.Enters(Normal.floorId);
  ASSERT_TRUE(hero.Falls());
  BattlePlayer(hero.GetDrive()).AnswersDefeat(true);
  leaves();
}

TEST(BattleRoadWithAStory, ARefusedWinDoesNotTellWhatComesAfterIt) {
  TestServer server;
  Adventurer hero(server, {.cleared = "1014", .phone = {.draws = false}});
  hero.Enters(1015);
  ASSERT_TRUE(hero.WaitsForTurn());
  hero.KillGame();
  hero.ResumesAtTitle();
  server.Set("fault", "respond:0,805 mainline/complete 1");
  ASSERT_TRUE(hero.Wins());
  hero.Taps("OK");
  ASSERT_TRUE(hero.ComesBack());
  EXPECT_TRUE(hero.IsHome()) << "the story is told on the way to the stages";
}

TEST(BattleRoadWithoutStamina, APriceThatGotNoBattleIsBackAtHome) {
  TestServer server;
  // Stamina for exactly one entry: had the first one cost it for good, the second at the end could
  // not begin.
  Adventurer hero(server,
                  {.user = {{"currentStamina", std::to_string(EntryPrice)}}, .phone = {.draws = false}});
  hero.Enters(Daily.floorId);
  ASSERT_TRUE(hero.GetDrive().WaitFor([] { return MPlayerPrefs::GetByteArray(EntryKey).has_value(); }));
  hero.KillGame();  // before there is a battle to resume
  hero.StartGame();
  hero.TapsThroughTitle();
  ASSERT_TRUE(hero.ComesHome());
  EXPECT_EQ(Profile().currentStamina(), EntryPrice);
  hero.Enters(Daily.floorId);
  EXPECT_TRUE(hero.WaitsForTurn());
}

// ---- Replies that never come

TEST_F(BattleRoad, AnUnansweredEntryLeadsBackToTheWorld) {
  for (const Kind& kind : {MainLine, Normal}) {
    SCOPED_TRACE(kind.name);
    // The path piece /enter fits both mainline/enter and pvp/enter.
    server.Set("fault", "respond:8 /enter 1");
    hero.Enters(kind.floorId);
    hero.Taps("OK");
    ASSERT_TRUE(hero.ComesHome());
    EXPECT_EQ(Stored(), "");
    EXPECT_TRUE(hero.AgreesWithServer());
  }
}

TEST_F(BattleRoad, AWinThatCannotBeReportedIsOfferedAgainAtTheTitle) {
  // Ways in which the report fails, with the button that leaves its message; where there is none,
  // the game goes to the title without a tap.
  const struct {
    const char *fault, *button;
  } ways[] = {{"respond:8", "OK"}, {"respond:11", nullptr}, {"respond:3", "OK"}, {"drop", "タイトルへ"}};
  // Grows by 25 per way, to 100 at the end; a win counted twice would show at once.
  int32_t exp = 0;
  for (const auto& way : ways) {
    SCOPED_TRACE(way.fault);
    hero.Enters(Daily.floorId);
    ASSERT_TRUE(hero.WaitsForTurn());
    // Gives, for instance, respond:8 pvp/complete 1: just the first report fails, so the one from
    // the title gets through.
    server.Set("fault", way.fault + std::string(" pvp/complete 1"));
    ASSERT_TRUE(hero.Wins());
    if (way.button) hero.Taps(way.button);
    hero.TapsThroughTitle();
    ASSERT_TRUE(hero.Sees(EndedQuestion));
    hero.Taps("OK");
    ASSERT_TRUE(hero.ComesHome());
    // One whose reply was lost had been paid before he left.
    EXPECT_EQ(Profile().exp(), exp += Daily.exp);
    EXPECT_EQ(Stored(), "");
    EXPECT_TRUE(hero.AgreesWithServer());
  }
}

TEST_F(BattleRoad, DecliningToResumeAWonBattleGivesWhatItIsWorth) {
  // The first failure meets the report of the win, the second the one that declining sends. The
  // helper's assertions return only from the helper, so the macro is needed to stop the test.
  ASSERT_NO_FATAL_FAILURE(WinsUnheard("2"));
  hero.Taps("キャンセル");
  hero.Taps("OK");  // this report fails, too
  ASSERT_TRUE(hero.Sees(Player::Start));
  hero.TapsAnywhere();
  // The failed report left the records in place, so the same question returns, and the third
  // report is answered.
  ASSERT_TRUE(hero.Sees(EndedQuestion));
  hero.Taps("キャンセル");
  ASSERT_TRUE(hero.ComesHome());
  EXPECT_EQ(Profile().exp(), Daily.exp);
  EXPECT_EQ(Stored(), "");
  EXPECT_TRUE(hero.AgreesWithServer());
}

TEST_F(BattleRoad, AWinThatIsOnlyShownAgainCannotBeGivenUp) {
  ASSERT_NO_FATAL_FAILURE(WinsUnheard("1"));
  hero.Taps("OK");
  ASSERT_TRUE(hero.GetDrive().WaitFor([] { return Battle() != nullptr; }, 30));
  hero.Waits(0.5);
  hero.GetDrive().PressKey(engine::Key::Back);
  hero.Taps(Common::Locale::Get("UI_J04_8"));
  hero.Taps("OK");
  ASSERT_TRUE(hero.ComesHome());
  EXPECT_EQ(Profile().exp(), Daily.exp);
  EXPECT_TRUE(hero.AgreesWithServer());
}

TEST_F(BattleRoad, AnUnansweredRevivalIsPaidOnceAfterTheTitle) {
  // Carries over from Normal to Daily: 20, then 19, then 14.
  int32_t diamonds = Diamonds;
  for (const Kind& kind : {Normal, Daily}) {
    SCOPED_TRACE(kind.name);
    hero.Enters(kind.floorId);
    ASSERT_TRUE(hero.Falls());
    ASSERT_TRUE(hero.Sees(kind.question));
    server.Set("fault", kind.question == RetryQuestion ? "respond:8 pvp/retry 1" : "respond:8 pvp/revival 1");
    BattlePlayer(hero.GetDrive()).AnswersDefeat(true);
    hero.Taps("OK");
    hero.TapsThroughTitle();
    ASSERT_TRUE(hero.Sees(ResumeQuestion));
    hero.Taps("OK");
    ASSERT_TRUE(hero.WaitsForTurn());
    EXPECT_EQ(Profile().diamonds(), diamonds -= kind.price);
    hero.Retreats();
    ASSERT_TRUE(hero.ComesHome());
  }
}

TEST_F(BattleRoad, AnUnansweredDefeatIsOver) {
  hero.Enters(Normal.floorId);
  server.Set("fault", "respond:8 pvp/fail 1");
  hero.Retreats();
  hero.Taps("OK");
  ASSERT_TRUE(hero.ComesHome());
  EXPECT_EQ(Stored(), "");
}

// The second dialog of a time-out finds its request answered.
TEST_F(BattleRoad, ARevivalAfterATimeOutHealsAndCostsOnce) {
  hero.Enters(Normal.floorId);
  ASSERT_TRUE(hero.Falls());
  ASSERT_TRUE(hero.Sees(RetryQuestion));
  ExpectError("isn't waited for");
  // The delay for this request outlasts the game's wait, which ends with -1002 within 90 seconds.
  hero.GetDrive().SlowServer(100, "pvp/retry");
  BattlePlayer(hero.GetDrive()).AnswersDefeat(true);
  ASSERT_TRUE(hero.Sees("-1002", 90));
  hero.GetDrive().SlowServer(0);
  hero.Taps(Common::Locale::Get("LABEL_RETRY"));
  hero.Waits(2);
  // Taken after the first retry has restored the turns. Answering the second dialog must neither
  // restore nor charge again, so the turns stay the same and 20 - 1 = 19 diamonds remain.
  const int32_t turns = Battle()->timeHandler->secondLeft();
  if (hero.Sees("-1001", 1)) hero.Taps(Common::Locale::Get("LABEL_RETRY"));
  hero.Waits(2);
  EXPECT_EQ(Battle()->timeHandler->secondLeft(), turns);
  EXPECT_EQ(Profile().diamonds(), Diamonds - RetryPrice);
  ASSERT_TRUE(hero.WaitsForTurn());
}

TEST_F(BattleRoad, AnEntryThatTimesOutAgainCanBeGivenUp) {
  ExpectError("isn't waited for");
  hero.GetDrive().SlowServer(100, "pvp/enter");
  hero.Enters(Normal.floorId);
  ASSERT_TRUE(hero.Sees("-1002", 90));
  hero.Taps("もう一度");
  ASSERT_TRUE(hero.Sees("タイトルへ", 90));
  hero.GetDrive().SlowServer(0);
  hero.Taps("タイトルへ");
  hero.TapsThroughTitle();
  ASSERT_TRUE(hero.ComesHome());
  EXPECT_EQ(Stored(), "");
}

TEST(BattleRoadFromTheTitle, ANewPlayerGetsIntoTheFloorOfTheOptionAndWinsItFairly) {
  TestServer server;
  Adventurer hero(server);
  // The option outlasts the game that reads it, so it is emptied again below for the tests that
  // follow.
  engine::Setting::ReadArgument("--floor=1011");
  hero.BeginsNewGame("ねこ");
  // Here the battle is really played instead of being ended by Wins(), so it shows that a beginner
  // can win the floor.
  ASSERT_TRUE(BattlePlayer(hero.GetDrive()).Plays());
  ASSERT_TRUE(hero.ComesHome());
  engine::Setting::ReadArgument("--floor=");
  EXPECT_EQ(Profile().level(), 2);
  EXPECT_TRUE(CV::ViewController::GetInstance()->GetView("BackgroundView")->Object()->ActiveInScene());
}

// ---- Kills

TEST_F(BattleRoad, AKillAtAQuestionComesBackToIt) {
  hero.Enters(Normal.floorId);
  ASSERT_TRUE(hero.Falls());
  ASSERT_TRUE(hero.Sees(RetryQuestion));
  hero.KillGame();
  hero.ResumesAtTitle();
  ASSERT_TRUE(hero.Sees(RetryQuestion));
  hero.Taps("OK");
  ASSERT_TRUE(hero.WaitsForTurn());

  // With one turn left the next shot uses up the last, which leads to the same question without a
  // fall.
  Battle()->timeHandler->RestoreTurnsLeft(1);  // and the same when the turns run out
  BattlePlayer(hero.GetDrive()).Shoots({1, 0.1f});
  ASSERT_TRUE(hero.Sees(RetryQuestion));
  hero.KillGame();
  hero.ResumesAtTitle();
  ASSERT_TRUE(hero.Sees(RetryQuestion));
  hero.Taps("OK");
  ASSERT_TRUE(hero.WaitsForTurn());
  // Two retries at 1 each leave 18; the kills in between charged nothing.
  EXPECT_EQ(Profile().diamonds(), Diamonds - 2 * RetryPrice);
}

TEST(BattleRoadWithFewDiamonds, ARevivalWhoseReplyWasLostIsResumedUnaskedAndUnpaid) {
  // Each kind with the path of its payment. The first pair is spelled out, as the list's type is
  // deduced from it.
  for (const auto& [kind, path] : {std::pair(Normal, "pvp/retry"), {Daily, "pvp/revival"}}) {
    SCOPED_TRACE(path);
    TestServer server;
    // He has just the price of one revival, so a second charge could not be paid, and 0 afterwards
    // proves that the first went through.
    Adventurer hero(server, Veteran(kind.price));
    hero.Enters(kind.floorId);
    ASSERT_TRUE(hero.Falls());
    ASSERT_TRUE(hero.Sees(kind.question));
    server.Set("fault", std::string("drop ") + path + " 1");
    BattlePlayer(hero.GetDrive()).AnswersDefeat(true);
    ASSERT_TRUE(hero.Sees(Common::Locale::Get("LABEL_RETRY")));

    hero.KillGame();
    hero.StartGame();
    hero.TapsThroughTitle();
    ASSERT_TRUE(hero.Sees(ResumeQuestion));
    EXPECT_EQ(Profile().diamonds(), 0);
    hero.Waits(0.5);
    hero.GetDrive().PressKey(engine::Key::Back);  // is no answer: the title asks again
    ASSERT_TRUE(hero.Sees(Player::Start));
    hero.TapsAnywhere();
    ASSERT_TRUE(hero.Sees(ResumeQuestion));
    hero.Taps("OK");
    ASSERT_TRUE(hero.WaitsForTurn());
    EXPECT_EQ(Profile().diamonds(), 0);
  }
}

TEST(BattleRoadWithAFailingServer, ItsKillsLoseNeitherARevivalNorTheWin) {
  // Keeps the server's data over its restarts, so it is declared first and removed last.
  TemporaryFolder folder;
  std::optional<TestServer> server(std::in_place, std::vector<std::string>(), folder.path);
  Adventurer hero(*server, Veteran());
  std::string address;
  // The first line ends in the port, read after its last colon. A restarted server needs the same
  // one, as the running game keeps asking there.
  std::getline(std::ifstream(server->GameSettings()), address);
  auto restartAndRetry = [&] {
    // emplace() destroys the old server before it builds the new one, so the port is free again.
    server.emplace(std::vector<std::string>{"--port", address.substr(address.rfind(':') + 1)}, folder.path);
    hero.Taps(Common::Locale::Get("LABEL_RETRY"));
  };
  hero.Enters(Daily.floorId);
  ASSERT_TRUE(hero.Falls());
  ASSERT_TRUE(hero.Sees(ContinueOffer));
  server->Kill();  // before the request
  BattlePlayer(hero.GetDrive()).AnswersDefeat(true);
  ASSERT_TRUE(hero.Sees(Common::Locale::Get("LABEL_RETRY")));
  restartAndRetry();
  ASSERT_TRUE(hero.WaitsForTurn());

  // The win is booked on the server but the reply is lost, and then the server dies. The new one
  // must know from the folder that the report was already paid: experience 25, not 50.
  server->Set("fault", "drop pvp/complete 1");
  ASSERT_TRUE(hero.Wins());
  ASSERT_TRUE(hero.Sees(Common::Locale::Get("LABEL_RETRY")));
  server->Kill();  // between the request and its reply
  restartAndRetry();
  ASSERT_TRUE(hero.Sees(Common::Locale::Get("V_BATTLE_RESULT_NEXTLEVEL")));
  hero.GetDrive().PressKey(engine::Key::Back);  // neither closes the screen nor opens the battle's menu
  hero.Waits(1);
  EXPECT_TRUE(CV::ViewController::GetInstance()->GetView("BattleVictoryView"));
  ASSERT_TRUE(hero.ComesHome());
  EXPECT_EQ(Profile().exp(), Daily.exp);
  EXPECT_EQ(Profile().diamonds(), Diamonds - ContinuePrice);
  EXPECT_EQ(Profile().currentStamina(), Stamina - EntryPrice);
  EXPECT_TRUE(hero.AgreesWithServer());
}

TEST_F(BattleRoad, ABattleThatAnotherDeviceHasReplacedIsntOffered) {
  hero.Enters(Normal.floorId);
  ASSERT_TRUE(hero.WaitsForTurn());
  hero.KillGame();
  hero.StartLoggedIn();
  // Enters a battle past the game's own logic, as another device would: the server now knows the
  // new battle, while the records here still tell of the old.
  API::PvpEnter(0, Normal.floorId, 401, *Profile().currentTeam(), 0, {});
  ASSERT_TRUE(hero.WaitsForCalm());
  hero.KillGame();
  hero.StartGame();
  hero.TapsThroughTitle();
  ASSERT_TRUE(hero.ComesHome());
  EXPECT_EQ(Stored(), "");
}

TEST_F(BattleRoad, DecliningTheResumeIsADefeatThatGivesNothingBack) {
  hero.Enters(Normal.floorId);
  ASSERT_TRUE(hero.WaitsForTurn());
  hero.KillGame();
  hero.StartGame();
  hero.TapsThroughTitle();
  ASSERT_TRUE(hero.Sees(ResumeQuestion));
  EXPECT_TRUE(hero.Sees("使ったスタミナはもどりません", 0));
  hero.Taps("キャンセル");
  ASSERT_TRUE(hero.ComesHome());
  EXPECT_EQ(Stored(), "");

  hero.Enters(Daily.floorId);
  ASSERT_TRUE(hero.WaitsForTurn());
  // The declined battle's 5 stamina stay spent: 900 - 10 = 890. The new battle counts its revivals
  // from 0.
  EXPECT_EQ(Profile().currentStamina(), Stamina - 2 * EntryPrice);
  EXPECT_EQ(GameBattleLogic::GetInstance()->battleProgress()->statistic.restoreCount(), 0);
}

// ---- What is lost, and what isn't

class QuestionsInADungeon : public BattleRoad {
 protected:
  QuestionsInADungeon() { Starts(); }
  // Also called again after a give-up, since a new run starts with the choice of difficulty.
  void Starts() {
    UserStageLogic::GetInstance()->DungeonSelectDifficulty(701, Game::Difficulty::Easy, {});
    EXPECT_TRUE(hero.WaitsForCalm());
  }
  void Skips(int32_t floorId) {
    UserStageLogic::GetInstance()->DungeonSkipLevel(701, floorId, {}, {});
    ASSERT_TRUE(hero.WaitsForCalm());
  }
  void WinsAt(int32_t floorId) {
    hero.Enters(floorId);
    ASSERT_TRUE(hero.Wins());
    ASSERT_TRUE(hero.ComesHome());
  }
  // Gives what he reads before he does.
  std::string GivesUpAfterADefeatAt(int32_t floorId) {
    hero.Enters(floorId);
    // Expectations instead of assertions, because a function that returns a value can't use
    // googletest's fatal ones.
    EXPECT_TRUE(hero.Falls());
    EXPECT_TRUE(hero.Sees(RetryQuestion));
    hero.Waits(0.5);
    hero.Taps("キャンセル");
    return Agrees("ほんとうにあきらめますか");
  }
  std::string RetreatsAt(int32_t floorId) {
    hero.Enters(floorId);
    EXPECT_TRUE(hero.WaitsForTurn());
    hero.GetDrive().PressKey(engine::Key::Back);
    hero.Taps("リタイア");
    return Agrees("バトルをあきらめますか");
  }

 private:
  std::string Agrees(const std::string& question) {
    EXPECT_TRUE(hero.Sees(question));
    hero.Waits(0.5);
    std::string text = TopDialog::Text();
    hero.Taps("OK");
    EXPECT_TRUE(hero.ComesHome());
    return text;
  }
};

TEST_F(QuestionsInADungeon, ADefeatTakesOnlyWhatItsBattleWouldHaveBrought) {
  constexpr const char *Lost = "このバトルのごほうびは、\nもらえません",
                       *Kept = "前のステージまでのカギと宝箱は、\nのこります";
  EXPECT_THAT(GivesUpAfterADefeatAt(7011), AllOf(HasSubstr(Lost), Not(HasSubstr(Kept))));
  // Before this there was nothing to keep; the win brings a key, so the next defeat must promise
  // that earlier gains stay.
  WinsAt(7012);
  EXPECT_THAT(GivesUpAfterADefeatAt(7021), HasSubstr(Kept)) << "a key without a chest";
  UserStageLogic::GetInstance()->DungeonGiveUp(701, {});
  ASSERT_TRUE(hero.WaitsForCalm());
  Starts();
  // A new run after the give-up, filled by skipping: the defeat at 7021 may not touch the chest
  // gained before, which the last check counts.
  Skips(7013);
  Skips(7033);  // back, with a chest
  EXPECT_THAT(GivesUpAfterADefeatAt(7021), AllOf(HasSubstr(Lost), HasSubstr(Kept)));
  EXPECT_TRUE(hero.AgreesWithServer());
  const auto zone = UserStageLogic::GetInstance()->GetZoneWithZoneId(701);
  EXPECT_EQ(std::dynamic_pointer_cast<DungeonZoneInfo>(zone)->numChestCollected[2], 1);
}

TEST_F(QuestionsInADungeon, ARetreatTakesStaminaButNothingAtTheLastDoor) {
  constexpr const char *StaminaIsLost = "スタミナはもどりません",
                       *NothingIsLost = "カギもスタミナも、へりません";
  const int32_t stamina = Profile().currentStamina();
  EXPECT_THAT(RetreatsAt(7012), AllOf(HasSubstr(StaminaIsLost), Not(HasSubstr(NothingIsLost))));
  EXPECT_EQ(Profile().currentStamina(), stamina - EntryPrice);
  EXPECT_THAT(RetreatsAt(2014), HasSubstr("使ったコインはもどりません"));

  // These wins open the way to 7041, where a retreat must leave his whole standing as it was.
  for (const int32_t floorId : {7012, 7022, 7031}) WinsAt(floorId);
  const std::string before = Adventurer::Standing();
  EXPECT_THAT(RetreatsAt(7041), AllOf(HasSubstr(NothingIsLost), Not(HasSubstr(StaminaIsLost))));
  EXPECT_EQ(Adventurer::Standing(), before);

  hero.Enters(7041);
  ASSERT_TRUE(hero.WaitsForTurn());
  hero.KillGame();
  hero.StartGame();
  hero.TapsThroughTitle();
  ASSERT_TRUE(hero.Sees(ResumeQuestion));
  EXPECT_THAT(TopDialog::Text(), AllOf(HasSubstr(NothingIsLost), Not(HasSubstr("もどりません"))));
  hero.Taps("キャンセル");
  ASSERT_TRUE(hero.ComesHome());
  EXPECT_EQ(Adventurer::Standing(), before);
}

// He has passed no menu since the title, so nothing has made the tabs yet.
TEST_F(BattleRoad, AKillBeforeTheFirstTurnLeadsToTheStagesWithTheirTabs) {
  hero.Enters(MainLine.floorId);
  ASSERT_TRUE(hero.GetDrive().WaitFor([] { return MPlayerPrefs::GetByteArray(ProgressKey).has_value(); }));
  hero.KillGame();
  // A day has 86400 seconds, so the game resumes on the next day with a present due, which must
  // not get in the way of the stages.
  hero.Sleeps(86400);
  hero.ResumesAtTitle();
  ASSERT_TRUE(hero.Wins());
  EXPECT_TRUE(UserGameEventLogic::GetInstance()->ShouldShowDailyLoginRewardView()) << "the new day's present";
  ASSERT_TRUE(hero.ComesBack());
  hero.Waits(1);
  EXPECT_TRUE(OnScreen::Find("ADVENTURE/SELECTED_ICON")) << "the world's tab";
  const auto tab = OnScreen::Find("BTNR_MYPAGE");
  const auto place = tab ? engine::TouchReceiver::PointOn(*tab) : std::nullopt;
  ASSERT_TRUE(place);
  hero.GetDrive().Tap(*place);
  EXPECT_TRUE(hero.GetDrive().WaitFor(&Adventurer::IsHome));
}

TEST_F(BattleRoad, ABattleThatWasGivenUpIsNotOfferedAgain) {
  hero.Enters(Daily.floorId);
  ASSERT_TRUE(hero.Falls());
  // Keeps the answer to the defeat from arriving before the kill, so only the game's own clearing
  // of the records can stop the offer.
  hero.GetDrive().SlowServer(30);
  hero.Taps("いいえ");
  hero.Waits(1);
  hero.KillGame();
  hero.StartLoggedIn();
  EXPECT_FALSE(GameControl::GetInstance()->IsRestoreDataExist());
}

TEST_F(BattleRoad, DamagedRecordsOfferNoResume) {
  hero.Enters(Normal.floorId);
  ASSERT_TRUE(hero.WaitsForTurn());
  const std::string entry = *MPlayerPrefs::GetByteArray(EntryKey),
                    progress = *MPlayerPrefs::GetByteArray(ProgressKey);
  hero.KillGame();
  hero.StartLoggedIn();
  // The unharmed records are accepted, so the refusals below come from the damage.
  ASSERT_TRUE(GameControl::GetInstance()->IsRestoreDataExist());

  ExpectError("Dropped a stored record");
  ExpectError("Unable to deserialize battle progress");
  auto cut = [](const std::string& bytes) { return bytes.substr(0, bytes.size() / 2); };
  // Flips one bit in the middle byte, which leaves the length as it was.
  auto changed = [](std::string bytes) { return bytes[bytes.size() / 2] ^= 1, bytes; };
  const std::pair<std::string, std::string> cases[] = {{cut(entry), progress},     {entry, cut(progress)},
                                                       {changed(entry), progress}, {entry, changed(progress)},
                                                       {progress, entry},          {entry, ""}};
  for (const auto& [first, second] : cases) {
    MPlayerPrefs::SetByteArray(EntryKey, first);
    MPlayerPrefs::SetByteArray(ProgressKey, second);
    // Asking also removes what can't be used, which the next two lines check, so this has to come
    // first.
    EXPECT_FALSE(GameControl::GetInstance()->IsRestoreDataExist());
    EXPECT_EQ(Stored(), "");
    EXPECT_FALSE(GameEnterLogic::GetInstance()->GetCurrentFloorInfo());
  }
}

// A battle with one revival. The game is killed at one of its moments: when the server has a request whose
// reply hasn't come, when the reply has come, or when a record was stored.
class KilledBattle {
 public:
  explicit KilledBattle(const Kind& kind) : _kind(kind) {}

  // Gives how many moments it has seen; one that never comes kills nothing.
  int Play(int killMoment) {
    struct Killed {};
    int moments = 0;
    Drive& drive = _hero.GetDrive();
    // Wraps the hook that was there and calls it first, so time goes on as before. A change of
    // _Moment() between two frames counts as one moment, even when several things changed.
    drive.beforeFrame = [&, keepTime = drive.beforeFrame, last = _Moment()]() mutable {
      keepTime();
      // The count starts at 1, so killMoment 0 never kills. It passes each number once, so the
      // resumed game isn't killed again.
      if (std::exchange(last, _Moment()) != last && ++moments == killMoment) throw Killed();
    };
    try {
      _PlayOn();
    } catch (const Killed&) {
      _hero.KillGame();
      _hero.StartGame();
      _hero.TapsThroughTitle();
      // Depending on the moment, the title leads straight back or asks something first; OK agrees
      // to go on.
      _hero.GetDrive().WaitFor([] { return Adventurer::IsBack() || !TopDialog::Text().empty(); }, 60);
      if (!Adventurer::IsBack()) _hero.Taps("OK");
      _PlayOn();
    }
    // The hook refers to locals of this method, so it must not outlive it.
    _hero.GetDrive().beforeFrame = nullptr;
    // The same sums whether or not there was a kill: for Normal 20 - 1 + 1 = 20 diamonds, for
    // Daily 20 - 5 = 15, with stamina taken for one entry only.
    EXPECT_EQ(Profile().exp(), _kind.exp);
    EXPECT_EQ(Profile().diamonds(), Diamonds - _kind.price + _kind.firstDiamonds);
    EXPECT_EQ(Profile().currentStamina(), Stamina - EntryPrice);
    EXPECT_TRUE(_hero.AgreesWithServer());
    return moments;
  }

 private:
  static std::string _Moment() {
    // Changes when a record is stored or removed and when the request controller turns busy or
    // idle.
    return Stored() + (MRequestController::GetInstance()->IsBusy() ? "?" : "!");
  }

  // From wherever he is.
  void _PlayOn() {
    if (Adventurer::IsBack() && Profile().exp() == 0) _hero.Enters(_kind.floorId);
    auto isAsked = [] { return Battle() && DialogOrder::Top(); };
    auto isWon = [] {
      auto progress = GameBattleLogic::GetInstance()->battleProgress();
      return Adventurer::IsBack() || (progress && progress->isWon);
    };
    while (!isWon()) {
      ASSERT_TRUE(
          _hero.GetDrive().WaitFor([&] { return isWon() || isAsked() || BattlePlayer::MayMove(); }, 60));
      // Fewer than 20 diamonds mean that the one revival is paid. Before it he falls, after it he
      // wins, and a question after it would be a second charge.
      bool hasPaid = Profile().diamonds() < Diamonds;
      if (isAsked()) {
        ASSERT_FALSE(hasPaid) << "he is asked again";
        BattlePlayer(_hero.GetDrive()).AnswersDefeat(true);
      } else if (!isWon()) {
        ASSERT_TRUE(hasPaid ? _hero.Wins() : _hero.Falls());
      }
    }
    ASSERT_TRUE(_hero.ComesHome());
  }

  const Kind _kind;
  TestServer _server;
  Adventurer _hero{_server, Veteran()};
};

TEST(BattleRoadLongPlay, AKillAtAnyMomentLosesNothingAndCostsNothing) {
  for (const Kind& kind : {Normal, Daily}) {
    // Play(0) only counts the moments. The long run then kills at each of them, the short one at a
    // single one.
    const int moments = KilledBattle(kind).Play(0), kills = PlaySize(1, moments);
    ASSERT_GE(moments, 12);
    for (int kill = 0; kill < kills; ++kill) {
      // Spreads the kills evenly. With 12 moments, a single kill comes at 1 + 12 / 2 = 7, while 12
      // kills come at 1 to 12, each once.
      int moment = 1 + (2 * kill + 1) * moments / (2 * kills);
      SCOPED_TRACE(std::string(kind.name) + ", moment " + std::to_string(moment));
      KilledBattle(kind).Play(moment);
    }
  }
}

TEST(BattleRoadLongPlay, BattlesInARowLeaveNothingBehind) {
  TestServer server;
  Adventurer hero(server, Veteran());
  auto fight = [&hero] {
    hero.Enters(MainLine.floorId);  // it has no blocks, whose pool grows with the shots
    ASSERT_TRUE(hero.Wins());
    ASSERT_TRUE(hero.ComesHome());
    hero.Waits(3);
  };
  // These battles fill the caches before anything is measured; only what the battles after them
  // add is counted.
  for (int battle = 0; battle < PlaySize(1, 21); ++battle) fight();
  CardIconManager::GetInstance();  // fills its pool, as the first card that drops would
  Leftovers leftovers;
  for (int battle = 0; battle < PlaySize(1, 50); ++battle) fight();
  // The limit is 6291456 for the short run, whose single battle beforehand leaves caches unfilled,
  // and 262144 for the long one.
  EXPECT_TRUE(leftovers.AreNone(PlaySize(6 << 20, 256 << 10)));  // caches fill for some twenty battles
}

}  // namespace
