#pragma once

#include "battle/skills/core/Skill.h"

namespace GP {

struct GPPlayerData;

// What a tap on a player's face starts. PlayerActiveTable.cpp has the tree of each effect id.
class PlayerActSkill : public ActSkill {
 public:
  // An unknown effect is reported, and gives a skill that ends at once.
  static std::shared_ptr<PlayerActSkill> Create(const GPActiveSkillInfo& info);

 protected:
  void _Init() override;

 private:
  static std::shared_ptr<PlayerActSkill> _NewSkill(int32_t id);
};

// A player's trait. PlayerPassiveTable.cpp has the tree of each effect id.
class PlayerPassiveSkill : public PassiveSkill {
 public:
  // An unknown effect is reported, and gives a skill that does nothing.
  static std::shared_ptr<PlayerPassiveSkill> Create(const GPPassiveSkillInfo& info);

 protected:
  void _Init() override;

 private:
  static std::shared_ptr<PlayerPassiveSkill> _NewSkill(int32_t id);
};

class EmptyActiveSkill : public PlayerActSkill {};
class EmptyPlayerPassSkill : public PlayerPassiveSkill {};

// Skills that are nothing but their outcomes.
class AK_Generic : public PlayerActSkill {
 public:
  explicit AK_Generic(Outcomes so) { _SetOutcomes(std::move(so)); }
};
class PK_Generic : public PlayerPassiveSkill {
 public:
  explicit PK_Generic(const Outcomes& so) { _AddOutcomes(so); }
};

// A player's skills, from the skill cache.
class PlayerActSkills : public SkillSetOf<PlayerActSkill> {
 public:
  PlayerActSkills(Player* player, const GPPlayerData& playerData);
};
class PlayerPassiveSkills : public SkillSetOf<PlayerPassiveSkill> {
 public:
  PlayerPassiveSkills(Player* player, const GPPlayerData& playerData);
};

}  // namespace GP
