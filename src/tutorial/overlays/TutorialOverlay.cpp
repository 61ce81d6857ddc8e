/*
 * Finds a control by view and path, waits until it rests, and points at it with a clone, a copied
 * button or a hole in the mask. In each late update the overlay sorts itself above the other
 * screens, unless a running view over it, other than a dialog it asked for, covers it. The
 * pointing methods share `_btn` and `_arrow`, so they clear the old pointer before they set a new
 * one. The guide's messages take a callback, through which the lessons go on.
 */
#include "tutorial/overlays/TutorialOverlay.h"

#include <algorithm>

#include "app/view/ViewController.h"
#include "engine/canvas/Canvas.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TouchArea.h"
#include "screens/menu/frame/HelperView.h"
#include "ui/layout/ScreenLayout.h"

using CV::ViewController;
using engine::Action;
using engine::Panel;
using engine::Ref;
using engine::Routine;

DESCRIBE(TutorialOverlay, TutorialBaseView)

namespace {

constexpr int AboveFigures = 50;  // a sorting order
constexpr int CanvasDialogs = 2;  // and theirs, among the canvases
constexpr const char* DialogView = "DialogBaseView";

}  // namespace

const TutorialOverlay::Control TutorialOverlay::DialogOK{DialogView, "Dialog_Buttons"};

TutorialOverlay::Thing TutorialOverlay::Find(const Control& control) {
  const Ref<BaseView> view = ViewController::GetInstance()->GetView(control.view);
  Thing found = view ? view->Object()->Find(control.path) : nullptr;
  // The path names the row of buttons; its last child stands for OK. With two buttons that is
  // child 1.
  if (found && control.path == DialogOK.path) found = found->Child(found->ChildCount() - 1);
  return found && found->ActiveInScene() ? found : nullptr;
}

void TutorialOverlay::OnLoad() {
  TutorialBaseView::OnLoad();
  isOpaqueFullscreen = false;
  cachePriority = CV::ViewCachePriority::DontCache;
}

Routine TutorialOverlay::OnTransitionOut() {
  ClearPointer();
  if (IsTalking()) _helperView->TransitionOut(animationDuration);
  StartRoutine(FadeMaskOut(0.5f, animationDuration, true));
  StartRoutine(HideColorLayer());
  // The fades run side by side, so one duration covers them; with nothing to fade the overlay
  // leaves at once.
  if (_mask || _colorLayer || _helperView) co_await engine::Seconds(animationDuration);
}

void TutorialOverlay::Close() {
  ViewController::GetInstance()->PopView(this);
}

// ---- Its place among the screens

void TutorialOverlay::OnLateUpdate() {
  // Comes first, because `_IsCovered` leaves the taken dialog out.
  _TakeDialog();
  const Ref<Panel> own = Object()->GetComponent<Panel>();
  const bool isCovered = _IsCovered();
  for (const Ref<Panel>& panel : Object()->GetComponentsBelow<Panel>()) {
    const bool isGuide = _helperView && panel->Object() == _helperView->Object();
    panel->SetOwnQueueNumber(std::nullopt);
    panel->SetDepth(own->Depth());
    // 0 when covered; otherwise 50, and 51 for the guide, who so stays above the mask and the
    // pointer.
    panel->SetSortingOrder(isCovered ? 0 : AboveFigures + isGuide);
  }
  for (engine::Canvas* canvas : engine::Canvas::All())
    if (canvas->sortingOrder < CanvasDialogs && !canvas->Cover()) canvas->PutBeneath(own);
}

std::vector<Ref<BaseView>> TutorialOverlay::_ViewsAbove() const {
  const std::vector<Ref<BaseView>>& views = ViewController::GetInstance()->currentScene()->viewStack();
  const auto isThis = [this](const Ref<BaseView>& view) { return view.Get() == this; };
  // The range begins with this overlay, which the filter below drops as a `TutorialOverlay`. If it
  // isn't on the stack, the range is empty and nothing covers it.
  std::vector<Ref<BaseView>> above(std::ranges::find_if(views, isThis), views.end());
  std::erase_if(above, [](const Ref<BaseView>& view) {
    return !view || !view->Running() || view.As<TutorialOverlay>();
  });
  return above;
}

void TutorialOverlay::_TakeDialog() {
  if (!_awaitsDialog) return;
  for (const Ref<BaseView>& view : _ViewsAbove()) {
    if (view->Object()->Name() != DialogView) continue;
    _dialog = view;
    _awaitsDialog = false;
    return;
  }
}

