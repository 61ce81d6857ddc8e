/*
 * Ties each guild reply to its base and its named fields, first for the nested Data, then for the
 * reply. The create and apply replies name none, since they inherit data from GuildUpdateJson.
 */
#include "guild/GuildReplies.h"

#include "server/ReplyTable.h"

namespace Server::Json {

RECORD(GuildListJson::Data, engine::NoBase, guilds)
REPLY(GuildListJson, BaseJson, data)
RECORD(GuildUpdateJson::Data, engine::NoBase, guild, members)
REPLY(GuildUpdateJson, GenericJson, data)
REPLY(GuildCreateJson, GuildUpdateJson)
REPLY(GuildApplyJson, GuildUpdateJson)
RECORD(GuildApplicantJson::Data, engine::NoBase, applications, guild, members)
REPLY(GuildApplicantJson, BaseJson, data)
RECORD(GuildAirListJson::Data, engine::NoBase, airRequests)
REPLY(GuildAirListJson, BaseJson, data, user, userData)
RECORD(GuildRequestAirJson::Data, engine::NoBase, airRequestExpireTime)
REPLY(GuildRequestAirJson, BaseJson, data)

}  // namespace Server::Json
