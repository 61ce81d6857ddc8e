/*
 * Shapes of three replies built on GenericJson, with their own fields nested in `data`. The nested
 * records are described apart from the replies, so both levels have a Class().
 */
#pragma once

#include <optional>
#include <string>

#include "data/player/PlayerReplies.h"
#include "data/stages/BattleReplies.h"
#include "engine/objects/ClassInfo.h"

// Raising runs.
namespace Server::Json {

struct GrowthEnterJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string story, storyHash;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct GrowthCompleteJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string hero, tierPercentage;
  };
  static const engine::ClassInfo& Class();
  Data data;
  // Optional, so test it before use.
  std::optional<UserDataJson> userData;
};

struct GrowthBattleEnterJson : GenericJson {
  // Extends the payload of BattleEnterJson, so code that takes that payload can take this one too.
  struct Data : BattleEnterJson::Data {
    static const engine::ClassInfo& Class();
    std::string challenge;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

}  // namespace Server::Json
