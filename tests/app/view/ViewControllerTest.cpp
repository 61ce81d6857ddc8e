/*
 * Plays screens through the view controller and compares what happened, in order, with expected
 * lists. The sample views write the steps of their life to one shared vector and their ends to
 * another; the fixture empties both before a test, and tests empty them again between phases. A
 * test acts, runs frames until touches are unlocked, then looks at the lists, the stack and the
 * callbacks. Where no frame runs between a call and its check, the effect has to happen inside the
 * call.
 */
#include <gmock/gmock.h>

#include "app/LoadingController.h"
#include "app/TouchController.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "app/view/ViewLogic.h"
#include "engine/math/Random.h"
#include "engine/widgets/Button.h"
#include "support/AllocatedBytes.h"
#include "support/ScreenDrive.h"

namespace Sample {

std::vector<std::string> steps, ends;

// Notes the steps of its life.
class View : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  // The name of the scene object tells the views apart, as in "FirstView.load".
  void Note(const char* step) { steps.push_back(Object()->Name() + "." + step); }
  void OnLoad() override { Note("load"); }
  void Reset(const CV::ViewOptions&) override { Note("reset"); }
  void OnEnter() override { Note("enter"); }
  void OnEnterDidFinish() override { Note("entered"); }
  void OnExit() override { Note("exit"); }
  void OnExitDidFinish() override { Note("left"); }
  // Goes to a list of its own, so the exact lists of steps in the other tests need not mention it.
  void OnLeave() override {
    ends.push_back(Object()->Name());
    onLeave();
  }
  // Both transitions take time, which gives the tests a stretch in which to act in the middle of a
  // switch.
  engine::Routine OnTransitionIn() override { co_await engine::Seconds(0.2); }
  engine::Routine OnTransitionOut() override { co_await engine::Seconds(0.2); }
  void OnClickButton(engine::Ref<engine::SceneObject> button) override { Note(button->Name().c_str()); }
  bool OnBackButtonEvent() override {
    Note("back");
    return goesBack;
  }
  // While this is false the view notes a back press but lets it pass on to the next one.
  bool goesBack = false;
  engine::Action<> onLeave;
};
DESCRIBE(View, BaseView)

struct FirstView : View {
  static const engine::ClassInfo& Class();
};
DESCRIBE(FirstView, View)
struct SecondView : View {
  static const engine::ClassInfo& Class();
};
DESCRIBE(SecondView, View)
struct ThirdView : View {
  static const engine::ClassInfo& Class();
};
DESCRIBE(ThirdView, View)
struct PopupView : View {
  static const engine::ClassInfo& Class();
  // What lies under this view stays active, whereas SecondView, which doesn't set this, hides what
  // it covers.
  void Init() override { isOpaqueFullscreen = false; }
};
DESCRIBE(PopupView, View)

// Shows another one as soon as it comes to the front.
struct LeadingView : View {
  static const engine::ClassInfo& Class();
  void BecomeFront() override {
    // The flag is set before the push, so neither the push itself nor a later return to the front
    // can open a second popup.
    if (!std::exchange(_hasLed, true)) CV::ViewController::GetInstance()->PushView("PopupView");
  }
  bool _hasLed = false;
};
DESCRIBE(LeadingView, View)

// Has a mistake in one step of its life.
struct BrokenView : BaseView {
  static const engine::ClassInfo& Class();
  // Static, because a mistake in Init has to be chosen before there is a view to tell.
  static inline std::string mistake;
  void Try(const char* step) const {
    if (mistake == step) throw std::runtime_error(step);
  }
  void Init() override { Try("Init"); }
  void Reset(const CV::ViewOptions&) override { Try("Reset"); }
  void OnFocusIn() override { Try("OnFocusIn"); }
  void BecomeFront() override { Try("BecomeFront"); }
  void OnEnter() override { Try("OnEnter"); }
  engine::Routine OnTransitionIn() override {
    // Waits a frame first, so the mistake comes out of a routine that is already running and not
    // out of the call that starts it.
    co_await engine::NextFrame();
    Try("OnTransitionIn");
  }
  void OnEnterDidFinish() override { Try("OnEnterDidFinish"); }
  void OnFocusOut() override { Try("OnFocusOut"); }
  void OnExit() override { Try("OnExit"); }
  void OnExitDidFinish() override { Try("OnExitDidFinish"); }
  void Cleanup() override { Try("Cleanup"); }
};
DESCRIBE(BrokenView, BaseView)

}  // namespace Sample

