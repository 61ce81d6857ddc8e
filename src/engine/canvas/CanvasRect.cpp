/*
 * Turns anchors, pivot, excess size and place into the size and local position of the rectangles
 * in a tree. Setters store a value and raise a shared change counter; the next read of a size or
 * place climbs to the topmost rectangle and arranges the whole tree from there. That pass measures
 * and places along X, then along Y, and moves the objects last. It records where it put them, so
 * that a later pass can tell which ones code has moved since.
 */
#include "engine/canvas/CanvasRect.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasLayout.h"

namespace engine {

// The last two are copied as they stand, and so is the object's place: together they tell whether code moved
// it.
DESCRIBE(CanvasRect, Component, {"anchorMin", &CanvasRect::AnchorMin, &CanvasRect::SetAnchorMin},
         {"anchorMax", &CanvasRect::AnchorMax, &CanvasRect::SetAnchorMax},
         {"pivot", &CanvasRect::Pivot, &CanvasRect::SetPivot},
         {"size", &CanvasRect::Excess, &CanvasRect::SetExcess},
         {"place", &CanvasRect::_LastPlace, &CanvasRect::SetPlace}, {"_arranged", &CanvasRect::_arranged})

void CanvasRect::SetAnchors(Vector2 min, Vector2 max) {
  SetAnchorMin(min);
  SetAnchorMax(max);
}

void CanvasRect::SetSize(Vector2 size) {
  _Arranged();
  const CanvasRect* parent = _Parent();
  // Solves size = span * parent + excess for the excess: with anchors 0 and 1 in a parent 300
  // wide, a wanted width of 280 gives -20.
  SetExcess(size - (parent ? (_anchorMax - _anchorMin) * parent->_size : Vector2()));
}

Rect CanvasRect::GetRect() const {
  _Arranged();
  return {-_pivot.x * _size.x, -_pivot.y * _size.y, _size.x, _size.y};
}

Vector2 CanvasRect::Place() const {
  if (!Object()) return _place;
  _Arranged();
  const CanvasRect* parent = _Parent();
  Vector2 now = Object()->LocalPosition().xy();
  // An object that has left its arranged position was moved by code, so its place follows from
  // where it stands now, not from the stored value.
  if (!parent || now == _arranged) return _place;
  return now - Vector2(_Origin(*parent, parent->_size.x, X), _Origin(*parent, parent->_size.y, Y));
}

void CanvasRect::SetPlace(Vector2 place) {
  // From now on, what counts is the place, not where code had moved the object.
  if (Object()) _arranged = Object()->LocalPosition().xy();
  _Change(_place, place);
}

Ref<Canvas> CanvasRect::GetCanvas() const {
  Ref<Canvas> found;
  for (Ref<SceneObject> object = Object(); object; object = object->Parent())
    if (Ref<Canvas> canvas = object->GetComponent<Canvas>()) found = canvas;
  return found;
}

Vector2 CanvasRect::LocalPoint(Vector2 windowPoint) const {
  Ref<Canvas> canvas = GetCanvas();
  return canvas ? Object()->LocalPoint(canvas->WorldPoint(windowPoint)).xy() : Vector2();
}

Rect CanvasRect::PlaceInWindow() const {
  Ref<Canvas> canvas = GetCanvas();
  const Camera* camera = canvas ? canvas->GetCamera() : nullptr;
  if (!camera) return {};
  Rect rect = GetRect();
  Bounds bounds;
  // In a turned rectangle any corner may be the outermost, so the box must take in all four.
  for (Vector2 corner : {Vector2(rect.Left(), rect.Bottom()), Vector2(rect.Right(), rect.Bottom()),
                         Vector2(rect.Right(), rect.Top()), Vector2(rect.Left(), rect.Top())})
    bounds.Include(camera->WorldToScreen(Object()->WorldPoint(corner)));
  return {bounds.min.x, bounds.min.y, bounds.Size().x, bounds.Size().y};
}

bool CanvasRect::Covers(Vector3 world) const {
  Matrix4 toLocal = Object()->ToWorld().Inverse();
  return toLocal.m[15] != 0 && GetRect().Contains(toLocal.Point(world).xy());
}

// --- Arranging ---

CanvasRect* CanvasRect::_Parent() const {
  const SceneObject* parent = Object()->Parent().Reach();
  return parent ? parent->GetComponent<CanvasRect>().Reach() : nullptr;
}

CanvasRect& CanvasRect::_Arranged() const {
  auto* top = const_cast<CanvasRect*>(this);
  while (CanvasRect* parent = top->_Parent()) top = parent;
  uint64_t version = SceneObject::TreeVersion() + _changes;
  // The version is stored before the work, so that a read from within the pass, as in SizeChanged,
  // returns at once as long as nothing else has changed.
  if (std::exchange(top->_arrangedFor, version) == version) return *top;
  top->_size = top->FreeSize();
  // Heights may depend on widths, so X is done for the whole tree before Y is measured.
  for (Axis axis : {X, Y}) {
    top->_Measure(axis);
    top->_ArrangeChildren(axis);
  }
  top->_Finish();
  return *top;
}

float CanvasRect::_Origin(const CanvasRect& parent, float parentSize, Axis axis) const {
  float min = At(_anchorMin, axis), max = At(_anchorMax, axis);
  // Anchors 0.25 and 0.75 with pivot 0, in a parent 200 wide with pivot 0.5, give 200 * (0.25 -
  // 0.5) = -50.
  return parentSize * (Lerp(min, max, At(_pivot, axis)) - At(parent._pivot, axis));
}

float CanvasRect::ContentSize(Axis axis) const {
  return At(_excess, axis);
}

void CanvasRect::_Measure(Axis axis) {
  // Children come first, so that their own sizes are ready when a layout is asked for the size of
  // its content.
  _EachChild([axis](CanvasRect& child) { child._Measure(axis); });
  float& size = At(_ownSize, axis);
  size = At(_excess, axis);
  Ref<CanvasElement> element = Object()->GetComponent<CanvasElement>();
  if (!element || !element->Enabled()) return;
  if (axis == X ? element->FitsWidth() : element->FitsHeight()) {
    Ref<CanvasLayout> layout = Object()->GetComponent<CanvasLayout>();
    size = layout && layout->Enabled() ? layout->_ContentSize(*this, axis) : ContentSize(axis);
  }
  size = std::max(size, At(element->MinSize(), axis));
}

void CanvasRect::_ArrangeChildren(Axis axis) {
  const float size = At(_size, axis), oldSize = At(_oldSize, axis) < 0 ? size : At(_oldSize, axis);
  _EachChild([&](CanvasRect& child) {
    float now = At(child.Object()->LocalPosition().xy(), axis);
    // Code moved the child while the parent still had its old size, so the new place is taken
    // against that one. With both anchors at 1, pivots at 0.5 and a parent growing from 200 to
    // 300, a child moved to 80 gets the place 80 - 100 = -20 and the target 150 - 20 = 130.
    if (now != At(child._arranged, axis)) At(child._place, axis) = now - child._Origin(*this, oldSize, axis);
    At(child._target, axis) = child._Origin(*this, size, axis) + At(child._place, axis);
    float span = At(child._anchorMax, axis) - At(child._anchorMin, axis);
    At(child._size, axis) =
        std::max(span != 0 ? span * size + At(child._excess, axis) : At(child._ownSize, axis), 0.0f);
  });
  Ref<CanvasLayout> layout = Object()->GetComponent<CanvasLayout>();
  if (layout && layout->Enabled()) layout->_Arrange(*this, axis);
  _EachChild([axis](CanvasRect& child) { child._ArrangeChildren(axis); });
}

void CanvasRect::_Finish() {
  if (std::exchange(_oldSize, _size) != _size) SizeChanged();
  _EachChild([](CanvasRect& child) {
    SceneObject& object = *child.Object();
    object.SetLocalPosition({child._target, object.LocalPosition().z});
    child._arranged = child._target;
    child._Finish();
  });
}

}  // namespace engine
