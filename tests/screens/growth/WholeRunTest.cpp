// Whole runs, by touch, with the server behind them.
#include <gmock/gmock.h>

#include "Raiser.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "data/player/HelperCardItem.h"
#include "engine/math/Random.h"
#include "foundation/numbers/RandLib.h"
#include "frontend2/header/KOVAHeader.h"
#include "screens/cards/detail/HeroCardView.h"
#include "server/logic/UserTeamLogic.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/RestlessPlayer.h"
#include "support/TopDialog.h"

using State = IGameState::State;
using testing::AssertionResult;

namespace {

// Each run costs a ticket and each finished one adds a hero, so both limits leave room for the 30
// runs of the longest test.
const Player::LoggedIn WithManyTickets{
    .user = {{"currentTicket", "99"}, {"maxTicket", "99"}, {"heroCapacity", "99"}},
    .phone = {.draws = false}};

size_t HeroCount() {
  return LocalPlayer::Profile().inventory.GetAllHeroes().size();
}

// Plays the steps around a run as a player would, by what is written on the screen. Its helpers
// assert inside void methods, and a failed ASSERT leaves just the helper, so a caller that must
// stop as well wraps the call in ASSERT_NO_FATAL_FAILURE.
class RaisingPlayer : public Raiser {
 public:
  using Raiser::Raiser;

  void GoesToTheStories() {
    Taps("ワールド");
    ASSERT_TRUE(Waits("WorldMainView"));
    Taps("育成");
    ASSERT_TRUE(Waits("BredStoryView"));
  }
  // Goes from home to the departure. Each tap waits for the view that it belongs to, since an
  // early one would land on the view before. The run itself is still to come, so callers go on
  // with Reaches.
  void PreparesARun() {
    GoesToTheStories();
    TapsAnywhere();  // on the book in the middle
    ASSERT_TRUE(Waits("GrowthEntryView"));
    Taps("はじめる");
    ASSERT_TRUE(Waits("GrowthNameingView"));
    TypesInto("NAME_INPUT", Child);
    Taps("つぎへ");
    ASSERT_TRUE(Waits("GrowthTeamView"));
    Taps("つぎへ");
    ASSERT_TRUE(Waits("GrowthChooseItemView"));
    Taps("出発！");
  }
  void ChoosesInTheMenu(const std::string& line) {
    Touches("HEADER/BTN_SETTING/BTNR_SETTING", "GrowthHeaderView");
    Taps(line);
    Agrees("キャンセル");
  }
  // Once the question with this text is alone on top.
  void Agrees(const std::string& question) {
    ASSERT_TRUE(Sees(question));
    // OK is pressed on whichever dialog is on top, so one that is just closing is given time to
    // go.
    Player::Waits(1);
    TopDialog::Press(GetDrive(), "LABEL_OK");
  }
  void GoesIntoBattle() {
    Confirms();
    // This warning doesn't come before every battle, so its absence is no failure.
    if (Sees("このまま進む", 1)) Taps("このまま進む");
    ASSERT_TRUE(ReadsOn());
  }
  // Takes a battle from the confirmation back to the run. A defeat may be played only before the
  // last battle, because the text expected here promises that the run goes on; in round 45 the
  // outlook is another.
  void Fights(bool wins) {
    ASSERT_NO_FATAL_FAILURE(GoesIntoBattle());
    ASSERT_TRUE(wins ? Wins() : Falls());
    if (!wins) {
      EXPECT_TRUE(Sees("育成は、そのままつづきます"));
      Taps("いいえ");  // he doesn't continue
    }
    ASSERT_TRUE(Waits("BattleVictoryView"));
    Player::Waits(2);
    Touches("Btns/BTN_Ok", "BattleVictoryView");
    ASSERT_TRUE(ReturnsToTheRun());
  }
  // Checks the state and not the view, as the next view depends on the round: the end of a chapter
  // or the result. The caller waits for that one.
  bool ReturnsToTheRun() {
    return GetDrive().WaitFor(
        [] { return CV::GameStateController::GetInstance()->IsHeadingFor(State::GrowthState); });
  }
  // From the result to the new hero's card.
  void LetsTheHeroGo() {
    // Needs the result view on top and ends on the new hero's card, where LeavesTheCard takes
    // over.
    Touches("BTN_ENTER", "GrowthResultView");
    Agrees("ヒーローになります");
    ASSERT_TRUE(Waits("HeroCardView"));
  }
  void LeavesTheCard() {
    // The card must be there already, since its view is used without a check. The button is
    // touched once its animation is over.
    ASSERT_TRUE(
        GetDrive().WaitFor([] { return !View("HeroCardView").As<HeroCardView>()->isAnimation(); }, 60));
    Touches("FRONT/PANEL/confirmButton", "HeroCardView");
    Taps(Common::Locale::Get("UI_C15_7"));
    ASSERT_TRUE(GetDrive().WaitFor(&IsHome));
  }

