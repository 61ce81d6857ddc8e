/*
 * Plays whole moves in each style of shooting and checks what is eaten, how long a move may last
 * and that no lock stays behind to hold up the wave. Input goes in as finger presses in pixels, or
 * straight to the style where aiming is not the point; the Field then waits for the event that
 * ends a move and counts it. The timed style adds a gauge that bubbles fill and that pays for a
 * fever, and much of the code pins down when a fever may start, take taps and strike. The last
 * tests turn to the styles that catch bubbles in a circle.
 */
#include "Field.h"
#include "battle/field/moves/PlayerEatBubbleHandler_Circle.h"
#include "battle/field/moves/StartMoveHint.h"
#include "battle/field/shot/PlayerPreviewLine.h"
#include "battle/field/shot/PlayerShooting_Circle.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/bars/XBar.h"

using namespace GP;
using engine::Vector2;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr Vector2 Finger{320, 800};
constexpr float Pixels = 1136.0f / 6;  // of a unit of the field

// Dereferences the current handler of the timed style, so a battle with style 1 has to be set up
// first.
PlayerEatBubbleHandler_JP& Timed() {
  return *PlayerEatBubbleHandler_JP::Current();
}

Vector2 Pixel(Vector2 place) {
  return BattlePlayer::PlaceOf(Field::Origin + place);
}

}  // namespace

TEST(MovesTest, TheShotFliesAgainstTheDrag) {
  struct Row {
    Vector2 drag;
    float angle, length;
  };
  Field field;
  // The length grows from 4.2 at a drag of 0.5 by 4.8 per unit: the diagonal drag is 0.99 long and
  // gives 4.2 + 0.49 * 4.8 = 6.55. From 1.25 on it stays at 7.8. The angle is kept between 2.86
  // and 177.14 degrees, so a drag upwards or straight to the side still gives a shot that rises a
  // little.
  for (Row row : {Row{{0, -0.52f}, 90, 4.29f},
                  {{-0.7f, -0.7f}, 45, 6.55f},
                  {{0, -2}, 90, 7.8f},
                  {{0, 1.3f}, 177.14f, 7.8f},
                  {{-1.3f, 0}, 2.86f, 7.8f}}) {
    ASSERT_TRUE(field.fighter().WaitsForMove());
    field.Lay();
    field.drive().Press(Finger);
    field.drive().Move(Finger + Vector2(0, -1.5f * Pixels));
    field.drive().Release(Finger + row.drag * Pixels);  // only where it lets go counts
    ASSERT_EQ(field.style().phase, MovePhase::HasFingerUp);
    EXPECT_NEAR(field.style().GetStartShootData().lineData[0].angleZ, row.angle, 0.05);
    EXPECT_NEAR(field.style().GetStartShootData().lineLength, row.length, 0.02);
    EXPECT_FALSE(field.style().isDisplayingPreviewLine());
  }
}

TEST(MovesTest, ADragThatEndsWithoutAShotLetsTheWaveGo) {
  Field field;
  int ended = 0;
  field.events().playerEndMoveEvent.Add([&](const EO_PlayerEndMove& move) { ended += !move.isValidMove; },
                                        &field);
  // Three ways to end a drag: letting go just short of the 0.5 that a shot needs, letting go far
  // enough but after the menu has opened, and being ended from outside.
  const std::function<void()> ends[] = {[&] { field.drive().Release(Finger + Vector2(0, -0.49f * Pixels)); },
                                        [&] {
                                          field->mainUI->SetIsMenuShowing(true);
                                          field.drive().Frame();
                                          field.drive().Release(Finger + Vector2(0, -Pixels));
                                          field->mainUI->SetIsMenuShowing(false);
                                        },
                                        [&] { field.style().EndWithoutShoot(); }};
  for (const auto& end : ends) {
    ASSERT_EQ(field.style().phase, MovePhase::WaitFingerDown);
    field.drive().Press(Finger);
    field.drive().Move(Finger + Vector2(0, -Pixels));
    // The drag holds the end of the wave back, so each way out has to give this lock up again, or
    // the battle would stand still.
    ASSERT_TRUE(field.events().endWaveLock.isLocked());
    end();
    EXPECT_TRUE(field.NoLockIsHeld());
    EXPECT_FALSE(field.style().isDisplayingPreviewLine());
  }
  // Only two of the three ways report an invalid move, and none counts as a finished one.
  EXPECT_EQ(ended, 2);
  EXPECT_EQ(field.moves, 0);
}

