#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/formats/Serializer.h"
#include "foundation/formats/ByteStream.h"
#include "multiplayer/lobby/MPConst.h"

namespace MPGame {

// Small helpers of the whole multiplayer layer.
struct Common {
  // For the records that are sent once.
  static std::string Compress(std::string_view bytes);
  static std::optional<std::string> Decompress(std::string_view bytes);
  // For that of every turn. What doesn't fit into the limit, packed or unpacked, gives no bytes.
  static constexpr size_t _unzipBufferLen = 20480;
  static std::string FastCompress(std::string_view bytes);
  static std::string FastDecompress(std::string_view bytes);

  // A player's id at the relay is the account's.
  static std::string UidToPid(std::string uid) { return uid; }
  static std::string PidToUid(std::string pid) { return pid; }
  // What the other players may know of the session with the game server.
  static std::string SessionIdToMultiplaySessionId(std::string_view sessionId);
  static double GetCurrentMilliseconds();

  // The order of a battle's steps.
  static bool IsValidNextStatus(PlayerGameStatus oldStatus, PlayerGameStatus newStatus);

  // A line for the log service. Most are written only for a testing account.
  static void Log(std::string_view line);
  static bool IsTestingUser();
};

struct Serialization {
  // With a label the log is told how many bytes it were.
  static std::string CloseBinaryWriter(ByteWriter& writer, std::string_view label = {});

  // Whole objects, with all that they hold.
  template <class T>
  static std::string Serialize(const T& object) {
    return engine::Serialize(object);
  }
  template <class T>
  static std::optional<T> Deserialize(std::string_view block) {
    T object{};
    if (!engine::Deserialize(block, &object)) return std::nullopt;
    return object;
  }
};

}  // namespace MPGame
