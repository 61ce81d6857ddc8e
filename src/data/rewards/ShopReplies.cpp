/*
 * Describes the replies of the shop, the present box and the gacha by type, base and fields. A
 * field added to a struct in the header belongs in its entry here as well, under the same name.
 */
#include "data/rewards/ShopReplies.h"

#include "server/ReplyTable.h"

namespace Server::Json {

RECORD(ItemListJson::Data, engine::NoBase, shopItems)
REPLY(ItemListJson, BaseJson, data)
RECORD(MailBoxListJson::Data, engine::NoBase, rewards)
REPLY(MailBoxListJson, BaseJson, data)
RECORD(MailBoxClaimJson::Data, ContentJson, shopItems, claimedReward, rewards)
REPLY(MailBoxClaimJson, BaseJson, user, data, itemInventory, tutorInventory, heroInventory)
RECORD(LuckyDrawListJson::Data, engine::NoBase, machines)
REPLY(LuckyDrawListJson, BaseJson, data)
RECORD(DrawCardJson::Data, engine::NoBase, machines, packs, bonus, heroes)
RECORD(DrawCardJson::CardPack, engine::NoBase, cardIds)
RECORD(DrawCardJson::CardData, engine::NoBase, id, tutorId)
REPLY(DrawCardJson, GenericJson, data)

}  // namespace Server::Json
