#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/platform/Log.h"
#include "foundation/text/MParser.h"
#include "foundation/text/Separator.h"
#include "foundation/time/ServerTime.h"

// Reads a server record, whose fields are joined by '|' or another separator, into variables in their order:
//
//   Record(text, 3)(id, level, name);
//
// An empty or missing field leaves its variable as it is, so that variables carry their defaults. Lists
// inside a field are split with the next separator of the chain. Text that doesn't parse throws
// std::invalid_argument, and so does a record with fewer fields than it must have.
class Record {
 public:
  explicit Record(std::string_view text, int required = 0)
      : Record(text, Common::Separator::First, required) {}
  Record(std::string_view text, char separator, int required = 0);

  template <class... Fields>
  Record& operator()(Fields&... fields) {
    (_Take(fields), ...);
    return *this;
  }
  // The next field as it is; empty past the end.
  std::string_view Next();
  Record& Skip(int count);
  bool HasMore() const { return _more; }

  // One value of any kind that a field can have. A class with records of its own reads them with its static
  // `FromJson(text, separator)`, which gives a shared pointer.
  template <class T>
  static void Read(std::string_view text, char listSeparator, T& value);

 private:
  template <class T>
  void _Take(T& field) {
    std::string_view text = Next();
    if (!text.empty()) Read(text, Common::Separator::Next(_separator), field);
  }

  std::string_view _rest;
  char _separator;
  bool _more;
};

namespace detail {
template <class T>
constexpr bool IsVector = false;
template <class T>
constexpr bool IsVector<std::vector<T>> = true;
}  // namespace detail

template <class T>
void Record::Read(std::string_view text, char listSeparator, T& value) {
  if constexpr (std::is_same_v<T, bool>) {
    value = MParser::ToBool(text);
  } else if constexpr (std::is_same_v<T, uint32_t>) {
    value = MParser::ToUInt(text);
  } else if constexpr (std::is_same_v<T, int32_t> || std::is_enum_v<T>) {
    value = T(MParser::ToInt(text));
  } else if constexpr (std::is_same_v<T, float>) {
    value = MParser::ToFloat(text);
  } else if constexpr (std::is_same_v<T, Long>) {
    value = MParser::ToLong(text);
  } else if constexpr (std::is_same_v<T, std::string>) {
    value = text;
  } else if constexpr (std::is_same_v<T, CV::Timestamp>) {
    value = Common::ServerTime::UnixTimestamp(MParser::ToInt(text));
  } else if constexpr (detail::IsVector<T>) {
    value.clear();
    Record list(text, listSeparator);
    while (list.HasMore()) list(value.emplace_back());
  } else {
    value = T::element_type::FromJson(text, listSeparator);
  }
}
