/*
 * Turns messages into bytes and back. A Writer begins with the kind and appends fields in the
 * order of the calls; a Reader takes them off the front of a view in that same order. Apart from
 * the values of Any, fields carry no type, so both ends must agree on the sequence. A Reader's
 * failure sticks, which lets a caller read a whole message and check once at the end.
 */
#include "engine/relay/RelayMessages.h"

#include <bit>
#include <cmath>
#include <cstring>

namespace engine::Relay {
namespace {

static_assert(std::endian::native == std::endian::little, "numbers travel as they lie in memory");

// In the order of `Value`.
enum Type : uint8_t { Nothing, Flag, OneByte, Integer, Real, Characters, ManyBytes };

template <class T>
std::string_view BytesOf(const T& number) {
  // The view points into `number` and is valid only as long as that lives.
  return {reinterpret_cast<const char*>(&number), sizeof number};
}

}  // namespace

Writer& Writer::Byte(uint8_t byte) {
  _bytes += static_cast<char>(byte);
  return *this;
}

Writer& Writer::Number(int32_t number) {
  _bytes += BytesOf(number);
  return *this;
}

Writer& Writer::Text(std::string_view text) {
  Number(static_cast<int32_t>(text.size()));
  _bytes += text;
  return *this;
}

Writer& Writer::Texts(const std::vector<std::string>& texts) {
  Number(static_cast<int32_t>(texts.size()));
  for (const std::string& text : texts) Text(text);
  return *this;
}

Writer& Writer::Any(const Value& value) {
  // The variant's index goes out as the type, so a new order of `Value` changes the format. The
  // integer 7 becomes the bytes 3, 7, 0, 0, 0.
  Byte(static_cast<uint8_t>(value.index()));
  switch (value.index()) {
    case Flag:
      return Byte(std::get<Flag>(value));
    case OneByte:
      return Byte(std::get<OneByte>(value));
    case Integer:
      return Number(std::get<Integer>(value));
    case Real:
      _bytes += BytesOf(std::get<Real>(value));
      return *this;
    case Characters:
      return Text(std::get<Characters>(value));
    case ManyBytes:
      return Text(std::get<ManyBytes>(value).data);
    default:
      return *this;
  }
}

Writer& Writer::Table(const Properties& properties) {
  Number(static_cast<int32_t>(properties.size()));
  for (const auto& [key, value] : properties) Text(key).Any(value);
  return *this;
}

std::string Writer::Framed() const {
  // Counts the kind and the fields but not itself: a Ping is 1, 0, 0, 0 and then its kind, 2.
  const auto length = static_cast<uint32_t>(_bytes.size());
  return std::string(BytesOf(length)) + _bytes;
}

std::string_view Reader::_Take(size_t count) {
  _failed |= count > _rest.size();
  if (_failed) return {};
  std::string_view taken = _rest.substr(0, count);
  _rest.remove_prefix(count);
  return taken;
}

template <class T>
T Reader::_Read() {
  T number{};
  if (std::string_view bytes = _Take(sizeof number); !bytes.empty())
    std::memcpy(&number, bytes.data(), sizeof number);
  return number;
}

uint8_t Reader::Byte() {
  return _Read<uint8_t>();
}

int32_t Reader::Number() {
  return _Read<int32_t>();
}

std::string Reader::Text() {
  // The length is read unsigned, so a negative one turns into a huge one and fails in `_Take`.
  return std::string(_Take(_Read<uint32_t>()));
}

int32_t Reader::Count() {
  const auto count = _Read<uint32_t>();
  // Keeps a false count from driving a long loop: 1000 entries with 10 bytes left fail and give 0.
  _failed |= count > _rest.size();  // each takes a byte at least
  return _failed ? 0 : static_cast<int32_t>(count);
}

Value Reader::Any() {
  switch (Byte()) {
    case Nothing:
      return {};
    case Flag:
      return Byte() != 0;
    case OneByte:
      return Byte();
    case Integer:
      return Number();
    case Real:
      // Infinities and NaN fail the message, as an unknown type does.
      if (const auto number = _Read<double>(); std::isfinite(number)) return number;
      break;
    case Characters:
      return Text();
    case ManyBytes:
      return Bytes{Text()};
  }
  _failed = true;
  return {};
}

Properties Reader::Table() {
  Properties properties;
  for (int32_t left = Count(); left > 0 && !_failed; --left) {
    std::string key = Text();
    // A key that comes twice keeps its later value.
    properties[key] = Any();
  }
  return properties;
}

Player Reader::Member() {
  // Braces evaluate from left to right, so the fields are read in the order in which they were
  // sent.
  Player player{.actor = Number(), .name = Text(), .properties = Table()};
  _failed |= player.actor < 1;
  return player;
}

}  // namespace engine::Relay
