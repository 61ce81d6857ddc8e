#pragma once

#include "data/game/Content.h"
#include "data/missions/UserMission.h"
#include "foundation/time/Timestamp.h"

class Card;
class MissionInfoGroup;
class UserProfile;

// A goal with a target and a reward.
class MissionInfo {
 public:
  // A general mission, whose texts follow from its kind, and a step of a group's progress.
  static std::shared_ptr<MissionInfo> FromJson(std::string_view json);
  static std::shared_ptr<MissionInfo> FromProgressJson(std::string_view json);
  virtual ~MissionInfo() = default;

  int32_t id = 0, groupId = 0;
  int32_t type = 0;  // its kind
  std::string title, description;
  int32_t MaxValue = 1;           // the target
  std::string valueString = "0";  // of its kind: a card, a rarity, a list of skills
  std::shared_ptr<Content> reward;
  bool isProgressMission = false;
  engine::Ref<MissionInfoGroup> group;

  // Before the first one, the player has no part in it.
  virtual void UpdateStatus(const UserProfile* owner);
  virtual bool isUserCompleted() const { return _userMission && _userMission->currentValue >= MaxValue; }
  virtual bool isUserClaimed() const { return _userMission && _userMission->isClaimed; }
  virtual bool isNewCompleted() const { return _userMission && _userMission->isNewCompleted; }
  std::string userProgress() const;  // "3/10"

  // Of missions that are steps of one series, the one that comes first; null where they aren't.
  const MissionInfo* CompareWith(const MissionInfo& targetInfo) const;

 protected:
  void _MakeTitleAndDescription();

 private:
  std::string _DetailText() const;

  std::shared_ptr<UserMission> _userMission;
};

// Missions that are shown together, for some time. Its progress missions count the claimed ones, step by
// step.
class MissionInfoGroup : public engine::Owner {
 public:
  using Missions = std::vector<std::shared_ptr<MissionInfo>>;

  static std::shared_ptr<MissionInfoGroup> FromJson(std::string_view json);
  virtual ~MissionInfoGroup() = default;

  int32_t id = 0;
  Game::MissionGroupType type = Game::MissionGroupType::Common;
  std::string title;
  CV::EventInterval eventInterval;
  bool canHideWhenComplete = false;
  int32_t progressStage = 0;  // missions to a step; 0 without steps

  void SetMissionInfoGroupType(Game::MissionGroupType groupType) { type = groupType; }
  bool isAvailable() const { return eventInterval.CanDisplay(); }
  bool isActive() const { return eventInterval.IsAvailable(); }
  bool isNoEndTime() const { return eventInterval.IsNoEndTime(); }
  std::string missionStartTime() const { return eventInterval.GetEventStartDisplayTimeString(); }
  std::string missionEndTime() const { return eventInterval.GetEventEndDisplayTimeString(); }
  std::string claimRewardEndTime() const { return eventInterval.GetClaimEndDisplayTimeString(); }

  const Missions& missions() const { return _missions; }
  const Missions& missionProgresses() const { return _missionProgresses; }
  int32_t missionCount() const { return int32_t(_missions.size()); }
  int32_t missionProgressCount() const { return int32_t(_missionProgresses.size()); }
  virtual void AddMissionInfo(std::shared_ptr<MissionInfo> missionInfo);
  virtual void AddMissionProgressInfo(std::shared_ptr<MissionInfo> missionInfo);
  void Setup();  // gives the steps their targets

  // Counts what the player has done.
  virtual void UpdateMissionStatuses(const UserProfile* owner);
  bool isCleared() const;
  Missions GetNewCompletedMissions() const;
  int32_t claimableMissionCount() const { return _claimableMissionCount; }
  int32_t claimableGeneralMissionCount() const { return _claimableGeneralMissionCount; }
  int32_t newCompletedMissionCount() const { return _newCompletedMissionCount; }

  std::shared_ptr<MissionInfo> currentMissionProgress() const;  // the next step, or the last; null without
  int32_t currentMissionProgressMaxProgress() const;
  int32_t currentMissionProgressProgress() const;
  bool IsMissionProgressClaimed(const MissionInfo& missionInfo) const;

 protected:
  Missions _missions;

 private:
  int32_t _ClaimedSteps() const { return progressStage ? _claimedMissionProgressCount : 0; }

  Missions _missionProgresses;
  int32_t _claimedMissionCount = 0, _newCompletedMissionCount = 0, _claimedMissionProgressCount = 0,
          _claimableMissionCount = 0, _claimableGeneralMissionCount = 0;
};

// What a hero has to be like for a mission.
class MissionCondition {
 public:
  static std::shared_ptr<MissionCondition> FromJson(std::string_view json, char separator);

  Game::MissionConditionType type{};
  std::vector<int32_t> values;
  std::string title;

  std::string text() const;  // for the developers
  bool IsTargetValid(const Card* target) const;
};
