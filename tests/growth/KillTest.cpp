// One run of the real game, whose player is killed after each request and each save.
#include <gmock/gmock.h>

#include <set>

#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "screens/growth/Raiser.h"
#include "support/LongPlay.h"
#include "support/TopDialog.h"

using Game::Growth::Phase;
using State = IGameState::State;
using testing::PrintToString;

namespace {

// What is remembered here lives in the test and not in the game, so it outlasts every kill. That
// is how the game after a restart can be compared with the one before.
class UnluckyRaiser : public Raiser {
 public:
  explicit UnluckyRaiser(TestServer& server) : Raiser(server), _server(server) {}

  // He comes back, and goes on with the run if there is one.
  void IsKilled() {
    // Must be read before the kill, as afterwards there is only what was saved. Without a run
    // there is nothing to compare.
    const size_t results = Controller().IsGrowthProgressExist() ? _ResultCount() : 0;
    KillGame();
    StartLoggedIn();
    if (!Controller().IsGrowthProgressExist()) return;
    CV::GameStateController::GetInstance()->RunState(State::GrowthState);
    // The run's own screen is not there at once; the checks below wait until it has been set up.
    ASSERT_TRUE(GetDrive().WaitFor([] { return Controller().stateControl() != nullptr; }));
    EXPECT_EQ(_ResultCount(), results);
    _CheckGains();
  }

  // Before he hears the answer: once it is on its way, and once it is lost.
  void IsKilledAsking(const std::string& path, const std::function<void()>& ask) {
    // Asks three times in all: killed right after asking, killed when the request was lost and the
    // game offers to try again, and then left alone so that the request can succeed.
    for (const bool isLost : {false, true}) {
      if (isLost) _server.Set("fault", "drop " + path + " 1");
      ask();
      if (isLost) EXPECT_TRUE(Sees("もう一度")) << path;
      IsKilled();
    }
    ask();
  }

  // Up to the next screen that waits for him, or to a battle. He is killed at every so many saves.
  void GoesOn(int killsEvery) {
    while (!testing::Test::HasFailure()) {
      // A moment not seen before ends the wait without reading on. Otherwise the story is read
      // further, until something new comes or a screen needs a choice.
      ASSERT_TRUE(GetDrive().WaitFor([this] { return !_moments.contains(_Moment()) || ReadsAStep(); }, 300))
          << Screen();
      // If the moment is already known, it was ReadsAStep that ended the wait, so the caller has
      // to act now.
      if (!_moments.insert(_Moment()).second) return;
      _CheckGains();
      // Counts all moments of the test, not those of this call: with 7 he is killed at the 7th,
      // the 14th and so on.
      if (std::ssize(_moments) % killsEvery == 0) IsKilled();
    }
  }

  void LeavesTheBattle() {
    ASSERT_TRUE(GetDrive().WaitFor([] { return Screen() == "BattleVictoryView"; }, 60));
    Waits(2);
    Touches("Btns/BTN_Ok", "BattleVictoryView");
    ASSERT_TRUE(GetDrive().WaitFor([] { return !IsInBattle(); }));
  }
  static bool IsInBattle() {
    return CV::GameStateController::GetInstance()->IsHeadingFor(State::GameplayState);
  }

 private:
  static int32_t _Variable(int32_t key) { return DramaController::GetInstance()->GetNumber(key); }
  // A result that is already settled while its story is still being told is not yet in the
  // history, so it counts as one more. With four in the history and such a story open this gives
  // 5.
  static size_t _ResultCount() {
    return Run().GetEventIdHistory().size() + (_Variable(DramaController::DramaRestoreEnd) > 0 ? 1 : 0);
  }
  // Differs from save to save.
  static std::string _Moment() {
    return PrintToString(std::tuple(Run().isEntered, Run().GetCurrentRound(),
                                    Run().currentPhase == Phase::EndChapter, Run().currentEventId,
                                    _ResultCount(), _Variable(DramaController::DramaRestoreLine)));
  }
  // The same results have always led to the same gains.
  void _CheckGains() {
    if (!Run().isStarted) return;
    std::string gains =
        Hero().ToJson() + PrintToString(std::pair(Hero().exps, Run().GetUnlockedPassiveSkills()));
    for (const auto& tutor : Run().GetTutors()) gains += tutor->ToDebugString();
    // The end of the story has a key of its own, so that its gains are not compared with those
    // seen earlier at the same number of results.
    const auto moment = std::pair(_ResultCount(), Run().currentPhase == Phase::EndStory);
    // The first call for a key stores the gains. Later ones leave the entry as it is and are
    // compared with it, so a result lost or given twice after a kill shows here.
    EXPECT_EQ(_gains.emplace(moment, gains).first->second, gains);
  }

