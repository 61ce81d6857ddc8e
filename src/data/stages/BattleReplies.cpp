/*
 * Describes the battle replies field by field, so that their JSON can be read into the structs of
 * the header.
 */
#include "data/stages/BattleReplies.h"

#include "server/ReplyTable.h"

namespace Server::Json {

// Each entry gives the type, its base and its own fields; RECORD is used for the parts and REPLY
// for whole replies. Inherited fields are not repeated, since the base is named. A field added to
// a struct needs its name here too.
RECORD(RewardBox, engine::NoBase, type, uid, rewards)
RECORD(BattleReward, engine::NoBase, assetType, id, value)
RECORD(BattleRewardBox, engine::NoBase, icon, rewards)
RECORD(BattleRewardBoxes, engine::NoBase, uid, coin, exp, heroExp, waves)
RECORD(BattleEnterData::WaveJson, engine::NoBase, enemy)
RECORD(BattleEnterData, engine::NoBase, teamPower, floor, waveList, floorHash, rewardBoxes)
REPLY(BattleEnterJson, BaseJson, user, data)
RECORD(PvpContinueJson::Data, engine::NoBase, valid)
REPLY(PvpContinueJson, GenericJson, data)
RECORD(PvpFailJson::Data, engine::NoBase, zone, dungeonFloors)
REPLY(PvpFailJson, GenericJson, data)
RECORD(BattleCompleteData, engine::NoBase, isNewRecord, totalScore, rewardBoxes, floors, zones, zone,
       dungeonFloors, previousDungeonFloors, zoneCompleteReward, pvpScore, mainlineFloors, worlds,
       worldCompleteReward, firstCompleteReward, userExp)
RECORD(BattlePvpScore, engine::NoBase, userRank, userScore, raiseScore, dropScore)
REPLY(BattleCompleteJson, GenericJson, data, userData)

}  // namespace Server::Json
