#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

// Where the rows of a long list lie: any row is found, and any height changed, without walking through the
// others.
class RowPositions {
 public:
  void Reset(int count, float height, int gap);
  void Add(float height);
  int Count() const { return static_cast<int>(_heights.size()); }

  float Height(int row) const { return _heights[static_cast<size_t>(row)]; }
  void SetHeight(int row, float height);
  // The heights of all rows before this one, each with its gap.
  double Before(int row) const;
  // The last row that begins at or before a distance from the top; the number of rows beyond their end.
  int RowAt(double distance) const;
  // Of all rows with their gaps, in whole units for each.
  int Total() const { return static_cast<int>(_total); }

 private:
  void _AddTo(size_t row, double change);

  int _gap = 0;
  int64_t _total = 0;
  std::vector<float> _heights;
  std::vector<double> _sums;  // a Fenwick tree of heights with gaps
};
