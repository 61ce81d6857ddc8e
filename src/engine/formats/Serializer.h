#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/objects/ClassInfo.h"

namespace engine {

// Records with everything they hold as bytes: shared and back references, derived classes, mixed values.
// Fields travel by name, so that a class may gain and lose some; a class with `static constexpr int Version`
// refuses bytes of another version. After reading, the described method "AfterReading" of each record is
// called, the inner records first. References to scene objects and actions are left out.
std::string Serialize(const Type& type, const void* value);
// False for damaged, foreign or cut bytes. The value may then be half filled: use the templates below.
bool Deserialize(std::string_view bytes, const Type& type, void* value);

template <class T>
std::string Serialize(const T& record) {
  return Serialize(TypeOf<T>(), &record);
}
// The record stays unchanged where it fails.
template <class T>
bool Deserialize(std::string_view bytes, T* record) {
  T fresh{};
  if (!Deserialize(bytes, TypeOf<T>(), &fresh)) return false;
  *record = std::move(fresh);
  return true;
}

}  // namespace engine
