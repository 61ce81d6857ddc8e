/*
 * Checks that a tutor's stories open by the highest level reached, even after the tutor is sold.
 * The server starts new players with tutor 1003 at level 10; the test sells it before reading the
 * stories and the progress told at login.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "services/GameClient.h"

namespace {

using testing::Contains;
using testing::ElementsAre;

std::vector<std::string> StoriesOf(GameClient& player, const char* tutor) {
  return player.LastCall("tutor/story_list", {{"tutorId", tutor}})["data"]["characterStory"];
}

TEST(TutorStories, TheyOpenWithTheHighestLevelWhichASaleKeeps) {
  ServerProcess server{{}, {"--set", "newPlayer.more=20,1,1003", "--set", "newPlayer.levels=1003:10"}};
  GameClient player(server);
  player.RegisterAndLogin("ルル");
  ASSERT_EQ(Respond(player.AccountCall("v2/tutor/batch_sell", {{"tutorIds", "1003"}})), 1);

  // The seventh field is the level needed and the last tells whether the story is open: level 10
  // opens those of 1 and 10, while that of 30 hides its title.
  EXPECT_THAT(StoriesOf(player, "1003"), ElementsAre("200031|夏のスケート場|1003||0|200031|1||1",
                                                     "200032|おこりかた教室|1003||0|200032|10||1",
                                                     "200033|？？？ Lv.30|1003||0|200033|30||0"));
  EXPECT_THAT(StoriesOf(player, "7"), testing::IsEmpty());
  const std::vector<std::string> levels = player.LastCall("user/login")["userData"]["characterStoryProgress"];
  EXPECT_THAT(levels, Contains("1003|10"));
  EXPECT_THAT(levels, Contains("1001|1"));
}

}  // namespace
