#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>

// The relay's messages as bytes. README.md lists their fields.
namespace services::relay {

enum class Asked : uint8_t {
  Hello = 1,
  Ping,
  Sync,
  Create,
  Join,
  JoinRandom,
  Leave,
  SetRoomProperty,
  SetPlayerProperty,
  SetListedKeys,
  Event,
  MakeObject,
  DestroyObject,
  Sound
};

enum class Told : uint8_t {
  Welcome = 1,
  Pong,
  Synced,
  Rejected,
  Refused,
  Joined,
  RoomChanged,
  PlayerChanged,
  PlayerJoined,
  PlayerLeft,
  Event,
  ObjectMade,
  ObjectGone,
  Sound
};

// A peer has sent nonsense or broken a limit, and is dropped.
struct BadPeer : std::runtime_error {
  using runtime_error::runtime_error;
};

// The relay passes values on as they came, with the byte of their type in front.
using Value = std::string;
using Properties = std::map<std::string, Value>;
using Keys = std::set<std::string>;

// Throws `BadPeer`.
class MessageReader {
 public:
  explicit MessageReader(std::string_view bytes) : _rest(bytes) {}

  uint8_t Byte() { return _Take(1)[0]; }
  int32_t Number();
  int32_t Count();  // of a list
  std::string Text(size_t limit = nameLimit);
  Value AnyValue();
  Properties Table();
  Keys KeyList();
  void End() const;

  static constexpr size_t nameLimit = 128, listLimit = 64;

 private:
  std::string_view _Take(size_t count);

  std::string_view _rest;
};

class Message {
 public:
  explicit Message(Told kind) : _bytes(1, static_cast<char>(kind)) {}

  Message& Byte(uint8_t byte);
  Message& Number(int64_t number);
  Message& Text(std::string_view text);
  Message& AnyValue(const Value& value);
  Message& Table(const Properties& properties);

  const std::string& Bytes() const { return _bytes; }

 private:
  std::string _bytes;
};

// On a stream each message has its length in front.
void AppendFrame(std::string& stream, std::string_view message);
// Takes the first message off the stream; empty while it isn't whole.
std::string_view TakeFrame(std::string_view& stream);

}  // namespace services::relay
