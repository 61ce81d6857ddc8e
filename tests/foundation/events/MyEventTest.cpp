/*
 * Checks events that call their actions by priority and let a key object remove what was added
 * under it. Raise clears the list of heard numbers, invokes the event and returns what the actions
 * wrote, so a test reads the order of calls directly. The harder cases change, re-enter, reset or
 * destroy the event from inside one of its own actions. The last test covers battle events, which
 * also note their keys in a registry.
 */
#include <gmock/gmock.h>

#include "foundation/events/MyEvent.h"

namespace {

using engine::Action;
using testing::ElementsAre;

struct MyEventTest : testing::Test {
  Action<> Say(int number) {
    return [this, number] { heard.push_back(number); };
  }
  std::vector<int> Raise() {
    heard.clear();
    event.Invoke();
    return heard;
  }

  MyEvent<> event{4};
  KeyObj a, b;
  std::vector<int> heard;
};

TEST_F(MyEventTest, HigherPrioritiesRunFirstAndEqualOnesInTheirOrder) {
  int priorities[] = {0, 5, 5, 5, 9};
  for (int i = 0; i < 5; ++i) event.Add(Say(i), &a, priorities[i]);
  EXPECT_THAT(Raise(), ElementsAre(4, 1, 2, 3, 0));
}

// A removal looks at the first equal action and compares its key. That one belongs to a, so b's
// attempt changes nothing, even though b has added an equal action too. Remove with a key alone
// takes out everything of that key.
TEST_F(MyEventTest, OnlyTheKeyThatAddedTheFirstEqualActionTakesItOut) {
  Action<> act = Say(1);
  event.Add(act, &a, 0);
  event.Add(act, &b, 0);
  event.Remove(act, &b);
  EXPECT_THAT(Raise(), ElementsAre(1, 1));
  event.Remove(act, &a);
  EXPECT_FALSE(event.ContainKey(&a));
  event.Add(act, &b, 0);
  event.Remove(&b);
  EXPECT_THAT(Raise(), ElementsAre());
}

// The first action invokes the event again while it runs. The inner run gives 0 1 2 and the outer
// one then goes on with 1 2, both on the old list. Afterwards a's actions are gone and 9 is there
// twice, since the action that adds it ran twice.
TEST_F(MyEventTest, ChangesDuringARunWaitForItsEnd) {
  event.Add({&a,
             [&] {
               heard.push_back(0);
               event.Remove(&a);
               event.Add(Say(9), &b, 99);
               // Without this condition each inner run would start another one, without end.
               if (heard.size() == 1) event.Invoke();
             }},
            &a, 5);
  event.Add(Say(1), &a, 4);
  event.Add(Say(2), &b, 3);
  EXPECT_THAT(Raise(), ElementsAre(0, 0, 1, 2, 1, 2));
  EXPECT_THAT(Raise(), ElementsAre(9, 9, 2));
}

// The first action destroys the owner of the second, which is then skipped. The exception of the
// third is held back, so the last action still runs.
TEST_F(MyEventTest, AnErrorOrAnActionWhoseOwnerIsGoneStopsNobody) {
  auto owner = std::make_unique<KeyObj>();
  event.Add([&] { owner.reset(); }, &a, 3);
  event.Add({owner.get(), [&] { heard.push_back(1); }}, &a, 2);
  event.Add([] { throw std::runtime_error("a callback fails"); }, &a, 1);
  event.Add(Say(2), &a, 0);
  EXPECT_THAT(Raise(), ElementsAre(2));
}

TEST_F(MyEventTest, ResettingOrDestroyingItEndsTheRun) {
  auto mortal = std::make_unique<MyEvent<std::string>>();
  std::string last;
  // The text lives inside the action itself. Reading it after the event is gone shows that a
  // running action is kept until it returns; the action after it must not run any more.
  mortal->Add(
      [&, held = std::string("held by the action")](std::string text) {
        mortal->Reset();
        mortal.reset();
        last = held + ", " + text;
      },
      &a, 1);
  mortal->Add([&](std::string) { last = "ran on"; }, &a, 0);
  mortal->Invoke("told");
  EXPECT_EQ(last, "held by the action, told");
}

TEST_F(MyEventTest, ABattleEventNotesItsKeys) {
  SkillCompRegistry registry;
  {
    GP::GPEvent<int> battleEvent(registry, 20);
    Action<int> add = [&](int n) { heard.push_back(n); };
    battleEvent.Add(add, &a);
    battleEvent.Add(add, &a, EventPriority::SetDefault);
    battleEvent.Invoke(7);
    EXPECT_THAT(heard, ElementsAre(7, 7));
    battleEvent.Remove(add, &a);
    // The key still has an action in the event, so both notes stay. Removing its last action takes
    // one of them away.
    EXPECT_EQ(registry[&a].size(), 2u);
    battleEvent.Remove(add, &a);
    EXPECT_EQ(registry[&a].size(), 1u);
    battleEvent.Add(add, &b);
    // A note leads back to its event, so a key's actions can be removed without knowing the event.
    registry[&b][0]->Remove(&b);
    battleEvent.Invoke(8);
    EXPECT_THAT(heard, ElementsAre(7, 7));
  }
  // The registry outlives the event, and its note must turn empty instead of pointing to a
  // destroyed object.
  EXPECT_FALSE(registry[&b][0]);
}

}  // namespace
