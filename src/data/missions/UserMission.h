#pragma once

#include "data/game/GameEnums.h"
#include "engine/objects/ClassInfo.h"
#include "server/TextList.h"

namespace Server::Json {
struct GenericJson;
}

// How far the player is with a mission.
struct UserMission {
  static const engine::ClassInfo& Class();
  static std::shared_ptr<UserMission> FromJson(std::string_view json);  // null for an empty record

  int32_t id = 0;
  Game::MissionGroupType type{};
  int32_t currentValue = 0;
  bool isNewCompleted = false;  // the player hasn't been told yet
  bool isClaimed = false;

  void SetClaimed() {
    isClaimed = true;
    isNewCompleted = false;
  }
};

// All missions that the server has told of.
class UserMissionProgress {
 public:
  using Missions = std::vector<std::shared_ptr<UserMission>>;
  static const engine::ClassInfo& Class();

  void UpdateBasic(const Server::Json::GenericJson& json);
  // Takes the place of what was known of the mission.
  void UpdateMission(const UserMission& fresh, bool isMissionProgress);
  // Hero offers have none.
  std::shared_ptr<UserMission> GetMission(Game::MissionGroupType group, int32_t missionId,
                                          bool isProgressMission) const;
  // After all rewards were claimed at once.
  void GetMissionAllClime(const Server::Json::TextList& claimedMission, bool isProgressMission);

  // For a new login's progress: the cells that the player hasn't seen open yet.
  void KeepUntoldCells(const UserMissionProgress& before);

  bool hasNewCompletedBingoMission = false;

 private:
  Missions* _ListOf(Game::MissionGroupType group, bool isProgressMission);

  Missions _commonMissions, _commonProgressMission, _bingoMissions;
};
