/*
 * Gives the tutorial tests a player whose tutorial the server counts as unfinished, and brings him
 * home, where the flow starts by itself. The same way home is taken again after a kill, so a test
 * can see at which step the player resumes. HasFinished is the common end of those tests and
 * compares the client with the server.
 */
#pragma once

#include <gmock/gmock.h>

#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "battle/flow/GPEnterLogic.h"
#include "data/game/Content.h"
#include "data/player/UserTeam.h"
#include "server/logic/LocalPlayer.h"
#include "support/Adventurer.h"
#include "support/ContactSheet.h"
#include "support/Pupil.h"
#include "tutorial/TutorialController.h"

// A player who has just registered: home has started the tutorial.
class NewPlayer : public Adventurer {
 public:
  explicit NewPlayer(TestServer& server, Drive::Options phone = {.draws = false})
      : Adventurer(server,
                   {.user = {{"tutorialFinished", "0"}}, .state = IGameState::State::Any, .phone = phone}) {
    ComesToTheTutorial();
  }

  void ComesToTheTutorial() {
    CV::GameStateController::GetInstance()->RunState(IGameState::State::MyPageMainState);
    GetDrive().WaitFor(&IsRunning, 5);
  }
  void IsKilledAndComesBack() {
    // The new start is already logged in, so what the client has kept on its own decides where the
    // tutorial goes on.
    KillGame();
    StartLoggedIn(IGameState::State::Any);
    ComesToTheTutorial();
  }
  // Home again, with all that the tutorial promises.
  void HasFinished(int32_t heroId, int32_t rolls) {
    // An ASSERT in a helper leaves only the helper; the test itself goes on.
    ASSERT_FALSE(IsRunning());
    Waits(3);
    ASSERT_TRUE(PassesLoginActions());
    const UserProfile& profile = LocalPlayer::Profile();
    EXPECT_TRUE(profile.isTutorialCompleted);
    EXPECT_EQ(profile.GetMyPageHero()->monsterId(), heroId);
    int32_t owned = 0;
    // The amounts are added up, so the count holds even if the list shows the item in more than
    // one entry.
    for (const auto& item :
         profile.inventory.GetItemInventoryDisplayList(UserInventory::DisplayType::Reinforce))
      if (item->id() == 5411) owned += item->amount();
    EXPECT_EQ(owned, rolls);
    // The helper is only lent for the battle and must not stay in the team.
    EXPECT_FALSE(profile.currentTeam()->Contains(UserTeam::HELPER_UID, nullptr));
    EXPECT_TRUE(AgreesWithServer());
  }

  static bool IsRunning() { return TutorialController::GetInstance()->IsAnyRunning(); }
  static int32_t Step() { return TutorialController::GetInstance()->CurrentStep(TutorialFlow::Basic); }
  static bool Shows(const char* view) { return CV::ViewController::GetInstance()->GetView(view) != nullptr; }
};
