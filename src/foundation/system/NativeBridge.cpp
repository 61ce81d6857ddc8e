/*
 * Answers from the engine: both paths give the same data folder, and the revision is the build
 * number in decimal.
 */
#include "foundation/system/NativeBridge.h"

#include "engine/platform/Device.h"
#include "engine/platform/Storage.h"

std::string NativeBridge::GetExternalPersistantDataPath() {
  return engine::Storage::DataFolder();
}
std::string NativeBridge::GetInternalPersistantDataPath() {
  return engine::Storage::DataFolder();
}
std::string NativeBridge::GetRevision() {
  return std::to_string(engine::Device::BuildNumber());
}
