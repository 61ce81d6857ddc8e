/*
 * Runs tweens and sequences by a hand-moved clock and checks the values they write and the moments
 * at which they call back. Value stores the last number written and Note appends to a string, so
 * the tests see results as well as order. Tweens start without being asked, while a sequence waits
 * for Play. A finished one empties the references to it, unless Keep was called. The fixture's
 * Engine::Stop ends what a test leaves running.
 */
#include <gtest/gtest.h>

#include "engine/animation/Tween.h"
#include "engine/math/Random.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"

using namespace engine;

namespace {

class TweenTest : public testing::Test {
 protected:
  TweenTest() { Time::SetClock(&clock); }
  ~TweenTest() override { Engine::Stop(); }

  void Run(double seconds) {
    // The frames are counted in whole numbers, because 0.05 has no exact binary form and
    // subtracting it again and again could give one frame too many or too few.
    for (int i = 0; i < static_cast<int>(std::lround(seconds * 20)); ++i) {
      clock.seconds += 0.05;
      Engine::RunFrame();
    }
  }
  Action<double> Value() {
    return [this](double v) { value = v; };
  }
  Action<> Note(const char* what) {
    return [this, what] { notes += what; };
  }
  float X() { return object->LocalPosition().x; }

  ManualClock clock;
  Ref<SceneObject> object = SceneObject::Create("object");
  double value = -1;
  std::string notes;
};

TEST_F(TweenTest, RunsFromItsStartToItsEnd) {
  Ref<Tween> tween = Tween::Between(0, 10, 1, Value())->SetEase(Ease::Linear)->OnComplete(Note("done"));
  EXPECT_EQ(value, 0);  // at once
  Run(0.5);
  EXPECT_NEAR(value, 5, 1e-6);
  tween->Pause();
  Run(1);
  EXPECT_NEAR(value, 5, 1e-6);
  tween->Play();
  Run(0.45);
  EXPECT_EQ(notes, "");
  Run(0.05);
  EXPECT_EQ(value, 10);
  EXPECT_EQ(notes, "done");
  EXPECT_FALSE(tween);
}

TEST_F(TweenTest, OfNoLengthIsFinishedAtTheEndOfItsStatement) {
  // The length is zero, but the delay and the callback chained after it still count. With a delay
  // not even the start value is written yet, so the value remains −1.
  Tween::Between(0, 1, 0, Value())->SetDelay(0.1)->OnComplete(Note("later "));
  EXPECT_EQ(value, -1);
  Ref<Tween> tween = Tween::Between(0, 2, 0, Value())->OnComplete(Note("now "));
  EXPECT_EQ(value, 2);
  EXPECT_EQ(notes, "now ");
  EXPECT_FALSE(tween);
  Run(0.1);
  EXPECT_EQ(notes, "now later ");
}

TEST_F(TweenTest, ReadsItsStartWhenTheDelayHasPassed) {
  // OnStart runs before the start is read: the way goes from 6 to 10 and is at 8 after half a
  // second. Read any earlier, the start would be 0 and the middle 5.
  Tween::MoveX(object, 10, 1)->SetEase(Ease::Linear)->SetDelay(0.5)->OnStart([this] {
    object->SetLocalPosition({6, 1});
  });
  Run(0.45);
  EXPECT_EQ(X(), 0);
  Run(0.55);
  EXPECT_NEAR(X(), 8, 1e-5);
  EXPECT_EQ(object->LocalPosition().y, 1);
}

TEST_F(TweenTest, Loops) {
  struct {
    Tween::Loop loop;
    double middle, end;
  } cases[] = {
      {Tween::Loop::Restart, 5, 10}, {Tween::Loop::BackAndForth, 5, 0}, {Tween::Loop::Incremental, 15, 20}};
  // At 1.5 seconds the second pass is half done: again at 5, on the way back at 5, or at 10 + 5 =
  // 15. Restart and BackAndForth differ only in their ends here, 10 and 0.
  for (const auto& c : cases) {
    notes.clear();
    Tween::Between(0, 10, 1, Value())
        ->SetEase(Ease::Linear)
        ->SetLoops(2, c.loop)
        ->OnPass(Note("pass "))
        ->OnComplete(Note("done"));
    Run(1.5);
    EXPECT_NEAR(value, c.middle, 1e-6);
    Run(0.5);
    EXPECT_EQ(value, c.end);
    EXPECT_EQ(notes, "pass pass done");
  }
  Ref<Tween> endless = Tween::Between(0, 10, 1, Value())->SetLoops(Tween::Endless);
  Run(30);
  EXPECT_TRUE(endless);
  // An endless tween has no last pass to reach, so Complete goes to the end of a pass.
  endless->Complete();
  EXPECT_EQ(value, 10);
  EXPECT_FALSE(endless);
}

TEST_F(TweenTest, RelativeOnesAddUp) {
  Tween::MoveX(object, 10, 1)->SetRelative();
  Run(0.3);
  Tween::Move(object, {5, 2}, 0.5)->SetRelative();
  Run(0.1);
  // Relative tweens add what they gained since the last frame and don't write whole positions. A
  // move by other code in between is therefore kept: 10 + 5 + 100 = 115.
  object->SetLocalPosition(object->LocalPosition() + Vector3(100, 0));
  Run(1);
  EXPECT_NEAR(X(), 115, 1e-4);
  EXPECT_EQ(object->LocalPosition().y, 2);
}

TEST_F(TweenTest, RunsThroughSeveralValues) {
  Tween::Through<double>({1, 3, 2}, {0.5, 1}, Value())->OnComplete(Note("done"));
  EXPECT_EQ(value, 1);
  Run(0.5);
  EXPECT_EQ(value, 3);
  Run(0.5);
  // Half the time covers 1 − 0.5² = 0.75 of the way from 3 to 2.
  EXPECT_NEAR(value, 2.25, 1e-6);  // each way ends slowly
  Run(0.5);
  EXPECT_EQ(value, 2);
  EXPECT_EQ(notes, "done");
}

TEST_F(TweenTest, TurnsTheGivenWayOrTheShortest) {
  object->SetLocalAngles({0, 0, 315});
  Tween::Turn(object, 0, 1, Tween::Way::Shortest)->SetEase(Ease::Linear);
  Run(0.5);
  EXPECT_NEAR(object->LocalAngles().z, 337.5, 1e-2);
  Run(0.5);
  // Without Way::Shortest the angle runs through the plain numbers from 0 to 270, so half the way
  // is 135. The shortest way would pass 315.
  Tween::Turn(object, 270, 1)->SetEase(Ease::Linear);
  Run(0.5);
  EXPECT_NEAR(object->LocalAngles().z, 135, 1e-2);
}

TEST_F(TweenTest, EndsWithItsTarget) {
  Ref<Tween> tween = Tween::MoveX(object, 10, 1)->OnComplete(Note("done"));
  Destroy(object);
  Run(0.05);
  EXPECT_FALSE(tween);
  // An exception from a callback must not leave RunFrame, or this test would fail at the next
  // line.
  Tween::MoveX(SceneObject::Create("other"), 1, 0.1)->OnStep([] { throw std::runtime_error("a test"); });
  Run(2);
  EXPECT_EQ(notes, "");
}

TEST_F(TweenTest, CompletesNowOrNever) {
  Tween::Between(0, 1, 1, Value())->OnComplete(Note("done"));
  Ref<Tween> other = Tween::Between(0, 1, 1, Value())->SetDelay(3)->OnComplete(Note("done"));
  // Complete also skips the delay of 3 seconds and calls back before it returns.
  other->Complete();
  EXPECT_EQ(notes, "done");
  EXPECT_EQ(value, 1);
  other = Tween::Between(0, 5, 1, Value())->OnComplete(Note("never"));
  other->Rewind();
  other->Kill();
  Run(2);
  EXPECT_EQ(notes, "donedone");
}

TEST_F(TweenTest, FollowsGameOrRealTime) {
  Time::SetScale(0);
  Tween::Between(0, 1, 1, Value());
  Run(2);
  EXPECT_EQ(value, 0);
  // The new default holds for tweens made from now on. The one above still follows game time,
  // which stands still at scale 0, and does not write over the 2.
  Tween::SetRealTimeByDefault(true);
  Tween::Between(0, 2, 1, Value());
  Run(1);
  EXPECT_EQ(value, 2);
}

// The object is taken by value, so that the coroutine's frame holds a reference of its own while
// it waits.
Routine WaitAsLong(TweenTest*, Ref<SceneObject> object) {
  Tween::MoveX(object, 10, 0.3);
  co_await Seconds(0.3);
  object->SetLocalPosition({50, 0});  // the tween has written its last value
  // Waiting for a tween goes on in the very frame that writes its last value, so the new name and
  // 60 appear together.
  co_await Tween::MoveX(object, 60, 0.2)->SetEase(Ease::Linear);
  object->SetName("arrived");
}

TEST_F(TweenTest, IsCompleteForWhoeverWaitsAsLong) {
  Routine::Start(object, WaitAsLong(this, object));
  Run(0.3);
  EXPECT_EQ(X(), 50);
  Run(0.15);
  EXPECT_EQ(object->Name(), "object");
  Run(0.05);
  EXPECT_EQ(X(), 60);
  EXPECT_EQ(object->Name(), "arrived");
}

TEST_F(TweenTest, ShakesAndReturns) {
  object->SetLocalPosition({3, 4, 5});
  float farthest = 0;
  // With no strength in y that coordinate stays at 4. Without fading, the shaking is still strong
  // in its last frames, and the end must put the object back exactly.
  Tween::Shake(object, {10, 0}, 1, {.perSecond = 20, .fadesOut = false})->OnStep([&] {
    farthest = std::max(farthest, std::abs(X() - 3));
  });
  Run(0.95);
  EXPECT_GT(farthest, 2);
  EXPECT_LE(farthest, 10);
  EXPECT_EQ(object->LocalPosition().y, 4);
  Run(0.05);
  EXPECT_EQ(object->LocalPosition(), Vector3(3, 4, 5));
}

class SequenceTest : public TweenTest {
 protected:
  Ref<Sequence> sequence = Sequence::Make(object);
};

TEST_F(SequenceTest, RunsItsStepsInTime) {
  // Append starts where the last step ended, and Join starts together with the step before it.
  // That gives a at 0, the moves from 0 to 0.5 and to 0.2, b at 0.5, a wait until 1 and the last
  // move until 1.5. InsertCall takes its own time, whatever the order of the chain.
  sequence->AppendCall(Note("a"))
      ->Append(Tween::MoveX(object, 10, 0.5)->SetEase(Ease::Linear))
      ->Join(Tween::MoveY(object, 10, 0.2))
      ->AppendCall(Note("b"))
      ->AppendWait(0.5)
      ->Append(Tween::MoveX(object, 5, 0.5)->SetRelative())
      ->InsertCall(0.25, Note("i"))
      ->OnComplete(Note("done"));
  Run(1);
  EXPECT_EQ(X(), 0);  // it waits for Play
  sequence->Play();
  EXPECT_EQ(notes, "a");
  Run(0.25);
  EXPECT_NEAR(X(), 5, 1e-5);
  EXPECT_EQ(object->LocalPosition().y, 10);
  EXPECT_EQ(notes, "ai");
  Run(0.25);
  EXPECT_EQ(notes, "aib");
  Run(1);
  EXPECT_EQ(X(), 15);
  EXPECT_EQ(notes, "aibdone");
  EXPECT_FALSE(sequence);
}

TEST_F(SequenceTest, IsPlayedAgainAndBackwards) {
  object->SetLocalPosition({1, 0});
  sequence->Append(Tween::MoveX(object, 10, 0.5))
      ->Append(Tween::MoveX(object, 20, 0.5)->SetRelative())
      ->Keep();
  // The second round proves that Restart returns to the start read at first, 1, and does not take
  // the 30 that the first round left.
  for (int i = 0; i < 2; ++i) {
    sequence->Restart();
    EXPECT_EQ(X(), 1);
    Run(1);
    EXPECT_EQ(X(), 30);
  }
  sequence->PlayBackwards();
  Run(0.5);
  EXPECT_EQ(X(), 10);
  sequence->PlayBackwards();
  Run(0.5);
  EXPECT_EQ(X(), 1);
  sequence->Play();
  sequence->Complete();
  EXPECT_EQ(X(), 30);
  Destroy(object);
  Run(0.05);
  EXPECT_FALSE(sequence);
}

TEST_F(SequenceTest, LoopsFromItsStart) {
  sequence->Append(Tween::Between(0, 1, 0.2, Value()))
      ->Append(Tween::Between(1, 0, 0.2, Value())->SetEase(Ease::Linear))
      ->InsertCall(0.4, Note("."))
      ->SetLoops(Tween::Endless);
  sequence->Play();
  // A pass takes 0.4 seconds and its call lies at its very end, so 4.1 seconds hold ten calls. The
  // slow frame below goes from 4.3 to 4.6 and passes the eleventh at 4.4.
  Run(4.1);
  EXPECT_EQ(notes.size(), 10u);
  EXPECT_GT(value, 0.5);
  Run(0.2);
  EXPECT_NEAR(value, 0.5, 1e-6);
  clock.seconds += 0.3;  // one slow frame still passes every step
  Engine::RunFrame();
  EXPECT_EQ(notes.size(), 11u);
}

}  // namespace
