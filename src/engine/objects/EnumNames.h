#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The names of an enumeration's members, as the code spells them. Of a plain enumeration the members from 0
// to 255 are known, each by its first name. One that texts from outside name is declared, in a namespace, as
//
//   NAMED_ENUM(Side, None = -1, Left, Right = 1000, Default = Left);
//
// and all its members are known. Their values are decimal numbers or earlier members.
#define NAMED_ENUM(Name, ...)                                         \
  enum class Name : int32_t { __VA_ARGS__ };                          \
  [[maybe_unused]] constexpr std::string_view DeclaredMembers(Name) { \
    return #__VA_ARGS__;                                              \
  }                                                                   \
  static_assert(true)

template <class T>
concept NamedEnum = requires(T value) { DeclaredMembers(value); };

namespace detail {

struct EnumMember {
  std::string_view name;
  int64_t value;
};

// Of "A = -1, B, C = A". None when a value is written in another way.
constexpr std::vector<EnumMember> ReadDeclaredMembers(std::string_view text) {
  auto take = [](std::string_view& rest, char until) {
    std::string_view taken = rest.substr(0, rest.find(until));
    rest.remove_prefix(taken.size() < rest.size() ? taken.size() + 1 : rest.size());
    while (taken.starts_with(' ')) taken.remove_prefix(1);
    while (taken.ends_with(' ')) taken.remove_suffix(1);
    return taken;
  };
  std::vector<EnumMember> members;
  for (int64_t next = 0; !text.empty(); ++next) {
    std::string_view member = take(text, ','), name = take(member, '='), value = take(member, '=');
    std::string_view digits = value.substr(value.starts_with('-') ? 1 : 0);
    if (!value.empty() && digits.find_first_not_of("0123456789") == std::string_view::npos) {
      next = 0;
      for (char digit : digits) next = next * 10 + (digit - '0');
      if (digits != value) next = -next;
    } else if (!value.empty()) {
      auto earlier = members.begin();
      while (earlier != members.end() && earlier->name != value) ++earlier;
      if (earlier == members.end()) return {};
      next = earlier->value;
    }
    members.push_back({name, next});
  }
  return members;
}

template <auto... Values>
const char* PrintedValues() {
  return __PRETTY_FUNCTION__;  // "… [Values = <Game::Rare::N, (Game::Rare)1, …>]"
}
template <class T, int... Numbers>
const char* PrintedValuesOf(std::integer_sequence<int, Numbers...>) {
  return PrintedValues<static_cast<T>(Numbers)...>();
}
std::vector<EnumMember> ReadPrintedMembers(std::string_view printed);

template <class T>
const std::vector<EnumMember>& EnumMembers() {
  if constexpr (NamedEnum<T>) {
    static_assert(!ReadDeclaredMembers(DeclaredMembers(T())).empty(),
                  "values are numbers or earlier members");
    static const auto members = ReadDeclaredMembers(DeclaredMembers(T()));
    return members;
  } else {
    static const auto members =
        ReadPrintedMembers(PrintedValuesOf<T>(std::make_integer_sequence<int, 256>()));
    return members;
  }
}
std::string NameAmong(const std::vector<EnumMember>& members, int64_t value);
std::optional<int64_t> ValueAmong(const std::vector<EnumMember>& members, std::string_view name);

}  // namespace detail

// The member's name; the number in decimal for a value without one.
template <class T>
std::string EnumName(T value) {
  return detail::NameAmong(detail::EnumMembers<T>(), static_cast<int64_t>(value));
}

template <class T>
std::optional<T> EnumFromName(std::string_view name) {
  std::optional<int64_t> value = detail::ValueAmong(detail::EnumMembers<T>(), name);
  return value ? std::optional(static_cast<T>(*value)) : std::nullopt;
}
