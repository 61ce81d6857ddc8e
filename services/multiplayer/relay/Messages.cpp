/*
 * Turns a peer's bytes into typed fields and the relay's answers into bytes. A `MessageReader`
 * cuts fields off the front of a view in the order they are asked for and throws `BadPeer` where a
 * length or type doesn't hold; `End` makes sure that nothing is left over. A `Message` grows by
 * chained calls, and a frame puts its length in front so that a stream can be cut up again.
 */
#include "multiplayer/relay/Messages.h"

#include <bit>
#include <cmath>

namespace services::relay {
namespace {

constexpr size_t messageLimit = 128 << 10;

enum Type : uint8_t { Nothing, Flag, OneByte, Integer, Real, Characters, ManyBytes };

// The first byte is the lowest: 2C 01 00 00 gives 44 + 1 * 256 = 300. Without the cast to
// `uint8_t` a negative `char` would fill the upper bits.
uint64_t LittleEndian(std::string_view bytes) {
  uint64_t number = 0;
  for (size_t i = 0; i < bytes.size(); ++i) number |= uint64_t{static_cast<uint8_t>(bytes[i])} << (8 * i);
  return number;
}

// Keeps the low 32 bits, so -1 goes out as four bytes FF and `MessageReader::Number` reads it as
// -1 again.
void AppendNumber(std::string& bytes, uint64_t number) {
  for (int shift = 0; shift < 32; shift += 8) bytes += static_cast<char>(number >> shift);
}

}  // namespace

std::string_view MessageReader::_Take(size_t count) {
  if (count > _rest.size()) throw BadPeer("a message is cut short");
  const std::string_view taken = _rest.substr(0, count);
  _rest.remove_prefix(count);
  return taken;
}

int32_t MessageReader::Number() {
  return static_cast<int32_t>(LittleEndian(_Take(4)));
}

int32_t MessageReader::Count() {
  const uint64_t count = LittleEndian(_Take(4));
  // Read as unsigned, a count of -1 is 4294967295 and fails here.
  if (count > listLimit) throw BadPeer("a list is too long");
  return static_cast<int32_t>(count);
}

std::string MessageReader::Text(size_t limit) {
  const uint64_t size = LittleEndian(_Take(4));
  if (size > limit) throw BadPeer("a text is too long");
  return std::string(_Take(size));
}

Value MessageReader::AnyValue() {
  const std::string_view start = _rest;
  switch (Byte()) {
    case Nothing:
      break;
    case Flag:
    case OneByte:
      _Take(1);
      break;
    case Integer:
      _Take(4);
      break;
    case Real:
      if (!std::isfinite(std::bit_cast<double>(LittleEndian(_Take(8))))) throw BadPeer("no finite number");
      break;
    case Characters:
    case ManyBytes:
      _Take(LittleEndian(_Take(4)));
      break;
    default:
      throw BadPeer("a value has no known type");
  }
  // What the cases above took is missing from `_rest` now, so the difference is the value with its
  // type byte: five bytes for an `Integer`.
  return Value(start.substr(0, start.size() - _rest.size()));
}

Properties MessageReader::Table() {
  Properties properties;
  for (int32_t left = Count(); left > 0; --left) {
    // The key needs a line of its own: an assignment evaluates its right side first, so the value
    // would be read before the key.
    const std::string key = Text();
    properties[key] = AnyValue();
  }
  return properties;
}

Keys MessageReader::KeyList() {
  Keys keys;
  for (int32_t left = Count(); left > 0; --left) keys.insert(Text());
  return keys;
}

void MessageReader::End() const {
  if (!_rest.empty()) throw BadPeer("a message is too long");
}

Message& Message::Byte(uint8_t byte) {
  _bytes += static_cast<char>(byte);
  return *this;
}

Message& Message::Number(int64_t number) {
  AppendNumber(_bytes, number);
  return *this;
}

Message& Message::Text(std::string_view text) {
  AppendFrame(_bytes, text);
  return *this;
}

Message& Message::AnyValue(const Value& value) {
  _bytes += value;
  return *this;
}

Message& Message::Table(const Properties& properties) {
  Number(std::ssize(properties));
  for (const auto& [key, value] : properties) Text(key).AnyValue(value);
  return *this;
}

void AppendFrame(std::string& stream, std::string_view message) {
  AppendNumber(stream, message.size());
  stream += message;
}

std::string_view TakeFrame(std::string_view& stream) {
  if (stream.size() < 4) return {};
  const uint64_t size = LittleEndian(stream.substr(0, 4));
  // Zero is refused because an empty result means that the message isn't whole yet.
  if (size == 0 || size > messageLimit) throw BadPeer("a message has a wrong size");
  if (stream.size() < 4 + size) return {};
  const std::string_view message = stream.substr(4, size);
  stream.remove_prefix(4 + size);
  return message;
}

}  // namespace services::relay
