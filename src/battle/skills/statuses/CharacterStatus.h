#pragma once

#include "battle/skills/core/Skill.h"
#include "battle/skills/statuses/StatusInfo.h"

namespace GP {

class SkillCondition;

// What the status tables tell of an id, beside its tree.
struct StatusRule {
  static constexpr int32_t fromArgument = -1, never = INT32_MAX;

  int32_t turns = fromArgument;  // the first argument, which its outcomes then don't see
  bool isBadStatus = false, isConstantStatus = false;
  int32_t overrideIconTex = -1, overrideAdditionalIconTex = -1;
};

// An effect that sits on one character for some of its turns, and works through its outcomes meanwhile.
class CharacterStatus : public SkillBase {
 public:
  explicit CharacterStatus(StatusType type_ = StatusType::Burn) : type(type_), iconInfo(_GetIconTexID()) {}

  int32_t id() const { return restoreInfo.id; }
  int32_t skillIndex() const override { return restoreInfo.skillIndex; }
  const std::string& name() const override { return _name; }
  const std::string& desc() const override { return _desc; }
  Character* receiver() const;

  int32_t TimeLeft() const { return _TurnsNeeded() - _turnPassed; }
  // By turns, or by a share of its whole duration. It is removed if that ends it.
  void ReduceTime(Long reduceRate, bool isAbsolute);

  // Its icon with the turns left, unless a skill has put a number of its own there.
  StatusIconInfo shownIcon() const;
  int32_t GetPlayerTexID() const;  // the icon of its category

  void SaveSyncData(SyncData& data) override;
  void RestoreSyncData(SyncData& data) override;

  StatusInfo restoreInfo;
  StatusType type;
  bool isBadStatus = false;
  bool isConstantStatus = false;  // an enemy keeps it through a retry
  StatusIconInfo iconInfo;

 protected:
  void _SetUp(const StatusInfo& info, const StatusRule& rule, const GPBuffInfo& source);
  // For the generic kinds: when the condition is met at that moment, the status removes itself.
  void _SetTree(std::shared_ptr<SkillCondition> disableConditon, UpdateFrequency updateFrequency,
                const Outcomes& so);
  void _Init() override;
  void _Enable() override;

  int32_t _TurnsNeeded() const;
  void _CountTurn();
  virtual void _ShowIcons() = 0;

  engine::Identity _countKey = KeyObj().GetIdentity();  // it counts from its start to its end, enabled or not

 private:
  int32_t _GetIconTexID() const;
  void _CheckCanDisableSkill();

  std::string _name, _desc;
  Long _oriTurnDuration, _durationRate = 1, _reducedTime;
  int32_t _turnPassed = 0;
  std::shared_ptr<SkillCondition> _disableConditon;
  UpdateFrequency _updateFrequency = UpdateFrequency::Never;
};

// It counts its player's turn ends, but not those of an active skill. StatusTables.cpp has the tree of each
// id; an unknown one is reported and gives an empty status.
class PlayerStatus : public CharacterStatus {
 public:
  using CharacterStatus::CharacterStatus;
  static std::shared_ptr<PlayerStatus> Create(const StatusInfo& info);  // from a skill of the running battle
  static std::shared_ptr<PlayerStatus> CreateManually(std::string name, std::string desc, int32_t effectId,
                                                      std::vector<Long> args, int32_t characterId,
                                                      int32_t skillIndex);

  Player* player() const;

 protected:
  void _Init() override;

 private:
  static std::shared_ptr<PlayerStatus> _Create(const StatusInfo& info, const GPBuffInfo& source);
  static std::shared_ptr<PlayerStatus> _NewStatus(int32_t id, StatusRule& rule);
  void _UpdateCheckEndTurn(Player* p);
  void _ShowIcons() override;
};

// It counts those turns of its enemy that start after it has come.
class EnemyStatus : public CharacterStatus {
 public:
  using CharacterStatus::CharacterStatus;
  static std::shared_ptr<EnemyStatus> Create(const StatusInfo& info);
  static std::shared_ptr<EnemyStatus> CreateManually(std::string name, std::string desc, int32_t effectId,
                                                     std::vector<Long> args, int32_t characterId,
                                                     int32_t skillIndex);

  Enemy* enemy() const;

 protected:
  void _Init() override;

 private:
  static std::shared_ptr<EnemyStatus> _Create(const StatusInfo& info, const GPBuffInfo& source);
  static std::shared_ptr<EnemyStatus> _NewStatus(int32_t id, StatusRule& rule);
  void _UpdateCheckStart(Enemy* e);
  void _UpdateCheckEndTurn(Enemy* e);
  void _ShowIcons() override;
};

// Statuses that only count and show their icon.
class EmptyPlayerStatus : public PlayerStatus {
 public:
  using PlayerStatus::PlayerStatus;
};
class EmptEnemyStatus : public EnemyStatus {
 public:
  using EnemyStatus::EnemyStatus;
};

// A status that is nothing but its outcomes.
template <class Side>
class GenericStatus : public Side {
 public:
  GenericStatus(StatusType type_, std::shared_ptr<SkillCondition> disableConditon,
                UpdateFrequency updateFrequency, const Outcomes& so)
      : Side(type_) {
    this->_SetTree(std::move(disableConditon), updateFrequency, so);
  }
  GenericStatus(StatusType type_, const Outcomes& so)
      : GenericStatus(type_, nullptr, UpdateFrequency::Never, so) {}
  explicit GenericStatus(const Outcomes& so) : GenericStatus(StatusType::Burn, so) {}
};
using PS_Generic = GenericStatus<PlayerStatus>;
using BPS_Generic = GenericStatus<EnemyStatus>;

}  // namespace GP
