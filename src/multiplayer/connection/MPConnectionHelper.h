#pragma once

#include "engine/relay/RelayValues.h"
#include "multiplayer/lobby/MPRoom.h"

namespace MPGame::Connection {

// From the relay's rooms and players to the lobby's records, and back. What other devices wrote is checked
// here: a value of another type, or out of its range, counts as absent.
struct MPConnectionHelper {
  static MPRoomParams CreateMPRoomParams(const engine::Relay::Room& room);
  static MPPlayerParams CreateMPPlayerParams(const engine::Relay::Player& player,
                                             const std::string& masterPid);
  static engine::Relay::Properties CreatePlayerCustomPropertiesHashtable(const MPPlayer& player);

  static engine::Relay::Value TeamBytes(const std::shared_ptr<UserTeam>& team);
};

}  // namespace MPGame::Connection
