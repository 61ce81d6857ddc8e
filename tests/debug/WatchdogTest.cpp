/*
 * Checks how the Watchdog writes its lines, how many it keeps and how its timers run. The tests
 * move a manual clock by hand and read the lines back from the single instance.
 */
#include <gmock/gmock.h>

#include "engine/scene/Time.h"
#include "foundation/system/Watchdog.h"

namespace {

using testing::HasSubstr;
using testing::MatchesRegex;

// The clock is set before the instance is made, so its first line carries 0.000. Resetting the
// globals gives the next test a new instance.
struct WatchdogTest : testing::Test {
  WatchdogTest() {
    engine::Time::SetClock(&clock);
    Watchdog::GetInstance();
  }
  ~WatchdogTest() override { engine::ResetGlobals(); }
  const std::string& Last() { return Watchdog::GetInstance()->lines().back(); }

  engine::ManualClock clock;
};

TEST_F(WatchdogTest, FormatsItsLines) {
  EXPECT_EQ(Last(), "[L](0.000) Application Start");
  clock.seconds = 12.3456;
  Watchdog::Log("next", Watchdog::Tag::State);
  EXPECT_EQ(Last(), "[L](12.346) <b><color=#00FF00>next</color></b>");
  // The braces must come out as they are, not be taken for a placeholder.
  Watchdog::LogError("{0}", Watchdog::Tag::API);
  EXPECT_EQ(Last(), "<color=#ff6699ff>[E](12.346) <color=#FFFF00>{0}</color>\n</color>");
  engine::Log::Warning("slow");
  EXPECT_EQ(Last(), "<color=yellow>[W](12.346) slow</color>");
  engine::Log::Write(engine::Log::Kind::Assert, "odd");
  EXPECT_EQ(Last(), "[L](12.346) odd");
  engine::Log::Exception("broken");
  EXPECT_THAT(Last(), HasSubstr("[X](12.346) broken\n"));
}

TEST_F(WatchdogTest, KeepsTheLastThousandLines) {
  for (int i = 1; i <= 1500; ++i) Watchdog::Log(std::to_string(i));
  const auto& lines = Watchdog::GetInstance()->lines();
  EXPECT_EQ(lines.size(), 1000u);
  // With the line written at the start there are 1501, and the last thousand begin with 501.
  EXPECT_THAT(lines.front(), HasSubstr(" 501"));

  // Moves time on in quarter seconds, logs a failed handshake and returns the size through the
  // reference taken above.
  auto Fail = [&](double second) {
    while (engine::Time::Now() < second) {
      clock.seconds += 0.25;
      engine::Time::Advance();
    }
    Watchdog::LogError("Handshake request failed with error 1");
    return lines.size();
  };
  EXPECT_EQ(Fail(29), 999u);
  EXPECT_EQ(Fail(31), 1000u);
  EXPECT_EQ(Fail(40), 999u);
  EXPECT_EQ(Fail(61.5), 1000u);
}

TEST_F(WatchdogTest, Timers) {
  // Reading an unknown timer gives 0 and also starts it, as the 1500 below shows.
  EXPECT_EQ(Watchdog::ReadTimer("a"), 0);
  clock.seconds += 1.5;
  Watchdog::LogTimer("a");
  EXPECT_THAT(Last(), HasSubstr("WT [a] time: 1500"));
  Watchdog::SetTimer("a");
  EXPECT_EQ(Watchdog::ReadTimer("a"), 0);
  // Timers follow the wall clock, so setting it shows although no seconds have passed.
  clock.startMilliseconds += 60'000;  // the player has set the clock
  EXPECT_EQ(Watchdog::ReadTimer("a"), 60'000);
}

}  // namespace
