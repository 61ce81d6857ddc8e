/*
 * Lists the fields of the two profile replies for the reply tables. Both name BaseJson as their
 * base, also the statistics sheet that lies inside the other, and a new field must be added here
 * and in the header.
 */
#include "data/player/PortfolioReplies.h"

#include "server/ReplyTable.h"

namespace Server::Json {

REPLY(UserPortfolioJson, BaseJson, uid, maxHeroTeamScore, loginDays, continuousLogin, diamondLuckyDraw,
      maxHeroScore, tutorAlbumCount, tutorUsed, heroCount, growthGirlFriend, heroUsed, activeSkillCount,
      pvpCount, totalActiveSkillCount, maxCombo, bubbleCollect, totalGrowthGirlFd, totalHeroCount,
      levelMaxTutor, airRequestCount, multiplayCount, totalPvpCount, missionComplete, totalTutorCount,
      diamondPurchase, totalSoulroll, totalCoin, totalTutorSell, totalHeroSell, milestoneComplete, valid,
      maxDamage, selfIntroduction, favoriteCharacter, helperCharacter)
REPLY(GetPortfolioJson, BaseJson, user, data)

}  // namespace Server::Json
