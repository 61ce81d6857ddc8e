#include "app/SystemInformation.h"

#include "engine/Pending.h"
#include "engine/Settings.h"
#include "foundation/NativeBridge.h"

namespace CV {

namespace {
const engine::Setting applicationVersion("app-version", "1.0", "the version that the game reports");
}

std::string SystemInformation::version() {
  return applicationVersion.Get();
}

std::string SystemInformation::buildVersion() {
  return NativeBridge::GetRevision();
}

std::string SystemInformation::GetMacAddress() {
  PENDING("the address of the network device");
  return "";
}

std::string SystemInformation::GetSystemInfoShort() {
  PENDING("the description of the device");
  return version();
}

std::string SystemInformation::GetUserSystemInfo() {
  PENDING("the description of the device");
  return "Version:          " + version() + "\r\nRevision:         " + buildVersion() + "\r\n";
}

}  // namespace CV
