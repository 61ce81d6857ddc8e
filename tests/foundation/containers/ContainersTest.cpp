/*
 * Checks the array, the hashtable, the typed options built on string keys, and the joining of
 * numbers into text. Each test fills a small container, changes it and reads it back. The shared
 * theme is what happens at the edges: a missing key, an index outside the array or an empty
 * container gives a default value.
 */
#include <gmock/gmock.h>

#include "foundation/containers/MArray.h"
#include "foundation/containers/MHashtable.h"
#include "foundation/containers/Options.h"
#include "support/Errors.h"

namespace {

using testing::ElementsAre;

// Remove takes out the first equal element and closes the gap, so 1 2 3 2 5 becomes 1 3 2 5.
// FastRemoveObjectAtIndex moves the last element into the hole instead, which gives 5 3 2.
TEST(MArray, KeepsItsOrderAndItsStorage) {
  CV::MArray<int> array;
  for (int i : {1, 2, 3, 2, 5}) array.Add(i);
  EXPECT_EQ(array.Capacity(), 8);
  array.Remove(2);
  EXPECT_THAT(array, ElementsAre(1, 3, 2, 5));
  array.FastRemoveObjectAtIndex(0);
  EXPECT_THAT(array, ElementsAre(5, 3, 2));
  // With three elements left, -1 and 3 are the nearest indexes outside the array; both removals
  // must ignore them.
  for (int outside : {-1, 3}) {
    array.RemoveAt(outside);
    array.FastRemoveObjectAtIndex(outside);
  }
  // The arguments are elements, not indexes: 5 and 2 change places.
  array.SwapObjects(5, 2);
  EXPECT_THAT(array, ElementsAre(2, 3, 5));
  EXPECT_EQ(array.IndexOfObject(0), CV::MArray<int>::NOT_FOUND);
  array.Clear();
  EXPECT_EQ(array.Capacity(), 8);
  EXPECT_EQ(array.FirstObject(), 0);
  array.Add(4);
  array.FastRemoveObjectAtIndex(0);
  EXPECT_EQ(array.Length(), 0);
}

// A key's type counts: the entry stored under the number 7 isn't found by the text "7". Reading a
// missing key must not insert it, so the count stays 0.
TEST(MHashtable, MissingKeysReadAsEmpty) {
  CV::MHashtable<> options{{"MODE", 3}, {7, "seven"}};
  EXPECT_EQ(options.Item("MODE").Or(0), 3);
  EXPECT_EQ(options.Item("7").Or<std::string>("none"), "none");
  EXPECT_FALSE(options.Item("ZONE_ID"));
  CV::MHashtable<double> numbers;
  EXPECT_EQ(numbers.Item("x"), 0.0);
  EXPECT_EQ(numbers.Count(), 0);
}

// Reading the number 3 as a string reports an error and gives the default. The entry itself stays
// intact and can still be read as an int.
TEST(Options, OneOfAnotherTypeIsAnErrorAndCountsAsMissing) {
  const ErrorWatch watch;
  const Options options{{"MODE", 3}};
  ExpectError("The option MODE");
  EXPECT_EQ(options.Get<std::string>("MODE", "none"), "none");
  EXPECT_EQ(options.Get("MODE", 0), 3);
  EXPECT_EQ(options.Get("ZONE_ID", 7), 7);
}

TEST(MHashtable, KeepsItsOrderWhileItGrowsAndShrinks) {
  CV::MHashtable<int> table;
  for (int i = 0; i < 1000; ++i) table.Item(i, i);
  for (int i = 0; i < 1000; i += 2) EXPECT_TRUE(table.Remove(i));
  // Writing to an existing key replaces the value in place, so 501 keeps its position between 499
  // and 503 in the loop below.
  table.Item(501, -1);
  int last = -1, count = 0;
  for (const auto& entry : table) {
    int key = *entry.key.Get<int>();
    EXPECT_GT(key, last);
    EXPECT_EQ(entry.value, key == 501 ? -1 : key);
    EXPECT_EQ(table.Item(key), entry.value);
    last = key;
    ++count;
  }
  EXPECT_EQ(count, 500);
  EXPECT_FALSE(table.ContainsKey(500));
}

// The first match in insertion order wins, even over an exact one: "a long key" comes before
// "key". The number key 1 is passed over.
TEST(MHashtable, FindsTheFirstTextKeyThatContainsAnother) {
  CV::MHashtable<int> table{{1, 5}, {"a long key", 1}, {"key", 2}};
  EXPECT_EQ(table.FindObjectWithKeyContains("key"), 1);
  EXPECT_EQ(table.FindObjectWithKeyContains("other"), 0);
}

TEST(ArrayHelpers, Join) {
  EXPECT_EQ(CV::IntArray::JoinToString(std::vector{1, 2, 3}, ","), "1,2,3");
  EXPECT_EQ(CV::IntArray::JoinToString({}, ","), "");
}

}  // namespace
