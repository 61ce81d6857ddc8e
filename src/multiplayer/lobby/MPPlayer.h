#pragma once

#include <memory>
#include <string>

#include "multiplayer/lobby/MPObservers.h"
#include "multiplayer/records/MPPlayerServerIdentifier.h"

class UserTeam;

namespace MPGame {

// A player as the relay knows it.
struct MPPlayerParams {
  std::string revision;
  double joinRoomTime = 0;
  std::string pid, name, session;
  int32_t actorId = 0;
  std::shared_ptr<UserTeam> team;
  bool isInactive = false, isMaster = false, isLocal = false;
  PlayerStatus playerStatus = PlayerStatus::NotReady;
  PlayerGameStatus gameStatus = PlayerGameStatus::Idle;
};

// One player of a room. Once it is among the room's players, its changes are room events.
class MPPlayer : public std::enable_shared_from_this<MPPlayer> {
 public:
  explicit MPPlayer(const MPPlayerParams& playerParams, const RoomPtr& room = nullptr);

  // Takes the statuses unchecked: whoever was away has missed the steps between.
  void Setup(const MPPlayerParams& playerParams);
  void SetTeam(std::shared_ptr<UserTeam> team);  // its cards get this owner
  void SetIsReady() { SetPlayerStatusDetails(PlayerStatus::IsReady); }
  void SetPlayerStatusDetails(PlayerStatus status);
  void SetGameStatus(PlayerGameStatus status);  // if it may follow the present one
  void ForceGameStatus(PlayerGameStatus status);
  void SetJoinRoomTime(double time);  // the first one holds
  void UpdateJoinRoomTime();          // of the local player: now

  const std::string& pid() const { return _serverId.uid; }
  const std::string& uid() const { return _serverId.uid; }
  const std::string& name() const { return _serverId.name; }
  const MPPlayerServerIdentifier& identifier() const { return _serverId; }
  int32_t actorId() const { return _actorId; }
  const std::string& revision() const { return _revision; }
  double joinRoomTime() const { return _joinRoomTime; }
  bool isInactive() const { return _isInactive; }
  bool isMaster() const { return _isMaster; }
  bool isLocal() const { return _isLocal; }
  RoomPtr roomRef() const { return _roomRef.lock(); }
  bool IsTruePlayer() const { return !_roomRef.expired(); }
  const std::shared_ptr<UserTeam>& team() const { return _team; }  // none if it sent no readable one
  PlayerStatus playerStatusDetails() const { return _playerStatusDetails; }
  PlayerGameStatus gameStatus() const { return _playerGameStatus; }
  bool hasSaidGoodbye = false;  // he leaves, and won't come back
  bool isSilent = false;        // he is there, but was awaited in vain

 private:
  void _Raise(RoomEvent event);

  std::weak_ptr<MPRoom> _roomRef;
  MPPlayerServerIdentifier _serverId;
  std::string _revision;
  double _joinRoomTime = 0;  // Unix milliseconds
  int32_t _actorId = 0;
  bool _isInactive = false, _isMaster = false, _isLocal = false;
  PlayerStatus _playerStatusDetails = PlayerStatus::NotReady;
  PlayerGameStatus _playerGameStatus = PlayerGameStatus::Idle;
  std::shared_ptr<UserTeam> _team;
};

}  // namespace MPGame
