#pragma once

#include "engine/objects/Owner.h"
#include "growth/hero/LittleHero.h"

namespace Growth {

class LearningData;

// A learning item that the run has unlocked, with the levels that are chosen on the skill screen.
class LearningPassiveSkillItem {
 public:
  LearningPassiveSkillItem(std::shared_ptr<LearningPassiveSkillInfo> info, int32_t learnedCount,
                           int32_t unlockCount);
  void SetLearningData(LearningData* data);
  void SetDiscount(std::optional<SkillDiscount> discount) { _discount = discount; }

  int32_t skillItemId() const { return _info->skillItemId; }
  const std::shared_ptr<LearningPassiveSkillInfo>& info() const { return _info; }
  std::string name() const { return _info->name(); }
  const std::vector<int32_t>& unlockSkills() const { return _info->unlockSkills; }
  int32_t unlockCount() const { return _unlockCount; }
  int32_t learnedCount() const { return _learnedCount; }    // by the hero
  int32_t learningCount() const { return _learningCount; }  // chosen, not yet confirmed
  int32_t GetCurrentPassiveSkill() const;                   // of the chosen level; the first without one

  int32_t discount() const;             // its own and the hero's together, in percent
  Exps _GetCurrentExpRequired() const;  // the price of one level

  bool IsAbleToLearn(int32_t diffLv) const;
  bool IsAbleToUnLearn() const { return _learningCount > 0; }
  // Both give the price; zeros where there is no such level.
  Exps DoLearnOnce();
  Exps DoUnLearnOnce();
  void ClearLearning() { _learningCount = _learnedCount; }
  void ConfirmLearning() { _learnedCount = _learningCount; }

 private:
  std::shared_ptr<LearningPassiveSkillInfo> _info;
  std::optional<SkillDiscount> _discount;
  int32_t _unlockCount, _learnedCount, _learningCount;
  engine::Ref<LearningData> _data;
};

// What the skill screen works on: choices of skills, which reach the hero only with `Confirm`.
class LearningData : public engine::Owner {
 public:
  using Items = std::vector<std::shared_ptr<LearningPassiveSkillItem>>;

  explicit LearningData(const UserGrowthProgress& progress);
  LearningData(const LearningData&) = delete;

  Exps currentExps{};                 // still free; below 0 where a discount has been lost
  std::vector<int32_t> activeSkills;  // those of the tutors
  Items passiveSkillItems;
  const SkillDiscount& discount() const { return _discount; }  // on every item
  int32_t currentLearningActiveSkill() const { return _currentLearningActiveSkill; }

  void Reset();  // back to what the hero has
  // Neither asks whether the exps suffice.
  void DoLearnPassiveSkill(LearningPassiveSkillItem& skill) { _Charge(skill.DoLearnOnce(), 1); }
  void DoUnLearnPassiveSkill(LearningPassiveSkillItem& skill) { _Charge(skill.DoUnLearnOnce(), -1); }
  void _DoLearnActiveSkill(int32_t skillId) { _currentLearningActiveSkill = skillId; }
  Exps GetPrice() const;  // of what is chosen beyond what the hero has; below 0 where he forgets more
  bool AutoSet();         // the cheapest first, while the exps last; false if they buy nothing
  void Confirm();

  std::vector<int32_t> GetCompletePassiveSkill() const;
  int32_t GetLearningActiveSkillLevel() const {
    return LittleHero::ActiveSkillLevelWith(GetCompletePassiveSkill());
  }

 private:
  void _GetAvailableActiveSkills(const UserGrowthProgress& progress);
  void _GetAvailablePassiveSkills(const UserGrowthProgress& progress);
  void _Charge(const Exps& price, int32_t levels);

  std::shared_ptr<LittleHero> _littleHero;
  int32_t _currentLearningActiveSkill = 0;
  SkillDiscount _discount;
};

}  // namespace Growth
