#pragma once

#include <string>
#include <utility>
#include <vector>

// Single events for the install-attribution service.
struct TallyhookWrapper {
  static void Init(const std::string& appId, const std::string& sdkKey,
                   bool debugMode);  // the first call counts
  static void SetGcmId(const std::string& id);
  static void SetCustomeUserId(const std::string& uid);  // for later events
  static bool IsSetUserId();
  static void TrackEvent(const std::string& eventName, const std::string& value);  // nothing before `Init`
  static void TrackRichEvent(const std::string& eventName,
                             const std::vector<std::pair<std::string, std::string>>& values);
};
