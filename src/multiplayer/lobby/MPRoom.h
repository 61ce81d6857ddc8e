#pragma once

#include <string_view>
#include <vector>

#include "multiplayer/lobby/MPPlayer.h"

namespace MPGame {

// A room as the relay knows it.
struct MPRoomParams {
  std::string roomPid, masterPid, masterName;
  std::shared_ptr<UserTeam> masterTeam;
  bool isEventZone = false;
  std::string roomHash;
  int32_t maxPlayers = Const::MAXTEAMSIZE;
  std::string floorName;  // the others may not have that floor's record
};

// This device's mirror of the room that it is in: who is there, in which seat, and who has been given up.
class MPRoom : public std::enable_shared_from_this<MPRoom> {
 public:
  static constexpr const char* DISABLE_MASTER_PID = "-1";

  explicit MPRoom(const MPRoomParams& roomParams) { Setup(roomParams); }
  void Setup(const MPRoomParams& roomParams);
  void MarkAsDisabled();  // the master closes it, and all others leave
  void CleanUp();

  const std::string& roomPid() const { return _params.roomPid; }
  const std::string& password() const { return _params.roomHash; }
  const std::string& masterPid() const { return _params.masterPid; }
  bool isEventZone() const { return _params.isEventZone; }
  const std::string& floorName() const { return _params.floorName; }
  bool isPrivateRoom() const { return _isPrivateRoom; }
  bool IsMaster() const;  // the local player
  bool IsDisabledRoom() const { return masterPid() == DISABLE_MASTER_PID; }

  // ---- Who is there
  int32_t playerCount() const { return static_cast<int32_t>(_players.size()); }
  const std::vector<PlayerPtr>& GetPlayerList() const { return _players; }
  // The seats. The first is the master's, also while it is away.
  const std::vector<std::string>& GetLobbyPlayerListWithPid() const { return _playerPidWithPlayerIndex; }
  PlayerPtr GetLocalPlayer() const;
  PlayerPtr GetMasterPlayer() const;
  PlayerPtr GetPlayerByPid(std::string_view pid) const;  // for an absent master, a record of no room
  PlayerPtr GetPlayerByUid(std::string_view uid) const;
  PlayerPtr GetPlayerByActorId(int32_t actorId) const;
  bool IsPlayerRevisionSame() const;

  bool AddOrUpdatePlayer(const MPPlayerParams& playerParams);  // false if it may not come in
  bool RemovePlayer(std::string_view pid);
  void RemovePlayersNotInList(const std::vector<std::string>& playerPids);
  void UpdatePlayerJoinRoomTime(std::string_view pid, double time);
  void UpdatePlayerIndex();  // seats them by their join times

  // ---- How far they are
  PlayerStatus GetLowestStatusOfPlayers() const;
  // Of the battle's players; one who was given up counts as being there.
  bool IsAllPlayersOnGameStatus(PlayerGameStatus status, std::string_view exceptPid = {}) const;
  void UpdatePlayerStatus(std::string_view pid, PlayerStatus status);
  void UpdateLocalPlayerStatus(PlayerStatus status);
  void UpdatePlayerGameStatus(std::string_view pid, PlayerGameStatus status);
  void UpdateLocalPlayerGameStatus(PlayerGameStatus status);

  // ---- The battle's players: those who are there when it is made private
  void SetRoomPrivate(bool isPrivate);
  void AddInGamePlayer(const std::string& pid);  // one who wasn't
  const std::vector<std::string>& GetInGamePlayerPids() const { return _inGamePlayerPid; }
  bool IsPlayerRoommate(std::string_view pid) const;
  bool IsPlayerDisconnected(std::string_view pid) const;
  int32_t GetDisconnectedPlayerCount() const { return static_cast<int32_t>(_disconnectedPlayerPid.size()); }
  std::string GetDisconnectedPlayerJson() const;  // joined by '|'
  void SetPlayerDisconnected(const std::string& pid);
  void SetDisconnectedPlayer(std::string_view text);

 private:
  template <class Condition>
  PlayerPtr _Find(Condition condition) const;

  MPRoomParams _params;
  std::vector<PlayerPtr> _players;
  std::vector<std::string> _playerPidWithPlayerIndex, _inGamePlayerPid, _disconnectedPlayerPid;
  bool _isPrivateRoom = false;
};

}  // namespace MPGame
