#pragma once

#include <string>

// What the game asks of the system around it.
struct NativeCallBridge {
  static void OpenUrl(const std::string& url);
};
