/*
 * Takes a screen through its life: init, reset with options, entering, leaving and finish. The
 * transition routines move _viewState on through _Report, which runs the hook, then tells the
 * scene above, then runs a callback set for that state. _viewState guards against overlap: a
 * routine that resumes after its transition goes on only if the state is still the one it set.
 * _isInUse, set at each reset, pairs that reset with a single OnLeave.
 */
#include "app/view/BaseView.h"

#include <algorithm>

#include "app/ApplicationControl.h"
#include "app/view/BaseScene.h"
#include "app/view/ViewController.h"
#include "engine/platform/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/system/Watchdog.h"

using CV::ViewState;
using engine::Panel;
using engine::Ref;
using engine::Routine;

DESCRIBE(BaseView, CachedBehaviour)
DESCRIBE(EmptyView, BaseView)

void BaseView::_LogHook(const char* hook) const {
  if (Watchdog::LogView())
    engine::Log::Info(std::string("BaseView::") + hook + " (" + Object()->Name() + ") [" +
                      std::to_string(Object().GetIdentity().slot) + "]");
}

void BaseView::_LogFocus(const char* hook, const char* color) const {
  if (Watchdog::LogView())
    engine::Log::Info(std::string("<b><color=") + color + ">BaseView::" + hook + "( " + Object()->Name() +
                      " )</color></b>");
}

void BaseView::OnLoad() {
  _LogHook("OnLoad");
}
void BaseView::Init() {
  _LogHook("Init");
}
void BaseView::Reset(const CV::ViewOptions&) {
  _LogHook("Reset");
}
void BaseView::Cleanup() {
  _LogHook("Cleanup");
}
void BaseView::OnEnter() {
  _LogHook("OnEnter");
}
void BaseView::OnExit() {
  _LogHook("OnExit");
}
void BaseView::OnEnterDidFinish() {
  _LogHook("OnEnterDidFinish");
}
void BaseView::OnExitDidFinish() {
  _LogHook("OnExitDidFinish");
}
void BaseView::OnFocusIn() {
  _LogFocus("OnFocusIn", "yellow");
}
void BaseView::OnFocusOut() {
  _LogFocus("OnFocusOut", "green");
}
void BaseView::BecomeFront() {
  _LogFocus("BecomeFront", "yellow");
}
void BaseView::BecomeBehind() {
  _LogFocus("BecomeBehind", "green");
}

void BaseView::OnDestroyed() {
  _LogFocus("OnDestroy", "red");
  if (auto controller = CV::ViewController::GetExisting()) controller->OnViewDestroyed();
}

Routine BaseView::OnTransitionIn() {
  return DoTransition_Appear();
}
Routine BaseView::OnTransitionOut() {
  return DoTransition_Disappear();
}

CV::ViewComponentState BaseView::GetComponentState(CV::ViewComponent component) {
  switch (component) {
    case CV::ViewComponent::Header:
      return headerComponent;
    case CV::ViewComponent::Footer:
      return footerComponent;
    case CV::ViewComponent::TitleBar:
      return titleBarComponent;
    case CV::ViewComponent::Banner:
      return bannerComponent;
  }
  return CV::ViewComponentState::DontCare;
}

// Header and Banner have no options of their own, so an empty value is passed on for them.
engine::Value BaseView::GetComponentOptions(CV::ViewComponent component) {
  if (component == CV::ViewComponent::TitleBar) return titleBarOptions;
  if (component == CV::ViewComponent::Footer) return footerOptions;
  return {};
}

void BaseView::AddView(Ref<BaseView> view) {
  view->SetParent(Object());
}

// Only a direct child is detached; for any other view the parent stays and an error is logged.
void BaseView::RemoveView(Ref<BaseView> view) {
  if (!view) return;
  if (view->Object()->Parent() == Object())
    view->SetParent({});
  else
    Watchdog::LogError("BaseView::RemoveSubView Error, Parent of " + view->Object()->Name() + " is not THIS");
}

