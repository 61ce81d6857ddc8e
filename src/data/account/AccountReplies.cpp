/*
 * Lists the members of each account reply by name, beside the base it builds on. A nested struct
 * has a RECORD of its own, and a whole answer has a REPLY whose members lead to those records.
 * RegisterJson names no members, since what it carries comes from BindJson.
 */
#include "data/account/AccountReplies.h"

#include "server/ReplyTable.h"

namespace Server::Json {

// The names must match the struct members in AccountReplies.h, so adding or renaming a field means
// changing both places. What a reply inherits isn't repeated here: LoginData.cpp also reads
// `settings`, `guilds` and `guildMembers` from a LoginJson, and those come from its base.
RECORD(ConfigJson::Data::SpecialDevice, engine::NoBase, deviceName, setting)
RECORD(ConfigJson::Data::LoadingConfig, engine::NoBase, imgSwitchTime, imgSwitchPath)
RECORD(ConfigJson::Data, engine::NoBase, downloadUrl, minVer, currentVer, verionKey, fileHash, bundlePaths,
       specialDevice, loadingConfig, landingBanners, abTests, parleySdkAppId, helpWebUrl,
       commercialTransactionsUrl, settlementOfFundsUrl)
REPLY(ConfigJson, BaseJson, data)
RECORD(LoginJson::DataJson::PvpScore, engine::NoBase, userRank, userScore, raiseScore, dropScore)
RECORD(LoginJson::DataJson::EventPvpScore, engine::NoBase, userRank, userScore)
RECORD(LoginJson::DataJson, engine::NoBase, isTestingUser, dailyFirstLogin, userReport, banners, tutors,
       activeSkills, passiveSkills, bossActiveSkills, bossPassiveSkills, fbObjects, fbReplies,
       dailyLoginReward, eventLoginReward, reverseLoginReward, currentDailyLoginReward,
       claimedDailyLoginRewards, currentEventLoginReward, claimedEventLoginRewards, currentReverseLoginReward,
       claimedReverseLoginRewards, pvpRankingRewards, diamondShopEvent, luckydrawEvent, normalPvpEndTime,
       normalPvpStartTime, zones, floors, mainlineFloors, dungeonFloors, notification, growthStories,
       growthChapters, growthEventBonus, worlds, tutorBaseExpSettings, abTests, socialLinks, termsLinks,
       heroExpSettings, growthCard, growthCardRate, tutorSkillExpSettings, heros, tutorSellSettings,
       enemyActions, enemyConditionalActions, catchers, pvpScore, eventPvpScore)
REPLY(LoginJson, GenericJson, data, userData)
RECORD(BindJson::Data, engine::NoBase, existAccount, existDevice, existLogin, uid, name, lastLogin, level,
       deviceModel, sessionId)
REPLY(BindJson, BaseJson, data, user)
REPLY(RegisterJson, BindJson)

}  // namespace Server::Json
