#pragma once

#include <memory>

#include "data/game/GameEnums.h"
#include "foundation/objects/Singleton.h"

class ZoneInfo;

// What the player does with zones and floors.
class UserStageLogic : public Singleton<UserStageLogic> {
 public:
  std::shared_ptr<ZoneInfo> GetFirstDisplayableZoneWithType(
      Game::ZoneType zoneType) const;                          // null without one
  Game::ZoneType GetZoneTypeWithZoneId(int32_t zoneId) const;  // a normal one where it is unknown
};
