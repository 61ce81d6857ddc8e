#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

// Where the rows of a long list lie, below the top of its content: any row is found, and any height changed,
// without walking through the others. They lie exactly below each other, with half a gap before the first one
// and behind the last.
class RowPositions {
 public:
  void Reset(int count, float height, int gap);
  void Add(float height);
  int Count() const { return static_cast<int>(_heights.size()); }

  float Height(int row) const { return _heights[static_cast<size_t>(row)]; }
  void SetHeight(int row, float height);
  float Top(int row) const { return static_cast<float>(_Before(row)) + _HalfGap(); }
  float Middle(int row) const { return Top(row) + Height(row) / 2; }
  float Bottom(int row) const { return Top(row) + Height(row); }

  // The rows of which something lies between two distances; one that only touches the edge counts, too. The
  // last is before the first where there are none.
  struct Range {
    int first, last;
  };
  Range Between(double top, double bottom) const;
  // How long the content is: the fraction of each row's height is left out.
  int Total() const { return static_cast<int>(_total); }

 private:
  float _HalfGap() const { return static_cast<float>(_gap / 2); }
  double _Before(int row) const;  // the heights of all rows before this one, each with its gap
  int _RowAt(double distance) const;
  void _AddTo(size_t row, double change);

  int _gap = 0;
  int64_t _total = 0;
  std::vector<float> _heights;
  std::vector<double> _sums;  // a Fenwick tree of heights with gaps
};
