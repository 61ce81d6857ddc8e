// Every frame is drawn, as it is for a player, and now and then the screen is compared with itself built
// anew.

#include "support/BuiltAnew.h"
#include "support/LongPlay.h"
#include "support/Player.h"
#include "support/RestlessPlayer.h"

TEST(BuiltAnewLongPlay, NoScreenShowsLeftoversOfEarlierFrames) {
  TestServer server;
  Player player(server, {.gets = "1,50000, 2,300, 20,3,1003 20,2,1004 30,2,4003"});
  Drive& drive = player.GetDrive();
  drive.beforeFrame = [] { engine::Window::SetDrawing(true); };
  RestlessPlayer restless(drive, {.skill = [&drive] {
                            EXPECT_TRUE(LooksBuiltAnew(drive));
                            return false;
                          }});
  EXPECT_TRUE(restless.Plays(PlaySize(20, 1500)));
}