  using Player::Waits;
  // Stands beside the inherited Waits that takes a number, which this one would hide without the
  // using above. A failure names the view he is at and the text of any dialog, which is often what
  // held him up.
  AssertionResult Waits(const std::string& screen) {
    if (GetDrive().WaitFor([&] { return Screen() == screen; }, 60)) return testing::AssertionSuccess();
    return testing::AssertionFailure()
           << "he is at \"" << Screen() << "\", not at " << screen << TopDialog::Text();
  }
};

}  // namespace

TEST(WholeRunLongPlay, TheFirstStoryLeadsFromTheWorldToAHeroWhoFights) {
  TestServer server;
  RaisingPlayer player(server);
  const size_t heroes = HeroCount();
  // Read before departing, as the run takes its ticket on the way in.
  const int32_t tickets = LocalPlayer::Profile().currentTicket();
  player.PreparesARun();

  for (int32_t battle : {15, 30, 45}) {
    // Fourteen plays lead from round 1 to 15 without help, and likewise from 16 to 30. After a
    // single play, JumpsTo below covers the rest.
    for (int rounds = 0; rounds < PlaySize(1, 14); ++rounds) {
      ASSERT_TRUE(player.Reaches("GrowthMainView"));
      player.Plays(Raiser::Controller().GetRecommendedEvent());
    }
    ASSERT_TRUE(player.Reaches("GrowthMainView"));
    if (battle == 15) EXPECT_EQ(LocalPlayer::Profile().currentTicket(), tickets - 1);
    if (Raiser::Run().GetCurrentRound() < battle) player.JumpsTo(battle);
    // The battle of round 30 is lost, to show that the run goes on to the next chapter all the
    // same.
    ASSERT_NO_FATAL_FAILURE(player.Fights(battle != 30));
    // After the last battle there is no chapter to choose; the result follows.
    if (battle == 45) break;
    ASSERT_TRUE(player.Reaches("GrowthEndChapterView"));
    player.Taps(Raiser::Controller().GetCurrentAvailableChapters().back()->chapterName);
  }
  ASSERT_TRUE(player.Reaches("GrowthResultView"));
  // MatchesRegex compares the whole string, so a missing or additional number in either group
  // fails.
  EXPECT_THAT(Raiser::Run().GetGrowthChallengeResultForServer(),
              testing::MatchesRegex("[0-9]+,[0-9]+,[0-9]+\\|[0-9]+,[0-9]+"));
  // Taken while the run still exists. Leaving the card ends it, and the hero is compared with this
  // value afterwards.
  const int32_t hp = Raiser::Hero().hp;
  ASSERT_NO_FATAL_FAILURE(player.LetsTheHeroGo());
  const auto hero = Raiser::Controller().GetResultHero();
  ASSERT_NO_FATAL_FAILURE(player.LeavesTheCard());
  EXPECT_FALSE(Raiser::Controller().IsGrowthProgressExist());
  EXPECT_EQ(HeroCount(), heroes + 1);
  EXPECT_EQ(hero->name(), Raiser::Child);
  EXPECT_EQ(hero->hp(), hp);

  // Changes count between entering and leaving the edit. The new hero gets slot 0, so he is the
  // front player whose health is compared in the battle.
  UserTeamLogic* teams = UserTeamLogic::GetInstance();
  teams->EnterEditTeam();
  teams->ChangeEditHeroTeamMember(hero->id(), 0);
  teams->ExitEditTeam();
  // Nothing may still be under way when the stage is entered.
  ASSERT_TRUE(player.WaitsForCalm());
  player.skipsStories = true;
  player.Enters(1011);
  ASSERT_TRUE(player.WaitsForTurn());
  EXPECT_EQ(GP::GPEnterLogic::RunningBattle()->playerTeam->players().front()->maxHP(), hero->hp());
  ASSERT_TRUE(player.Wins());
  ASSERT_TRUE(player.ComesHome());
  EXPECT_TRUE(player.AgreesWithServer());
  // The stage brought no further hero, so the count is still one more than at the start.
  EXPECT_EQ(HeroCount(), heroes + 1);
}

