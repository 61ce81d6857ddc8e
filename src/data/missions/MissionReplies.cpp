/*
 * Describes the payload of each mission reply first and the reply around it second, with data as
 * the reply's one field of its own. A claim's payload adds nothing to the fields of ContentJson.
 */
#include "data/missions/MissionReplies.h"

#include "server/ReplyTable.h"

namespace Server::Json {

RECORD(MissionListJson::Data, engine::NoBase, missionGroups, missionProgress, missions, bingoGroups,
       bingoMissions, offerGroups, offerMissions)
REPLY(MissionListJson, GenericJson, data)
RECORD(MissionClaimJson::Data, ContentJson)
REPLY(MissionClaimJson, GenericJson, data)
RECORD(MissionClaimAllJson::Data, engine::NoBase, rewards, claimedMission, claimedProgress)
REPLY(MissionClaimAllJson, GenericJson, data)
RECORD(OfferHeroMissionClaimJson::Data, engine::NoBase, reward, offerMissions)
REPLY(OfferHeroMissionClaimJson, GenericJson, data)

}  // namespace Server::Json
