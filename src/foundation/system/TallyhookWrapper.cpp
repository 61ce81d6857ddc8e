/*
 * Passes events to the engine's attribution service, with one shared state: the user id and
 * whether `Init` has run. Events before `Init` are dropped, not queued, but the id may be set
 * earlier.
 */
#include "foundation/system/TallyhookWrapper.h"

#include <optional>

#include "engine/objects/Global.h"
#include "engine/platform/Attribution.h"

namespace {
struct State {
  std::optional<std::string> userId;
  bool isInited = false;
};
engine::Global<State> state;
}  // namespace

void TallyhookWrapper::Init(const std::string& appId, const std::string& sdkKey, bool debugMode) {
  // The exchange sets the flag and gives its old value, so a second call with other keys changes
  // nothing.
  if (!std::exchange(state->isInited, true)) engine::Attribution::Start(appId, sdkKey, debugMode);
}

void TallyhookWrapper::SetGcmId(const std::string& id) {
  engine::Attribution::SetPushSender(id);
}

void TallyhookWrapper::SetCustomeUserId(const std::string& uid) {
  state->userId = uid;
}

bool TallyhookWrapper::IsSetUserId() {
  return state->userId.has_value();
}

void TallyhookWrapper::TrackEvent(const std::string& eventName, const std::string& value) {
  TrackRichEvent(eventName, {{"af_quantity", value}});
}

void TallyhookWrapper::TrackRichEvent(const std::string& eventName,
                                      const std::vector<std::pair<std::string, std::string>>& values) {
  if (!state->isInited) return;
  // Set again before each event, so a changed id counts from the next one.
  engine::Attribution::SetUser(state->userId.value_or(""));
  engine::Attribution::Track(eventName, values);
}
