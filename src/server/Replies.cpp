/*
 * Builds the tables by which the reply records are read from JSON. Each record gets a Class() that
 * makes one static description on its first call: the record's name, its base and a pair of key
 * and member pointer for each listed name. RECORD writes all but one of these functions, and the
 * EXPAND and FIELDS macros turn its list of names into the pairs. The local static is made once
 * even if several threads ask at the same time, which matters because replies may be read on any
 * thread.
 */
#include "server/Replies.h"

namespace Server::Json {

// Calls one macro for each name of a list.
#define EXPAND(...) EXPAND3(EXPAND3(EXPAND3(EXPAND3(__VA_ARGS__))))
// Each level calls the one below four times, and every call makes the preprocessor scan the list
// again. EXPAND thus leads to 1 + 4 + 16 + 64 = 85 calls from top to bottom. A scan turns at least
// one more name into a pair, so the longest list here, the 72 names of UserJson, fits. A list
// beyond the limit would leave a NEXT_FIELDS behind, which doesn't compile; another level would
// make room.
#define EXPAND3(...) EXPAND2(EXPAND2(EXPAND2(EXPAND2(__VA_ARGS__))))
// The levels need names of their own because a macro isn't expanded again inside its own
// expansion. The nested calls on this line are allowed, as an argument is expanded before it is
// put in place.
#define EXPAND2(...) EXPAND1(EXPAND1(EXPAND1(EXPAND1(__VA_ARGS__))))
// Changes nothing in its arguments; passing them through is what causes the extra scan. It has to
// take any number of them, because the commas between the finished pairs split the list anew at
// each pass.
#define EXPAND1(...) __VA_ARGS__
// The space makes this a plain macro that stands for an empty pair of brackets. Without it AGAIN
// would be a macro with no parameters, and the names that follow it in FIELDS would be an error.
#define AGAIN ()
// Makes the pair for the first name and leaves the call for the others half finished. For
// BattleReward with assetType, id and value the first scan gives {"assetType",
// &BattleReward::assetType}, followed by NEXT_FIELDS () (BattleReward, id, value); the next scan
// turns that into FIELDS(BattleReward, id, value). After the last name __VA_OPT__ yields nothing,
// which ends the chain. The comma left at the end is allowed in a braced list.
#define FIELDS(C, field, ...) {#field, &C::field}, __VA_OPT__(NEXT_FIELDS AGAIN(C, __VA_ARGS__))
// Hands the name FIELDS to the next scan. FIELDS can't call itself, since the preprocessor bars a
// macro inside its own expansion, but the name that comes from here after that expansion has ended
// can be called.
#define NEXT_FIELDS() FIELDS

// The table of a record: its base, then its own members.
#define RECORD(C, Base, ...)                                                         \
  const engine::ClassInfo& C::Class() {                                              \
    static const engine::ClassInfo info =                                            \
        engine::Describe<C, Base>(#C, {__VA_OPT__(EXPAND(FIELDS(C, __VA_ARGS__)))}); \
    return info;                                                                     \
  }

// The names are both members and JSON keys, so renaming a member changes what is read, and a
// spelling such as verionKey counts as it stands. A name that is no member of the record doesn't
// compile. Members of the base are not listed again: GenericJson names settings and user but not
// respond or errorDetail, which come from BaseJson. A record may add nothing, like RegisterJson;
// __VA_OPT__ then leaves its table empty. The order of the records is free, as each table waits
// for its first use.
RECORD(ErrorDetailJson, engine::NoBase, subcode, errorMessage, wait, displayMessage)
RECORD(BaseJson, engine::NoBase, respond, result, serverTime, errorDetail, m_web_addr, phash)
RECORD(SettingJson, engine::NoBase, heroCapacity, tutorCapacity, diamondExtendInventory, diamondFloorRetry,
       diamondRestoreStamina, diamondRestoreTicket, pvpShuffleConsumeStamina, pvpShuffleSpan,
       pvpEnterFloorStamina, growthEnterFloorTicket, restoreStaminaTimespan, restoreTicketTimespan,
       userReport, buyTutorLimit, normalTutorEventBonus, rareTutorEventBonus, superRareTutorEventBonus,
       ultraRareTutorEventBonus, guildChatLink, multiplayRedirectLink, airRequestLimit)
RECORD(UserJson::NotificationList, engine::NoBase, newReward, newMessage, newFbRequest, newClaimableMission)
RECORD(UserJson, engine::NoBase, uid, name, email, statusCaption, tier, maxPvpDifficulty, pvpClass,
       previousPvpClass, created, updated, lastLogin, language, locale, timezone, loginCount, fbuid, coin,
       diamond, freeDiamond, iosPurchasedDiamond, androidPurchasedDiamond, diamondDrawTotal, fragment,
       teamSize, teamNumber, teamList, heroCount, tutorTeamList, currentStamina, maxStamina,
       lastStaminaRecharge, currentTicket, maxTicket, lastTicketRecharge, freeDrawCooldownTime, heroTeamList,
       lastCardRequestExpire, hasPassword, keyCode, heroCapacity, tutorCapacity, soulRoll, expRoll1, expRoll2,
       expRoll3, expRoll4, expRoll5, sessionId, announcementLink, growthRemainCount, pvpRemainCount,
       dailyUpdateExpire, teamName, teamPower, heroExp, level, reqExp, exp, friendCapacity, friendPoint,
       favoriteCharacter, helperCharacter, tutorialStep, twitterConnect, nextRefreshTime, isRankUpdated,
       lastCheckRankingTime, serverTime, localDateTime, notificationList, tutorialFinished, vipExpiredTime)
RECORD(UserDataJson::Preference, engine::NoBase, bgmVolume, seVolume, voiceChatVolume, bgmEnabled, seEnabled,
       voiceChatEnabled, notification, growthDramaFastForward, voVolume, voEnabled)
RECORD(UserDataJson, engine::NoBase, preference, airReceiverUid, favouriteTutors, favouriteHeroes,
       bookMarkHeroes, completedStory, completedMainlineFloor, userRewardHistory, completedDungeon,
       characterStoryProgress)
RECORD(GenericJson, BaseJson, settings, user, tutorInventory, heroInventory, itemInventory, missions,
       missionProgressStage, guilds, guildMembers)
RECORD(ContentJson, engine::NoBase, coin, diamond, stamina, ticket, fragment, soulRoll, maxStamina, maxTicket,
       heroCapacity, growthItem, luckyDrawTicket, luckyDrawCoin, tutor, hero, levelUpItem, maxLevelUpItem,
       expRoll, tutors, heroes, growthItems, claimedRewardIds, consumeItem)
RECORD(RewardBox, engine::NoBase, type, uid, rewards)
RECORD(BattleReward, engine::NoBase, assetType, id, value)
RECORD(BattleRewardBox, engine::NoBase, icon, rewards)
RECORD(BattleRewardBoxes, engine::NoBase, uid, coin, exp, heroExp, waves)
RECORD(GrowtCard, engine::NoBase, id, exp, reqExp, reqCoin, level, rateType, useCoin, hp, atk, spd,
       skillLevel, skillExp, possibility)
RECORD(GrowTutorSkill, engine::NoBase, id, skillExp, skillLevel, rateType, useCoin, possibility,
       passiveSkillIds)
RECORD(TutorLimitBreak, engine::NoBase, id, maxLevel, step, maxStep, useCoin, possibility, itemId, itemType,
       reqAmount)
RECORD(UserPortfolioJson, BaseJson, uid, maxHeroTeamScore, loginDays, continuousLogin, diamondLuckyDraw,
       maxHeroScore, tutorAlbumCount, tutorUsed, heroCount, growthGirlFriend, heroUsed, activeSkillCount,
       pvpCount, totalActiveSkillCount, maxCombo, bubbleCollect, totalGrowthGirlFd, totalHeroCount,
       levelMaxTutor, airRequestCount, multiplayCount, totalPvpCount, missionComplete, totalTutorCount,
       diamondPurchase, totalSoulroll, totalCoin, totalTutorSell, totalHeroSell, milestoneComplete, valid,
       maxDamage, selfIntroduction, favoriteCharacter, helperCharacter)
RECORD(CardJson::Data, engine::NoBase, tutor, heroes, tutors)
RECORD(CardJson, BaseJson, user, data, itemInventory, tutorInventory)
RECORD(ConfigJson::Data::SpecialDevice, engine::NoBase, deviceName, setting)
RECORD(ConfigJson::Data::LoadingConfig, engine::NoBase, imgSwitchTime, imgSwitchPath)
RECORD(ConfigJson::Data, engine::NoBase, downloadUrl, minVer, currentVer, verionKey, fileHash, bundlePaths,
       specialDevice, loadingConfig, landingBanners, abTests, parleySdkAppId, helpWebUrl,
       commercialTransactionsUrl, settlementOfFundsUrl)
RECORD(ConfigJson, BaseJson, data)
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
RECORD(LoginJson, GenericJson, data, userData)
RECORD(BindJson::Data, engine::NoBase, existAccount, existDevice, existLogin, uid, name, lastLogin, level,
       deviceModel, sessionId)
RECORD(BindJson, BaseJson, data, user)
RECORD(RegisterJson, BindJson)
RECORD(GetPortfolioJson, BaseJson, user, data)
RECORD(FavouriteJson, BaseJson, userData)
RECORD(CardNameChangeJson, BaseJson, user, heroInventory)
RECORD(ItemListJson::Data, engine::NoBase, shopItems)
RECORD(ItemListJson, BaseJson, data)
RECORD(MailBoxListJson::Data, engine::NoBase, rewards)
RECORD(MailBoxListJson, BaseJson, data)
RECORD(MailBoxClaimJson::Data, ContentJson, shopItems, claimedReward, rewards)
RECORD(MailBoxClaimJson, BaseJson, user, data, itemInventory, tutorInventory, heroInventory)
RECORD(MissionListJson::Data, engine::NoBase, missionGroups, missionProgress, missions, bingoGroups,
       bingoMissions, offerGroups, offerMissions)
RECORD(MissionListJson, GenericJson, data)
RECORD(MissionClaimJson::Data, ContentJson)
RECORD(MissionClaimJson, GenericJson, data)
RECORD(MissionClaimAllJson::Data, engine::NoBase, rewards, claimedMission, claimedProgress)
RECORD(MissionClaimAllJson, GenericJson, data)
RECORD(OfferHeroMissionClaimJson::Data, engine::NoBase, reward, offerMissions)
RECORD(OfferHeroMissionClaimJson, GenericJson, data)
RECORD(GrowthEnterJson::Data, engine::NoBase, story, storyHash)
RECORD(GrowthEnterJson, GenericJson, data)
RECORD(GrowthCompleteJson::Data, engine::NoBase, hero, tierPercentage)
RECORD(GrowthCompleteJson, GenericJson, data, userData)
RECORD(BattleEnterJson::WaveJson, engine::NoBase, enemy)
RECORD(BattleEnterJson::Data, engine::NoBase, teamPower, floor, waveList, floorHash, rewardBoxes)
RECORD(BattleEnterJson, BaseJson, user, data)
RECORD(GrowthBattleEnterJson::Data, BattleEnterJson::Data, challenge)
RECORD(GrowthBattleEnterJson, GenericJson, data)
RECORD(GrowthCardJson::Data, BattleEnterJson::Data, challenge, growthTutor, growthHero, growthTutorSkill,
       growthTutorLimitBreak)
RECORD(GrowthCardJson, GenericJson, data)
RECORD(PvpShuffleJson::Data, engine::NoBase, zones, floors, lastRefreshTime)
RECORD(PvpShuffleJson, GenericJson, data)
RECORD(PvpListRankJson::Data, engine::NoBase, top100, myRank)
RECORD(PvpListRankJson, BaseJson, data)
RECORD(HellListRankJson::Data, engine::NoBase, guildMemberRankings, topRankings, myGuildRankings)
RECORD(HellListRankJson, BaseJson, data)
RECORD(PvpListRewardJson::Data, engine::NoBase, userRank, scoreRewards, rankRewards)
RECORD(PvpListRewardJson, BaseJson, data)
RECORD(PvpContinueJson::Data, engine::NoBase, valid)
RECORD(PvpContinueJson, GenericJson, data)
RECORD(PvpFailJson::Data, engine::NoBase, zone, dungeonFloors)
RECORD(PvpFailJson, GenericJson, data)
RECORD(BattleCompleteJson::Data, engine::NoBase, isNewRecord, totalScore, rewardBoxes, floors, zones, zone,
       dungeonFloors, previousDungeonFloors, zoneCompleteReward, pvpScore, mainlineFloors, worlds,
       worldCompleteReward, firstCompleteReward, userExp)
RECORD(BattleCompleteJson::PvpScore, engine::NoBase, userRank, userScore, raiseScore, dropScore)
RECORD(BattleCompleteJson, GenericJson, data, userData)
RECORD(MainLineHelperJson::Data, engine::NoBase, helperList)
RECORD(MainLineHelperJson, GenericJson, data)
const engine::ClassInfo& FriendListJson::Data::Class() {
  // Written out because friend is a word of the language and can't name a member: the key friend
  // is tied to the member friends by hand, and the macros make the other four pairs. The name
  // carries the outer class too, as RECORD gives it for nested records. A new member whose name
  // equals its key goes into the FIELDS list.
  static const engine::ClassInfo info = engine::Describe<Data, engine::NoBase>(
      "FriendListJson::Data",
      {{"friend", &Data::friends}, EXPAND(FIELDS(Data, request, receive, blacklist, searchUserData))});
  return info;
}
// Bases can be several deep: DungeonEndJson adds userData to the data of DungeonStartJson, which
// stands on GenericJson and, through it, on BaseJson. A change to the list of GenericJson thus
// reaches each reply built on it.
RECORD(FriendListJson, GenericJson, data)
RECORD(DungeonStartJson::Data, engine::NoBase, zone, dungeonFloors, previousDungeonFloors, rewardBoxes)
RECORD(DungeonStartJson, GenericJson, data)
RECORD(DungeonEndJson, DungeonStartJson, userData)
RECORD(LuckyDrawListJson::Data, engine::NoBase, machines)
RECORD(LuckyDrawListJson, BaseJson, data)
RECORD(DrawCardJson::Data, engine::NoBase, machines, packs, bonus, heroes)
RECORD(DrawCardJson::CardPack, engine::NoBase, cardIds)
RECORD(DrawCardJson::CardData, engine::NoBase, id, tutorId)
RECORD(DrawCardJson, GenericJson, data)
RECORD(GuildListJson::Data, engine::NoBase, guilds)
RECORD(GuildListJson, BaseJson, data)
RECORD(GuildCreateJson::Data, engine::NoBase, guild, members)
RECORD(GuildCreateJson, GenericJson, data)
RECORD(GuildApplyJson::Data, engine::NoBase, guild, members)
RECORD(GuildApplyJson, GenericJson, data)
RECORD(GuildApplicantJson::Data, engine::NoBase, applications, guild, members)
RECORD(GuildApplicantJson, BaseJson, data)
RECORD(GuildUpdateJson::Data, engine::NoBase, guild, members)
RECORD(GuildUpdateJson, GenericJson, data)
RECORD(GuildAirListJson::Data, engine::NoBase, airRequests)
RECORD(GuildAirListJson, BaseJson, data, user, userData)
RECORD(GuildRequestAirJson::Data, engine::NoBase, airRequestExpireTime)
RECORD(GuildRequestAirJson, BaseJson, data)
RECORD(FBFriendListJson::Data, engine::NoBase, friends)
RECORD(FBFriendListJson, BaseJson, data)
RECORD(FBRequsetListJson::Data, engine::NoBase, requests)
RECORD(FBRequsetListJson, BaseJson, data)
RECORD(FBRequestSuccessJson::Data, engine::NoBase, appRequestIds)
RECORD(FBRequestSuccessJson, BaseJson, data)
RECORD(TutorStoryList::Data, engine::NoBase, characterStory)
RECORD(TutorStoryList, GenericJson, data)

}  // namespace Server::Json
