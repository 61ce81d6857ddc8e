#pragma once

#include "app/state/Fsm.h"
#include "app/state/IGameState.h"
#include "app/state/StateOptions.h"
#include "app/view/ViewController.h"
#include "tutorial/TutorialController.h"
#include "tutorial/overlays/TutorialCurryAction.h"

// The steps of one flow, "step1" to "stepN". It moves only when the controller starts another.
class TutorialStateControl : public FSM {
 public:
  using TutorialFlow = ::TutorialFlow;
  explicit TutorialStateControl(TutorialFlow flow);

  bool StartStep(int32_t step);  // false past the last one, which is left then
  void Stop();
  int32_t StepCount() const { return stateCount(); }

 private:
  template <class... Steps>
  void _AddSteps();
};

// A step: a routine that waits for the screen which it teaches, and lays an overlay over it. It never ends by
// itself. When it is left, its routine stops, and its overlays, guide and dialog go.
class TutorialStateBase : public FSMState {
 public:
  TutorialStateBase();

  void OnEnter(FSM& fsm) override;
  void OnExit(FSM& fsm) override;
  virtual engine::Routine RunStep() = 0;

 protected:
  using State = IGameState::State;
  using Chain = TutorialCurryAction;
  using Routine = engine::Routine;

  static TutorialController& Controller() { return *TutorialController::GetInstance(); }
  static CV::ViewController& Views() { return *CV::ViewController::GetInstance(); }
  static TutorialOverlay::Control Tab(const std::string& name) {
    return {"FooterView", "FOOTER/MAIN/" + name};
  }

  // All waits also outlast any dialog. Those that switch close the canvas screens first.
  static Routine WaitingForGameState(State state, bool forceChangeState, StateOptions options = {});
  static Routine WaitingForView(std::string viewName, bool forceSwitchView = false);
  static bool IsAtRest(const std::string& viewName);  // it has entered, and no dialog is open
  static Routine WaitingForViewExit(std::string viewName);
  static Routine WaitingForDialogs();
  static Routine RunState(State state, StateOptions options = {});  // also when it runs already
  // Begins the step again if the game leaves the state.
  static Routine RetryingOutside(State state);

  template <class Overlay>
  static engine::Ref<Overlay> Push(const CV::ViewOptions& options = {}) {
    const engine::Ref<BaseView> view = Views().CreateView(std::string(Overlay::Class().name), options);
    Views().PushView(view);
    return view.As<Overlay>();
  }
  // Dims the screen, and goes on to the next step when a clone of the control is pressed.
  static void PointOnwards(const TutorialOverlay::Control& control, const char* messageKey = nullptr);
  // The guide of the canvas says a text, a line for each tap.
  Routine Talk(std::string messageKey);
  static void CloseOverlays();

  engine::Ref<engine::SceneObject> _shown;  // a guide or a picture of the canvas, which goes with the step

 private:
  Routine _RunStep();
};
