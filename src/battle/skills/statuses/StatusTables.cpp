#include "battle/skills/statuses/CharacterStatus.h"
#include "engine/platform/Pending.h"

namespace GP {

std::shared_ptr<PlayerStatus> PlayerStatus::_NewStatus(int32_t, StatusRule&) {
  PENDING("the effects of statuses");
  return std::make_shared<EmptyPlayerStatus>();
}

std::shared_ptr<EnemyStatus> EnemyStatus::_NewStatus(int32_t, StatusRule&) {
  PENDING("the effects of statuses");
  return std::make_shared<EmptEnemyStatus>();
}

}  // namespace GP
