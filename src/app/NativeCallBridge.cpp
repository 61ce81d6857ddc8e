/*
 * Logs an address, then has the device open it.
 */
#include "app/NativeCallBridge.h"

#include "debug/Watchdog.h"
#include "engine/platform/Device.h"

void NativeCallBridge::OpenUrl(const std::string& url) {
  Watchdog::Log("OpenUrl: " + url);
  engine::Device::OpenLink(url);
}