TEST(MovesTest, ASkillBetweenTwoShotsKeepsOnlyItsOwnHold) {
  for (bool isOwn : {true, false}) {
    Field field("style 1 \n playerAcitiveSkillID 46 \n playerActiveSkillArgs 0 250");
    // With two shots in the move, the battle waits for another aim after the first one instead of
    // ending the move.
    field.style().numShootLeft = 2;
    field.Shoot();
    ASSERT_TRUE(field.fighter().WaitsForMove());
    BattlePlayer fighter = field.fighter();
    fighter.Aims(Field::Up);
    std::span<const engine::Vector3> preview = field.style().previewLine().line();
    // The preview shows only a part of the way: 4.2 * 0.19 * 1.8571 is about 1.48.
    EXPECT_NEAR(preview[1].y - preview[0].y, 4.2 * 0.19 * 1.8571, 0.01)
        << "the second shot has its preview too";

    GP::Player& user = isOwn ? field.actor() : field.player((field.actor().index() + 1) % 4);
    user.UseActiveSkill();
    // The aim and the skill both hold the wave here. Letting go of the aim must not free the
    // skill's hold early, nor leave one of them behind.
    EXPECT_TRUE(field.events().endWaveLock.isLocked());
    fighter.LetsGo();
    ASSERT_TRUE(fighter.WaitsForMove());
    EXPECT_TRUE(field.NoLockIsHeld());
  }
}

TEST(MovesTest, TenSecondsAfterTheFirstPullItShootsByItself) {
  Field field("style 1");
  field.drive().Run(11);
  ASSERT_EQ(field.style().phase, MovePhase::WaitFingerDown) << "no limit before the first pull";
  for (int way = 0; way < 3; ++way) {  // the finger has let go, holds on slackly, or aims
    field.Lay();
    field.drive().Press(Finger);
    // This pull starts the ten seconds. Moving back or letting go afterwards doesn't stop them.
    field.drive().Move(Finger + Vector2(0, -0.875f * Pixels));
    if (way < 2) field.drive().Move(Finger);
    if (way == 0) field.drive().Release(Finger);
    // The limit is closed in from both sides: no shot after 9.8 seconds, but one after 10.1.
    field.drive().Run(9.8);
    EXPECT_NE(field.style().phase, MovePhase::HasFingerUp);
    field.drive().Run(0.3);
    ASSERT_EQ(field.style().phase, MovePhase::HasFingerUp);
    const StartShootData& shot = field.style().GetStartShootData();
    // A held aim is used as it is: a drag of 0.875 gives 4.2 + 0.375 * 4.8 = 6. Without an aim the
    // shot gets the full 7.8 and a direction well away from straight up.
    EXPECT_NEAR(shot.lineLength, way == 2 ? 6 : 7.8, 0.02);
    EXPECT_EQ(std::abs(shot.lineData[0].angleZ - 90) < 15, way == 2);
    ASSERT_TRUE(field.Eats());
    // In these two cases the finger is still down after the shot and has to be lifted before the
    // next round can press again.
    if (way > 0) field.drive().Release(Finger);
    ASSERT_TRUE(field.fighter().WaitsForMove());
    EXPECT_EQ(field.moves, way + 1);
  }
}

TEST(MovesTest, EatingAndBreakingFillTheGauge) {
  Field field("style 1");
  // The last part of the layout holds percentages for the gauge, so 150 and 250 come out as 1.5
  // and 2.5.
  field.Lay(Field::Block(ObstacleType::HP, {0, 3}, "d 1") + "\r~\r3|150\n2|250");
  for (BubbleType type : {BubbleType::Norm, BubbleType::Norm, BubbleType::Heal}) field.Put({0, 1}, type);
  field.Shoot();
  ASSERT_TRUE(field.Eats());
  // The two normal bubbles bring 1.5 each, the heart and the broken block 1 and 2.5 together,
  // which makes 6.5.
  EXPECT_FLOAT_EQ(Timed().GetFeverGage(), 2 * 1.5f + 1 + 2.5f);

  ASSERT_TRUE(field.fighter().WaitsForMove());
  field.Lay();
  // Two more bubbles would lead to 100.5, but the gauge stops at exactly 100.
  Timed().SetFeverGage(98.5f);
  for (int i = 0; i < 2; ++i) field.Put({0, 1});
  field.Shoot();
  ASSERT_TRUE(field.Eats());
  EXPECT_EQ(Timed().GetFeverGage(), 100);
}

