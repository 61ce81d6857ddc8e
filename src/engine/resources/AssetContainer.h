#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/resources/Resources.h"

namespace engine {

// Resources in one file, such as a bundle that was downloaded. What was loaded from it lives on without it.
class AssetContainer {
 public:
  // Null, and a line in the log, for a file that is missing, damaged or no container.
  static std::shared_ptr<AssetContainer> Open(const std::string& file);
  static std::shared_ptr<AssetContainer> Read(std::string bytes);

  // By its path or by the last parts of it: "Monsters/5001" is found as "5001" too. What a resource refers to
  // by path comes from the container as well where it is there, else from the built content. Null without
  // one.
  template <class T>
  std::shared_ptr<T> Load(const std::string& name) {
    return std::static_pointer_cast<T>(_Load(_Find(name, T::Extension), typeid(T), &Resources::_Read<T>));
  }
  template <class T>
  bool Has(const std::string& name) const {
    return _Find(name, T::Extension) != nullptr;
  }

  // The paths of its files, each with its extension.
  std::vector<std::string> Files() const;
  // None where it lacks the file or holds it damaged.
  std::optional<std::string> ReadFile(const std::string& path) const;

 private:
  friend class Resources;

  struct File {
    std::string path;
    uint32_t offset = 0, size = 0, checksum = 0;
  };

  bool _ReadIndex();
  const File* _FindFile(std::string_view path) const;
  const File* _Find(const std::string& name, std::string_view extension) const;
  std::shared_ptr<void> _Load(const File* file, const std::type_info& type, Resources::Reader read);

  std::string _bytes;
  std::vector<File> _files;  // by path
  std::map<std::pair<std::string, std::type_index>, std::weak_ptr<void>> _loaded;
};

}  // namespace engine
