#pragma once

#include <cstdint>

namespace engine {
class ClassInfo;
}

namespace Growth {

// What is taken off the price of one learning item, or of all.
struct SkillDiscount {
  static const engine::ClassInfo& Class();

  int32_t skillId = 0;        // 0 for all
  int32_t discountLevel = 0;  // a row of "LearningDiscounts"
  int32_t discountExtra = 0;  // in percent

  int32_t discount() const;                                           // in percent
  int32_t LevelUp(int32_t deltaDiscountLevel);                        // gives the levels gained
  int32_t ChainedDiscount(const SkillDiscount* otherDiscount) const;  // one after the other; it may be null
};

}  // namespace Growth