TEST(WholeRun, ARunIsSuspendedInTwoWaysAndGivenUpInTwo) {
  TestServer server;
  RaisingPlayer player(server);
  const size_t heroes = HeroCount();
  player.Begins(1, true);
  player.Plays(0);
  ASSERT_TRUE(player.Reaches("GrowthMainView"));
  // The same offer has to be there after each return, so that suspending can't be used to draw
  // another.
  const std::string offer = Raiser::TextOf("B/DIALOG_TXT_TITLE");
  auto comesBack = [&] {
    player.Taps("つづきから");
    ASSERT_TRUE(player.Reaches("GrowthMainView"));
    // One round was played before the run was suspended, so it goes on in round 2.
    EXPECT_EQ(Raiser::Run().GetCurrentRound(), 2);
    EXPECT_EQ(Raiser::TextOf("B/DIALOG_TXT_TITLE"), offer);
    EXPECT_FALSE(KOVAHeader::instance()->IsShown());
  };

  player.Touches("L/BTNR_PAUSE");
  player.Agrees("育成を中断します");
  ASSERT_TRUE(player.Waits("BredStoryView"));
  EXPECT_TRUE(KOVAHeader::instance()->IsShown());
  comesBack();

  player.ChoosesInTheMenu("中断する");
  ASSERT_TRUE(player.GetDrive().WaitFor(&Adventurer::IsHome));
  EXPECT_TRUE(KOVAHeader::instance()->IsShown());
  // The second return has to work from what was saved, as nothing is left in memory.
  player.KillGame();
  player.StartLoggedIn();
  player.GoesToTheStories();
  comesBack();

  // Within the run, the child becomes a hero as it is.
  player.ChoosesInTheMenu("ここで育成を終える");
  ASSERT_TRUE(player.Reaches("GrowthResultView"));
  ASSERT_NO_FATAL_FAILURE(player.LetsTheHeroGo());
  ASSERT_NO_FATAL_FAILURE(player.LeavesTheCard());
  EXPECT_EQ(HeroCount(), heroes + 1);

  // Among the stories, it is dropped.
  player.Begins(1, true);
  player.Touches("L/BTNR_PAUSE");
  player.Agrees("育成を中断します");
  ASSERT_TRUE(player.Waits("BredStoryView"));
  player.Taps("あきらめる");
  player.Agrees("消えてしまいます");
  EXPECT_TRUE(player.Sees("この物語をはじめる"));
  EXPECT_FALSE(Raiser::Controller().IsGrowthProgressExist());
  EXPECT_TRUE(player.AgreesWithServer());
  // Dropping the second run adds no hero: the count is the same as after the first.
  EXPECT_EQ(HeroCount(), heroes + 1);
}

