#pragma once

#include <optional>

#include "core/Fields.h"

namespace services {

// The only JSON that the game sends: one object of a few dozen texts, at most one of them a list of texts.
struct FlatObject {
  // Gives up at the first thing that is anything else, so depth and size cost nothing. Only the member
  // `listName` may be a list.
  static std::optional<FlatObject> Read(std::string_view text, std::string_view listName = {});

  Fields texts;
  std::vector<std::string> list;
};

}  // namespace services
