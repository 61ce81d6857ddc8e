#pragma once

#include <initializer_list>
#include <optional>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/objects/ClassInfo.h"

namespace engine {

struct NumberRange {
  double Min, Max;
};

// A member of a field table, as the debug console shows it. Its control follows from its type: a button for a
// method, a switch, a number field, a choice among an enumeration's names, or a text field.
struct ConsoleEntry {
  struct About {
    std::string_view label, category;
    int sort = 0;  // within its category
    std::optional<NumberRange> range = {};
    std::string_view colorGroup = {};  // buttons that have one stand out
  };

  Member member;
  About about;
  bool isReadOnly = false;
  std::vector<::detail::EnumMember> choices = {};
};

// An entry of class C, as its table lists it: a field or a method, a getter with its setter, or a getter
// alone.
template <class C>
struct EntryOf : ConsoleEntry {
  template <class F>
  EntryOf(std::string_view name, F C::*field, About about_) : ConsoleEntry{MemberOf<C>(name, field), about_} {
    _FindChoices<F>();
  }
  template <class T, class Argument>
  EntryOf(std::string_view name, T (C::*get)() const, void (C::*set)(Argument), About about_)
      : ConsoleEntry{MemberOf<C>(name, get, set), about_} {
    _FindChoices<T>();
  }
  template <class T>
  EntryOf(std::string_view name, T (C::*get)() const, About about_)
      : EntryOf(name, get, static_cast<void (C::*)(T)>(nullptr), about_) {
    isReadOnly = true;
  }

 private:
  template <class T>
  void _FindChoices() {
    if constexpr (std::is_enum_v<T>) choices = ::detail::EnumMembers<T>();
  }
};

// One tab of the console: an object, which outlives the console, and its table.
struct ConsolePage {
  template <class C>
  ConsolePage(std::string_view tab_, C* object_,
              std::initializer_list<EntryOf<std::type_identity_t<C>>> table)
      : tab(tab_), object(object_), entries(table.begin(), table.end()) {}

  std::string_view tab;
  void* object;
  std::vector<ConsoleEntry> entries;  // categories are shown in the order in which they first come
};

}  // namespace engine
