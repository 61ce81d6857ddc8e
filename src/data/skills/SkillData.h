#pragma once

#include "data/skills/Skill.h"

// A character's active skill: an id and a level, which find their master record when it is first needed.
// Without one, texts are empty and there are no arguments.
class ActiveSkillData {
 public:
  static const engine::ClassInfo& Class();

  ActiveSkillData() = default;
  ActiveSkillData(Long skillId_, Long skillLevel_) : skillId(skillId_), skillLevel(skillLevel_) {}
  virtual ~ActiveSkillData() = default;

  const std::shared_ptr<ActiveSkillInfo>& info() const;

  std::string name() const;
  std::string details() const;
  std::string buffDetails() const;
  int32_t skillMP() const;
  int32_t timeFactor() const;
  const std::vector<Long>& arguments() const;
  int32_t argOffset() const { return 2; }

  Long skillId, skillLevel;

 protected:
  virtual std::shared_ptr<ActiveSkillInfo> _Find() const;

 private:
  mutable std::shared_ptr<ActiveSkillInfo> _info;
};

// An enemy's active skill.
class BossSkillData : public ActiveSkillData {
 public:
  static const engine::ClassInfo& Class();
  using ActiveSkillData::ActiveSkillData;

 protected:
  std::shared_ptr<ActiveSkillInfo> _Find() const override;
};

class PassiveSkillData {
 public:
  static const engine::ClassInfo& Class();

  PassiveSkillData() = default;
  PassiveSkillData(Long skillId_, Game::SkillCategory skillCategory_)
      : skillId(skillId_), skillCategory(skillCategory_) {}

  const std::shared_ptr<PassiveSkillInfo>& info() const;

  std::string name() const;
  std::string details() const;
  std::string buffDetails() const;
  const std::vector<Long>& arguments() const;
  int32_t argOffset() const { return 0; }

  Long skillId;
  Game::SkillCategory skillCategory = Game::SkillCategory::PassiveSkill;

 private:
  mutable std::shared_ptr<PassiveSkillInfo> _info;
};
