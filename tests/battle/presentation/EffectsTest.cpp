/*
 * Plays battle effects, the enemy's shield, motions and the timing table for set stretches of
 * simulated time, and checks what is visible or has been called at chosen moments. The fixtures
 * own a stage that moves the time on. Shields and new effects hang under GPObjs, so tests look
 * there for components or count its children. The shield handler is a single instance shared by
 * the tests, which is why its fixture initialises it anew for each one.
 */
#include "app/resource/ResourceManager.h"
#include "battle/presentation/Stage.h"
#include "battle/presentation/effects/EffectKinds.h"
#include "battle/presentation/effects/EffectParts.h"
#include "battle/presentation/effects/EffectPrefab.h"
#include "battle/presentation/effects/EffectTiming.h"
#include "battle/presentation/effects/EnemyShieldHandler.h"
#include "battle/presentation/effects/GPEffectHandler.h"
#include "battle/presentation/motion/AnimItemsGroup.h"
#include "battle/presentation/motion/Movers.h"
#include "battle/presentation/motion/TransformUtil.h"
#include "engine/objects/EnumNames.h"
#include "foundation/events/UpdateControl.h"
#include "render2d/sprites/SheetAnimation.h"

using engine::ParticleSystem;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using enum GPEffectType;

namespace {

class BattleEffects : public testing::Test {
 protected:
  static engine::Bounds ShownBy(const Ref<SceneObject>& object) {
    engine::Bounds shown;
    for (const auto& renderer : object->GetComponentsBelow<engine::Renderer>())
      shown.Include(renderer->GetBounds());
    return shown;
  }

