#pragma once

#include <optional>
#include <tuple>

#include "core/Json.h"

// Names the members of a struct that are kept in the database:
//
//   struct Sale {
//     int64_t period = -1, count = 0;
//     STORED(period, count)
//   };
//
// They may be numbers, flags, enumerations, texts and such structs, and vectors, sets, maps and optionals of
// these. A member that was added after the struct had been stored keeps its default. One that isn't named
// here doesn't compile, as it would be lost with the request.
#define STORED(...)                                        \
  static constexpr const char* storedNames = #__VA_ARGS__; \
  auto StoredMembers() {                                   \
    return std::tie(__VA_ARGS__);                          \
  }                                                        \
  auto StoredMembers() const {                             \
    return std::tie(__VA_ARGS__);                          \
  }

namespace services {

template <class T>
concept IsStruct = requires { T::storedNames; };
template <class T>
concept IsMap = requires { typename T::mapped_type; };
template <class T>
concept IsOptional = std::is_same_v<T, std::optional<typename T::value_type>>;
template <class T>
concept IsNumber = std::is_integral_v<T> || std::is_enum_v<T>;

// Stands for any member of `T`. A base isn't one: its members count for themselves.
template <class T>
struct AnyMember {
  template <class Member>
    requires(!std::is_base_of_v<Member, T>)
  operator Member() const {
    throw;  // only asked whether it would fit
  }
};
template <class T, size_t... Index>
constexpr bool CanHold(std::index_sequence<Index...>) {
  return requires { T{((void)Index, AnyMember<T>())...}; };
}
// Whether `STORED` names all members: as many values fit in, and not one more.
template <class T>
constexpr bool StoresAll() {
  constexpr size_t count = std::tuple_size_v<decltype(std::declval<T&>().StoredMembers())>;
  return CanHold<T>(std::make_index_sequence<count>()) && !CanHold<T>(std::make_index_sequence<count + 1>());
}

// Calls `visit` with the name and the value of each stored member.
template <class T, class Visit>
void EachStored(T& object, Visit visit) {
  static_assert(StoresAll<std::remove_const_t<T>>(), "STORED has to name every member");
  static const std::vector<std::string> names = Split(Replace(T::storedNames, " ", ""), ',');
  auto name = names.begin();
  std::apply([&](auto&... members) { (visit(*name++, members), ...); }, object.StoredMembers());
}

template <class T>
Json Store(const T& value) {
  if constexpr (IsNumber<T>) {
    return static_cast<int64_t>(value);
  } else if constexpr (std::is_same_v<T, std::string>) {
    return value;
  } else if constexpr (IsOptional<T>) {
    return value ? Store(*value) : Json();
  } else if constexpr (IsStruct<T>) {
    Json stored = Json::object();
    EachStored(value, [&](const std::string& name, const auto& member) { stored[name] = Store(member); });
    return stored;
  } else if constexpr (IsMap<T>) {
    Json stored = Json::object();
    for (const auto& [key, entry] : value) stored[Field(key).text] = Store(entry);
    return stored;
  } else {
    Json stored = Json::array();
    for (const auto& entry : value) stored.push_back(Store(entry));
    return stored;
  }
}

template <class T>
T Restore(const Json& stored) {
  T value{};
  if constexpr (IsNumber<T>) {
    // The first players were stored with texts for numbers.
    value = static_cast<T>(stored.is_string() ? ToNumber(stored.get<std::string>()) : stored.get<int64_t>());
  } else if constexpr (std::is_same_v<T, std::string>) {
    value = stored.get<std::string>();
  } else if constexpr (IsOptional<T>) {
    if (!stored.is_null()) value = Restore<typename T::value_type>(stored);
  } else if constexpr (IsStruct<T>) {
    EachStored(value, [&]<class Member>(const std::string& name, Member& member) {
      const auto found = stored.find(name);
      if (found != stored.end() && !found->is_null()) member = Restore<Member>(*found);
    });
  } else if constexpr (IsMap<T>) {
    for (auto entry = stored.begin(); entry != stored.end(); ++entry) {
      value[Restore<typename T::key_type>(entry.key())] = Restore<typename T::mapped_type>(entry.value());
    }
  } else {
    for (const Json& entry : stored) value.insert(value.end(), Restore<typename T::value_type>(entry));
  }
  return value;
}

}  // namespace services
