/*
 * Searches StageController's zones: by type, where the list's order decides which displayable one
 * comes first, or by id for the type.
 */
#include "server/UserStageLogic.h"

#include "data/stages/StageController.h"

std::shared_ptr<ZoneInfo> UserStageLogic::GetFirstDisplayableZoneWithType(Game::ZoneType zoneType) const {
  for (const auto& zone : StageController::GetInstance()->GetZoneList())
    if (zone->type == zoneType && zone->canDisplay()) return zone;
  return nullptr;
}
Game::ZoneType UserStageLogic::GetZoneTypeWithZoneId(int32_t zoneId) const {
  auto zone = StageController::GetInstance()->GetZone(zoneId);
  return zone ? zone->type : Game::ZoneType::Normal;
}
