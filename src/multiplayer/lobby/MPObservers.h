#pragma once

#include <memory>
#include <string>
#include <variant>

#include "multiplayer/lobby/MPConst.h"

namespace engine::Relay {
struct Properties;
}

// How the game hears of its room.
namespace MPGame {

class MPPlayer;
class MPRoom;
using PlayerPtr = std::shared_ptr<MPPlayer>;
using RoomPtr = std::shared_ptr<MPRoom>;

enum class RoomEvent : int32_t {
  OnPlayerJoinedRoom,
  OnPlayerLeftRoom,
  OnPlayerStatusChanged,
  OnLocalDisconnected,
  OnLocalReconnected,
  OnLocalConfirmDisconnect,
  OnPlayerGameStatusChanged,
  OnLobbyJoinedRoom
};
// The player, or why the room is lost.
using RoomEventArgument = std::variant<PlayerPtr, ErrorCode>;

class IMPRoomObserver {
 public:
  virtual ~IMPRoomObserver() = default;
  virtual void OnPlayerJoinedRoom(const RoomPtr&, const PlayerPtr&) {}
  virtual void OnPlayerLeftRoom(const RoomPtr&, const PlayerPtr&) {}
  virtual void OnPlayerStatusChanged(const RoomPtr&, const PlayerPtr&) {}
  virtual void OnLocalDisconnected(const RoomPtr&, const PlayerPtr&) {}
  virtual void OnLocalReconnected(const RoomPtr&, const PlayerPtr&) {}
  virtual void OnLocalConfirmDisconnect(const RoomPtr& /*none if it has vanished*/, ErrorCode) {}
  virtual void OnPlayerGameStatusChanged(const RoomPtr&, const PlayerPtr&) {}
  virtual void OnLobbyJoinedRoom(const RoomPtr&, const PlayerPtr&) {}  // the local player has its join time
};

// Who has asked for a room.
class IMPLobbyObserver {
 public:
  virtual ~IMPLobbyObserver() = default;
  virtual void OnLobbyJoinedRoom(const RoomPtr& room) = 0;
  virtual void OnLobbyJoinRandomRoomFailed(ErrorCode errorCode) = 0;
  virtual void OnLobbyJoinRoomFailed(ErrorCode errorCode) = 0;
  virtual void OnDisconnected() = 0;
};

// Who keeps the battles in step: it gets what the room's devices write and send, this one's writes included.
class IMPSynchroniser {
 public:
  virtual ~IMPSynchroniser() = default;
  virtual void OnRoomPropertiesChanged(const engine::Relay::Properties& changed,
                                       const std::string& senderPid) = 0;
  virtual void OnPlayerPropertiesChanged(const std::string& pid,
                                         const engine::Relay::Properties& changed) = 0;
  virtual void OnEventHandler(uint8_t eventCode, const std::string& content, int32_t senderId) = 0;
  virtual void SyncGame_DisconnectPlayer(const RoomPtr& room) = 0;  // the master has given a player up
};

}  // namespace MPGame
