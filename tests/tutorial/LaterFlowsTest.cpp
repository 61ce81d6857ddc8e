// The flows that only the debug console starts, the spare steps, and the locks.
#include "data/stages/ZoneInfo.h"
#include "growth/UserTutorTeam.h"
#include "support/TopDialog.h"
#include "tutorial/NewPlayer.h"
#include "tutorial/TutorialCards.h"
#include "tutorial/steps/Steps.h"

using Flow = TutorialFlow;

namespace {

TutorialController& Tutorial() {
  return *TutorialController::GetInstance();
}

void Walk(Player& player, Flow flow, int32_t step, const char* picture = nullptr) {
  std::vector<engine::Image> pictures;
  Pupil pupil(player);
  // The hook is in place before the flow starts, so the first page isn't missed.
  pupil.beforeDeed = [&](const std::string& deed) {
    if (picture && deed != "show") pictures.push_back(player.Picture());
  };
  Tutorial().RunTutorial(flow, step);
  EXPECT_TRUE(pupil.Follows());
  // After a failure the sheet gets one more picture, of the place where the pupil got stuck.
  if (picture && testing::Test::HasFailure()) pictures.push_back(player.Picture());
  if (picture) EXPECT_PICTURE(picture, ContactSheet(pictures, 8));
  // Waiting here lets a test start its next flow without meeting what is left of this one.
  EXPECT_TRUE(player.WaitsForCalm());
}

int32_t TutorLevels() {
  // The sum over all tutors rises whichever of them is reinforced, so a test needn't know which
  // one the flow picks.
  int32_t sum = 0;
  for (const auto& tutor : LocalPlayer::Profile().inventory.GetSortedTutors()) sum += tutor->level();
  return sum;
}

TEST(LaterFlows, BasicFromStepTenDrawsAndReinforces) {
  TestServer server;
  Player player(server, {});
  const int32_t levels = TutorLevels();
  Walk(player, Flow::Basic, 10, "tutorial/cards");
  EXPECT_GT(TutorLevels(), levels);
}

TEST(LaterFlows, WithoutRollsOrCoinsTheReinforcementLeadsOn) {
  const std::string cards = "30,1,4001 20,1,1001 20,1,1005 20,1,1009 20,1,1013";
  // The first round has no rolls, the second has one but its coins are taken away. The blank in
  // front parts the added entry from the list before it.
  for (const char* rolls : {"", " 70,1,1"}) {
    TestServer server;
    Player player(server, {.owns = cards + rolls, .phone = {.draws = false}});
    if (*rolls) LocalPlayer::Profile().SetCoins(0);
    Walk(player, Flow::Basic, 15);
    // The four tutors are still at level 1 each, and the flow has come to its end all the same.
    EXPECT_EQ(TutorLevels(), 4);
  }
}

TEST(LaterFlows, ARefusedReinforcementIsOfferedAgain) {
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  const int32_t levels = TutorLevels();
  Pupil pupil(player);
  int choices = 0;
  pupil.beforeDeed = [&](const std::string& deed) { choices += deed == "rolls"; };
  player.GetDrive().SlowServer(2, "growth/tutor");
  Tutorial().RunTutorial(Flow::Basic, 15);
  ASSERT_TRUE(pupil.Follows([] { return TopDialog::Text().find("強化しますか") != std::string::npos; }));
  // The pupil has picked rolls once when the question comes up; a second pick would mean that the
  // choice was offered twice before any refusal.
  EXPECT_EQ(choices, 1);
  server.Set("fault", "respond:0,170 growth/tutor 1");
  ASSERT_TRUE(pupil.Follows([] { return TopDialog::Text().find("足りません") != std::string::npos; }));
  // A refused reinforcement must not leave levels on the client that the server never gave.
  EXPECT_EQ(TutorLevels(), levels);
  ASSERT_TRUE(pupil.Follows());
  EXPECT_GT(TutorLevels(), levels);
}

TEST(LaterFlows, ThePickedTutorJoinsATeamThatLacksHim) {
  constexpr uint32_t Picked = Game::Tutorial::PickedTutorId;
  TestServer server;
  // The 0 leaves a free place in the team, which the picked tutor can take.
  Player player(server, {.user = {{"tutorTeamList", "1001,1005,0,1013,1017"}}, .phone = {.draws = false}});
  // If he were in the team from the start, the last check would prove nothing.
  ASSERT_FALSE(LocalPlayer::Profile().currentTutorTeam()->Contains(Picked, nullptr));
  Tutorial().RunTutorial(Flow::Growth, 3);
  ASSERT_TRUE(Pupil(player).Follows([] { return Tutorial().CurrentStep(Flow::Growth) == 5; }));
  EXPECT_TRUE(LocalPlayer::Profile().currentTutorTeam()->Contains(Picked, nullptr));
}

TEST(LaterFlows, GrowthRaisesAHero) {
  TestServer server;
  Player player(server, {});
  // The stories are played here, so their pages are walked through and pictured as well.
  player.skipsStories = false;
  const int32_t tickets = LocalPlayer::Profile().currentTicket();
  // The first entry is refused, so the walk also covers asking for it again.
  server.Set("fault", "respond:0,702 growth/enter 1");
  Walk(player, Flow::Growth, 1, "tutorial/growth");
  EXPECT_EQ(LocalPlayer::Profile().inventory.GetSortedHeroes().size(), 2u);
  // Neither the refused entry nor the one that follows may cost the player a ticket.
  EXPECT_EQ(LocalPlayer::Profile().currentTicket(), tickets);
}

TEST(LaterFlows, TheServersStepLocksAndPvpAndOtherUnlock) {
  TestServer server;
  Player player(server, {.user = {{"tutorialStep", "1"}}});
  EXPECT_TRUE(Tutorial().IsGrowthStoryLocked(1));
  EXPECT_TRUE(Tutorial().IsGrowthStoryLocked(7));
  EXPECT_FALSE(Tutorial().IsGrowthStoryLocked(999));
  EXPECT_FALSE(Tutorial().IsComplete(Flow::Pvp));
  Tutorial().PushLockedPopup();
  // The two that are left are the flows Pvp and Other; once both are walked below, story 7 is
  // free.
  EXPECT_TRUE(player.Sees("あと2個"));
  player.Taps("OK");

  Walk(player, Flow::Pvp, 1);
  Walk(player, Flow::Other, 1, "tutorial/other");
  EXPECT_FALSE(Tutorial().IsGrowthStoryLocked(7));

  LocalPlayer::Profile().tutorialStep = 5;
  // The new step takes effect through this call. Step 5 counts Pvp as done but not Growth, so
  // story 1 is locked while 7 is open.
  Tutorial().CheckFirstLoginSyncProgress();
  EXPECT_TRUE(Tutorial().IsGrowthStoryLocked(1));
  EXPECT_FALSE(Tutorial().IsGrowthStoryLocked(7));
  EXPECT_TRUE(Tutorial().IsComplete(Flow::Pvp));
  EXPECT_FALSE(Tutorial().IsComplete(Flow::Growth));
}

// In place of the one step of the flow Other, whose end it then is.
template <class Step>
void WalkSpare(Player& player) {
  SCOPED_TRACE(typeid(Step).name());
  Tutorial().RunTutorial(Flow::Other, 1);
  // The flow stays marked as running, but its own step is stopped, so only the spare one acts.
  // Without a running flow the pupil would have nothing to follow.
  engine::Routine::StopAllOf(&Tutorial());
  // Step and machine live on this stack, so the pupil has to be done and the flows stopped before
  // they go.
  Step step;
  FSM machine(false);
  step.OnEnter(machine);
  EXPECT_TRUE(Pupil(player).Follows());
  Tutorial().StopFlows();
  EXPECT_TRUE(player.WaitsForCalm());
}

TEST(LaterFlows, EachSpareStepLeadsToItsEnd) {
  TestServer server;
  // One player serves all the steps in turn, which works only because each walk ends with its flow
  // stopped and the game calm.
  Player player(server, {.phone = {.draws = false}});
  WalkSpare<TutorialStepClickHero>(player);
  WalkSpare<TutorialStepClickHeroTeam>(player);
  WalkSpare<TutorialStepClickTutor>(player);
  WalkSpare<TutorialStepEditHeroTeam>(player);
  WalkSpare<TutorialStepAdventureRanking>(player);
  WalkSpare<TutorialStepEnd>(player);
}

}  // namespace
