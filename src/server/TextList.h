#pragma once

#include <optional>
#include <string>
#include <vector>

namespace Server::Json {
// A list in a reply, mostly of records (data/records/Record.h). One that the reply lacks is absent, which
// differs from an empty one.
using TextList = std::optional<std::vector<std::string>>;
}  // namespace Server::Json
