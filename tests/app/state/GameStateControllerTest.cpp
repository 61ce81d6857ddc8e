/*
 * Switches between two small game states and checks history, touch lock and failures, then tries
 * the loading overlay, which uses the same lock. RunState only starts a switch, so the tests run
 * frames until the new state has settled before they look at it. What they check without running
 * frames, such as a refusal, has to happen inside the call.
 */
#include <gmock/gmock.h>

#include "app/LoadingController.h"
#include "app/TouchController.h"
#include "app/state/GameStateController.h"
#include "engine/math/Random.h"
#include "engine/resources/TextAsset.h"
#include "support/ScreenDrive.h"

// Ids that no state of the game has.
class ZoneState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();
  void Init() override { AddPreloadResource<engine::TextAsset>("Localization"); }
  bool OnEnter() override {
    // Only the test of a failing state passes this key. The throw comes before the view switch, so
    // that state opens no screen.
    if (stateOptions.IsKeyExist("fails")) throw std::runtime_error("a mistake");
    CV::ViewController::GetInstance()->SwitchView("EmptyView");
    return false;
  }
};
DESCRIBE(ZoneState, CV::GameState)

class CreditState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();
  void Init() override { isRootState = true; }
  bool OnEnter() override { return false; }
};
DESCRIBE(CreditState, CV::GameState)

namespace {

using State = IGameState::State;

class GameStates : public testing::Test {
 protected:
  // A state has arrived when its own inner machine stands at CORE_STATE and touches are unlocked.
  // The pointer is tested first because there is no current state until the first switch gets that
  // far.
  bool WaitFor(State state) {
    return drive.WaitFor([&] {
      auto& running = states->currentState();
      return running && running->state == state &&
             running->currentState()->name == CV::GameState::CORE_STATE &&
             !TouchController::GetInstance()->IsLock();
    });
  }

  ScreenDrive drive{{.draws = false}};
  CV::GameStateController* states = CV::GameStateController::GetInstance();
};

TEST_F(GameStates, ASwitchWaitsForTheOldStateAndRefusesASecondOne) {
  states->RunState(State::ZoneState);
  // Comes while the first switch is pending and is dropped, not queued: the history holds
  // ZoneState alone.
  states->RunState(State::CreditState);
  EXPECT_EQ(states->getHistory(), std::vector{State::ZoneState});
  EXPECT_FALSE(states->currentState());
  EXPECT_TRUE(TouchController::GetInstance()->IsLock());
  ASSERT_TRUE(WaitFor(State::ZoneState));

  states->RunState(State::CreditState, {{"MODE", "x"}});
  ASSERT_TRUE(WaitFor(State::CreditState));
  EXPECT_EQ(states->currentState()->stateOptions.Get<std::string>(StateOptions::MODE), "x");
  EXPECT_EQ(states->prevState()->state, State::ZoneState);
  EXPECT_EQ(states->rootState(), State::CreditState);
}

TEST_F(GameStates, AStateWithoutAClassHasNoEffect) {
  EXPECT_THROW(states->RunState(State::Any), std::invalid_argument);
  // The throw must come before anything is recorded or locked, or touches would stay off for a
  // switch that never runs.
  EXPECT_TRUE(states->getHistory().empty());
  EXPECT_FALSE(TouchController::GetInstance()->IsLock());
}

TEST_F(GameStates, OneThatFailsCanBeLeft) {
  ExpectError("a mistake");
  states->RunState(State::ZoneState, {{"fails", true}});
  ASSERT_TRUE(WaitFor(State::ZoneState));
  // More frames show that the failed state stays settled and doesn't just pass through this
  // condition.
  drive.Frame(3);
  ASSERT_TRUE(WaitFor(State::ZoneState));
  states->RunState(State::CreditState);
  EXPECT_TRUE(WaitFor(State::CreditState));
}

TEST_F(GameStates, TheHistoryLeadsBackButNotToTheTitle) {
  for (State state : {State::ZoneState, State::CreditState, State::ZoneState}) {
    states->RunState(state);
    ASSERT_TRUE(WaitFor(state));
  }
  EXPECT_EQ(states->getStateHistory(), State::CreditState);
  // CreditState is a root state, so there is no way back from it to the ZoneState before it, and
  // the answer is Any. Of three entries the two calls together took off one.
  EXPECT_EQ(states->getStateHistory(), State::Any);
  EXPECT_EQ(states->getHistory().size(), 2u);
}

TEST_F(GameStates, ManySwitchesLeaveNothingBehind) {
  for (int i = 0; i < 200; ++i) {
    states->RunState(engine::Random::Range(0, 2) ? State::ZoneState : State::CreditState);
    // A pause of 0 to 29 frames lets the next call land at different points of a switch.
    drive.Frame(engine::Random::Range(0, 30));
  }
  states->RunState(State::CreditState);
  ASSERT_TRUE(
      drive.WaitFor([&] { return !states->nextState() && !TouchController::GetInstance()->IsLock(); }));
  EXPECT_LE(engine::Scene::FindComponents<BaseView>().size(), 2u);
}

TEST_F(GameStates, TheLoadingOverlayOutlivesShortPauses) {
  auto loading = LoadingController::GetInstance();
  struct Task : engine::Owner {
  } task, next;
  int shown = 0, hidden = 0;
  loading->AddLoadingTask(&task, [&] { ++shown; });
  EXPECT_TRUE(TouchController::GetInstance()->IsLock());
  drive.Run(0.5);
  loading->RemoveLoadingTask(&task, [&] { ++hidden; });
  drive.Run(0.1);
  // The next task comes 0.1 seconds after the first one ended. The overlay stays up, so shown
  // remains 1, and the first task's hide callback waits until this task is removed as well.
  loading->AddLoadingTask(&next);
  drive.Run(0.5);
  EXPECT_EQ(shown, 1);
  EXPECT_EQ(hidden, 0);
  loading->RemoveLoadingTask(&next);
  // New work while the overlay hides: touches stay off.
  ASSERT_TRUE(drive.WaitFor([&] { return hidden == 1; }));
  // No task has to be removed here: the overlay goes by itself and gives the lock back.
  loading->ShowLoading(0.3f);
  EXPECT_TRUE(TouchController::GetInstance()->IsLock());
  ASSERT_TRUE(drive.WaitFor([] { return !TouchController::GetInstance()->IsLock(); }));
}

}  // namespace
