/*
 * Answers questions about the device with text; the external and the internal path are the same
 * data folder.
 */
#include "foundation/NativeBridge.h"

#include "engine/Device.h"
#include "engine/Storage.h"

std::string NativeBridge::GetExternalPersistantDataPath() {
  return engine::Storage::DataFolder();
}
std::string NativeBridge::GetInternalPersistantDataPath() {
  return engine::Storage::DataFolder();
}
std::string NativeBridge::GetRevision() {
  return std::to_string(engine::Device::BuildNumber());
}
