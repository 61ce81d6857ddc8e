#include "ui/list/RowPositions.h"

#include <bit>

#include "engine/widgets/WidgetTree.h"

using engine::WidgetTree::WholeUnits;

void RowPositions::Reset(int count, float height, int gap) {
  auto size = static_cast<size_t>(count);
  _gap = gap;
  _heights.assign(size, height);
  _total = int64_t{count} * (WholeUnits(height) + gap);
  _sums.resize(size + 1);
  // Each node holds as many rows as its lowest bit says.
  for (size_t i = 1; i <= size; ++i)
    _sums[i] = static_cast<double>(i & (~i + 1)) * (height + static_cast<float>(gap));
}

void RowPositions::Add(float height) {
  size_t row = _heights.size();
  if (_sums.empty()) _sums.push_back(0);
  _heights.push_back(0);
  size_t node = row + 1;
  _sums.push_back(_Before(static_cast<int>(row)) - _Before(static_cast<int>(node - (node & (~node + 1)))));
  _AddTo(row, _gap);
  _total += _gap;
  SetHeight(static_cast<int>(row), height);
}

void RowPositions::_AddTo(size_t row, double change) {
  for (size_t node = row + 1; node < _sums.size(); node += node & (~node + 1)) _sums[node] += change;
}

void RowPositions::SetHeight(int row, float height) {
  float& old = _heights[static_cast<size_t>(row)];
  _AddTo(static_cast<size_t>(row), double{height} - old);
  _total += WholeUnits(height) - WholeUnits(old);
  old = height;
}

double RowPositions::_Before(int row) const {
  double sum = 0;
  for (auto node = static_cast<size_t>(row); node > 0; node -= node & (~node + 1)) sum += _sums[node];
  return sum;
}

// The last one that begins at or before a distance; the number of rows beyond their end.
int RowPositions::_RowAt(double distance) const {
  size_t rows = 0;
  for (size_t step = std::bit_floor(_heights.size()); step > 0; step /= 2)
    if (rows + step < _sums.size() && _sums[rows + step] <= distance) {
      rows += step;
      distance -= _sums[rows];
    }
  return static_cast<int>(rows);
}

RowPositions::Range RowPositions::Between(double top, double bottom) const {
  constexpr double Touching = 0.001;
  return {_RowAt(top + _gap - _HalfGap() - Touching), std::min(_RowAt(bottom - _HalfGap()), Count() - 1)};
}
