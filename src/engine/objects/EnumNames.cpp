/*
 * Reads enumerator names out of the compiler's printed text and looks them up in either direction.
 * NameAmong and ValueAmong scan the list from its start, so of several members with one value or
 * name the first is found.
 */
#include "engine/objects/EnumNames.h"

#include <algorithm>

namespace detail {

std::vector<EnumMember> ReadPrintedMembers(std::string_view printed) {
  std::vector<EnumMember> members;
  printed.remove_prefix(printed.find("= <") + 3);
  for (int64_t value = 0; !printed.empty(); ++value) {
    std::string_view item = printed.substr(0, printed.find_first_of(",>"));
    // Skips the item with its ", " or, at the end, ">]", which empties the text and ends the loop.
    printed.remove_prefix(std::min(item.size() + 2, printed.size()));
    item = item.substr(item.rfind(':') + 1);
    // A value without a name is printed as a cast, "(Game::Rare)1", and its bracket gives it away.
    if (item.find(')') == std::string_view::npos) members.push_back({item, value});
  }
  return members;
}

std::string NameAmong(const std::vector<EnumMember>& members, int64_t value) {
  auto found = std::ranges::find(members, value, &EnumMember::value);
  return found == members.end() ? std::to_string(value) : std::string(found->name);
}

std::optional<int64_t> ValueAmong(const std::vector<EnumMember>& members, std::string_view name) {
  auto found = std::ranges::find(members, name, &EnumMember::name);
  return found == members.end() ? std::nullopt : std::optional(found->value);
}

}  // namespace detail
