/*
 * Feeds scripted touches, keys and typed text into Input and looks at what it shows after each
 * frame. Events wait in the source until Engine::RunFrame takes them in. Input is static and
 * shared by the tests, so each sets its own source and stops the engine at the end.
 */
#include <gmock/gmock.h>

#include "engine/input/Input.h"
#include "engine/input/ScriptedInput.h"
#include "engine/scene/Engine.h"

namespace engine {
namespace {

using testing::ElementsAre;

class InputTest : public testing::Test {
 protected:
  void SetUp() override { Input::SetSource(source); }
  void TearDown() override { Engine::Stop(); }

  std::vector<Touch::Phase> NextPhases() {
    Engine::RunFrame();
    std::vector<Touch::Phase> phases;
    for (const Touch& touch : Input::Touches()) phases.push_back(touch.phase);
    return phases;
  }

  std::shared_ptr<ScriptedInput> source = std::make_shared<ScriptedInput>();
};

TEST_F(InputTest, EvenTheShortestTouchGoesThroughItsPhases) {
  source->Press({10, 20});
  source->Move({13, 24});
  source->Release({15, 24});
  // Pressed before any frame has run, yet it has to wait until the first touch has shown its end.
  source->Press({50, 50});
  EXPECT_THAT(NextPhases(), ElementsAre(Touch::Began));
  EXPECT_EQ(Input::Touches()[0].position, Vector2(10, 20));
  EXPECT_THAT(NextPhases(), ElementsAre(Touch::Ended));
  // Counted from the place shown in the last frame: 15 - 10 and 24 - 20, with the move between
  // taken in.
  EXPECT_EQ(Input::Touches()[0].moved, Vector2(5, 4));
  EXPECT_THAT(NextPhases(), ElementsAre(Touch::Began));
  EXPECT_EQ(Input::PointerPosition(), Vector2(50, 50));
  EXPECT_THAT(NextPhases(), ElementsAre(Touch::Stationary));
  source->Cancel({50, 50});
  EXPECT_THAT(NextPhases(), ElementsAre(Touch::Canceled));
  EXPECT_THAT(NextPhases(), ElementsAre());
}

TEST_F(InputTest, WithoutMultiTouchOnlyTheFirstFingerCounts) {
  Input::SetMultiTouch(false);
  source->Press({1, 1}, 3);
  source->Press({9, 9}, 4);
  NextPhases();
  // The second finger doesn't take over when the first is lifted; it stays ignored up to its own
  // release.
  source->Move({8, 8}, 4);
  source->Release({1, 1}, 3);
  EXPECT_THAT(NextPhases(), ElementsAre(Touch::Ended));
  EXPECT_EQ(Input::PointerPosition(), Vector2(1, 1));
  source->Release({8, 8}, 4);
  EXPECT_THAT(NextPhases(), ElementsAre());

  Input::SetMultiTouch(true);
  source->Press({1, 1}, 3);
  source->Press({9, 9}, 4);
  EXPECT_THAT(NextPhases(), ElementsAre(Touch::Began, Touch::Began));
}

TEST_F(InputTest, KeysAndTypingKeepTheirOrder) {
  source->Type("あ");
  source->PressKey(Key::Backspace);
  source->Type("い");
  source->Compose("うえ");
  Engine::RunFrame();
  ASSERT_EQ(Input::TypedNow().size(), 3u);
  EXPECT_EQ(Input::TypedNow()[1].key, Key::Backspace);
  EXPECT_EQ(Input::TypedNow()[2].text, "い");
  EXPECT_EQ(Input::Composition(), "うえ");
  EXPECT_TRUE(Input::WentDown(Key::Backspace));
  // Down and up again within one frame: the press is still reported, though the key isn't held.
  EXPECT_FALSE(Input::Held(Key::Backspace));
  // Typed text ends the composition, and a key press is reported for one frame only.
  source->Type("上");
  Engine::RunFrame();
  EXPECT_EQ(Input::Composition(), "");
  EXPECT_FALSE(Input::WentDown(Key::Backspace));
}

TEST_F(InputTest, AnotherSourceCancelsWhatIsUnderWay) {
  source->Press({5, 5});
  NextPhases();
  Input::SetSource(std::make_shared<ScriptedInput>());
  // The new source has no touch to report, so the cancel comes from the change itself.
  EXPECT_THAT(NextPhases(), ElementsAre(Touch::Canceled));
}

}  // namespace
}  // namespace engine
