#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

namespace CV {

struct ByteArray {
  std::string bytes;
};

// Named values of six types, as the preferences files keep them, with their two written forms.
struct PrefsTable : std::map<std::string, std::variant<std::string, int32_t, bool, float, int64_t, ByteArray>,
                             std::less<>> {
  using Value = mapped_type;

  template <class T>
  void Set(std::string_view key, T value) {
    insert_or_assign(std::string(key), Value(std::in_place_type<T>, std::move(value)));
  }
  const Value* Find(std::string_view key) const {
    auto found = find(key);
    return found == end() ? nullptr : &found->second;
  }
  void Remove(std::string_view key) {
    if (auto found = find(key); found != end()) erase(found);
  }

  static std::string TextOf(const Value& value);
  static std::string_view TypeNameOf(const Value& value);

  // Entries "key : value : type", joined by " ; ". Reading skips and reports damaged ones.
  std::string ToText() const;
  static PrefsTable FromText(std::string_view text);
  // Keys, type codes and values. Damaged bytes give none.
  std::string ToBytes() const;
  static std::optional<PrefsTable> FromBytes(std::string_view bytes);

  // DES under the key of this build. It hides nothing from anyone who wants to know.
  static std::string Encrypt(std::string_view plain);
  static std::optional<std::string> Decrypt(std::string_view encrypted);
};

}  // namespace CV
