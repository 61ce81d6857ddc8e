// One player's life, from a fresh install on.
#include "support/Life.h"
#include "support/LongPlay.h"

namespace {

TEST(LifeLongPlay, APlayerGoesOnFromDayToDay) {
  TestServer server(Life::World());
  Player player(server);
  Life life(player, {});
  const int deeds = PlaySize(15, 1500);
  for (int deed = 0; deed < deeds && !life.HasFinishedMainLine(); ++deed) ASSERT_TRUE(life.DoesNext());
}

}  // namespace
