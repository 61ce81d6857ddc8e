/*
 * Checks the calls that run with the frames: delayed calls, callbacks for each frame, actions that
 * fire once at an event, and the frame time itself. The fixture sets a manual clock before it
 * creates the driver object, so time passes only when a test moves it. Frame clears the heard
 * numbers, moves the clock, runs one engine frame and returns what was called in it. The default
 * step of 0.125 s is exact in binary, which lets tests meet a deadline precisely.
 */
#include <gmock/gmock.h>

#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"
#include "foundation/events/RoutineControl.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/time/TimeControl.h"
#include "support/ScreenDrive.h"

namespace {

using engine::Action;
using testing::ElementsAre;

struct UpdateControlTest : testing::Test {
  UpdateControlTest() {
    engine::Time::SetClock(&clock);
    auto object = engine::SceneObject::Create("driver");
    object->AddComponent<TimeControl>();
    object->AddComponent<UpdateControl>();
  }
  ~UpdateControlTest() override { engine::Engine::Stop(); }

  std::vector<int> Frame(double seconds = 0.125) {
    heard.clear();
    clock.seconds += seconds;
    engine::Engine::RunFrame();
    return heard;
  }
  Action<> Say(int number) {
    return [this, number] { heard.push_back(number); };
  }

  engine::ManualClock clock;
  std::vector<int> heard;
};

// Calls run in the order of their due times, and those due at the same time in the order they were
// added. A delay of 0 or less is due in the next frame. The calls for 0.25 s miss the second
// frame, which comes exactly then, and run in the third.
TEST_F(UpdateControlTest, DelayedCallsRunOnceAfterTheirTime) {
  UpdateControl::CallFuncAfter(Say(3), 0.25);
  UpdateControl::CallFuncAfter(Say(1), 0);
  UpdateControl::CallFuncAfter(Say(4), 0.25);
  UpdateControl::CallFuncAfter(Say(0), -1);
  UpdateControl::CallFuncAfter(Say(2), 0.1);
  EXPECT_THAT(Frame(), ElementsAre(0, 1, 2));
  EXPECT_THAT(Frame(), ElementsAre());  // exactly their time is not yet after it
  EXPECT_THAT(Frame(), ElementsAre(3, 4));
  EXPECT_THAT(Frame(), ElementsAre());
}

// The first call adds itself again with a time already past, yet must wait for the next frame, or
// the frame would never end. It also removes a call due in the same frame, which then doesn't run.
TEST_F(UpdateControlTest, DelayedCallsMayChangeTheirList) {
  Action<> again;
  Action<> other = Say(1);
  again = [&] {
    heard.push_back(0);
    UpdateControl::CallFuncAfter(again, -1);
    UpdateControl::RemoveCallFunc(other);
  };
  UpdateControl::CallFuncAfter(again, 0);
  UpdateControl::CallFuncAfter(other, 0);
  UpdateControl::CallFuncAfter(Say(2), 0);
  EXPECT_THAT(Frame(), ElementsAre(0, 2));
  EXPECT_THAT(Frame(), ElementsAre(0));
  // Due earlier than the repeated call at -1, so it empties the list before that one gets its
  // turn.
  UpdateControl::CallFuncAfter([] { UpdateControl::EmptyEvent(); }, -2);
  EXPECT_THAT(Frame(), ElementsAre());
  EXPECT_THAT(Frame(), ElementsAre());
}

// An action added twice runs twice per frame, and Remove takes away one of the two. Late callbacks
// follow the normal ones.
TEST_F(UpdateControlTest, CallbacksForEveryFrame) {
  Action<> act = Say(1);
  UpdateControl::myEvent->Add(act);
  UpdateControl::myEvent->Add(act);
  UpdateControl::lateUpdateEvent->Add(Say(2));
  float blink = -1;
  UpdateControl::halfSecFlashEvent->Add([&](float value) { blink = value; });
  EXPECT_THAT(Frame(), ElementsAre(1, 1, 2));
  EXPECT_FLOAT_EQ(blink, 1);
  UpdateControl::myEvent->Remove(act);
  EXPECT_THAT(Frame(), ElementsAre(1, 2));
  EXPECT_NEAR(blink, 0.5, 1e-6);
  UpdateControl::EmptyEvent();
  EXPECT_THAT(Frame(), ElementsAre());
  EXPECT_FLOAT_EQ(*UpdateControl::halfSecFlashVal, blink);  // nobody hears it any more
}

// The action hears the 5 but not the 6. The returned key takes a waiting action out before the
// event comes, so no -5 is heard.
TEST_F(UpdateControlTest, CallOnceAtTheNextEvent) {
  SkillCompRegistry registry;
  GP::GPEvent<int> event(registry, 20);
  UpdateControl::CallOnceAt(event, [&](int n) { heard.push_back(n); });
  engine::Identity key = UpdateControl::CallOnceAt(event, [&](int n) { heard.push_back(-n); });
  event.Remove(key);
  event.Invoke(5);
  event.Invoke(6);
  EXPECT_THAT(heard, ElementsAre(5));
}

// Sides of 3 to 4 turn the picture, sides of 9 to 16 don't. RoutineControl must be there in both
// cases.
TEST(AutoInitGP, PicturesTurnOnTabletsOnly) {
  for (auto [width, height, turns] : {std::tuple(1536, 2048, true), {1080, 1920, false}}) {
    ScreenDrive drive({.width = width, .height = height, .draws = false});
    EXPECT_EQ(engine::Window::Turns(), turns);
    EXPECT_TRUE(RoutineControl::instance());
  }
}

TEST_F(UpdateControlTest, TheFrameTimeHoldsAPause) {
  Frame();
  engine::Scene::SetPaused(true);
  clock.seconds += 2.5;
  engine::Scene::SetPaused(false);
  // The frame of 0.125 s and the pause of 2.5 s add up right after the pause, before another frame
  // has run.
  EXPECT_FLOAT_EQ(TimeControl::deltaTime(), 2.625);
  // The clock stands still here, yet 2.5 s have passed since the last frame; the time given for
  // this one is a third of a second.
  Frame(0);
  EXPECT_FLOAT_EQ(TimeControl::deltaTime(), 2.5f / 2.5f / 3);
}

}  // namespace
