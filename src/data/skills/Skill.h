#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/game/GameEnums.h"
#include "engine/objects/ClassInfo.h"
#include "foundation/numbers/Long.h"

// One skill of the master data. Its effect id tells the battle what it does; each level has a list of values.
class SkillInfo {
 public:
  static const engine::ClassInfo& Class();
  virtual ~SkillInfo() = default;

  // Does nothing on a skill that is already initialised.
  void Init(int32_t skillId, Game::SkillCategory skillCategory, Long effectId, int32_t point,
            int32_t maxLevel, Game::Element element, bool isGolden);
  // Appends the values of the next level, separated by ','; nothing for an empty text.
  void AddValues(std::string_view valueString);

  int32_t skillId() const { return _skillId; }
  Long effectId() const { return _effectId; }
  bool isGoldenSkill() const { return _isGoldenSkill; }
  int32_t maxLevel() const { return _maxLevel; }
  int32_t point() const { return _point; }
  int32_t coolTime() const { return _cool_time; }
  void SetCoolTime(int32_t ct) { _cool_time = ct; }

  std::string name() const;
  std::string nameWithoutLv() const;
  std::string details() const;
  std::string buffDetails() const;
  virtual std::string GetBuffDetails(Game::SkillCategory category) const;

  // The values of a level, counted from 1; a level without a list reads the nearest one. Empty without lists.
  virtual const std::vector<Long>& GetArguments(int32_t level) const = 0;
  // Where the effect's own arguments begin in them.
  virtual int32_t GetArgumentOffset() const = 0;
  virtual std::shared_ptr<SkillInfo> Clone() const = 0;

  Game::SkillCategory skillCategory = Game::SkillCategory::ActiveSkill;
  Game::Element element = Game::Element::None;
  int32_t next_skill_id = -1;  // the skill that takes this one's place at the next hero level; 0: none

 protected:
  int32_t _skillId = 0;
  Long _effectId;
  std::vector<std::vector<Long>> _valuesPerLevel;  // level 1 first
  int32_t _maxLevel = 0;
  bool _isGoldenSkill = false;
  int32_t _point = 0;
  bool _isInited = false;
  int32_t _cool_time = 4;
};

// A level's values are the mana cost, a time factor and the effect's arguments.
class ActiveSkillInfo : public SkillInfo {
 public:
  static const engine::ClassInfo& Class();

  const std::vector<Long>& GetArguments(int32_t level) const override;
  int32_t GetArgumentOffset() const override { return 2; }
  std::shared_ptr<SkillInfo> Clone() const override { return std::make_shared<ActiveSkillInfo>(*this); }

  int32_t GetSkillMP(int32_t level) const { return _Value(level, 0); }
  int32_t GetTimeFactor(int32_t level) const { return _Value(level, 1); }
  using SkillInfo::GetBuffDetails;
  std::string GetDetails(int32_t level) const { return _Fill(details(), level); }
  std::string GetBuffDetails(int32_t level) const { return _Fill(buffDetails(), level); }

 private:
  int32_t _Value(int32_t level, size_t index) const;
  std::string _Fill(std::string text, int32_t level) const;
};

class BossSkillInfo : public ActiveSkillInfo {
 public:
  static const engine::ClassInfo& Class();

  std::shared_ptr<SkillInfo> Clone() const override { return std::make_shared<BossSkillInfo>(*this); }
};

// Its one list holds only arguments.
class PassiveSkillInfo : public SkillInfo {
 public:
  static const engine::ClassInfo& Class();

  const std::vector<Long>& GetArguments(int32_t level) const override;
  int32_t GetArgumentOffset() const override { return 0; }
  std::shared_ptr<SkillInfo> Clone() const override { return std::make_shared<PassiveSkillInfo>(*this); }

  std::string GetDetails() const { return UpdateDetails(details()); }
  std::string GetBuffDetails(Game::SkillCategory category) const override {
    return UpdateDetails(SkillInfo::GetBuffDetails(category));
  }
  std::string UpdateDetails(std::string text) const;  // with its values in place of the placeholders
};
