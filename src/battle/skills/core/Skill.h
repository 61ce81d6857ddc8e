#pragma once

#include <string>

#include "battle/skills/core/SkillObjParent.h"
#include "battle/skills/core/SkillRecords.h"
#include "foundation/numbers/RandLib.h"

namespace GP {

class SkillOutcome;
using Outcomes = std::vector<std::shared_ptr<SkillOutcome>>;

enum class SkillType : int32_t {
  Undefined,
  BossSkill,
  BossPart,
  FriendSkill,
  PlayerPassiveSkill,
  EnemyPassiveSkill,
  PlayerStatus,
  EnemyStatus,
  ActiveSkill
};

// The root of a tree: a skill or a status.
class SkillBase : public SkillObjParent {
 public:
  // The enemies of a wave share their skills: the skill then names the last as its owner, its nodes the
  // first.
  void Init(Character* owner);

  virtual int32_t skillIndex() const = 0;  // the slot on its character
  virtual const std::string& name() const = 0;
  virtual const std::string& desc() const = 0;
  virtual bool isGoldenSkill() const { return false; }

  SkillType skillType = SkillType::Undefined;
  RandLib::Sequence randSequence = RandLib::Sequence::None;  // of every chance in its tree

 protected:
  void _AddOutcomes(const Outcomes& outcomes);
  // Each of the four slots has a sequence of its own, from `first` on.
  void _UseSequenceOfSlot(RandLib::Sequence first, int32_t slot);
};

class Skill : public SkillBase {
 public:
  int32_t id() const { return _info.id; }  // of its effect
  int32_t skillIndex() const override { return _info.skillIndex; }
  const std::string& name() const override { return _info.skillName; }
  const std::string& desc() const override { return _info.skillDesc; }

 protected:
  // Keeps the record and lets the tree read its arguments.
  void _SetInfo(const GPSkillInfo& info, SkillType type, RandLib::Sequence sequence);

 private:
  GPSkillInfo _info;
};

// A skill that is used. Unless it does more, it activates its outcomes and ends with the last of them.
class ActSkill : public Skill {
 public:
  void Activate(engine::Action<> endAction);  // calls it once

 protected:
  static constexpr double statusShowTime =
      1.5;  // seconds in which a new status is seen before the turn goes on

  void _SetOutcomes(Outcomes so);
  virtual void _Activate() { _ActivateOutcomes(); }
  // For `_Activate`: the skill ends when all that these have started is over.
  void _ActivateOutcomes();
  void _Wait(double seconds);

  Outcomes _so;

 private:
  void _EndActivated();

  engine::Action<> _endAction;
  int32_t _numRunning = 0;
};

// A skill that acts through its outcomes' subscriptions for as long as it is enabled.
class PassiveSkill : public Skill {
 public:
  bool isGoldenSkill() const override { return _isGoldenSkill; }

 protected:
  bool _isGoldenSkill = false;
};

// The active or the passive skills of one character.
class SkillSet : public ActivatableObj {
 public:
  void Init();  // NOLINT(bugprone-virtual-near-miss): makes the skills; not the hook _Init.
  int32_t Count() const { return static_cast<int32_t>(_skills.size()); }
  int32_t GoldCount() const;

  // One record for each skill. A list of another length is skipped.
  void SaveSyncData(std::vector<SyncData>& data);
  void RestoreSyncData(const std::vector<SyncData>& data);

 protected:
  SkillSet(Character* owner, std::vector<std::shared_ptr<Skill>> skills);

  void _Enable() override;
  void _Disable() override;
  void _Destroy() override;

  std::vector<std::shared_ptr<Skill>> _skills;  // those of the cache

 private:
  engine::Ref<Character> _owner;
};

template <class T>
class SkillSetOf : public SkillSet {
 public:
  T* Item(int32_t i) const { return static_cast<T*>(_skills.at(static_cast<size_t>(i)).get()); }
  T* operator[](int32_t i) const { return Item(i); }
  std::vector<T*> GetGoldSkill() const {
    std::vector<T*> golden;
    for (int32_t i = 0; i < Count(); ++i)
      if (Item(i)->isGoldenSkill()) golden.push_back(Item(i));
    return golden;
  }

 protected:
  SkillSetOf(Character* owner, const std::vector<std::shared_ptr<T>>& skills)
      : SkillSet(owner, {skills.begin(), skills.end()}) {}
};

}  // namespace GP
