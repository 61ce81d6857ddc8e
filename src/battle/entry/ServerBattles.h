#pragma once

#include <string>
#include <string_view>

// Which battles the server still takes a report of. A login tells it.
namespace ServerBattles {

void Take(std::string_view record);  // "open one|last victory", by their digests; an empty one tells nothing
// The player has begun others since, on another device: this one would be played in vain.
bool HaveReplaced(const std::string& digest);

}  // namespace ServerBattles
