#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/drawing/Atlas.h"

namespace engine {

// Arranges the active children of its object's rectangle, in their order.
class CanvasLayout : public Component {
 public:
  static const ClassInfo& Class();

  enum class Kind : uint8_t { Column, Row, Grid };

  Kind GetKind() const { return _kind; }
  void SetKind(Kind kind) { CanvasRect::_Change(_kind, kind); }
  Sprite::Edges Padding() const { return _padding; }
  void SetPadding(Sprite::Edges padding) { CanvasRect::_Change(_padding, padding); }
  Vector2 Spacing() const { return _spacing; }
  void SetSpacing(Vector2 spacing) { CanvasRect::_Change(_spacing, spacing); }
  // Where the children lie in more room than they need, from (0, 0), the lower left.
  Vector2 Alignment() const { return _alignment; }
  void SetAlignment(Vector2 alignment) { CanvasRect::_Change(_alignment, alignment); }
  // Whether they share all the room, by the `share` of their elements; across, each one takes it all.
  bool StretchesWidth() const { return _stretchesWidth; }
  void SetStretchesWidth(bool stretches) { CanvasRect::_Change(_stretchesWidth, stretches); }
  bool StretchesHeight() const { return _stretchesHeight; }
  void SetStretchesHeight(bool stretches) { CanvasRect::_Change(_stretchesHeight, stretches); }
  // Of a grid: the size of each child, and how many stand in a row; 0 for as many as there is room for.
  Vector2 CellSize() const { return _cellSize; }
  void SetCellSize(Vector2 size) { CanvasRect::_Change(_cellSize, size); }
  int Columns() const { return _columns; }
  void SetColumns(int columns) { CanvasRect::_Change(_columns, columns); }

  void OnEnabled() override { CanvasRect::ArrangeAgain(); }
  void OnDisabled() override { CanvasRect::ArrangeAgain(); }

 private:
  friend class CanvasRect;
  using Axis = CanvasRect::Axis;

  Axis _Main() const { return _kind == Kind::Row ? CanvasRect::X : CanvasRect::Y; }
  float _Before(Axis axis) const { return axis == CanvasRect::X ? _padding.left : _padding.top; }
  float _Around(Axis axis) const {
    return axis == CanvasRect::X ? _padding.left + _padding.right : _padding.top + _padding.bottom;
  }
  void _Collect(const CanvasRect& rect);
  size_t _ColumnsIn(const CanvasRect& rect) const;
  // Along an axis, from the left or from the top.
  float _ContentSize(const CanvasRect& rect, Axis axis);
  void _Arrange(const CanvasRect& rect, Axis axis);

  Kind _kind = Kind::Column;
  Sprite::Edges _padding;
  Vector2 _spacing, _alignment{0.5f, 1};
  bool _stretchesWidth = false, _stretchesHeight = false;
  Vector2 _cellSize{100, 100};
  int _columns = 0;
  std::vector<CanvasRect*> _children;  // while it arranges them
};

// What a rectangle wants of its size.
class CanvasElement : public Component {
 public:
  static const ClassInfo& Class();

  Vector2 MinSize() const { return _minSize; }
  void SetMinSize(Vector2 size) { CanvasRect::_Change(_minSize, size); }
  // Takes the size of its text or of what its layout arranges.
  bool FitsWidth() const { return _fitsWidth; }
  void SetFitsWidth(bool fits) { CanvasRect::_Change(_fitsWidth, fits); }
  bool FitsHeight() const { return _fitsHeight; }
  void SetFitsHeight(bool fits) { CanvasRect::_Change(_fitsHeight, fits); }
  float Share() const { return _share; }
  void SetShare(float share) {
    CanvasRect::_Change(_share, share);
  }  // of the room in a layout that stretches
  bool Ignored() const { return _ignored; }
  void SetIgnored(bool ignored) { CanvasRect::_Change(_ignored, ignored); }  // by the layout above it

  void OnEnabled() override { CanvasRect::ArrangeAgain(); }
  void OnDisabled() override { CanvasRect::ArrangeAgain(); }

 private:
  Vector2 _minSize;
  bool _fitsWidth = false, _fitsHeight = false, _ignored = false;
  float _share = 1;
};

}  // namespace engine
