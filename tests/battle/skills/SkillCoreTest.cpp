/*
 * Checks the small parts that skills are built from, without a battle: stacked values and flags,
 * locks, readers of arguments and records, element damage, and objects that are switched on and
 * off. Entries in stacks and locks belong to a key, so the tests add, change and remove entries by
 * key and compare what remains. The readers move a cursor with each read, which makes the order of
 * calls part of the check. Only the last test runs a frame, because it is about what happens at
 * the end of one.
 */
#include <gtest/gtest.h>

#include "battle/skills/core/Element.h"
#include "battle/skills/core/ManagedLock.h"
#include "battle/skills/core/ManagedLong.h"
#include "battle/skills/core/ManagedValues.h"
#include "battle/skills/core/MaxLong.h"
#include "battle/skills/core/SkillArgsData.h"
#include "battle/skills/core/SkillRecords.h"
#include "battle/skills/core/SyncData.h"
#include "battle/skills/values/ValueObjects.h"
#include "support/Drive.h"

using namespace GP;

namespace {

// Long keeps fractions, so this is 0.5 and not the 0 of an integer division.
const Long half = Long(1) / 2;

// Keys count by identity alone. As members of the fixture they outlive the values and locks that
// each test makes.
struct SkillStacks : testing::Test {
  KeyObj a, b, c;
};

TEST_F(SkillStacks, AValueAddsThenMultipliesWhateverTheOrder) {
  ManagedLong value(nullptr, 100);
  value.MulToCurr(Long(2), &c);
  value.MulToOri(half, &b);
  value.Add(Long(15), &a);
  value.Add(Long(5), &a);
  // MulToOri adds its share of the original: 100 + 50 + 15 + 5 = 170, which MulToCurr then doubles
  // to 340, though it was called first.
  EXPECT_EQ(value.GetVal(), 340);
  // Both additions of `a` go at once, leaving 150 × 2.
  value.Remove(&a);
  EXPECT_EQ(value.GetVal(), 300);
  // A type of 9 changes nothing.
  value.ModifyVal(Long(7), static_cast<ModifyAttrType>(9), &a);
  EXPECT_EQ(value.GetVal(), 300);
  // The modifiers are dropped too; with them 8 would become 24.
  value.ReInit(8);
  EXPECT_EQ(value.GetVal(), 8);
}

TEST_F(SkillStacks, TheFirstAbsoluteValueOfTheHighestPriorityWins) {
  ManagedLong value(nullptr, 100);
  value.Add(Long(1), &c);
  value.SetAbs(Long(10), &a, 1);
  value.SetAbs(Long(30), &b, 1);
  // On equal priority the earlier entry counts, and the added 1 is hidden until both absolute
  // values are gone.
  EXPECT_EQ(value.GetVal(), 10);
  value.Remove(&a);
  EXPECT_EQ(value.GetVal(), 30);
  value.Remove(&b);
  EXPECT_EQ(value.GetVal(), 101);
  value.SetAbs(Long(-20), &a, ManagedLong::ownValuePriority);
  value.SetAbs(Long(-5), &b, ManagedLong::ownValuePriority);
  // At ownValuePriority the tie goes the other way here: -5 counts although -20 was set before it.
  EXPECT_EQ(value.GetVal(), -5);
}

TEST_F(SkillStacks, AValueFollowsItsModifiers) {
  auto share = std::make_shared<LongObjConst>(false, false, false);
  auto oneMore = std::make_shared<LongObjRelative>(share, 1);
  ManagedLong value(nullptr, 100);
  value.MulToOri(oneMore, &a);
  // The share is changed after it was handed over, so the value has to be worked out anew: 100 +
  // 100 × (0.5 + 1) = 250.
  share->SetNewVal(half);
  EXPECT_EQ(value.GetVal(), 250);
}

TEST_F(SkillStacks, TheLargestHoldsEvenBelowTheDefault) {
  MaxLong shots(2);
  shots.Add(1, &b);
  // The default of 2 counts only while there are no entries, so a lone 1 holds against it.
  EXPECT_EQ(shots.GetVal(), 1);
  shots.Add(3, &a);
  shots.Add(4, &a);
  EXPECT_EQ(shots.GetVal(), 4);
  // Both entries of `a` must go here; a 3 left behind would show in the last check.
  shots.Remove(&a);
  shots.Remove(&b);
  EXPECT_EQ(shots.GetVal(), 2);
}

TEST_F(SkillStacks, ALockTellsItsWaitersOfItsNextChangeOnly) {
  int added = 0, removed = 0, calls = 0;
  ManagedLock lock([&](SkillComp*, engine::Identity) { ++added; },
                   [&](SkillComp*, engine::Identity) { ++removed; });
  lock.Lock(&a);
  lock.stateChangeCallOnceEvent.Add([&] { ++calls; }, &c, 0);
  // `a` holds the lock already, so this isn't counted: the 3 additions are `a`, `b`, and `a` again
  // after the reset.
  lock.Lock(&a);
  lock.Lock(&b);
  lock.UnLock(&a);
  lock.UnLock(&c);
  EXPECT_EQ(calls, 0);
  // It drops the hold of `b` without telling the remover, so `removed` stays at 1. The lock opens
  // here and closes on the next line, yet the waiter runs once.
  lock.Reset();
  lock.Lock(&a);
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(added, 3);
  EXPECT_EQ(removed, 1);
}

TEST_F(SkillStacks, AWaiterThatTakesTheLockAgainRunsOnce) {
  ManagedLock lock;
  std::string calls;
  lock.Lock(&a);
  lock.stateChangeCallOnceEvent.Add(
      [&] {
        calls += "1";
        lock.Lock(&b);
        lock.stateChangeCallOnceEvent.Add([&] { calls += "3"; }, &b, 0);  // and waits anew
      },
      &b, 0);
  lock.stateChangeCallOnceEvent.Add([&] { calls += "2"; }, &c, 0);
  // The first waiter closes the lock again while the others are still being called. The second
  // must still run, and once only, while the "3" added meanwhile waits for the next change.
  lock.UnLock(&a);
  EXPECT_TRUE(lock.isLocked());
  EXPECT_EQ(calls, "12");
  lock.UnLock(&b);
  EXPECT_EQ(calls, "123");
}

TEST_F(SkillStacks, AFlagIsTurnedWhileAnybodyHoldsIt) {
  for (bool base : {false, true}) {
    ManagedBool flag(base);
    std::vector<bool> heard;
    flag.stateChangeEvent.Add([&](bool value) { heard.push_back(value); }, &c, 0);
    for (KeyObj* key : {&a, &b}) base ? flag.SetFalse(key) : flag.SetTrue(key);
    // The opposite call takes back the hold of `a`, but `b` still keeps the flag turned. Only the
    // first hold and the last release are heard.
    base ? flag.SetTrue(&a) : flag.SetFalse(&a);
    EXPECT_EQ(flag.isTrue(), !base);
    flag.Remove(&b);
    EXPECT_EQ(heard, (std::vector{!base, base}));
  }
}

TEST_F(SkillStacks, FloatsAndOtherData) {
  for (bool isAddThenMul : {true, false}) {
    ManagedFloat value({}, {}, 2, isAddThenMul);
    value.Add(1, &a);
    value.Multiply(3, &b);
    // Adding first gives (2 + 1) × 3 = 9, multiplying first 2 × 3 + 1 = 7.
    EXPECT_EQ(float(value), isAddThenMul ? 9 : 7);
    value.Add(1, &a);
    EXPECT_EQ(float(value), isAddThenMul ? 12 : 8);
    // Here the priority comes before the key, unlike in ManagedLong. The tie again goes to the
    // earlier entry.
    value.SetAbs(5, 1, &c);
    value.SetAbs(6, 1, &a);
    EXPECT_EQ(float(value), 5);
  }
  ManagedData<char, int> letter({}, {}, '-');
  letter.Add('x', 5, &a);
  letter.Add('y', 3, &b);
  letter.Add('z', 5, &c);
  // Sorted by rising priority, with equal ones in the order they were added.
  EXPECT_EQ(letter.GetAllAddedVals(), (std::vector{'y', 'x', 'z'}));
  letter.Remove(&c);
  EXPECT_EQ(letter.currentVal(), 'x');
  letter.Reset();
  EXPECT_EQ(letter.currentVal(), '-');
}

TEST(SkillArguments, AreReadInTurnAndThenGiveDefaults) {
  SkillArgsData args({Long(-5) / 2, 7});
  // -2.5 is read as -2, not -3.
  EXPECT_EQ(args.GetNextInt(), -2);
  EXPECT_EQ(args.GetNextWithoutMovePointer(), 7);
  EXPECT_EQ(args.GetNext(), 7);
  // True as long as something is unread, so it turns false after the last argument. Reads beyond
  // that give 1 or the default passed in, and are counted.
  EXPECT_FALSE(args.isDataLengthNotMatch());
  EXPECT_EQ(args.GetNext(), 1);
  EXPECT_EQ(args.GetNextInt(3), 3);
  EXPECT_EQ(args.numItemOutRange(), 2);

  SkillArgsData elements({-1, 9, 3});
  // Elements are held within 1 to 5, so -1 becomes 1 and 9 becomes 5; the fourth read is past the
  // end and gives 1.
  for (int expected : {1, 5, 3, 1}) EXPECT_EQ(elements.GetNextElement(), expected);
}

TEST(SkillArguments, PartsOfAListEndWithIt) {
  // It takes a copy, so reading to the end leaves the cursor of the original where it was.
  auto all = [](SkillArgsData args) {
    std::vector<int> read;
    while (args.isDataLengthNotMatch()) read.push_back(args.GetNextInt());
    return read;
  };
  SkillArgsData args({10, 20, 30, 40});
  // The number is the index to leave out; 5 is beyond the list and leaves out nothing.
  EXPECT_EQ(all({args, 1}), (std::vector{10, 30, 40}));
  EXPECT_EQ(all({args, 5}), (std::vector{10, 20, 30, 40}));
  // An end beyond the list is cut to it, but a start outside the list gives an empty part.
  EXPECT_EQ(all(args.ToNewData(2, 9)), (std::vector{30, 40}));
  EXPECT_TRUE(all(args.ToNewData(7, 9)).empty());
  EXPECT_TRUE(all(args.ToNewData(-1, 9)).empty());
  args.SetCurrentCounterIndex(2);
  // The part begins after index 0. With true it ends with the item at the cursor, index 2; with
  // false it runs to the end.
  EXPECT_EQ(all(args.EndCreateNewIntArrayData(0, true)), (std::vector{20, 30}));
  EXPECT_EQ(all(args.EndCreateNewIntArrayData(0, false)), (std::vector{20, 30, 40}));
}

TEST(SkillRecords, EachTypeIsReadInItsOwnOrder) {
  SyncData data;
  data.SetIntData(5);
  data.SetBoolData(true);
  data.SetIntData(7);
  // False reads without moving on, so the next call gives 5 again.
  EXPECT_EQ(data.GetIntData(false), 5);
  EXPECT_EQ(data.GetIntData(), 5);
  EXPECT_TRUE(data.GetBoolData());
  EXPECT_EQ(data.GetIntData(), 7);
  EXPECT_EQ(data.GetIntData(), 1);
  EXPECT_FALSE(data.GetBoolData());
  EXPECT_EQ(data.GetLongData(), 1);
}

// Elements 1 to 3 form a ring: 1 deals 130% to 2 and 70% to 3. Elements 4 and 5 are each strong
// against the other, and 0 and 6 change nothing.
TEST(SkillElements, EachBeatsOne) {
  // By attacker, then defender, from none to heart.
  const int percent[7][7] = {{100, 100, 100, 100, 100, 100, 100}, {100, 100, 130, 70, 100, 100, 100},
                             {100, 70, 100, 130, 100, 100, 100},  {100, 130, 70, 100, 100, 100, 100},
                             {100, 100, 100, 100, 100, 130, 100}, {100, 100, 100, 100, 130, 100, 100},
                             {100, 100, 100, 100, 100, 100, 100}};
  for (int attacker = 0; attacker < 7; ++attacker)
    for (int defender = 0; defender < 7; ++defender)
      EXPECT_EQ(Element::CountElementEffectDamage(100, attacker, defender), percent[attacker][defender]);
  EXPECT_EQ(Element::CountElementEffectDamage(Long("1234.5678"), Element::Fire, Element::Grass),
            Long("1604.9381"));
  // The exact product is -864.19746. It is cut towards zero after four decimals, where rounding
  // would give -864.1975.
  EXPECT_EQ(Element::CountElementEffectDamage(Long("-1234.5678"), Element::Fire, Element::Water),
            Long("-864.1974"));
}

// Notes its hooks.
struct Noting : ActivatableObj {
  void _Init() override { calls += "i"; }
  void _Enable() override { calls += "+"; }
  void _Disable() override { calls += "-"; }
  void _Destroy() override { calls += "x"; }
  std::string calls;
};

TEST(SkillLife, ItIsEnabledWhenItsOwnerWantsAndNobodyBlocks) {
  KeyObj a, b;
  Noting node;
  node.MyInit(nullptr);
  node.MyInit(nullptr);
  node.Disable();
  node.Enable();
  node.Enable();
  node.Block(&a);
  node.Block(&b);
  node.UnBlock(&a);
  // The second MyInit, the early Disable and the repeated Enable call no hook, and the second
  // Block finds it already off. `b` still blocks, so no "+" follows.
  EXPECT_EQ(node.calls, "i+-");
  node.Disable();
  node.Enable();
  EXPECT_FALSE(node.isEnabled());
  node.UnBlock(&b);
  node.Destroy();
  node.Destroy();
  node.Destroy();
  // Taking the wish back and renewing it under the block adds one "-" and no "+". The last UnBlock
  // enables it, and of three Destroy calls only the first does anything, with "x" before "-".
  EXPECT_EQ(node.calls, "i+--+x-");
}

TEST(SkillLife, WhatIsDestroyedCanBeReachedUntilTheFrameEnds) {
  Drive drive({.draws = false});
  auto node = std::make_shared<Noting>();
  engine::Ref<Noting> ref = node;
  // The only owning pointer ends with this statement, so what is reached below is kept alive by
  // Destroy itself. The node was never enabled, hence no "-".
  std::exchange(node, nullptr)->Destroy();
  EXPECT_FALSE(ref);
  EXPECT_EQ(ref->calls, "x");
  drive.Frame();
  EXPECT_EQ(ref.Reach(), nullptr);
}

}  // namespace
