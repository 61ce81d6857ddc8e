/*
 * Checks how monster figures are cached, handed out, taken into battles and animated. Loading
 * takes several frames, so the helpers start it and let the stage run until a flag is set. The
 * cache and the battle's handler are single instances that pass figures to each other: a battle
 * draws from the cache and returns what it still holds when it is destroyed.
 */
#include "battle/presentation/Stage.h"
#include "battle/presentation/monsters/GPSpineMonsterHandler.h"
#include "battle/presentation/monsters/SpineMonster.h"
#include "battle/presentation/monsters/SpineMonsterManager.h"
#include "battle/presentation/monsters/SpineMonsterPosition.h"
#include "engine/animation/SkeletonAnimation.h"

using engine::Vector3;
using SpineLoader::Monster;

namespace {

class BattleMonsters : public testing::Test {
 protected:
  void Load(const std::vector<int>& ids) {
    bool isDone = false;
    cache->LoadMonstersWithMonsterId(ids, [&isDone] { isDone = true; });
    // Loading must not report back from inside the call, not even when nothing is left to load.
    EXPECT_FALSE(isDone);
    ASSERT_TRUE(stage.WaitFor([&] { return isDone; }));
  }
  void Ready(const std::vector<int>& ids) {
    bool isDone = false;
    battle.ReadyMonsters(ids, [&isDone] { isDone = true; });
    ASSERT_TRUE(stage.WaitFor([&] { return isDone; }));
  }
  static std::string Playing(const GP::SpineMonster& monster) {
    return monster.myGO->GetComponent<engine::SkeletonAnimation>()->Current(0)->Name();
  }

