/*
 * Lists, for each reply struct of the header, its base and its fields, which ties the names in the
 * replies to the members. A derived reply lists just what it adds: DungeonEndJson names
 * DungeonStartJson as its base and adds userData alone.
 */
#include "data/stages/StageReplies.h"

#include "server/ReplyTable.h"

namespace Server::Json {

RECORD(PvpShuffleData, engine::NoBase, zones, floors, lastRefreshTime)
REPLY(PvpShuffleJson, GenericJson, data)
RECORD(PvpListRankJson::Data, engine::NoBase, top100, myRank)
REPLY(PvpListRankJson, BaseJson, data)
RECORD(HellListRankJson::Data, engine::NoBase, guildMemberRankings, topRankings, myGuildRankings)
REPLY(HellListRankJson, BaseJson, data)
RECORD(PvpListRewardJson::Data, engine::NoBase, userRank, scoreRewards, rankRewards)
REPLY(PvpListRewardJson, BaseJson, data)
RECORD(MainLineHelperJson::Data, engine::NoBase, helperList)
REPLY(MainLineHelperJson, GenericJson, data)
RECORD(DungeonStartJson::Data, engine::NoBase, zone, dungeonFloors, previousDungeonFloors, rewardBoxes)
REPLY(DungeonStartJson, GenericJson, data)
REPLY(DungeonEndJson, DungeonStartJson, userData)

}  // namespace Server::Json