  // Declared first, so it exists before the handler and outlives it.
  Stage stage;
  GPEffectHandler handler;
};

TEST_F(BattleEffects, EveryTypeShowsSomethingAndEndsUnlessItsCallerTakesItBack) {
  // These must still be in use after 3.2 seconds. Every other type must have freed itself by then.
  const std::vector takenBack{Vedov_Idle_effect_EDIT, Vedov_Effect_blow,       Peal_Effect_blow_DmgX2,
                              Player_Skill_Fire,      Peal_Effect_blow_Shield, RetributeShield};
  handler.Init();
  std::vector<std::pair<GPEffectType, Ref<GPEffect>>> played;
  for (int number = 1; number < static_cast<int>(Count); ++number)
    for (int element = 1; element <= 5; ++element) {
      auto type = static_cast<GPEffectType>(number);
      auto effect = handler.Get(type, element, {});
      // Where an effect has this child, the test switches it on itself, so that there is something
      // to see.
      if (auto first = effect->myT()->Find("Parent/0")) first->SetActive(true);
      played.emplace_back(type, effect);
    }
  stage.Run(0.2);
  for (const auto& [type, effect] : played) EXPECT_FALSE(ShownBy(effect->myT()).Empty()) << EnumName(type);
  stage.Run(3);
  // An ended effect is either destroyed, which empties the reference, or back in its pool with
  // isFree set. The reference is tested first because isFree cannot be read from a destroyed one.
  for (const auto& [type, effect] : played)
    EXPECT_EQ(effect && !effect->isFree, std::ranges::count(takenBack, type) > 0) << EnumName(type);
}

TEST_F(BattleEffects, PooledOnesComeBackAndOthersAreMadeAnew) {
  handler.Init();
  auto warning = handler.Get(Time_Effect, -1, {});
  warning->DeActivate();
  // The first Get after DeActivate returns the same object. The second finds it taken and has to
  // give another.
  EXPECT_EQ(handler.Get(Time_Effect, -1, {}), warning);
  EXPECT_NE(handler.Get(Time_Effect, -1, {}), warning);
  EXPECT_EQ(handler.Get(enemyAtk, 3, {}, {1, 2, 3})->myT()->Name(), "enemyAtk_3");

  // Got without being activated, it still counts as free, yet the next Get must not hand it out
  // again. So isFree alone does not tell whether an effect has been given away.
  auto waiting = handler.Get(player0AtkA, -1, {}, false);
  EXPECT_TRUE(waiting->isFree);
  EXPECT_NE(handler.Get(player0AtkA, -1, {}, false), waiting);

  auto single = handler.Get(Peal_Effect_blow_DmgX2, -1, {});
  EXPECT_EQ(single->myT()->Parent(), GPObjs::myT());
  // This type is not pooled after use: DeActivate destroys the object and the reference turns
  // false.
  single->DeActivate();
  EXPECT_FALSE(single);
  int before = GPObjs::myT()->ChildCount();
  handler.AddPool(Peal_Effect_blow_DmgX2, -1, 3);
  // Asking for 3 adds 6 children for this type, two for each one asked for.
  EXPECT_EQ(GPObjs::myT()->ChildCount(), before + 6);
}

TEST_F(BattleEffects, EveryProjectileReachesTheEnemyInItsTime) {
  for (GPEffectType type : {player0AtkA, player1AtkB, player2AtkC, player3AtkA, player3AtkB})
    for (float time : {0.25f, 0.5f}) {
      auto shot = handler.Get(type, -1, {}, false).As<GP::PlayerAtkProjectileEffect>();
      auto particles = shot->myT()->GetComponentBelow<ParticleSystem>(true);
      // A trail would stretch the bounds backwards. Without it their centre is the place of the
      // shot itself.
      particles->trail = 0;
      // The flight time is set before the shot starts. Two different times, 0.25 and 0.5 seconds,
      // must both end at the same target.
      shot->SetTime(time);
      shot->Activate();
      stage.Run(time);
      EXPECT_LT(Distance(particles->GetBounds().Center().xy(), {-200.12f, 1.48f}), 0.02) << EnumName(type);
      stage.Frame(3);
      EXPECT_EQ(particles->Count(), 0);
    }
}

TEST_F(BattleEffects, ChargeStagesFollowTheBubblesEaten) {
  auto object = SceneObject::Create("charge");
  auto charge = object->AddComponent<GetReadyPatternSkill>();
  for (int i = 0; i < 4; ++i) charge->effects.push_back(SceneObject::Create("stage", object));
  // Five eaten before activation must not push the first check beyond stage 0.
  charge->AddNumEaten(5);
  charge->Activate();
  // Counted from activation, the totals are 1, 2, 3, 4 and 9, and they show stages 0, 0, 1, 2 and
  // 3. Exactly one stage is active at a time.
  for (auto [more, shown] : {std::pair{1, 0}, {1, 0}, {1, 1}, {1, 2}, {5, 3}}) {
    charge->AddNumEaten(more);
    for (int i = 0; i < 4; ++i) EXPECT_EQ(object->Child(i)->Active(), i == shown);
  }
}

TEST_F(BattleEffects, ChainsAndStepListsCallAtTheirTimes) {
  int calls = 0;
  auto last = SceneObject::Create("chain")->AddComponent<GP::EffectPrefab>();
  last->triggerNextActionTime = 0.5f;
  last->Play({}, [&calls] { calls += 1; });
  using enum EffectPrefabHandler::DoAction;
  auto steps = SceneObject::Create("steps")->AddComponent<EffectPrefabHandler>();
  // Each time is waited before its step and the waits add up: the pause ends at 0.4 seconds, the
  // first action comes at 0.8, and the second follows with no wait. Together with the chain's call
  // at 0.5, the checks at 0.45, 0.75, 0.85 and 1.85 seconds see 0, 1, 21 and 21.
  steps->data = {{Pause, 0.4f}, {MoveToNextAction, 0.4f}, {MoveToNextAction, 0}};
  steps->Play([&calls] { calls += 10; });
  for (auto [seconds, expected] : {std::pair{0.45, 0}, {0.3, 1}, {0.1, 21}, {1.0, 21}}) {
    stage.Run(seconds);
    EXPECT_EQ(calls, expected);
  }
  // The step list switches itself off after its last step.
  EXPECT_FALSE(steps->Enabled());
}

TEST_F(BattleEffects, ParticlesBeginLateAndRunDry) {
  auto object = SceneObject::Create("smoke");
  auto particles = object->AddComponent<ParticleSystem>();
  auto ramp = object->AddComponent<RampDownParticle>();
  ramp->delayTime = 1;
  ramp->delayPlusTime = 0.5f;
  stage.Run(0.9);
  EXPECT_EQ(particles->Count(), 0);
  stage.Run(0.5);
  // At 1.4 seconds the delay of 1 is over, but the further 0.5 is not, so the rate is still the
  // full 10.
  EXPECT_EQ(particles->rate.most, 10);
  EXPECT_GT(particles->Count(), 0);
  stage.Run(0.6);
  // At 2.0 seconds the ramp has run for half a second since 1.5, and the rate has fallen to about
  // half.
  EXPECT_NEAR(particles->rate.most, 5, 0.4);
}

class EnemyShield : public testing::Test {
 protected:
  EnemyShield() { shield.Init(nullptr); }

  // The alphas of the standing shields that can be seen.
  static std::vector<float> Standing() {
    std::vector<float> alphas;
    // A looping sheet marks a standing shield. Sheets with another wrap mode are left out. A
    // fading shield is listed too, with an alpha below 1.
    for (const auto& sheet : GPObjs::myT()->GetComponentsBelow<GP::TexObjSheetAnimation>())
      if (sheet->wrapMode == GP::WrapMode::Loop) alphas.push_back(sheet->alpha());
    return alphas;
  }
  static int Flashes() {
    auto sheets = GPObjs::myT()->GetComponentsBelow<GP::TexObjSheetAnimWithSize>();
    return static_cast<int>(std::ranges::count_if(sheets, [](auto sheet) { return sheet->isPlaying(); }));
  }
  const std::vector<float> none, one{1};

