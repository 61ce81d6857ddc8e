/*
 * Lists the fields of the structs in the header, so that the tables of ReplyTable.h know which
 * members make up a record. RECORD serves the plain parts, which have no base, and REPLY serves
 * GenericJson, which names BaseJson as its own. A nested struct has its own entry, because the
 * outer one names just the member that holds it. The fields stand in the order in which the header
 * declares them.
 */
#include "data/player/PlayerReplies.h"

#include "server/ReplyTable.h"

namespace Server::Json {

// A field added to a struct in the header has to be named in its entry here as well: the macro
// sees just the names it is given and can't find the members by itself.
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
REPLY(GenericJson, BaseJson, settings, user, tutorInventory, heroInventory, itemInventory, missions,
      missionProgressStage, guilds, guildMembers)

}  // namespace Server::Json
