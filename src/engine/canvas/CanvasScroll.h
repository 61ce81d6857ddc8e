#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/input/ScrollMotion.h"
#include "engine/widgets/TouchHandler.h"

namespace engine {

// Lets a finger move the content, a child, behind its rectangle. A `CanvasMask` on the same object hides the
// rest. Content that fits lies at the top left.
class CanvasScroll : public TouchHandler {
 public:
  static const ClassInfo& Class();

  Ref<CanvasRect> content;
  bool horizontal = false, vertical = true;
  // Bars show by their anchors which part is seen.
  Ref<CanvasRect> horizontalBar, verticalBar;
  ActionList<Vector2> onMove;

  // Which part is seen: (0, 0) is the left and the lower end, (1, 1) the right and the upper one.
  Vector2 Position() const;
  void SetPosition(Vector2 position);

  void OnHold(bool down) override;
  void OnDragStart() override { _first = true; }
  void OnMove(Vector2 by) override;
  bool TakesDrags() const override;
  void OnLateUpdate() override;

 private:
  enum Axis : uint8_t { X, Y };
  static float& At(Vector2& pair, Axis axis) { return axis == X ? pair.x : pair.y; }
  static float At(const Vector2& pair, Axis axis) { return axis == X ? pair.x : pair.y; }

  bool _Uses(Axis axis) const { return axis == X ? horizontal : vertical; }
  ScrollMotion::Ends _Ends(Axis axis) const;  // of the content's position
  template <class Step>
  void _Move(Step step);
  void _ShowBar(const Ref<CanvasRect>& bar, Axis axis) const;

  ScrollMotion _motions[2];
  bool _first = false;
};

}  // namespace engine
