/*
 * Turns a path and a type into a shared object: bytes come from the container that is set, or else
 * from the folder, and the type's reader makes the object. One global state holds the folder, a
 * cache, the queue and the limits for partial reads. The cache has only weak references, so a load
 * gives the object that someone still holds or reads it anew. Work put off with `Later` waits
 * until `LoadQueued` takes it up.
 */
#include "engine/resources/Resources.h"

#include <deque>
#include <filesystem>
#include <fstream>
#include <map>
#include <typeindex>

#include "engine/objects/Global.h"
#include "engine/platform/Faults.h"
#include "engine/platform/Storage.h"
#include "engine/resources/AssetContainer.h"
#include "engine/resources/Heads.h"
#include "engine/scene/Time.h"

namespace engine {

namespace {

// The built content lies beside the program.
std::string DefaultFolder() {
  std::error_code error;
  std::filesystem::path program = std::filesystem::canonical("/proc/self/exe", error);
  return (program.parent_path() / "content").string();
}

struct ResourceState {
  std::string folder = DefaultFolder();
  // The type is part of the key, so one path can be live as two types at once.
  std::map<std::pair<std::string, std::type_index>, std::weak_ptr<void>> loaded;
  std::deque<std::function<void()>> queue;
  AssetContainer* container = nullptr;
  std::map<std::string, size_t> heads;  // by extension
};
Global<ResourceState> resourceState;

constexpr int64_t LoadingMillisecondsPerFrame = 4;

// Paths name resources below the folder, never anything outside it.
bool IsInside(const std::string& path) {
  if (path.empty() || path[0] == '/') return false;
  // Whole parts are compared: "a/../b" is refused, "a..b/c" is not.
  for (const auto& part : std::filesystem::path(path))
    if (part == "..") return false;
  return true;
}

std::optional<std::string> ReadHead(const std::string& path, size_t size) {
  if (!Resources::HasFile(path)) return {};
  std::string bytes(size, '\0');
  std::ifstream file(Resources::Folder() + "/" + path, std::ios::binary);
  file.read(bytes.data(), static_cast<std::streamsize>(size));
  // A file shorter than `size` gives just the bytes it has.
  bytes.resize(static_cast<size_t>(file.gcount()));
  return bytes;
}

}  // namespace

// The extension must be written as in `T::Extension`, with its dot, for `_Load` to find it.
// `ReadFile` still gives whole files.
void ReadOnlyHeads(std::string extension, size_t size) {
  resourceState->heads[std::move(extension)] = size;
}

void Resources::SetFolder(std::string folder) {
  resourceState->folder = std::move(folder);
}
const std::string& Resources::Folder() {
  return resourceState->folder;
}

// The caller gets the former container back so that it can restore it; loads may be nested.
AssetContainer* Resources::_SetContainer(AssetContainer* container) {
  return std::exchange(resourceState->container, container);
}

bool Resources::HasFile(const std::string& path) {
  if (resourceState->container && resourceState->container->_FindFile(path)) return true;
  std::error_code error;
  return IsInside(path) && std::filesystem::is_regular_file(resourceState->folder + "/" + path, error);
}

std::optional<std::string> Resources::ReadFile(const std::string& path) {
  if (resourceState->container && resourceState->container->_FindFile(path))
    return resourceState->container->ReadFile(path);
  if (!HasFile(path)) return {};
  return Storage::Read(resourceState->folder + "/" + path);
}

std::shared_ptr<void> Resources::_Load(const std::string& path, const char* extension,
                                       const std::type_info& type, Reader read) {
  // What the container holds goes past the cache below, and hides a file of the same name in the
  // folder.
  if (AssetContainer* container = resourceState->container)
    if (const auto* file = container->_FindFile(path + extension)) return container->_Load(file, type, read);
  std::weak_ptr<void>& known = resourceState->loaded[{path, type}];
  if (auto present = known.lock()) return present;
  const auto head = resourceState->heads.find(extension);
  auto bytes = head == resourceState->heads.end() ? ReadFile(path + extension)
                                                  : ReadHead(path + extension, head->second);
  std::shared_ptr<void> loaded = bytes ? read(std::move(*bytes), path) : nullptr;
  // Moving the bytes out leaves the optional engaged, so it still tells bad bytes from a missing
  // file. A failure is stored as an expired reference: the next load tries again.
  if (!loaded) Faults::Missing(bytes ? "readable resource" : "resource", path + extension);
  resourceState->loaded[{path, type}] = loaded;  // reading it may have loaded others
  return loaded;
}

void Resources::Later(std::function<void()> load) {
  resourceState->queue.push_back(std::move(load));
}

void Resources::LoadQueued() {
  if (!resourceState.Exists()) return;
  // By the replaceable clock: a test's stands during a frame, so the same is loaded on every machine.
  const int64_t end = Time::UnixMilliseconds() + LoadingMillisecondsPerFrame;
  // The clock is asked only between loads, so one long load can exceed the limit.
  while (!resourceState->queue.empty() && Time::UnixMilliseconds() < end) {
    // Taken out before it runs: a load that throws is not repeated in the next frame.
    auto load = std::move(resourceState->queue.front());
    resourceState->queue.pop_front();
    load();
  }
}

void Resources::UnloadUnused() {
  std::erase_if(resourceState->loaded, [](const auto& entry) { return entry.second.expired(); });
}

}  // namespace engine
