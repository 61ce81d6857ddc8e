#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/formats/ByteStream.h"

namespace MPGame {

// Carries the fields of a record into bytes or out of them. A record lists its fields once, in `Travel`, for
// both ways.
class Wire {
 public:
  explicit Wire(ByteWriter& writer) : _writer(&writer) {}
  explicit Wire(ByteReader& reader) : _reader(&reader) {}

  // A whole number, a flag or an enumeration, of which the low bits travel.
  template <class Width, class T>
  void As(T& value) {
    if (_writer)
      _writer->Write(static_cast<Width>(value));
    else
      value = static_cast<T>(_reader->Read<Width>());  // NOLINT(bugprone-signed-char-misuse): its sign counts
  }
  void Flag(bool& value) { As<uint8_t>(value); }
  void Real(float& value);  // finite
  // Times the factor, and cut toward zero.
  template <class Width>
  void Scaled(float& value, float factor) {
    int32_t whole = _Whole(value * factor);
    As<Width>(whole);
    value = static_cast<float>(whole) / factor;
  }
  // Moved, scaled and rounded into a byte.
  void Rounded(float& value, float offset, float factor);
  void Text(std::string& text);
  void Block(std::string& bytes);  // behind its length in four bytes

  // At most 255 entries, behind their count.
  template <class T, class Each>
  void List(std::vector<T>& list, Each each) {
    size_t count = std::min<size_t>(list.size(), UINT8_MAX);
    As<uint8_t>(count);
    list.resize(count);
    for (T& entry : list) each(entry);
  }
  template <class Width, class T>
  void Numbers(std::vector<T>& list) {
    List(list, [this](T& number) { As<Width>(number); });
  }

  // Without it, what was read is no record.
  void Require(bool holds) {
    if (_reader && !holds) _reader->Fail();
  }
  bool IsReading() const { return _reader; }

 private:
  static int32_t _Whole(float value);

  ByteWriter* _writer = nullptr;
  ByteReader* _reader = nullptr;
};

// The base of the records that devices send each other. Bytes that are cut short or make no sense give no
// record; what follows a record is ignored.
template <class Message>
struct ByteRecord {
  static std::string ToArray(Message message) {
    ByteWriter writer;
    ToArray(std::move(message), writer);
    return Message::Pack(std::move(writer.bytes));
  }
  static std::optional<Message> FromArray(std::string_view bytes) {
    std::optional<std::string> plain = Message::Unpack(bytes);
    if (!plain) return std::nullopt;
    ByteReader reader(*plain);
    return FromArray(reader);
  }

  // As a part of another record.
  static void ToArray(Message message, ByteWriter& writer) {
    Wire wire(writer);
    message.Travel(wire);
  }
  static std::optional<Message> FromArray(ByteReader& reader) {
    Message message{};
    Wire wire(reader);
    message.Travel(wire);
    if (reader.Failed()) return std::nullopt;
    return message;
  }

  // A record that travels compressed has its own.
  static std::string Pack(std::string bytes) { return bytes; }
  static std::optional<std::string> Unpack(std::string_view bytes) { return std::string(bytes); }
};

}  // namespace MPGame
