/*
 * Answers for a desktop what a game asks of its device: identity, hardware, network, permissions,
 * links and notifications. Several answers come from settings, so that another platform or a lost
 * network can be played through. Opened links, shared texts and scheduled notifications are
 * gathered in `state`, where callers can read them back; answers to permission questions wait
 * there until the Arrivals phase of a frame.
 */
#include "engine/platform/Device.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <sstream>
#include <utility>

#include "engine/formats/Crypto.h"
#include "engine/objects/Global.h"
#include "engine/platform/Log.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Settings.h"
#include "engine/platform/Window.h"
#include "engine/scene/Engine.h"

namespace engine::Device {

namespace {

const Setting packageName("package-name", "com.orlunde.game",
                          "the name under which systems know the program"),
    version("app-version", "1.0", "the version that the program reports: a number"),
    buildNumber("build-number", "1", "the number of the build that the program reports"),
    platformName("platform-name", "android", "the platform that the game server prices for"),
    network("network", "", "\"none\", \"carrier\" or \"local\" in place of the network that there is"),
    permissions("permissions", "granted", "how the player answers when asked for one: granted or denied");

struct State {
  std::vector<std::string> opened, shared;
  std::vector<Notification> scheduled;
  std::vector<std::pair<Action<bool>, bool>> answers;
};
Global<State> state;

// The list is emptied before the first call, so an answer that asks again adds to a new list and
// is answered in a later step.
FrameStep answerQuestions(Phase::Arrivals, [] {
  for (const auto& [answer, granted] : std::exchange(state->answers, {})) answer(granted);
});

std::string ProcessorName() {
  std::ifstream lines("/proc/cpuinfo");
  for (std::string line; std::getline(lines, line);)
    if (line.starts_with("model name")) return line.substr(line.find(':') + 2);
  return "";
}

}  // namespace

std::string ProductName() {
  return "Orlunde";
}
std::string PackageName() {
  return packageName.Get();
}
std::string Version() {
  return version.Get();
}
int BuildNumber() {
  // Text that is no number counts as 0.
  return std::atoi(buildNumber.Get().c_str());
}
std::string PlatformName() {
  return platformName.Get();
}

std::string UniqueId() {
  constexpr const char* Name = "device";
  // Made once, from 16 random bytes as 32 hex digits, and read back from then on.
  if (std::optional<std::string> kept = KeyStore::Read(Name)) return *kept;
  std::string made = Crypto::Hex(Crypto::RandomBytes(16));
  KeyStore::Write(Name, made);
  return made;
}

std::string HardwareAddress() {
  // Follows from the kept id, so it stays the same too. 02 marks an address as locally assigned;
  // digits 0a1b2c3d4e make 02:0a:1b:2c:3d:4e.
  std::string digits = Crypto::Hex(Crypto::Md5("address of " + UniqueId())), address = "02";
  for (size_t i = 0; i < 10; i += 2) address += ":" + digits.substr(i, 2);
  return address;
}

Description Describe() {
  utsname system{};
  uname(&system);
  Description description;
  description.model = std::string(system.sysname) + " " + system.machine;
  description.type = "Desktop";
  description.operatingSystem = std::string(system.sysname) + " " + system.release;
  description.processor = ProcessorName();
  description.processorCount = SDL_GetCPUCount();
  description.memoryMegabytes = SDL_GetSystemRAM();
  // OpenGL answers only with a context, so without drawing the graphics fields stay at their
  // defaults.
  if (Window::Draws()) {
    auto text = [](GLenum name) { return std::string(reinterpret_cast<const char*>(glGetString(name))); };
    description.graphicsName = text(GL_RENDERER);
    description.graphicsVendor = text(GL_VENDOR);
    description.graphicsVersion = text(GL_VERSION);
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &description.maxTextureSize);
  }
  return description;
}

Network NetworkKind() {
  const std::string given = network.Get();
  // Any text other than "none" and "carrier", not just "local", counts as local.
  if (!given.empty())
    return given == "none" ? Network::None : given == "carrier" ? Network::Carrier : Network::Local;
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return Network::None;
  bool found = false;
  // An interface may come without an address, and loopback runs even offline, so neither counts.
  for (ifaddrs* one = all; one; one = one->ifa_next)
    found |= one->ifa_addr && (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
  freeifaddrs(all);
  return found ? Network::Local : Network::None;
}

// The system reports success also where no program opens links.
static bool CanOpenLinks() {
  const char* path = std::getenv("PATH");
  std::istringstream folders(path ? path : "");
  for (std::string folder; std::getline(folders, folder, ':');)
    if (access((folder + "/xdg-open").c_str(), X_OK) == 0) return true;
  return false;
}

bool OpenLink(const std::string& address) {
  constexpr std::array<std::string_view, 5> Known = {"http:", "https:", "mailto:", "whatsapp:", "fb:"};
  if (std::ranges::none_of(Known, [&](std::string_view scheme) { return address.starts_with(scheme); })) {
    Log::Warning("not opened: " + address);
    return false;
  }
  // Noted before the attempt, so the list also has links that failed to open.
  state->opened.push_back(address);
  std::cout << "To open in a browser: " << address << std::endl;
  // Without a visible window the link counts as opened, and no browser starts.
  return !Window::IsShown() || (CanOpenLinks() && SDL_OpenURL(address.c_str()) == 0);
}

void ShareText(const std::string& text) {
  state->shared.push_back(text);
}
const std::vector<std::string>& OpenedLinks() {
  return state->opened;
}
const std::vector<std::string>& SharedTexts() {
  return state->shared;
}

bool IsPermitted(std::string_view /*permission*/) {
  return permissions.Get() == "granted";
}
void AskPermission(std::string_view permission, Action<bool> answer) {
  // The answer is settled now but given later, so a caller is not called back from inside its own
  // question.
  state->answers.emplace_back(std::move(answer), IsPermitted(permission));
}

void Schedule(Notification notification) {
  state->scheduled.push_back(std::move(notification));
}
void CancelScheduled() {
  state->scheduled.clear();
}
const std::vector<Notification>& Scheduled() {
  return state->scheduled;
}

}  // namespace engine::Device
