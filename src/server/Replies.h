#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/objects/ClassInfo.h"

// The replies of the game server, as `engine::ReadJson` fills them. Most texts hold records whose fields are
// joined by '|'; the model's classes read those. A text that a reply lacks is empty; a list that it lacks is
// absent, which differs from an empty one.
namespace Server::Json {

using TextList = std::optional<std::vector<std::string>>;

// Why a request was refused.
struct ErrorDetailJson {
  static const engine::ClassInfo& Class();
  int32_t subcode = 0;
  std::string errorMessage;
  int32_t wait = 0;
  std::string displayMessage;
};

// What every reply carries.
struct BaseJson {
  static const engine::ClassInfo& Class();
  int32_t respond = 0;
  std::string result, serverTime;
  ErrorDetailJson errorDetail;
  std::string m_web_addr;  // the server layer puts the official site there where a reply names no page
  std::string phash;
};

// Numbers of the game that the server sets.
struct SettingJson {
  static const engine::ClassInfo& Class();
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
  int32_t twitterConnect = 0;
  std::string nextRefreshTime, isRankUpdated, lastCheckRankingTime, serverTime, localDateTime;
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
  TextList airReceiverUid, favouriteTutors, favouriteHeroes, bookMarkHeroes, completedStory,
      completedMainlineFloor, userRewardHistory, completedDungeon, characterStoryProgress;
};

// The base of replies that change the player.
struct GenericJson : BaseJson {
  static const engine::ClassInfo& Class();
  std::optional<SettingJson> settings;
  std::optional<UserJson> user;
  TextList tutorInventory, heroInventory, itemInventory, missions, missionProgressStage, guilds, guildMembers;
};

// Gained contents by kind; each text is an amount or a list of items.
struct ContentJson {
  static const engine::ClassInfo& Class();
  std::string coin, diamond, stamina, ticket, fragment, soulRoll, maxStamina, maxTicket, heroCapacity,
      growthItem, luckyDrawTicket, luckyDrawCoin, tutor, hero, levelUpItem, maxLevelUpItem, expRoll;
  TextList tutors, heroes, growthItems, claimedRewardIds;
  std::string consumeItem;
};

struct RewardBox {
  static const engine::ClassInfo& Class();
  std::string type, uid;
  std::vector<ContentJson> rewards;
};

struct BattleReward {
  static const engine::ClassInfo& Class();
  std::string assetType, id, value;
};

struct BattleRewardBox {
  static const engine::ClassInfo& Class();
  std::string icon;
  std::vector<BattleReward> rewards;
};

// What a battle can yield: boxes wave by wave.
struct BattleRewardBoxes {
  static const engine::ClassInfo& Class();
  std::string uid, coin, exp, heroExp;
  std::vector<BattleRewardBox> waves;
};

// A card after it was reinforced.
struct GrowtCard {
  static const engine::ClassInfo& Class();
  int32_t id = 0, exp = 0, reqExp = 0;
  std::string reqCoin;
  int32_t level = 0;
  std::string rateType;
  int32_t useCoin = 0, hp = 0, atk = 0, spd = 0, skillLevel = 0, skillExp = 0;
  std::string possibility;
};

// A tutor's skill after it was reinforced.
struct GrowTutorSkill {
  static const engine::ClassInfo& Class();
  int32_t id = 0, skillExp = 0, skillLevel = 0;
  std::string rateType;
  int32_t useCoin = 0;
  std::string possibility, passiveSkillIds;
};

struct TutorLimitBreak {
  static const engine::ClassInfo& Class();
  std::string id, maxLevel, step, maxStep, useCoin, possibility, itemId, itemType, reqAmount;
  bool is_possibility() const { return possibility == "true"; }
};

// A player's statistics sheet.
struct UserPortfolioJson : BaseJson {
  static const engine::ClassInfo& Class();
  std::string uid, maxHeroTeamScore, loginDays, continuousLogin, diamondLuckyDraw, maxHeroScore,
      tutorAlbumCount, tutorUsed, heroCount, growthGirlFriend, heroUsed, activeSkillCount, pvpCount,
      totalActiveSkillCount, maxCombo, bubbleCollect, totalGrowthGirlFd, totalHeroCount, levelMaxTutor,
      airRequestCount, multiplayCount, totalPvpCount, missionComplete, totalTutorCount, diamondPurchase,
      totalSoulroll, totalCoin, totalTutorSell, totalHeroSell, milestoneComplete, valid, maxDamage,
      selfIntroduction, favoriteCharacter, helperCharacter;
};

struct CardJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string tutor;
    TextList heroes, tutors;
  };
  static const engine::ClassInfo& Class();
  std::optional<UserJson> user;
  Data data;
  TextList itemInventory, tutorInventory;
};