TEST(MovesTest, AFeverClearsTheFieldAndEndsInOneHit) {
  // 100 + 75 + 60 + 50 + 42 + … + 9, and with two taps 9 and 8 more.
  int untapped = 0;
  // The division is in whole numbers and drops the rest of each part, as in 300 / 7 = 42; adding
  // up first and rounding later would give another sum. The thirty parts make 758.
  for (int parts = 3; parts <= 32; ++parts) untapped += 300 / parts;
  EXPECT_EQ(PlayerEatBubbleHandler_JP::FeverAttack(100, 0), untapped);

  Field field("style 1 \n usePlayerIndexes 0 1 3");
  // Someone other than the one about to move has to fall, so that the prepared move stays as it
  // is.
  GP::Player& fallen = field.player(field.actor().index() == 0 ? 1 : 0);
  Battle::Hurt(fallen, 5000);
  ASSERT_TRUE(field.drive().WaitFor([&] { return fallen.isDead; }));
  std::vector<int> hits;
  field.events().enemyTakeDmgEvent.Add([&](EO_EnemyTakeDmg& hit) { hits.push_back(hit.finalDmg); }, &field);

  Timed().SetFeverGage(100);
  // The argument is the time before taps count. The two taps after 3.1 seconds are taken, the one
  // at once and the one after 8.2 are not.
  Timed().EnterFever(3.1f);
  Timed().OnTapFeverButton();  // too early
  field.drive().Run(3.1);
  EXPECT_THAT(field.bubbles().activeBubbles, IsEmpty());
  for (int tap = 0; tap < 2; ++tap) Timed().OnTapFeverButton();
  field.drive().Run(5.1);
  Timed().OnTapFeverButton();  // too late
  field.drive().Run(5.9);
  // Nothing strikes while the fever plays; the damage comes as a single hit at its end, after
  // about 14 seconds, and not as one for each hero.
  EXPECT_THAT(hits, IsEmpty());
  ASSERT_TRUE(field.drive().WaitFor([] { return !Timed().isFeverPlaying(); }, 0.5));
  // In whole numbers 758 + 9 + 8 = 775, and 4 * 775 / 3 = 1033. The fever's strength depends on
  // who still stands: one of the three has fallen.
  EXPECT_THAT(hits, ElementsAre(2 * 2 * (untapped + 9 + 8) / 3));
  EXPECT_EQ(Timed().GetFeverGage(), 0);
  EXPECT_TRUE(field.fighter().WaitsForMove());
}

TEST(MovesTest, AFeverBeginsOnlyWhileAPreparedMoveWaitsForItsAim) {
  Battle battle(
      "style 1 \n playerAtkSpeed 100 \n enemyAtkSpeed 90 \n playerAcitiveSkillID 46 \n"
      "playerActiveSkillArgs 0 250");
  // Taps the gauge in each frame in which no move may be made, and fails if a fever begins.
  // Whether a move may be made is asked before the tap, so the first moment at which a fever would
  // be right ends the loop untouched. The limit of 3000 keeps a stuck battle from looping for
  // ever.
  auto tapsUntilTheNextMove = [&] {
    int taps = 0;
    for (; !BattlePlayer::MayMove(); ++taps) {
      if (taps > 3000) return testing::AssertionFailure() << "no move comes";
      battle->mainUI->OnFeverClick();
      if (Timed().isFeverPlaying()) return testing::AssertionFailure() << "it begins at tap " << taps;
      battle.drive().Frame();
    }
    return testing::AssertionSuccess() << taps;
  };
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  Timed().SetFeverGage(100);
  // One frame lets the gauge be offered before the skill closes that chance again.
  battle.drive().Frame();
  battle.player().UseActiveSkill();
  battle.fighter().StartsFever();  // at once, where the gauge was offered a moment ago
  EXPECT_TRUE(tapsUntilTheNextMove());
  EXPECT_EQ(Timed().GetFeverGage(), 100);

  for (int turn = 0; turn < 3; ++turn) {  // the shot, the enemies' turns and the way to the next wave
    // With a single hit point left, this shot wins the wave, so the taps also cover the way to the
    // next one.
    if (turn == 1) battle.enemy().ModifyCurrentHP(1);
    battle.fighter().Shoots({0.2f, 1});
    EXPECT_TRUE(tapsUntilTheNextMove());
  }
  EXPECT_EQ(battle->waveLogic->currentWave, 1);
  battle.fighter().StartsFever();
  EXPECT_TRUE(Timed().isInFever);
  EXPECT_TRUE(battle.fighter().WaitsForMove());
}

