#pragma once

#include "battle/Battles.h"
#include "battle/Statistics.h"

namespace services {

// The points of a won battle, and the 18 fields in which the game reads how they came about. Others compete
// with them, so nothing counts more often than a real battle allows.
struct Score {
  // The tutorial's battle has no zone.
  Score(Call& call, const Battle& battle, const Fields* zone, const Fields& floor,
        const Statistics& statistics);

  int64_t total = 0;
  int64_t teamBonus = 0;  // in hundredths of a percent
  std::string record;
};

}  // namespace services
