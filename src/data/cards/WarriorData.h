#pragma once

#include <optional>

#include "data/skills/SkillData.h"

// How a card fights: its numbers, its skills and the way it shoots.
class WarriorData {
 public:
  static const engine::ClassInfo& Class();

  Long baseHp, baseAtk, baseSpd, catcherId;

  const std::vector<Long>& activeSkillIds() const { return _activeSkillIds; }
  const std::vector<Long>& passiveSkillIds() const { return _passiveSkillIds; }
  Long activeSkillLevel() const { return _activeSkillLevel; }
  void SetActiveSkills(std::vector<Long> ids, Long level);
  void SetPassiveSkillIds(std::vector<Long> ids);

  // One for each id, made once after each change of the ids and shared by everyone who asks.
  using Passive = std::vector<std::shared_ptr<PassiveSkillData>>;
  const std::vector<std::shared_ptr<ActiveSkillData>>& GetActiveSkills() const;
  const std::vector<std::shared_ptr<BossSkillData>>& GetBossSkills() const;
  const Passive& GetPassiveSkills() const;
  const Passive& GetBossPassiveSkills() const;

 private:
  std::vector<Long> _activeSkillIds, _passiveSkillIds;
  Long _activeSkillLevel;
  mutable std::optional<std::vector<std::shared_ptr<ActiveSkillData>>> _activeSkills;
  mutable std::optional<std::vector<std::shared_ptr<BossSkillData>>> _bossSkills;
  mutable std::optional<Passive> _passiveSkills, _bossPassiveSkills;
};