TEST(MovesTest, AMenuGivesAFeverNoMoreTaps) {
  Field field("style 1");
  Timed().SetFeverGage(100);
  field->mainUI->OnFeverClick();
  field.drive().Run(1);
  field->mainUI->SetIsMenuShowing(true);
  // The three seconds under the menu don't count. The button is still closed after 1 + 2 seconds
  // of play and open after 3.2; had the time run on, it would be open by now.
  field.drive().Run(3);
  EXPECT_FALSE(Timed().IsRushButtonOpen());
  field->mainUI->SetIsMenuShowing(false);
  field.drive().Run(2);
  EXPECT_FALSE(Timed().IsRushButtonOpen());
  field.drive().Run(0.2);
  EXPECT_TRUE(Timed().IsRushButtonOpen());
}

TEST(MovesTest, ARecordedFeverIsEatenAndFillsNothing) {
  Field field("style 1");
  // A copy, because eating empties the list it is compared with.
  BubbleList all = field.bubbles().activeBubbles;
  field.style().SetStartShootData({.feverAtk = true});
  EXPECT_TRUE(field.style().GetStartShootData().feverAtk);
  ASSERT_TRUE(field.Eats());
  EXPECT_EQ(field.eaten, all);
  EXPECT_EQ(Timed().GetFeverGage(), 0);
}

TEST(MovesTest, InASharedBattleAMoveRunsOut) {
  Field field("style 1");
  field->isMultiplay = true;
  field.drive().Press(Finger);
  // Pressing alone starts no limit; the time runs from the pull below.
  field.drive().Run(10);
  field.drive().Move(Finger + Vector2(0, -Pixels));
  field.drive().Run(0.1);
  const XBar& timeLeft = *field->mainUI->weightMaxBar;
  const float half = timeLeft.currentWidth();
  field.drive().Run(2.5);
  // The bar loses half of its width in 2.5 seconds and so is empty after five, which is when the
  // move runs out: not yet after 4.8, but within the next 0.3.
  EXPECT_NEAR(timeLeft.currentWidth(), half / 2, half / 50) << "it shows the ten seconds of the aim";
  field.drive().Run(2.2);
  EXPECT_EQ(field.moves, 0);
  ASSERT_TRUE(field.Eats(0.3));
  // Unlike a battle played alone, nothing is shot when the time is over. The move ends empty and
  // still counts as one.
  EXPECT_THAT(field.eaten, IsEmpty());
  EXPECT_FALSE(field.style().isDisplayingPreviewLine());
  field->isMultiplay = false;
  ASSERT_TRUE(field.fighter().WaitsForMove());
  EXPECT_TRUE(field.NoLockIsHeld());
}