struct ConfigJson : BaseJson {
  struct Data {
    struct SpecialDevice {
      static const engine::ClassInfo& Class();
      TextList deviceName, setting;
    };
    struct LoadingConfig {
      static const engine::ClassInfo& Class();
      std::string imgSwitchTime, imgSwitchPath;
    };
    static const engine::ClassInfo& Class();
    std::string downloadUrl, minVer, currentVer, verionKey, fileHash;
    TextList bundlePaths;
    SpecialDevice specialDevice;
    LoadingConfig loadingConfig;
    TextList landingBanners, abTests;
    std::string parleySdkAppId, helpWebUrl, commercialTransactionsUrl, settlementOfFundsUrl;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct LoginJson : GenericJson {
  struct DataJson {
    struct PvpScore {
      static const engine::ClassInfo& Class();
      std::string userRank, userScore, raiseScore, dropScore;
    };
    struct EventPvpScore {
      static const engine::ClassInfo& Class();
      std::string userRank, userScore;
    };
    static const engine::ClassInfo& Class();
    std::string isTestingUser, dailyFirstLogin, userReport;
    TextList banners, tutors, activeSkills, passiveSkills, bossActiveSkills, bossPassiveSkills, fbObjects,
        fbReplies;
    std::string dailyLoginReward, eventLoginReward, reverseLoginReward, currentDailyLoginReward;
    TextList claimedDailyLoginRewards;
    std::string currentEventLoginReward;
    TextList claimedEventLoginRewards;
    std::string currentReverseLoginReward;
    TextList claimedReverseLoginRewards, pvpRankingRewards;
    std::string diamondShopEvent, luckydrawEvent, normalPvpEndTime, normalPvpStartTime;
    TextList zones, floors, mainlineFloors, dungeonFloors, notification, growthStories, growthChapters,
        growthEventBonus, worlds, tutorBaseExpSettings, abTests, socialLinks, termsLinks, heroExpSettings,
        growthCard, growthCardRate, tutorSkillExpSettings, heros, tutorSellSettings, enemyActions,
        enemyConditionalActions, catchers;
    std::optional<PvpScore> pvpScore;
    std::optional<EventPvpScore> eventPvpScore;
  };
  static const engine::ClassInfo& Class();
  DataJson data;
  std::optional<UserDataJson> userData;
};

struct BindJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string existAccount, existDevice, existLogin, uid, name, lastLogin, level, deviceModel, sessionId;
  };
  static const engine::ClassInfo& Class();
  Data data;
  std::optional<UserJson> user;
};

struct RegisterJson : BindJson {
  static const engine::ClassInfo& Class();
};

struct GetPortfolioJson : BaseJson {
  static const engine::ClassInfo& Class();
  std::optional<UserJson> user;
  UserPortfolioJson data;
};

struct FavouriteJson : BaseJson {
  static const engine::ClassInfo& Class();
  std::optional<UserDataJson> userData;
};

struct CardNameChangeJson : BaseJson {
  static const engine::ClassInfo& Class();
  std::optional<UserJson> user;
  TextList heroInventory;
};

struct ItemListJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList shopItems;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct MailBoxListJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList rewards;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct MailBoxClaimJson : BaseJson {
  struct Data : ContentJson {
    static const engine::ClassInfo& Class();
    TextList shopItems, claimedReward, rewards;
  };
  static const engine::ClassInfo& Class();
  std::optional<UserJson> user;
  Data data;
  TextList itemInventory, tutorInventory, heroInventory;
};

struct MissionListJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList missionGroups, missionProgress, missions, bingoGroups, bingoMissions, offerGroups, offerMissions;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct MissionClaimJson : GenericJson {
  struct Data : ContentJson {
    static const engine::ClassInfo& Class();
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct MissionClaimAllJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::vector<ContentJson> rewards;
    TextList claimedMission, claimedProgress;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct OfferHeroMissionClaimJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::optional<ContentJson> reward;
    TextList offerMissions;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct GrowthEnterJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string story, storyHash;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct GrowthCompleteJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string hero, tierPercentage;
  };
  static const engine::ClassInfo& Class();
  Data data;
  std::optional<UserDataJson> userData;
};

