#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Action.h"

// The program as it was built, the device that it runs on, and what it asks of the system around it. Without
// a shown window nothing leaves the program: what it handed out is noted, and tests read it.
namespace engine::Device {

// ---- The program. Settings change these.

std::string ProductName();
std::string PackageName();
std::string Version();  // "1.0": a number, compared as one
int BuildNumber();
std::string PlatformName();  // "android": the game server prices by it

// ---- The device

// 32 hexadecimal digits. They stay over restarts, and are made up: a device's real marks tell too much.
std::string UniqueId();
std::string HardwareAddress();  // of its network device, likewise

struct Description {
  std::string model, type, operatingSystem, processor;
  int processorCount = 0, memoryMegabytes = 0;
  std::string graphicsName, graphicsVendor, graphicsVersion;  // empty without a window
  int maxTextureSize = 0;
};
Description Describe();

enum class Network { None, Carrier, Local };
Network NetworkKind();

// ---- The system around it

// A web address, a mail or an application's own link. False for others, which could open files, and where no
// program opens links.
bool OpenLink(const std::string& address);
void ShareText(const std::string& text);  // by whatever the player chooses; desktops have nothing for it
const std::vector<std::string>& OpenedLinks();
const std::vector<std::string>& SharedTexts();

// By the names that the phone's system gives them. The player answers in a later frame.
bool IsPermitted(std::string_view permission);
void AskPermission(std::string_view permission, Action<bool> answer);

// Notices that the system shows while the game doesn't run. Desktops only note them.
struct Notification {
  std::string title, text;
  int64_t unixSeconds;
};
void Schedule(Notification notification);
void CancelScheduled();
inline void ClearDelivered() {}  // there are none
const std::vector<Notification>& Scheduled();

}  // namespace engine::Device
