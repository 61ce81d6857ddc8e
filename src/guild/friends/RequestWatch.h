#pragma once

#include <string>
#include <vector>

#include "engine/objects/Action.h"
#include "engine/scene/Routine.h"

// For a friend screen, as long as it is open: tells it every few seconds who asks for friendship. The loading
// overlay doesn't show meanwhile, and where an answer fails, the next one counts.
engine::Routine WatchFriendRequests(engine::Action<const std::vector<std::string>&> onLook);
