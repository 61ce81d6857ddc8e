#pragma once

#include <string>

// What the game's own plug-in for the device answers.
struct NativeBridge {
  static std::string GetExternalPersistantDataPath();
  static std::string GetInternalPersistantDataPath();
  static std::string GetRevision();  // of the build
};
