#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/objects/Action.h"

namespace engine {

class AssetContainer;

// What the game loads by path and type, such as "UI/BackGround01" as a texture. The same path gives the same
// live object; it is freed when nothing refers to it any more.
//
// A resource class T has `static constexpr const char* Extension` (".picture") and
// `static std::shared_ptr<T> ReadResource(std::string bytes, const std::string& path)`, which gives null for
// bad bytes.
class Resources {
 public:
  // Null, and a line in the log, without one or with bad bytes.
  template <class T>
  static std::shared_ptr<T> Load(const std::string& path) {
    return std::static_pointer_cast<T>(_Load(path, T::Extension, typeid(T), &_Read<T>));
  }
  // The same, spread over the coming frames. The answer always comes, with null where `Load` gives null.
  template <class T>
  static void LoadLater(const std::string& path, Action<std::shared_ptr<T>> done) {
    Later([path, done] { done(Load<T>(path)); });
  }
  // Other work in the same queue.
  static void Later(std::function<void()> load);
  template <class T>
  static bool Has(const std::string& path) {
    return HasFile(path + T::Extension);
  }

  // The raw bytes of a resource file, such as "Localization.txt".
  static std::optional<std::string> ReadFile(const std::string& path);
  static bool HasFile(const std::string& path);

  // Where the built content lies: beside the program, unless told otherwise.
  static void SetFolder(std::string folder);
  static const std::string& Folder();

  // Forgets what nothing refers to any more.
  static void UnloadUnused();
  // Loads what is queued, for a few milliseconds a frame.
  static void LoadQueued();

 private:
  friend class AssetContainer;

  using Reader = std::shared_ptr<void> (*)(std::string bytes, const std::string& path);
  template <class T>
  static std::shared_ptr<void> _Read(std::string bytes, const std::string& path) {
    return T::ReadResource(std::move(bytes), path);
  }
  static std::shared_ptr<void> _Load(const std::string& path, const char* extension,
                                     const std::type_info& type, Reader read);
  // Where paths are looked for first while something is loaded from a container. Gives the one before.
  static AssetContainer* _SetContainer(AssetContainer* container);
};

}  // namespace engine
