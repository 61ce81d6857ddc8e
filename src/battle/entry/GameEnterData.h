#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "data/game/GameEnums.h"
#include "multiplayer/records/MPPlayerServerIdentifier.h"

class FloorData;
class FloorInfo;
class HelperCardItem;
class Tutor;
class UserTeam;

// Which battle is being fought, with whom, and what the server said when it was entered.
class GameEnterData {
 public:
  static const engine::ClassInfo& Class();

  void Reset();  // all but the battle's type and the team's totals
  Game::ZoneType currentZoneType() const;
  bool IsComplete() const;         // a battle can be made of it: a floor, enemies in every wave, a team
  std::string playerInfo() const;  // the players of the room, for the server
  std::string ToString() const;    // for the developers

  std::array<int32_t, 5> teamParameta() const {
    return {team_hp, team_atk, team_spd, team_penetration, team_range};
  }
  void SetTeamParam(int32_t hp, int32_t atk, int32_t spd, int32_t pene, int32_t range);

  // The box that a wave drops: 1 to 3, or -1 for none.
  int32_t GetRewardBoxIcon(int32_t wave) const;
  // Of the waves up to this one, and always of the first: how many have a box, and the best of them.
  int32_t GetRewardBoxDisplayNum(int32_t clearedWave) const;
  int32_t GetRewardBoxDisplayIcon(int32_t clearedWave) const;
  void SetRewardBoxIcons(std::vector<int32_t> icons) { _rewardBoxIcons = std::move(icons); }

  int32_t team_hp = 0, team_atk = 0, team_spd = 0, team_penetration = 0, team_range = 0;
  std::shared_ptr<FloorInfo> currentFloorInfo;
  std::shared_ptr<FloorData> currentFloorData;
  std::shared_ptr<UserTeam> currentTeam;
  std::shared_ptr<Tutor> helperTutor;          // the support card,
  std::shared_ptr<HelperCardItem> helperUser;  // and who lends it
  Game::BattleType battleType = Game::BattleType::PVE;
  int32_t currentZoneId = 0, currentFloorId = 0;
  std::string floorHash;          // the server's name of this battle
  bool isBattleEntered = false;   // its first wave has started
  std::string currentTargetView;  // with these two, where the player returns to
  int32_t worldId = 0, areaId = 0;

  bool isMultiplay = false, isMaster = false;
  int32_t randomSeed = 0;
  std::string roomPassword;
  std::vector<MPGame::MPPlayerServerIdentifier> multiplayPlayerIdentifier;

 private:
  std::vector<int32_t> _rewardBoxIcons;
};
