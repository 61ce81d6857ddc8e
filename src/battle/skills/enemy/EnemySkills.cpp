/*
 * Creates enemy skills from their info, and gives each enemy those cached for its wave. Create
 * asks the table for a tree, then sets the info, the skill type and the random sequence. The
 * skills of a wave have to be in the cache before its enemies get their skill sets.
 */
#include "battle/skills/enemy/EnemySkills.h"

#include "battle/flow/characters/Enemy.h"
#include "battle/flow/data/GPData.h"
#include "battle/skills/core/SkillCache.h"
#include "foundation/system/Debug.h"

namespace GP {

namespace {

const EnemySkillCache& CacheOf(const GPEnemyData& data) {
  // A wave outside the cache already throws here; the check below is for one whose entry is still
  // empty.
  const auto& cache = SkillCacheHandler::GetInstance()->enemySkillCache.at(static_cast<size_t>(data.wave));
  if (!cache) throw std::logic_error("the skills of this wave were not built");
  return *cache;
}

}  // namespace

std::shared_ptr<EnemyActSkill> EnemyActSkill::Create(const GPActiveSkillInfo& info) {
  std::shared_ptr<EnemyActSkill> skill = _NewSkill(info.id);
  if (!skill) {
    GPErrorHandle::Log(GPErrorHandle::ActiveSkillOutOfRange, " id " + std::to_string(info.id));
    skill = std::make_shared<EmptyEnemyActSkill>();
  }
  // The substitute for an unknown effect gets the info as well.
  skill->_SetInfo(info, SkillType::BossSkill, RandLib::Sequence::EnemyActiveSkill);
  return skill;
}

std::shared_ptr<EnemyPassiveSkill> EnemyPassiveSkill::Create(const GPPassiveSkillInfo& info) {
  std::shared_ptr<EnemyPassiveSkill> skill = _NewSkill(info.id);
  skill->_isGoldenSkill = info.isGoldenSkill;
  skill->_SetInfo(info, SkillType::EnemyPassiveSkill, RandLib::Sequence::EnemyPassiveSkill);
  return skill;
}

EnemyActiveSkills::EnemyActiveSkills(Enemy* enemy, const GPEnemyData& data)
    : SkillSetOf(enemy, CacheOf(data).activeSkills) {}

EnemyPassiveSkills::EnemyPassiveSkills(Enemy* enemy, const GPEnemyData& data)
    : SkillSetOf(enemy, CacheOf(data).passiveSkills) {}

}  // namespace GP
