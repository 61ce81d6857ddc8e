/*
 * Finds the zone whose event bonus counts now and adds up what it gives a tutor.
 */
#include "data/stages/EventBonus.h"

#include "data/game/GameSetting.h"
#include "data/stages/ZoneInfo.h"
#include "server/logic/UserStageLogic.h"

using Game::GameSetting;

// A boss zone is looked for only when no event zone can be displayed.
std::shared_ptr<ZoneInfo> ZoneOfEventBonus() {
  auto* stages = UserStageLogic::GetInstance();
  auto event = stages->GetFirstDisplayableZoneWithType(Game::ZoneType::Event);
  return event ? event : stages->GetFirstDisplayableZoneWithType(Game::ZoneType::Boss);
}

float EventBonus(int32_t monsterId, int32_t level, Game::Rare rare) {
  auto zone = ZoneOfEventBonus();
  // A tutor outside the zone's list gets nothing, not even the level and rarity parts.
  if (!zone || !zone->HasTutorPvpEventBonus(uint32_t(monsterId))) return 0;
  return zone->GetTutorPvpEventBonus(uint32_t(monsterId)) +
         GameSetting::Monster::EventPvpLevelBonus(monsterId, level) +
         GameSetting::Monster::EventPvpRareBonus(monsterId, rare);
}