// Ids that no state of the game has.
struct UserEditorState : CV::GameState {
  static const engine::ClassInfo& Class();
  bool OnEnter() override {
    CV::ViewController::GetInstance()->SwitchView("FirstView");
    return false;
  }
};
DESCRIBE(UserEditorState, CV::GameState)
struct ChangeProfileState : CV::GameState {
  static const engine::ClassInfo& Class();
  bool OnEnter() override {
    CV::ViewController::GetInstance()->SwitchView("SecondView");
    return false;
  }
};
DESCRIBE(ChangeProfileState, CV::GameState)

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Views : public testing::Test {
 protected:
  Views() {
    Sample::steps.clear();
    Sample::ends.clear();
  }
  // Hands over the list and leaves it empty, so the next look sees only what happened since.
  std::vector<std::string> TakeSteps() { return std::exchange(Sample::steps, {}); }
  std::vector<std::string> TakeEnds() { return std::exchange(Sample::ends, {}); }
  bool WaitUntilCalm() {
    // Touches are locked from the start of a switch or push until its transitions are over, so the
    // lock tells when the views have settled.
    return drive.WaitFor([] { return !TouchController::GetInstance()->IsLock(); });
  }

  ScreenDrive drive{{.draws = false}};
  engine::Ref<CV::ViewController> views = CV::ViewController::GetInstance();
};

TEST_F(Views, SwitchLetsTheOldScreenLeaveBeforeTheNewOneEnters) {
  int finished = 0;
  views->SwitchView("FirstView", {}, [&] { ++finished; });
  EXPECT_TRUE(TouchController::GetInstance()->IsLock());
  ASSERT_TRUE(WaitUntilCalm());
  EXPECT_THAT(TakeSteps(),
              ElementsAre("FirstView.load", "FirstView.reset", "FirstView.enter", "FirstView.entered"));

  views->SwitchView("SecondView", {}, [&] { ++finished; });
  ASSERT_TRUE(WaitUntilCalm());
  // The new screen is loaded and reset before the old one begins to exit, but it enters only after
  // the old one has left.
  EXPECT_THAT(TakeSteps(), ElementsAre("SecondView.load", "SecondView.reset", "FirstView.exit",
                                       "FirstView.left", "SecondView.enter", "SecondView.entered"));
  EXPECT_EQ(finished, 2);
  EXPECT_TRUE(views->_IsViewInCache("FirstView"));
}

TEST_F(Views, ACrossingScreenDoesNotWaitForTheOldOne) {
  views->SwitchView("FirstView");
  ASSERT_TRUE(WaitUntilCalm());
  TakeSteps();
  views->SwitchView("SecondView", {}, {}, CV::ViewController::SwitchMode::Cross);
  // No frame has run yet: with Cross, all of this happens inside the call, and only "entered" has
  // to wait for the transition.
  EXPECT_THAT(TakeSteps(), ElementsAre("SecondView.load", "SecondView.reset", "FirstView.exit",
                                       "FirstView.left", "SecondView.enter"));
  ASSERT_TRUE(WaitUntilCalm());
  EXPECT_TRUE(views->_IsViewInCache("FirstView"));
}

TEST_F(Views, ASwitchDuringASwitchReplacesIt) {
  views->SwitchView("FirstView");
  ASSERT_TRUE(WaitUntilCalm());
  TakeSteps();
  int finished = 0;
  views->SwitchView("SecondView", {}, [&] { ++finished; });
  // Few enough frames that FirstView is still on its way out when the third screen is asked for.
  drive.Frame(3);
  views->SwitchView("ThirdView", {}, [&] { ++finished; });
  ASSERT_TRUE(WaitUntilCalm());
  // SecondView is loaded and reset but never enters. FirstView exits only once, and its exit now
  // serves the switch to ThirdView.
  EXPECT_THAT(TakeSteps(),
              ElementsAre("SecondView.load", "SecondView.reset", "FirstView.exit", "ThirdView.load",
                          "ThirdView.reset", "FirstView.left", "ThirdView.enter", "ThirdView.entered"));
  // The callback of the replaced switch runs too, so whoever waits for it isn't left hanging.
  EXPECT_EQ(finished, 2);
  EXPECT_EQ(views->currentScene()->viewStack().size(), 1u);
}

