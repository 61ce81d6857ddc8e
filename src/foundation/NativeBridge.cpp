#include "foundation/NativeBridge.h"

#include "engine/Settings.h"
#include "engine/Storage.h"

namespace {
const engine::Setting revision("app-revision", "1", "the revision of the build that the game reports");
}

std::string NativeBridge::GetExternalPersistantDataPath() {
  return engine::Storage::DataFolder();
}
std::string NativeBridge::GetInternalPersistantDataPath() {
  return engine::Storage::DataFolder();
}
std::string NativeBridge::GetRevision() {
  return revision.Get();
}
