#include "data/game/ContentReply.h"

#include "server/ReplyTable.h"

namespace Server::Json {

RECORD(ContentJson, engine::NoBase, coin, diamond, stamina, ticket, fragment, soulRoll, maxStamina, maxTicket,
       heroCapacity, growthItem, luckyDrawTicket, luckyDrawCoin, tutor, hero, levelUpItem, maxLevelUpItem,
       expRoll, tutors, heroes, growthItems, claimedRewardIds, consumeItem)

}  // namespace Server::Json
