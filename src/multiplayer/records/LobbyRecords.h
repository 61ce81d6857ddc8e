#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/player/UserTeam.h"
#include "engine/relay/RelayValues.h"
#include "multiplayer/records/MPPlayerServerIdentifier.h"

class FloorInfo;
class GameEnterData;

// What the lobby hands to the relay and to the game server.
namespace MPGame {

// The team of a shared battle: a card of each player.
class MPUserTeam : public UserTeam {
 public:
  static const engine::ClassInfo& Class();

  MPUserTeam() = default;
  explicit MPUserTeam(int32_t teamSize) : UserTeam("mp team", teamSize) {}
  explicit MPUserTeam(const UserTeam& team) : UserTeam(team) {}

  // For each slot the owner and the card, or "0"; joined by '|'.
  std::string ToJson() const override;
  std::string ToDebugString() const override;
};

// The room that the relay shall make or find.
struct RoomParams {
  const std::string& roomHash() const { return roomPassword; }

  std::string roomNamePrefix;
  int32_t floorId = 0;
  std::string floorName;
  bool isEventFloor = false;
  std::string roomPassword, masterName;
  std::shared_ptr<UserTeam> masterTeam;
};

struct MultiplayGameRoomInfo {
  explicit MultiplayGameRoomInfo(const GameEnterData& gameEnterData);

  const std::shared_ptr<FloorInfo> floorInfo;
  const std::string roomPassword;
};

// A property of the room that was written.
struct MPMessage {
  std::string key;
  engine::Relay::Value data;
};

// What is written again when somebody comes back.
class MPMessageCache {
 public:
  void AddMessage(MPMessage message) { _messageCache.push_back(std::move(message)); }
  void ClearMessages() { _messageCache.clear(); }
  const std::vector<MPMessage>& GetMessages() const { return _messageCache; }

 private:
  std::vector<MPMessage> _messageCache;
};

}  // namespace MPGame