TEST(MovesTest, AnotherPlayersAimGlidesOneSampleBehind) {
  Drive drive({.draws = false});
  FingerMovingDataHandler finger;
  finger.SetFingerMovingData({MovePhase::HasFingerDown, {1, 0}, 0.2f});
  drive.Frame(30);
  EXPECT_EQ(finger.GetFingerMovingData().scale, 0.2f);
  finger.SetFingerMovingData({MovePhase::HasFingerUp, {0, 1}, 1});
  // Halfway through the 30 frames that lay between the samples: the scale is 0.2 + 0.8 / 2 = 0.6,
  // and x has gone from 1 to 0.5. The phase can't be blended and stays that of the older sample.
  drive.Frame(15);
  FingerMovingData shown = finger.GetFingerMovingData();
  EXPECT_EQ(shown.phase, MovePhase::HasFingerDown);
  EXPECT_NEAR(shown.scale, 0.6f, 0.001f);
  EXPECT_NEAR(shown.direction.x, 0.5f, 0.001f);
  drive.Frame(60);
  // Without a further sample the aim rests on the last one and doesn't run past it.
  EXPECT_EQ(finger.GetFingerMovingData().scale, 1);
  finger.Reset();
  EXPECT_EQ(finger.GetFingerMovingData().phase, MovePhase::WaitFingerDown);
}

TEST(MovesTest, AnotherPlayersAimIsShownBeforeEachOfTheirShots) {
  // The using declaration opens the protected step to the test. It still names the base class's
  // member, so the pointer to it can be called on a style that is no Watcher.
  struct Watcher : PlayerEatBubbleHandler {
    using PlayerEatBubbleHandler::_ShowRemoteAim;
  };
  Field field("style 1");
  field.Lay(Field::Block(ObstacleType::Damage, {0, 0.6f}, "d 30"));
  PlayerEatBubbleHandler& style = field.style();
  auto receives = [&](MovePhase phase, Vector2 direction, float scale) {
    style.ReceiveFingerMovingData({phase, direction, scale});
    (style.*&Watcher::_ShowRemoteAim)();
  };
  int pulls = 0;
  field.events().playerEnoughMoveEvent.Add([&](GP::Player*) { ++pulls; }, &field);
  // A minimal record of a shot: one straight segment of length 1 to the side, which is also marked
  // as the last.
  StartShootData shot{.lineLength = 1};
  shot.Resize(1)[0] = {.isLastLineSegment = true,
                       .availableLength = 1,
                       .lineLengthWhenSegmentLengthMax = 1,
                       .startPosX = -200,
                       .endPosX = -199};

  style.numShootLeft = 2;
  for (int shots = 1; shots <= 2; ++shots) {
    SCOPED_TRACE(shots);
    receives(MovePhase::HasFingerDown, Field::Up, 0.13f);
    EXPECT_EQ(style.phase, MovePhase::HasFingerDown);
    // A pull of 0.13 is followed but is too short to show a line.
    EXPECT_FALSE(style.isDisplayingPreviewLine());

    receives(MovePhase::HasFingerDown, {0.6f, 0.8f}, 1);
    ASSERT_TRUE(style.isDisplayingPreviewLine());
    constexpr float Length = 4.2f * 0.19f * 1.8571f;
    EXPECT_THAT(style.previewLine().line()[1], IsAt(0.6f * Length, 0.8f * Length));
    // The aim to the side passes the block by. In the second round this also shows that the hit of
    // the first shot is cleared.
    EXPECT_FALSE(field.block(0).IsHit);
    receives(MovePhase::HasFingerUp, Field::Up, 1);
    EXPECT_TRUE(field.block(0).IsHit);
    // However many samples come in, a shot counts as one pull.
    EXPECT_EQ(pulls, shots);

    style.SetStartShootData(shot);
    EXPECT_FALSE(style.isDisplayingPreviewLine());
    ASSERT_TRUE(field.drive().WaitFor([&] { return style.phase != MovePhase::HasFingerUp; }));
  }
  // Both shots belong to the same move, so only one is finished.
  EXPECT_EQ(field.moves, 1);
}

TEST(MovesTest, TheTimedStylesLineIsAsWideAsTheChain) {
  Field field("style 1");
  field.Lay();
  // Half of the chain is 0.063, a small bubble's radius 0.105.
  Bubble* grazed = field.Put({0.16f, 1});
  field.Put({-0.18f, 1});
  field.Shoot();
  ASSERT_TRUE(field.Eats());
  EXPECT_THAT(field.eaten, ElementsAre(grazed));
}

