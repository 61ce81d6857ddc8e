#pragma once

#include "foundation/objects/Singleton.h"

namespace MPGame {

// Why a player is in no room.
enum class ErrorCode : int32_t {
  CannotConnectToServer,
  RoomIsFull,
  RoomDoesNotExist,
  Disconnected,
  BeKicked
};

// The rooms in which players fight together. None is ever open yet.
class MPLobbyLogic : public Singleton<MPLobbyLogic> {
 public:
  void QuitRoom(bool /*isClearRoom*/ = true) {}
};

}  // namespace MPGame
