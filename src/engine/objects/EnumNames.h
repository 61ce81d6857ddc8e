#pragma once

#include <array>
#include <charconv>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

// The names of an enumeration's members, as the code spells them. Known are the members with values from 0 up
// to this limit; specialise it for an enumeration with higher ones.
template <class T>
constexpr int EnumNameLimit = 256;

namespace detail {

template <auto... Values>
constexpr std::string_view EnumValueList() {
  return __PRETTY_FUNCTION__;  // "… [Values = <Game::Rare::N, (Game::Rare)1, …>]"
}

template <class T>
const auto& EnumNames() {
  static const auto names = [] {
    constexpr int count = EnumNameLimit<T>;
    std::string_view list = []<int... I>(std::integer_sequence<int, I...>) {
      return EnumValueList<static_cast<T>(I)...>();
    }(std::make_integer_sequence<int, count>());
    list.remove_prefix(list.find("= <") + 3);
    std::array<std::string_view, count> found;
    for (std::string_view& name : found) {
      std::string_view item = list.substr(0, list.find_first_of(",>"));
      list.remove_prefix(std::min(item.size() + 2, list.size()));
      item = item.substr(item.rfind(':') + 1);
      if (item.find(')') == std::string_view::npos) name = item;
    }
    return found;
  }();
  return names;
}

}  // namespace detail

// The member's name; the number in decimal for a value without one.
template <class T>
std::string EnumName(T value) {
  auto number = static_cast<int64_t>(value);
  if (number >= 0 && number < EnumNameLimit<T> && !detail::EnumNames<T>()[number].empty())
    return std::string(detail::EnumNames<T>()[number]);
  return std::to_string(number);
}

template <class T>
std::optional<T> EnumFromName(std::string_view name) {
  const auto& names = detail::EnumNames<T>();
  if (!name.empty())
    for (size_t i = 0; i < names.size(); ++i)
      if (names[i] == name) return static_cast<T>(i);
  return std::nullopt;
}
