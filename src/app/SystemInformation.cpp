/*
 * Gathers what the engine's device layer and the native bridge report, and formats it in two ways:
 * as one line of bare values for requests, and as a labelled report for people. Nothing is kept
 * between calls, so each text shows the state at the time of its call. The list of privileged
 * devices comes from a setting instead of the device.
 */
#include "app/SystemInformation.h"

#include "data/player/UserProfileController.h"
#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "foundation/system/NativeBridge.h"
#include "foundation/text/MParser.h"

namespace CV {

namespace {
const engine::Setting privilegedDevices("privileged-devices", "",
                                        "the ids of the devices that may open the debug console: a,b");
}

std::string SystemInformation::version() {
  return engine::Device::Version();
}
std::string SystemInformation::buildVersion() {
  return NativeBridge::GetRevision();
}
std::string SystemInformation::platform() {
  return engine::Device::PlatformName();
}
std::string SystemInformation::GetMacAddress() {
  return engine::Device::HardwareAddress();
}

// The values carry no names, so a reader can tell them apart by their position alone. Adding,
// removing or moving one shifts the meaning of all that follow. Several are fixed texts that
// aren't asked of the device, such as the graphics interface and the list of supported features.
std::string SystemInformation::GetSystemInfoShort() {
  const engine::Device::Description device = engine::Device::Describe();
  // Flags travel as these words, and a number that isn't determined as "0".
  const std::string no = "False", yes = "True", unknown = "0";
  const std::string fields[] = {
      version(), device.model, device.type, engine::Device::UniqueId(), device.operatingSystem,
      device.processor, std::to_string(device.processorCount), std::to_string(device.memoryMegabytes),
      // The graphics device: its number, name, interface, maker with number, version, memory, threads, shader
      // level, largest texture, textures of any size, render targets.
      unknown, device.graphicsName, "OpenGLES3", device.graphicsVendor, unknown, device.graphicsVersion,
      unknown, no, "30", std::to_string(device.maxTextureSize), "Full", "1",
      // What it supports: textures in space, accelerometer, compute shaders, gyroscope, image effects,
      // instancing, location, render textures, render to cube map, shadows, sparse textures, stencil,
      // vibration.
      no, no, no, no, yes, no, no, yes, no, no, no, unknown, no};
  std::string line;
  // The comparison of addresses finds the first field, which gets no separator before it: "1.0",
  // "X" and "Y" become "1.0|X|Y". An empty value still keeps its place between two separators.
  for (const std::string& field : fields) line += (&field == fields ? "" : "|") + field;
  return line;
}

// Builds the report as a list of lines first, so that the part about the user can vary, and joins
// them at the end.
std::string SystemInformation::GetUserSystemInfo() {
  const engine::Device::Description device = engine::Device::Describe();
  const std::shared_ptr<UserProfile>& profile = UserProfileController::GetInstance()->localProfile();
  std::vector<std::string> lines = {"-------------------------App------------------------------",
                                    "App Name:         " + engine::Device::ProductName(),
                                    "Namespace:        " + engine::Device::PackageName(),
                                    "Version:          " + version(),
                                    "Revision:         " + buildVersion(),
                                    "-------------------------System---------------------------",
                                    "Operating System: " + device.operatingSystem,
                                    "Device Name:      " + device.model,
                                    "Device Type:      " + device.type,
                                    "Device Model:     " + device.model,
                                    "CPU Type:         " + device.processor,
                                    "CPU Count:        " + std::to_string(device.processorCount),
                                    "System Memory:    " + std::to_string(device.memoryMegabytes),
                                    "-------------------------User-----------------------------"};
  // There may be no local profile yet, and the report must work without one.
  if (profile) {
    lines.push_back("User ID:          " + profile->uid);
    lines.push_back("User Name:        " + profile->username());
  } else {
    lines.push_back("No User");
  }
  lines.push_back("----------------------------------------------------------");
  // Gives the report a blank line at its end, after the closing rule.
  lines.push_back("");
  std::string text;
  // Every line, the last included, ends with a carriage return and a line feed.
  for (const std::string& line : lines) text += line + "\r\n";
  return text;
}

std::vector<std::string> SystemInformation::PrivilegedDeviceIdList() {
  return MParser::ToStringArray(privilegedDevices.Get(), ',');
}

}  // namespace CV
