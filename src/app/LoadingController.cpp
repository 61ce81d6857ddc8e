/*
 * Drives the loading overlay through Hidden, Showing, Shown and Hiding, according to the lock's
 * tasks and the state of the server requests. Adding or removing a task checks the state at once,
 * and OnUpdate checks it again each frame, which also catches requests that begin or end without a
 * call here. Callbacks wait in two lists until the overlay has reached the end they are meant for.
 */
#include "app/LoadingController.h"

#include <utility>

#include "app/TouchController.h"
#include "app/view/LoadingView.h"
#include "app/view/ViewController.h"
#include "engine/scene/Time.h"
#include "server/MRequestController.h"

DESCRIBE(LoadingController, engine::Component)

void LoadingController::AddLoadingTask(engine::Identity task, engine::Action<> onShowCompleted) {
  _loadingLock.AddLock(task);
  if (onShowCompleted) _onShowCompletedCallbacks.Add(std::move(onShowCompleted));
  _CheckChangeState();
}

void LoadingController::RemoveLoadingTask(engine::Identity task, engine::Action<> onHideCompleted) {
  _loadingLock.RemoveLock(task);
  if (onHideCompleted) _onHideCompletedCallbacks.Add(std::move(onHideCompleted));
  _CheckChangeState();
}

void LoadingController::ShowLoading(float loadingTime, engine::Action<> onHideCompleted) {
  _simpleLoadingTasks.push_back(std::make_unique<SimpleLoadingTask>(loadingTime));
  if (onHideCompleted) _onHideCompletedCallbacks.Add(std::move(onHideCompleted));
  // The task's address is its identity in the lock. It is held by pointer, so the address stays
  // the same when the vector grows.
  AddLoadingTask(_simpleLoadingTasks.back().get());
}

void LoadingController::OnUpdate() {
  _CheckChangeState();
  // Counts down so that erasing an entry doesn't make the loop skip the next one.
  for (size_t i = _simpleLoadingTasks.size(); i-- > 0;) {
    _simpleLoadingTasks[i]->remaining -= engine::Time::Delta();
    if (_simpleLoadingTasks[i]->remaining > 0) continue;
    // Moved out first: the task must outlive its place in the vector until the lock has let go of
    // it.
    auto done = std::move(_simpleLoadingTasks[i]);
    _simpleLoadingTasks.erase(_simpleLoadingTasks.begin() + static_cast<ptrdiff_t>(i));
    RemoveLoadingTask(done.get());
  }
}

bool LoadingController::_IsBusy() const {
  return _loadingLock.isLocked() || MRequestController::GetInstance()->IsBusy();
}

// While the overlay is on its way, this waits for its end: showing and hiding never overlap.
void LoadingController::_CheckChangeState() {
  bool busy = _IsBusy();
  // Work sets the clock back to 0, so the overlay stays up through a short gap between two tasks
  // instead of flickering.
  _idleTime = busy ? 0 : _idleTime + engine::Time::Delta();
  // An overlay that already is where it should be runs its waiting callbacks right away, since no
  // routine will come to do it.
  if (busy && _overlay == Overlay::Hidden)
    StartRoutine(_Show());
  else if (busy && _overlay == Overlay::Shown)
    _Run(_onShowCompletedCallbacks);
  else if (_idleTime > HideDelay && _overlay == Overlay::Shown)
    StartRoutine(_Hide());
  else if (_idleTime > HideDelay && _overlay == Overlay::Hidden)
    _Run(_onHideCompletedCallbacks);
}

engine::Routine LoadingController::_Show() {
  _overlay = Overlay::Showing;
  // Done before the view is looked up, so touches are off even without a view.
  TouchController::GetInstance()->DisableTouch(this);
  if (auto view = CV::ViewController::GetInstance()->GetLoadingView().As<LoadingView>()) {
    view->SetActive(true);
    co_await view->Show();
  }
  _overlay = Overlay::Shown;
  _Run(_onShowCompletedCallbacks);
}

engine::Routine LoadingController::_Hide() {
  _overlay = Overlay::Hiding;
  auto view = CV::ViewController::GetInstance()->GetLoadingView().As<LoadingView>();
  if (view && view->Running()) {
    co_await view->Hide();
    view->SetActive(false);
  }
  // The overlay counts as Hiding for one more frame, also without a view. Work that arrives in it
  // starts no second routine and is picked up by the check below.
  co_await engine::NextFrame();
  _overlay = Overlay::Hidden;
  _Run(_onHideCompletedCallbacks);
  // Touches stay off when there is new work.
  if (_IsBusy())
    _CheckChangeState();
  else
    TouchController::GetInstance()->EnableTouch(this);
}

void LoadingController::_Run(engine::ActionList<>& callbacks) {
  // The list is emptied before it runs, so callbacks added by a callback wait for the next run and
  // none runs twice.
  if (!callbacks.Empty()) std::exchange(callbacks, {})();
}
