#pragma once

#include <vector>

#include "battle/BattleEnums.h"
#include "engine/objects/Owner.h"

namespace GP {

// The kinds that skills keep off the field: such a bubble pops as it appears.
class ExcludeBubbleTypeHandler {
 public:
  struct ExcludeBubbleType {
    engine::Identity key;
    BubbleType bubbleType;
    friend bool operator==(const ExcludeBubbleType&, const ExcludeBubbleType&) = default;
  };

  void AddExcludeBubbleType(BubbleType bubbleType, engine::Identity key);
  void RemoveExcludeBubbleType(engine::Identity key);
  bool IsExcludeThisType(BubbleType bubbleType) const;

  std::vector<ExcludeBubbleType> excludeBubbleTypes;
};

}  // namespace GP
