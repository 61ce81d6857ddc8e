#include "app/NativeCallBridge.h"

#include "debug/Watchdog.h"
#include "engine/Pending.h"

void NativeCallBridge::OpenUrl(const std::string& url) {
  Watchdog::Log("OpenUrl: " + url);
  PENDING("opening addresses outside the game");
}
