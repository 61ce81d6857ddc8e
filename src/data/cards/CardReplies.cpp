/*
 * Registers the fields of the card replies, so that the structs of the header can be filled by
 * name. Each entry gives the type, its base and its own members; inherited ones come with the
 * base.
 */
#include "data/cards/CardReplies.h"

#include "server/ReplyTable.h"

namespace Server::Json {

// A member added to a struct must be listed here as well to take part.
RECORD(GrowtCard, engine::NoBase, id, exp, reqExp, reqCoin, level, rateType, useCoin, hp, atk, spd,
       skillLevel, skillExp, possibility)
RECORD(GrowTutorSkill, engine::NoBase, id, skillExp, skillLevel, rateType, useCoin, possibility,
       passiveSkillIds)
RECORD(TutorLimitBreak, engine::NoBase, id, maxLevel, step, maxStep, useCoin, possibility, itemId, itemType,
       reqAmount)
RECORD(GrowthCardJson::Data, BattleEnterJson::Data, challenge, growthTutor, growthHero, growthTutorSkill,
       growthTutorLimitBreak)
REPLY(GrowthCardJson, GenericJson, data)
RECORD(CardJson::Data, engine::NoBase, tutor, heroes, tutors)
REPLY(CardJson, BaseJson, user, data, itemInventory, tutorInventory)
REPLY(FavouriteJson, BaseJson, userData)
REPLY(CardNameChangeJson, BaseJson, user, heroInventory)
RECORD(TutorStoryList::Data, engine::NoBase, characterStory)
REPLY(TutorStoryList, GenericJson, data)

}  // namespace Server::Json
