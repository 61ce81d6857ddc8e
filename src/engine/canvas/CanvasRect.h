#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

class Canvas;

// A rectangle of the canvas toolkit, and the base of its pictures and texts. It hangs on two anchors, points
// of its parent's rectangle from (0, 0), the lower left corner, to (1, 1). Where they are apart, it stretches
// with its parent. Its pivot, a point of its own rectangle, lies on the object's origin.
//
// Code may also move the object itself: it stays there, in relation to its anchors.
class CanvasRect : public Component {
 public:
  static const ClassInfo& Class();

  Rect GetRect() const;  // around the object's origin
  Vector2 Size() const { return GetRect().Size(); }
  void SetSize(Vector2 size);
  void SetWidth(float width) { SetSize({width, Size().y}); }
  void SetHeight(float height) { SetSize({Size().x, height}); }

  Vector2 AnchorMin() const { return _anchorMin; }
  void SetAnchorMin(Vector2 anchor) { _Change(_anchorMin, anchor); }
  Vector2 AnchorMax() const { return _anchorMax; }
  void SetAnchorMax(Vector2 anchor) { _Change(_anchorMax, anchor); }
  void SetAnchors(Vector2 min, Vector2 max);
  Vector2 Pivot() const { return _pivot; }
  void SetPivot(Vector2 pivot) { _Change(_pivot, pivot); }
  // How much larger it is than the room between its anchors.
  Vector2 Excess() const { return _excess; }
  void SetExcess(Vector2 excess) { _Change(_excess, excess); }
  // Where the pivot lies, seen from the point that has its place between the anchors.
  Vector2 Place() const;
  void SetPlace(Vector2 place);

  Ref<Canvas> GetCanvas() const;  // the outermost
  // The point of its object's space that lies under a point of the window.
  Vector2 LocalPoint(Vector2 windowPoint) const;
  Rect PlaceInWindow() const;
  bool Covers(Vector3 world) const;  // nothing, while it is scaled to nothing

  // What was just made lies in its place, for code that reads that of the object.
  void OnCreated() override { _Arranged(); }

 protected:
  enum Axis : uint8_t { X, Y };
  static float& At(Vector2& pair, Axis axis) { return axis == X ? pair.x : pair.y; }
  static float At(const Vector2& pair, Axis axis) { return axis == X ? pair.x : pair.y; }

  // What a `CanvasElement` fits it to. The height may depend on the width.
  virtual float ContentSize(Axis axis) const;
  float ArrangedWidth() const { return _size.x; }  // for the height of what wraps
  // That of a rectangle without a parent.
  virtual Vector2 FreeSize() const { return _excess; }
  virtual void SizeChanged() {}
  // After what can move or resize rectangles: they are arranged anew before the next one is read.
  static void ArrangeAgain() { ++_changes; }

 private:
  friend class CanvasElement;
  friend class CanvasLayout;

  template <class T>
  static void _Change(T& field, const T& value) {
    if (field == value) return;
    field = value;
    ArrangeAgain();
  }
  Vector2 _LastPlace() const { return _place; }
  // Brings the whole tree of rectangles that it belongs to up to date.
  CanvasRect& _Arranged() const;
  CanvasRect* _Parent() const;
  template <class Visit>
  void _EachChild(Visit visit) const {
    for (SceneObject* object : Object()->Children())
      if (CanvasRect* child = object->GetComponent<CanvasRect>().Reach()) visit(*child);
  }
  // Where a place of (0, 0) is in the coordinates of the parent's object, while the parent has that size.
  float _Origin(const CanvasRect& parent, float parentSize, Axis axis) const;
  void _Measure(Axis axis);
  void _ArrangeChildren(Axis axis);
  void _Finish();

  static inline uint64_t _changes = 0;

  Vector2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f};
  Vector2 _excess{100, 100}, _place;
  Vector2 _arranged;  // where its object was put: elsewhere, code has moved it
  uint64_t _arrangedFor = 0;
  Vector2 _size, _oldSize{-1, -1};
  Vector2 _ownSize;  // without a layout or anchors that say otherwise
  Vector2 _target;
};

}  // namespace engine
