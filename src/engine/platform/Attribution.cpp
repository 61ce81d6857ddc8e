/*
 * Writes what is tracked to the log, one line for each event. `Start` has to come first: until
 * then `Track` drops its events.
 */
#include "engine/platform/Attribution.h"

#include "engine/objects/Global.h"
#include "engine/platform/Log.h"

namespace engine::Attribution {

namespace {
Global<bool> started;
}

void Start(const std::string& appId, const std::string& /*developerKey*/, bool /*debugMode*/) {
  *started = true;
  Log::Info("attribution: start " + appId);
}

void SetPushSender(const std::string& /*number*/) {}
void SetUser(const std::string& /*uid*/) {}

void Track(const std::string& event, const std::vector<std::pair<std::string, std::string>>& values) {
  if (!*started) return;
  std::string text = "attribution: " + event;
  // Event buy with price 5 becomes "attribution: buy price=5".
  for (const auto& [name, value] : values) text.append(" ").append(name).append("=").append(value);
  Log::Info(text);
}

}  // namespace engine::Attribution
