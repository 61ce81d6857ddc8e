/*
 * Listens to the log and checks which lines arrive, when, and with what details. Lines from the
 * main thread are heard at once, those of other threads when the next frame runs. The listener is
 * an action bound to the fixture, and resetting the globals afterwards keeps subscriptions from
 * reaching the next test.
 */
#include <gmock/gmock.h>

#include <thread>
#include <vector>

#include "engine/objects/Global.h"
#include "engine/platform/Log.h"
#include "engine/scene/Engine.h"

using namespace engine;
using testing::ElementsAre;

namespace {

class LogTest : public testing::Test, public Owner {
 protected:
  LogTest() { Log::Subscribe(hear); }
  ~LogTest() override { ResetGlobals(); }

  void Hear(const Log::Line& line) {
    lines.push_back(line);
    texts.push_back(line.text);
  }

  // Kept as a member so that the same binding can be used to unsubscribe.
  const Action<const Log::Line&> hear{this, &LogTest::Hear};
  std::vector<Log::Line> lines;
  std::vector<std::string> texts;
};

TEST_F(LogTest, OtherThreadsAreHeardWithTheNextFrame) {
  // The join makes sure this line is logged first, and yet it is heard second.
  std::thread([] { Log::Warning("from afar"); }).join();
  Log::Info("from here");
  EXPECT_THAT(texts, ElementsAre("from here"));
  Engine::RunFrame();
  EXPECT_THAT(texts, ElementsAre("from here", "from afar"));
  EXPECT_EQ(lines[1].kind, Log::Kind::Warning);
}

TEST_F(LogTest, AnErrorInACallbackComesWithTheCallsThatLedToIt) {
  ActionList<> clicked;
  // at() throws for the empty vector, and the list turns the exception into a log line. The trace
  // must begin where it was thrown, inside the C++ library, and not where it was caught.
  clicked.Add([] { std::vector<int>().at(3); });
  clicked();
  ASSERT_EQ(lines.size(), 1u);
  EXPECT_EQ(lines[0].kind, Log::Kind::Exception);
  EXPECT_THAT(lines[0].text, testing::HasSubstr("vector"));
  EXPECT_THAT(lines[0].stackTrace, testing::HasSubstr("libstdc++"));
  EXPECT_THAT(lines[0].stackTrace, testing::HasSubstr("engine_tests"));
}

TEST_F(LogTest, AListenerThatLogsIsNotCalledForThat) {
  // Without the rule this would call itself endlessly. The inner line doesn't reach the other
  // listener either.
  Log::Subscribe([](const Log::Line&) { Log::Error("again"); });
  Log::Info("once");
  EXPECT_THAT(texts, ElementsAre("once"));
}

TEST_F(LogTest, IsSilentWhileSwitchedOff) {
  testing::internal::CaptureStderr();
  Log::SetEnabled(false);
  Log::Error("unheard");
  Log::SetEnabled(true);
  // The listener was still there for the first error, so its empty list shows that switching off
  // silences listeners as well as the printed output.
  Log::Unsubscribe(hear);
  Log::Error("printed");
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "error: printed\n");
  EXPECT_THAT(texts, ElementsAre());
}

}  // namespace
