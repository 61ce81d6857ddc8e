#pragma once

#include "data/game/Content.h"
#include "foundation/time/ServerTime.h"

// Explorations that take their time: the player sends a team to an area, and on its way things happen. No
// screen offers them.

struct ExploreAreaInfo {
  int32_t areaId = 0, unlockLevel = 0;
  std::vector<std::shared_ptr<Content>> dropRewards;

  std::string areaName() const;
  std::string areaDescription() const;
};

struct ExploreEventInfo {
  int32_t id = 0;
  bool isImportant = false;
  std::string message() const;
};

struct UserExploreEvent {
  int32_t eventId = 0;
  CV::Timestamp eventTriggerTime;
};

class UserExploration {
 public:
  UserExploration(int32_t explorationId_, int32_t teamId_, int32_t areaId_, CV::Timestamp endTime_)
      : explorationId(explorationId_), teamId(teamId_), areaId(areaId_), endTime(endTime_) {}

  void AddExploreEvent(int32_t eventId, CV::Timestamp triggerTime);
  const UserExploreEvent* GetExploreEventByIndex(int32_t index) const;  // by time; null without one
  int32_t numEventTriggered() const;
  int32_t GetTimeLeft() const { return endTime.GetRemainTime(); }
  bool IsCompleted() const { return GetTimeLeft() <= 0; }

  const int32_t explorationId, teamId, areaId;
  const CV::Timestamp endTime;

 private:
  std::vector<UserExploreEvent> _exploreEvents;
};