TEST(MovesTest, AnEnemyThatEnduresDeadlyHitsEnduresAFeverOnce) {
  Battle battle("style 1 \n playerAtkSpeed 100", {.draws = false}, [](GPData& data) {
    GPEnemyData& enemy = data.waveDatas[0].enemyData[0];
    enemy.hp = enemy.remainHp = 1200;  // more than any single hero's share
    // This skill lets the enemy survive a deadly hit with one point, and only once. If the fever
    // struck once for each hero, the first hit would use it up and a later one would kill.
    enemy.passiveSkillInfo = {{62, {100, 1}, 1}};
  });
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  Timed().SetFeverGage(100);
  Timed().EnterFever(0);
  ASSERT_TRUE(battle.drive().WaitFor([] { return !Timed().isFeverPlaying(); }, 15));
  EXPECT_EQ(battle.enemy().currentHP(), 1);
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  // The skill is spent by now, so even a hit of 1 has to be deadly.
  Battle::Hurt(battle.enemy(), 1);
  EXPECT_EQ(battle.enemy().currentHP(), 0);
}

TEST(MovesTest, AGameThatEndsWhileAFeverWinsTheWaveGoesOn) {
  Battle battle("style 1 \n enemyHP 100 \n playerAtkSpeed 100");
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  Timed().SetFeverGage(100);
  Timed().EnterFever(3.1f);
  ASSERT_TRUE(battle.drive().WaitFor([] { return !Timed().isFeverPlaying(); }, 15));
  // The battle is taken up again right after the fever that beat the enemy. The gauge has to be
  // empty already, and the next wave must still come.
  battle.Resume();
  EXPECT_EQ(Timed().GetFeverGage(), 0);
  EXPECT_TRUE(battle.fighter().PlaysUntil([&] { return battle->waveLogic->currentWave == 1; }));
}

TEST(CirclesTest, TheOverlapOfTwoCircles) {
  // Two unit circles one apart share 2π/3 - √3/2 = 1.22837.
  EXPECT_NEAR(PlayerShooting_Circle::CalcIntersectingArea(1, 1, 1), 1.22837, 0.0001);
  // The outlines don't cross when the circles coincide or lie more than 1 + 1 apart. The answer is
  // then not a number, rather than the full area or 0, and a caller's comparison with it is false.
  for (float apart : {0.0f, 2.5f})
    EXPECT_TRUE(std::isnan(PlayerShooting_Circle::CalcIntersectingArea(1, 1, apart)));
}

TEST(CirclesTest, TwoTapsCaptureAndWellOverlappingOnesFireTheSkill) {
  for (bool overlaps : {false, true}) {
    SCOPED_TRACE(overlaps);
    Field field("style 3 \n coolTime 5 \n playerAcitiveSkillID 46 \n playerActiveSkillArgs 0 250");
    auto& style = static_cast<PlayerEatBubbleHandler_Circle&>(field.style());
    int skills = 0;
    field.events().playerUseActiveSkillEvent.Add([&](GP::Player*) { ++skills; }, &field);
    EXPECT_EQ(field.bubbles().NormBubbleCount(), field.bubbles().ActiveBubbleCount()) << "no gimmicks";
    field.drive().Run(0.3);
    field.drive().Tap(Finger);
    // The first tap fixes the circle. Its center is read before the bubbles are laid out around
    // it, at 0.73 inside and 0.76 outside its edge.
    Vector2 center = style.circle().GetPos().xy() - Field::Origin;
    field.Lay();
    Bubble* inside = field.Put(center + Vector2(0.73f, 0));
    Bubble *outside = field.Put(center - Vector2(0.76f, 0)), *split = field.Put(center, BubbleType::Split);
    field.drive().Run(0.5);
    // 30 % of it is covered when they are 0.749 apart.
    ASSERT_TRUE(field.drive().WaitFor(
        [&] {
          float apart = Distance(style.circle().GetPos(), style.skillCircle().GetPos());
          // The windows end at 0.74 and begin at 0.76, so both stay clear of the 0.749 at which
          // the skill starts to fire.
          return std::abs(apart - (overlaps ? 0.71f : 0.79f)) < 0.03f;
        },
        30));
    field.drive().Tap(Finger);
    ASSERT_TRUE(field.Eats());
    EXPECT_THAT(field.eaten, ElementsAre(inside));
    // The gimmick stays although it lies in the very center: only normal bubbles are captured.
    EXPECT_THAT(field.bubbles().activeBubbles, ElementsAre(outside, split));
    EXPECT_EQ(skills, overlaps);
  }
}

