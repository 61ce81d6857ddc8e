#pragma once

#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>

// Little-endian values one after the other. A text has its length in front, in groups of seven bits.
class ByteWriter {
 public:
  std::string bytes;

  template <class T>
    requires std::is_arithmetic_v<T>
  void Write(T value) {
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
  }
  void WriteText(std::string_view text) {
    uint32_t length = static_cast<uint32_t>(text.size());
    for (; length >= 128; length >>= 7) bytes += static_cast<char>(length | 128);
    bytes += static_cast<char>(length);
    bytes += text;
  }
};

// Reading behind the end, or a broken length, fails for good and gives zeros and empty texts.
class ByteReader {
 public:
  explicit ByteReader(std::string_view bytes) : _rest(bytes) {}

  bool Failed() const { return _failed; }
  void Fail() { _failed = true; }  // for what was read but makes no sense
  size_t Left() const { return _rest.size(); }

  template <class T>
    requires std::is_arithmetic_v<T>
  T Read() {
    T value{};
    std::string_view bytes = ReadBytes(sizeof value);
    if (!bytes.empty()) std::memcpy(&value, bytes.data(), sizeof value);
    return value;
  }
  std::string_view ReadText() {
    uint64_t length = 0;
    for (int shift = 0;; shift += 7) {
      uint8_t byte = Read<uint8_t>();
      length |= uint64_t{byte & 127u} << shift;
      if (byte < 128) break;
      if (shift == 28) {
        _failed = true;
        return {};
      }
    }
    return ReadBytes(length);
  }
  std::string_view ReadBytes(size_t count) {
    if (_failed || count > _rest.size()) {
      _failed = true;
      return {};
    }
    std::string_view bytes = _rest.substr(0, count);
    _rest.remove_prefix(count);
    return bytes;
  }

 private:
  std::string_view _rest;
  bool _failed = false;
};
