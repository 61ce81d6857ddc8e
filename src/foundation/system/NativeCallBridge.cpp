/*
 * Writes each address to the log service before trying it; `OpenUrl` also passes a failure to
 * `onUnopened`.
 */
#include "foundation/system/NativeCallBridge.h"

#include "engine/platform/Device.h"
#include "foundation/system/Watchdog.h"

void NativeCallBridge::OpenUrl(const std::string& url) {
  if (!TryOpenUrl(url)) (*onUnopened)(url);
}

bool NativeCallBridge::TryOpenUrl(const std::string& url) {
  Watchdog::Log("OpenUrl: " + url);
  return engine::Device::OpenLink(url);
}
