#pragma once

#include "data/events/GameEvent.h"
#include "data/missions/MissionController.h"

// A cell of a bingo board.
class BingoMissionInfo : public MissionInfo {
 public:
  static std::shared_ptr<BingoMissionInfo> FromJson(std::string_view json);

  int32_t order = 0;    // its place on the board, row by row
  bool isStar = false;  // open from the start

  int32_t num() const { return order + 1; }  // as it is printed
  int32_t row() const;
  int32_t col() const;
  bool isUserCompleted() const override { return isStar || MissionInfo::isUserCompleted(); }
  bool isUserClaimed() const override {
    return isStar || (!isNewCompleted() && MissionInfo::isUserClaimed());
  }

 private:
  int32_t _BoardSize() const;
};

// A square board of missions. It may stay locked until another one is cleared.
class BingoMissionInfoGroup : public MissionInfoGroup {
 public:
  using Board = engine::Ref<BingoMissionInfoGroup>;
  static std::shared_ptr<BingoMissionInfoGroup> FromJson(std::string_view json);

  int32_t requiredGroupId = -1;  // 0 for none
  int32_t size = 0;              // cells in a row
  std::string backgroundImg;
  std::shared_ptr<Content> rewardWhenCleared, rewardWhenCompleted;  // for a line, and for all of it

  void Setup(const std::vector<int32_t>& nextGroupIds);  // finds its neighbours in the event
  void SortMissionInfo();                                // and numbers the cells from 0

  Board requiredGroup() const { return _preGroupCache; }
  const std::vector<Board>& nextGroup() const { return _postGroupsCache; }  // those that require it
  bool isLocked() const;
  std::shared_ptr<BingoMissionInfo> GetMissionInfoByRowCol(int32_t row, int32_t col) const;  // null outside

 private:
  Board _preGroupCache;
  std::vector<Board> _postGroupsCache;
};

// All bingo boards.
class BingoEvent : public GameEvent {
 public:
  using Boards = std::vector<std::shared_ptr<BingoMissionInfoGroup>>;
  static constexpr auto Type = Game::GameEventType::BingoEvent;
  BingoEvent() : GameEvent(Type) {}

  // Replaces them. The event has to be the controller's by then.
  void UpdateSettings(const Server::Json::TextList& groups, const Server::Json::TextList& missions);
  const Boards& missionGroups() const { return _missionGroups; }
  Boards::value_type GetMissionInfoGroupById(int32_t id) const {
    return FindMissionGroup(_missionGroups, id);
  }

 private:
  Boards _missionGroups;
};