TEST_F(Views, AnUnknownScreenChangesNothing) {
  ExpectError("View [NoSuchView]");
  views->SwitchView("FirstView");
  // Both unknown names arrive while the switch to FirstView is under way, and that switch must
  // still finish.
  views->SwitchView("NoSuchView");
  EXPECT_FALSE(views->PushView("NoSuchView"));
  ASSERT_TRUE(WaitUntilCalm());
  EXPECT_EQ(views->topView()->Object()->Name(), "FirstView");
}

TEST_F(Views, PushedScreensLieAboveAndHideWhatTheyCover) {
  views->SwitchView("FirstView");
  ASSERT_TRUE(WaitUntilCalm());
  auto first = views->topView();
  views->PushView("PopupView");
  // The lowest panel of the popup lies above the highest one of the first screen, and does so
  // before any frame is run.
  EXPECT_GT(views->topView()->GetPanelMinMaxDepth()->min, first->GetPanelMinMaxDepth()->max);
  ASSERT_TRUE(WaitUntilCalm());
  EXPECT_TRUE(first->Object()->Active());
  views->PushView("SecondView");
  ASSERT_TRUE(WaitUntilCalm());
  EXPECT_FALSE(first->Object()->Active());
  bool removed = false;
  views->PopView({}, CV::ViewAction::AutoDestroy, [&] { removed = true; });
  // The first screen is back at once, while SecondView still has its transition ahead, so there is
  // something to see behind it.
  EXPECT_TRUE(first->Object()->Active());
  ASSERT_TRUE(WaitUntilCalm());
  EXPECT_TRUE(removed);
  EXPECT_EQ(views->topView()->Object()->Name(), "PopupView");
}

TEST_F(Views, WhatAScreenOpenedEndsOnceByWhateverWayItIsLeft) {
  views->SwitchView("FirstView");
  ASSERT_TRUE(WaitUntilCalm());
  for (const char* name : {"PopupView", "SecondView"}) views->PushView(name);
  ASSERT_TRUE(WaitUntilCalm());
  // Makes sure that FirstView really is covered, since the end of a hidden screen is the case
  // tried below.
  ASSERT_FALSE(views->bottomView()->Object()->Active());
  views->PopView();
  EXPECT_THAT(TakeEnds(), ElementsAre("SecondView"));
  views->PushView("SecondView");
  ASSERT_TRUE(WaitUntilCalm());
  TakeSteps();

  views->SwitchView("ThirdView");
  // Everything open ends from the top down, inside the call and before any transition. SecondView
  // is listed again because it was pushed anew after its first end.
  EXPECT_THAT(TakeEnds(), ElementsAre("SecondView", "PopupView", "FirstView")) << "also where it is covered";
  views->SwitchView("FirstView");  // the third one is never seen
  EXPECT_THAT(TakeEnds(), ElementsAre("ThirdView"));
  ASSERT_TRUE(WaitUntilCalm());
  // The transitions have run by now and must not report any end a second time.
  EXPECT_THAT(TakeEnds(), IsEmpty());
  views->PreloadView("ThirdView");
  EXPECT_THAT(TakeEnds(), IsEmpty()) << "it opened nothing";
}

TEST_F(Views, AScreenEndsBeforeTheNextOneBegins) {
  views->SwitchView("FirstView");
  ASSERT_TRUE(WaitUntilCalm());
  TakeSteps();
  // Writes to steps instead of ends, so that the end can be placed among the other steps.
  views->topView().As<Sample::View>()->onLeave = [] { Sample::steps.emplace_back("ended"); };
  views->SwitchView("SecondView");
  // The old screen ends after the new one is loaded but before it is reset, so what OnLeave does
  // can't disturb what Reset sets up.
  EXPECT_THAT(TakeSteps(), ElementsAre("SecondView.load", "ended", "SecondView.reset", "FirstView.exit"));
}

TEST_F(Views, WhatIsPushedWhileAnotherComesToTheFrontEntersToo) {
  views->SwitchView("LeadingView");
  ASSERT_TRUE(WaitUntilCalm());
  // The stack is named from the bottom up. The popup was pushed from inside LeadingView's own
  // BecomeFront, in the middle of a switch, and must still become ready.
  EXPECT_EQ(views->currentScene()->_getViewStackName(), "LeadingView - PopupView - ");
  EXPECT_TRUE(views->topView()->IsReady());
}

TEST_F(Views, ButtonsEndInOneHandler) {
  auto view = views->CreateView("FirstView", {}, false, true);
  auto button = engine::SceneObject::Create("BTN_OK", view->Object())->AddComponent<engine::Button>();
  view->_InternalReset({}, false);
  // A second reset must not attach the handler again, or one click would be noted twice.
  view->_InternalReset({}, false);
  TakeSteps();
  button->onClick(button->Object());
  EXPECT_THAT(TakeSteps(), ElementsAre("FirstView.BTN_OK"));
}

