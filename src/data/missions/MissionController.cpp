/*
 * Builds the common mission groups from a server reply and finds a group by type and id. Groups
 * are read first, because progress steps and missions are attached to them by group id; then the
 * groups are set up and the finished ones dropped. Groups of the events stay with their events and
 * are asked for there.
 */
#include "data/missions/MissionController.h"

#include "data/events/BingoEvent.h"
#include "data/events/OfferHeroEvent.h"
#include "data/missions/MissionReplies.h"
#include "data/player/UserProfileController.h"
#include "data/records/RecordList.h"

void MissionController::SetupMissionInfo(const Server::Json::MissionListJson& reply) {
  _missionGroups = ReadRecords<MissionInfoGroup>(reply.data.missionGroups, "missionGroups");
  EachRecord(reply.data.missionProgress, "missionProgress", [this](std::string_view json) {
    auto step = MissionInfo::FromProgressJson(json);
    if (auto group = FindMissionGroup(_missionGroups, step->groupId)) group->AddMissionProgressInfo(step);
  });
  for (const auto& mission : ReadRecords<MissionInfo>(reply.data.missions, "missions"))
    if (auto group = FindMissionGroup(_missionGroups, mission->groupId)) group->AddMissionInfo(mission);

  // Setup spreads the targets over the steps, so all steps must have been added by now.
  for (const auto& group : _missionGroups) group->Setup();
  std::erase_if(_missionGroups, [](const auto& group) {
    if (!group->canHideWhenComplete) return false;
    // The counts and the cleared state read the user's progress, which a fresh group doesn't have
    // until this call.
    group->UpdateMissionStatuses(UserProfileController::GetInstance()->localProfile().get());
    return group->isCleared() && group->claimableMissionCount() == 0;
  });
}

std::shared_ptr<MissionInfoGroup> MissionController::GetMissionInfoGroupById(Game::MissionGroupType type,
                                                                             int32_t groupId) const {
  if (type == Game::MissionGroupType::Common) return FindMissionGroup(_missionGroups, groupId);
  auto* events = GameEventController::GetInstance();
  // An event type gives null when no such event is found.
  if (auto bingo = events->GetFirst<BingoEvent>(); bingo && type == Game::MissionGroupType::BingoEvent)
    return bingo->GetMissionInfoGroupById(groupId);
  if (auto offers = events->GetFirst<OfferHeroEvent>();
      offers && type == Game::MissionGroupType::OfferHeroEvent)
    return offers->GetMissionInfoGroupById(groupId);
  return nullptr;
}
