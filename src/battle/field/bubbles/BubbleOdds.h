#pragma once

#include <array>

#include "battle/skills/core/ManagedLong.h"

struct BubbleControlData;

namespace GP {

// What the field spawns and how much: the weights that skills shift, and the draws by them.
class BubbleOdds {
 public:
  static constexpr std::array<BubbleType, 4> Gimmicks{BubbleType::Split, BubbleType::ChangeDirection,
                                                      BubbleType::Net, BubbleType::Heal};

  explicit BubbleOdds(GPMainLogic* gp);

  BubbleType DrawGimmick(const engine::Func<bool, BubbleType>& isAllowed) const;  // `None` if none is
  BubbleSize DrawSize() const;
  int32_t DrawElement() const;

  // How many a turn adds to so many that are there: on the open field, and in an area with its bounds.
  static int32_t DrawNormalCount(int32_t present);
  static int32_t DrawGimmickCount(int32_t present);
  static int32_t DrawNormalCount(int32_t present, const BubbleControlData& area);
  static int32_t DrawGimmickCount(int32_t present, const BubbleControlData& area);

  // In percent.
  std::array<ManagedLong, 5> elementProb;
  std::array<ManagedLong, 2> sizeProb;
  std::array<ManagedLong, 4> typeProb;
  // Further bubbles of each turn.
  ManagedLong specialAdd, normalAdd;
};

}  // namespace GP
