/*
 * Turns the text of one WebSocket message into a `Packet`, and a packet's event into a `Remark`.
 * Each reader takes its piece off the front of the text and leaves the rest to the next one.
 * Whatever doesn't fit gives none instead of an exception.
 */
#include "chat/Packet.h"

#include <algorithm>

#include "core/Json.h"

namespace services {
namespace {

constexpr size_t longestText = 60, longestFloorData = 200, longestRoomKey = 20, floorFields = 6;

// Takes the beginning of `text` up to `end`, or all of it.
std::string Take(std::string_view& text, size_t end) {
  // `substr` stops at the end of the text, so `npos` or too large an `end` takes all that is left.
  const std::string_view taken = text.substr(0, end);
  text.remove_prefix(taken.size());
  return std::string(taken);
}

bool ReadEvent(std::string_view text, Packet& packet) {
  packet.id = Take(text, text.find_first_not_of("0123456789"));
  // The callback drops what lies deeper than the list's own elements, so a nested list or object
  // stays as an empty one and the later arguments keep their places. Damaged text gives a
  // discarded value, which is no array.
  const Json list = Json::parse(
      text, [](int depth, auto, auto&) { return depth <= 1; }, false);
  if (!list.is_array() || list.empty() || !list[0].is_string()) return false;
  packet.event = list[0];
  for (size_t i = 1; i < list.size(); ++i) {
    Packet::Argument& argument = packet.arguments.emplace_back();
    if (list[i].is_string()) argument = list[i].get<std::string>();
    if (list[i].is_number_integer()) argument = list[i].get<int64_t>();
  }
  return true;
}

// "name|rank|text". The sender has no say in the first two.
std::optional<Remark> ReadChatLine(const std::string& line) {
  if (std::ranges::count(line, '|') < 2) return std::nullopt;
  // Only the first two bars separate: "Ann|3|a|b" gives "a|b".
  std::string text = line.substr(line.find('|', line.find('|') + 1) + 1);
  if (Characters(text) > longestText) return std::nullopt;
  return Remark{Remark::Chat, std::move(text)};
}

// "kind|name|uid"
std::optional<Remark> ReadSystemLine(const std::string& line) {
  const std::vector<std::string> fields = Split(line, '|');
  if (fields.size() != 3) return std::nullopt;
  // The name in the middle is dropped; `History` looks up the true one by the uid.
  return Remark{Remark::System, fields[0], ToNumber(fields[2])};
}

std::optional<Remark> ReadInvitation(const std::string& floorData, const std::string& roomKey) {
  if (Split(floorData, '|').size() != floorFields || Characters(floorData) > longestFloorData ||
      roomKey.size() > longestRoomKey)
    return std::nullopt;
  return Remark{.type = Remark::BattleInvite, .text = floorData, .roomKey = roomKey};
}

}  // namespace

std::optional<Packet> Packet::Read(std::string_view message) {
  if (message == "3") return Packet{Pong};
  if (message == "1") return Packet{Disconnect};
  // In `42/room,7["x",1]` the head is "42", the space "/room", the id "7", the event "x" and its
  // argument 1. Without a slash the space stays "/".
  const std::string head = Take(message, 2);
  Packet packet;
  if (message.starts_with('/')) {
    packet.space = Take(message, message.find(','));
    Take(message, 1);
  }
  if (head == "40")
    packet.kind = Connect;
  else if (head == "41")
    packet.kind = Disconnect;
  else if (head != "42" || !ReadEvent(message, packet))
    return std::nullopt;
  return packet;
}

std::optional<Remark> Remark::Read(const Packet& packet) {
  std::vector<std::string> texts;
  for (const Packet::Argument& argument : packet.arguments) {
    // One argument that isn't a text spoils the whole event, as no remark has other kinds.
    if (!std::holds_alternative<std::string>(argument)) return std::nullopt;
    texts.push_back(std::get<std::string>(argument));
  }
  const auto is = [&](const char* event, size_t count) {
    return packet.event == event && texts.size() == count;
  };
  if (is("send message", 1)) return ReadChatLine(texts[0]);
  if (is("system message", 1)) return ReadSystemLine(texts[0]);
  if (is("send request", 0)) return Remark{AirRequest};
  if (is("invite battle", 2)) return ReadInvitation(texts[0], texts[1]);
  if (is("battle started", 0)) return Remark{BattleStarted};
  return std::nullopt;
}

}  // namespace services
