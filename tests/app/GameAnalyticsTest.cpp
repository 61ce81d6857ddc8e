#include "app/GameAnalytics.h"
#include "app/SystemControl.h"
#include "data/Model.h"
#include "data/player/UserProfileController.h"
#include "foundation/system/TallyhookWrapper.h"

namespace {

using GameAnalyticsTest = ModelTest;

TEST_F(GameAnalyticsTest, NamesThePlayerUnlessItIsSwitchedOff) {
  GameAnalytics::GetInstance();
  EXPECT_FALSE(TallyhookWrapper::IsSetUserId()) << "there is no player yet";
  UserProfileController::GetInstance()->UpdateLocalProfile({}, true);
  SystemControl::GetInstance()->SetupDefineSymbolTable({"NO_TALLYHOOK|1"});
  GameAnalytics::GetInstance();
  EXPECT_FALSE(TallyhookWrapper::IsSetUserId());
  SystemControl::GetInstance()->SetupDefineSymbolTable({});
  GameAnalytics::GetInstance();
  EXPECT_TRUE(TallyhookWrapper::IsSetUserId());
}

}  // namespace
