#pragma once

#include <string>
#include <utility>
#include <vector>

// The client of a service that learns where players come from. Desktops have none: what it is told goes to
// the log, without the player.
namespace engine::Attribution {

void Start(const std::string& appId, const std::string& developerKey, bool debugMode);
void SetPushSender(const std::string& number);
void SetUser(const std::string& uid);
void Track(const std::string& event, const std::vector<std::pair<std::string, std::string>>& values);

}  // namespace engine::Attribution
