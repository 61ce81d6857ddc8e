/*
 * Declares the answers the server gives on the way to a logged-in player. Scalar values are kept
 * as text and converted by whoever uses them, for example with MParser. A bind or register answer
 * supplies the uid and session that UserAccountManager logs in with, and the login answer is then
 * spread by ApplyLoginData.
 */
#pragma once

#include <optional>
#include <string>

#include "data/player/PlayerReplies.h"
#include "engine/objects/ClassInfo.h"
#include "server/BaseReply.h"
#include "server/TextList.h"

// The start of the game: its configuration, accounts and the login.
namespace Server::Json {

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

// One type serves the full login and the refresh; the `all` flag of ApplyLoginData decides how
// much of it is applied.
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
    // A TextList can be absent, which differs from being empty: ApplyLoginData skips `worlds` when
    // it is missing and puts an empty list in place of missing `abTests`.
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
    // Optional, so an answer without scores can be told from one whose scores are empty texts.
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
    // `existAccount` is turned into a bool for the listeners; `uid` and `sessionId` wait in the
    // manager until LoginAccount copies them into the account.
    std::string existAccount, existDevice, existLogin, uid, name, lastLogin, level, deviceModel, sessionId;
  };
  static const engine::ClassInfo& Class();
  Data data;
  std::optional<UserJson> user;
};

// Adds nothing to BindJson, so the new player's `uid` and `sessionId` are read from the same
// `data`.
struct RegisterJson : BindJson {
  static const engine::ClassInfo& Class();
};

}  // namespace Server::Json
