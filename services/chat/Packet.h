#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace services {

// What a socket.io client says in one WebSocket message: Engine.IO 4, and in it Socket.IO 5.
struct Packet {
  enum Kind { Pong, Connect, Event, Disconnect };
  using Argument =
      std::variant<std::monostate, int64_t, std::string>;  // the chat has no use for other values

  // None for what is damaged, and for acknowledgements and attachments.
  static std::optional<Packet> Read(std::string_view message);

  Kind kind = Event;
  std::string space = "/";  // its namespace
  std::string id = {};      // of an event that wants to be acknowledged
  std::string event = {};
  std::vector<Argument> arguments = {};
};

// What a member of a guild wants to tell the others. It is well-formed; whether it is true isn't known.
struct Remark {
  enum Type { Chat, System, AirRequest, BattleInvite, BattleStarted };

  // None for any other event.
  static std::optional<Remark> Read(const Packet& packet);

  Type type = Chat;
  std::string text = {};  // what was typed; the kind of a system line; the floor data of an invitation
  int64_t target = 0;     // the member whom a system line concerns
  std::string roomKey = {};
};

}  // namespace services
