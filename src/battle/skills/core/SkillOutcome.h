#pragma once

#include <span>

#include "battle/skills/core/SkillObjParent.h"
#include "foundation/numbers/Long.h"

enum class SkillColorType : int32_t { Magenta, Red, Green, Yellow };

namespace GP {

class CharacterSelector;
class LongObj;
class PSelector;
class SkillCondition;
class SkillOutcome;

// What the constructors of nodes take.
using Value = std::shared_ptr<LongObj>;
using Selector = std::shared_ptr<CharacterSelector>;
using PlayerSelector = std::shared_ptr<PSelector>;
using Condition = std::shared_ptr<SkillCondition>;
using Outcome = std::shared_ptr<SkillOutcome>;
using Outcomes = std::vector<Outcome>;

// A question that gates an outcome. Unless it tests the battle when asked, the answer is a flag, which is
// saved.
class SkillCondition : public SkillObjParent {
 public:
  virtual bool IsConditionMet() { return _isConditionMet; }

  void SaveSyncData(SyncData& data) override;
  void RestoreSyncData(SyncData& data) override;

 protected:
  bool _isConditionMet = false;
};

// What a skill does: once, when it is activated, or all the time while it is enabled. Its condition reads its
// arguments first, and is not part of its record.
class SkillOutcome : public SkillObjParent {
 public:
  void SetSkillCondition(Condition condition);
  // These two give the outcome itself, for the factories.
  Outcome SetAssociativeSC(Condition condition);
  Outcome SetDisplayCutin();  // it shows the skill's label when it takes effect

  bool IsSkillConditionMet() { return !_skillCondition || _skillCondition->IsConditionMet(); }
  void DisplayPassiveSkillCutin() {}
  virtual void Activate(engine::Action<> /*endAction*/) {}

  void SetParam(SkillArgsData& args) override;
  void SetOwner(Character* owner, SkillBase* skill) override;

  SkillColorType skillColorType = SkillColorType::Magenta;

 protected:
  void _Init() override;
  void _Enable() override;
  void _Disable() override;
  void _Destroy() override;

  // The skill's label. A restore shows none.
  void _PlayCutIn();
  void _PlayCutInIfFlagged();

  Condition _skillCondition;
  bool _isDisplayCutin = false;
};

// The bases of outcomes that only one side's skills hold.
class PlayerSkillOutcome : public SkillOutcome {
 public:
  Player* player() const;
};
class EnemySkillOutcome : public SkillOutcome {
 public:
  Enemy* enemy() const;
};

}  // namespace GP
