#pragma once

#include <string>
#include <vector>

#include "growth/GrowthEnums.h"

namespace engine {
class ClassInfo;
}

namespace Growth {

// What one result of an event has changed, as the story tells it at its end.
struct GrowthResultInfoViewData {
  static const engine::ClassInfo& Class();

  Game::Growth::EventResult resultType{};
  std::string type;   // its subject: a monster id, the number of an attribute, an exp or a status
  std::string value;  // the change, or a name
  bool isGood = false;
  std::string message;  // with colour marks; without one, nothing is shown

  friend bool operator==(const GrowthResultInfoViewData&, const GrowthResultInfoViewData&) = default;
};

using Gains = std::vector<GrowthResultInfoViewData>;

}  // namespace Growth
