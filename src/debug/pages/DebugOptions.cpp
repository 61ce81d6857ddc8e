/*
 * Opens the debug console on privileged devices and fills it with the game's pages. StartConsole
 * loads the console, adds the pages and ties its refresh to the PropertyChanged of DebugOptions.
 * DebugThisRun has to come before StartConsole, which reads both the privilege and the frame rate
 * flag only when it runs.
 */
#include "debug/pages/DebugOptions.h"

#include <algorithm>
#include <vector>

#include "app/SystemInformation.h"
#include "debug/pages/DebugOptionsConfig.h"
#include "debug/pages/DebugOptionsGrowth.h"
#include "debug/pages/DebugOptionsMenu.h"
#include "debug/pages/SmallPages.h"
#include "debug/testing/DisplayFPS.h"
#include "engine/console/DebugConsole.h"
#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "engine/scene/Template.h"

using engine::DebugConsole;

namespace {

bool IsPrivileged() {
  const std::vector<std::string> devices = CV::SystemInformation::PrivilegedDeviceIdList();
  return std::ranges::find(devices, engine::Device::UniqueId()) != devices.end();
}

engine::Routine ShowFrameRate() {
  DisplayFPS::Init();
  co_await engine::RealSeconds(0);  // it has started, and hidden itself
  DisplayFPS::SetIsActive(true);
}

}  // namespace

void DebugOptions::StartConsole() {
  // A second call finds the console there and changes nothing.
  if (DebugConsole::Existing() || !IsPrivileged()) return;
  const auto console =
      engine::Resources::Load<engine::Template>("Debug/Console")->Make()->GetComponent<DebugConsole>();
  for (auto page : {DebugOptionsMenu::Page, DebugOptionsConfig::Page, DebugOptionsGrowth::Page,
                    DebugOptionsLog::Page, DebugOptionsMulti::Page, DebugOptionsChat::Page,
                    DebugOptionsFacebook::Page, DebugOptionsGame::Page, DebugOptionsSuccess::Page})
    console->AddPage(page());
  // Only this object is listened to, so a page that wants an entry read again must send its name
  // through DebugOptions::Current().
  Current()->PropertyChanged.Add(
      {console, [console](engine::Identity, const std::string& name) { console->Refresh(name); }});
  if (Current()->_showsFrameRate) console->StartRoutine(ShowFrameRate());
}

void DebugOptions::DebugThisRun() {
  std::string devices;
  for (const std::string& device : CV::SystemInformation::PrivilegedDeviceIdList()) devices += device + ",";
  // The ids known so far are passed along with this device's own: with A and B known and C here,
  // the argument ends in "A,B,C".
  engine::Setting::ReadArgument("--privileged-devices=" + devices + engine::Device::UniqueId());
  Current()->_showsFrameRate = true;
}