TEST(WholeRun, WhoRetreatsReadsThatTheBattleIsLostAndHowTheRunGoesOn) {
  TestServer server;
  RaisingPlayer player(server);
  player.Begins(1, true);
  // One run serves both rounds: the first retreat leads on to the end of the chapter, from where
  // he jumps to 45. There the retreat ends the story, so the dialog has to announce something
  // else.
  for (const auto& [round, outlook, next] :
       {std::tuple(15, "育成は、そのままつづきます", "GrowthEndChapterView"),
        {45, "物語の終わりが変わり、\nもらえる力もへります", "GrowthResultView"}}) {
    player.JumpsTo(round);
    ASSERT_TRUE(player.Reaches("GrowthMainView"));
    ASSERT_NO_FATAL_FAILURE(player.GoesIntoBattle());
    ASSERT_TRUE(player.WaitsForTurn());
    player.GetDrive().PressKey(engine::Key::Back);
    player.Taps("リタイア");
    ASSERT_TRUE(player.Sees("このバトルは、負けになります"));
    EXPECT_TRUE(player.Sees(outlook, 0));
    player.Agrees("バトルをあきらめますか");
    ASSERT_TRUE(player.ReturnsToTheRun());
    ASSERT_TRUE(player.Reaches(next));
  }
}

// He was chosen for a stage that was left by the title.
TEST(WholeRun, NoSupportCardJoinsAChallenge) {
  TestServer server;
  RaisingPlayer player(server);
  player.Begins(1, true);
  ASSERT_TRUE(player.Reaches("GrowthMainView"));
  player.JumpsTo(15);
  // The card carries 1017, the monster that must not turn up among the fighters below. It is
  // applied right before the battle, as if left over from a stage.
  UserTeamLogic::GetInstance()->ApplyHelperCard(
      std::make_shared<HelperCardItem>("77|たま|12|1017|900|120|110|25|30|5|10|1017|117|304|10|false|10|1"));
  ASSERT_NO_FATAL_FAILURE(player.GoesIntoBattle());
  // On the player's turn the team is complete, so no latecomer is missed.
  ASSERT_TRUE(player.WaitsForTurn());
  for (const GP::Player* fighter : GP::GPEnterLogic::RunningBattle()->playerTeam->players())
    EXPECT_NE(fighter->monsterID, 1017);
}

TEST(WholeRun, TheExhaustedGetHurtAndAreCuredAndFriendsGoOut) {
  TestServer server;
  RaisingPlayer player(server);
  player.Begins(1, true);
  // The free command's button shows by its sprite what it would do now: CURE with a bad status,
  // DATING with a girlfriend, otherwise SLEEP.
  auto freeCommand = [] {
    return Raiser::Part("B/btnPanel/button4")->GetComponent<engine::SpriteWidget>()->SpriteName();
  };
  const auto hardWork = Growth::GrowthInfoController::GetInstance()->GetEvent(102);
  for (int tries = 0; tries < 10 && !Raiser::Hero().IsBadStatusExist(); ++tries) {  // some only get a fright
    // Without energy the work is sure to fail, which the 100% shows. It is emptied again for each
    // try, since the round before may have changed it.
    Raiser::Hero().currentEnergy = 0;
    // Both offers are the same event, so it doesn't matter which one is confirmed.
    Raiser::IsOffered({hardWork, hardWork});
    EXPECT_TRUE(player.Sees("100%", 0));
    player.Confirms();
    EXPECT_EQ(Raiser::Run().currentCommand, Game::Growth::Command::HURT);
    ASSERT_TRUE(player.Reaches("GrowthMainView"));
  }
  EXPECT_TRUE(player.Sees("状態", 0));
  EXPECT_THAT(freeCommand(), testing::EndsWith("CURE"));
  player.Plays(GrowthMainView::FreeCommand);
  ASSERT_TRUE(player.Reaches("GrowthMainView"));
  EXPECT_FALSE(Raiser::Hero().IsBadStatusExist());
  EXPECT_THAT(freeCommand(), testing::EndsWith("SLEEP"));

  // Kept in a variable because find_if returns an iterator into it; with a temporary list there
  // would be nothing to dereference.
  const Growth::Tutors tutors = Raiser::Run().GetTutors();
  const auto partner =
      *std::ranges::find_if(tutors, [](const auto& tutor) { return tutor->info()->canDating(); });
  partner->SetIsGirlFriend(true);
  // Low enough that the rise after the date can be seen.
  Raiser::Hero().currentEnergy = 10;
  // The values were set behind the view's back, so it has to be drawn anew before its button is
  // read.
  Raiser::View()->Reset({});
  EXPECT_THAT(freeCommand(), testing::EndsWith("DATING"));
  const int32_t score = partner->score();
  player.Plays(GrowthMainView::FreeCommand);
  ASSERT_TRUE(player.Reaches("GrowthMainView"));
  EXPECT_GT(Raiser::Hero().currentEnergy, 10);
  EXPECT_GT(partner->score(), score);
}

