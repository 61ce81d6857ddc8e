#include <gmock/gmock.h>

#include "app/state/GameStateController.h"
#include "frontend2/KOVAState.h"
#include "frontend2/header/KOVAHeader.h"
#include "screens/menu/frame/FooterView.h"
#include "support/Player.h"

namespace {

TEST(Home, IsAPlace) {
  TestServer server;
  Player player(server, {});
  player.Waits(1);
  EXPECT_PICTURE("home/home", player.Picture());

  player.Opens("KOVAState");
  KOVAView::Current()->SetBackButton(true, {});
  FooterView::Get()->SelectTap(FooterView::Tap::Gacha);
  EXPECT_PICTURE("home/frame", player.Picture());
}

}  // namespace
