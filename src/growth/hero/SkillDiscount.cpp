/*
 * Turns a discount's level into a percentage through the growth tables, raises that level up to
 * the table's maximum, and combines two discounts into one.
 */
#include "growth/hero/SkillDiscount.h"

#include <algorithm>

#include "growth/GrowthInfoController.h"

namespace Growth {

DESCRIBE(SkillDiscount, engine::NoBase, {"skillId", &SkillDiscount::skillId},
         {"level", &SkillDiscount::discountLevel}, {"extra", &SkillDiscount::discountExtra})

int32_t SkillDiscount::discount() const {
  return GrowthInfoController::GetInstance()->GetDiscountPercentage(discountLevel) + discountExtra;
}

int32_t SkillDiscount::LevelUp(int32_t deltaDiscountLevel) {
  const int32_t left = GrowthInfoController::GetInstance()->GetDiscountPercentageMaxLevel() - discountLevel;
  // At a maximum of 5, level 4 raised by 3 gains 1.
  const int32_t gained = left > 0 ? std::min(deltaDiscountLevel, left) : 0;
  discountLevel += gained;
  return gained;
}

int32_t SkillDiscount::ChainedDiscount(const SkillDiscount* otherDiscount) const {
  if (!otherDiscount) return discount();
  // The second discount applies to what the first leaves: 20 and 10 percent give (10000 - 80 * 90)
  // / 100 = 28, not 30. A fraction is dropped.
  return (10'000 - (100 - otherDiscount->discount()) * (100 - discount())) / 100;
}

}  // namespace Growth
