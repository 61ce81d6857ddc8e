#include "guild/GuildReplies.h"

#include "server/ReplyTable.h"

namespace Server::Json {

RECORD(GuildListJson::Data, engine::NoBase, guilds)
REPLY(GuildListJson, BaseJson, data)
RECORD(GuildCreateJson::Data, engine::NoBase, guild, members)
REPLY(GuildCreateJson, GenericJson, data)
RECORD(GuildApplyJson::Data, engine::NoBase, guild, members)
REPLY(GuildApplyJson, GenericJson, data)
RECORD(GuildApplicantJson::Data, engine::NoBase, applications, guild, members)
REPLY(GuildApplicantJson, BaseJson, data)
RECORD(GuildUpdateJson::Data, engine::NoBase, guild, members)
REPLY(GuildUpdateJson, GenericJson, data)
RECORD(GuildAirListJson::Data, engine::NoBase, airRequests)
REPLY(GuildAirListJson, BaseJson, data, user, userData)
RECORD(GuildRequestAirJson::Data, engine::NoBase, airRequestExpireTime)
REPLY(GuildRequestAirJson, BaseJson, data)

}  // namespace Server::Json
