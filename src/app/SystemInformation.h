#pragma once

#include <string>
#include <vector>

namespace CV {

// What the game tells about itself and its device.
struct SystemInformation {
  static std::string version();       // "1.0": a number, compared as one
  static std::string buildVersion();  // the revision of the build
  static std::string versionFull() { return version() + "." + buildVersion(); }
  static std::string platform();  // as the server knows it
  static std::string device() { return "Android"; }

  static std::string GetMacAddress();
  static std::string GetSystemInfoShort();  // one line, for requests
  static std::string GetUserSystemInfo();   // many lines, for reports

  // The ids of the devices that may open the debug console.
  static std::vector<std::string> PrivilegedDeviceIdList();
};

}  // namespace CV