  Stage stage;
  engine::Ref<SpineMonsterManager> cache = SpineMonsterManager::GetInstance();
  GP::GPSpineMonsterHandler& battle = *GP::GPSpineMonsterHandler::GetInstance();
};

TEST_F(BattleMonsters, TheCacheReusesCopiesAndDropsTheOldest) {
  Load({5001, 5003});
  Load({5001, 5001, 5002});
  // The oldest comes first. The second load reuses the one 5001, which moves behind 5003, and
  // makes only another 5001 and the 5002.
  EXPECT_EQ(cache->PrintMonsterInCache(), "[ Cached Monster: 5003, 5001, 5001, 5002 ]");
  // Thirteen more make 17, one above the limit of 16, so the oldest, 5003, is dropped.
  Load(std::vector(13, 5004));
  EXPECT_EQ(cache->GetCachedMonsterCount(), 16);
  EXPECT_FALSE(cache->IsMonsterCachedWithMonsterId(5003));

  bool isDone = false;
  cache->LoadMonsterWithMonsterId(5002, [&isDone] { isDone = true; });
  // A figure that is already cached is reported within a single frame.
  stage.Frame();
  EXPECT_TRUE(isDone);
  cache->ClearAllMonsters();
  EXPECT_EQ(cache->GetCachedMonsterCount(), 0);
}

TEST_F(BattleMonsters, EveryoneWhoAcquiresGetsAFigureOfTheirOwn) {
  std::vector<Monster> got;
  auto keep = [&got](Monster monster) { got.push_back(monster); };
  for (int id : {5001, 5001, 777777, -3}) cache->AcquireMonsterWithMonsterImageId(id, keep);
  EXPECT_TRUE(got.empty());
  ASSERT_TRUE(stage.WaitFor([&] { return got.size() == 4; }));
  // An id without a figure of its own gets figure 1.
  for (size_t i = 0; const char* name : {"5001", "5001", "1", "1"}) EXPECT_EQ(got[i++]->Name(), name);
  EXPECT_NE(got[0], got[1]);
  EXPECT_FALSE(got[0]->Active());
  // An acquired figure belongs to whoever asked for it and no longer counts in the cache.
  EXPECT_EQ(cache->GetCachedMonsterCount(), 0);

  got[0]->SetActive(true);
  cache->ReleaseMonster(got[0]);
  EXPECT_FALSE(got[0]->Active());
  cache->AcquireMonsterWithMonsterId(5001, keep);
  // No frame has run since the request, so a cached figure is handed over during the call, and it
  // is the very one given back.
  EXPECT_EQ(got.back(), got[0]);
}

TEST_F(BattleMonsters, AFigureThatAScreenGaveBackCanBeSeenInABattle) {
  Monster shown = battle.GetMonster(4001);
  // The screen leaves its own layer and sorting order on the figure. The battle has to undo both,
  // or its camera would miss the figure.
  shown->SetLayerOfTree(SymbolicConstant::UI2DLayer);
  shown->GetComponent<engine::Renderer>()->sortingOrder = 148;
  cache->ReleaseMonster(shown);
  Ready({4001});
  ASSERT_EQ(battle.GetMonster(4001), shown);
  // The shift comes before the mask, so this tests the bit of the figure's layer among those the
  // camera draws.
  EXPECT_TRUE(stage.cam2D.myCam->layers >> shown->Layer() & 1);
  EXPECT_EQ(shown->GetComponent<engine::Renderer>()->sortingOrder, 0);
}

TEST_F(BattleMonsters, ABattleGetsMoreThanTheCacheHoldsAndLoadsWhatIsBeyondThat) {
  // Two more than the 16 the cache can keep.
  Ready(std::vector(18, 5002));
  EXPECT_EQ(GPObjs::myT()->ChildCount(), 18);
  Monster taken = battle.GetMonster(5002);
  EXPECT_TRUE(taken->Active());
  EXPECT_NE(battle.GetMonster(5002), taken);
  // A figure that was not readied is loaded on the spot.
  EXPECT_EQ(battle.GetMonster(5003)->Name(), "5003");
  EXPECT_EQ(battle.GetMonster(777777)->Name(), "1");
  battle.Destroy();
  // The four that were handed out, two 5002, the 5003 and the 1, stay. The 16 still waiting leave
  // with the battle.
  EXPECT_EQ(GPObjs::myT()->ChildCount(), 4);
}

TEST_F(BattleMonsters, ABattleThatIsLeftWhileItLoadsHearsNothing) {
  // The action fails the test if it is ever called.
  battle.ReadyMonsters({5001, 5002}, [] { ADD_FAILURE(); });
  stage.Frame();
  battle.Destroy();
  Ready({5003});
  // Only the 5003 is there: figures from the load that was left must not arrive late.
  EXPECT_EQ(GPObjs::myT()->ChildCount(), 1);
}

TEST_F(BattleMonsters, AnAttackStrikesOnceHoweverItEnds) {
  GP::SpineMonster enemy(5002);
  enemy.Init();
  int blows = 0;
  auto strike = [&blows] { ++blows; };

  enemy.PlayAttackAni(strike);
  ASSERT_TRUE(stage.WaitFor([&] { return blows > 0; }));
  EXPECT_EQ(Playing(enemy), "attack");
  stage.Run(2);
  EXPECT_EQ(blows, 1);
  EXPECT_EQ(Playing(enemy), "idle");

  enemy.PlayAttackAni(strike);
  enemy.PlayGetHitAni();
  // No time has passed since the attack began, so being hit delivers the outstanding blow at once.
  EXPECT_EQ(blows, 2);
  stage.Run(2);

  enemy.PlayAttackAni(strike, 300);  // from beyond its blow
  stage.Run(2);
  // Though the attack starts behind the point of its blow, the blow is still dealt, once.
  EXPECT_EQ(blows, 3);
}

TEST_F(BattleMonsters, APlayersFigureShowsOnlyWithAColourAndStandsStillAfterItsAttack) {
  GP::PlayerSpineMonsterEffect figure;
  figure.Init2(4001);
  const GP::SpineMonster& monster = *figure.spineMosnter;
  // An alpha of 0.001 still counts as invisible, and 0.002 is the first tested that shows.
  for (auto [alpha, isShown] : {std::pair{0.001f, false}, {0.002f, true}}) {
    figure.SetColor(1, 1, 1, alpha);
    EXPECT_EQ(monster.myGO->Active(), isShown);
  }
  // The second round starts from the standstill the first one ended in.
  for (int i = 0; i < 2; ++i) {
    figure.PlayAtkAnim();
    stage.Run(0.2);
    engine::Bounds attacking = monster.myR->GetBounds();
    stage.Run(2);
    engine::Bounds resting = monster.myR->GetBounds();
    EXPECT_NE(resting, attacking);
    stage.Run(0.5);
    // Half a second later the bounds are unchanged, so the figure is not playing an idle
    // animation.
    EXPECT_EQ(monster.myR->GetBounds(), resting);
  }
}

TEST_F(BattleMonsters, PlacementsComeFromTheTableOrTheDefaults) {
  EXPECT_TRUE(SpineMonsterPosition::Load().contains(5001));
  auto listed = SpineMonsterPosition::GetOffset(5001);
  EXPECT_EQ(listed->GetEnemyScale().z, 0);
  EXPECT_GT(listed->GetActiveScale().y, 1);

  auto unknown = SpineMonsterPosition::GetOffset(777777);
  EXPECT_EQ(unknown->GetCardOffset(), Vector3(100, -200, 0));
  EXPECT_EQ(unknown->GetCardScale(), Vector3(0.248192623f, 0.248192623f, 0));
  // The defaults are made once for an id and then reused, but they do not enter the table.
  EXPECT_EQ(SpineMonsterPosition::GetOffset(777777), unknown);
  EXPECT_FALSE(SpineMonsterPosition::Load().contains(777777));
}

}  // namespace
