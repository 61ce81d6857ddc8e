#pragma once

#include <string_view>

#include "battle/entry/GameEnterData.h"
#include "engine/objects/Action.h"
#include "foundation/objects/Singleton.h"
#include "foundation/text/Message.h"
#include "multiplayer/lobby/MPObservers.h"

namespace MPGame {
struct RoomParams;
}

namespace Server::Json {
struct BattleEnterJson;
struct BattleRewardBox;
struct GrowthBattleEnterJson;
}  // namespace Server::Json

// The one way into a battle. A screen sets the zone and the floor and calls the `Enter…` of their kind; the
// reply starts the battle, or a dialog leads back. It holds the battle's record until that is left; without
// one, reading gives an empty one.
class GameEnterLogic : public Singleton<GameEnterLogic>,
                       public engine::Owner,
                       public MPGame::IMPLobbyObserver {
 public:
  // ---- Entering
  bool CanEnterGameplay(std::shared_ptr<Common::Message>* failMessage);  // the player can pay the floor
  // Another team than the player's current one may fight, but that one is named to the server.
  void EnterGameplay(std::shared_ptr<UserTeam> alterativeTeam = nullptr);
  void EnterMainLineGameplay(std::shared_ptr<UserTeam> alterativeTeam = nullptr);
  void EnterTutorial();
  void EnterGrowthGameplay();  // the floor's id is the challenge's
  // A main-line floor without a battle. Once it is entered, the caller tells its story.
  void EnterStoryFloor(engine::Action<> onEntered);

  // ---- With other players
  using OnNoRoom = engine::Action<MPGame::ErrorCode>;
  void CreateRoom(const engine::Action<>& onCompleted, const OnNoRoom& onFailed);
  void JoinRoomWithCode(std::string code, const engine::Action<>& onCompleted, const OnNoRoom& onFailed);
  void InviteMultiplayPlayer(Game::MultiplayInviteType type);
  void OnLobbyJoinedRoom(const MPGame::RoomPtr& room) override;
  void OnLobbyJoinRandomRoomFailed(MPGame::ErrorCode errorCode) override;
  void OnLobbyJoinRoomFailed(MPGame::ErrorCode errorCode) override;
  void OnDisconnected() override;

  // The room's battle has three characters, which its players bring in turns.
  bool CanStartMultiplayGame() const;
  std::shared_ptr<UserTeam> CreateMultiplayTeam() const;
  std::vector<MPGame::MPPlayerServerIdentifier> CreateMultiplayPlayerIdentifier() const;
  std::shared_ptr<UserTeam> SetMultiplayTeam();
  void EnterMultiplayGameplay();  // by the master, once the team and the identifiers are set
  void SyncGameEnterDataToOther();

  // ---- The record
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
  const std::string& roomPassword() { return _Data().roomPassword; }
  void SetCurrentZoneId(int32_t id) { _Data().currentZoneId = id; }
  void SetCurrentFloorId(int32_t id) { _Data().currentFloorId = id; }
  void SetBattleType(Game::BattleType type) { _Data().battleType = type; }
  void SetIsMultiplay(bool multiplay) { _Data().isMultiplay = multiplay; }
  void SetIsMaster(bool master) { _Data().isMaster = master; }
  void SetIsEntered(bool entered) { _Data().isBattleEntered = entered; }
  void SetRoomPassword(std::string code) { _Data().roomPassword = std::move(code); }

  // None in a debug battle.
  const std::shared_ptr<FloorInfo>& GetCurrentFloorInfo() { return _Data().currentFloorInfo; }
  const std::shared_ptr<FloorData>& GetCurrentFloorData() { return _Data().currentFloorData; }
  const std::shared_ptr<UserTeam>& GetUserTeam() { return _Data().currentTeam; }
  const std::shared_ptr<Tutor>& GetHelperTutor() { return _Data().helperTutor; }
  const std::shared_ptr<HelperCardItem>& GetHelperUser() { return _Data().helperUser; }
  const std::vector<MPGame::MPPlayerServerIdentifier>& GetMultiplayPlayerIdentifier() {
    return _Data().multiplayPlayerIdentifier;
  }
  void SetCurrentFloorInfo(std::shared_ptr<FloorInfo> info) { _Data().currentFloorInfo = std::move(info); }
  void SetCurrentFloorData(std::shared_ptr<FloorData> data) { _Data().currentFloorData = std::move(data); }
  void SetUserTeam(std::shared_ptr<UserTeam> team) { _Data().currentTeam = std::move(team); }
  void SetHelperTutor(std::shared_ptr<Tutor> tutor) { _Data().helperTutor = std::move(tutor); }
  void SetHelperUser(std::shared_ptr<HelperCardItem> user) { _Data().helperUser = std::move(user); }
  void SetMultiplayPlayerIdentifier(std::vector<MPGame::MPPlayerServerIdentifier> players) {
    _Data().multiplayPlayerIdentifier = std::move(players);
  }
  void SetTeamPower(std::string_view teamPower);  // "HP,attack,speed,penetration,range"
  void SetRewardBoxes(const std::vector<Server::Json::BattleRewardBox>& waves);

  // ---- Where the player returns to. World and area outlast the record.
  const std::string& currentTargetView() { return _Data().currentTargetView; }
  void SetCurrentTargetView(std::string view) { _Data().currentTargetView = std::move(view); }
  int32_t currentWorldId() const { return _worldId; }
  int32_t currentWorldId2() { return _Data().worldId; }  // the record's, which a resume has too
  void SetCurrentWorldId(int32_t id) { _worldId = _Data().worldId = id; }
  int32_t currentAreaId() const { return _areaId; }
  void SetCurrentAreaId(int32_t id) { _areaId = id; }
  // The floor whose story after the battle is still to be told.
  const std::shared_ptr<FloorInfo>& GetLastScenarioFloorInfo() const { return _lastScenarioFloorInfo; }
  void SetLastScenarioFloorInfo(std::shared_ptr<FloorInfo> info);

  // ---- The stored record
  bool CanRestore();         // a battle of this kind can be resumed
  bool CanRestoreStamina();  // it was paid for, but never began
  // Empty on a device that follows a room's master.
  std::string SerializeGameEnterData();
  // False, and no record, for bytes that hold none with which a battle could begin.
  bool DeserializeGameEnterData(std::string_view bytes);

 private:
  GameEnterData& _Data() { return *GetCurrentGameEnterData(); }
  uint32_t _ChooseTeam(std::shared_ptr<UserTeam> alterativeTeam);  // gives who lends the support card
  void _TakeFloor(const Server::Json::BattleEnterJson& reply);
  void _OnEntered(const Server::Json::BattleEnterJson& reply);
  void _OnTutorialEntered(const Server::Json::BattleEnterJson& reply);
  void _OnChallengeEntered(const Server::Json::GrowthBattleEnterJson& reply);
  void _OnEnteredTogether(const Server::Json::BattleEnterJson& reply);
  bool _IsReadyAfter(const engine::Action<>& reading);
  MPGame::RoomParams _PrepareRoom(bool isMaster, std::string code);

  std::shared_ptr<GameEnterData> _gameEnterData;
  std::shared_ptr<FloorInfo> _lastScenarioFloorInfo;
  int32_t _worldId = 0, _areaId = 0;
  engine::Action<> _onCompleted;  // of the last request for a room
  OnNoRoom _onFailed;
};
