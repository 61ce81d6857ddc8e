/*
 * Scrolls a panel's content by moving its object and shifting the clip area the other way.
 * DragScroll turns touches into Hold, Drag and LetGo; these feed one ScrollMotion per axis, and
 * OnLateUpdate steps the motions on until they rest. Drag and OnLateUpdate both ask _Ways how far
 * the content may go, and the shifts end in MoveBy, which calls onMove. The bars follow in each
 * late update.
 */
#include "engine/widgets/ScrollView.h"

#include "engine/input/TouchPresses.h"
#include "engine/scene/Time.h"
#include "engine/widgets/WidgetTree.h"

namespace engine {

DESCRIBE(ScrollView, Component, {"horizontal", &ScrollView::horizontal}, {"vertical", &ScrollView::vertical},
         {"slides", &ScrollView::slides}, {"movesAlways", &ScrollView::movesAlways},
         {"horizontalBar", &ScrollView::horizontalBar}, {"verticalBar", &ScrollView::verticalBar},
         {"onDragStart", &ScrollView::onDragStart}, {"onMove", &ScrollView::onMove},
         {"onStop", &ScrollView::onStop})
DESCRIBE(DragScroll, TouchHandler, {"target", &DragScroll::target})

// --- Where it may lie ---

std::array<ScrollView::Ends, 2> ScrollView::_Ways() const {
  Ref<Panel> panel = Object()->GetComponent<Panel>();
  Bounds content = WidgetTree::Measure(*Object());
  if (!panel || !panel->Clipping() || content.Empty()) return {};
  Rect area = panel->Clipping()->GetRect();
  Vector2 edge = panel->Clipping()->softness;
  // Without what rounding adds: it would never lie still.
  auto way = [](float from, float to, float scale) { return std::round((to - from) * scale * 64) / 64; };
  Vector3 scale = Object()->LocalScale();
  float left = way(content.min.x, area.Left() + edge.x, scale.x);
  float right = way(content.max.x, area.Right() - edge.x, scale.x);
  float up = way(content.max.y, area.Top() - edge.y, scale.y);
  float down = way(content.min.y, area.Bottom() + edge.y, scale.y);
  return {Ends{std::min(left, right), left}, Ends{up, std::max(up, down)}};
}

bool ScrollView::Fits() const {
  auto ways = _Ways();
  auto fits = [&](Axis axis) { return !_Uses(axis) || ways[axis].high - ways[axis].low < 0.5f; };
  return fits(X) && fits(Y);
}

void ScrollView::MoveBy(Vector2 by) {
  if (by == Vector2()) return;
  SceneObject& object = *Object();
  object.SetLocalPosition(object.LocalPosition() + by);
  if (Ref<Panel> panel = object.GetComponent<Panel>(); panel && panel->Clipping()) {
    ClipArea area = *panel->Clipping();
    Vector3 scale = object.LocalScale();
    // At a scale of 2, moving by 10 shifts the area by -5 in the object's own coordinates, which
    // keeps it in place.
    area.offset -= Vector2(by.x / scale.x, by.y / scale.y);
    panel->SetClipping(area);
  }
  onMove();
}

void ScrollView::JumpBack() {
  Stop();
  auto ways = _Ways();
  // Between the ends the clamp gives 0; beyond them, the way to the nearer end.
  MoveBy({_Uses(X) ? std::clamp(0.0f, ways[X].low, ways[X].high) : 0,
          _Uses(Y) ? std::clamp(0.0f, ways[Y].low, ways[Y].high) : 0});
}

void ScrollView::Reset() {
  Stop();
  auto ways = _Ways();
  MoveBy({_Uses(X) ? ways[X].high : 0, _Uses(Y) ? ways[Y].low : 0});
}

// --- Motion ---

void ScrollView::Hold() {
  for (ScrollMotion& motion : _motions) motion.Hold();
}

void ScrollView::Drag(Vector2 by) {
  if (!_motions[X].Held()) Hold();
  auto ways = _Ways();
  auto move = [&](Axis axis, float way) {
    bool fits = ways[axis].high - ways[axis].low < 0.5f;
    return _Uses(axis) && (movesAlways || !fits) ? _motions[axis].Drag(0, way, ways[axis]) : 0;
  };
  Vector2 moved(move(X, by.x), move(Y, by.y));
  if (!std::exchange(_dragged, true)) onDragStart();
  MoveBy(moved);
}

void ScrollView::LetGo() {
  for (ScrollMotion& motion : _motions) {
    // Stop has to come first: it ends the slide, and the Release after it can still start the
    // spring back.
    if (!slides) motion.Stop();
    motion.Release();
  }
}

void ScrollView::SpringBack() {
  Stop();
  LetGo();
}

void ScrollView::Stop() {
  for (ScrollMotion& motion : _motions) motion.Stop();
}

void ScrollView::OnLateUpdate() {
  if (Moving()) {
    auto ways = _Ways();
    auto step = [&](Axis axis) {
      // An axis that isn't used is stopped, or Moving could stay true and onStop would not come.
      return _Uses(axis) ? _motions[axis].Step(0, ways[axis], Time::RealDelta())
                         : (_motions[axis].Stop(), 0.0f);
    };
    MoveBy({step(X), step(Y)});
  }
  if (!Moving() && std::exchange(_dragged, false)) onStop();
  _MoveBars();
}

void ScrollView::_MoveBars() const {
  if (!horizontalBar && !verticalBar) return;
  auto ways = _Ways();
  Rect area = Object()->GetComponent<Panel>()->Clipping().value_or(ClipArea()).GetRect();
  auto show = [](const Ref<ScrollBar>& bar, float before, float shown, float after) {
    if (!bar) return;
    // With 100 hidden before, 300 after and 200 shown, the bar gets value 0.25 and part 1/3. When
    // the content is pulled beyond an end, that way is negative and counts as 0.
    float rest = std::max(before, 0.0f) + std::max(after, 0.0f);
    bar->Show(rest > 0 ? std::max(before, 0.0f) / rest : 0, shown / std::max(shown + rest, 1.0f));
  };
  show(horizontalBar, ways[X].high, area.width, -ways[X].low);
  show(verticalBar, -ways[Y].low, area.height, ways[Y].high);
}

// --- Fingers ---

Ref<ScrollView> DragScroll::_Target() const {
  return target ? target : Object()->GetComponentAbove<ScrollView>();
}

void DragScroll::OnPress(bool down) {
  Ref<ScrollView> view = _Target();
  if (!view) return;
  // Letting go also reaches a view that no longer runs, so that it isn't left held.
  if (!down)
    view->LetGo();
  else if (view->Running())
    view->Hold();
}

// The way until a touch counts as a drag is left out, so that nothing jumps.
void DragScroll::OnMove(Vector2 by) {
  Ref<ScrollView> view = _Target();
  if (!view || !view->Running()) return;
  // Drag is still called, with no distance, so that onDragStart comes.
  if (std::exchange(_first, false)) by = {};
  view->Drag(TouchPresses::Distance(by, view->Object()->Parent()));
}

bool DragScroll::TakesDrags() const {
  Ref<ScrollView> view = _Target();
  return view && view->Running() && (view->movesAlways || !view->Fits());
}

}  // namespace engine
