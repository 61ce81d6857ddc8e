#pragma once

#include <algorithm>

#include "data/missions/MissionInfo.h"
#include "foundation/objects/Singleton.h"

namespace Server::Json {
struct MissionListJson;
}

// The first group of a list that has this id; null without one.
template <class Group>
std::shared_ptr<Group> FindMissionGroup(const std::vector<std::shared_ptr<Group>>& groups, int32_t groupId) {
  auto found = std::ranges::find(groups, groupId, [](const auto& group) { return group->id; });
  return found == groups.end() ? nullptr : *found;
}

// The common missions, as the last list of the server has them.
class MissionController : public Singleton<MissionController> {
 public:
  using Groups = std::vector<std::shared_ptr<MissionInfoGroup>>;

  // A mission of an unknown group is left out, and so is a group that hides once all of it is claimed.
  void SetupMissionInfo(const Server::Json::MissionListJson& reply);

  const Groups& missionGroups() const { return _missionGroups; }
  bool CanUseMissionGroups() const { return !_missionGroups.empty(); }
  // Also of the bingo and the hero offers; null without one.
  std::shared_ptr<MissionInfoGroup> GetMissionInfoGroupById(Game::MissionGroupType type,
                                                            int32_t groupId) const;

 private:
  Groups _missionGroups;
};
