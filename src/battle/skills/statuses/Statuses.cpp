/*
 * Keeps the statuses of one character and takes each through its life: Init, Enable, Disable,
 * Destroy. Adding and removing go through AddStatus and RemoveStatus, which also call the hooks
 * where players and enemies raise their own events. Init must give an owner first, as nothing is
 * added without one. Calls into a status may change the list, so the loops that make such calls
 * walk a copy. SaveSyncData and RestoreSyncData share one record layout and must change together.
 */
#include "battle/skills/statuses/Statuses.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Character.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/presentation/effects/GPEffectHandler.h"
#include "battle/skills/core/SyncData.h"
#include "engine/scene/SceneObject.h"

namespace GP {

void Statuses::Init(Character* owner) {
  _owner = owner;
}

void Statuses::Disable() {
  // The copy shares ownership, so a status that leaves the list during the loop neither breaks the
  // iteration nor dies in the middle of its own call.
  for (const auto& status : std::vector(_statuses)) status->Disable();
}

void Statuses::Destroy() {
  // The list is emptied before the first Destroy, so a lookup made from there finds nothing. The
  // removal hooks aren't called, and so no removal events are raised.
  for (const auto& status : std::exchange(_statuses, {})) status->Destroy();
  _owner = nullptr;
}

// Returns the first match in list order, or null; the Has queries turn that pointer into a bool.
// The caller gets no ownership.
CharacterStatus* Statuses::_Find(const engine::Func<bool, const CharacterStatus&>& test) const {
  for (const auto& status : _statuses)
    if (test(*status)) return status.get();
  return nullptr;
}

CharacterStatus* Statuses::GetStatusWithID(int32_t id) const {
  return _Find([id](const CharacterStatus& status) { return status.id() == id; });
}

CharacterStatus* Statuses::GetStatusFrom(int32_t characterID, int32_t skillIndex) const {
  return _Find([=](const CharacterStatus& status) {
    // The giver and its skill together name the source. The status's own ID takes no part, so two
    // skills may give statuses with the same ID side by side.
    return status.restoreInfo.characterID == characterID && status.skillIndex() == skillIndex;
  });
}

bool Statuses::HasBadStatus() const {
  return _Find([](const CharacterStatus& status) { return status.isBadStatus; });
}

bool Statuses::HasStatusType(StatusType type) const {
  return _Find([type](const CharacterStatus& status) { return status.type == type; });
}

void Statuses::AddStatus(const std::shared_ptr<CharacterStatus>& status, bool isAddAndRemoveSameStatus) {
  if (!_owner || _owner->isDead) return;
  if (CharacterStatus* same = GetStatusFrom(status->restoreInfo.characterID, status->skillIndex())) {
    if (!isAddAndRemoveSameStatus) return;
    // The old status is gone from the list, its removal hook called, before the new one starts, so
    // the two are never enabled together.
    RemoveStatus(same);
  }
  // Init comes first because Enable may need the owner. The status is listed only after Enable, so
  // a lookup made during Enable doesn't find it yet, while those who hear of it through _OnAdded
  // do.
  status->Init(_owner.Get());
  status->Enable();
  _statuses.push_back(status);
  _OnAdded(*status);
}

void Statuses::RemoveStatus(CharacterStatus* status) {
  status->Disable();
  status->Destroy();
  std::erase_if(_statuses, [status](const auto& listed) { return listed.get() == status; });
  if (_owner) _OnRemoved(*status);
}

void Statuses::RemoveStatus(int32_t characterID, int32_t skillIndex) {
  if (CharacterStatus* status = GetStatusFrom(characterID, skillIndex)) RemoveStatus(status);
}

// Removing one may remove or add others: a lower maximum HP changes HP, which skills follow.
void Statuses::_RemoveAll(const engine::Func<bool, const CharacterStatus&>& test) {
  // The snapshot holds references, not ownership, and entries that have become null are passed
  // over. Statuses added during the loop aren't in it and so stay.
  std::vector<engine::Ref<CharacterStatus>> statuses(_statuses.rbegin(), _statuses.rend());
  for (const auto& status : statuses)
    if (status && test(*status)) RemoveStatus(status.Get());
}

void Statuses::RemoveGoodStatus() {
  _RemoveAll([](const CharacterStatus& status) { return !status.isBadStatus; });
}

void Statuses::RemoveBadStatus() {
  _RemoveAll([](const CharacterStatus& status) { return status.isBadStatus; });
}

void Statuses::RemoveAllStatuses(bool removeConstantStatus) {
  _RemoveAll([=](const CharacterStatus& status) { return removeConstantStatus || !status.isConstantStatus; });
}

void Statuses::RedeuceBadStatusTime(Long reduceRate, bool isAbsolute) {
  // The oldest goes first here, unlike in _RemoveAll. The snapshot lets ReduceTime change the list
  // without disturbing the loop.
  std::vector<engine::Ref<CharacterStatus>> statuses(_statuses.begin(), _statuses.end());
  for (const auto& status : statuses)
    if (status && status->isBadStatus) status->ReduceTime(reduceRate, isAbsolute);
}

void Statuses::SaveSyncData(std::vector<SyncData>& data) {
  for (const auto& status : _statuses) {
    SyncData& record = data.emplace_back();
    const StatusInfo& info = status->restoreInfo;
    // Each record starts with these four numbers, in the order in which RestoreSyncData reads
    // them; the status's own data follows.
    for (int32_t value : {info.id, info.characterID, info.skillIndex, info.argCounter})
      record.SetIntData(value);
    status->SaveSyncData(record);
  }
}

void Statuses::RestoreSyncData(const std::vector<SyncData>& data) {
  std::vector<StatusInfo> infos;
  std::vector<SyncData> records;
  // Each record is copied because reading from it changes it, while the caller's data is const.
  for (SyncData record : data) {
    // Initialisers in braces are evaluated from left to right, so the four reads keep the order of
    // saving. As arguments in parentheses they could run in any order.
    StatusInfo info{record.GetIntData(), record.GetIntData(), record.GetIntData(), record.GetIntData()};
    if (info.argCounter < 0) {
      ReportSkippedRecord("the position of a status's arguments");
      continue;
    }
    // Both lists grow together, so the same index leads to a status's info and to the rest of its
    // record even after a skipped one.
    infos.push_back(info);
    records.push_back(std::move(record));
  }
  auto position = [&](const CharacterStatus& status) { return std::ranges::find(infos, status.restoreInfo); };

  // The whole info is compared, so a status from a recorded source but with another ID or argument
  // position goes too. With A and B present and B and C recorded, A is removed here, B is updated
  // below and C is created.
  _RemoveAll([&](const CharacterStatus& status) { return position(status) == infos.end(); });
  for (size_t i = 0; i < infos.size(); ++i) {
    CharacterStatus* present = GetStatusFrom(infos[i].characterID, infos[i].skillIndex);
    if (present && present->restoreInfo == infos[i]) {
      present->RestoreSyncData(records[i]);
    } else {
      std::shared_ptr<CharacterStatus> status = CreateStatus(infos[i]);
      // The recorded state is read before AddStatus calls Init and Enable, so both already find it
      // in place.
      status->RestoreSyncData(records[i]);
      AddStatus(status, true);
    }
  }
  // Additions go to the end of the list, so the recorded order has to be set up again. Statuses
  // that aren't recorded, such as those a removal brought in, come last in their present order.
  std::ranges::stable_sort(_statuses, {}, [&](const auto& status) { return position(*status); });
}

std::shared_ptr<CharacterStatus> PlayerStatuses::CreateStatus(const StatusInfo& info) const {
  return PlayerStatus::Create(info);
}

void PlayerStatuses::_OnAdded(CharacterStatus& status) {
  // The cast relies on this list holding only what CreateStatus makes here. The event is raised
  // during a restore too; just the effect is left out.
  _owner->gp->eventSystem->playerAddStatusEvent.Invoke(static_cast<PlayerStatus*>(&status));
  if (_owner->gp->isRestoring) return;
  auto type = status.isBadStatus ? GPEffectType::Buff_effect_all_user_debuff_V2
                                 : GPEffectType::Buff_effect_all_user_V2;
  engine::Ref<GPEffect> effect = _owner->gp->effectHandler->Get(type, -1, this);
  // One effect has a part for every slot, so the others must be switched off: for the player at
  // index 2, only "Parent/2" stays active. Missing parts are skipped.
  for (int32_t slot = 0; slot < PlayerSlots; ++slot)
    if (auto part = effect->myT()->Find("Parent/" + std::to_string(slot)))
      part->SetActive(slot == _owner->index());
}

void PlayerStatuses::_OnRemoved(CharacterStatus& status) {
  _owner->gp->eventSystem->playerRemoveStatusEvent.Invoke(static_cast<PlayerStatus*>(&status));
}

std::shared_ptr<CharacterStatus> EnemyStatuses::CreateStatus(const StatusInfo& info) const {
  return EnemyStatus::Create(info);
}

// The effect depends on the order of StatusType: a new type placed before Provoke gets none here,
// while its event is still raised.
void EnemyStatuses::_OnAdded(CharacterStatus& status) {
  _owner->gp->eventSystem->enemyAddStatusEvent.Invoke(static_cast<EnemyStatus*>(&status));
  // The skills that give the ailments before it play effects of their own.
  if (_owner->gp->isRestoring || status.type < StatusType::Provoke) return;
  auto type = status.isBadStatus ? GPEffectType::Debuff_effect_monster : GPEffectType::Buff_effect_monster_V2;
  _owner->gp->effectHandler->Get(type, -1, this);
}

void EnemyStatuses::_OnRemoved(CharacterStatus& status) {
  _owner->gp->eventSystem->enemyRemoveStatusEvent.Invoke(static_cast<EnemyStatus*>(&status));
}

}  // namespace GP
