#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/presentation/Stage.h"
#include "battle/presentation/cutins/ActiveSkillCutInHandler.h"
#include "battle/presentation/cutins/FeverCutInHandler.h"
#include "battle/presentation/effects/EnemyShieldHandler.h"
#include "battle/presentation/monsters/SpineMonster.h"
#include "battle/presentation/scenes/GPScene.h"
#include "battle/presentation/spare/EnemyAtkCutIn.h"
#include "engine/animation/Animator.h"
#include "render2d/sprites/CustomTexObj.h"
#include "support/BattlePlayer.h"
#include "support/Pictures.h"
#include "support/TestBattle.h"

using engine::Scene;

// What needs a whole battle around it.
namespace {

constexpr Drive::Options Drawn;

bool IsFilming() {
  return std::ranges::any_of(engine::Camera::All(), [](auto* camera) { return camera->target != nullptr; });
}

void WaitForMove(TestBattle& battle) {
  ASSERT_TRUE(BattlePlayer(battle.drive()).WaitsForMove());
}

TEST(BattleScenes, AnUnknownOneIsTheFirst) {
  Drive drive({.draws = false});
  auto nameOf = [](int id) { return static_cast<GP::GPScenes&>(*GP::GPScene::Create(id)).sceneName(); };
  EXPECT_EQ(nameOf(8), "Scene8");
  ExpectError(" id ");
  for (int id : {0, 9, -1}) EXPECT_EQ(nameOf(id), "Scene1");
}

TEST(BattleScenes, WalksTakeTurnsAndEndAfterTheirBanner) {
  TestBattle battle;
  WaitForMove(battle);
  auto animator = Scene::Find("GPObjs/Scene1")->GetComponentBelow<engine::Animator>();
  for (const char* state : {"transition1", "transition2", "transition3", "transition1"}) {
    bool hasEnded = false;
    battle->gpScene->Walk([&hasEnded] { hasEnded = true; });
    battle.drive().Run(0.35);
    EXPECT_EQ(animator->StateName(), state);
    EXPECT_FALSE(Scene::Find("GPObjs/WaveCutIn"));
    battle.drive().Run(0.1);
    EXPECT_TRUE(Scene::Find("GPObjs/WaveCutIn"));
    battle.drive().Run(2);
    EXPECT_FALSE(hasEnded);
    battle.drive().Run(0.1);
    EXPECT_TRUE(hasEnded);
  }
}

TEST(BattleShows, TheWayIn) {
  TestBattle battle("", Drawn);
  EXPECT_PICTURE("battle/way_in", Strip(battle.drive(), {0.35, 1.1, 2.7, 3, 4.5}));
}

TEST(BattleShows, AnAttackOnAShieldedEnemy) {
  TestBattle battle("enemyHP 90000", Drawn);
  WaitForMove(battle);
  EnemyShieldHandler::GetInstance()->Init(battle.gp());
  EnemyShieldHandler::GetInstance()->InitShield(battle.gp());
  BattlePlayer(battle.drive()).Shoots(BattlePlayer::BestAim());
  auto figure = battle->playerTeam->currentPlayer->spineMonsterEffect->spineMosnter->myGO;
  ASSERT_TRUE(battle.drive().WaitFor([&] { return figure->Active(); }));
  EXPECT_PICTURE("battle/attack", Strip(battle.drive(), {0.1, 0.45, 0.7, 0.85, 1.05}));
}

TEST(BattleShows, AFever) {
  TestBattle battle("", Drawn);
  WaitForMove(battle);
  GP::FeverCutInHandler::GetInstance()->Play(1);
  EXPECT_PICTURE("battle/fever_cut_in", Strip(battle.drive(), {0.3, 0.75, 1.45, 1.8, 2.4, 4.55}));
  EXPECT_TRUE(IsFilming());
  battle.drive().Run(0.4);
  EXPECT_FALSE(IsFilming());
}

TEST(BattleShows, AFeverShowsTheOthersWhoStandIfThereAreTwo) {
  TestBattle battle;
  WaitForMove(battle);
  auto places = [&battle] {
    GP::FeverCutInHandler::GetInstance()->Play(1);
    battle.drive().Run(0.6);
    std::vector<int> found;  // in half cards from the middle
    if (auto team = Scene::Find("FeverCutInTeamEffect"))
      for (const auto& card : team->GetComponentsBelow<CustomTexObj>())
        found.push_back(static_cast<int>(std::lround((card->myT()->Position().x + 200) / card->width() * 2)));
    EXPECT_EQ(IsFilming(), found.empty());  // the leader waits for them
    battle.drive().Run(5);
    return found;
  };
  EXPECT_EQ(places(), (std::vector{-2, 0, 2}));
  battle.player(2).isDead = true;
  EXPECT_EQ(places(), (std::vector{-1, 1}));
  battle.player(3).isDead = true;
  EXPECT_EQ(places(), std::vector<int>());
}

TEST(BattleShows, NoneOutlivesABattleThatIsLeft) {
  TestBattle battle;
  WaitForMove(battle);
  GP::FeverCutInHandler::GetInstance()->Play(0);
  battle.drive().Run(1);
  GP::ActiveSkillCutInHandler::GetInstance()->Play(4, "スキル");
  battle->gpScene->Walk([] { ADD_FAILURE(); });
  battle.drive().Run(0.2);
  GP::GPEnterLogic::GetInstance()->AbortGame();
  battle.drive().Run(0.1);

  battle.Start("");
  for (int second = 0; second < 5; ++second) {
    EXPECT_FALSE(IsFilming());
    for (const char* show : {"ActiveSkillCutInEffect2", "FeverCutInMaskEffect", "FeverCutInTeamEffect",
                             "fever_cutin", "oversized_ef"})
      EXPECT_FALSE(Scene::Find(show)) << show;
    battle.drive().Run(1);
  }
}

TEST(BattleShows, TheSpareOnesRunToTheirEnds) {
  TestBattle battle;
  WaitForMove(battle);
  GP::EnterGPCutin::GetInstance()->Init(battle.gp());
  GP::EnterGPCutin::GetInstance()->Play();
  int ends = 0;
  engine::Routine::Start(battle.gp(),
                         GP::EnemyAtkCutIn::Play2(battle.gp(), &battle.enemy(), [&ends] { ++ends; }));
  battle.drive().Frame();
  EXPECT_NEAR(battle->cam3D->myT->LocalAngles().x, 19, 0.01);
  battle.drive().Run(2.4);
  EXPECT_NEAR(battle->cam3D->myT->LocalAngles().x, 0, 0.01);
  EXPECT_EQ(ends, 0);
  battle.drive().Run(4);
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(Scene::Find("GPObjs/bossAtkCutIn2"));
}

}  // namespace
