/*
 * Keeps what the server tells of the player's missions. UpdateBasic reads the records of a reply
 * and hands each to UpdateMission, which overwrites the known entry or adds one to the list that
 * _ListOf picks. Bingo cells get extra care: through BingoNews and the flags kept here, a cell
 * stays new until the player has been told, even over a new login.
 */
#include "data/missions/UserMission.h"

#include "data/missions/BingoNews.h"
#include "data/player/PlayerReplies.h"
#include "data/records/RecordList.h"

using Game::MissionGroupType;

DESCRIBE(UserMission, engine::NoBase, {"id", &UserMission::id}, {"type", &UserMission::type},
         {"currentValue", &UserMission::currentValue}, {"isNewCompleted", &UserMission::isNewCompleted},
         {"isClaimed", &UserMission::isClaimed})
DESCRIBE(UserMissionProgress, engine::NoBase, {"commonMissions", &UserMissionProgress::_commonMissions},
         {"commonProgressMission", &UserMissionProgress::_commonProgressMission},
         {"bingoMissions", &UserMissionProgress::_bingoMissions},
         {"hasNewCompletedBingoMission", &UserMissionProgress::hasNewCompletedBingoMission})

std::shared_ptr<UserMission> UserMission::FromJson(std::string_view json) {
  if (json.empty()) return nullptr;
  auto mission = std::make_shared<UserMission>();
  Record(json, 5)(mission->id, mission->type, mission->currentValue, mission->isNewCompleted,
                  mission->isClaimed);
  return mission;
}

void UserMissionProgress::UpdateBasic(const Server::Json::GenericJson& json) {
  // A reply without missions leaves both the list and the bingo flag as they were.
  if (json.missions) {
    hasNewCompletedBingoMission = false;
    EachRecord(json.missions, "missions", [this](std::string_view record) {
      auto mission = UserMission::FromJson(record);
      if (mission->type == MissionGroupType::BingoEvent) {
        // The server may still call a cell new after the player was told, so this has to come
        // before the flag is counted and the cell noted as owed.
        if (BingoNews::WasTold(mission->id)) mission->isNewCompleted = false;
        hasNewCompletedBingoMission |= mission->isNewCompleted;
        // A new cell is noted as owed. If it later arrives as claimed and isn't in the list yet,
        // as after a login, that note makes it new again.
        if (mission->isNewCompleted)
          BingoNews::OweCell(mission->id);
        else if (mission->isClaimed && !GetMission(mission->type, mission->id, false))
          mission->isNewCompleted = BingoNews::OwesCell(mission->id);  // from before this login
      }
      UpdateMission(*mission, false);
    });
  }
  EachRecord(json.missionProgressStage, "missionProgressStage", [this](std::string_view record) {
    // The record has no type, yet the type picks the list, so it is set here. The record's second
    // field is skipped.
    UserMission mission{.type = MissionGroupType::Common};
    Record(record, 4)(mission.id).Skip(1)(mission.currentValue, mission.isClaimed);
    UpdateMission(mission, true);
  });
}

UserMissionProgress::Missions* UserMissionProgress::_ListOf(MissionGroupType group, bool isProgressMission) {
  // Bingo has a single list, so isProgressMission doesn't matter for it. Types other than these
  // two get null: GetMission then finds nothing and UpdateMission drops the mission.
  if (group == MissionGroupType::BingoEvent) return &_bingoMissions;
  if (group != MissionGroupType::Common) return nullptr;
  return isProgressMission ? &_commonProgressMission : &_commonMissions;
}

std::shared_ptr<UserMission> UserMissionProgress::GetMission(MissionGroupType group, int32_t missionId,
                                                             bool isProgressMission) const {
  // The cast only lets this const method share _ListOf; the list is just read.
  if (const Missions* list = const_cast<UserMissionProgress*>(this)->_ListOf(group, isProgressMission))
    for (const auto& mission : *list)
      if (mission->id == missionId) return mission;
  return nullptr;
}

void UserMissionProgress::UpdateMission(const UserMission& fresh, bool isMissionProgress) {
  if (auto known = GetMission(fresh.type, fresh.id, isMissionProgress)) {
    // After the list, the server no longer calls it new, but the player may have left the board too early.
    const bool isUntold = known->isNewCompleted && known->type == MissionGroupType::BingoEvent;
    *known = fresh;
    // The entry is overwritten in place, so holders of a pointer from GetMission see the new
    // values. The old flag was saved first because the copy wipes it.
    known->isNewCompleted |= isUntold;
  } else if (Missions* list = _ListOf(fresh.type, isMissionProgress)) {
    list->push_back(std::make_shared<UserMission>(fresh));
    // A cell that is owed from an earlier login comes in as claimed and new; it is stored as
    // unclaimed.
    if (fresh.isNewCompleted) list->back()->isClaimed = false;
  }
}

void UserMissionProgress::KeepUntoldCells(const UserMissionProgress& before) {
  for (const auto& cell : before._bingoMissions) {
    if (!cell->isNewCompleted) continue;
    // For a known cell only the flag is carried over, so the newer value and claim stay. An
    // unknown one is shared with the old progress, not copied.
    if (const auto known = GetMission(cell->type, cell->id, false))
      known->isNewCompleted = true;
    else
      _bingoMissions.push_back(cell);
  }
}

void UserMissionProgress::GetMissionAllClime(const Server::Json::TextList& claimedMission,
                                             bool isProgressMission) {
  EachRecord(claimedMission, "claimedMission", [=, this](std::string_view json) {
    int32_t id = -1;
    Record{json}(id);
    auto mission = GetMission(MissionGroupType::Common, id, isProgressMission);
    // The list names common missions only; ids that aren't known are passed over.
    if (mission && !mission->isClaimed) mission->SetClaimed();
  });
}
