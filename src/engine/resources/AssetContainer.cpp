/*
 * Opens a container that is held in memory as a whole and loads resources out of it. Read takes
 * over the bytes and builds an index sorted by path, on which the binary search depends. Opening
 * verifies the index alone; a file's own checksum is compared whenever its bytes are read, so one
 * damaged file does not spoil the others. Loading finds the entry, reuses a living resource if
 * there is one, and otherwise runs the type's reader with this container set as the first place to
 * look.
 */
#include "engine/resources/AssetContainer.h"

#include <zlib.h>

#include <algorithm>

#include "engine/platform/Log.h"
#include "engine/platform/Storage.h"

namespace engine {

// The file, little-endian: "orlasset", the version (32 bits), the number of files; for
// each file the length of its path (16 bits), the path, its place in the container, its size and its CRC-32;
// the CRC-32 of everything so far; then the files' bytes.

namespace {

constexpr std::string_view ContainerMagic = "orlasset";
constexpr uint32_t Version = 1;

class ByteReader {
 public:
  explicit ByteReader(std::string_view bytes) : _bytes(bytes) {}

  // Empty, and `Failed`, beyond the end.
  std::string_view Take(size_t size) {
    // Compared with what is left, since `_at + size` could overflow. A failure sticks and leaves
    // `_at` where it was.
    if (size > _bytes.size() - _at) _failed = true;
    if (_failed) return {};
    _at += size;
    return _bytes.substr(_at - size, size);
  }
  uint32_t Number(size_t size) {
    uint32_t value = 0, shift = 0;
    for (char byte : Take(size)) {
      // Puts the lowest byte first on any machine: 0x34, 0x12 gives 0x1234. The result holds no
      // more than 4 bytes, and it is 0 beyond the end.
      value |= static_cast<uint32_t>(static_cast<uint8_t>(byte)) << shift;
      shift += 8;
    }
    return value;
  }
  size_t At() const { return _at; }
  bool Failed() const { return _failed; }

 private:
  std::string_view _bytes;
  size_t _at = 0;
  bool _failed = false;
};

uint32_t Checksum(std::string_view bytes) {
  return static_cast<uint32_t>(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

}  // namespace

std::shared_ptr<AssetContainer> AssetContainer::Open(const std::string& file) {
  return Read(Storage::Read(file).value_or(""));
}

std::shared_ptr<AssetContainer> AssetContainer::Read(std::string bytes) {
  auto container = std::make_shared<AssetContainer>();
  container->_bytes = std::move(bytes);
  if (container->_ReadIndex()) return container;
  Log::Warning("a file is no asset container, or a damaged one");
  return nullptr;
}

bool AssetContainer::_ReadIndex() {
  ByteReader reader(_bytes);
  if (reader.Take(ContainerMagic.size()) != ContainerMagic || reader.Number(4) != Version) return false;
  uint32_t count = reader.Number(4);
  // The failure check stops a false count soon after the bytes run out.
  for (uint32_t i = 0; i < count && !reader.Failed(); ++i) {
    File file;
    file.path = reader.Take(reader.Number(2));
    file.offset = reader.Number(4);
    file.size = reader.Number(4);
    file.checksum = reader.Number(4);
    // The sum of the two would be computed in 32 bits and could wrap: 4294967295 + 2 is 1. The
    // first test keeps the subtraction from going below zero.
    if (file.offset > _bytes.size() || file.size > _bytes.size() - file.offset) return false;
    _files.push_back(std::move(file));
  }
  // Must be computed before the next Number, while At still marks the end of the index.
  uint32_t expected = Checksum(std::string_view(_bytes).substr(0, reader.At()));
  if (reader.Number(4) != expected || reader.Failed()) return false;
  std::sort(_files.begin(), _files.end(), [](const File& a, const File& b) { return a.path < b.path; });
  return true;
}

std::vector<std::string> AssetContainer::Files() const {
  std::vector<std::string> paths;
  for (const File& file : _files) paths.push_back(file.path);
  return paths;
}

std::optional<std::string> AssetContainer::ReadFile(const std::string& path) const {
  const File* file = _FindFile(path);
  if (!file) return {};
  std::string bytes = _bytes.substr(file->offset, file->size);
  if (Checksum(bytes) != file->checksum) return {};
  return bytes;
}

const AssetContainer::File* AssetContainer::_FindFile(std::string_view path) const {
  auto file = std::lower_bound(_files.begin(), _files.end(), path,
                               [](const File& a, std::string_view b) { return a.path < b; });
  return file != _files.end() && file->path == path ? &*file : nullptr;
}

const AssetContainer::File* AssetContainer::_Find(const std::string& name, std::string_view extension) const {
  std::string path = name + std::string(extension);
  if (const File* file = _FindFile(path)) return file;
  // The slash makes only whole parts of a path match, so "5001" does not find "15001". If several
  // files fit, the first in path order wins.
  auto file = std::find_if(_files.begin(), _files.end(),
                           [end = "/" + path](const File& each) { return each.path.ends_with(end); });
  return file != _files.end() ? &*file : nullptr;
}

std::shared_ptr<void> AssetContainer::_Load(const File* file, const std::type_info& type,
                                            Resources::Reader read) {
  if (!file) return nullptr;
  // The cache holds weak pointers: a resource is shared while somebody uses it and read again
  // afterwards. The type is part of the key, as one file may be loaded as different types.
  if (auto present = _loaded[{file->path, type}].lock()) return present;
  auto bytes = ReadFile(file->path);
  if (!bytes) {
    Log::Warning("damaged in its container: " + file->path);
    return nullptr;
  }
  // Its destructor puts the former container back however the function is left, which also keeps
  // loads nested in other loads right.
  struct Source {  // what it refers to is looked for here first
    AssetContainer* before;
    ~Source() { Resources::_SetContainer(before); }
  } source{Resources::_SetContainer(this)};
  std::shared_ptr<void> loaded = read(std::move(*bytes), file->path.substr(0, file->path.rfind('.')));
  // A null result leaves an expired entry, so the next call reads the file again.
  _loaded[{file->path, type}] = loaded;
  return loaded;
}

}  // namespace engine
