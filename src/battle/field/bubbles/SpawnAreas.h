#pragma once

#include <optional>
#include <span>
#include <vector>

#include "battle/field/bubbles/BubbleControlData.h"
#include "battle/field/bubbles/BubbleData.h"

namespace GP {

// Where a wave's bubbles may appear: its areas, each a grid of 6 × 6 places that lie a little off their
// lines. Area 0 is the whole field.
class SpawnAreas {
 public:
  static constexpr int32_t dimen = 6;
  static constexpr float Inset = 0.22f;  // of a grid from its area's edges

  SpawnAreas() { Set({}); }
  void Set(std::span<const BubbleControlData> areas);  // those after the first
  void BuildGrids();                                   // all places are free then

  int32_t Count() const { return static_cast<int32_t>(_areas.size()); }
  bool HasGrid(int32_t area) const { return area >= 0 && area < Count() && !_Area(area).grid.empty(); }
  const BubbleControlData& Settings(int32_t area) const { return _Area(area).settings; }
  // Column by column from the left, each from the top.
  const BubblePlacement& Placement(int32_t area, int32_t posIndex) const;

  // A free place by chance. A full area shares one.
  int32_t Take(int32_t area);
  void GiveBack(int32_t area, int32_t posIndex);

  bool CheckBubbleControlType(BubbleType type) const;  // whether it may appear anywhere
  bool CheckBubbleControlTypeForPlace(BubbleType type, int32_t placeId) const;
  std::optional<int32_t> GetBubbleControlId(BubbleType type) const;  // an area for it, by their rates

 private:
  struct Area {
    BubbleControlData settings;
    std::vector<BubblePlacement> grid{};
    std::vector<int32_t> free{};
  };
  const Area& _Area(int32_t area) const { return _areas.at(static_cast<size_t>(area)); }

  std::vector<Area> _areas;
  int32_t _totalRate = 0;
  int32_t _defaultRate = 0;  // what the others leave of 100 for the first
};

}  // namespace GP
