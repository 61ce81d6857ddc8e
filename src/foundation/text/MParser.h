#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/EnumNames.h"
#include "foundation/containers/MHashtable.h"
#include "foundation/numbers/Long.h"
#include "foundation/numbers/NumberText.h"

// Turns text into values, by the rules of every record and table: an empty text gives the caller's default,
// one that can't be read throws std::invalid_argument. The forms with an index read a field of a split
// record; a missing field gives the default. Fields of lists are split at one separator, and their empty
// pieces read as zero.
class MParser {
 public:
  using Record = std::span<const std::string>;

  static std::string ToString(std::string_view str, std::string_view defaultValue = {}) {
    return std::string(str.empty() ? defaultValue : str);
  }
  static uint32_t ToUInt(std::string_view str, uint32_t defaultValue = 0);
  static int32_t ToInt(std::string_view str, int32_t defaultValue = 0);
  static Long ToLong(std::string_view str, Long defaultValue = {});
  static float ToFloat(std::string_view str, float defaultValue = 0);
  static bool ToBool(std::string_view str, bool defaultValue = false);
  // By name or number; an empty text can't be read.
  template <class T>
  static T ToEnum(std::string_view str) {
    static_assert(NamedEnum<T>, "declare it with NAMED_ENUM, so that all its members are known");
    std::string_view name = TrimSpace(str);
    if (std::optional<T> value = EnumFromName<T>(name)) return *value;
    if (std::optional<int32_t> number = ReadNumber<int32_t>(name)) return static_cast<T>(*number);
    _Fail(str, "toEnum");
  }

  static std::vector<std::string> ToStringArray(std::string_view str, char separator,
                                                std::vector<std::string> defaultValue = {});
  static std::vector<uint32_t> ToUIntArray(std::string_view str, char separator,
                                           std::vector<uint32_t> defaultValue = {});
  static std::vector<int32_t> ToIntArray(std::string_view str, char separator);
  static std::vector<Long> ToLongArray(std::string_view str, char separator);
  static std::vector<float> ToFloatArray(std::string_view str, char separator,
                                         std::vector<float> defaultValue = {});
  static std::vector<bool> ToBoolArray(std::string_view str, char separator,
                                       std::vector<bool> defaultValue = {});

  static std::string ToString(Record fields, size_t index, std::string_view defaultValue = {}) {
    return ToString(_Field(fields, index), defaultValue);
  }
  static uint32_t ToUInt(Record fields, size_t index, uint32_t defaultValue = 0) {
    return ToUInt(_Field(fields, index), defaultValue);
  }
  static int32_t ToInt(Record fields, size_t index, int32_t defaultValue = 0) {
    return ToInt(_Field(fields, index), defaultValue);
  }
  static float ToFloat(Record fields, size_t index, float defaultValue = 0) {
    return ToFloat(_Field(fields, index), defaultValue);
  }
  static bool ToBool(Record fields, size_t index, bool defaultValue = false) {
    return ToBool(_Field(fields, index), defaultValue);
  }
  template <class T>
  static T ToEnum(Record fields, size_t index, T defaultValue) {
    std::string_view field = _Field(fields, index);
    return field.empty() ? defaultValue : ToEnum<T>(field);
  }
  static std::vector<std::string> ToStringArray(Record fields, size_t index, char separator,
                                                std::vector<std::string> defaultValue = {}) {
    return ToStringArray(_Field(fields, index), separator, std::move(defaultValue));
  }
  static std::vector<float> ToFloatArray(Record fields, size_t index, char separator,
                                         std::vector<float> defaultValue = {}) {
    return ToFloatArray(_Field(fields, index), separator, std::move(defaultValue));
  }
  static std::vector<bool> ToBoolArray(Record fields, size_t index, char separator,
                                       std::vector<bool> defaultValue = {}) {
    return ToBoolArray(_Field(fields, index), separator, std::move(defaultValue));
  }
  // The default stands for a missing field only; an empty one gives no numbers.
  static std::vector<int32_t> ToIntArray(Record fields, size_t index, char separator,
                                         std::vector<int32_t> defaultValue = {}) {
    return index < fields.size() ? ToIntArray(fields[index], separator) : std::move(defaultValue);
  }

  // Lines of "key: value".
  static CV::MHashtable<std::string> ToHashtable(std::string_view str);

 private:
  [[noreturn]] static void _Fail(std::string_view str, std::string_view reader);
  static std::string_view _Field(Record fields, size_t index) {
    return index < fields.size() ? std::string_view(fields[index]) : std::string_view();
  }
};