TEST(WholeRunLongPlay, RunsLeaveNothingBehind) {
  TestServer server;
  RaisingPlayer player(server, WithManyTickets);
  // One whole run from departure to the hero's card, the same each time for the same story, so
  // that two series can be compared.
  auto raise = [&](int32_t story) {
    // Other luck would bring other scenes, sounds and letters into the caches.
    engine::Random::Seed(1);
    // There are two generators, and both have to start anew.
    RandLib::InitSeed(1);
    player.Begins(story, true);
    player.Plays(0);
    ASSERT_TRUE(player.Reaches("GrowthMainView"));
    for (const char* popup : {"R/BTN_ABILITY", "R/BTN_SCORE", "R/BTN_RPG", "L/BTNR_LOG"}) {
      // Not every button is shown in each run, and a hidden one can't be touched.
      if (!Raiser::Part(popup)->Active()) continue;
      player.Touches(popup);
      player.Waits(1);
      player.GetDrive().PressKey(engine::Key::Back);
      ASSERT_TRUE(player.Reaches("GrowthMainView"));
    }
    // Of the three stories used, this one brings the battle and the choice of a chapter into the
    // comparison.
    if (story == 1) {
      player.JumpsTo(15);
      ASSERT_NO_FATAL_FAILURE(player.Fights(true));
      ASSERT_TRUE(player.Reaches("GrowthEndChapterView"));
      player.Taps(Raiser::Controller().GetCurrentAvailableChapters().front()->chapterName);
      ASSERT_TRUE(player.Reaches("GrowthMainView"));
    }
    player.ChoosesInTheMenu("ここで育成を終える");
    ASSERT_TRUE(player.Reaches("GrowthResultView"));
    ASSERT_NO_FATAL_FAILURE(player.LetsTheHeroGo());
    ASSERT_NO_FATAL_FAILURE(player.LeavesTheCard());
    player.Waits(2);
  };
  constexpr int32_t Stories[] = {7, 1, 10};
  // The caches take about five battles to fill.
  for (int run = 0; run < PlaySize(1, 18); ++run) ASSERT_NO_FATAL_FAILURE(raise(Stories[run % 3]));
  // Made between the two series: what the first one left in the caches is normal, and what the
  // second adds is a leak.
  Leftovers leftovers;
  for (int run = 0; run < PlaySize(1, 12); ++run) ASSERT_NO_FATAL_FAILURE(raise(Stories[run % 3]));
  EXPECT_TRUE(leftovers.AreNone());
}

TEST(WholeRunLongPlay, ARestlessPlayerNeverGetsStuck) {
  TestServer server;
  RaisingPlayer player(server, WithManyTickets);
  // Called whenever the restless player has to get back into a run. An existing run is continued;
  // otherwise the next story begins, in the order 1, 7, 10, 1. The count lives in the lambda,
  // which is why it is mutable.
  auto enter = [&, visit = 0]() mutable {
    constexpr int32_t Stories[] = {1, 7, 10};
    if (!Raiser::Controller().IsGrowthProgressExist()) return player.Begins(Stories[visit++ % 3], true);
    CV::GameStateController::GetInstance()->RunState(State::GrowthState);
  };
  // The fixed seed makes a failure repeatable.
  RestlessPlayer restless(player.GetDrive(), {.seed = 1, .enter = enter});
  EXPECT_TRUE(restless.Plays(PlaySize(60, 2000)));
}
