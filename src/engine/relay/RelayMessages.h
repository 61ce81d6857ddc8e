#pragma once

#include "engine/relay/RelayValues.h"

// The relay's messages as bytes; services/multiplayer/relay/README.md lists their fields.
namespace engine::Relay {

enum class ToRelay : uint8_t {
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

enum class FromRelay : uint8_t {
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

class Writer {
 public:
  explicit Writer(ToRelay kind) { Byte(static_cast<uint8_t>(kind)); }

  Writer& Byte(uint8_t byte);
  Writer& Number(int32_t number);
  Writer& Text(std::string_view text);
  Writer& Texts(const std::vector<std::string>& texts);
  Writer& Any(const Value& value);
  Writer& Table(const Properties& properties);

  std::string Framed() const;  // with its length in front

 private:
  std::string _bytes;
};

// What is cut short or makes no sense fails it for good, and gives zeros and empty texts.
class Reader {
 public:
  explicit Reader(std::string_view bytes) : _rest(bytes) {}

  uint8_t Byte();
  int32_t Number();
  std::string Text();
  Value Any();
  Properties Table();
  Player Member();
  // The number of a list's entries.
  int32_t Count();

  bool Failed() const { return _failed; }
  bool IsComplete() const { return !_failed && _rest.empty(); }

 private:
  std::string_view _Take(size_t count);
  template <class T>
  T _Read();

  std::string_view _rest;
  bool _failed = false;
};

}  // namespace engine::Relay
