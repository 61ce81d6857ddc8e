#pragma once

#include <array>
#include <memory>
#include <vector>

#include "foundation/objects/Singleton.h"

namespace GP {

class EnemyActSkill;
class EnemyPassiveSkill;
class PlayerActSkill;
class PlayerPassiveSkill;
struct GPData;
struct GPEnemyData;
struct GPPlayerData;

struct PlayerSkillCache {
  explicit PlayerSkillCache(const GPPlayerData& playerData);

  std::vector<std::shared_ptr<PlayerActSkill>> activeSkills;
  std::vector<std::shared_ptr<PlayerPassiveSkill>> passiveSkills;
};

struct EnemySkillCache {
  explicit EnemySkillCache(const GPEnemyData& enemyData);

  std::vector<std::shared_ptr<EnemyActSkill>> activeSkills;
  std::vector<std::shared_ptr<EnemyPassiveSkill>> passiveSkills;
};

// The skills of the coming battle. They are built while it loads, so that each can ask for what it will show.
class SkillCacheHandler : public Singleton<SkillCacheHandler> {
 public:
  void InitAndPreload(const GPData& gpData);

  std::array<std::unique_ptr<PlayerSkillCache>, 4> playerSkillCache;  // by slot; none for an empty one
  std::vector<std::unique_ptr<EnemySkillCache>> enemySkillCache;      // by wave: its first enemy's serve all
};

}  // namespace GP
