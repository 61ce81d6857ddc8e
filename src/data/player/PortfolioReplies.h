/*
 * Holds a player's profile as it comes in a reply: the statistics sheet and, if given, the
 * player's record. The sheet stays text until UserPortfolio::FromJson reads it.
 */
#pragma once

#include <optional>
#include <string>

#include "data/player/PlayerReplies.h"
#include "engine/objects/ClassInfo.h"
#include "server/BaseReply.h"

// A player's profile.
namespace Server::Json {

// A player's statistics sheet.
struct UserPortfolioJson : BaseJson {
  static const engine::ClassInfo& Class();
  // Most are single numbers, but tutorUsed, heroCount, growthGirlFriend, heroUsed,
  // activeSkillCount and pvpCount each hold a whole list of card ids with counts.
  std::string uid, maxHeroTeamScore, loginDays, continuousLogin, diamondLuckyDraw, maxHeroScore,
      tutorAlbumCount, tutorUsed, heroCount, growthGirlFriend, heroUsed, activeSkillCount, pvpCount,
      totalActiveSkillCount, maxCombo, bubbleCollect, totalGrowthGirlFd, totalHeroCount, levelMaxTutor,
      airRequestCount, multiplayCount, totalPvpCount, missionComplete, totalTutorCount, diamondPurchase,
      totalSoulroll, totalCoin, totalTutorSell, totalHeroSell, milestoneComplete, valid, maxDamage,
      selfIntroduction, favoriteCharacter, helperCharacter;
};

struct GetPortfolioJson : BaseJson {
  static const engine::ClassInfo& Class();
  std::optional<UserJson> user;
  UserPortfolioJson data;
};

}  // namespace Server::Json
