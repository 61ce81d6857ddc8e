/*
 * Translates between the text messages of a socket.io connection and SocketPacket. Read takes the
 * first digit as the Engine.IO type and, within type 4, the second as the Socket.IO type; the JSON
 * behind them goes through the helpers of Json.h. WriteEvent builds the form that ReadEvent takes
 * apart.
 */
#include "engine/formats/SocketPacket.h"

#include <algorithm>

#include "engine/formats/Json.h"

namespace engine {

namespace {

struct Handshake {
  static const ClassInfo& Class();
  int32_t pingInterval = 0, pingTimeout = 0;
};
DESCRIBE(Handshake, NoBase, {"pingInterval", &Handshake::pingInterval},
         {"pingTimeout", &Handshake::pingTimeout})

std::optional<SocketPacket> ReadOpened(std::string_view json) {
  Handshake handshake;
  // A missing interval stays 0 and is refused like a negative one.
  if (!ReadJson(json, &handshake) || handshake.pingInterval <= 0 || handshake.pingTimeout <= 0) return {};
  // Widened before adding, so that two large int32_t can't overflow: 25000 and 20000 give 45000.
  return SocketPacket{.kind = SocketPacket::Opened,
                      .silenceMilliseconds = int64_t{handshake.pingInterval} + handshake.pingTimeout};
}

std::optional<SocketPacket> ReadEvent(std::string_view rest) {
  // 17["hit",5] becomes ["hit",5]. With digits alone the search gives npos, which min turns into
  // the full length.
  rest.remove_prefix(std::min(rest.find_first_not_of("0123456789"), rest.size()));  // its id
  std::optional<std::vector<std::string>> items = SplitJsonList(rest);
  SocketPacket packet;
  // The first item has to be a text, the name of the event.
  if (!items || items->empty() || !ReadJson(items->front(), &packet.text)) return {};
  packet.arguments = std::move(*items);
  packet.arguments.erase(packet.arguments.begin());
  return packet;
}

}  // namespace

std::optional<SocketPacket> SocketPacket::Read(std::string_view message) {
  if (message.starts_with('0')) return ReadOpened(message.substr(1));
  if (message == "1") return SocketPacket{.kind = Disconnected};
  if (message == "2") return SocketPacket{.kind = Ping};
  if (message.size() < 2 || message[0] != '4') return {};

  std::string_view rest = message.substr(2);
  // The root namespace may be written out as "/,"; a slash after that begins another one.
  if (rest.starts_with("/,")) rest.remove_prefix(2);
  if (rest.starts_with('/')) return {};
  switch (message[1]) {
    case '0':
      return SocketPacket{.kind = Connected};
    case '1':
      return SocketPacket{.kind = Disconnected};
    case '2':
      return ReadEvent(rest);
    case '3':
      return SocketPacket{.kind = Acknowledgement};
    case '4':
      return SocketPacket{.kind = Refused, .text = std::string(rest)};
    default:
      return {};
  }
}

std::string SocketPacket::WriteEvent(std::string_view event, const std::vector<Argument>& arguments,
                                     std::optional<uint64_t> id) {
  // The event "move" with 3, "a" and the id 7 becomes 427["move",3,"a"].
  std::string message = "42" + (id ? std::to_string(*id) : "") + "[" + QuoteJson(event);
  for (const Argument& argument : arguments) {
    const int64_t* number = std::get_if<int64_t>(&argument);
    message += "," + (number ? std::to_string(*number) : QuoteJson(std::get<std::string>(argument)));
  }
  return message + "]";
}

}  // namespace engine
