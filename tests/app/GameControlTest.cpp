/*
 * Checks that the login expires when the daily timer runs out, and which changes of state it then
 * interrupts.
 */
#include <gtest/gtest.h>

#include "app/GameControl.h"
#include "foundation/time/ServerTime.h"
#include "support/ScreenDrive.h"

namespace {

using State = IGameState::State;

TEST(GameControl, LeadsThroughTheLoginOnceTheDayIsOver) {
  ScreenDrive drive({.draws = false});
  Common::ServerTime::UpdateServerTime(1'700'000'000);
  drive.Frame();
  auto control = GameControl::GetInstance();
  EXPECT_FALSE(control->IsUserLoginExpired()) << "unknown before the first login";
  control->SetDailyUpdateTimer(60);
  // One second before the end nothing is interrupted; three seconds later, at 62 of 60, the way to
  // the shop is.
  drive.Run(59);
  EXPECT_FALSE(control->ShouldInterrupt(State::MyPageMainState, State::ShopMainState));
  drive.Run(3);
  EXPECT_TRUE(control->ShouldInterrupt(State::MyPageMainState, State::ShopMainState));
  for (State state : {State::GameplayState, State::MainMapState, State::DownloadState, State::GrowthState})
    EXPECT_FALSE(control->ShouldInterrupt(State::MyPageMainState, state));
  control->SetDailyUpdateTimer(60);
  EXPECT_FALSE(control->IsUserLoginExpired());
  // A timer of 0 has run out at once, without a frame in between.
  control->SetDailyUpdateTimer(0);
  EXPECT_TRUE(control->IsUserLoginExpired());
}

}  // namespace
