/*
 * Turns percent weights and the present number of bubbles into random spawn decisions. A weighted
 * draw takes one number and subtracts the weights in turn until it falls below zero. Counts shrink
 * as the field or area fills up, and an area's bounds then trim them. Counts, types, sizes and
 * elements each draw from a sequence of their own.
 */
#include "battle/field/bubbles/BubbleOdds.h"

#include "battle/field/bubbles/BubbleControlData.h"
#include "foundation/numbers/RandLib.h"

using Sequence = RandLib::Sequence;

namespace GP {

namespace {

// Gives 12 to 14 when sparse, 3 to 5 when crowded and otherwise 8 to 10.
int32_t DrawNormals(bool isSparse, bool isCrowded) {
  int32_t fewest = isSparse ? 12 : isCrowded ? 3 : 8;
  return RandLib::Range(fewest, fewest + 3, Sequence::BubbleWeight);
}

int32_t DrawOneOrNone() {
  return RandLib::Range(0, 2, Sequence::BubbleWeight);
}

float PercentOf(int32_t present, int32_t most) {
  return static_cast<float>(present) / static_cast<float>(most) * 100;
}

// The upper bound wins.
int32_t Bounded(int32_t number, int32_t present, int32_t fewest, int32_t most) {
  // With 9 present, 3 drawn and at most 10 allowed, 12 is cut to 10 and 1 is added. With more
  // present than allowed, the result is 0.
  return std::max(0, std::min(std::max(present + number, fewest), most) - present);
}

}  // namespace

BubbleOdds::BubbleOdds(GPMainLogic* gp)
    : elementProb{{{gp, 20}, {gp, 20}, {gp, 20}, {gp, 20}, {gp, 20}}},
      sizeProb{{{gp, 70}, {gp, 30}}},
      typeProb{{{gp, 25}, {gp, 25}, {gp, 25}, {gp, 25}}},
      specialAdd(gp, 0),
      normalAdd(gp, 0) {}

// Refused types leave the total, so the others share their chance. Without Split at 25 the total
// is 75; a draw of 30 passes ChangeDirection, leaving 5, and ends at Net.
BubbleType BubbleOdds::DrawGimmick(const engine::Func<bool, BubbleType>& isAllowed) const {
  Long total = 100;
  for (size_t i = 0; i < Gimmicks.size(); ++i)
    if (!isAllowed(Gimmicks[i])) total -= typeProb[i];
  Long drawn = RandLib::Range(0, total, Sequence::BubbleType);
  for (size_t i = 0; i < Gimmicks.size(); ++i) {
    if (!isAllowed(Gimmicks[i])) continue;
    drawn -= typeProb[i];
    if (drawn < 0) return Gimmicks[i];
  }
  return BubbleType::None;
}

BubbleSize BubbleOdds::DrawSize() const {
  return RandLib::Range(0, 100, Sequence::BubbleSize) < sizeProb[0].GetVal() ? BubbleSize::Small
                                                                             : BubbleSize::Large;
}

// A draw of 45 with weights of 20 leaves 25, then 5, then falls below zero at index 2, hence
// element 3. The last element takes whatever remains.
int32_t BubbleOdds::DrawElement() const {
  Long drawn = RandLib::Range(0, 100, Sequence::BubbleElement);
  size_t index = 0;
  while (index + 1 < elementProb.size() && (drawn -= elementProb[index]) >= 0) ++index;
  return static_cast<int32_t>(index) + 1;
}

int32_t BubbleOdds::DrawNormalCount(int32_t present) {
  return DrawNormals(present < 5, present >= 30);
}

int32_t BubbleOdds::DrawGimmickCount(int32_t present) {
  return present == 0 ? 1 : present < 3 ? DrawOneOrNone() : 0;
}

int32_t BubbleOdds::DrawNormalCount(int32_t present, const BubbleControlData& area) {
  if (area.normalMaxNum == 0) return 0;
  // A negative maximum means no bounds, so the rule of the open field applies.
  if (area.normalMaxNum < 0) return DrawNormalCount(present);
  float filled = PercentOf(present, area.normalMaxNum);
  return Bounded(DrawNormals(filled <= 10, filled > 60), present, area.normalMinNum, area.normalMaxNum);
}

int32_t BubbleOdds::DrawGimmickCount(int32_t present, const BubbleControlData& area) {
  if (area.gimmickMaxNum < 1) return area.normalMaxNum == 0 ? 0 : DrawGimmickCount(present);
  int32_t number = PercentOf(present, area.gimmickMaxNum) <= 40 ? 1 : DrawOneOrNone();
  return Bounded(number, present, area.gimmickMinNum, area.gimmickMaxNum);
}

}  // namespace GP
