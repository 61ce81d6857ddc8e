/*
 * Builds each flow as a state machine of numbered steps and gives the steps the waits and pointers
 * they share. Entering a step starts a routine on the controller, which waits until no overlay is
 * left and then runs the step's RunStep. Leaving a step stops every routine of the controller,
 * closes the overlays and removes the one object held in _shown. The waits poll once a frame, and
 * most of them hold while a dialog is open, so that a lesson doesn't start beneath it.
 */
#include "tutorial/steps/TutorialStateControl.h"

#include <algorithm>

#include "app/resource/ResourceManager.h"
#include "app/state/SettledState.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/tutorial/Tutorial_Mei.h"
#include "tutorial/steps/Steps.h"
#include "ui/dialog/DialogOrder.h"

using engine::NextFrame;
using engine::Ref;
using engine::Routine;

namespace {

// Used both to add a step and to start it, so the two can't drift apart.
std::string NameOfStep(int32_t number) {
  return "step" + std::to_string(number);
}

CV::GameStateController& States() {
  return *CV::GameStateController::GetInstance();
}

// Filters a copy of the scene's stack, which lets CloseOverlays pop views while it walks the list.
std::vector<Ref<BaseView>> Overlays() {
  std::vector<Ref<BaseView>> views = CV::ViewController::GetInstance()->currentScene()->viewStack();
  std::erase_if(views, [](const Ref<BaseView>& view) { return !view.As<TutorialOverlay>(); });
  return views;
}

}  // namespace

// ---- The flows

template <class... Steps>
void TutorialStateControl::_AddSteps() {
  for (const auto& step : {std::shared_ptr<FSMState>(std::make_shared<Steps>())...}) {
    // The number is the step's place in the list: TutorialStepShopMain stands eleventh in Basic
    // and becomes "step11". Putting a step in shifts the numbers of all behind it, and the
    // controller's step constants have to follow.
    step->name = NameOfStep(stateCount() + 1);
    AddState(step);
  }
}

TutorialStateControl::TutorialStateControl(TutorialFlow flow) : FSM(true) {
  if (flow == TutorialFlow::Basic)
    _AddSteps<TutorialStepSelectHro, TutorialStepHello, TutorialStepSkipConfirm, TutorialStepClickAdventure,
              TutorialStepTalkWorld, TutorialStepAdventureMap, TutorialStepAdventureExplorer,
              TutorialStepBattle, TutorialStepBasicEnd, TutorialStepClickShop, TutorialStepShopMain,
              TutorialStateSelectCharactor, TutorialStateSelectCharaReinfoece,
              TutorialStateSelectTutorReinfoece, TutorialStateTutorReinfoceMain, TutorialStepEndMyPage>();
  if (flow == TutorialFlow::Growth)
    _AddSteps<TutorialStepGrowthStart, TutorialStepClickTutorTeam, TutorialStepEditTutorTeam,
              TutorialStepClickBred, TutorialStepBredStory, TutorialStepGrowthEntry, TutorialStepGrowthMain,
              TutorialStepGrowthEnd>();
  if (flow == TutorialFlow::Pvp) _AddSteps<TutorialStepPvpStart, TutorialStepClickRanking>();
  if (flow == TutorialFlow::Other) _AddSteps<TutorialStepOtherStart>();
}

// A number past the last step stops the flow and gives false: with two steps, 3 does so. Below 1
// nothing is started, yet the result is true.
bool TutorialStateControl::StartStep(int32_t step) {
  if (step > StepCount()) {
    Stop();
    return false;
  }
  if (step >= 1) RunState(NameOfStep(step));
  return true;
}

void TutorialStateControl::Stop() {
  // Calls the exit work directly, as no other step follows that would replace this one.
  if (currentState()) currentState()->OnExit(*this);
}

// ---- A step

TutorialStateBase::TutorialStateBase() : FSMState("") {
  SetIsCompleted(false);
}

void TutorialStateBase::OnEnter(FSM&) {
  // Started on the controller and not on the step, because OnExit stops whatever runs there, the
  // battle's watch included.
  Routine::Start(&Controller(), _RunStep());
}

Routine TutorialStateBase::_RunStep() {
  do {
    co_await NextFrame();
  } while (!Overlays().empty());
  co_await RunStep();
}

// The routines are stopped first, so that none can push a new overlay after the old ones are
// closed. The touch flag is set back because a step may be stopped between switching it on and
// off.
void TutorialStateBase::OnExit(FSM&) {
  Routine::StopAllOf(&Controller());
  CloseOverlays();
  *TutorialBaseView::skip_touche_conttolle = 0;
  // A dialog has to leave through its own PopOut; anything else is simply destroyed.
  if (const auto dialog = _shown ? _shown->GetComponent<KOVA_DialogBase>() : nullptr)
    dialog->PopOut();
  else
    engine::Destroy(_shown);
}

