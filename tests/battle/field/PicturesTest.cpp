/*
 * Compares drawn battles with stored pictures, one for each look of the field that matters here.
 * Scene sets up a Field that draws, and each test brings it to a chosen moment with Run, Frame or
 * PlaysUntil before taking the picture. The moment is part of what is compared, so changing a wait
 * changes the picture.
 */
#include "Field.h"
#include "battle/field/moves/PlayerEatBubbleHandler_Circle.h"
#include "support/Pictures.h"

using namespace GP;

namespace {

// A battle to be looked at, with players and an enemy that have pictures.
struct Scene : Field {
  // The monsters and elements are appended to the given config, so a test only names its style and
  // layout.
  explicit Scene(const std::string& config)
      : Field(config +
                  "\n playerMonsterID0 4001 \n playerMonsterID1 1009 \n playerMonsterID2 1015 \n "
                  "playerMonsterID3 1007"
                  "\n playerElement1 3 \n playerElement2 4 \n playerElement3 2 \n enemyMonsterID 5001",
              {.draws = true}) {}

  void Scatter() {
    Lay();
    bubbles().SpawnBubbles(22, 0, 0);
  }
  void Gimmick(Vector2 place, BubbleType type) {
    Bubble* bubble = bubbles().SpawnSpecialBubbleAtHead(type, Origin + place);
    drive().Run(0.8);
    // The place is set again after the wait, so that the gimmick lies exactly where the shot is
    // aimed.
    bubble->SetPos(Origin + place, 4, 1);
  }
};

}  // namespace

TEST(FieldPicturesTest, Aiming) {
  Scene scene("style 1 \n obstacle 7");
  // The scene itself serves as the key under which this preview length is registered.
  scene.style().SetPreviewLineLength(0.6f, &scene);
  scene.fighter().Aims({1, 0.55f}, 0.8f);
  scene.drive().Run(1);
  EXPECT_PICTURE("battle/field/aiming", scene.drive().Picture());
}

TEST(FieldPicturesTest, EveryKindOfBlock) {
  Scene scene("style 1 \n obstacle 99");
  scene.bubbles().ClearAllActiveBubbles();
  scene.fighter().Aims({2.2f, 2.6f});
  scene.drive().Run(0.5);
  EXPECT_PICTURE("battle/field/blocks", scene.drive().Picture());
}

TEST(FieldPicturesTest, ASplitShot) {
  Scene scene("style 1");
  scene.Scatter();
  scene.Gimmick({0, 1.3f}, BubbleType::Split);
  scene.fighter().Shoots(Field::Up);
  // Four frames stop the line while it is still flying.
  scene.drive().Frame(4);
  EXPECT_PICTURE("battle/field/split", scene.drive().Picture());
}

TEST(FieldPicturesTest, ANet) {
  Scene scene("style 1");
  scene.Scatter();
  scene.Gimmick({0.5f, 1.6f}, BubbleType::Net);
  scene.fighter().Shoots({0.5f, 1.6f});
  scene.drive().Frame(22);
  EXPECT_PICTURE("battle/field/net", scene.drive().Picture());
}

TEST(FieldPicturesTest, TheFever) {
  Scene scene("style 1");
  PlayerEatBubbleHandler_JP::Current()->SetFeverGage(100);
  scene.Shoot();
  ASSERT_TRUE(scene.Eats());
  BattlePlayer fighter(scene.drive());
  ASSERT_TRUE(fighter.PlaysUntil([] {
    auto* style = PlayerEatBubbleHandler_JP::Current();
    // feverTimeRemain is asked only during a fever, and the picture is taken in its last three
    // seconds.
    return style->isInFever && style->feverTimeRemain < 3;
  }));
  EXPECT_PICTURE("battle/field/fever", scene.drive().Picture());
}

TEST(FieldPicturesTest, TwoCircles) {
  Scene scene("style 3");
  scene.drive().Run(0.5);
  scene.drive().Tap({320, 800});
  scene.drive().Run(0.4);
  EXPECT_PICTURE("battle/field/two_circles", scene.drive().Picture());
}

TEST(FieldPicturesTest, TheCircleUnderTheFinger) {
  Scene scene("style 4");
  // Press keeps the finger down, unlike the Tap above, so the circle is still held when the
  // picture is taken.
  scene.drive().Press({400, 760});
  scene.drive().Run(2);
  EXPECT_PICTURE("battle/field/held_circle", scene.drive().Picture());
}
