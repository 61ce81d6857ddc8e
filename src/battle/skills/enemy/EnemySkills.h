#pragma once

#include "battle/skills/core/Skill.h"

namespace GP {

struct GPEnemyData;

// What an enemy's script can choose instead of an attack. EnemyActiveTable.cpp has the tree of each effect
// id.
class EnemyActSkill : public ActSkill {
 public:
  // An unknown effect is reported, and gives a skill that ends at once.
  static std::shared_ptr<EnemyActSkill> Create(const GPActiveSkillInfo& info);

 private:
  static std::shared_ptr<EnemyActSkill> _NewSkill(int32_t id);
};

// An enemy's trait or shield. EnemyPassiveTable.cpp has the tree of each effect id.
class EnemyPassiveSkill : public PassiveSkill {
 public:
  // An unknown effect gives a skill that does nothing.
  static std::shared_ptr<EnemyPassiveSkill> Create(const GPPassiveSkillInfo& info);

 private:
  static std::shared_ptr<EnemyPassiveSkill> _NewSkill(int32_t id);
};

class EmptyEnemyActSkill : public EnemyActSkill {};
class EmptyEnemyPassSkill : public EnemyPassiveSkill {};

// Skills that are nothing but their outcomes.
class BAK_Generic : public EnemyActSkill {
 public:
  explicit BAK_Generic(Outcomes so) { _SetOutcomes(std::move(so)); }
};
class EPK_Generic : public EnemyPassiveSkill {
 public:
  explicit EPK_Generic(const Outcomes& so) { _AddOutcomes(so); }
};

// An enemy's skills: those of its wave in the skill cache.
class EnemyActiveSkills : public SkillSetOf<EnemyActSkill> {
 public:
  EnemyActiveSkills(Enemy* enemy, const GPEnemyData& data);
};
class EnemyPassiveSkills : public SkillSetOf<EnemyPassiveSkill> {
 public:
  EnemyPassiveSkills(Enemy* enemy, const GPEnemyData& data);
};

}  // namespace GP