struct BattleEnterJson : BaseJson {
  struct WaveJson {
    static const engine::ClassInfo& Class();
    TextList enemy;
  };
  struct Data {
    static const engine::ClassInfo& Class();
    std::string teamPower, floor;
    std::vector<BattleEnterJson::WaveJson> waveList;
    std::string floorHash;
    BattleRewardBoxes rewardBoxes;
  };
  static const engine::ClassInfo& Class();
  std::optional<UserJson> user;
  Data data;
};

struct GrowthBattleEnterJson : GenericJson {
  struct Data : BattleEnterJson::Data {
    static const engine::ClassInfo& Class();
    std::string challenge;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct GrowthCardJson : GenericJson {
  struct Data : BattleEnterJson::Data {
    static const engine::ClassInfo& Class();
    std::string challenge;
    GrowtCard growthTutor, growthHero;
    GrowTutorSkill growthTutorSkill;
    TutorLimitBreak growthTutorLimitBreak;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct PvpShuffleJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList zones, floors;
    std::string lastRefreshTime;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct PvpListRankJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList top100, myRank;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct HellListRankJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList guildMemberRankings, topRankings, myGuildRankings;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct PvpListRewardJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string userRank;
    TextList scoreRewards, rankRewards;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct PvpContinueJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string valid;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct PvpFailJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string zone;
    TextList dungeonFloors;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct BattleCompleteJson : GenericJson {
  struct PvpScore {
    static const engine::ClassInfo& Class();
    std::string userRank, userScore, raiseScore, dropScore;
  };
  struct Data {
    static const engine::ClassInfo& Class();
    std::string isNewRecord, totalScore;
    BattleRewardBoxes rewardBoxes;
    TextList floors, zones;
    std::string zone;
    TextList dungeonFloors, previousDungeonFloors;
    std::string zoneCompleteReward;
    std::optional<BattleCompleteJson::PvpScore> pvpScore;
    TextList mainlineFloors, worlds;
    std::string worldCompleteReward;
    TextList firstCompleteReward, userExp;
  };
  static const engine::ClassInfo& Class();
  Data data;
  std::optional<UserDataJson> userData;
};

struct MainLineHelperJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList helperList;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct FriendListJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList friends, request, receive, blacklist;  // "friend" in the reply
    std::string searchUserData;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct DungeonStartJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string zone;
    TextList dungeonFloors, previousDungeonFloors;
    std::vector<RewardBox> rewardBoxes;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct DungeonEndJson : DungeonStartJson {
  static const engine::ClassInfo& Class();
  std::optional<UserDataJson> userData;
};

struct LuckyDrawListJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList machines;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct DrawCardJson : GenericJson {
  struct CardData {
    static const engine::ClassInfo& Class();
    uint32_t id = 0;
    std::string tutorId;
  };
  struct CardPack {
    static const engine::ClassInfo& Class();
    std::vector<DrawCardJson::CardData> cardIds;
  };
  struct Data {
    static const engine::ClassInfo& Class();
    TextList machines;
    std::vector<DrawCardJson::CardPack> packs;
    std::optional<ContentJson> bonus;
    TextList heroes;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct GuildListJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList guilds;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct GuildCreateJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string guild;
    TextList members;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct GuildApplyJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string guild;
    TextList members;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct GuildApplicantJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList applications;
    std::string guild;
    TextList members;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct GuildUpdateJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string guild;
    TextList members;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct GuildAirListJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList airRequests;
  };
  static const engine::ClassInfo& Class();
  Data data;
  std::optional<UserJson> user;
  std::optional<UserDataJson> userData;
};

struct GuildRequestAirJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string airRequestExpireTime;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct FBFriendListJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList friends;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct FBRequsetListJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList requests;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct FBRequestSuccessJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList appRequestIds;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct TutorStoryList : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList characterStory;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

}  // namespace Server::Json
