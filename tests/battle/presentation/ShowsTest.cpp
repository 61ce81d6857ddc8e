/*
 * Runs shows that need a whole battle: scene walks, cut-ins, fevers, attacks and changes of the
 * window. Each test starts a battle, waits until the player may move, sets off a show, and lets
 * time pass between its checks. Several leave a battle in the middle of a show and make sure that
 * nothing of it reaches the next one. A camera with a target is the sign that a cut-in is being
 * filmed.
 */
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/fever/FeverReadyIcon.h"
#include "battle/presentation/Stage.h"
#include "battle/presentation/cutins/ActiveSkillCutInHandler.h"
#include "battle/presentation/cutins/FeverCutInHandler.h"
#include "battle/presentation/effects/EnemyShieldHandler.h"
#include "battle/presentation/monsters/SpineMonster.h"
#include "battle/presentation/scenes/GPScene.h"
#include "battle/presentation/spare/EnemyAtkCutIn.h"
#include "engine/animation/Animator.h"
#include "engine/drawing/Renderer.h"
#include "render2d/sprites/CustomTexObj.h"
#include "support/BattlePlayer.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/Pictures.h"
#include "support/TestBattle.h"

using engine::Scene;

// What needs a whole battle around it.
namespace {

// The default options, passed where a test takes pictures.
constexpr Drive::Options Drawn;

bool IsFilming() {
  return std::ranges::any_of(engine::Camera::All(), [](auto* camera) { return camera->target != nullptr; });
}

// A failed assertion leaves only this function. A caller that must not go on has to check for it,
// as the long play does with ASSERT_NO_FATAL_FAILURE.
void WaitForMove(TestBattle& battle) {
  ASSERT_TRUE(BattlePlayer(battle.drive()).WaitsForMove());
}

TEST(BattleScenes, AnUnknownOneIsTheFirst) {
  Drive drive({.draws = false});
  auto nameOf = [](int id) { return static_cast<GP::GPScenes&>(*GP::GPScene::Create(id)).sceneName(); };
  EXPECT_EQ(nameOf(8), "Scene8");
  ExpectError(" id ");
  // The ids just outside 1 to 8, and a negative one.
  for (int id : {0, 9, -1}) EXPECT_EQ(nameOf(id), "Scene1");
}

TEST(BattleScenes, WalksTakeTurnsAndEndAfterTheirBanner) {
  TestBattle battle;
  WaitForMove(battle);
  auto animator = Scene::Find("GPObjs/Scene1")->GetComponentBelow<engine::Animator>();
  // After the third walk the first comes round again.
  for (const char* state : {"transition1", "transition2", "transition3", "transition1"}) {
    bool hasEnded = false;
    battle->gpScene->Walk([&hasEnded] { hasEnded = true; });
    // The checks fall at 0.35, 0.45, 2.45 and 2.55 seconds: the banner appears between the first
    // two, and the walk ends between the last two. Each round thus waits for its end before the
    // next walk begins.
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
  // Nothing is waited for here, so the strip starts with the battle itself.
  EXPECT_PICTURE("battle/way_in", Strip(battle.drive(), {0.35, 1.1, 2.7, 3, 4.5}));
}

TEST(BattleShows, AnAttackOnAShieldedEnemy) {
  // With this much health the enemy outlasts the attack.
  TestBattle battle("enemyHP 90000", Drawn);
  WaitForMove(battle);
  EnemyShieldHandler::GetInstance()->Init(battle.gp());
  EnemyShieldHandler::GetInstance()->InitShield(battle.gp());
  BattlePlayer(battle.drive()).Shoots({-0.276f, 0.961f});
  auto figure = battle->playerTeam->currentPlayer->spineMonsterEffect->spineMosnter->myGO;
  // The figure appears when the attack begins, and the times of the strip count from there.
  ASSERT_TRUE(battle.drive().WaitFor([&] { return figure->Active(); }));
  EXPECT_PICTURE("battle/attack", Strip(battle.drive(), {0.1, 0.45, 0.7, 0.85, 1.05}));
}

TEST(BattleShows, AFever) {
  TestBattle battle("", Drawn);
  WaitForMove(battle);
  GP::FeverCutInHandler::GetInstance()->Play(1);
  EXPECT_PICTURE("battle/fever_cut_in", Strip(battle.drive(), {0.3, 0.75, 1.45, 1.8, 2.4, 4.55}));
  EXPECT_TRUE(IsFilming());
  // The last picture is taken at 4.55 seconds, with the film still running. It has to be over by
  // 4.95.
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
    // Long enough for the cut-in to end before the next one is played.
    battle.drive().Run(5);
    return found;
  };
  EXPECT_EQ(places(), (std::vector{-2, 0, 2}));
  battle.player(2).isDead = true;
  EXPECT_EQ(places(), (std::vector{-1, 1}));
  battle.player(3).isDead = true;
  // With only one other left standing no team is shown, and the leader's film starts straight
  // away.
  EXPECT_EQ(places(), std::vector<int>());
}

TEST(BattleShows, NoneOutlivesABattleThatIsLeft) {
  TestBattle battle;
  WaitForMove(battle);
  GP::FeverCutInHandler::GetInstance()->Play(0);
  battle.drive().Run(1);
  // A fever, a skill cut-in and a walk now run at the same time, and the battle is left in the
  // middle of all three. The walk's end action must never be called.
  GP::ActiveSkillCutInHandler::GetInstance()->Play(4, "スキル");
  battle->gpScene->Walk([] { ADD_FAILURE(); });
  battle.drive().Run(0.2);
  GP::GPEnterLogic::GetInstance()->AbortGame();
  battle.drive().Run(0.1);

  battle.Start("");
  // Looks once a second for five seconds, as something left waiting could also turn up late.
  for (int second = 0; second < 5; ++second) {
    EXPECT_FALSE(IsFilming());
    for (const char* show : {"ActiveSkillCutInEffect2", "FeverCutInMaskEffect", "FeverCutInTeamEffect",
                             "fever_cutin", "oversized_ef"})
      EXPECT_FALSE(Scene::Find(show)) << show;
    battle.drive().Run(1);
  }
}

// Two short waves, with skills that are always ready.
constexpr const char* Floor =
    "numWave 2 \n usePlayerIndexes 0 1 2 \n enemyHP 500 \n enemyAtk 10 \n"
    "playerAcitiveSkillID 6 \n playerActiveSkillArgs 1 1 200";

void OfferFever(TestBattle& battle) {
  // Fills the gauge and makes the icon pressable directly, which saves playing until a fever is
  // earned.
  GP::PlayerEatBubbleHandler_JP::Current()->SetFeverGage(GP::PlayerEatBubbleHandler_JP::feverNeed);
  battle->mainUI->feverReadyIcon->ActiveFeverCanPress(true);
  battle.drive().Run(0.3);
}

void StartFever(TestBattle& battle) {
  OfferFever(battle);
  BattlePlayer(battle.drive()).StartsFever();
  ASSERT_TRUE(GP::PlayerEatBubbleHandler_JP::Current()->isInFever);
}

// The cameras with their places, and all that is switched on to be drawn.
std::multiset<std::string> WhatIsShown() {
  std::multiset<std::string> shown;
  for (const engine::Camera* camera : engine::Camera::All()) {
    // Places are rounded to hundredths, so a camera that a shake left displaced makes a difference
    // while tiny rounding errors do not. An x of -200 is noted as -20000.
    engine::Vector3 place = camera->Object()->Position() * 100;
    shown.insert(camera->Object()->Name() + " at " + std::to_string(std::lround(place.x)) + ", " +
                 std::to_string(std::lround(place.y)));
  }
  for (engine::SceneObject* root : Scene::Roots())
    for (const auto& renderer : root->GetComponentsBelow<engine::Renderer>())
      if (renderer->Running()) shown.insert(root->Name() + ": " + renderer->Object()->Name());
  return shown;
}

TEST(BattleShows, TheNextBattleLooksLikeTheFirstWhereverOneWasLeft) {
  TestBattle battle(Floor);
  Drive& drive = battle.drive();
  // Without skills the fighter does not set off cut-ins of its own on the way to a moment.
  BattlePlayer fighter(drive, {.usesSkills = false});
  auto begin = [&] {
    WaitForMove(battle);
    // Lets what still moves at the start of a battle settle, so that both lists are taken in the
    // same state.
    drive.Run(1.5);
    return WhatIsShown();
  };
  const auto first = begin();

  // Each entry brings the running battle to the moment at which it will be left. The next battle
  // is started in the loop below, so every entry begins where a move is possible.
  const std::pair<const char*, std::function<void()>> moments[] = {
      {"a cut-in",
       [&] {
         fighter.UsesSkill(battle->playerTeam->currentPlayer->index());
         ASSERT_TRUE(drive.WaitFor(IsFilming));
         drive.Run(0.5);
       }},
      {"a walk",
       [&] {
         auto walk = Scene::Find("GPObjs/Scene1")->GetComponentBelow<engine::Animator>();
         // The floor has two waves, so the scene walks once the first is beaten.
         ASSERT_TRUE(fighter.PlaysUntil([&] { return walk->StateName() == "transition1"; }));
         drive.Run(0.2);
       }},
      {"the taps of a fever",
       [&] {
         StartFever(battle);
         // Two seconds on the drive's clock, spent tapping in the fever.
         double until = drive.clock.seconds + 2;
         ASSERT_TRUE(fighter.PlaysUntil([&] { return drive.clock.seconds > until; }));
       }},
      {"the flash of a fever",
       [&] {
         StartFever(battle);
         // The film starts only after the taps, so the wait is given a limit of 20.
         ASSERT_TRUE(drive.WaitFor(IsFilming, 20));
         drive.Run(0.9);
       }},
      {"a shake",
       [&] {
         // Both cameras are shaking when the battle is left, and the next battle must find them
         // back in their places.
         battle->cam3D->EnemyBlackHoleShakeCam();
         drive.Run(0.3);
         battle->mainUI->ShakeCam2D(2);
         drive.Frame(2);
       }},
  };
  for (const auto& [name, reach] : moments) {
    SCOPED_TRACE(name);
    // The assertions inside an entry leave only its lambda. This stops the whole test if the
    // moment was not reached.
    ASSERT_NO_FATAL_FAILURE(reach());
    GP::GPEnterLogic::GetInstance()->AbortGame();
    drive.Run(0.1);
    EXPECT_FALSE(IsFilming());
    battle.Start(Floor);
    std::vector<std::string> differences;
    // Holds what only one of the two lists contains, so a failure names what is missing or left
    // over. Both must be sorted, which a multiset is.
    std::ranges::set_symmetric_difference(first, begin(), std::back_inserter(differences));
    EXPECT_EQ(differences, std::vector<std::string>());
  }
  // The last battle can also be played to its end, so it does not merely look right.
  EXPECT_TRUE(fighter.Plays());
}

TEST(BattleShowsLongPlay, NoMoreLivesAfterManyBattlesThanAfterTheFirst) {
  TestBattle battle(Floor);
  auto win = [&battle] {
    WaitForMove(battle);
    // A fever is part of every round, so what it creates is counted too.
    StartFever(battle);
    ASSERT_TRUE(BattlePlayer(battle.drive()).Plays());
    ASSERT_TRUE(battle.WaitsForEnd());
    ASSERT_EQ(battle.endState, GP::GPEndState::Victory);
    battle.drive().Run(3);
  };
  ASSERT_NO_FATAL_FAILURE(win());
  // Taken after the first battle, so that things made once and then kept do not count as
  // leftovers.
  Leftovers leftovers;
  // Counting starts at 2 because the first battle is already played: a size of 2 means one more,
  // and 20 means nineteen.
  for (int round = 2; round <= PlaySize(2, 20); ++round) {
    battle.Start(Floor + ("\n seed " + std::to_string(round)));
    ASSERT_NO_FATAL_FAILURE(win());
  }
  EXPECT_TRUE(leftovers.AreNone());
}

// The battle begins in one window and goes on in another.
TEST(BattleShows, TouchesLandWhereTheyLookInEveryWindow) {
  struct Screen {
    int width, height;
  };
  struct Case {
    Screen from, to;
    float unit;  // pixels for one of the design; a game that began in a wide window keeps its side pictures
  };
  constexpr Screen Design{640, 1136}, Tall{1080, 2400}, Tablet{1536, 2048};
  std::optional<Long> enemyHP;
  // The unit is the smaller of the two scales. The tall window is limited by its width, 1080 /
  // 640. The tablet is limited by its height, 2048 / 1136, unless the game began there: then the
  // view is 1510 wide and the width decides.
  for (const Case& window : {Case{Design, Tall, 1080.f / 640}, Case{Tall, Tablet, 2048.f / 1136},
                             Case{Tablet, Tablet, 1536.f / 1510}}) {
    const Screen from = window.from, to = window.to;
    SCOPED_TRACE(from.width);
    // Turns a point of the design, counted from its top left, into window pixels, counted from the
    // bottom. In the first case (62, 702) becomes about (104.6, 973.9).
    auto at = [&window](float x, float fromTop) {
      return engine::Vector2(static_cast<float>(window.to.width), static_cast<float>(window.to.height)) / 2 +
             engine::Vector2(x - 320, 568 - fromTop) * window.unit;
    };
    TestBattle battle("enemyHP 90000", {.width = from.width, .height = from.height, .draws = false});
    Drive& drive = battle.drive();
    WaitForMove(battle);
    // The window changes after the battle has begun, and one frame lets the views follow.
    engine::Window::Resize(to.width, to.height);
    drive.Frame();
    const Long full = battle.enemy().currentHP();
    engine::Vector2 pull = BattlePlayer::BestAim() * 250;
    // The finger is pulled against the direction of the shot. As fromTop grows downwards, adding
    // pull.y moves it down for a shot that goes up.
    drive.Drag(at(320, 400), at(320 - pull.x, 400 + pull.y), 0);
    ASSERT_TRUE(drive.WaitFor([&] { return battle.enemy().currentHP() < full; }));
    drive.Run(1.5);
    WaitForMove(battle);
    // The same shot does the same harm.
    if (!enemyHP) enemyHP = battle.enemy().currentHP();
    EXPECT_EQ(battle.enemy().currentHP(), *enemyHP);

    OfferFever(battle);
    drive.Tap(at(62, 702));
    EXPECT_TRUE(GP::PlayerEatBubbleHandler_JP::Current()->isInFever);
  }
}

TEST(BattleShows, ACutInKeepsItsPlaceWhenTheWindowChanges) {
  TestBattle battle("playerMonsterID 4001", {.width = 900, .height = 700});
  WaitForMove(battle);
  GP::ActiveSkillCutInHandler::GetInstance()->Play(0, "しずくのまもり");
  // The cut-in is under way when the window goes from wide to tall.
  battle.drive().Run(0.8);
  engine::Window::Resize(768, 1024);
  battle.drive().Frame();
  EXPECT_PICTURE("battle/tablet_window", battle.drive().Picture());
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
  // One frame in, the camera is tilted by 19 degrees. About 2.4 seconds later it is level again,
  // while the end action still waits.
  EXPECT_NEAR(battle->cam3D->myT->LocalAngles().x, 19, 0.01);
  battle.drive().Run(2.4);
  EXPECT_NEAR(battle->cam3D->myT->LocalAngles().x, 0, 0.01);
  EXPECT_EQ(ends, 0);
  battle.drive().Run(4);
  EXPECT_EQ(ends, 1);
  // The cut-in also has to clear away its object when it ends.
  EXPECT_FALSE(Scene::Find("GPObjs/bossAtkCutIn2"));
}

}  // namespace
