/*
 * Holds the shapes of the server's guild replies, each with its payload in a Data struct. Guilds,
 * members, applications and air requests are kept as text here, not as the record objects of the
 * Guild namespace.
 */
#pragma once

#include <optional>
#include <string>

#include "data/player/PlayerReplies.h"
#include "engine/objects/ClassInfo.h"
#include "server/BaseReply.h"
#include "server/TextList.h"

// Guilds.
namespace Server::Json {

struct GuildListJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList guilds;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

// A guild after a change, with its members.
struct GuildUpdateJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string guild;
    TextList members;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

// Adds no data, so code that takes a GuildUpdateJson can take this one as well.
struct GuildCreateJson : GuildUpdateJson {
  static const engine::ClassInfo& Class();
};

struct GuildApplyJson : GuildUpdateJson {
  static const engine::ClassInfo& Class();
};

struct GuildApplicantJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList applications;
    std::string guild;
    TextList members;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct GuildAirListJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList airRequests;
  };
  static const engine::ClassInfo& Class();
  Data data;
  // Both are optional, so test them before use.
  std::optional<UserJson> user;
  std::optional<UserDataJson> userData;
};

struct GuildRequestAirJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    // Still text here, while GuildAirRequestReceipt holds its expiry as a Timestamp.
    std::string airRequestExpireTime;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

}  // namespace Server::Json
