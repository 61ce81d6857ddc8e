#pragma once

#include <string>

#include "engine/objects/Action.h"

// Links the logged-in player's account to the other network, and takes the link away. What the server refuses
// is shown, and no action runs then.
namespace TwitterLink {

// With the PIN of the authorisation page. The loading overlay waits with `screen` for the network's answer.
void Bind(engine::Owner& screen, const std::string& pin, engine::Action<> onLinked,
          engine::Action<> onWrongPin);
void Unbind(engine::Action<> onUnlinked);

}  // namespace TwitterLink
