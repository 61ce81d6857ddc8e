#pragma once

#include <memory>
#include <string>

#include "engine/resources/AssetContainer.h"
#include "engine/scene/Component.h"
#include "engine/scene/Template.h"

// A type of resource, such as sprite atlases: its full name, and how resources of it are loaded.
struct ResourceType {
  template <class T>
  static const ResourceType* Of() {
    static const ResourceType type{
        engine::FullName(typeid(T)),
        [](const std::string& path) -> std::shared_ptr<void> {
          return engine::Resources::Has<T>(path) ? engine::Resources::Load<T>(path) : nullptr;
        },
        [](const std::string& path, engine::Action<std::shared_ptr<void>> done) {
          if (!engine::Resources::Has<T>(path)) return engine::Resources::Later([done] { done(nullptr); });
          engine::Resources::LoadLater<T>(path, [done](std::shared_ptr<T> resource) { done(resource); });
        },
        [](engine::AssetContainer& bundle, const std::string& asset) -> std::shared_ptr<void> {
          return bundle.Load<T>(asset);
        }};
    return &type;
  }

  std::string name;
  std::shared_ptr<void> (*load)(const std::string& path);
  void (*loadLater)(const std::string& path, engine::Action<std::shared_ptr<void>> done);
  std::shared_ptr<void> (*loadFrom)(engine::AssetContainer& bundle, const std::string& asset);
};

// Describes one resource that is wanted: its path, its type, and the key under which it is cached.
struct ResourceInfo {
  template <class T = engine::Template>
  static ResourceInfo Create(const std::string& fullPath) {
    return Create(fullPath, ResourceType::Of<T>());
  }
  template <class T = engine::Template>
  static ResourceInfo CreateOptional(const std::string& fullPath) {
    ResourceInfo info = Create<T>(fullPath);
    info.mayBeMissing = true;
    return info;
  }
  static ResourceInfo Create(const std::string& fullPath, const ResourceType* type);
  // A resource that a component makes. Its class describes both methods; the first gets an `engine::Action<>`
  // that it calls once it is done.
  static ResourceInfo CreateClassResource(engine::Ref<engine::Component> component,
                                          const std::string& loadFuncName,
                                          const std::string& unloadFuncName = "");
  static std::string GetKey(const std::string& fullPath, const ResourceType* type);

  std::string ToString() const { return "[ResourceInfo] path: " + fullPath; }
  friend bool operator==(const ResourceInfo& a, const ResourceInfo& b) {
    return a.fullPath == b.fullPath && a.type == b.type && a.isFunction == b.isFunction;
  }

  std::string fullPath;
  const ResourceType* type = nullptr;  // null for a function resource only
  bool isFunction = false;
  std::string key;
  engine::Ref<engine::Component> component;
  bool mayBeMissing = false;  // its caller has a fallback; otherwise that is a fault
};