  // Only referred to, so the server must live longer than the player.
  TestServer& _server;
  std::set<std::string> _moments;
  std::map<std::pair<size_t, bool>, std::string> _gains;
};

}  // namespace

TEST(GrowthLongPlay, KillsCostNoResultAndOneTicketMakesOneHero) {
  // So long a time that no ticket comes back during the test, or the count at the end would not
  // hold.
  TestServer server({"--set", "settings.restoreTicketTimespan=1000000"});
  UnluckyRaiser player(server);
  // The short play jumps from round 2 to 15 and gives up in round 16, and is killed at every
  // seventh moment. The whole one plays all rounds and is killed at each.
  const bool isWhole = PlaySize(0, 1) == 1;
  const int killsEvery = PlaySize(7, 1);
  const int32_t tickets = LocalPlayer::Profile().currentTicket(),
                items = LocalPlayer::Profile().inventory.GetGrowthItemCount(1);
  const size_t heroes = LocalPlayer::Profile().inventory.GetAllHeroes().size();

  player.IsKilledAsking("growth/enter", [] {
    Raiser::Controller().StartGrowthHero(1, *LocalPlayer::Profile().currentTutorTeam(), Raiser::Child,
                                         Raiser::Girl, {1}, true, {});
  });
  ASSERT_TRUE(player.WaitsForCalm());
  player.IsKilled();

  for (player.GoesOn(killsEvery); Raiser::Run().currentPhase != Phase::EndStory && !HasFailure();
       player.GoesOn(killsEvery)) {
    Growth::GrowthController& controller = Raiser::Controller();
    if (UnluckyRaiser::IsInBattle()) {
      // Killed in the middle of a battle, then the request for it is lost after the restart, then
      // killed again. Only after that is the battle fought to its end.
      ASSERT_TRUE(player.WaitsForTurn());
      player.IsKilled();
      server.Set("fault", "drop growth/get_challenge 1");
      ASSERT_TRUE(
          player.GetDrive().WaitFor([&] { return player.ReadsAStep() || !TopDialog::Text().empty(); }, 60));
      EXPECT_FALSE(UnluckyRaiser::IsInBattle());
      player.IsKilled();
      player.GoesOn(killsEvery);
      ASSERT_TRUE(player.WaitsForTurn()) << "an interrupted battle is fought again";
      EXPECT_GE(GP::GPEnterLogic::RunningBattle()->playerTeam->players().front()->maxHP(), Raiser::Hero().hp);
      ASSERT_TRUE(player.Wins());
      player.LeavesTheBattle();
    } else if (Raiser::Run().currentPhase == Phase::EndChapter) {
      controller.SelectChapter(controller.GetCurrentAvailableChapters().back()->chapterId);
    } else if (!isWhole && Raiser::Run().GetCurrentRound() == 2) {
      player.JumpsTo(15);
    } else if (!isWhole && Raiser::Run().GetCurrentRound() == 16) {
      controller.CompleteGame();
    } else {
      const int32_t choice = controller.GetRecommendedEvent();
      choice == Growth::GrowthController::FreeCommandIndex ? controller.DoFreeCommand()
                                                           : controller.DoEvent(choice);
    }
  }
  ASSERT_FALSE(HasFailure());
  player.IsKilled();
  // Three numbers on each side of the bar for a whole run, such as "1,2,3|4,5,6", and one on each
  // side for the short one.
  EXPECT_THAT(Raiser::Run().GetGrowthChallengeResultForServer(),
              testing::MatchesRegex(isWhole ? "([0-9]+,){2}[0-9]+\\|([0-9]+,){2}[0-9]+" : "[0-9]+\\|[0-9]+"));

  // Remembered here, because the hero that comes out of the completion must have the same.
  const int32_t hp = Raiser::Hero().hp;
  player.IsKilledAsking("growth/complete", [&] {
    ASSERT_TRUE(player.Reaches("GrowthResultView"));
    Raiser::Controller().CompleteGrowthHero({});
  });
  ASSERT_TRUE(player.WaitsForCalm());
  EXPECT_EQ(Raiser::Controller().GetResultHero()->hp(), hp);
  player.IsKilled();
  EXPECT_FALSE(Raiser::Controller().IsGrowthProgressExist());
  // Starting and completing were each asked for three times, yet there must be one new hero, and
  // one ticket and one item fewer.
  EXPECT_EQ(LocalPlayer::Profile().inventory.GetAllHeroes().size(), heroes + 1);
  EXPECT_EQ(LocalPlayer::Profile().currentTicket(), tickets - 1);
  EXPECT_EQ(LocalPlayer::Profile().inventory.GetGrowthItemCount(1), items - 1);
}
