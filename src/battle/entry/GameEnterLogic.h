#pragma once

#include <string_view>

#include "battle/entry/GameEnterData.h"
#include "foundation/objects/Singleton.h"

// Holds the record of the battle that is being entered or fought. Without one, reading gives an empty one.
class GameEnterLogic : public Singleton<GameEnterLogic> {
 public:
  const std::shared_ptr<GameEnterData>& GetCurrentGameEnterData();
  void Reset() { _gameEnterData.reset(); }

  int32_t currentZoneId() { return _Data().currentZoneId; }
  int32_t currentFloorId() { return _Data().currentFloorId; }
  Game::ZoneType currentZoneType() { return _Data().currentZoneType(); }
  const std::string& currentFloorHash() { return _Data().floorHash; }
  Game::BattleType battleType() { return _Data().battleType; }
  bool isMultiplay() { return _Data().isMultiplay; }
  bool isMaster() { return _Data().isMaster; }
  bool isEntered() { return _Data().isBattleEntered; }
  void SetIsEntered(bool entered) { _Data().isBattleEntered = entered; }

  // None in a debug battle.
  const std::shared_ptr<FloorInfo>& GetCurrentFloorInfo() { return _Data().currentFloorInfo; }
  const std::shared_ptr<FloorData>& GetCurrentFloorData() { return _Data().currentFloorData; }
  const std::shared_ptr<UserTeam>& GetUserTeam() { return _Data().currentTeam; }
  const std::shared_ptr<Tutor>& GetHelperTutor() { return _Data().helperTutor; }
  const std::vector<MPGame::MPPlayerServerIdentifier>& GetMultiplayPlayerIdentifier() {
    return _Data().multiplayPlayerIdentifier;
  }

  // The floor whose story after the battle is still to be told.
  const std::shared_ptr<FloorInfo>& GetLastScenarioFloorInfo() const { return _lastScenarioFloorInfo; }
  void SetLastScenarioFloorInfo(std::shared_ptr<FloorInfo> info) { _lastScenarioFloorInfo = std::move(info); }

  // Empty on a device that follows a room's master.
  std::string SerializeGameEnterData();
  // False, and no record, for bytes that hold none.
  bool DeserializeGameEnterData(std::string_view bytes);

 private:
  GameEnterData& _Data() { return *GetCurrentGameEnterData(); }

  std::shared_ptr<GameEnterData> _gameEnterData;
  std::shared_ptr<FloorInfo> _lastScenarioFloorInfo;
};
