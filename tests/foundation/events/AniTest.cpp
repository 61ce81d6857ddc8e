/*
 * Checks animations that hand the values of curves to a callback, frame by frame. UpdateControl
 * drives them: each Run moves the manual clock and lets the engine run frames, and the fixture
 * records the last value and the number of end calls. Play hands over the first value at once,
 * later ones come with the frames, and the end action follows the last. The driver keeps playing
 * animations alive, so callers needn't hold them.
 */
#include <gtest/gtest.h>

#include "engine/scene/Engine.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "foundation/events/Ani.h"
#include "foundation/events/UpdateControl.h"

namespace {

class AniTest : public testing::Test {
 protected:
  AniTest() {
    engine::Time::SetClock(&clock);
    engine::SceneObject::Create("driver")->AddComponent<UpdateControl>();
    Run(0.125);
  }
  ~AniTest() override { engine::Engine::Stop(); }

  // Steps of 0.125 are exact in binary, so the countdown reaches exactly 0: Run(0.25) is two
  // frames, never three.
  void Run(double seconds) {
    for (; seconds > 0; seconds -= 0.125) {
      clock.seconds += 0.125;
      engine::Engine::RunFrame();
    }
  }
  engine::Action<float> Set() {
    return [this](float v) { value = v; };
  }
  engine::Action<> Note() {
    return [this] { ++ends; };
  }

  engine::ManualClock clock;
  std::shared_ptr<CurveAni> ani = std::make_shared<CurveAni>();
  // No curve here gives -1, so this value shows that nothing has been handed over yet.
  float value = -1;
  int ends = 0;
};

TEST_F(AniTest, HandsTheCurveOverUntilItsLastKey) {
  ani->Init(Set(), {{0, 1}, {0.5f, 5}})->CreateEnd(Note());
  EXPECT_EQ(value, -1);
  ani->Play();
  EXPECT_EQ(value, 1);
  // Halfway between the keys (0, 1) and (0.5, 5) the value is 3.
  Run(0.25);
  EXPECT_FLOAT_EQ(value, 3);
  clock.seconds += 0.3;  // beyond the last key
  // The frame comes at about 0.675 s, past the last key at 0.5. The value must stop at 5, and the
  // end action must still run, once.
  Run(0.125);
  EXPECT_EQ(value, 5);
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(ani->isPlaying());
  Run(0.5);
  EXPECT_EQ(ends, 1);
}

// Both Play and Init end a run in progress, which calls the end action. That action survives a new
// Init, so the third curve calls it as well.
TEST_F(AniTest, PlayingAgainEndsTheRunBefore) {
  ani->Init(Set(), 1, 0, 8, true)->CreateEnd(Note());
  ani->Play();
  Run(0.25);
  EXPECT_FLOAT_EQ(value, 2);
  ani->Play();
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(value, 0);
  // A curve with a single key has no length: it gives 7 on Play and once more in the next frame,
  // where it ends.
  ani->Init(Set(), {{0, 7}});
  EXPECT_EQ(ends, 2);
  ani->Play();
  EXPECT_EQ(value, 7);
  value = 0;
  Run(0.125);
  EXPECT_EQ(value, 7);
  EXPECT_EQ(ends, 3);
}

TEST_F(AniTest, PausesGoesOnAndLoops) {
  ani->Init(Set(), 1, 0, 8, true)->CreateEnd(Note());
  ani->Play();
  ani->Pause();
  Run(0.5);
  EXPECT_EQ(value, 0);
  // GoTo hands over the value at 0.25 s, which is 2, but leaves the animation paused until Resume.
  ani->GoTo(0.25f);
  EXPECT_EQ(value, 2);
  EXPECT_FALSE(ani->isPlaying());
  ani->Resume();
  Run(0.25);
  EXPECT_EQ(value, 4);
  // With true, Pause also goes back to the start and hands over the first value.
  ani->Pause(true);
  EXPECT_EQ(value, 0);
  ani->Loop();
  ani->Play();
  // Three full rounds and a quarter: the value is 2 again. Starting a new round isn't an end, so
  // the end action waits for End.
  Run(3.25);
  EXPECT_FLOAT_EQ(value, 2);
  EXPECT_EQ(ends, 0);
  ani->End();
  EXPECT_EQ(ends, 1);
}

// The action runs twice: once by 0.375 s, when the curve of 0.25 s is over, and once more within
// the next half second.
TEST_F(AniTest, ADelayedEndComesEvenAfterAnEarlierOne) {
  ani->Init(Set(), 0.25f, 0, 1)->CreateEnd(0.5f, Note());
  ani->Play();
  Run(0.375);
  EXPECT_EQ(ends, 1);
  Run(0.5);
  EXPECT_EQ(ends, 2);
}

TEST_F(AniTest, OneThatPlaysItselfAgainCanBePaused) {
  int values = 0;
  auto ani = AniLib::CurveAni([&values](float) { ++values; }, 1, 0, 1);
  // A raw pointer, because a shared one held by the animation's own end action would keep the
  // animation alive forever.
  ani->CreateEnd([self = ani.get()] { self->Play(); });
  ani->Play();
  // Pause must not run the end action, which would start the animation again.
  ani->Pause();
  values = 0;
  Run(0.25);
  EXPECT_EQ(values, 0);
}

TEST_F(AniTest, SeveralCurvesGiveVectors) {
  engine::Vector2 two;
  AniLib::CurveAni([&two](engine::Vector2 v) { two = v; }, {{0, 0}, {0.25f, 1}}, {{0, 0}, {0.5f, 2}});
  engine::Vector3 three;
  AniLib::CurveAni([&three](engine::Vector3 v) { three = v; }, {{0, 0}, {0.25f, 1}}, {{0, 0}, {0.5f, 2}},
                   {{0, 3}});
  std::vector<float> many;
  auto multi = std::make_shared<CurveAniMulti>();
  multi->Init([&many](const std::vector<float>& v) { many = v; }, {{{0, 0}, {0.5f, 4}}, {{0, 1}}})->Play();
  Run(0.75);  // nobody else holds the first two: they live as long as they play
  EXPECT_EQ(two, engine::Vector2(1, 2));
  EXPECT_EQ(three, engine::Vector3(1, 1, 3));  // ended with its first curve
  EXPECT_EQ(many, (std::vector<float>{4, 1}));
}

TEST_F(AniTest, AnEmptiedDriverLetsGoOfThem) {
  std::weak_ptr<Ani> weak = AniLib::CurveAni(Set(), 1, 0, 1);
  EXPECT_FALSE(weak.expired());
  UpdateControl::EmptyEvent();
  EXPECT_TRUE(weak.expired());
}

}  // namespace
