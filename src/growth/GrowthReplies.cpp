/*
 * Lists the fields of the three replies, a data record first and then its reply; the battle record
 * builds on BattleEnterJson::Data and names only what it adds.
 */
#include "growth/GrowthReplies.h"

#include "server/ReplyTable.h"

namespace Server::Json {

RECORD(GrowthEnterJson::Data, engine::NoBase, story, storyHash)
REPLY(GrowthEnterJson, GenericJson, data)
RECORD(GrowthCompleteJson::Data, engine::NoBase, hero, tierPercentage)
REPLY(GrowthCompleteJson, GenericJson, data, userData)
RECORD(GrowthBattleEnterJson::Data, BattleEnterJson::Data, challenge)
REPLY(GrowthBattleEnterJson, GenericJson, data)

}  // namespace Server::Json
