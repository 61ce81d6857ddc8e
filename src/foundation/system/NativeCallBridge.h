#pragma once

#include <string>

#include "engine/objects/Action.h"
#include "engine/objects/Global.h"

// What the game asks of the system around it.
struct NativeCallBridge {
  static void OpenUrl(const std::string& url);
  static bool TryOpenUrl(const std::string& url);  // false where nothing opens it; nobody is told

  // Hears of an address that nothing here can open.
  static inline engine::Global<engine::Action<std::string>> onUnopened;
};
