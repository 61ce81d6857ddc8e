#pragma once

#include "core/Stored.h"

namespace services {

// The cards that a player has locked.
struct Marks {
  static constexpr const char* storedAs = "marks";

  std::vector<int64_t> tutors;
  std::map<int64_t, int64_t> heroIcons;  // by hero
  STORED(tutors, heroIcons)
};

}  // namespace services
