/*
 * Drives coroutines by hand, frame by frame on a manual clock, and reads from a log how far they
 * came. A routine is made first, runs when started until its first wait, and is then resumed by
 * the frames. The tests also end routines from outside, from within and along with their owner,
 * and check that nothing runs on which should not.
 */
#include <gtest/gtest.h>

#include <string>

#include "engine/objects/Global.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Time.h"

using namespace engine;

namespace {

class Routines : public testing::Test {
 protected:
  Routines() { Time::SetClock(&clock); }
  // Resets the globals while the clock still exists, since Time was given a pointer to it.
  ~Routines() override { ResetGlobals(); }

  // The clock has to move before the waiting routines are resumed, as they compare against the new
  // time.
  void Frame(double seconds = 0.1) {
    clock.seconds += seconds;
    Time::Advance();
    Routine::ResumeWaiting();
    Routine::ResumeAtEndOfFrame();
  }

  struct Host : Owner {};
  ManualClock clock;
  Host host;
  std::string log;
};

Routine Inner(std::string* log) {
  *log += "a";
  co_await NextFrame();
  *log += "b";
}

Routine Outer(std::string* log) {
  co_await Inner(log);
  *log += "c";
  co_await Seconds(0.25);
  *log += "d";
}

TEST_F(Routines, RunToTheirFirstWaitInsideTheCallAndThenByTime) {
  Routine made = Outer(&log);
  EXPECT_EQ(log, "");
  auto running = Routine::Start(&host, std::move(made));
  EXPECT_EQ(log, "a");
  // One resume carries Inner to its end and Outer straight on to its next wait, so b and c come in
  // the same frame.
  Frame();
  EXPECT_EQ(log, "abc");
  // The wait of 0.25 began in the frame before. These two frames bring it to 0.1 and 0.2, and only
  // the third, at 0.3, is enough.
  Frame();
  Frame();
  EXPECT_EQ(log, "abc");
  EXPECT_TRUE(running);
  Frame();
  EXPECT_EQ(log, "abcd");
  EXPECT_FALSE(running);
}

TEST_F(Routines, AZeroWaitEndsInALaterFrame) {
  // The log is a parameter and not a capture: parameters are copied into the coroutine's frame,
  // captures stay in the lambda object.
  auto wait = [](std::string* to) -> Routine {
    co_await Seconds(0);
    *to += "x";
  };
  Routine::Start(&host, wait(&log));
  // Time has not advanced, so this is still the frame of the start and even a wait of zero must go
  // on.
  Routine::ResumeWaiting();
  EXPECT_EQ(log, "");
  Frame();
  EXPECT_EQ(log, "x");
}

Routine Successor(std::string* log) {
  co_await NextFrame();
  *log += "successor";
}

Routine StopsItself(Identity host, std::string* log) {
  co_await NextFrame();
  // Stops this very routine while it runs. It goes on to its next wait and is not resumed from
  // there; the successor is started after the stop and so is spared.
  Routine::StopAllOf(host);
  Routine::Start(host, Successor(log));
  *log += "on ";
  co_await NextFrame();
  *log += "never";
}

TEST_F(Routines, MayStopAllOfTheirOwnerAndStartASuccessor) {
  Routine::Start(&host, StopsItself(&host, &log));
  for (int i = 0; i < 4; ++i) Frame();
  EXPECT_EQ(log, "on successor");
}

// Writes when the coroutine frame that holds it is destroyed, which makes the order of clean-up
// visible.
struct Guard {
  std::string* log;
  const char* text;
  ~Guard() { *log += text; }
};

Routine Guarded(std::string* log) {
  Guard guard{log, "inner "};
  co_await NextFrame();
}

Routine Guarding(std::string* log) {
  Guard guard{log, "outer "};
  co_await Guarded(log);
}

TEST_F(Routines, EndSilentlyWithTheirOwnerInnerFramesFirst) {
  auto owner = std::make_unique<Host>();
  auto running = Routine::Start(owner.get(), Guarding(&log));
  // Both guards write before any further frame: the routines end together with their owner, the
  // awaited one first.
  owner.reset();
  EXPECT_EQ(log, "inner outer ");
  EXPECT_FALSE(running);
  Frame();
}

Routine Throwing() {
  co_await NextFrame();
  throw std::runtime_error("expected");
}

Routine Catching(std::string* log) {
  try {
    co_await Throwing();
  } catch (const std::exception& error) {
    *log += error.what();
  }
}

TEST_F(Routines, AnErrorReachesTheWaitingRoutine) {
  Routine::Start(&host, Catching(&log));
  Frame();
  EXPECT_EQ(log, "expected");
}

// Never really waits, so the whole chain finishes inside Start and the reference returned is
// already false. Were each step a nested call, 100000 of them could exhaust the stack.
Routine Deep(int depth) {
  if (depth > 0) co_await Deep(depth - 1);
}

TEST_F(Routines, CallEachOtherDeeplyWithoutDeepStacks) {
  EXPECT_FALSE(Routine::Start(&host, Deep(100000)));
}

Routine WaitsFor(Ref<RunningRoutine> other, std::string* log) {
  co_await other;
  *log += "ended";
}

TEST_F(Routines, AWaitForAnotherEndsWhenThatIsStopped) {
  auto other = Routine::Start(&host, Guarded(&log));
  Routine::Start(&host, WaitsFor(other, &log));
  // Stopping destroys the guard and writes "inner " at once. To the waiting routine a stop is an
  // end like any other.
  other->Stop();
  Frame();
  EXPECT_EQ(log, "inner ended");
}

Routine WaitsUntil(Func<bool> condition, std::string* log) {
  co_await Until(condition);
  *log += "met";
}

TEST_F(Routines, AConditionMayStopItsRoutine) {
  bool stop = false;
  Routine::Start(&host, WaitsUntil(
                            [this, &stop] {
                              // The routine is stopped from inside its own condition, which then
                              // also returns true. The stop has to win, so "met" is never written.
                              if (stop) Routine::StopAllOf(&host);
                              return stop;
                            },
                            &log));
  Frame();
  stop = true;
  Frame();
  Frame();
  EXPECT_EQ(log, "");
}

}  // namespace
