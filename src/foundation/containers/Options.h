#pragma once

#include "foundation/containers/MHashtable.h"

// Named values that a game state or a screen is opened with. Each reads the ones it knows.
class Options {
 public:
  Options() = default;
  Options(std::initializer_list<CV::MHashtable<>::Entry> entries) : customProperties(entries) {}

  // The empty value where there is none.
  const engine::Value& operator[](const engine::Value& key) const { return customProperties.Item(key); }
  // A value of another type is an error, and counts as none. Who takes several types asks the value itself.
  template <class T>
  T Get(const engine::Value& key, T otherwise = {}) const {
    const engine::Value& value = (*this)[key];
    if (const T* given = value.Get<T>()) return *given;
    if (value) _LogWrongType(key);
    return otherwise;
  }
  void Set(const engine::Value& key, engine::Value value) { customProperties.Item(key, std::move(value)); }
  bool IsKeyExist(const engine::Value& key) const { return customProperties.ContainsKey(key); }

  CV::MHashtable<> customProperties;

 private:
  static void _LogWrongType(const engine::Value& key);
};
