#pragma once

#include <cstdint>
#include <set>

#include "core/Stored.h"

namespace services {

// The tutors that a player has ever owned.
struct Album {
  static constexpr const char* storedAs = "album";

  std::set<int64_t> monsterIds;
  STORED(monsterIds)
};

}  // namespace services
