/*
 * Keeps a stack of screens and carries out what each push, pop or change of view state means for
 * the others. A push places the view's panels above all present ones, runs the focus hooks and
 * starts the transition. The view then reports its progress to _InternalOnViewEvent, which hides
 * or shows what lies below and takes the view off the stack once it has left. The back key's
 * action is shared through ViewLogic: it is parked in a page while another covers it. Hooks can
 * change the stack, so loops that run them walk a copy.
 */
#include "app/view/BaseScene.h"

#include <algorithm>
#include <ranges>

#include "app/view/ViewController.h"
#include "app/view/ViewLogic.h"
#include "ui/PsdUITools.h"
#include "ui/dialog/DialogOrder.h"
#include "ui/dialog/PopupDialogView.h"

namespace CV {

using engine::Panel;
using engine::Ref;
using engine::Routine;

DESCRIBE(BaseScene, CachedBehaviour)

void BaseScene::Init(Ref<BaseScene> stationaryScene, Ref<engine::SceneObject> sceneRoot) {
  _stationaryScene = stationaryScene;
  _sceneRoot = sceneRoot;
}

void BaseScene::Reset() {
  _viewStack.clear();
}

// A null view gives -1 even if the stack holds an empty entry.
int BaseScene::_IndexOf(Ref<BaseView> view) const {
  auto found = std::ranges::find(_viewStack, view);
  return view && found != _viewStack.end() ? static_cast<int>(found - _viewStack.begin()) : -1;
}

bool BaseScene::IsInViewStack(Ref<BaseView> view) const {
  return _IndexOf(view) >= 0;
}

// With A below B and B already leaving, this is A; it is null once all are leaving.
Ref<BaseView> BaseScene::topView() const {
  for (size_t i = _viewStack.size(); i-- > 0;)
    if (_viewStack[i] && !_viewStack[i]->_InternalIsInExitingStates()) return _viewStack[i];
  return {};
}

// The next one that is no dialog: those have a back key of their own.
Ref<BaseView> BaseScene::_PageBelow(size_t place) const {
  // The search starts just beneath `place`: the stack's size covers the whole stack, a view's
  // index only what lies under that view.
  while (place-- > 0) {
    const Ref<BaseView>& view = _viewStack[place];
    if (view && !view->_InternalIsInExitingStates() && !view.As<PopupDialogView>()) return view;
  }
  return {};
}

Ref<BaseView> BaseScene::bottomView() const {
  return _viewStack.empty() ? Ref<BaseView>() : _viewStack.front();
}

Ref<BaseView> BaseScene::GetView(const std::string& viewName) const {
  for (const Ref<BaseView>& view : _viewStack)
    if (view && view->Object()->Name() == viewName) return view;
  return {};
}

void BaseScene::SetActiveForAllViews(bool isActive) {
  for (const Ref<BaseView>& view : _ViewsOfNow())
    if (view) view->SetActive(isActive);
}

void BaseScene::LeaveAllViews() {
  for (const Ref<BaseView>& view : std::views::reverse(_ViewsOfNow()))
    if (view) view->_InternalLeave();
}

bool BaseScene::IsActiveViewExist() const {
  return std::ranges::any_of(_viewStack,
                             [](const auto& view) { return view && view->Object()->ActiveInScene(); });
}

std::vector<Ref<Panel>> BaseScene::GetPanels() const {
  return Object()->GetComponentsBelow<Panel>();
}

void BaseScene::AdjustViewDepth(int offset) {
  for (const Ref<Panel>& panel : Object()->GetComponentsBelow<Panel>(true))
    panel->SetDepth(panel->Depth() + offset);
}

// Moves the panels of this scene and of the stationary one so that the lowest has depth 0.
void BaseScene::_CondensePanelDepth() {
  auto panels = Object()->GetComponentsBelow<Panel>(true);
  if (_stationaryScene)
    for (const Ref<Panel>& panel : _stationaryScene->GetPanels()) panels.push_back(panel);
  if (panels.empty()) return;
  // Depths 3, 5 and 9 become 0, 2 and 6, and _maxPanelDepth becomes 6. Only the offset changes, so
  // the order among the panels stays. Doing this before each push keeps the numbers from growing
  // with every screen.
  auto [lowest, highest] = std::ranges::minmax(panels, {}, &Panel::Depth);
  int min = lowest->Depth();
  _maxPanelDepth = highest->Depth() - min;
  for (const Ref<Panel>& panel : panels) panel->SetDepth(panel->Depth() - min);
}

bool BaseScene::PushView(Ref<BaseView> view, bool doTransition, engine::Action<> enterDidFinish) {
  // Set before the push, so that the callback is in place whenever the view comes in, also after a
  // wait among the pending ones.
  view->SetViewStateChangeCallback(ViewState::OnEnterDidFinish, std::move(enterDidFinish));
  return _Push(view, doTransition);
}

bool BaseScene::_Push(Ref<BaseView> view, bool doTransition) {
  // A view that is already on the stack moves to the top instead of standing there twice. Empty
  // entries go too, so that `first` counts real views only.
  std::erase_if(_viewStack, [&](const Ref<BaseView>& other) { return !other || other == view; });
  bool first = _viewStack.empty();
  auto controller = ViewController::GetInstance();
  // During a switch only the first view of a scene goes in directly. Later ones wait at the
  // controller until the bottom view reports OnEnter, which pushes them from _InternalOnViewEvent.
  if (!first && controller->IsSwitchingView() && !_IsStationary()) {
    controller->AddPendingView(view);
    return false;
  }

  _CondensePanelDepth();
  view->SetActive(true);
  view->SetParent(Object());
  // Puts the view's lowest panel one above the highest present one: with a maximum of 6 and own
  // depths 2 to 4, the offset is 5 and they become 7 to 9.
  if (auto range = view->GetPanelMinMaxDepth())
    view->AdjustPanelDepth(_maxPanelDepth - range->min + 1, false);

  // Both are looked up before the view joins the stack, or they would find the view itself.
  Ref<BaseView> covered = topView(), page = _PageBelow(_viewStack.size());
  // The covered page keeps its back action and the new page starts with an empty one. A dialog
  // leaves the current action alone. PopView hands the parked action back.
  if (page && !_IsStationary() && !view.As<PopupDialogView>())
    page->backAction = std::exchange(*ViewLogic::BackButtonAction, {});
  _viewStack.push_back(view);
  // The first view of a scene gets no focus hooks here; _InternalTransitionIn of the scene runs
  // them.
  if (!first) {
    view->_InternalCall(&BaseView::OnFocusIn);
    if (covered) covered->_InternalCall(&BaseView::BecomeBehind);
    SetViewBecomeFront(view);
  }
  // Over a screen that has yet to come in, it comes with that one.
  Ref<BaseView> bottom = bottomView();
  if (doTransition && (first || bottom->_InternalIsEntered() || bottom->_InternalIsInExitingStates()))
    StartRoutine(BaseView::_InternalTransitionIn(view));
  return true;
}

void BaseScene::SetViewBecomeFront(Ref<BaseView> frontView, Ref<BaseView> poppedView) {
  frontView->_InternalCall(&BaseView::BecomeFront);
  // Views of the stationary scene get the hook only; the frame isn't adjusted to them.
  if (_IsStationary()) return;
  _UpdateViewComponent(ViewComponent::TitleBar, "TitleBarView", frontView, poppedView);
  _UpdateViewComponent(ViewComponent::Banner, "BottomBannerView", frontView, poppedView);
  _UpdateViewComponent(ViewComponent::Header, "HeaderView", frontView, poppedView);
  _UpdateViewComponent(ViewComponent::Footer, "FooterView", frontView, poppedView);
}

void BaseScene::_UpdateViewComponent(ViewComponent component, const char* componentName, Ref<BaseView> view,
                                     Ref<BaseView> poppedView) {
  // After a pop the component changes only if the popped view had a wish for it. The wish then
  // comes from the nearest view, from the new front one downwards, that has one: if the front one
  // says DontCare and the one below says Show, it is shown.
  if (poppedView) {
    if (poppedView->GetComponentState(component) == ViewComponentState::DontCare) return;
    view = _GetNextRespondView(view, component);
  }
  if (!view) return;
  auto controller = ViewController::GetInstance();
  Ref<BaseView> frame = controller->GetView(componentName);
  auto* shown = dynamic_cast<IViewComponent*>(frame.Get());
  if (!shown) return;
  ViewComponentState wish = view->GetComponentState(component);
  if (wish == ViewComponentState::Hide) shown->Hide({}, true);
  if (wish == ViewComponentState::Show || wish == ViewComponentState::Top)
    shown->Show(view->GetComponentOptions(component), true);
  if (wish != ViewComponentState::Top) return;
  controller->BringViewComponentsForward(frame);
  if (!poppedView) return;
  // What lay above that screen and its frame, such as a dialog, does so again.
  for (int i = _IndexOf(view) + 1; i < _IndexOf(poppedView); ++i)
    if (_viewStack[i]) PsdUITools::BringForward(_viewStack[i]->Object(), _sceneRoot);
}

Ref<BaseView> BaseScene::_GetNextRespondView(Ref<BaseView> view, ViewComponent component) const {
  for (int i = _IndexOf(view); i >= 0; --i)
    if (_viewStack[i] && _viewStack[i]->GetComponentState(component) != ViewComponentState::DontCare)
      return _viewStack[i];
  return {};
}

void BaseScene::PopView(Ref<BaseView> view, engine::Action<> finished) {
  // Popping a view that is already leaving does nothing, and the callback passed with it is
  // dropped.
  if (!view || view->_InternalIsInExitingStates()) return;
  // This uses up the view's OnLeave, so the OnExit report further on doesn't run it again.
  view->_InternalLeave();
  view->_InternalCall(&BaseView::OnFocusOut);
  int index = _IndexOf(view);
  // The parked action returns only when the topmost page goes. Popping a dialog, or a page further
  // down, leaves the back key as it is, and so does popping the last page.
  if (view == _PageBelow(_viewStack.size()) && !_IsStationary())
    if (Ref<BaseView> next = _PageBelow(static_cast<size_t>(index)))
      *ViewLogic::BackButtonAction = std::exchange(next->backAction, {});
  // This has to come before the transition: topView passes over leaving views, so the comparison
  // would fail afterwards.
  if (view == topView() && index > 0 && _viewStack[index - 1])
    SetViewBecomeFront(_viewStack[index - 1], view);
  view->SetViewStateChangeCallback(ViewState::Finish, std::move(finished));
  // An inactive view can't run its transition, which would return without removing it; DoDisappear
  // goes through the same reports at once.
  if (view->Object()->ActiveInScene())
    StartRoutine(BaseView::_InternalTransitionOut(view));
  else
    view->DoDisappear();
}

void BaseScene::BringViewForward(Ref<BaseView> view) {
  if (!view) return;
  // Moves the view to the end and keeps the order of the rest: A, B, C, D with B brought forward
  // becomes A, C, D, B. A view that isn't on the stack only has its object moved.
  if (int index = _IndexOf(view); index >= 0)
    std::rotate(_viewStack.begin() + index, _viewStack.begin() + index + 1, _viewStack.end());
  PsdUITools::BringForward(view->Object(), _sceneRoot);
}

void BaseScene::_InternalTransitionOut(bool atOnce) {
  // DoDisappear takes each view off _viewStack while the loop runs, which the copy allows. Covered
  // views are inactive and are passed over.
  for (const Ref<BaseView>& view : std::views::reverse(_ViewsOfNow())) {
    if (!view || !view->Object()->ActiveInScene() || view->_InternalIsInExitingStates()) continue;
    view->_InternalCall(&BaseView::OnFocusOut);
    if (atOnce)
      view->DoDisappear();
    else
      StartRoutine(BaseView::_InternalTransitionOut(view));
  }
}

// A view that reported OnExitDidFinish is off the stack by then, so only exits still running hold
// this up.
bool BaseScene::_InternalTransitionOutCompleted() const {
  return std::ranges::none_of(_viewStack, [](const Ref<BaseView>& view) {
    return view && view->Object()->ActiveInScene() && view->_InternalIsTransitioningOut();
  });
}

std::string BaseScene::_getViewStackName() const {
  std::string names;
  for (const Ref<BaseView>& view : _viewStack)
    if (view) names += view->Object()->Name() + " - ";
  return names;
}

Routine BaseScene::_InternalTransitionIn() {
  const std::vector<Ref<BaseView>> entering = _ViewsOfNow();
  for (const Ref<BaseView>& view : entering) {
    if (!view) continue;
    view->_InternalCall(&BaseView::OnFocusIn);
    // The bottom view is left out, since the routine waits for it at the end; the others come in
    // beside it without being waited for.
    if (view != entering.front()) StartRoutine(BaseView::_InternalTransitionIn(view));
    if (view == entering.back()) SetViewBecomeFront(view);
  }
  // These hooks may have pushed more.
  for (const Ref<BaseView>& view : _ViewsOfNow())
    if (std::ranges::find(entering, view) == entering.end())
      StartRoutine(BaseView::_InternalTransitionIn(view));
  if (!entering.empty()) co_await BaseView::_InternalTransitionIn(entering.front());
}

void BaseScene::_HideViewsBelow(Ref<BaseView> view) {
  DialogOrder::WillHideScreens(view->Object());
  std::vector<Ref<BaseView>> hidden;
  // Only views that are still active are collected, so one hidden earlier doesn't hear OnFocusOut
  // twice. All are switched off before the first hook runs, and hooks therefore find the final
  // picture.
  for (int i = _IndexOf(view) - 1; i >= 0; --i)
    if (_viewStack[i] && _viewStack[i]->Object()->Active()) hidden.push_back(_viewStack[i]);
  for (const Ref<BaseView>& below : hidden) below->SetActive(false);
  for (const Ref<BaseView>& below : hidden) below->_InternalCall(&BaseView::OnFocusOut);
}

void BaseScene::_ShowViewsBelow(Ref<BaseView> view) {
  std::vector<Ref<BaseView>> shown;
  for (int i = _IndexOf(view) - 1; i >= 0; --i) {
    if (!_viewStack[i]) continue;
    if (!_viewStack[i]->Object()->Active()) shown.push_back(_viewStack[i]);
    // Stops after the nearest opaque view, which is itself shown. With opaque A and B, a dialog C
    // and a leaving D from the bottom up, C and B come back and A stays hidden.
    if (_viewStack[i]->isOpaqueFullscreen) break;
  }
  for (const Ref<BaseView>& below : shown) below->SetActive(true);
  for (const Ref<BaseView>& below : shown) below->_InternalCall(&BaseView::OnFocusIn);
}

bool BaseScene::_IsCovered(Ref<BaseView> view) const {
  // For a view that isn't on the stack the range is empty, and the answer is false.
  auto above = std::ranges::find(_viewStack, view);
  return std::any_of(above, _viewStack.end(), [&](const Ref<BaseView>& other) {
    return other && other != view && other->isOpaqueFullscreen && other->IsReady();
  });
}

void BaseScene::_InternalOnViewEvent(Ref<BaseView> view, ViewState viewState) {
  auto controller = ViewController::GetInstance();
  if (!controller) return;
  switch (viewState) {
    case ViewState::OnEnter:
      DialogOrder::HasEntered(view->Object());
      // The bottom view has entered, so the views that waited for it can be pushed in their order.
      if (view == bottomView() && !_IsStationary())
        for (const Ref<BaseView>& pending : controller->TakePendingViews())
          if (pending) _Push(pending, true);
      if (view->isOpaqueFullscreen) controller->UpdateBackground(view->backgroundType);
      break;
    case ViewState::OnEnterDidFinish:
      // Hiding waits for the end of the transition, as the views below may be seen until then.
      if (view->isOpaqueFullscreen) _HideViewsBelow(view);
      break;
    case ViewState::OnExit:
      // They are shown when the exit begins, so that they stand behind the leaving view. During a
      // switch they stay hidden, as the whole scene goes.
      if (!controller->IsSwitchingView() && !_IsCovered(view)) _ShowViewsBelow(view);
      break;
    case ViewState::OnExitDidFinish:
      // Removed before the view reports Finish, so callbacks for that state find the stack without
      // it.
      std::erase(_viewStack, view);
      DialogOrder::HasLeft(view->Object());
      break;
    default:
      break;
  }
  controller->BoardcastViewStateChanged(view, viewState);
}

}  // namespace CV
