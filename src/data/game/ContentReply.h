#pragma once

#include <string>

#include "engine/objects/ClassInfo.h"
#include "server/TextList.h"

namespace Server::Json {

// Gained contents by kind; each text is an amount or a list of items.
struct ContentJson {
  static const engine::ClassInfo& Class();
  std::string coin, diamond, stamina, ticket, fragment, soulRoll, maxStamina, maxTicket, heroCapacity,
      growthItem, luckyDrawTicket, luckyDrawCoin, tutor, hero, levelUpItem, maxLevelUpItem, expRoll;
  TextList tutors, heroes, growthItems, claimedRewardIds;
  std::string consumeItem;
};

}  // namespace Server::Json
