#pragma once

#include "data/events/GameEvent.h"
#include "data/missions/MissionController.h"

// Rewards for a hero who meets some conditions. It is never completed: after a hero was given, it cools down.
class OfferHeroMissionInfo : public MissionInfo {
 public:
  static std::shared_ptr<OfferHeroMissionInfo> FromJson(std::string_view json);
  void UpdateBasic(std::string_view json);  // all but its id and its group

  std::vector<std::shared_ptr<MissionCondition>> conditions;
  std::vector<std::shared_ptr<Content>> rewards;  // `reward` is the first
  bool isOneTimeLimit = false;
  int32_t buyRemainings = 0;

  int32_t numOfStar() const { return std::max(_difficulty, 1); }
  bool isCd() const;
  std::string cdDuration() const { return _cdDuration.ToTimeString(); }
  std::string cdRemainTime() const { return _cdEndTimestamp.ToRemainTimeString(); }
  float cdRemainPercent() const;  // from 1 down to 0

 private:
  int32_t _difficulty = 0;
  CV::Timestamp _cdDuration, _cdEndTimestamp;
};

class OfferHeroMissionInfoGroup : public MissionInfoGroup {
 public:
  static std::shared_ptr<OfferHeroMissionInfoGroup> FromJson(std::string_view json);
  void RemoveAllOffers() { _missions.clear(); }
};

// All offers for heroes, in groups.
class OfferHeroEvent : public GameEvent {
 public:
  using Groups = std::vector<std::shared_ptr<OfferHeroMissionInfoGroup>>;
  static constexpr auto Type = Game::GameEventType::SubmitHeroEvent;
  OfferHeroEvent() : GameEvent(Type) {}

  // Replaces all offers; the groups stay where no list of them is given.
  void UpdateSettings(const Server::Json::TextList& groups, const Server::Json::TextList& missions);
  const Groups& missionGroups() const { return _missionGroups; }
  Groups::value_type GetMissionInfoGroupById(int32_t id) const {
    return FindMissionGroup(_missionGroups, id);
  }

 private:
  Groups _missionGroups;
};
