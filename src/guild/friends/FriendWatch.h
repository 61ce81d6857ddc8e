#pragma once

#include "engine/objects/Action.h"
#include "engine/scene/Routine.h"

namespace Server::Json {
struct FriendListJson;
}

// For a friend screen, as long as it is open: tells it every few seconds who its friends are, and who asks or
// is asked. The loading overlay doesn't show meanwhile, and where an answer fails, the next one counts.
engine::Routine WatchFriends(engine::Action<const Server::Json::FriendListJson&> onLook);
