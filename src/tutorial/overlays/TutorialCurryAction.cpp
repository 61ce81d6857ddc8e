/*
 * Turns a chain of small calls into a queue of steps and plays it on an overlay. Building the
 * chain just stores functions; `Run` hands a copy to a new overlay, whose `Next` takes out and
 * runs one step at a time. A step calls `Next` right after its work, or leaves that to a timer,
 * the end of a message or a press. The closing steps don't call it, so what is queued behind them
 * stays unplayed.
 */
#include "tutorial/overlays/TutorialCurryAction.h"

#include "app/view/ViewController.h"
#include "engine/widgets/Button.h"
#include "tutorial/TutorialController.h"

using Chain = TutorialCurryAction;
using CV::ViewController;
using engine::Ref;
using Thing = TutorialOverlay::Thing;

DESCRIBE(TutorialGenerialView, TutorialOverlay)

Chain& Chain::_Add(Step step) {
  _actionList.push_back(std::move(step));
  return *this;
}

Chain& Chain::Do(Step action) {
  return _Add([action = std::move(action)](View& view) {
    action(view);
    view.Next();
  });
}

Chain& Chain::SetBlocker(bool active) {
  return Do([active](View& view) { view.SetFullScreenBlocker(active); });
}

Chain& Chain::BringColorLayer() {
  return Do([](View& view) { view.StartRoutine(view.BringColorLayerTop()); });
}

Chain& Chain::HideColorLayer() {
  return Do([](View& view) { view.StartRoutine(view.HideColorLayer()); });
}

Chain& Chain::WaitForSecond(float s) {
  return _Add([s](View& view) { view.StartRoutine(view.StartTimer(s)); });
}

Chain& Chain::Message(std::string messageKey, bool fadeIn, bool fadeOut) {
  return _Add([=](View& view) { view.PlayMessage(messageKey, {&view, &View::Next}, fadeIn, fadeOut); });
}

// ---- Pointing

Chain& Chain::AddArrow(engine::Vector3 pos) {
  return Do([pos](View& view) {
    engine::Destroy(view._arrow);
    view._arrow = view.AddArrow(false, view.Object(), pos);
  });
}

Chain& Chain::MakeButtonAndArrow(Control target) {
  return _Add([target = std::move(target)](View& view) {
    // The chain waits here until the control is at rest and its clone is up, so a
    // `WaitClickButton` behind it has something to press.
    view.PointAtClone(target, [&view](Thing clone) {
      if (Thing mark = clone->Find("SELECTED_ICON")) mark->SetActive(false);
      view.Next();
    });
  });
}

Chain& Chain::MakeDialogOKButton() {
  return MakeButtonAndArrow(TutorialOverlay::DialogOK);
}

Chain& Chain::MakeColliderWithArrow(Control target, bool rewriteEvent) {
  // Goes on at once, without waiting for the control to be found.
  return Do([=](View& view) { view.PointAtCopy(target, rewriteEvent); });
}

Chain& Chain::MakeHole(Control target) {
  return Do([target = std::move(target)](View& view) { view.PointThroughHole(target); });
}

Chain& Chain::MakeHole(engine::Vector2 pos, engine::Vector2 size) {
  auto addMask = [=](View& view) {
    view.AddMask(pos, size, true);
    view.StartRoutine(view.FadeMaskIn(0.5f, View::animationDuration));
  };
  return Do(addMask).AddArrow({pos - View::ArrowTip, 0}).FreeClick();
}

Chain& Chain::WaitClickButton() {
  return _Add([](View& view) { view.SetOnClick({&view, &View::Next}); });
}

// ---- Ends

Chain& Chain::ClickDialogOK() {
  return _Add([](View& view) {
    view.When(TutorialOverlay::DialogOK, [](Thing ok) { ok->GetComponent<engine::Button>()->onClick(ok); });
  });
}

Chain& Chain::CallTutorialStepApi(int32_t hero_id) {
  return Do([hero_id](View&) { TutorialController::ReportStep(hero_id); }).NextStep();
}

Chain& Chain::NextStep() {
  return _Add([](View&) { TutorialController::GetInstance()->NextStep(); });
}

Ref<TutorialGenerialView> Chain::Run() const {
  auto views = ViewController::GetInstance();
  // Walks over a copy of the stack, because `PopView` changes it.
  for (const Ref<BaseView>& old : std::vector(views->currentScene()->viewStack()))
    if (old.As<View>()) views->PopView(old);
  // The new overlay gets a copy, so the chain may be a temporary, and `Run` can be called on it
  // again.
  const Ref<BaseView> view =
      views->CreateView("TutorialGenerialView", {{"actionQueue", std::make_shared<Chain>(*this)}});
  views->PushView(view);
  return view.As<View>();
}

// ---- The overlay

void TutorialGenerialView::Reset(const CV::ViewOptions& options) {
  if (auto chain = options.Get<std::shared_ptr<Chain>>("actionQueue")) _actionQueue = *chain;
}

engine::Routine TutorialGenerialView::OnTransitionIn() {
  Next();
  co_return;
}

void TutorialGenerialView::Next() {
  std::deque<Chain::Step>& actions = _actionQueue._actionList;
  // A timer or message that ends while the overlay is leaving plays nothing more.
  if (actions.empty() || _InternalIsInExitingStates()) return;
  // Taken out of the queue before it runs, as the action may call `Next` itself and pop the
  // following one.
  const Chain::Step action = std::move(actions.front());
  actions.pop_front();
  action(*this);
}

engine::Routine TutorialGenerialView::StartTimer(float s) {
  co_await engine::Seconds(s);
  Next();
}

void TutorialGenerialView::OnClickButton(Thing) {
  // Emptied before the call: a second press does nothing, and a callback set by the steps that
  // follow isn't wiped.
  std::exchange(_onClickCB, {})();
}
