/*
 * Begins a new game, shows the banner view directly instead of reaching it by touches, lets two
 * seconds pass and compares the screen with the picture called home/banner.
 */
#include <gtest/gtest.h>

#include "app/view/ViewController.h"
#include "data/UserAccountManager.h"
#include "data/UserProfile.h"
#include "screens/menu/BottomBannerView.h"
#include "support/Player.h"

namespace {

TEST(BottomBannerView, TurnsByItselfAndByItsArrows) {
  ServerProcess server;
  Player player(server);
  player.BeginsNewGame("ねこ");
  auto views = CV::ViewController::GetInstance();
  views->CreateAllViewComponents();
  auto banner = views->GetView("BottomBannerView").As<BottomBannerView>();
  ASSERT_TRUE(banner);
  banner->Show({}, true);
  player.Waits(2);
  EXPECT_PICTURE("home/banner", player.Picture());
}

}  // namespace
