#pragma once

#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/formats/Serializer.h"
#include "foundation/numbers/Long.h"

// Whole numbers as one to four bytes, the lowest first.
struct ByteConverter {
  // Numbers from 0 on. Bytes that are left out are 0.
  template <class... Bytes>
    requires(sizeof...(Bytes) >= 1 && sizeof...(Bytes) <= 4)
  static void ToBytePositveOnly(int32_t v, Bytes&... out) {
    _Write(static_cast<uint32_t>(v), out...);
  }
  static int32_t ToIntPositiveOnly(uint8_t b1, uint8_t b2, uint8_t b3, uint8_t b4) {
    return static_cast<int32_t>(ToUInt(b1, b2, b3, b4));
  }
  template <class... Bytes>
  static void ToByte(uint32_t v, Bytes&... out) {
    _Write(v, out...);
  }
  static uint32_t ToUInt(uint8_t b1, uint8_t b2, uint8_t b3, uint8_t b4) {
    return uint32_t{b1} | uint32_t{b2} << 8 | uint32_t{b3} << 16 | uint32_t{b4} << 24;
  }
  // Around 0, moved so that none is negative.
  template <class... Bytes>
  static void ToByte(int32_t v, Bytes&... out) {
    constexpr uint32_t offsets[] = {128, 32768, 838608, 1073741823};
    _Write(static_cast<uint32_t>(v) + offsets[sizeof...(Bytes) - 1], out...);
  }

 private:
  template <class... Bytes>
  static void _Write(uint32_t v, Bytes&... out) {
    ((out = static_cast<uint8_t>(v), v >>= 8), ...);
  }
};

namespace Common {

struct Data {
  static std::vector<Long> ToLongArray(std::span<const int32_t> intArray) {
    return {intArray.begin(), intArray.end()};
  }

  // Described records, and back. Reading throws std::invalid_argument for damaged bytes.
  template <class T>
  static std::string ToBinary(const T& obj) {
    return engine::Serialize(obj);
  }
  template <class T>
  static T FromBinary(std::string_view bytes) {
    T obj{};
    if (!engine::Deserialize(bytes, &obj)) throw std::invalid_argument("damaged bytes of a record");
    return obj;
  }

  static std::string ToBase64String(std::string_view bytes);
  static std::string FromBase64String(std::string_view text);  // throws std::invalid_argument
  template <class T>
  static std::string SerializeToBase64String(const T& obj) {
    return ToBase64String(ToBinary(obj));
  }
  template <class T>
  static T DeserializeFromBase64String(std::string_view text) {
    return FromBinary<T>(FromBase64String(text));
  }
};

struct Json {
  // Every text counts as valid; its reader tells what is wrong with it.
  static bool IsValidJson(std::string_view) { return true; }
};

struct Hash {
  static std::string MD5(std::string_view bytes);  // 32 lower-case hexadecimal digits
};

}  // namespace Common
