#pragma once

#include "engine/formats/Serializer.h"
#include "engine/resources/Resources.h"
#include "foundation/system/Debug.h"

struct DeserializeFromPath {
  // The record that a built-in resource holds. Null, and a report, without one.
  template <class T>
  static std::shared_ptr<T> DeSerialize(const std::string& path) {
    std::optional<std::string> bytes = engine::Resources::ReadFile(path + ".bytes");
    if (!bytes) {
      GPErrorHandle::Log(GPErrorHandle::FailedToLoadResources, "at path: " + path);
      return nullptr;
    }
    std::shared_ptr<T> record;
    if (!engine::Deserialize(*bytes, &record) || !record)
      GPErrorHandle::Log(GPErrorHandle::Misc, "failed to deserialse asset at path: " + path);
    return record;
  }
};
