/*
 * Checks helpers for arrays and the caches that lend out arrays, lists and objects. The first
 * tests separate functions that return a new array from those that change the given one, some of
 * which treat only its first count elements as used. The cache tests look at identity, capacity
 * and left-over contents to tell whether something was reused. The caches live for the whole
 * program, so their fixture resets the globals after each test.
 */
#include <gmock/gmock.h>

#include "engine/objects/Global.h"
#include "foundation/containers/ArrayLib.h"
#include "foundation/containers/ListCache.h"
#include "foundation/containers/MObjectPool.h"

namespace {

using testing::ElementsAre;
using Numbers = std::vector<int>;
using Grid = std::vector<Numbers>;

TEST(ArrayLib, GivesNewArrays) {
  EXPECT_THAT(ArrayLib::Add(Numbers{}, 1), ElementsAre(1));
  EXPECT_THAT(ArrayLib::AddCapacity(Numbers{1}, 2), ElementsAre(1, 0, 0));
  // From index 8 only four of the ten wanted elements are left; a start beyond the end gives an
  // empty array.
  EXPECT_EQ(ArrayLib::Extract(Numbers(12, 7), 8, 10).size(), 4u);
  EXPECT_TRUE(ArrayLib::Extract(Numbers(12, 7), 13, 10).empty());
  EXPECT_THAT(ArrayLib::Insert(Numbers{1, 2}, 9, 1), ElementsAre(1, 9, 2));
  EXPECT_THAT(ArrayLib::Remove(Numbers{1, 2, 1}, 1), ElementsAre(2, 1));
  EXPECT_THAT(ArrayLib::RemoveAll(Numbers{1, 2, 1}, 1), ElementsAre(2));
  // An index outside the array removes nothing and is no error.
  for (int outside : {-1, 2}) EXPECT_THAT(ArrayLib::RemoveAt(Numbers{1, 2}, outside), ElementsAre(1, 2));
  // A last argument of -1 means up to the end.
  EXPECT_THAT(ArrayLib::RemoveRange(Numbers{1, 2, 3, 4, 5}, 2, -1), ElementsAre(1, 2));
  EXPECT_THAT(ArrayLib::RemoveRange(Numbers{1, 2, 3, 4, 5}, 1, 3), ElementsAre(1, 5));
  // The first of equal elements stays, so the order is kept.
  EXPECT_THAT(ArrayLib::RemoveDuplicate(Numbers{3, 1, 3, 2, 1}), ElementsAre(3, 1, 2));
  Numbers list{2, 2, 5};
  ArrayLib::RemoveDuplicate(list);
  EXPECT_THAT(list, ElementsAre(2, 5));
  EXPECT_THAT(ArrayLib::Minus(Numbers{1, 2, 1, 3}, {1}), ElementsAre(2, 3));
  // Empty pieces are left out: neither the two zeros in a row nor an array of just the separator
  // gives one.
  EXPECT_EQ(ArrayLib::Split(Numbers{1, 0, 0, 2, 3}, 0), (Grid{{1}, {2, 3}}));
  EXPECT_EQ(ArrayLib::Split(Numbers{0}, 0), Grid());
  EXPECT_EQ(ArrayLib::Split(Numbers{4, 5}, 0), (Grid{{4, 5}}));
  EXPECT_EQ(ArrayLib::ExchangeXYDimension(Grid{{1, 2, 3}, {4, 5, 6}}), (Grid{{1, 4}, {2, 5}, {3, 6}}));
  EXPECT_EQ(ArrayLib::ReverseY(Grid{{1, 2}, {3, 4}}), (Grid{{2, 1}, {4, 3}}));
  // The sum wraps around on overflow.
  EXPECT_EQ(ArrayLib::Sum(Numbers{INT32_MAX, 1}), INT32_MIN);
}

TEST(ArrayLib, Compares) {
  // It works in both directions: here the first array lies in the second, below the second in the
  // first. How often an element occurs does not matter.
  EXPECT_TRUE(ArrayLib::Contain(Numbers{1, 1}, {1, 2, 3}));
  EXPECT_TRUE(ArrayLib::Contain(Numbers{1, 2, 3}, {3}));
  EXPECT_FALSE(ArrayLib::Contain(Numbers{1, 2, 3}, {1, 4}));
  EXPECT_TRUE(ArrayLib::HaveMutualElement(Numbers{1, 2}, {2, 3}));
  EXPECT_FALSE(ArrayLib::HaveMutualElement(Numbers{1, 2}, {}));
}

TEST(ArrayLib, WorksInPlace) {
  Numbers array = {1, 2, 3, 4, 5};
  // The copy starts at index 4, overwrites the 5 and makes the array longer for the rest.
  ArrayLib::CopyTo(array, {7, 8, 9}, 4);
  EXPECT_THAT(array, ElementsAre(1, 2, 3, 4, 7, 8, 9));
  // Puts 0 at index 5; the last element, 9, drops out and the length stays.
  ArrayLib::InsertAndRemoveLast(array, 0, 5);
  EXPECT_THAT(array, ElementsAre(1, 2, 3, 4, 7, 0, 8));
  int32_t count = 4;
  // Only the first four elements count. The 2 changes places with the last of them, 4, and count
  // becomes 3. The second call does not find the 2, because it now lies behind the counted part.
  ArrayLib::Remove(array, 2, count);
  ArrayLib::Remove(array, 2, count);
  EXPECT_THAT(array, ElementsAre(1, 4, 3, 2, 7, 0, 8));
  EXPECT_EQ(count, 3);
  // Here the last counted element, 3, is copied over the 1 and also stays where it was. A value
  // that is not found, like 9 below, leaves count alone.
  ArrayLib::RemoveLast(array, count, 1);
  EXPECT_THAT(array, ElementsAre(3, 4, 3, 2, 7, 0, 8));
  ArrayLib::RemoveLast(array, count, 9);
  EXPECT_EQ(count, 2);
}

struct CacheTest : testing::Test {
  ~CacheTest() override { engine::ResetGlobals(); }
};

TEST_F(CacheTest, ScratchArraysAndLists) {
  using Arrays = TmpArrayCache<int>;
  (*Arrays::GetNotResetedArray(5))[4] = 7;
  EXPECT_EQ(Arrays::GetNotResetedArray(5)->back(), 7);
  // Nine is above the size up to which arrays are kept, so each call makes a new one. Raising that
  // size to 20 keeps the arrays that are already there.
  EXPECT_NE(Arrays::GetNotResetedArray(9), Arrays::GetNotResetedArray(9));
  Arrays::IncreaseMaxCacheSizeTo(20);
  EXPECT_EQ(Arrays::GetNotResetedArray(20), Arrays::GetNotResetedArray(20));
  EXPECT_EQ(Arrays::GetNotResetedArray(5)->back(), 7);
  TmpListCache<int>::Get().push_back(1);
  // Get empties the one shared list before it hands it out again. Code that needs two lists at a
  // time takes the second from TmpListCache2.
  EXPECT_TRUE(TmpListCache<int>::Get().empty());
  EXPECT_NE(&TmpListCache<int>::Get(), &TmpListCache2<int>::Get());

  // Each list has its number as capacity, which tells them apart. The one of 21 is not kept.
  // Twenty calls of Get use up the others, so Get(3) has to make a new list.
  for (size_t i = 1; i <= 21; ++i) Common::ListCache<int>::Return(Numbers(i));
  EXPECT_EQ(Common::ListCache<int>::Get().capacity(), 20u);
  for (int i = 0; i < 19; ++i) EXPECT_TRUE(Common::ListCache<int>::Get().empty());
  EXPECT_EQ(Common::ListCache<int>::Get(3).capacity(), 3u);
}

TEST_F(CacheTest, AnObjectPoolGrowsWhenAsked) {
  CV::MObjectPool<int> pool(2, true);
  auto first = pool.AcquireObject(), second = pool.AcquireObject();
  EXPECT_FALSE(pool.AcquireObject());
  pool.autoResize = true;
  // The pool grows by one, and that object is handed out at once. Releasing first twice therefore
  // leaves just one free.
  EXPECT_TRUE(pool.AcquireObject());
  pool.ReleaseObject(first);
  pool.ReleaseObject(first);
  EXPECT_EQ(pool.FreeCount(), 1);
  // Also takes back the object that the test did not hold on to.
  pool.ReleaseAllObjects();
  EXPECT_EQ(pool.FreeCount(), 3);
  pool.enableShuffle = true;
  for (int i = 0; i < 3; ++i) EXPECT_TRUE(pool.AcquireObject());
  // All three are in use, so a factor of 2 doubles the pool to six: three new ones, of which one
  // is handed out.
  pool.autoResizeFactor = 2;
  pool.AcquireObject();
  EXPECT_EQ(pool.FreeCount(), 2);
}

}  // namespace
