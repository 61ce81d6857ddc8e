#pragma once

#include <set>

#include "stages/Zones.h"

namespace services {

// The five floors that a player has in a normal, event, boss or other zone: some of the zone's rows, all at
// one difficulty. Each period begins with the zone's first five at its lowest.
struct Deal {
  int64_t period = 0, difficulty = 0;
  int64_t time = 0;  // when the player asked for it
  std::vector<int64_t> floors;
  std::set<int64_t> cleared;
  bool isRewarded = false;
  STORED(period, difficulty, time, floors, cleared, isRewarded)

  std::vector<Fields> Floors(const Call& call) const;
  bool IsComplete() const { return cleared.size() == floors.size(); }
  // Who completes one at his highest difficulty may choose the next.
  void Clear(Call& call, int64_t floorId);
  void ShowIn(Fields& zone) const;
};

bool IsDealt(const Fields& zone);
Deal& DealOf(Call& call, const Fields& zone);

}  // namespace services
