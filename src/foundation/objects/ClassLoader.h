#pragma once

#include <memory>
#include <stdexcept>
#include <string>

#include "engine/objects/ClassInfo.h"

namespace Common {

struct ClassLoader {
  // A new object of the class with this name. Throws std::invalid_argument for a name that no class derived
  // from T has.
  template <class T>
  static std::shared_ptr<T> CreateInstanceFromString(const std::string& className) {
    const engine::ClassInfo* info = engine::ClassInfo::ByName(className);
    if (!info || !info->makeShared || !info->IsA(T::Class()))
      throw std::invalid_argument("Type " + className + " not found.");
    std::shared_ptr<T> object;
    engine::TypeOf<std::shared_ptr<T>>().share(&object, info->makeShared(), *info);
    return object;
  }
};

}  // namespace Common
