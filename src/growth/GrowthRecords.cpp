/*
 * Looks up the texts of statuses, items and skills by id and turns a status into its effect.
 * Effects take two paths: most types give a number through `ApplyEffect`, while `POINTCOST` gives
 * a discount through `ApplyEffectToHero`.
 */
#include "growth/GrowthRecords.h"

#include "engine/text/Localization.h"
#include "growth/hero/LittleHero.h"

using engine::Localization;
using Game::Growth::StatusType;

namespace Growth {

std::string LittleHeroStatusInfo::name() const {
  return Localization::Get("GROWTH_STATUS_" + std::to_string(statusId));
}
std::string LittleHeroStatusInfo::description() const {
  return Localization::Get("GROWTH_STATUS_DESC_" + std::to_string(statusId));
}
// Returns 0 for another type, so a caller can add up the results of all statuses without checking
// their types. The three excluded types give 0 even when they match.
int32_t LittleHeroStatusInfo::ApplyEffect(StatusType type) const {
  const bool isSum =
      type != StatusType::POINTCOST && type != StatusType::DEDULL && type != StatusType::RANDOMGOOD;
  return isSum && type == statusType ? statusValue : 0;
}
std::shared_ptr<SkillDiscount> LittleHeroStatusInfo::ApplyEffectToHero(StatusType type,
                                                                       const LittleHero&) const {
  if (type != StatusType::POINTCOST || type != statusType) return nullptr;
  // The sign is turned: a status value of 20 becomes a `discountExtra` of -20.
  return std::make_shared<SkillDiscount>(SkillDiscount{.discountExtra = -statusValue});
}

std::string GrowthItemInfo::name() const {
  return Localization::Get("GROWTH_ITEM_" + std::to_string(itemId));
}
std::string GrowthItemInfo::description() const {
  return Localization::Get("GROWTH_ITEM_DESC_" + std::to_string(itemId));
}
// An item has no effect of its own; all it does is add its status to the hero.
void GrowthItem::UseAtStart(LittleHero& hero) const {
  LittleHero::Editable::AddStatus(hero, statusId());
}
std::string LearningPassiveSkillInfo::name() const {
  return Localization::Get("LEARN_" + std::to_string(skillItemId));
}

}  // namespace Growth
