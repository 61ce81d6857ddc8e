#pragma once

#include "growth/GrowthRecords.h"
#include "growth/hero/SkillDiscount.h"

namespace Growth {

// A status that the hero is in. It lasts until it is removed.
class LittleHeroStatus {
 public:
  static const engine::ClassInfo& Class();
  using StatusType = Game::Growth::StatusType;

  explicit LittleHeroStatus(int32_t statusId = 0) : _statusId(statusId) {}

  int32_t statusId() const { return _statusId; }
  const LittleHeroStatusInfo& info() const;  // one without effect where the table has lost it
  Game::Growth::StatusGroup statusGroup() const { return info().statusGroup; }
  StatusType statusType() const { return info().statusType; }
  const std::string& iconId() const { return info().iconId; }
  std::string name() const { return info().name(); }
  std::string description() const { return info().description(); }
  int32_t ApplyEffect(StatusType type) const { return info().ApplyEffect(type); }
  std::shared_ptr<SkillDiscount> ApplyEffectToHero(StatusType type, const LittleHero& hero) const {
    return info().ApplyEffectToHero(type, hero);
  }

 private:
  int32_t _statusId;
  mutable std::shared_ptr<LittleHeroStatusInfo> _info;
};

// The child that a run raises. The rules change it through `Editable`.
class LittleHero {
 public:
  static const engine::ClassInfo& Class();
  using StatusType = Game::Growth::StatusType;
  using Abilities = std::array<int32_t, 3>;  // HP, ATK and SPEED
  static constexpr int32_t MaxRpgLv = 999;

  std::string name;
  Game::Gender gender{};
  int32_t monsterId = 0;       // its own body
  int32_t tempMonsterId = -1;  // the look that is tried on at the end
  Game::Element tempMonsterElement = Game::Element::None;
  Game::TeamType teamType = Game::TeamType::Offense;
  int32_t hp = Game::Growth::LittleHeroDefaultHP;
  int32_t atk = Game::Growth::LittleHeroDefaultATK;
  int32_t spd = Game::Growth::LittleHeroDefaultSPEED;
  int32_t currentEnergy = Game::Growth::MaxEnergy, maxEnergy = Game::Growth::MaxEnergy;
  // They are never spent: they are the budget against which the learned skills are charged.
  Exps exps{Game::Growth::LittleHeroDefaultEXPA, Game::Growth::LittleHeroDefaultEXPB,
            Game::Growth::LittleHeroDefaultEXPC, Game::Growth::LittleHeroDefaultEXPD};
  int32_t learnedActiveSkill = 0;
  std::vector<int32_t> learnedPassiveSkills;  // learning items, each once for every level
  std::vector<LittleHeroStatus> statuses;
  int32_t rpgLv = 1, rpgPoint = 0;

  bool IsStatusExist(int32_t statusId) const;
  bool IsBadStatusExist() const;
  // What its statuses add up to.
  int32_t GetExtraScoreMultipler() const { return _Sum(StatusType::SCORE) + _Sum(StatusType::BADSCORE); }
  int32_t GetExtraInjureRate() const { return _Sum(StatusType::INJURE) + _Sum(StatusType::BADINJURE); }
  int32_t GetExtraEventTriggerRate() const { return _Sum(StatusType::EVENT); }
  int32_t GetExtraEnergyRecoverPerRound() const { return _Sum(StatusType::STARTENERY); }
  int32_t GetExtraSkipTrainingRate() const { return _Sum(StatusType::SKIPTRAIN); }
  int32_t GetExtraEnergyCost() const { return _Sum(StatusType::RESTENERY); }
  std::shared_ptr<SkillDiscount> GetGlobalSkillDiscount() const;  // null without one

  std::vector<int32_t> GetCompletePassiveSkills() const;  // the skill that each learned item has reached
  int32_t GetActiveSkillLevel() const { return ActiveSkillLevelWith(GetCompletePassiveSkills()); }
  static int32_t ActiveSkillLevelWith(const std::vector<int32_t>& passiveSkills);

  std::string ToJson() const;  // for the server
  std::string ToDebugString() const;

  // Each keeps the hero within its limits, and gives the change that it made.
  struct Editable {
    using ExpType = Game::Growth::ExpType;

    static int32_t UpdateAttribute(LittleHero& hero, Game::BasicAttribute attributeType, int32_t deltaValue);
    static Abilities UpdateAttributes(LittleHero& hero, int32_t deltaHp, int32_t deltaAtk, int32_t deltaHeal,
                                      int32_t deltaDef = 0);
    static int32_t UpdateExp(LittleHero& hero, ExpType type, int32_t deltaExp);  // the run keeps count
    static void SetExp(LittleHero& hero, ExpType type, int32_t actualExps) {
      hero.exps.at(static_cast<size_t>(type)) = actualExps;
    }
    static void SetExps(LittleHero& hero, const Exps& actualExps) { hero.exps = actualExps; }
    static int32_t UpdateCurrentEnergy(LittleHero& hero, int32_t deltaEnergy);

    static void SetLearnedActiveSkill(LittleHero& hero, int32_t skillId) {
      hero.learnedActiveSkill = skillId;
    }
    static void SetLearnedPassiveSkill(LittleHero& hero, std::vector<int32_t> skillIds) {
      hero.learnedPassiveSkills = std::move(skillIds);
    }

    // The random status turns into a good one that the hero lacks.
    static void AddStatus(LittleHero& hero, int32_t statusId, int32_t round = 0);
    static void RemoveStatus(LittleHero& hero, int32_t statusId);
    static void RemoveAllBadStatuses(LittleHero& hero);

    static int32_t RPGLvChange(LittleHero& hero, int32_t deltaValue);  // each level brings a point
    static Abilities RPGLvToAb(LittleHero& hero);
    static void RPGPointToAb(LittleHero& hero, const Abilities& points);  // nothing, if it lacks them
    static constexpr Abilities GainPerRpgLv{10, 3, 3}, GainPerRpgPoint{10, 3, 2};
  };

 private:
  int32_t _Sum(StatusType type) const;
};

}  // namespace Growth
