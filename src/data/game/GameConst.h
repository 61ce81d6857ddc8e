#pragma once

#include <string>
#include <string_view>

#include "data/game/GameEnums.h"
#include "foundation/numbers/Long.h"

namespace Game {

// Sizes and limits that never change.
namespace Const {
namespace Tier {
inline constexpr int32_t Count = 11;
}
namespace UserTeam {
inline constexpr int32_t TeamSize = 4, UserTeamSize = 3;
}
namespace UserTutorTeam {
inline constexpr int32_t TeamSize = 5;
}
namespace TutorScore {
inline constexpr int32_t Cool = 30, Friend = 70;
}
namespace Monster {
inline constexpr int32_t MaxSkillLevel = 10;
}
namespace Floor {
inline constexpr int32_t MissionCount = 3;
}
namespace DailyLoginReward {
inline constexpr int32_t RewardCount = 7;
}
namespace GP {
inline constexpr int32_t StatisticsEnemyIndex = 689;
}
namespace GuildChat {
// The sender of the chat's system messages.
inline constexpr std::string_view SystemMessageUid = "-sys01";
}  // namespace GuildChat

// Factors on every enemy; the debug pages change them.
struct GPSetting {
  static Long& enemyHPRate();
  static Long& enemySpeedRate();
};
}  // namespace Const

namespace Guild {
inline constexpr int32_t CreateGuildStoneNeed = 5;
}
namespace Tutorial {
inline constexpr int32_t GrowthStoryId = 999, GamePlaySeed = 999;
}  // namespace Tutorial

namespace Client {

// What the client finds wrong itself.
struct ErrorCode {
  static constexpr int32_t LACK_STAMINA = -1, LACK_TICKET = -2, LACK_DIAMOND = -3, LACK_COIN = -4,
                           LACK_EXP_ROLL = -5, LACK_FRAGMENT = -6, LACK_MAX_STAMINA = -10,
                           LACK_MAX_TICKET = -11, LACK_TUTOR = -12, LACK_GROWTH_ITEM = -13,
                           LACK_LUCKYDRAW_TICKET = -14, LACK_LUCKYDRAW_COIN = -15, LACK_LEVELUP_CARD = -16,
                           LACK_MAX_LEVELUP_CARD = -17, LACK_DUNGEON_KEY = -18, INVENTORY_FULL = -50,
                           EVENT_EXPIRED = -60, NOT_AVAILABLE = -70;

  // The localisation key of its text; empty for a number that is no code.
  static std::string_view ToLabel(int32_t errorCode);
};

}  // namespace Client

struct ConstExtensions {
  static PvpClass ClassDown(PvpClass grade);
  static PvpClass ClassUp(PvpClass grade);
  static ContentType ToContentType(ItemType itemType);
  static ItemType ToItemType(ContentType contentType);
};

}  // namespace Game

// The drawing orders of special views.
struct ConstValue {
  static constexpr int32_t BackGroundSortOrder = -5, MyPageSpainRootSortOrder = -4, DialogBaseSortOrder = 0,
                           WebDialogSortOrder = 3, loginBonuesSortORder = 3500, TutorialSortOrder = 3500,
                           HelperSortOrder = 4100, RewardDialogSortOrder = 4200, HeaderWebSortOrder = 5000,
                           LoadingSortORder = 6000;
};

struct GameConfig {
  enum GPType : int32_t { Normal = 0, NormalJP = 1, NormalJP_KX = 2, CircleGP_JP = 3, CircleGP_KX = 4 };

  // The play style of the bubble battle.
  static GPType& GamePlayType();

  static constexpr int32_t FacebookRequestExpireDuration = 28800, LocalNotificationCanUseExpiredTime = 30;

  // Whom the push and install-attribution services know the application as. Set for each deployment.
  static std::string GoogleCloudMessagingSenderID();
  static std::string TallyhookSDKKey();
  static std::string TallyhookAppId();
};
