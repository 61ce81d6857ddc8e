#pragma once

#include <optional>
#include <string>
#include <vector>

// The game server's replies, each of which stands with its feature: `LoginJson` in
// data/account/AccountReplies.h. Most of their texts hold records whose fields are joined by '|'; the model's
// classes read those. A text that a reply lacks is empty; a list that it lacks is absent, which differs from
// an empty one.
namespace Server::Json {
using TextList = std::optional<std::vector<std::string>>;
}