TEST(CirclesTest, ACaptureWhoseSkillWinsTheWaveIsNotEatenInTheNext) {
  Field field("style 3 \n coolTime 5 \n playerAcitiveSkillID 6 \n playerActiveSkillArgs 1 1 100");
  auto& style = static_cast<PlayerEatBubbleHandler_Circle&>(field.style());
  // One point is left, so the skill fired by the second tap ends the wave before the capture can
  // be eaten.
  Battle::Hurt(field.enemy(), field.enemy().currentHP() - 1);
  field.drive().Run(0.3);
  field.drive().Tap(Finger);
  // At most 0.7 apart the circles overlap by more than the 30 % that the skill needs.
  ASSERT_TRUE(field.drive().WaitFor(
      [&] { return std::abs(Distance(style.circle().GetPos(), style.skillCircle().GetPos()) - 0.6f) < 0.1f; },
      30));
  field.drive().Tap(Finger);
  ASSERT_TRUE(field.drive().WaitFor([&] { return field->waveLogic->currentWave == 1; }, 20));
  ASSERT_TRUE(field.fighter().WaitsForMove());
  EXPECT_EQ(field.moves, 0);
  EXPECT_TRUE(field.NoLockIsHeld());
}

TEST(CirclesTest, WhoHoldsOnTooLongLosesTheCatch) {
  // The two times lie on either side of a limit of six seconds.
  for (double seconds : {5.8, 6.1}) {
    Field field("style 4");
    field.Lay();
    field.drive().Press(Pixel({-1, 1}));
    field.drive().Move(Pixel({1, 3}));
    field.drive().Run(seconds);
    Bubble* bubble = field.Put({1, 3});
    field.drive().Release(Pixel({1, 3}));
    field.drive().Run(1.5);
    // The move is over in both cases; holding on too long costs the catch, not the turn.
    EXPECT_EQ(field.moves, 1);
    EXPECT_EQ(field.eaten, seconds < 6 ? BubbleList{bubble} : BubbleList{});
  }
}

TEST(CirclesTest, TwentyPointsStartAFeverWhoseCatchesAreEatenTogether) {
  for (bool catchesAtTheEnd : {false, true}) {
    Field field("style 4");
    auto& style = static_cast<PlayerEatBubbleHandler_CircleKX&>(field.style());
    auto catches = [&](int count) {
      field.drive().Press(Pixel({1, 3}));
      // The bubbles are put there only after the press, right before the finger lets go, so they
      // have no time to appear or vanish in between.
      for (int i = 0; i < count; ++i) field.Put({1, 3});
      field.drive().Release(Pixel({1, 3}));
    };
    field.Lay();
    // Each bubble is a point, and points outlast the move: 19 are one short, and the single one of
    // the next move starts the fever.
    catches(19);
    ASSERT_TRUE(field.Eats());
    ASSERT_TRUE(field.fighter().WaitsForMove());
    field.Lay();
    catches(1);
    ASSERT_TRUE(field.drive().WaitFor([&] { return style.isInFever; }));

    field.drive().Press(Pixel({-1, 1}));
    field.drive().Run(9.7);  // too long, but the fever goes on
    field.drive().Release(Pixel({-1, 1}));
    // The bubble that started the fever is still on the field, since catches are kept until the
    // fever ends.
    EXPECT_EQ(field.bubbles().NormBubbleCount(), 1 + 20) << "the catch, and one more every half second";
    if (catchesAtTheEnd) catches(3);
    ASSERT_TRUE(field.Eats(2));
    // The first catch and the three late ones make at least 4. It may be more, because bubbles
    // that the fever has added can lie in the circle too.
    EXPECT_GE(field.eaten.size(), catchesAtTheEnd ? 4u : 1u);
    EXPECT_EQ(style.feverCurrent, 0);
    ASSERT_TRUE(field.fighter().WaitsForMove());
    // The whole fever belongs to the move that started it, so with the first one there are two.
    EXPECT_EQ(field.moves, 2);
  }
}