  Stage stage;
  EnemyShieldHandler& shield = *EnemyShieldHandler::GetInstance();
  // Only the addresses of these matter: they are the keys under which a shield is asked for and
  // given up.
  KeyObj first, second;
};

TEST_F(EnemyShield, StandsWhileAnyEffectWantsIt) {
  shield.InitShield(&first);
  shield.InitShield(&second);
  EXPECT_EQ(Standing(), none);
  stage.Run(0.3);
  shield.HideShield(&first);
  // Hiding twice under one key must count once, or the wish of the second key would be lost.
  shield.HideShield(&first);
  stage.Run(0.6);
  EXPECT_EQ(Standing(), one);
  shield.HideShield(&second);
  stage.Run(0.25);
  // A quarter of a second brings the alpha to about 0.5, so the whole fade takes about half a
  // second, and 0.55 seconds after hiding nothing is left.
  EXPECT_NEAR(Standing().at(0), 0.5, 0.05);
  stage.Run(0.3);
  EXPECT_EQ(Standing(), none);
}

TEST_F(EnemyShield, ANewOneReplacesOneThatFades) {
  shield.InitShield(&first);
  stage.Run(0.3);
  shield.HideShield(&first);
  stage.Run(0.2);
  // Started in the middle of the fade. A second later there must be exactly one shield at full
  // alpha, so the old fade neither leaves its shield behind nor takes the new one along.
  shield.StartShield();
  stage.Run(1);
  EXPECT_EQ(Standing(), one);

  shield.ClearShield(&first);
  stage.Run(0.2);
  shield.InitShield(&second);
  stage.Run(1);
  EXPECT_EQ(Standing(), one);
  shield.ClearShield(&second);
  stage.Run(0.6);
  EXPECT_EQ(Standing(), none);
}

TEST_F(EnemyShield, OneThatIsClearedAtOnceNeverStands) {
  shield.InitShield(&first);
  stage.Run(0.1);
  // Cleared 0.1 seconds after it was asked for, so the shield must not turn up later.
  shield.ClearShield(&first);
  stage.Run(0.2);
  EXPECT_EQ(Standing(), none);
}

TEST_F(EnemyShield, OneThatABattleTakesUpBrokenStandsInTheNextTurn) {
  shield.InitShield(&first);
  // Hidden before any time has passed, so it never stands in this turn. StartShield brings it up
  // all the same.
  shield.HideShield(&first);
  stage.Run(0.5);
  EXPECT_EQ(Standing(), none);
  shield.StartShield();
  stage.Run(0.5);
  EXPECT_EQ(Standing(), one);
}

TEST_F(EnemyShield, HitsFlashNoMoreOftenThanCanBeSeen) {
  for (int i = 0; i < 3; ++i) shield.HitShield();
  // Three hits at one moment share a flash. After 0.07 seconds a new hit gets its own while the
  // first still plays, which makes two.
  EXPECT_EQ(Flashes(), 1);
  stage.Run(0.07);
  shield.HitShield();
  EXPECT_EQ(Flashes(), 2);
}

TEST_F(EnemyShield, TheNextBattleBeginsWithoutOne) {
  shield.InitShield(&first);
  shield.HitShield();
  // A change of battle done by hand: the handler lets go of its shield, pending updates are
  // dropped, and only then are the objects under GPObjs replaced. The first key was never hidden,
  // so anything kept from it would show as a second shield or flash.
  shield.Destroy();
  UpdateControl::EmptyEvent();
  GPObjs::Destroy();
  GPObjs::Create();
  shield.Init(nullptr);
  shield.InitShield(&second);
  stage.Run(0.5);
  EXPECT_EQ(Standing(), one);
  shield.HitShield();
  EXPECT_EQ(Flashes(), 1);
}

TEST(BattleMotion, StoppingRunsEndActionsThatMayStopAgain) {
  Stage stage;
  auto stopped = SceneObject::Create("stopped"), other = SceneObject::Create("other");
  std::array<Vector3, 2> way{{{0, 0}, {4, 2}}};
  std::array times{0.f, 1.f};
  int ends = 0;
  TransformUtil::PlayAni(TransformUtil::AniType::Pos, stopped, way, times, [&] {
    ++ends;
    // Stopping the same object from inside its own end action must not run that action again.
    TransformUtil::StopAll(stopped);
  });
  TransformUtil::PlayAni(TransformUtil::AniType::LocalScale, other, way, times);
  stage.Run(0.5);
  TransformUtil::StopAll(stopped);
  stage.Run(0.6);
  EXPECT_EQ(ends, 1);
  // Stopped after 0.5 of 1 second, the object stays halfway between x 0 and 4. The other object
  // goes on to its end.
  EXPECT_NEAR(stopped->Position().x, 2, 0.01);
  EXPECT_EQ(other->LocalScale(), way[1]);
}

TEST(BattleMotion, AnOrbitKeepsItsObjectUprightAndEndsAtItsPlace) {
  Stage stage;
  auto object = SceneObject::Create("moon");
  object->SetPosition({0, 1});
  auto orbit = object->AddComponent<RotateAround>();
  // A speed of 90 degrees a second over 135 degrees takes 1.5 seconds. After 1 second the object
  // has gone a quarter turn clockwise, from (0, 1) to (1, 0).
  orbit->init(90, 135);
  bool hasEnded = false;
  orbit->Resume({}, {7, 7}, [&] { hasEnded = true; });
  stage.Run(1);
  EXPECT_LT(Distance(object->Position(), Vector3(1, 0)), 0.01);
  EXPECT_EQ(object->Rotation(), engine::Quaternion());
  stage.Run(0.6);
  EXPECT_TRUE(hasEnded);
  // At the end the object is put at the second place given to Resume, wherever the orbit left it.
  EXPECT_EQ(object->Position(), Vector3(7, 7));
}

TEST(BattleMotion, AGroupShowsItsItemsBetweenTheirFrames) {
  Stage stage;
  GP::AnimItemsGroup group(10, 1);
  auto quad = TexObj::Create(Tex::main::TIMER_BG, 1);
  auto item = std::make_shared<GP::AnimItemForTO>(group);
  item->Init(quad, -5, 160, 0, 0);
  item->SetPosAnim({25, 40}, {{0, 0}, {320, 568}});
  group.AddNewAnimItem(item);
  int calls = 0;
  group.CallFuncAt([&calls] { ++calls; }, 55);
  group.Play();
  // A width of 160 is a quarter of the design's 640, so the quad takes a quarter of the camera's
  // width.
  EXPECT_NEAR(quad->width(), SymbolicConstant::gpCamWidth / 4, 1e-4);
  // The item appears at its first key, 25, between 0.45 and 0.55 seconds, and is hidden again
  // after its last, 40, before 1.15.
  for (auto [seconds, isShown] : {std::pair{0.45, false}, {0.1, true}, {0.6, false}}) {
    stage.Run(seconds);
    EXPECT_EQ(quad->myR()->Enabled(), isShown);
  }
  // The middle of the design, (320, 568), is x -200 in the world. The hidden quad stays at its
  // last key.
  EXPECT_LT(Distance(quad->myT()->Position(), Vector3(-200, 0, -5)), 0.01);
  EXPECT_TRUE(group.isPlaying);
  stage.Run(1);
  EXPECT_FALSE(group.isPlaying);
  EXPECT_EQ(calls, 1);
}

TEST(EffectTimingTest, ReadsTheFirstSectionAndFindsTheClosestKey) {
  Drive drive({.draws = false});
  // The text covers a plain key, a key with a number, a comment over two lines, words before a
  // value, a key without a value, and a line of stars that ends the section.
  EffectTiming::Read(
      "Hit = 20; // 1\nHit3 = 50, 60\n/* Gone = 1\n*/Word soon 7\nNone soon\nLong=1500\n**\nLate 1");
  // With 3 as the last argument the closer key Hit3 wins. With 2 and 4 no such key exists, so
  // plain Hit answers.
  EXPECT_EQ(*EffectTiming::_GetVal("Hit", -1, 3), (std::vector{50, 60}));
  EXPECT_EQ(*EffectTiming::_GetVal("Hit", 2, 4), std::vector{20});
  // GetFloat reads the number as thousandths: 1500 becomes 1.5.
  EXPECT_EQ(EffectTiming::GetFloat("Long", 0), 1.5f);
  for (auto [key, value] : {std::pair{"Word", 7}, {"Gone", -1}, {"None", -1}, {"Late", -1}})
    EXPECT_EQ(EffectTiming::GetInt(key, -1), value) << key;
  // Comment marks inside quotes stay. In the plain string a backslash escapes the quote. After @
  // the backslash is an ordinary character and a doubled quote stands for one, so the slashes
  // there are still inside the string.
  EXPECT_EQ(EffectTiming::RemoveComment(R"(a "//\"/*" @"\""//" b// c)"), R"(a "//\"/*" @"\""//" b)");
  EffectTiming::ReadConfigFile();
  // Reading the file replaces what was read before, so Hit falls back to the default.
  EXPECT_EQ(EffectTiming::GetInt("Hit", -1), -1);
}

}  // namespace