void BaseView::SetParent(Ref<engine::SceneObject> parent) {
  Object()->SetParent(parent, engine::SceneObject::Keep::Local);
}

Ref<CV::BaseScene> BaseView::parentScene() const {
  return Object()->GetComponentAbove<CV::BaseScene>();
}

void BaseView::SetViewStateChangeCallback(ViewState state, engine::Action<> callback) {
  // There is one callback per state: a later one replaces it, and _RunCallback uses it up.
  _stateChangeCallbacks[state] = std::move(callback);
}

void BaseView::AdjustPanelDepth(int offset, bool ignoreSelf) {
  for (const Ref<Panel>& panel : Object()->GetComponentsBelow<Panel>(true))
    if (!ignoreSelf || panel->Object() != Object()) panel->SetDepth(panel->Depth() + offset);
}

std::optional<BaseView::DepthRange> BaseView::GetPanelMinMaxDepth() const {
  auto panels = Object()->GetComponentsBelow<Panel>(true);
  if (panels.empty()) return std::nullopt;
  auto [min, max] = std::ranges::minmax(panels, {}, &Panel::Depth);
  return DepthRange{min->Depth(), max->Depth()};
}

void BaseView::AutoSetupUIEventHandler(Ref<engine::SceneObject> obj) {
  // Buttons that have a handler keep it alone, so running this again doesn't add a second one.
  for (const Ref<engine::Button>& button : obj->GetComponentsBelow<engine::Button>(true))
    if (button->onClick.Empty()) button->onClick.Add({this, &BaseView::OnClickButton});
}

void BaseView::_InternalInit() {
  _viewState = ViewState::Init;
  Ref<Panel> panel = Object()->GetComponent<Panel>();
  bool createsPanel = autoCreateUIPanel && !panel;
  if (createsPanel) panel = Object()->AddComponent<Panel>();
  // The value 3000 leaves the panel's queue number as it is.
  if (explicitRenderQueue != 3000 && panel) panel->SetOwnQueueNumber(explicitRenderQueue);
  if (autoCreateCollider)
    Object()->AddComponent<engine::TouchArea>()->SetBox(
        {}, {SymbolicConstant::WidaCamWidth, SymbolicConstant::WidaCamHeight});
  Init();
  // Runs after Init, so panels made there are included. The new panel keeps its depth while those
  // below it move up by one: children at 0 and 2 go to 1 and 3.
  if (createsPanel) AdjustPanelDepth(1, true);
}

void BaseView::_InternalReset(const CV::ViewOptions& options, bool subView) {
  // A view that is reset while still in use first gets OnLeave for its old use, before the new
  // options replace the ones that hook may read.
  _InternalLeave();
  _isInUse = true;
  _viewOptions = options;
  _viewState = ViewState::Reset;
  isSubView = subView;
  Object()->SetLocalScale({1, 1, 1});
  if (autoSetupUIEvent) UpdateUIEventHandler();
  Reset(options);
}

void BaseView::_InternalLeave() {
  // The flag is cleared before the hook runs. However many of LeaveAllViews, PopView and the
  // OnExit report come by, and even if the hook leads back here, OnLeave runs once per reset.
  if (std::exchange(_isInUse, false)) _InternalCall(&BaseView::OnLeave);
}

void BaseView::_InternalCleanup() {
  _InternalCall(&BaseView::Cleanup);
}

// An exception from a hook is reported and goes no further, so the steps after it, such as telling
// the scene or removing the view, still take place.
void BaseView::_InternalCall(void (BaseView::*hook)()) {
  try {
    (this->*hook)();
  } catch (...) {
    engine::ReportError(this);
  }
}

