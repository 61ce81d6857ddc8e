#include <ranges>

#include "app/SystemInformation.h"
#include "data/player/UserProfileController.h"
#include "debug/memory/RamCpuManager.h"
#include "debug/memory/ResourcesLogGenerator.h"
#include "foundation/system/Debug.h"
#include "foundation/system/Watchdog.h"
#include "server/API.h"

// The part of the log service that needs the server: the foundation's part only keeps the lines.

namespace {

constexpr size_t LongestReport = 1'000'000;  // in bytes; the server takes little more

// Below the description of the application, the device and the player.
void Upload(const std::string& text, decltype(API::ReportLog)* send) {
  const std::shared_ptr<UserProfile>& profile = UserProfileController::GetInstance()->localProfile();
  send(profile ? profile->uid : "0", CV::SystemInformation::GetUserSystemInfo() + "\r\n" + text,
       CV::SystemInformation::GetSystemInfoShort(), {}, {});
}

}  // namespace

// As many of the newest lines as fit into a report.
void Watchdog::SendCachedLog(bool isReverse) {
  std::string text;
  for (const std::string& line : GetInstance()->lines() | std::views::reverse) {
    if (text.size() + line.size() > LongestReport) break;
    text.insert(isReverse ? text.size() : 0, line + "\r\n");
  }
  Upload(text, API::ReportLog);
}

void Watchdog::SendAPIErrorLog(const std::string& url, const std::string& retryUrl, const std::string& param,
                               const std::string& respond, const std::string& exception) {
  if (!API::ShouldSendAPIError(url)) return;
  Upload("===========================Request==========================\r\n" + url + "\r\n\r\n" + retryUrl +
             "\r\n\r\n" + param + "\r\n" +
             "===========================Respond==========================\r\n" + "<color=yellow>" + respond +
             "</color>\r\n" + "===========================Exception========================\r\n" +
             "<color=#ff6699ff>" + exception + "</color>\r\n",
         API::APIErrorLog);
}

void Watchdog::SendTextureProfileLog() {
  RamCpuManager::GetInstance()->GetAllTextureUsage(
      [](const std::string& report) { Upload(report, API::TextureLog); });
}

void Watchdog::SendResourcesLog() {
  ResourcesLogGenerator::GetInstance()->GetResourcesReport(
      [](const std::string& report) { Upload(report, API::ResourcesLog); });
}
