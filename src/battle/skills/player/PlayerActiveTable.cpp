#include "battle/skills/player/PlayerSkills.h"
#include "engine/platform/Pending.h"

namespace GP {

std::shared_ptr<PlayerActSkill> PlayerActSkill::_NewSkill(int32_t) {
  PENDING("the effects of skills");
  return std::make_shared<EmptyActiveSkill>();
}

}  // namespace GP
