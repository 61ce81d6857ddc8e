#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

// What a socket.io server says in one WebSocket message: Engine.IO 4, and in it Socket.IO 5 for the root
// namespace.
struct SocketPacket {
  enum Kind { Opened, Ping, Connected, Refused, Event, Acknowledgement, Disconnected };
  using Argument = std::variant<int64_t, std::string>;

  // None for what is damaged, and for what a client has no use for: other namespaces, attachments.
  static std::optional<SocketPacket> Read(std::string_view message);
  // The message of an event. With an `id` it asks for an acknowledgement.
  static std::string WriteEvent(std::string_view event, const std::vector<Argument>& arguments,
                                std::optional<uint64_t> id = {});
  static constexpr const char *PongMessage = "3", *ConnectMessage = "40";

  Kind kind = Event;
  int64_t silenceMilliseconds = 0;          // `Opened`: the longest time from one ping to the next
  std::string text = {};                    // `Event`: its name; `Refused`: why
  std::vector<std::string> arguments = {};  // `Event`: each as a JSON text
};

}  // namespace engine