TEST_F(Views, AMistakeInAScreenStopsNothingElse) {
  ExpectError("(BrokenView)");
  for (const char* mistake : {"Init", "Reset", "OnFocusIn", "BecomeFront", "OnEnter", "OnTransitionIn",
                              "OnEnterDidFinish", "OnFocusOut", "OnExit", "OnExitDidFinish", "Cleanup"}) {
    // All BrokenViews share the mistake. It is set before the first switch, so a view left open by
    // the round before also meets it on its way out; this gives the exit steps their turn.
    Sample::BrokenView::mistake = mistake;
    views->SwitchView("FirstView");
    ASSERT_TRUE(WaitUntilCalm()) << mistake;
    views->SwitchView("BrokenView");
    ASSERT_TRUE(WaitUntilCalm()) << mistake;
    views->PushView("SecondView");
    ASSERT_TRUE(WaitUntilCalm()) << mistake;
    EXPECT_EQ(views->topView()->Object()->Name(), "SecondView") << mistake;
    views->ClearCache(CV::ViewController::ClearLevel::All);
  }
}

TEST_F(Views, ABackPressGoesToWhoeverTakesItFirst) {
  auto* logic = ViewLogic::GetInstance();
  views->SwitchView("FirstView");
  ASSERT_TRUE(WaitUntilCalm());
  views->PushView("PopupView");
  ASSERT_TRUE(WaitUntilCalm());
  TakeSteps();
  // The press goes from the top view down to the one still visible below. Neither takes it, so the
  // answer is false.
  EXPECT_FALSE(logic->OnBackButtonEvent());
  EXPECT_THAT(TakeSteps(), ElementsAre("PopupView.back", "FirstView.back"));
  views->topView().As<Sample::View>()->goesBack = true;
  *ViewLogic::BackButtonAction = [] { Sample::steps.emplace_back("once"); };
  EXPECT_TRUE(logic->OnBackButtonEvent());
  // The first press used up the action, which comes before the views. This one reaches PopupView,
  // which takes it, so FirstView isn't asked.
  EXPECT_TRUE(logic->OnBackButtonEvent());
  EXPECT_THAT(TakeSteps(), ElementsAre("once", "PopupView.back"));

  *ViewLogic::BackButtonAction = [] { Sample::steps.emplace_back("forgotten"); };
  CV::GameStateController::GetInstance()->RunState(IGameState::State::UserEditorState);
  // A change of state drops an action that was still waiting, already inside the call, so it can't
  // fire on a screen it wasn't meant for.
  EXPECT_FALSE(*ViewLogic::BackButtonAction);
}

TEST_F(Views, BackBelongsToWhatLiesInFront) {
  auto* logic = ViewLogic::GetInstance();
  views->SwitchView("FirstView");
  ASSERT_TRUE(WaitUntilCalm());
  views->topView().As<Sample::View>()->goesBack = true;
  *ViewLogic::BackButtonAction = [] { Sample::steps.emplace_back("first's own"); };
  // The action set for FirstView is put aside while another screen covers it: the next press
  // reaches SecondView alone.
  views->PushView("SecondView");
  ASSERT_TRUE(WaitUntilCalm());
  TakeSteps();
  EXPECT_FALSE(logic->OnBackButtonEvent());
  EXPECT_THAT(TakeSteps(), ElementsAre("SecondView.back")) << "the first one can't be seen";
  *ViewLogic::BackButtonAction = [] { Sample::steps.emplace_back("second's own"); };
  // Brings back the action of FirstView and discards that of SecondView. Of the two presses below,
  // the first runs that action and the second goes to the view.
  views->PopView();
  ASSERT_TRUE(WaitUntilCalm());
  TakeSteps();
  EXPECT_TRUE(logic->OnBackButtonEvent());
  EXPECT_TRUE(logic->OnBackButtonEvent());
  EXPECT_THAT(TakeSteps(), ElementsAre("first's own", "FirstView.back"));
}

