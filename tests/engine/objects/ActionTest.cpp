/*
 * Exercises callbacks that know their owner, and the lists, listeners and references built on the
 * same idea. An owner's identity outlives it, so a call can find out that the owner is gone and do
 * nothing. Much of the rest concerns changes made during a call: a function drops or replaces
 * itself, or a list is altered while it runs. Calls made through a list also keep an exception
 * from reaching the caller.
 */
#include <gtest/gtest.h>

#include <string>

#include "engine/objects/Action.h"

using namespace engine;

namespace {

struct Counter : Owner {
  void Add(int n) { sum += n; }
  void Twice() { sum *= 2; }
  int Sum() const { return sum; }
  int sum = 0;
};

TEST(Action, BindingsOfTheSameMethodAndOwnerAreEqual) {
  Counter a, b;
  using Adding = Action<int>;
  EXPECT_TRUE(Adding(&a, &Counter::Add) == Adding(&a, &Counter::Add));
  EXPECT_FALSE(Adding(&a, &Counter::Add) == Adding(&b, &Counter::Add));
  EXPECT_FALSE(Action<>(&a, &Counter::Twice) == Action<>());
  std::string text = "x";
  // A lambda can't be compared by content, but a copy of the action still equals the one it came
  // from.
  Action<> holding = [text] {};
  Action<> copy = holding;
  EXPECT_TRUE(copy == holding);
  EXPECT_LE(sizeof(Adding), 32u);
}

TEST(Action, DoesNothingOnceItsOwnerIsGone) {
  auto counter = std::make_unique<Counter>();
  int calls = 0;
  Action<int> bound(counter.get(), &Counter::Add);
  Action<> free(counter->GetIdentity(), [&calls] { ++calls; });
  Func<int> sum(counter.get(), &Counter::Sum);
  bound(3);
  free();
  EXPECT_EQ(sum(), 3);
  counter.reset();
  // If the identity were just the slot, the old bindings would now reach this counter.
  Counter successor;  // takes the same slot
  bound(3);
  free();
  EXPECT_EQ(successor.sum, 0);
  EXPECT_EQ(calls, 1);
  // A Func without its owner returns the default value of its result type.
  EXPECT_EQ(sum(), 0);
  EXPECT_FALSE(bound);
}

TEST(Action, AFunctionMayDropItself) {
  Action<> action;
  // A hundred characters don't fit into the string itself, so reading them after a premature
  // release would touch freed memory.
  std::string text(100, 'x');
  size_t length = 0;
  action = [&action, &length, text] {
    // The running closure must outlive this assignment, because the next line still uses its
    // captures.
    action = nullptr;
    length = text.size();
  };
  action();
  EXPECT_EQ(length, 100u);
}

TEST(ActionList, TakesActionsWithoutUseForItsArguments) {
  Counter a, b;
  a.sum = b.sum = 1;
  ActionList<int> list;
  list.Add({&a, &Counter::Twice});
  list(5);
  EXPECT_EQ(a.sum, 2);
  // The binding keeps its method and changes its owner, so this run doubles b and leaves a at 2.
  list.Rebind([&b](Identity) { return b.GetIdentity(); });
  list(5);
  EXPECT_EQ(b.sum, 2);
  list.Remove(Action<>(&b, &Counter::Twice));
  EXPECT_TRUE(list.Empty());
}

TEST(ActionList, ARunReachesWhatStoodInItWhenItBegan) {
  ActionList<> list;
  std::string log;
  Counter owner;
  Action<> second = [&log] { log += "2"; };
  Action<> third(owner.GetIdentity(), [&log] { log += "3"; });
  list.Add([&] {
    log += "1";
    // Removal takes effect with the next run, and so does the addition below. The first run logs
    // 123, the second 134, and the 4 added during the second isn't heard in it either.
    list.Remove(second);
    list.Add([&log] { log += "4"; });
  });
  list.Add(second);
  list.Add(third);
  list();
  EXPECT_EQ(log, "123");
  log.clear();
  list();
  EXPECT_EQ(log, "134");
}

TEST(ActionList, AnErrorDoesNotStopTheOthers) {
  ActionList<> list;
  bool reached = false;
  list.Add([] { throw std::runtime_error("expected"); });
  list.Add([&reached] { reached = true; });
  // The exception ends here, in the list, or the test itself would fail.
  list();
  EXPECT_TRUE(reached);
}

TEST(Action, SurvivesBeingReplacedOrDestroyedWhileItRuns) {
  auto action = std::make_unique<Action<>>();
  int calls = 0;
  *action = [&action, &calls] {
    *action = [&action, counted = std::make_shared<int*>(&calls)] {
      // The first call replaced the function while it ran; this one destroys the whole action. The
      // shared pointer lives in the closure, so the next line works only if the closure is kept
      // until the call returns.
      action.reset();
      ++**counted;
    };
    ++calls;
  };
  (*action)();
  (*action)();
  EXPECT_EQ(calls, 2);
}

TEST(Listeners, SkipWhoIsGoneAlsoInTheMiddleOfTelling) {
  struct Hears {
    virtual ~Hears() = default;
    virtual void Hear(int n) = 0;
  };
  struct Ear : Owner, Hears {
    void Hear(int n) override { then(n); }
    Action<int> then;
  };
  Ear first, last;
  auto second = std::make_unique<Ear>();
  std::string heard;
  // The second ear dies after the telling has begun but before its turn, so it must be looked up
  // when its turn comes.
  first.then = [&](int) { second.reset(); };
  second->then = [&](int) { heard += "second"; };
  last.then = [&](int n) { heard += std::to_string(n); };
  Listeners<Hears> listeners;
  // The last ear is given twice but hears 7 once.
  for (Ear* ear : {&first, second.get(), &last, &last}) listeners.AddOnce(ear);
  listeners.Tell(&Hears::Hear, 7);
  listeners.Remove(&last);
  listeners.Tell(&Hears::Hear, 8);
  EXPECT_EQ(heard, "7");
  EXPECT_EQ(listeners.Count(), 1u);
}

TEST(Ref, ThrowsThroughAnEmptyReference) {
  Ref<Counter> none;
  EXPECT_THROW(none->Add(1), GoneError);
  Ref<Counter> gone;
  {
    Counter counter;
    gone = &counter;
    EXPECT_TRUE(gone);
  }
  EXPECT_TRUE(gone == nullptr);
  // A reference whose object is gone equals one that never had any.
  EXPECT_TRUE(gone == none);
  EXPECT_THROW(gone->Add(1), GoneError);
}

}  // namespace
