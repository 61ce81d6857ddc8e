#include "growth/GrowthRecords.h"

#include "data/game/GameConst.h"
#include "data/records/Record.h"
#include "engine/platform/Pending.h"
#include "engine/text/Localization.h"

using engine::Localization;

namespace Growth {

std::string LittleHeroStatusInfo::name() const {
  return Localization::Get("GROWTH_STATUS_" + std::to_string(statusId));
}
std::string LittleHeroStatusInfo::description() const {
  return Localization::Get("GROWTH_STATUS_DESC_" + std::to_string(statusId));
}
std::string GrowthItemInfo::name() const {
  return Localization::Get("GROWTH_ITEM_" + std::to_string(itemId));
}
std::string GrowthItemInfo::description() const {
  return Localization::Get("GROWTH_ITEM_DESC_" + std::to_string(itemId));
}
void GrowthItem::UseAtStart(LittleHero*) const {
  PENDING("the hero of a raising run");
}
std::string LearningPassiveSkillInfo::name() const {
  return Localization::Get("LEARN_" + std::to_string(skillItemId));
}

std::shared_ptr<GrowthEventBonusInfo> GrowthEventBonusInfo::FromJson(std::string_view json, char separator) {
  auto bonus = std::make_shared<GrowthEventBonusInfo>();
  CV::Timestamp display, start, end;
  Record(json, separator, 9)(bonus->id, bonus->storyId, bonus->affectedType, bonus->affectedArg,
                             bonus->effectType, bonus->effectArg, display, start, end);
  bonus->eventInterval = {display, start, end, end};
  return bonus;
}
bool GrowthEventBonusInfo::IsAvailableToStory(int32_t targetStoryId) const {
  return isActive() && (storyId <= 0 || storyId == targetStoryId) &&
         targetStoryId != Game::Tutorial::GrowthStoryId;
}
std::string GrowthEventBonusInfo::GetDetailString() const {
  PENDING("the texts of event bonuses");
  return "";
}

}  // namespace Growth
