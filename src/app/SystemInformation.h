#pragma once

#include <string>

namespace CV {

// What the game tells about itself and its device.
struct SystemInformation {
  static std::string version();       // "1.0": a number, compared as one
  static std::string buildVersion();  // the revision of the build
  static std::string versionFull() { return version() + "." + buildVersion(); }
  static std::string platform() { return "android"; }  // as the server knows it

  static std::string GetMacAddress();       // empty without one
  static std::string GetSystemInfoShort();  // one line, for requests
  static std::string GetUserSystemInfo();   // many lines, for reports
};

}  // namespace CV
