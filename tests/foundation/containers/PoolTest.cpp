/*
 * Checks how pools hand out, reuse and create items. An item's isFree flag decides whether GetItem
 * may return it; when none is free, the pool grows and logs a warning, which the fixture collects.
 * A plain pool marks an item as taken when handing it out, while a pool of effects leaves that to
 * Activate. Effects come back by themselves when their time has run out, which needs the clock and
 * the frame loop.
 */
#include <gtest/gtest.h>

#include "battle/presentation/effects/GPEffect.h"
#include "engine/platform/Log.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/objects/GPObjs.h"

namespace {

// Counts the calls so that a test can tell initialising an item from handing it out.
struct Shot : PoolObj<> {
  void _Init() override { ++inits; }
  void Destroy() override { ++destroyed; }
  int inits = 0, destroyed = 0;
};
struct Tagged : PoolObj<std::string> {
  const std::string& Tag() const { return _arg; }
};

class PoolTest : public testing::Test {
 protected:
  PoolTest() {
    engine::Log::Subscribe([this](const engine::Log::Line& line) { warnings += line.text; });
  }
  ~PoolTest() override { engine::Engine::Stop(); }
  std::string warnings;
};

TEST_F(PoolTest, HandsOutFreeItemsInTurnAndGrows) {
  Pool<Shot> pool(3);
  EXPECT_EQ(pool.GetItem(), &pool[0]);
  EXPECT_EQ(pool.GetItem(), &pool[1]);
  pool[0].isFree = true;
  EXPECT_EQ(pool.GetItem(), &pool[2]);  // the search goes on from the last one
  EXPECT_EQ(pool.GetItem(), &pool[0]);
  EXPECT_EQ(warnings, "");
  // All three items are taken, so the pool grows from 3 to 5 and returns the first new one.
  EXPECT_EQ(pool.GetItem(), &pool[3]);
  EXPECT_EQ(pool.Count(), 5);
  EXPECT_NE(warnings.find("oldSize: 3"), warnings.npos) << warnings;
  // Item 1 comes next, although the new item 4 hasn't been handed out yet.
  pool[1].isFree = true;
  EXPECT_EQ(pool.GetItem(), &pool[1]);
  pool.Destroy();
  // Item 1 was handed out twice but initialised once. Destroy also reaches item 4, which nobody
  // took.
  EXPECT_EQ(pool[1].inits, 1);
  EXPECT_EQ(pool[4].destroyed, 1);
}

// The new size is the old one plus two fifths of it, cut to a whole number, plus one: 5 + 2 + 1 =
// 8 and 45 + 18 + 1 = 64. The added one lets even an empty pool grow.
TEST_F(PoolTest, GrowsByTwoFifths) {
  for (auto [before, after] : {std::pair{0, 1}, {1, 2}, {2, 3}, {5, 8}, {10, 15}, {40, 57}, {45, 64}}) {
    Pool<Shot> pool(before);
    for (int i = 0; i <= before; ++i) pool.GetItem();
    EXPECT_EQ(pool.Count(), after);
  }
}

TEST_F(PoolTest, AllItemsShareTheArgument) {
  Pool<Tagged, std::string> pool("team", 2);
  // GetUsedItems counts the items still waiting to be taken: two at first, one after GetItem.
  EXPECT_EQ(pool.GetUsedItems().size(), 2u);
  EXPECT_EQ(pool.GetItem()->Tag(), "team");
  EXPECT_EQ(pool.GetUsedItems().size(), 1u);
}

TEST_F(PoolTest, EffectsAreTakenWhenTheyAreActivated) {
  engine::ManualClock clock;
  engine::Time::SetClock(&clock);
  engine::SceneObject::Create("driver")->AddComponent<UpdateControl>();
  GPObjs::Create();
  GoPool pool("no such effect", 5);
  EXPECT_EQ(pool.Count(), 0);
  auto effect = pool.GetItem();
  EXPECT_FALSE(effect->myGO()->Active());
  // Until Activate is called the effect stays free, so a second GetItem returns the same one.
  EXPECT_EQ(pool.GetItem(), effect);
  effect->autoDestroyIn = 0.3f;
  effect->Activate();
  EXPECT_TRUE(effect->myGO()->Active());
  EXPECT_NE(pool.GetItem(), effect);
  for (int i = 0; i < 3; ++i) {
    EXPECT_FALSE(effect->isFree);
    clock.seconds += 0.1;
    engine::Engine::RunFrame();
  }
  EXPECT_TRUE(effect->isFree);
  EXPECT_FALSE(effect->myGO()->Active());

  // An effect that belongs to no pool is destroyed by DeActivate, which empties the handle.
  auto single = engine::SceneObject::Create("single")->AddComponent<GPEffect>();
  single->Activate();
  single->DeActivate();
  EXPECT_FALSE(single);
}

}  // namespace
