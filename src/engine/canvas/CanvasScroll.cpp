/*
 * Scrolls by moving the content's object between two end positions, worked out afresh from both
 * rectangles at each use. Drags, SetPosition and the step of each frame all go through _Move,
 * which applies a function to the axes in use and calls onMove only if the content really moved. A
 * ScrollMotion for each axis carries the movement on between touches, and the bars follow once a
 * frame.
 */
#include "engine/canvas/CanvasScroll.h"

#include "engine/input/TouchPresses.h"
#include "engine/scene/Time.h"

namespace engine {

DESCRIBE(CanvasScroll, TouchHandler, {"content", &CanvasScroll::content},
         {"horizontal", &CanvasScroll::horizontal}, {"vertical", &CanvasScroll::vertical},
         {"horizontalBar", &CanvasScroll::horizontalBar}, {"verticalBar", &CanvasScroll::verticalBar},
         {"onMove", &CanvasScroll::onMove})

ScrollMotion::Ends CanvasScroll::_Ends(Axis axis) const {
  Rect view = Object()->GetComponent<CanvasRect>()->GetRect(), inner = content->GetRect();
  // With a view from -50 to 50 and content from -150 to 150, the ends are -100 and 100, and the
  // high one shows the left edge. Content that fits gets two equal ends, which pin it to the left
  // or, below, to the top.
  if (axis == X) {
    float left = view.Left() - inner.Left();
    return {std::min(left, view.Right() - inner.Right()), left};
  }
  float top = view.Top() - inner.Top();
  return {top, std::max(top, view.Bottom() - inner.Bottom())};
}

template <class Step>
void CanvasScroll::_Move(Step step) {
  if (!content || !Object()->GetComponent<CanvasRect>()) return;
  Vector3 before = content->Object()->LocalPosition();
  Vector2 place = before.xy();
  for (Axis axis : {X, Y})
    if (_Uses(axis)) At(place, axis) = step(axis, At(place, axis), _Ends(axis));
  if (place == before.xy()) return;
  content->Object()->SetLocalPosition({place, before.z});
  onMove(Position());
}

Vector2 CanvasScroll::Position() const {
  // An axis with nothing to scroll keeps this value, the left or the upper end.
  Vector2 position(0, 1);
  if (!content) return position;
  for (Axis axis : {X, Y}) {
    auto [low, high] = _Ends(axis);
    if (high > low)
      At(position, axis) = (high - At(content->Object()->LocalPosition().xy(), axis)) / (high - low);
  }
  return position;
}

void CanvasScroll::SetPosition(Vector2 position) {
  // A motion still under way would carry the content off the new position in the next frame.
  for (ScrollMotion& motion : _motions) motion.Stop();
  _Move([position](Axis axis, float, ScrollMotion::Ends ends) {
    return Lerp(ends.high, ends.low, At(position, axis));
  });
}

void CanvasScroll::OnHold(bool down) {
  for (ScrollMotion& motion : _motions)
    if (down)
      motion.Hold();
    else
      motion.Release();
}

// The way until a touch counts as a drag is left out, so that nothing jumps.
void CanvasScroll::OnMove(Vector2 by) {
  if (std::exchange(_first, false)) by = {};
  Vector2 way = TouchPresses::Distance(by, Object());
  _Move([this, way](Axis axis, float place, ScrollMotion::Ends ends) {
    if (!_motions[axis].Held()) _motions[axis].Hold();
    return _motions[axis].Drag(place, At(way, axis), ends);
  });
}

bool CanvasScroll::TakesDrags() const {
  if (!content) return false;
  for (Axis axis : {X, Y})
    if (auto [low, high] = _Ends(axis); _Uses(axis) && high - low > 0.5f) return true;
  return false;
}

void CanvasScroll::OnLateUpdate() {
  _Move([this](Axis axis, float place, ScrollMotion::Ends ends) {
    // What became shorter has no more to show there.
    if (!_motions[axis].Moving()) return std::clamp(place, ends.low, ends.high);
    return _motions[axis].Step(place, ends, Time::RealDelta());
  });
  _ShowBar(horizontalBar, X);
  _ShowBar(verticalBar, Y);
}

void CanvasScroll::_ShowBar(const Ref<CanvasRect>& bar, Axis axis) const {
  if (!bar || !content) return;
  float seen = At(Object()->GetComponent<CanvasRect>()->Size(), axis);
  // A view of 100 on content of 400 at position 0.5 gives length 0.25 and start 0.75 * 0.5 =
  // 0.375, so the bar spans 0.375 to 0.625. The lower limit of 1 prevents a division by zero.
  float length = Clamp01(seen / std::max(At(content->Size(), axis), 1.0f));
  float start = (1 - length) * Clamp01(At(Position(), axis));
  Vector2 min = bar->AnchorMin(), max = bar->AnchorMax();
  At(min, axis) = start;
  At(max, axis) = start + length;
  bar->SetAnchors(min, max);
}

}  // namespace engine
