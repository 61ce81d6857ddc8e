/*
 * Plays stored battles again and expects each to go as recorded; one of them also runs with
 * drawing switched on at every fiftieth frame and with its own random seed.
 */
#include <cstdlib>
#include <filesystem>

#include "support/RecordedBattle.h"

class RecordedBattleTest : public testing::TestWithParam<std::string> {};

TEST_P(RecordedBattleTest, GoesAsItWent) {
  // Done before the object below is built, so that the replay starts from the new recording.
  if (std::getenv("ORLUNDE_RECORD_BATTLES")) RecordedBattle(GetParam()).Record();
  RecordedBattle recording(GetParam());
  TestBattle battle(recording.config());
  EXPECT_TRUE(recording.Replay(battle));
}

INSTANTIATE_TEST_SUITE_P(RecordedBattles, RecordedBattleTest, testing::ValuesIn(RecordedBattle::All()),
                         [](const auto& path) { return std::filesystem::path(path.param).stem().string(); });

TEST(RecordedBattleOnScreenTest, NeitherDrawingNorSparklesChangeIt) {
  RecordedBattle recording("tests/battle/recordings/defeat.battle");
  TestBattle battle(recording.config(), {});
  engine::Random::Seed(99);
  int frame = 0;
  EXPECT_TRUE(recording.Replay(battle, [&frame] { engine::Window::SetDrawing(++frame % 50 == 0); }));
}
