/*
 * Merges the master's snapshot of a battle with the follower's own, so that a restore happens only
 * when the two still differ. Restore records the running battle, lets the merge put back the
 * fractions that the master's copy lost on its way, and compares the result with that record.
 * Skills are paired by position and statuses by their leading numbers; what finds no partner stays
 * as the master told it. A separate check tells whether the values at the start of a turn lie in
 * range.
 */
#include "multiplayer/battle/Snapshots.h"

#include <algorithm>
#include <span>

namespace MPGame::Snapshots {

using GP::SyncData;

namespace {

SyncData WithOwnFractions(const SyncData& ofMaster, const SyncData& own) {
  SyncData merged;
  for (uint8_t value : ofMaster.ForSerializeBoolList()) merged.SetBoolData(value != 0);
  for (int32_t value : ofMaster.ForSerializeIntList()) merged.SetIntData(value);
  for (float value : ofMaster.ForSerializeFloatList()) merged.SetFloatData(value);
  // These are compared by their whole part: a told 7 against an own 7.4 keeps 7.4, but against an
  // own 8.2 the master's 7 wins.
  const std::vector<Long>&told = ofMaster.ForSerializeLongList(), &known = own.ForSerializeLongList();
  for (size_t i = 0; i < told.size(); ++i) {
    const bool isSame = i < known.size() && static_cast<int64_t>(known[i]) == static_cast<int64_t>(told[i]);
    merged.SetLongData(isSame ? known[i] : told[i]);
  }
  return merged;
}

void MergeSkills(std::vector<SyncData>& ofMaster, const std::vector<SyncData>& own) {
  for (size_t i = 0; i < std::min(ofMaster.size(), own.size()); ++i)
    ofMaster[i] = WithOwnFractions(ofMaster[i], own[i]);
}

// The record of a status begins with four numbers that say which it is.
std::span<const int32_t> NameOf(const SyncData& status) {
  const std::vector<int32_t>& numbers = status.ForSerializeIntList();
  return std::span(numbers).first(std::min<size_t>(numbers.size(), 4));
}

void MergeStatuses(std::vector<SyncData>& ofMaster, const std::vector<SyncData>& own) {
  for (SyncData& status : ofMaster) {
    // Own statuses that the master doesn't list are dropped, and of two own ones with equal
    // leading numbers the first is used.
    auto same = std::ranges::find_if(
        own, [&](const SyncData& mine) { return std::ranges::equal(NameOf(mine), NameOf(status)); });
    if (same != own.end()) status = WithOwnFractions(status, *same);
  }
}

}  // namespace

GP::SyncDatas WithOwnFractions(GP::SyncDatas ofMaster, const GP::SyncDatas& own) {
  for (size_t i = 0; i < std::min(ofMaster.characterData.size(), own.characterData.size()); ++i) {
    GP::CharacterSyncData& character = ofMaster.characterData[i];
    MergeSkills(character.passiveSkillData, own.characterData[i].passiveSkillData);
    MergeSkills(character.activeSkillData, own.characterData[i].activeSkillData);
    MergeStatuses(character.statusData, own.characterData[i].statusData);
  }
  return ofMaster;
}

void Restore(GP::GPMainLogic& battle, const GP::SyncDatas& ofMaster) {
  const GP::SyncDatas own(&battle), agreed = WithOwnFractions(ofMaster, own);
  if (agreed != own) agreed.Restore(&battle, true);
}

bool IsInRange(const GameTurnMessage& start) {
  using GP::BubbleType;
  auto isKind = [](BubbleType type) { return type >= BubbleType::None && type < BubbleType::Any; };
  const int32_t turns = start.coreInfo.gamePassedSecond;
  // Any is refused as a kind but accepted as a size; an empty list of bubbles passes.
  return turns >= 0 && turns <= INT16_MAX && isKind(BubbleType{start.turn.syncValue1}) &&
         std::ranges::all_of(start.bubbleDetail.data, [&](const GP::BubbleBigData& bubble) {
           return isKind(bubble.type) && bubble.size <= GP::BubbleSize::Any;
         });
}

}  // namespace MPGame::Snapshots
