#include "battle/skills/player/PlayerSkills.h"
#include "engine/platform/Pending.h"

namespace GP {

std::shared_ptr<PlayerPassiveSkill> PlayerPassiveSkill::_NewSkill(int32_t) {
  PENDING("the effects of skills");
  return std::make_shared<EmptyPlayerPassSkill>();
}

}  // namespace GP