// A screen may be told to leave while it is still on its way in.
Routine BaseView::_InternalTransitionIn(Ref<BaseView> view) {
  if (!view || !view->Object()->ActiveInScene() || view->_InternalIsInExitingStates()) {
    co_await engine::NextFrame();
    co_return;
  }
  view->_Report(ViewState::OnEnter);
  // The hooks and callbacks run by the report may have destroyed the view, so the reference is
  // tested again after it and after the wait.
  if (view) co_await view->StartRoutine(view->OnTransitionIn());
  // If the view began to leave meanwhile, its state has moved on; reporting here would set it back
  // to an entered one.
  if (view && view->_viewState == ViewState::OnEnter) view->_Report(ViewState::OnEnterDidFinish);
}

Routine BaseView::_InternalTransitionOut(Ref<BaseView> view) {
  if (!view || !view->Object()->ActiveInScene() || view->_InternalIsInExitingStates()) {
    co_await engine::NextFrame();
    co_return;
  }
  view->_Report(ViewState::OnExit);
  if (view) co_await view->StartRoutine(view->OnTransitionOut());
  // DoDisappear may have finished the view during the transition. Going on would remove it a
  // second time.
  if (!view || view->_viewState != ViewState::OnExit) co_return;
  view->_Report(ViewState::OnExitDidFinish);
  view->_Finish();
}

// The reports of a normal exit without OnTransitionOut, all within this call. It also works for an
// inactive view.
void BaseView::DoDisappear() {
  _Report(ViewState::OnExit);
  _Report(ViewState::OnExitDidFinish);
  _Finish();
}

bool BaseView::_InternalIsTransitioningOut() const {
  return _viewState == ViewState::OnExit || _viewState == ViewState::OnExitDidFinish;
}

bool BaseView::_InternalIsInExitingStates() const {
  return _InternalIsTransitioningOut() || _viewState == ViewState::Finish;
}

// A view on its way out still counts as entered until it reports OnExitDidFinish.
bool BaseView::_InternalIsEntered() const {
  return _viewState == ViewState::OnEnter || _viewState == ViewState::OnEnterDidFinish ||
         _viewState == ViewState::OnExit;
}

void BaseView::_Report(ViewState state) {
  // The state is set before the hook, so that the hook and all it calls see the new one.
  _viewState = state;
  switch (state) {
    case ViewState::OnEnter:
      _InternalCall(&BaseView::OnEnter);
      break;
    case ViewState::OnEnterDidFinish:
      _InternalCall(&BaseView::OnEnterDidFinish);
      break;
    case ViewState::OnExit:
      _InternalLeave();
      _InternalCall(&BaseView::OnExit);
      break;
    case ViewState::OnExitDidFinish:
      _InternalCall(&BaseView::OnExitDidFinish);
      break;
    default:
      break;
  }
  _TellScene(state);
  // The Finish callback is held back: _Finish runs it after RemoveView, so whoever popped the view
  // hears of it when it has been removed.
  if (state != ViewState::Finish) _RunCallback(state);
}

void BaseView::_Finish() {
  _Report(ViewState::Finish);
  CV::ViewController::GetInstance()->RemoveView(this);
  _RunCallback(ViewState::Finish);
}

void BaseView::_RunCallback(ViewState state) {
  auto found = _stateChangeCallbacks.find(state);
  if (found == _stateChangeCallbacks.end()) return;
  // Taken out of the map before the call, so that the callback can set a new one for the same
  // state.
  engine::Action<> callback = std::move(found->second);
  _stateChangeCallbacks.erase(found);
  callback();
}

void BaseView::_TellScene(ViewState state) {
  // A view with no scene above it reports to nobody.
  if (auto scene = parentScene()) scene->_InternalOnViewEvent(this, state);
}

void BaseView::OnEnabled() {
  _LogFocus("OnEnable", "yellow");
  // Only the scene is told; _viewState stays, so a covered view that is shown again is still in
  // the state it had.
  if (!ApplicationControl::IsQuit()) _TellScene(ViewState::OnEnable);
}

void BaseView::OnDisabled() {
  _LogFocus("OnDisable", "green");
  if (!ApplicationControl::IsQuit()) _TellScene(ViewState::OnDisable);
}