bool TutorialOverlay::_IsCovered() const {
  return std::ranges::any_of(_ViewsAbove(), [this](const Ref<BaseView>& view) { return view != _dialog; });
}

void TutorialOverlay::SetFullScreenBlocker(bool active) {
  Object()->GetComponent<engine::TouchArea>()->SetEnabled(active);
  _blocker->SetActive(active);
}

// ---- Pointing

Routine TutorialOverlay::_When(Control control, Action<Thing> action) {
  // Two frames in a row must agree: at a width of 100, the centre may move by less than 0.2 and
  // the width change by less than 1. A width of 1 or less counts as not yet shown.
  engine::Rect before;
  for (;; co_await engine::NextFrame()) {
    const Thing found = Find(control);
    if (!found || !ViewController::GetInstance()->GetView(control.view)->IsReady()) continue;
    const engine::Rect place = PlaceOf(found);
    // It has slid or popped in; it may still pulse.
    const bool rests = (place.Center() - before.Center()).Length() < 0.2f &&
                       std::abs(place.width - before.width) < 0.01f * place.width;
    if (rests && place.width > 1) co_return action(found);
    before = place;
  }
}

void TutorialOverlay::ClearPointer() {
  engine::Destroy(_btn);
  engine::Destroy(_arrow);
}

void TutorialOverlay::Spotlight(engine::Rect place, bool block) {
  constexpr float Margin = 16;
  const engine::Vector2 size{place.width, place.height}, middle = place.Center();
  // The opening is 8 wider on each side: 100 by 40 gives 116 by 56. The collider keeps the bare
  // size.
  AddMask(middle, size + engine::Vector2{Margin, Margin}, false);
  if (block) AddMaskCollider(middle, size);
  StartRoutine(FadeMaskIn(0.5f, animationDuration));
}

void TutorialOverlay::PointAtClone(const Control& control, Action<Thing> then) {
  When(control, [this, then](Thing target) {
    ClearPointer();
    _btn = CopyGameObject(target, Object());
    _arrow = AddArrow(_btn);
    then(_btn);
  });
}

void TutorialOverlay::PointAtHidden(Thing control) {
  ClearPointer();
  _btn = CopyGameObject(control, Object());
  // `Find` skips inactive objects, so the control is passed in; its clone is switched on while it
  // stays hidden itself.
  _btn->SetActive(true);
  _arrow = AddArrow(_btn);
}

void TutorialOverlay::PointAtCopy(const Control& control, bool rewriteEvent) {
  When(control, [this, rewriteEvent](Thing target) {
    ClearPointer();
    Spotlight(PlaceOf(target), false);
    // Just the button's collider is copied; the control itself shows through the mask. The button
    // may sit below the object that the path names.
    _btn = CopyButtonCollider(target->GetComponentBelow<engine::Button>(), Object(), rewriteEvent)->Object();
    _arrow = AddArrow(target);
  });
}

void TutorialOverlay::PointThroughHole(const Control& control) {
  When(control, [this](Thing target) {
    ClearPointer();
    engine::Destroy(_maskcollider);
    Spotlight(PlaceOf(target), true);
    _arrow = AddArrow(target);
    // The mask's collider takes over from the full blocker, so touches reach the control through
    // the hole.
    SetFullScreenBlocker(false);
  });
}

// ---- The guide

void TutorialOverlay::_PlaceGuide(bool high) {
  if (!_helperView) AddHelper();
  _helperView->SetYPosition(ScreenLayout("UI_Y01").Place(high ? "REF_TUTORIAL_HIGH" : "REF_TUTORIAL").y);
}

void TutorialOverlay::_ExplainPart(engine::Rect place, const std::string& messageKey, Action<> then) {
  Spotlight(place, false);
  // A part below the middle, say at y = -200, sends the guide up so that she doesn't hide it.
  _PlaceGuide(place.Center().y < 0);
  PlayMessage(messageKey, std::move(then), true, true);
}

void TutorialOverlay::_Explain(const std::string& messageKey, Action<> then) {
  StartRoutine(BringColorLayerTop());
  PlayMessage(
      messageKey,
      [this, then] {
        // Not awaited, so `then` runs while the layer is still fading.
        StartRoutine(HideColorLayer());
        then();
      },
      true, true);
}
