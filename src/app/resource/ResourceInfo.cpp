/*
 * Builds the descriptions of wanted resources and their cache keys, which include the type so that
 * one path can be kept as several types.
 */
#include "app/resource/ResourceInfo.h"

#include "engine/scene/SceneObject.h"

ResourceInfo ResourceInfo::Create(const std::string& fullPath, const ResourceType* type) {
  return {fullPath, type, false, GetKey(fullPath, type), {}};
}

ResourceInfo ResourceInfo::CreateClassResource(engine::Ref<engine::Component> component,
                                               const std::string& loadFuncName,
                                               const std::string& unloadFuncName) {
  std::string path = loadFuncName + "@" + unloadFuncName;
  // The object's name goes into the key only, keeping equal method names on differently named
  // objects apart.
  return {path, nullptr, true, GetKey(component->Object()->Name() + path, nullptr), component};
}

std::string ResourceInfo::GetKey(const std::string& fullPath, const ResourceType* type) {
  return fullPath + "|" + (type ? type->name : "");
}
