#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "data/cards/CardReplies.h"
#include "screens/adventure/Traveller.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "story/Reader.h"
#include "support/LongPlay.h"
#include "support/RestlessPlayer.h"

namespace {

constexpr const char* Picker = "CharaStoryInventoryView | header back footer";
constexpr const char* List = "CharaScenarioMainView | header back footer";

bool IsTold() {
  return DramaView::Open() && CV::ViewController::GetInstance()->topView() == DramaView::Open();
}

// Taps through the story that has just been asked for, and gives the first answer.
testing::AssertionResult Reads(Traveller& player) {
  if (!player.GetDrive().WaitFor(IsTold)) return testing::AssertionFailure() << "no story begins";
  for (int taps = 0; taps < 1000 && IsTold(); ++taps) {
    if (std::vector<std::string> answers = Reader::Answers(); !answers.empty()) player.Taps(answers[0]);
    if (IsTold()) DramaView::Open()->OnClickScreen();
    player.Waits(0.1);
  }
  player.Settles();
  return IsTold() ? testing::AssertionFailure() << "it doesn't end" : testing::AssertionSuccess();
}

void OpensPicker(Traveller& player) {
  player.OpensWorldTab();
  player.TapsAndSettles("ストーリー");
}

void PicksFirst(Traveller& player) {
  player.GetDrive().Tap(engine::Vector2{88, 836});
  player.Waits(3);
}

TEST(StoryRoads, AStoryFloorGivesItsRewardOnceWhetherReadOrSkipped) {
  TestServer server;
  Traveller player(server, {.cleared = "1015"});
  player.skipsStories = false;
  const auto diamonds = LocalPlayer::Profile().diamonds();
  player.OpensWorldTab();
  player.OpensWorld();
  player.Taps("丘のむこうのけむり");
  ASSERT_TRUE(player.Sees("ページ、一まいめなの"));
  player.Waits(2);
  EXPECT_PICTURE("story/of_a_stage", player.Picture());
  ASSERT_TRUE(Reads(player));
  player.Waits(5);
  EXPECT_PICTURE("story/reward", player.Picture());
  player.PressesAndSettles("Btns/BTN_Ok");
  const auto rewarded = LocalPlayer::Profile().diamonds();
  EXPECT_GT(rewarded, diamonds);

  player.Settles();
  player.Taps("丘のむこうのけむり");
  player.Taps("スキップ");
  player.Taps("OK");
  player.Waits(3);
  player.Settles();
  EXPECT_EQ(player.Page(), player.Selection);
  EXPECT_EQ(LocalPlayer::Profile().diamonds(), rewarded);
}

TEST(StoryRoads, ATutorsStoriesAreListedReadAndOpenedByLevels) {
  TestServer server;
  Traveller player(server, {.gets = "70,10,11 1,90000,"});
  player.skipsStories = false;
  OpensPicker(player);
  EXPECT_PICTURE("story/picker", player.Picture());
  server.Set("fault", "drop tutor/story_list 1");
  PicksFirst(player);
  player.TapsAndSettles("もう一度");
  EXPECT_EQ(player.Page(), List);
  EXPECT_PICTURE("story/list", player.Picture());

  player.Taps("？？？");
  EXPECT_TRUE(player.Sees("レベルを10まで"));
  player.TapsAndSettles("OK");
  player.Taps("ことしの新作");
  ASSERT_TRUE(player.GetDrive().WaitFor(IsTold));
  player.Waits(3);
  EXPECT_PICTURE("story/of_a_tutor", player.Picture());
  ASSERT_TRUE(Reads(player));
  EXPECT_EQ(player.Page(), List);
  player.GoesBack();
  EXPECT_EQ(player.Page(), Picker);
  PicksFirst(player);
  EXPECT_EQ(player.Page(), List);
  player.GoesBack(false);
  player.GoesBack(false);
  EXPECT_EQ(player.Page(), player.Hub);
  player.TapsAndSettles("ストーリー");
  player.GoesBack();
  EXPECT_EQ(player.Page(), player.Hub);

  API::GrowthTutor(1001, API::ItemCounts{{11, 10}}, false, [](const auto& reply) {
    LocalPlayer::Profile().inventory.UpdateTutorEX(reply.tutorInventory);
  });
  player.Settles();
  player.TapsAndSettles("ストーリー");
  PicksFirst(player);
  EXPECT_TRUE(player.Sees("ひみつの特訓", 0));
}

TEST(StoryRoadsLongPlay, ARestlessPlayerNeverGetsStuck) {
  TestServer server;
  Traveller player(server, {.phone = {.draws = false}});
  player.skipsStories = false;
  auto enter = [&] {
    OpensPicker(player);
    PicksFirst(player);
  };
  RestlessPlayer restless(player.GetDrive(), {.enter = enter, .stepsOfVisit = 30});
  EXPECT_TRUE(restless.Plays(PlaySize(30, 2000)));
}

}  // namespace
