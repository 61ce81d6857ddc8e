#pragma once

#include "data/cards/Card.h"
#include "data/cards/TutorInfo.h"

// A character card from the gacha. A player holds at most one for each character, whose monster id is the
// card's id; further copies are counted in it.
class Tutor : public Card {
 public:
  static const engine::ClassInfo& Class();
  static constexpr int32_t USE_INFO_STATE_VALUE = -1;  // in place of a number: the master record has it

  struct Values {
    int32_t monsterId = 0, level = 0, extendedMaxLevel = 0, numDuplicatedCards = 0, createTime = 0;
    int32_t hp = 0, atk = 0, spd = 0;
    int32_t exp = 0, reqexp = 0, reqCoin = 0, skillExp = 0, skillLevel = 0;
    uint32_t uniqueId = 0;
    int32_t step = 0;  // of limit breaks
  };

  Tutor() = default;
  explicit Tutor(const Values& values);
  // The same card at the same level, with its numbers still to be filled in.
  Tutor(const Tutor& copy);
  static std::shared_ptr<Tutor> FromJson(std::string_view json, char separator = '|');
  std::string ToJson() const;
  // Takes over all that a newer record says. Whoever holds or shows this tutor goes on with the new values.
  void UpdateBasic(const Tutor& newer);
  bool IsTutor() const override { return true; }

  const std::shared_ptr<TutorInfo>& info() const;  // null while its master record is unknown
  int32_t level() const override { return std::min(_level, maxLevel()); }
  void SetLevel(int32_t level) { _level = level; }
  int32_t maxLevelBase() const { return _Master().maxLevel; }
  int32_t fullMaxLevel() const { return _Master().maxLevel + _Master().extraMaxLevel; }
  int32_t maxLevel() const { return std::min(maxIconLevel(), fullMaxLevel()); }
  int32_t maxIconLevel() const;  // what limit breaks have reached
  int32_t limit_break_step() const { return _step; }
  int32_t reqCoin() const { return _reqCoin; }
  int32_t SkillLevel() const { return _skillLevel; }
  int32_t SkillExp() const { return _skillExp; }

  bool IsMaxLevel() const { return _level >= maxLevel(); }
  bool IsFullMaxLevel() const { return _level >= fullMaxLevel(); }
  bool CanUpgrade() const { return _level < maxLevel(); }
  bool CanEvolve() const { return maxLevel() < fullMaxLevel(); }
  bool CanUseLevelUpCard() const { return _Master().canUseLevelUpCard; }
  int32_t numCardRequiredToLevelUp() const;
  int32_t numCardRequiredToLevelMax() const;

  std::string name() const override;
  std::string nameForGrowth() const;
  Game::Element mainElement() const override { return _Master().mainElement(); }
  Game::Rare rare() const { return _Master().rare(); }
  Game::Role role() const override { return _Master().avatarInfo.role; }
  Game::Gender gender() const override { return _Master().avatarInfo.gender; }
  int32_t imageId() const override { return _Master().imageId(); }
  int32_t buyCost() const { return _Master().buyCost; }
  int32_t sellCost() const { return _Master().sellCost; }
  Long hp() const override { return _Stat(_hp, _Master().warriorData.baseHp); }
  Long atk() const override { return _Stat(_atk, _Master().warriorData.baseAtk); }
  Long spd() const override { return _Stat(_spd, _Master().warriorData.baseSpd); }
  float pvpBonus() const override;
  float pvpEventBonus() const override;

  std::vector<Long> activeSkillIds() const override;
  std::vector<Long> passiveSkillIds() const override;
  Long activeSkillLevel() const override;
  std::vector<std::shared_ptr<ActiveSkillData>> activeSkills() const override;
  std::vector<std::shared_ptr<PassiveSkillData>> passiveSkills() const override;
  std::vector<std::shared_ptr<BossSkillData>> bossSkills() const override;
  std::vector<std::shared_ptr<PassiveSkillData>> bossPassiveSkills() const override;
  // Skills of this very card, in place of its master's.
  void SetActiveSkill(Long skillId, Long skillLevel);
  void SetPassiveSkill(std::vector<Long> skillIds) { _customPassiveSkills = std::move(skillIds); }

  // The local player's inventory that holds it.
  void SetOwner(engine::Identity inventory) override { _inventory = inventory; }
  bool IsLocal() const override { return _inventory.Alive(); }
  bool IsProtected() const override;
  bool IsInUse() const override;
  uint64_t filterFlags() const override;

  // Its bonuses in raising runs, as texts.
  std::vector<std::string> GetCardLevelBonusStringList() const;
  std::vector<std::string> GetCardUnAvailableBonusList() const;
  std::vector<std::string> GetCardNextLevelBonusList() const;
  std::vector<CardFamilyBonusInfo> GetVaildCardFamilyBonusList() const;   // those of known cards
  std::vector<CardFamilyBonusInfo> GetFulfilCardFamilyBonusList() const;  // those that the player has
  std::vector<int32_t> GetCardFamilyBonusUnlockEventFullList() const;
  // What it can teach in a raising run, and the names of its events there.
  std::vector<Long> GetDisplayPassiveSkillList() const;
  std::vector<std::string> GetDisplayStoryNameList() const;

  int32_t numDuplicatedCards = 0;

 protected:
  void _FillOrderFlags(OrderFlags& flags) const override;

 private:
  const TutorInfo& _Master() const;  // an empty one while it is unknown
  static Long _Stat(int32_t own, Long master) { return own >= 0 ? Long(own) : master; }

  mutable std::shared_ptr<TutorInfo> _info;
  int32_t _extendedMaxLevel = 0;
  int32_t _hp = 0, _atk = 0, _spd = 0;
  int32_t _reqCoin = 0, _skillExp = 0, _skillLevel = 1, _step = 0;
  std::vector<Long> _customActiveSkills, _customPassiveSkills;
  Long _customActiveSkillLevel = USE_INFO_STATE_VALUE;
  engine::Identity _inventory;
};