TEST_F(Views, WhatIsPushedDuringASwitchWaitsForTheNewScreen) {
  views->SwitchView("FirstView");
  ASSERT_TRUE(WaitUntilCalm());
  views->SwitchView("SecondView");
  drive.Frame(2);
  // There is no view to hand back yet, but the request is kept: PopupView is on the stack once
  // SecondView has entered.
  EXPECT_FALSE(views->PushView("PopupView"));
  auto withdrawn = views->CreateView("ThirdView");
  views->PushView(withdrawn);
  bool removed = false;
  // This view is withdrawn before its turn came. Its callback runs inside the call, and ThirdView
  // never gets onto the stack.
  views->PopView(withdrawn, CV::ViewAction::AutoDestroy, [&] { removed = true; });
  EXPECT_TRUE(removed);
  // The overlay is made at its first use. It has views of its own and leaves these alone.
  int task = 0;
  LoadingController::GetInstance()->ShowLoading(0.1f, [&] { ++task; });
  ASSERT_TRUE(WaitUntilCalm());
  EXPECT_EQ(task, 1);
  EXPECT_EQ(views->currentScene()->_getViewStackName(), "SecondView - PopupView - ");
  EXPECT_TRUE(views->topView()->IsReady());
}

TEST_F(Views, AScreenThatClosesUnderAnotherUncoversNothing) {
  views->SwitchView("FirstView");
  ASSERT_TRUE(WaitUntilCalm());
  auto first = views->topView();
  views->PushView("PopupView");
  auto popup = views->topView();
  ASSERT_TRUE(WaitUntilCalm());
  views->PushView("SecondView");
  ASSERT_TRUE(WaitUntilCalm());
  views->PopView(popup);
  // Closing the popup changes nothing for FirstView, as SecondView still lies over both. Only when
  // that one is popped does it come back.
  EXPECT_FALSE(first->Object()->Active());
  views->PopView();
  EXPECT_TRUE(first->Object()->Active());
}

TEST_F(Views, ALongPlayLeavesNothingBehind) {
  // With a fixed seed the same play is repeated, so a failure can be found again.
  engine::Random::Seed(7);
  using State = IGameState::State;
  auto* states = CV::GameStateController::GetInstance();
  const char* names[] = {"FirstView", "SecondView", "ThirdView", "PopupView"};
  // Touches alone don't tell enough here, as a state may still be waiting to begin.
  auto isCalm = [&] { return !states->nextState() && !TouchController::GetInstance()->IsLock(); };
  auto countObjects = [] {
    size_t all = 0;
    for (const auto& kind : engine::Scene::CountObjects()) all += kind.count;
    return all;
  };

  size_t objects = 0, bytes = 0;
  for (int round = 0; round < 4; ++round) {
    for (int i = 0; i < 300; ++i) {
      const auto& stack = views->currentScene()->viewStack();
      // One step in six changes the state. The others push or pop with even odds, about 5 in 12
      // each, but an empty stack leads to a push, since there is nothing to pick from.
      if (engine::Random::Range(0, 6) == 0)
        states->RunState(engine::Random::Range(0, 2) ? State::UserEditorState : State::ChangeProfileState);
      else if (engine::Random::Range(0, 2) || stack.empty())
        views->PushView(names[engine::Random::Range(0, 4)]);
      else
        views->PopView(stack[engine::Random::Range(0, static_cast<int>(stack.size()))]);
      drive.Frame(engine::Random::Range(0, 20));
    }
    ASSERT_TRUE(drive.WaitFor(isCalm));
    // Each round ends in the same state with the same single screen, or the counts below couldn't
    // be compared.
    states->RunState(State::UserEditorState);
    ASSERT_TRUE(drive.WaitFor(isCalm));
    drive.Run(1);
    EXPECT_FALSE(views->IsSwitchingView());
    EXPECT_EQ(views->currentScene()->_getViewStackName(), "FirstView - ");
    EXPECT_TRUE(views->topView()->IsReady());

    // Which views are cached depends on the dice, so they are cleared before anything is counted.
    views->ClearCache(CV::ViewController::ClearLevel::All);
    drive.Frame(2);
    // Drops the notes of the round so that they don't count as used memory. The list of ends keeps
    // growing and is covered by the margin below.
    TakeSteps();
    // The first round sets the measure, so the check below means something only from the second
    // round on.
    if (round == 0) objects = countObjects();
    EXPECT_EQ(countObjects(), objects);
    // Once the logs and tables of the first rounds have their size.
    if (round == 1) bytes = AllocatedBytes();
    // Two rounds, or 600 steps, lie between the measurements. 64 KiB is 65536 bytes, so a steady
    // loss of about 110 bytes a step would fail.
    if (round == 3) EXPECT_LT(AllocatedBytes(), bytes + 64 * 1024);
  }
}

}  // namespace
