#pragma once

#include "engine/input/ScrollMotion.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollBar.h"
#include "engine/widgets/TouchHandler.h"

namespace engine {

// Makes the content of the clipping panel on its object scroll: the object moves, and the clip area stays
// where it is on the screen. The widgets below the panel tell how far it goes; what fits lies at the top
// left. Fingers reach it through the `DragScroll`s of other objects.
class ScrollView : public Component {
 public:
  static const ClassInfo& Class();

  bool horizontal = false, vertical = true;
  bool slides = true;        // goes on when let go
  bool movesAlways = false;  // also what fits can be pulled
  Ref<ScrollBar> horizontalBar, verticalBar;
  ActionList<> onDragStart;
  ActionList<> onMove;
  ActionList<> onStop;  // it lies still after a drag

  // What a finger does. Distances are in the coordinates of the object's parent.
  void Hold();
  void Drag(Vector2 by);
  void LetGo();

  void MoveBy(Vector2 by);  // at once, from wherever it is
  void Stop();              // neither slides nor springs any more
  void SpringBack();        // between its ends
  void JumpBack();          // likewise, at once
  void Reset();             // to the top left

  bool Moving() const { return _motions[0].Moving() || _motions[1].Moving(); }
  bool Fits() const;  // there is nothing to scroll

  void OnLateUpdate() override;

 private:
  enum Axis : size_t { X, Y };
  using Ends = ScrollMotion::Ends;

  bool _Uses(Axis axis) const { return axis == X ? horizontal : vertical; }
  // How far the content may move from where it is, on each axis.
  std::array<Ends, 2> _Ways() const;
  void _MoveBars() const;

  std::array<ScrollMotion, 2> _motions;
  bool _dragged = false;
};

// Passes the drags on its object's touch areas on to a scroll view.
class DragScroll : public TouchHandler {
 public:
  static const ClassInfo& Class();

  Ref<ScrollView> target;  // without one, the nearest above the object

  void OnPress(bool down) override;
  void OnDragStart() override { _first = true; }
  void OnMove(Vector2 by) override;
  bool TakesDrags() const override;

 private:
  Ref<ScrollView> _Target() const;
  bool _first = false;
};

}  // namespace engine
