#pragma once

#include <memory>
#include <vector>

#include "data/game/GameEnums.h"
#include "engine/objects/Action.h"
#include "foundation/objects/Singleton.h"

class BingoMissionInfoGroup;
class Content;
class MissionInfo;
class MissionInfoGroup;

// What the player does with missions, bingo boards and offers for heroes.
class UserMissionLogic : public Singleton<UserMissionLogic> {
 public:
  using GroupType = Game::MissionGroupType;
  using Contents = std::vector<std::shared_ptr<Content>>;
  using OnClaimed = engine::Action<const Contents&>;

  void GetMissionList(engine::Action<> onComplete);  // a refusal leaves none

  // Those that may be shown, up to date: the common ones, the boards, the offers.
  std::vector<std::shared_ptr<MissionInfoGroup>> GetAvailableMissionGroups() const;
  void UpdateMissionGroupStatus() const { GetAvailableMissionGroups(); }
  // A reply has told how far the missions are, as it does after each deed. Open pages show it when this
  // rises.
  void OnProgressTold();
  int32_t timesTold() const { return _timesTold; }

  // A cell has opened that the player hasn't seen, and on which board; null without one.
  bool IsShowBingoView() const;
  void SetShowedBingoView();
  std::shared_ptr<BingoMissionInfoGroup> GetShowBingoMissionGroup() const;

  bool CanClaimMissionReward(GroupType groupType, const MissionInfo& missionInfo,
                             Game::MissionClaimReasonType* fail) const;
  // A refusal leads to a new login. A bingo cell is only marked as seen: its reward comes by mail.
  void ClaimMission(GroupType groupType, const MissionInfo& missionInfo, OnClaimed onComplete);
  void ClaimMission(GroupType groupType, const MissionInfo& missionInfo, uint32_t heroId,
                    OnClaimed onComplete);
  void ClaimMissionTabAll(GroupType groupType, int32_t mission_group_id, OnClaimed onComplete);

 private:
  int32_t _timesTold = 0;
};
