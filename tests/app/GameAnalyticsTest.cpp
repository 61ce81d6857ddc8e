/*
 * Checks when the analytics name the player and what their events say. The first test asks for the
 * instance again after each change, as that is when the player gets named; the second reads the
 * events from the watchdog's lines.
 */
#include "app/GameAnalytics.h"
#include "app/SystemControl.h"
#include "data/Model.h"
#include "data/account/AccountReplies.h"
#include "data/player/UserProfileController.h"
#include "foundation/system/TallyhookWrapper.h"
#include "foundation/system/Watchdog.h"

namespace {

using GameAnalyticsTest = ModelTest;

TEST_F(GameAnalyticsTest, NamesThePlayerUnlessItIsSwitchedOff) {
  GameAnalytics::GetInstance();
  EXPECT_FALSE(TallyhookWrapper::IsSetUserId()) << "there is no player yet";
  UserProfileController::GetInstance()->UpdateLocalProfile({}, true);
  // The player is known by now, so it is the symbol alone that keeps the name back.
  SystemControl::GetInstance()->SetupDefineSymbolTable({"NO_TALLYHOOK|1"});
  GameAnalytics::GetInstance();
  EXPECT_FALSE(TallyhookWrapper::IsSetUserId());
  SystemControl::GetInstance()->SetupDefineSymbolTable({});
  GameAnalytics::GetInstance();
  EXPECT_TRUE(TallyhookWrapper::IsSetUserId());
}

TEST_F(GameAnalyticsTest, EventsNameTheirValues) {
  // Kept by reference, so that back() gives the event logged last.
  const auto& lines = Watchdog::GetInstance()->lines();
  GameAnalytics* analytics = GameAnalytics::GetInstance();
  analytics->LogEventPvpEnter(false, 1011, 101, Game::BattleType::MainLine, Game::ZoneType::MainLine);
  EXPECT_THAT(lines.back(),
              testing::ContainsRegex("af_pvp_enter.*af_zone_type.*MainLine.*af_floor_id.*1011"));
  // An item type is passed, but with false before it the event says null.
  analytics->LogEventTutorLevelUp(1001, 2, 30, false, Game::ItemType::LevelUpCard);
  EXPECT_THAT(lines.back(), testing::ContainsRegex("af_tutor_level_up.*af_item_type.*null"));
}

}  // namespace
