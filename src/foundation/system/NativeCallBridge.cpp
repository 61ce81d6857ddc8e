#include "foundation/system/NativeCallBridge.h"

#include "engine/platform/Device.h"
#include "foundation/system/Watchdog.h"

void NativeCallBridge::OpenUrl(const std::string& url) {
  Watchdog::Log("OpenUrl: " + url);
  if (!engine::Device::OpenLink(url)) (*onUnopened)(url);
}
