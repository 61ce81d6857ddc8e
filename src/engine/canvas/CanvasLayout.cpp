/*
 * Measures and places the children of a rectangle, one axis at a time. _ContentSize adds up what
 * they need from their own sizes, and _Arrange writes the final size and place into them; both
 * collect the children anew first. The rectangle's width has to be settled before a grid is
 * handled along Y, since the number of columns, and so of rows, may follow from it.
 */
#include "engine/canvas/CanvasLayout.h"

#include <algorithm>
#include <cmath>

namespace engine {

DESCRIBE(CanvasLayout, Component, {"kind", &CanvasLayout::_kind}, {"padding", &CanvasLayout::_padding},
         {"spacing", &CanvasLayout::_spacing}, {"alignment", &CanvasLayout::_alignment},
         {"stretchesWidth", &CanvasLayout::_stretchesWidth},
         {"stretchesHeight", &CanvasLayout::_stretchesHeight}, {"cellSize", &CanvasLayout::_cellSize},
         {"columns", &CanvasLayout::_columns})
DESCRIBE(CanvasElement, Component, {"minSize", &CanvasElement::_minSize},
         {"fitsWidth", &CanvasElement::_fitsWidth}, {"fitsHeight", &CanvasElement::_fitsHeight},
         {"share", &CanvasElement::_share}, {"ignored", &CanvasElement::_ignored})

namespace {

const CanvasElement* ElementOf(const CanvasRect& rect) {
  const CanvasElement* element = rect.Object()->GetComponent<CanvasElement>().Reach();
  // A disabled element counts as none, so its child is not ignored and has a share of 1.
  return element && element->Enabled() ? element : nullptr;
}

float ShareOf(const CanvasRect& rect) {
  const CanvasElement* element = ElementOf(rect);
  return element ? element->Share() : 1;
}

}  // namespace

void CanvasLayout::_Collect(const CanvasRect& rect) {
  _children.clear();
  rect._EachChild([this](CanvasRect& child) {
    const CanvasElement* element = ElementOf(child);
    // Children left out here take no room and no spacing, and the layout doesn't move them.
    if (child.Object()->Active() && !(element && element->Ignored())) _children.push_back(&child);
  });
}

size_t CanvasLayout::_ColumnsIn(const CanvasRect& rect) const {
  if (_columns > 0) return static_cast<size_t>(_columns);
  // A row has one gap less than it has cells, so one spacing is added to the room. For 320 of
  // room, cells of 100 and gaps of 10, that is 330 / 110 = 3 columns. The 0.001 keeps rounding
  // from losing a column that just fits, and the limits prevent a division by zero and a count of
  // 0.
  float room = rect._size.x - _Around(CanvasRect::X) + _spacing.x;
  return static_cast<size_t>(
      std::max(1.0f, std::floor(room / std::max(_cellSize.x + _spacing.x, 1.0f) + 0.001f)));
}

float CanvasLayout::_ContentSize(const CanvasRect& rect, Axis axis) {
  _Collect(rect);
  if (_children.empty()) return _Around(axis);
  float spacing = CanvasRect::At(_spacing, axis), size = 0;
  if (_kind == Kind::Grid) {
    // Without a fixed count, the columns would depend on the very width that is asked for, so the
    // grid wants all children in one row.
    size_t columns = axis == CanvasRect::X && _columns <= 0 ? _children.size() : _ColumnsIn(rect);
    // The rows are rounded up: 7 children in 3 columns give (7 + 2) / 3 = 3.
    size_t count = axis == CanvasRect::X ? std::min(columns, _children.size())
                                         : (_children.size() + columns - 1) / columns;
    size = static_cast<float>(count) * (CanvasRect::At(_cellSize, axis) + spacing) - spacing;
  } else if (axis == _Main()) {
    for (const CanvasRect* child : _children) size += CanvasRect::At(child->_ownSize, axis) + spacing;
    size -= spacing;
  } else {
    // Across the main axis the largest child decides.
    for (const CanvasRect* child : _children) size = std::max(size, CanvasRect::At(child->_ownSize, axis));
  }
  return size + _Around(axis);
}

void CanvasLayout::_Arrange(const CanvasRect& rect, Axis axis) {
  _Collect(rect);
  if (_children.empty()) return;
  const float room = CanvasRect::At(rect._size, axis) - _Around(axis);
  // Offsets run from the top here, while the alignment counts from below, so it is turned round
  // for Y.
  const float align = axis == CanvasRect::X ? _alignment.x : 1 - _alignment.y;
  const bool stretches = axis == CanvasRect::X ? _stretchesWidth : _stretchesHeight;
  // `from` counts from the left or the top, but the target is measured from the parent's pivot,
  // with Y upwards. In a parent 200 high, a child 50 high that starts at 10, both with pivot 0.5,
  // gets -100 + 200 - 10 - 50 + 25 = 65.
  auto place = [&](CanvasRect& child, float from, float size) {
    CanvasRect::At(child._size, axis) = size;
    float edge = -CanvasRect::At(rect._pivot, axis) * CanvasRect::At(rect._size, axis);
    float pivot = CanvasRect::At(child._pivot, axis) * size;
    float& target = CanvasRect::At(child._target, axis);
    target = axis == CanvasRect::X ? edge + from + pivot
                                   : edge + CanvasRect::At(rect._size, axis) - from - size + pivot;
    CanvasRect::At(child._place, axis) = target - child._Origin(rect, CanvasRect::At(rect._size, axis), axis);
  };
  const float spacing = CanvasRect::At(_spacing, axis);

  if (_kind == Kind::Grid) {
    const float cell = CanvasRect::At(_cellSize, axis);
    const size_t columns = _ColumnsIn(rect);
    size_t count = axis == CanvasRect::X ? std::min(columns, _children.size())
                                         : (_children.size() + columns - 1) / columns;
    float start = _Before(axis) + (room - static_cast<float>(count) * (cell + spacing) + spacing) * align;
    for (size_t i = 0; i < _children.size(); ++i) {
      // With 3 columns, child 4 stands in column 1 of row 1, all counted from 0.
      size_t at = axis == CanvasRect::X ? i % columns : i / columns;
      place(*_children[i], start + static_cast<float>(at) * (cell + spacing), cell);
    }
  } else if (axis == _Main()) {
    // Begins one gap below zero, because the loop adds a gap for the last child too.
    float needed = -spacing, shares = 0;
    for (const CanvasRect* child : _children) {
      needed += CanvasRect::At(child->_ownSize, axis) + spacing;
      shares += ShareOf(*child);
    }
    // Negative when the children need more than there is, so that they shrink. With room for 300,
    // two children of 100, a gap of 20 and shares of 1 and 3, extra is 80 / 4 = 20, and the sizes
    // become 120 and 160.
    float extra = stretches && shares > 0 ? (room - needed) / shares : 0;
    // Children that share out the room leave nothing to align.
    float from = _Before(axis) + (extra != 0 ? 0 : (room - needed) * align);
    for (CanvasRect* child : _children) {
      // A shrinking child stops at 0, so the row may still be longer than the room.
      float size = std::max(CanvasRect::At(child->_ownSize, axis) + extra * ShareOf(*child), 0.0f);
      place(*child, from, size);
      from += size + spacing;
    }
  } else {
    for (CanvasRect* child : _children) {
      float size = stretches ? room : CanvasRect::At(child->_ownSize, axis);
      place(*child, _Before(axis) + (room - size) * align, size);
    }
  }
}

}  // namespace engine
