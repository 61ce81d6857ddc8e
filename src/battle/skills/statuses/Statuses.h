#pragma once

#include "battle/skills/statuses/CharacterStatus.h"

namespace GP {

// The statuses of one character, in the order in which they came; one of each source at most.
class Statuses : public engine::Owner {
 public:
  virtual ~Statuses() = default;

  void Init(Character* owner);
  void Disable();
  void Destroy();

  int32_t Count() const { return static_cast<int32_t>(_statuses.size()); }
  CharacterStatus* Item(int32_t i) const { return _statuses.at(static_cast<size_t>(i)).get(); }
  CharacterStatus* GetStatusWithID(int32_t id) const;  // null without one
  CharacterStatus* GetStatusFrom(int32_t characterID, int32_t skillIndex) const;
  bool HasStatus(int32_t characterID, int32_t skillIndex) const {
    return GetStatusFrom(characterID, skillIndex);
  }
  bool HasBadStatus() const;
  bool HasStatusType(StatusType type) const;

  // A status for this character's side.
  virtual std::shared_ptr<CharacterStatus> CreateStatus(const StatusInfo& info) const = 0;
  // One that its source has given already is replaced, or else stays instead of the new one. The fallen take
  // none.
  void AddStatus(const std::shared_ptr<CharacterStatus>& status, bool isAddAndRemoveSameStatus);
  void AddStatus(const StatusInfo& info, bool isAddAndRemoveSameStatus = true) {
    AddStatus(CreateStatus(info), isAddAndRemoveSameStatus);
  }

  void RemoveStatus(CharacterStatus* status);
  void RemoveStatus(int32_t characterID, int32_t skillIndex);
  void RemoveStatus(const StatusInfo& info) { RemoveStatus(info.characterID, info.skillIndex); }
  void RemoveGoodStatus();
  void RemoveBadStatus();
  void RemoveAllStatuses(bool removeConstantStatus = true);
  void RedeuceBadStatusTime(Long reduceRate, bool isAbsolute);

  void SaveSyncData(std::vector<SyncData>& data);
  // Afterwards it holds the recorded statuses, in their order. A damaged record is skipped.
  void RestoreSyncData(const std::vector<SyncData>& data);

 protected:
  // Raise the side's event; the first also plays its effect.
  virtual void _OnAdded(CharacterStatus& status) = 0;
  virtual void _OnRemoved(CharacterStatus& status) = 0;

  engine::Ref<Character> _owner;

 private:
  CharacterStatus* _Find(const engine::Func<bool, const CharacterStatus&>& test) const;
  void _RemoveAll(const engine::Func<bool, const CharacterStatus&>& test);  // the last first

  std::vector<std::shared_ptr<CharacterStatus>> _statuses;
};

class PlayerStatuses : public Statuses {
 public:
  PlayerStatus* Item(int32_t i) const { return static_cast<PlayerStatus*>(Statuses::Item(i)); }
  PlayerStatus* operator[](int32_t i) const { return Item(i); }
  std::shared_ptr<CharacterStatus> CreateStatus(const StatusInfo& info) const override;

 private:
  void _OnAdded(CharacterStatus& status) override;
  void _OnRemoved(CharacterStatus& status) override;
};

class EnemyStatuses : public Statuses {
 public:
  EnemyStatus* Item(int32_t i) const { return static_cast<EnemyStatus*>(Statuses::Item(i)); }
  EnemyStatus* operator[](int32_t i) const { return Item(i); }
  std::shared_ptr<CharacterStatus> CreateStatus(const StatusInfo& info) const override;

 private:
  void _OnAdded(CharacterStatus& status) override;
  void _OnRemoved(CharacterStatus& status) override;
};

}  // namespace GP
