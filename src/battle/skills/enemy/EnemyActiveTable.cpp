#include "battle/skills/enemy/EnemySkills.h"
#include "engine/platform/Pending.h"

namespace GP {

std::shared_ptr<EnemyActSkill> EnemyActSkill::_NewSkill(int32_t) {
  PENDING("the effects of skills");
  return std::make_shared<EmptyEnemyActSkill>();
}

}  // namespace GP
