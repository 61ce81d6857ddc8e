#include "battle/skills/enemy/EnemySkills.h"
#include "engine/platform/Pending.h"

namespace GP {

std::shared_ptr<EnemyPassiveSkill> EnemyPassiveSkill::_NewSkill(int32_t) {
  PENDING("the effects of skills");
  return std::make_shared<EmptyEnemyPassSkill>();
}

}  // namespace GP
