/*
 * Translates between the relay's property tables and the lobby's parameter records. Reading goes
 * through small helpers that put a default in place of a value that is missing or unusable, so a
 * record can be filled even from an incomplete table. Writing uses the keys and types that reading
 * expects, which lets a player's table be rebuilt from his record after a lost connection.
 */
#include "multiplayer/connection/MPConnectionHelper.h"

#include "data/game/ServerConfig.h"
#include "data/player/UserTeam.h"
#include "engine/relay/RelayClient.h"
#include "engine/text/Unicode.h"
#include "multiplayer/MPCommon.h"

namespace MPGame::Connection {
namespace {

using engine::Relay::Bytes;
using engine::Relay::Properties;

constexpr size_t FloorNameLimit = 20;

// Another device may have sent a book.
std::string NameOf(const Properties& properties, const char* key,
                   size_t limit = ServerConfig::playerNameLimit) {
  // Decoded before it is cut, so the limit counts code points rather than bytes and none is split:
  // 25 letters become 20 under FloorNameLimit.
  const std::u32string name = engine::Unicode::Decode(properties.Or<std::string>(key, ""));
  return engine::Unicode::Encode(name.substr(0, limit));
}

std::shared_ptr<UserTeam> TeamOf(const Properties& properties, const char* key) {
  const Bytes* bytes = properties.Get<Bytes>(key);
  // Missing bytes and bytes that don't deserialize both end as a null team, so whoever reads a
  // team has to expect null.
  std::optional<UserTeam> team = bytes ? Serialization::Deserialize<UserTeam>(bytes->data) : std::nullopt;
  return team ? std::make_shared<UserTeam>(std::move(*team)) : nullptr;
}

template <class Status>
Status StatusOf(const Properties& properties, const char* key, Status last, Status absent) {
  const uint8_t* value = properties.Get<uint8_t>(key);
  // With Retry as the last status, a number past it gives the absent value, Idle, instead of an
  // enum value without a name.
  return value && static_cast<Status>(*value) <= last ? static_cast<Status>(*value) : absent;
}

}  // namespace

MPRoomParams MPConnectionHelper::CreateMPRoomParams(const engine::Relay::Room& room) {
  const Properties& properties = room.properties;
  return {.roomPid = room.name,
          .masterPid = properties.Or<std::string>(RoomConst::MASTER_PID, ""),
          .masterName = NameOf(properties, RoomConst::MASTER_NAME),
          .masterTeam = TeamOf(properties, RoomConst::MASTER_TEAM),
          .isEventZone = properties.Or(RoomConst::IS_EVENT_ZONE, false),
          .roomHash = properties.Or<std::string>(RoomConst::ROOM_HASH, ""),
          .floorName = NameOf(properties, RoomConst::FLOOR_NAME, FloorNameLimit)};
}

MPPlayerParams MPConnectionHelper::CreateMPPlayerParams(const engine::Relay::Player& player,
                                                        const std::string& masterPid) {
  const Properties& properties = player.properties;
  // Master and local are found by comparing names, so masterPid has to be that of the room the
  // player is in.
  return {
      .revision = properties.Or<std::string>(PlayerConst::REVISION, "unknown"),
      .joinRoomTime = properties.Or(PlayerConst::JOINROOMTIME, 0.0),
      .pid = player.name,
      .name = NameOf(properties, PlayerConst::NAME),
      .session = properties.Or<std::string>(PlayerConst::SESSION, ""),
      .actorId = player.actor,
      .team = TeamOf(properties, PlayerConst::TEAM),
      .isMaster = player.name == masterPid,
      .isLocal = player.name == engine::Relay::Client::Get().LocalPlayer().name,
      .playerStatus = StatusOf(properties, PlayerConst::STATUS, PlayerStatus::NotSet, PlayerStatus::NotSet),
      .gameStatus =
          StatusOf(properties, PlayerConst::GAMESTATUS, PlayerGameStatus::Retry, PlayerGameStatus::Idle)};
}

Properties MPConnectionHelper::CreatePlayerCustomPropertiesHashtable(const MPPlayer& player) {
  // Both statuses go out as uint8_t because StatusOf asks for that type and would take another for
  // absent.
  return {{PlayerConst::NAME, player.name()},
          {PlayerConst::SESSION, player.identifier().session},
          {PlayerConst::STATUS, static_cast<uint8_t>(player.playerStatusDetails())},
          {PlayerConst::TEAM, TeamBytes(player.team())},
          {PlayerConst::GAMESTATUS, static_cast<uint8_t>(player.gameStatus())},
          {PlayerConst::REVISION, player.revision()},
          {PlayerConst::JOINROOMTIME, player.joinRoomTime()}};
}

engine::Relay::Value MPConnectionHelper::TeamBytes(const std::shared_ptr<UserTeam>& team) {
  // A null team still gives a value, with empty bytes in it, so the key stays in the table.
  return Bytes{team ? Serialization::Serialize(*team) : ""};
}

}  // namespace MPGame::Connection
