/*
 * Turns the skill records of a battle into skill objects and preloads each one. The lists keep the
 * order of the records, so an index means the same in both.
 */
#include "battle/skills/core/SkillCache.h"

#include "battle/flow/data/GPData.h"
#include "battle/skills/enemy/EnemySkills.h"
#include "battle/skills/player/PlayerSkills.h"

namespace GP {

namespace {

template <class Kind, class Info>
std::vector<std::shared_ptr<Kind>> Build(const std::vector<Info>& infos, bool isPlayer) {
  std::vector<std::shared_ptr<Kind>> skills;
  skills.reserve(infos.size());
  for (const Info& info : infos) skills.emplace_back(Kind::Create(info))->Preload(isPlayer);
  return skills;
}

}  // namespace

PlayerSkillCache::PlayerSkillCache(const GPPlayerData& playerData)
    : activeSkills(Build<PlayerActSkill>(playerData.activeSkillInfo, true)),
      passiveSkills(Build<PlayerPassiveSkill>(playerData.passiveSkillInfo, true)) {}

EnemySkillCache::EnemySkillCache(const GPEnemyData& enemyData)
    : activeSkills(Build<EnemyActSkill>(enemyData.activeSkillInfo, false)),
      passiveSkills(Build<EnemyPassiveSkill>(enemyData.passiveSkillInfo, false)) {}

void SkillCacheHandler::InitAndPreload(const GPData& gpData) {
  // Slots without a player must end as none, not with the skills of an earlier battle.
  playerSkillCache = {};
  enemySkillCache.clear();
  // `at` throws for a player index outside 0 to 3.
  for (const GPPlayerData& player : gpData.playerDatas)
    playerSkillCache.at(static_cast<size_t>(player.index)) = std::make_unique<PlayerSkillCache>(player);
  // A wave without enemies still takes its place, or the later waves would move to wrong indices.
  for (const GPWaveData& wave : gpData.waveDatas)
    enemySkillCache.push_back(wave.enemyData.empty() ? nullptr
                                                     : std::make_unique<EnemySkillCache>(wave.enemyData[0]));
}

}  // namespace GP
