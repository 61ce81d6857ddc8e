/*
 * Checks random numbers that are read from a fixed table, so that equal seeds give equal games.
 * Each Sequence has its own cursor into the table; a draw reads a number and moves that cursor on,
 * wrapping around after 2000. Seeds are these cursors, and they can be set one by one, all from a
 * single seed, or from a list received from elsewhere. Tests check the cursor as well as the
 * result, because one draw too many shifts everything after it.
 */
#include <gmock/gmock.h>

#include <numeric>

#include "engine/objects/Global.h"
#include "engine/platform/Log.h"
#include "foundation/numbers/RandLib.h"

namespace {

using Sequence = RandLib::Sequence;
using testing::ElementsAre;

struct RandLibTest : testing::Test {
  ~RandLibTest() override { engine::ResetGlobals(); }
};

// Stored games and other devices depend on every number of the table.
TEST_F(RandLibTest, TheTableNeverChanges) {
  uint64_t hash = 0;
  int low = 0;
  RandLib::SetSeed(Sequence::Misc, 1999);
  for (int i = 0; i < 2000; ++i) {
    int number = RandLib::Range(0, 100'000, Sequence::Misc);
    // Multiplying before adding makes the hash depend on the order of the numbers too. Unsigned
    // overflow simply wraps.
    hash = hash * 1'000'003 + static_cast<uint64_t>(number);
    low += number < 50'000;
  }
  EXPECT_EQ(low, 1010);
  EXPECT_EQ(hash, 15704428895169506274u);
  EXPECT_EQ(RandLib::Range(0, 100'000, Sequence::Misc), 1253);
}

TEST_F(RandLibTest, OneSeedSetsAllCursors) {
  RandLib::InitSeed(1);
  EXPECT_EQ(RandLib::GetSeed(Sequence::None), 7);
  EXPECT_EQ(RandLib::GetSeed(Sequence::GrowthSystem), 70);
  RandLib::InitSeed(0);
  // 21 * 20 * 21 / 2 is 4410, which wraps to cursor 410.
  EXPECT_EQ(RandLib::GetSeed(Sequence::ATB), 21 * 20 * 21 / 2 % 2000);
  EXPECT_EQ(RandLib::Range(0, 100, Sequence::None), 79);
  EXPECT_EQ(RandLib::GetSeed(Sequence::Misc), 21);
}

TEST_F(RandLibTest, Draws) {
  // An empty range still uses up a draw, so the cursor moves from 0 to 1.
  EXPECT_EQ(RandLib::Range(7, 7, Sequence::Bubble), 7);
  EXPECT_EQ(RandLib::GetSeed(Sequence::Bubble), 1);
  EXPECT_FALSE(RandLib::Bool(Sequence::Bubble));  // 57775
  for (int i = 0; i < 300; ++i) {
    auto [first, second] = RandLib::Rand2Num(-2, 3, Sequence::Enemy);
    EXPECT_NE(first, second);
    EXPECT_TRUE(first >= -2 && first < 3 && second >= -2 && second < 3);
  }
  std::vector<int> items(50);
  std::iota(items.begin(), items.end(), 0);
  // Asking for 99 of 50 items gives all of them and uses one draw for each. Asking for none uses
  // no draw.
  std::vector<int> shuffled = RandLib::Shuffle(items, 99, Sequence::Misc);
  EXPECT_NE(shuffled, items);
  EXPECT_THAT(shuffled, testing::UnorderedElementsAreArray(items));
  EXPECT_EQ(RandLib::GetSeed(Sequence::Misc), 50);
  EXPECT_THAT(RandLib::Shuffle(items, 0, Sequence::Misc), ElementsAre());
  EXPECT_EQ(RandLib::GetSeed(Sequence::Misc), 50);
}

TEST_F(RandLibTest, TakesOverForeignCursorsWhateverTheyAre) {
  int errors = 0;
  engine::Log::Subscribe([&](const engine::Log::Line&) { ++errors; });
  RandLib::InitSeed(5);
  RandLib::SyncSeed(RandLib::GetSeeds(), true);
  EXPECT_EQ(errors, 0);
  // With true, cursors that differ from the own ones are logged as one error, but taken over all
  // the same. Values outside the table, such as -5 or INT32_MAX, are brought back into it before
  // the next draw.
  RandLib::SyncSeed(std::vector(30, -5), true);
  EXPECT_EQ(errors, 1);
  EXPECT_EQ(RandLib::Range(0, 100'000, Sequence::ATB), 1253);
  // A list may be shorter than the number of sequences, and with false a difference isn't logged.
  RandLib::SyncSeed(std::vector{INT32_MAX, 7}, false);
  EXPECT_EQ(errors, 1);
  EXPECT_EQ(RandLib::Range(0, 100'000, Sequence::None), 1253);
  EXPECT_EQ(RandLib::GetSeed(Sequence::Misc), 7);
  EXPECT_EQ(RandLib::GetSeed(Sequence::ATB), 0);
}

}  // namespace
