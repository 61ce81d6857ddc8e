// Every frame is drawn, as it is for a player, and now and then the screen is compared with itself built
// anew.

#include "support/Adventurer.h"
#include "support/BuiltAnew.h"
#include "support/LongPlay.h"
#include "support/RestlessPlayer.h"

TEST(BuiltAnewLongPlay, NoScreenShowsLeftoversOfEarlierFrames) {
  TestServer server;
  Adventurer player(server, {.gets = "1,50000, 2,300, 20,3,1003 20,2,1004 30,2,4003"});
  Drive& drive = player.GetDrive();
  drive.beforeFrame = [] { engine::Window::SetDrawing(true); };
  int visits = 0;
  auto enter = [&] {
    if (visits++ % 2) player.Enters(1011);  // films in a battle show other layers too
  };
  RestlessPlayer restless(drive, {.enter = enter, .skill = [&drive] {
                                    EXPECT_TRUE(LooksBuiltAnew(drive));
                                    return false;
                                  }});
  EXPECT_TRUE(restless.Plays(PlaySize(20, 1500)));
}
