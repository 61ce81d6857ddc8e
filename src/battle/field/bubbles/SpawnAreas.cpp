/*
 * Divides the field into weighted areas and hands out places in them. Set replaces the areas and
 * leaves them without places, so BuildGrids has to run before Take or Placement. A spawn then
 * picks an area with GetBubbleControlId, a place index with Take and its position with Placement;
 * GiveBack frees the index again. The area's index ties these calls together.
 */
#include "battle/field/bubbles/SpawnAreas.h"

#include <algorithm>
#include <array>
#include <numeric>

#include "foundation/numbers/BattleRandom.h"
#include "foundation/numbers/RandLib.h"
#include "foundation/system/Debug.h"

namespace GP {

namespace {

using Jitters = std::array<std::array<float, SpawnAreas::dimen>, SpawnAreas::dimen>;

// For each line of the grid, how far its places lie into their cells: further and further.
Jitters DrawJitters() {
  Jitters jitters;
  for (auto& line : jitters) {
    for (float& jitter : line) jitter = Long::FromRaw(RandLib::Range(0, 10000, RandLib::Sequence::BubblePos));
    // Sorted offsets keep neighbours at least one cell apart: 0.2 followed by 0.7 gives a gap of
    // 1.5 cells, while 0.7 followed by 0.2 would give only 0.5.
    std::sort(line.begin(), line.end());
  }
  return jitters;
}

}  // namespace

void SpawnAreas::Set(std::span<const BubbleControlData> areas) {
  _areas = {{{-201.7f, 2.37676f, 1, 0.5457746f, 0, 1, 1, 1, 1, 12, 14, 0, 3}}};
  _totalRate = 0;
  for (const BubbleControlData& settings : areas) {
    _areas.push_back({settings});
    _totalRate += settings.rate;
  }
  // Rates of 30 and 50 leave 20 for area 0. Rates of 70 and 60 leave it none, and the draw then
  // runs over 130 instead of 100.
  _defaultRate = std::max(0, 100 - _totalRate);
  _totalRate += _defaultRate;
}

void SpawnAreas::BuildGrids() {
  Jitters ofColumns = DrawJitters(), ofRows = DrawJitters();
  for (int32_t id = 0; Area & area : _areas) {
    auto [x, y] = area.settings.position;
    BubblePlacement place{id++, {}, x, y, area.settings.size.x, area.settings.size.y};
    // An area narrower than both insets gets width 0, so its columns fall on one line instead of
    // running backwards.
    float width = std::max(0.0f, place.Area().width - 2 * Inset);
    float height = std::max(0.0f, place.Area().height - 2 * Inset);
    area.grid.clear();
    for (size_t column = 0; column < dimen; ++column)
      for (size_t row = 0; row < dimen; ++row) {
        // The index is column * 6 + row, so column 2, row 3 is place 15. Rows go down from y, the
        // upper edge.
        place.BubblePos = engine::Vector2(x + Inset + width * (ofRows[row][column] + float(column)) / dimen,
                                          y - Inset - height * (ofColumns[column][row] + float(row)) / dimen);
        area.grid.push_back(place);
      }
    area.free.resize(area.grid.size());
    std::iota(area.free.begin(), area.free.end(), 0);
  }
}

const BubblePlacement& SpawnAreas::Placement(int32_t area, int32_t posIndex) const {
  return _Area(area).grid.at(static_cast<size_t>(posIndex));
}

int32_t SpawnAreas::Take(int32_t area) {
  std::vector<int32_t>& free = _areas.at(static_cast<size_t>(area)).free;
  if (free.empty()) return RandLib::Range(0, 25, RandLib::Sequence::BubblePos);
  auto taken = free.begin() + RandLib::Range(0, std::ssize(free), RandLib::Sequence::BubblePos);
  int32_t posIndex = *taken;
  free.erase(taken);
  return posIndex;
}

void SpawnAreas::GiveBack(int32_t area, int32_t posIndex) {
  std::vector<int32_t>& free = _areas.at(static_cast<size_t>(area)).free;
  // Bubbles in a full area may share a place and return it more than once. Listing it twice would
  // let Take hand it out twice.
  if (std::find(free.begin(), free.end(), posIndex) == free.end()) free.push_back(posIndex);
}

bool SpawnAreas::CheckBubbleControlType(BubbleType type) const {
  return _defaultRate != 0 || std::any_of(_areas.begin(), _areas.end(), [type](const Area& area) {
           return area.settings.rate != 0 && area.settings.Allows(type);
         });
}

bool SpawnAreas::CheckBubbleControlTypeForPlace(BubbleType type, int32_t placeId) const {
  return Settings(placeId).gimmickMaxNum != 0 && Settings(placeId).Allows(type);
}

// An area that refuses the kind drops out, and the draw is repeated among the others.
std::optional<int32_t> SpawnAreas::GetBubbleControlId(BubbleType type) const {
  std::vector<int32_t> rates;
  for (const Area& area : _areas) rates.push_back(area.settings.rate);
  rates[0] = _defaultRate;
  // With rates 20, 50 and 30, a draw of 60 passes area 0 and ends in area 1 with 40. If that one
  // refuses, its rate becomes 0 and the next draw runs over 50. The total always matches the
  // remaining rates, so the inner loop stays within the list.
  for (int32_t total = _totalRate; total > 0;) {
    size_t area = 0;
    for (int32_t drawn = BattleRandom::Shared().Range(0, total); drawn >= rates[area];)
      drawn -= rates[area++];
    if (_areas[area].settings.Allows(type)) return static_cast<int32_t>(area);
    total -= std::exchange(rates[area], 0);
  }
  Debug::Log("couldn't get a BubbleControlId");
  return std::nullopt;
}

}  // namespace GP
