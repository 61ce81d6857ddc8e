/*
 * Holds the player's part of a reply as plain data, before the game's own classes read it. Numbers
 * mostly stay text here and are converted by the reader: UserInventory::UpdateBasic turns the two
 * capacities of UserJson into integers. GenericJson gathers the parts, and those that a reply may
 * leave out are optional or a TextList, so that a reader can tell an absent part from an empty one
 * and keep what it has.
 */
#pragma once

#include <optional>
#include <string>

#include "engine/objects/ClassInfo.h"
#include "server/BaseReply.h"
#include "server/TextList.h"

// The player's record, which many replies bring along.
namespace Server::Json {

// Numbers of the game that the server sets.
struct SettingJson {
  static const engine::ClassInfo& Class();
  // The two capacities also occur in UserJson, and UserInventory takes them from there, not from
  // here.
  std::string heroCapacity, tutorCapacity, diamondExtendInventory, diamondFloorRetry, diamondRestoreStamina,
      diamondRestoreTicket, pvpShuffleConsumeStamina, pvpShuffleSpan, pvpEnterFloorStamina,
      growthEnterFloorTicket, restoreStaminaTimespan, restoreTicketTimespan, userReport, buyTutorLimit,
      normalTutorEventBonus, rareTutorEventBonus, superRareTutorEventBonus, ultraRareTutorEventBonus,
      guildChatLink, multiplayRedirectLink, airRequestLimit;
};

// The player's record.
struct UserJson {
  struct NotificationList {
    static const engine::ClassInfo& Class();
    std::string newReward, newMessage, newFbRequest, newClaimableMission;
  };
  static const engine::ClassInfo& Class();
  std::string uid, name, email, statusCaption, tier, maxPvpDifficulty, pvpClass, previousPvpClass, created,
      updated, lastLogin, language, locale, timezone, loginCount, fbuid, coin, diamond, freeDiamond,
      iosPurchasedDiamond, androidPurchasedDiamond, diamondDrawTotal, fragment, teamSize, teamNumber,
      teamList, heroCount, tutorTeamList, currentStamina, maxStamina, lastStaminaRecharge, currentTicket,
      maxTicket, lastTicketRecharge, freeDrawCooldownTime, heroTeamList, lastCardRequestExpire, hasPassword,
      keyCode, heroCapacity, tutorCapacity, soulRoll, expRoll1, expRoll2, expRoll3, expRoll4, expRoll5,
      sessionId, announcementLink, growthRemainCount, pvpRemainCount, dailyUpdateExpire, teamName, teamPower,
      heroExp, level, reqExp, exp, friendCapacity, friendPoint, favoriteCharacter, helperCharacter,
      tutorialStep;
  // A number among texts: it needs the 0, since an int32_t without a start value would be
  // indeterminate where a string is simply empty.
  int32_t twitterConnect = 0;
  std::string nextRefreshTime, isRankUpdated, lastCheckRankingTime, serverTime, localDateTime;
  // Held by value, so it can be read without a test; its texts are empty until something fills
  // them.
  NotificationList notificationList;
  std::string tutorialFinished, vipExpiredTime;
};

// What the player has done and marked.
struct UserDataJson {
  struct Preference {
    static const engine::ClassInfo& Class();
    std::string bgmVolume, seVolume, voiceChatVolume, bgmEnabled, seEnabled, voiceChatEnabled, notification,
        growthDramaFastForward, voVolume, voEnabled;
  };
  static const engine::ClassInfo& Class();
  std::optional<Preference> preference;
  // Lists of unread texts. UserInventory::UpdateProtectedItemList reads favouriteTutors and
  // favouriteHeroes as one id per entry, and bookMarkHeroes as a hero's id with an icon.
  TextList airReceiverUid, favouriteTutors, favouriteHeroes, bookMarkHeroes, completedStory,
      completedMainlineFloor, userRewardHistory, completedDungeon, characterStoryProgress;
};

// The base of replies that change the player.
struct GenericJson : BaseJson {
  static const engine::ClassInfo& Class();
  std::optional<SettingJson> settings;
  std::optional<UserJson> user;
  // The inventories are lists of records that UserInventory::Setup reads; it leaves an inventory
  // alone when its list is absent.
  TextList tutorInventory, heroInventory, itemInventory, missions, missionProgressStage, guilds, guildMembers;
};

}  // namespace Server::Json