void TutorialStateBase::CloseOverlays() {
  for (const Ref<BaseView>& overlay : Overlays()) Views().PopView(overlay);
}

// ---- Waits

Routine TutorialStateBase::WaitingForDialogs() {
  while (DialogOrder::Top()) co_await NextFrame();
}

// A state that is asked for while another is pending would be dropped.
Routine TutorialStateBase::RunState(State state, StateOptions options) {
  while (!CV::IsStateSettled() || DialogOrder::Top()) co_await NextFrame();
  KOVA_Manager::Instance()->ViewDelete();
  States().RunState(state, options);
}

// Meant to run beside a step. Whoever starts it must stop it before leaving the state on purpose,
// or the step begins again.
Routine TutorialStateBase::RetryingOutside(State state) {
  while (States().IsHeadingFor(state)) co_await NextFrame();
  Controller().RetryStep();
}

Routine TutorialStateBase::WaitingForGameState(State state, bool forceChangeState, StateOptions options) {
  for (;; co_await NextFrame()) {
    // Looks again every frame, so a request that came to nothing is made anew. Without force it
    // waits for something else to bring the state. The options count only if the request is made
    // here.
    if (!States().IsHeadingFor(state)) {
      if (forceChangeState && CV::IsStateSettled()) co_await RunState(state, options);
    } else if (CV::IsStateSettled() && !Views().IsSwitchingView() && !DialogOrder::Top()) {
      co_return;
    }
  }
}

Routine TutorialStateBase::WaitingForView(std::string viewName, bool forceSwitchView) {
  if (forceSwitchView) {
    co_await WaitingForDialogs();
    // The switch is asked for once, after the dialogs are gone, and not at all if the view is
    // already current.
    if (!Views().currentView() || Views().currentView()->Object()->Name() != viewName) {
      KOVA_Manager::Instance()->ViewDelete();
      Views().SwitchView(viewName);
    }
  }
  while (!IsAtRest(viewName)) co_await NextFrame();
}

bool TutorialStateBase::IsAtRest(const std::string& viewName) {
  const Ref<BaseView> view = Views().GetView(viewName);
  // At rest means running, ready and no longer sliding: a view still half a unit from its place
  // doesn't count. An open dialog makes this false for every view.
  return view && view->Running() && view->IsReady() && view->Object()->LocalPosition().Length() < 0.00001f &&
         !DialogOrder::Top();
}

// Looks the view up once, at the start. If it isn't there yet the wait is over at once, so wait
// for the view to appear before waiting for it to leave.
Routine TutorialStateBase::WaitingForViewExit(std::string viewName) {
  const Ref<BaseView> view = Views().GetView(viewName);
  while (view && view->Object()->ActiveInScene()) co_await NextFrame();
}

// ---- What many steps do

void TutorialStateBase::PointOnwards(const TutorialOverlay::Control& control, const char* messageKey) {
  // Sets the chain going and returns at once. The player's tap brings the next step, so a step
  // calls this last.
  Chain chain;
  chain.BringColorLayer().WaitForSecond(0.5f);
  if (messageKey) chain.Message(messageKey);
  chain.MakeButtonAndArrow(control).WaitClickButton().NextStep().Run();
}

Routine TutorialStateBase::Talk(std::string messageKey) {
  co_await WaitingForDialogs();
  // Stays in _shown after the last page, and OnExit removes it; the caller has to move the flow
  // on.
  _shown = CV::ResourceManager::GetInstance()->Load("Tutorial_Mei")->Make();
  const Ref<Tutorial_Mei> guide = _shown->GetComponent<Tutorial_Mei>();
  // Shared with the click handler, which may outlive this routine when the step is stopped.
  const auto taps = std::make_shared<size_t>(0);
  guide->ClickEvent([taps] { ++*taps; });
  const std::vector<std::string> pages = TutorialBaseView::PagesOf(messageKey);
  for (size_t page = 0; page < pages.size(); ++page) {
    guide->SetText(pages[page]);
    co_await NextFrame();
    // The last page is tested first, so a single page gets Teach. Three pages get HandUp, Normal
    // and Teach.
    guide->MeiChange(page + 1 == pages.size() ? TutorialMeiType::Teach
                     : page == 0              ? TutorialMeiType::HandUp
                                              : TutorialMeiType::Normal);
    // Set back to zero for each page, so that a tap made before the wait doesn't turn the page.
    for (*taps = 0; *taps == 0;) co_await NextFrame();
  }
}
