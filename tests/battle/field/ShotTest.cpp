/*
 * Checks how a shot is worked out, shown, sent to other devices and replayed. Field::Shoot
 * computes the whole path at once as a StartShootData, a row of straight segments naming the
 * bubbles, nets and block they meet. Eats then plays it, and field.eaten, hits and broken record
 * what happened. A replay hands such a record to SetStartShootData instead of aiming, so several
 * tests compare both ways. Tests that swap the style's length manager put the usual one back.
 */
#include <set>

#include "Field.h"
#include "battle/field/shot/PlayerPreviewLine.h"
#include "battle/field/shot/ShootingLineSegment.h"
#include "multiplayer/battle/MPCore.h"
#include "multiplayer/records/ActionMessages.h"
#include "render2d/sprites/TexManager.h"

using namespace GP;
using enum BubbleType;
using engine::Vector2;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

// Whoever redraws the chain or moves the arrow changes every battle.
TEST(ShotTest, TwoPicturesAreRules) {
  Field field;
  // The height in pixels enters the hit test: 24 pixels at 6 units per 1136 make 0.1268, of which
  // half lies on each side of the line.
  EXPECT_FLOAT_EQ(TexManager::GetHeight(Tex::main::ARROW_CHAIN, 1130), 24);
  EXPECT_NEAR(PlayerEatBubbleHandler::StartPoint().x, -200, 0.0001);
  // 710 * 6 / 1136 is 3.75, so the start is at y -0.75 and the top of the field, at 3, is 3.75
  // above it.
  EXPECT_NEAR(PlayerEatBubbleHandler::StartPoint().y, 3 - 710 * 6.0 / 1136, 0.0001);

  field.Lay();
  Bubble* grazed = field.Put({0.165f, 1});  // half the chain is 0.0634, and a small bubble's radius 0.105
  // The reach is 0.0634 + 0.105 = 0.1684, so the bubble at 0.165 is grazed and this one, at 0.172,
  // is missed.
  field.Put({-0.172f, 2});
  field.Shoot();
  ASSERT_TRUE(field.Eats());
  EXPECT_THAT(field.eaten, ElementsAre(grazed));
}

TEST(ShotTest, ItBouncesUntilItsLengthIsSpentAndLeavesItsGem) {
  Field field;
  field.Lay();
  // The later bubble on the path is put first, so the order of eating must come from the path and
  // not from the order of creation.
  Bubble *second = field.Put({1, 2.384f}), *first = field.Put({1, 1});
  // It lies on the path as well, but about 0.44 past the point where the length runs out.
  Bubble* beyond = field.Put({0.1f, 3.284f});
  field.style().SetExtraBubbleType(Heal);
  StartShootData shot = field.Shoot({1, 1});
  ASSERT_EQ(shot.lineDataCount, 2);
  EXPECT_EQ(shot.numBound, 1);
  EXPECT_FLOAT_EQ(shot.lineLength, 4.2f);
  // Going up at 45 degrees to 1.692 takes 1.692 * 1.414 = 2.393 of the 4.2, which leaves 1.807 for
  // the second segment.
  EXPECT_THAT(shot.lineData[0].endPos(), IsAt(1.692f, 1.692f));
  EXPECT_NEAR(shot.lineData[1].angleZ, 135, 0.01);
  EXPECT_NEAR(shot.lineData[1].lineLengthWhenSegmentLength0, 2.393, 0.002);
  EXPECT_NEAR(shot.lineData[1].availableLength, 1.807, 0.002);
  EXPECT_THAT(shot.lineData[1].endPos(), IsAt(-0.366f, 3.75f)) << "where it was heading";
  EXPECT_TRUE(shot.lineData[1].isLastLineSegment);

  double start = field.drive().clock.seconds;
  ASSERT_TRUE(field.Eats());
  // The sum is 0.152 + 0.036 + 0.336, about 0.525 seconds. The tolerance of 0.05 leaves room for
  // whole frames.
  EXPECT_NEAR(field.drive().clock.seconds - start, 4.2 * 0.0363 + 0.0363 + 4.2 * 0.08, 0.05);
  EXPECT_THAT(field.eaten, ElementsAre(first, second));
  Bubble* gem = field.bubbles().GetBubbleWithID(field.style().extraBubbleID);
  ASSERT_THAT(field.bubbles().activeBubbles, ElementsAre(beyond, gem));
  EXPECT_EQ(gem->bubbleType, Heal);
  // The gem lies where the length is spent, not at endPos. The remaining 1.807 goes 1.278 both
  // left and up from (1.692, 1.692), which gives (0.414, 2.97).
  EXPECT_THAT(gem->floatCenter, IsAt(0.414f, 2.97f));
}

TEST(ShotTest, TheNearestGimmickSplitsOrTurnsIt) {
  Field field;
  field.Lay();
  // The turn is put before the split although it is farther away, so the distance along the line
  // has to decide which acts first.
  Bubble* turn = field.Put({0, 2}, ChangeDirection);
  BubbleSmallData pose = turn->GetSmallData();
  // The rotation is counted in 255 steps to the circle: 51 * 360 / 255 = 72.
  pose.rotationZ = 51;  // 72 degrees to the left
  turn->SetBubble(pose);
  turn->SetPos(Field::Origin + Vector2(0, 2), 4, 1);
  Bubble* split = field.Put({0.05f, 1}, Split);

  StartShootData shot = field.Shoot();
  std::vector<int> angles;
  for (const StartShootLineData& segment : shot.segments())
    angles.push_back(int(std::lround(segment.angleZ)));
  // Straight on to the turn and three times off the walls; then left, then right, each off one wall.
  EXPECT_THAT(angles, ElementsAre(90, 90, 162, 18, 162, 198, 125, 55, 55, 125));
  // The split lies at x 0.05, yet the segment ends on the line itself, level with the bubble and
  // not at its centre.
  EXPECT_THAT(shot.lineData[0].endPos(), IsAt(0, 1));
  EXPECT_THAT(shot.lineData[0].bubbleIDs, ElementsAre(split->id));
  EXPECT_THAT(shot.lineData[1].bubbleIDs, ElementsAre(turn->id));
  // The two branches add nothing to lineLength. The usual 4.2 is doubled only by the turn.
  EXPECT_FLOAT_EQ(shot.lineLength, 8.4f) << "a turn adds a whole length";
  EXPECT_NEAR(shot.lineData[9].lineLengthWhenSegmentLengthMax, 4.2, 0.001) << "but only to its own branch";
  // Three bounces belong to the straight line and one to each branch. The split and the turn don't
  // count.
  EXPECT_EQ(shot.numBound, 5);
}

TEST(ShotTest, NextToAWallAGimmickSendsItInward) {
  // The sides are 1.69 from the middle at -200. At the right side {1, 1} comes back as {-1, -1},
  // with both parts reversed, while at the bottom {1, -1} changes only its y. A direction that
  // already leads inward stays as it is.
  for (auto [point, direction, wanted] : {std::tuple<Vector2, Vector2, Vector2>({-200, 1}, {1, 1}, {1, 1}),
                                          {{-198.31f, 1}, {1, 1}, {-1, -1}},
                                          {{-198.31f, 1}, {-1, 1}, {-1, 1}},
                                          {{-201.69f, 2.995f}, {-1, -1}, {1, -1}},
                                          {{-201.69f, 2.995f}, {-1, 1}, {1, -1}},
                                          {{-201.69f, -0.785f}, {1, -1}, {1, 1}}})
    EXPECT_EQ(ShootingLineSegment::GetDirectionWithinBound(point, direction), wanted)
        << point.x << " " << direction.x;
}

TEST(ShotTest, ItHasAtMostEightySegments) {
  Field field;
  field.Lay();
  // Skills make a line ten times as long at most, so this one is long by itself.
  auto usual = field.style().shootLineLengthManager;
  // A length of 400 would need far more than 80 segments at this flat angle, so the limit is what
  // ends the line.
  field.style().shootLineLengthManager = std::make_shared<ManagedLong>(field.gp(), Long(400));
  EXPECT_EQ(field.Shoot({1, 0.3f}).lineDataCount, 80);
  EXPECT_TRUE(field.Eats(60));
  field.style().shootLineLengthManager = usual;
}

// Four bytes tell where a piece begins and ends within the line, in thousandths.
TEST(ShotTest, ALongOneTravelsToTheOthersWhole) {
  Field field;
  field.Lay();
  auto usual = field.style().shootLineLengthManager;
  field.style().shootLineLengthManager = std::make_shared<ManagedLong>(field.gp(), Long(100));
  StartShootData shot = field.Shoot({1, 0.3f});
  field.style().shootLineLengthManager = usual;
  // Two bytes would end at 65.535 in thousandths, so the line has to be longer than that for the
  // test to mean anything.
  EXPECT_GT(shot.lineLength, 70);

  using MPGame::MPCore, MPGame::TurnActionMessage;
  std::string sent = TurnActionMessage::ToArray(MPCore::_CreateTurnActionmessage(shot));
  StartShootData told = MPCore::_ExtractPlayerShootMessage(TurnActionMessage::FromArray(sent)->shootData);
  std::vector<std::unique_ptr<ShootingLineSegment>> pieces;
  for (const StartShootLineData& piece : shot.segments()) {
    // The parent is taken before the new piece is pushed, because back() would otherwise be the
    // piece itself. The pieces are held by pointer, so a parent stays in place when the vector
    // grows.
    ShootingLineSegment* parent = pieces.empty() ? nullptr : pieces.back().get();
    pieces.push_back(std::make_unique<ShootingLineSegment>());
    pieces.back()->Init(0, field.gp());
    pieces.back()->InitShoot(told.lineData[pieces.size() - 1], parent);
    // Each piece counts from its parent, so rounding errors could add up along the line. The
    // tolerance of two thousandths must hold for the last piece as for the first.
    EXPECT_NEAR(pieces.back()->lineLengthWhenSegmentLength0, piece.lineLengthWhenSegmentLength0, 0.002);
    EXPECT_NEAR(pieces.back()->lineLengthWhenSegmentLengthMax, piece.lineLengthWhenSegmentLengthMax, 0.002);
  }
}

TEST(ShotTest, NetsCatchWhatLiesAroundThemOnce) {
  Field field;
  field.Lay();
  // A net reaches further than 0.92 but not 0.94, as near and far show. The bubble between them is
  // 0.5 from both nets and must still be eaten once, and the upper one is in reach of the second
  // net only.
  Bubble *net = field.Put({0, 1}, BubbleType::Net), *other = field.Put({0, 1.6f}, BubbleType::Net);
  Bubble *near = field.Put({0.92f, 1}), *between = field.Put({0.4f, 1.3f}, Heal),
         *upper = field.Put({0.4f, 2.2f});
  Bubble *far = field.Put({-0.94f, 1}), *split = field.Put({-0.4f, 1}, Split);
  // Without a gem, the list of active bubbles holds just what the shot left.
  field.style().SetExtraBubbleType(None);
  // With two shots in the move, WaitsForMove comes back for the second one while the move is still
  // open, so moves stays 0.
  field.style().numShootLeft = 2;
  field.Shoot();
  ASSERT_TRUE(field.fighter().WaitsForMove());
  // The split is well within reach, at 0.4, but a net leaves that kind alone.
  EXPECT_THAT(field.bubbles().activeBubbles, ElementsAre(far, split));
  EXPECT_EQ(field.moves, 0);

  field.Shoot({-0.94f, 1});
  ASSERT_TRUE(field.Eats());
  EXPECT_THAT(field.eaten, ElementsAre(net, other, near, between, upper, far));
}

TEST(ShotTest, CatchersDealWithBlocksInTheirOwnWays) {
  using enum ObstacleType;
  // The catcher text holds its kind, its length in percent, the number of further lines, and
  // whether it comes back from blocks. After the block come the results: hit points left, hits
  // counted, blocks broken and the angles of the segments.
  struct Row {
    const char* catcher;
    ObstacleType type;
    int hp;
    int hpLeft, hits, broken;
    std::vector<float> angles;
  };
  Field field;
  // Kind 2 takes two hit points at each impact. At 100 percent the line is 4.2 long and goes up 1,
  // down 1, up 1, down 1 and up again for the rest, so it meets the block twice: 5 - 2 * 2 leaves
  // 1, counted as four hits.
  for (const Row& row : {Row{"2,50,0,0", HP, 3, 1, 2, 0, {90}},
                         {"3,50,0,0", ChildHP, 3, 0, 3, 1, {90}},
                         {"4,100,0,0", HP, 3, 0, 3, 1, {90, 90, 270}},  // what is left bounces off the top
                         {"4,50,0,0", NotThrough, 1, 0, 1, 1, {90}},
                         {"4,50,0,0", Square, -1, -1, 0, 0, {90}},
                         {"4,50,0,0", HP, -1, -1, 1, 0, {90, 90}},
                         {"1,50,0,0", Slide, 2, 2, 0, 0, {90, 0}},
                         {"2,100,0,1", NotThrough, 5, 1, 4, 0, {90, 270, 90, 270, 90}},
                         {"2,50,0,1", HP, -1, -1, 1, 0, {90, 270, 90}},
                         {"1,50,0,1", Fire, -1, -1, 0, 0, {90}}}) {
    SCOPED_TRACE(std::string(row.catcher) + " at " + std::to_string(int(row.type)));
    // All rows share one field, so the last shot has to be over before the catcher and the blocks
    // change.
    ASSERT_TRUE(field.fighter().WaitsForMove());
    field.GiveCatcher(row.catcher);
    field.Lay(Field::Block(row.type, {0, 1.125f}, "d " + std::to_string(row.hp)));
    StartShootData shot = field.Shoot();
    std::vector<float> angles;
    // The angles are rounded and brought below 360 because they are compared exactly, and a full
    // turn should equal 0.
    for (const StartShootLineData& segment : shot.segments())
      angles.push_back(float(std::lround(segment.angleZ) % 360));
    EXPECT_EQ(angles, row.angles);
    // The shot is already worked out here, but the displayed hit points follow only when the line
    // arrives.
    EXPECT_EQ(field.block(0).currentHPForDisplay, row.hp) << "before the line gets there";
    ASSERT_TRUE(field.Eats());
    EXPECT_EQ(field.block(0).currentHPForDisplay, row.hpLeft);
    // A block with -1 is unbreakable and stays active. Only exactly 0 takes it away.
    EXPECT_EQ(field.block(0).Object()->Active(), row.hpLeft != 0);
    EXPECT_EQ(std::pair(field.hits, field.broken), std::pair(row.hits, row.broken));
    EXPECT_THAT(field.bubbles().activeBubbles, IsEmpty()) << "only the plain catcher leaves a gem";
  }
}

// Who measures a floor with a player's aim relies on it.
TEST(ShotTest, APlayerForeseesWhatEachCatcherCollects) {
  using enum ObstacleType;
  const std::string blocks = Field::Block(HP, {0, 1.9f}, "d 1") + Field::Block(HP, {-0.9f, 1.4f}, "d 3") +
                             Field::Block(NotThrough, {0.9f, 2.2f}, "d 5") +
                             Field::Block(Square, {-0.4f, 2.9f}) + Field::Block(Slide, {1.2f, 1.1f}, "d 3");
  Field field;
  BattlePlayer fighter = field.fighter();
  for (const char* catcher : {"1,100,0,1", "1,150,0,1", "2,80,0,0", "1,70,2,1"}) {
    field.GiveCatcher(catcher);
    for (const float across : {-2.5f, -0.9f, -0.35f, 0.02f, 0.4f, 0.75f, 1.9f}) {
      SCOPED_TRACE(std::string(catcher) + " toward " + std::to_string(across));
      ASSERT_TRUE(fighter.WaitsForMove());
      field.Lay(blocks);
      // Eight columns and six rows cover the field. The kinds repeat every 17 bubbles, which
      // doesn't fit the eight columns, so each gimmick appears three times in shifting columns.
      for (int put = 0; put < 48; ++put) {
        const Vector2 place(-1.45f + 0.41f * static_cast<float>(put % 8),
                            0.6f + 0.5f * static_cast<float>(put / 8));
        const int kind = put % 17;
        field.Put(place, kind == 5    ? Split
                         : kind == 9  ? ChangeDirection
                         : kind == 13 ? BubbleType::Net
                                      : Norm);
      }
      fighter.Aims({across, 1});
      // It has to be asked between aiming and letting go, while the finger's direction is that of
      // the coming shot.
      const std::set<int32_t> foreseen =
          BattlePlayer::Foresees(field.style().GetFingerMovingData().direction);
      fighter.LetsGo();

      std::set<int32_t> collected;
      const StartShootData& shot = field.style().GetStartShootData();
      for (const StartShootLineData& piece : shot.segments()) {
        // A piece other than the first that begins at the first one's start opens a new line. The
        // pieces of the main line come before it, so the loop may stop there.
        const bool isFurtherLine =
            &piece != shot.segments().data() && piece.startPos() == shot.lineData[0].startPos();
        if (isFurtherLine) break;  // they fly anywhere
        collected.insert(piece.bubbleIDs.begin(), piece.bubbleIDs.end());
        for (const std::vector<int32_t>& caught : piece.bubblesCollectedByNet)
          collected.insert(caught.begin(), caught.end());
      }
      EXPECT_EQ(foreseen, collected);
      ASSERT_TRUE(field.Eats(30));
    }
  }
}

TEST(ShotTest, ACatcherMayShootFurtherLines) {
  Field field;
  field.GiveCatcher("1,30,2,1");
  field.Lay();
  StartShootData shot = field.Shoot();
  ASSERT_EQ(shot.lineDataCount, 3);
  for (const StartShootLineData& segment : shot.segments()) {
    EXPECT_THAT(segment.startPos(), IsAt(0, 0));
    // This allows 9.99 to 169.01 degrees, since further lines may go in nearly any upward
    // direction.
    EXPECT_NEAR(segment.angleZ, 89.5, 79.51);
    // Each line gets the full 30 percent: 4.2 * 0.3 = 1.26. The length isn't shared among them.
    EXPECT_NEAR(segment.availableLength, 1.26, 0.001);
  }
}

TEST(ShotTest, ARecordIsShownAsItStands) {
  StartShootData shot;
  std::vector<int> eaten[2];
  // The order matters: the first pass shoots and fills the record, and the second replays it in a
  // new field. The same calls to Put give both fields the same ids.
  for (bool replays : {false, true}) {
    Field field;
    field.Lay(Field::Block(ObstacleType::HP, {0, 2.5f}, "d 3"));
    field.Put({0, 1}, Split);
    field.Put({0.7f, 2}, BubbleType::Net);
    field.Put({1.3f, 1.8f});
    Bubble* last = field.Put({-0.7f, 2});
    if (replays) {
      // The bubble is moved away only in the replay. It must still be eaten, because the record
      // names it and nothing is measured again.
      last->SetPos(Field::Origin + Vector2(-1.5f, 0.5f), 4, 1);  // off the line
      field.style().SetStartShootData(shot);
      EXPECT_TRUE(std::ranges::equal(field.style().GetStartShootData().segments(), shot.segments()));
    } else {
      shot = field.Shoot();
    }
    ASSERT_TRUE(field.Eats());
    for (const Bubble* bubble : field.eaten) eaten[replays].push_back(bubble->id);
    EXPECT_EQ(field.block(0).currentHPForDisplay, 2);
    EXPECT_EQ(field.hits, 1) << "the gauge fills equally on every device";
  }
  // These are the split, the net on its right branch, the bubble beside the net and the one on the
  // left branch.
  EXPECT_EQ(eaten[0].size(), 4u);
  EXPECT_EQ(eaten[0], eaten[1]);
}

// Places travel with two decimals, and behind a bounce a line may just touch a block.
TEST(ShotTest, TheSameThornsHurtOnEveryDevice) {
  using MPGame::MPCore, MPGame::TurnActionMessage;
  std::string sent, thorns;
  Long left[2];
  for (bool replays : {false, true}) {
    Field field;
    field.Lay();
    const GP::Player& player = field.actor();
    if (replays) {
      field.style().SetStartShootData(
          MPCore::_ExtractPlayerShootMessage(TurnActionMessage::FromArray(sent)->shootData));
    } else {
      const StartShootData shot = field.Shoot({1, 0.7f});
      sent = TurnActionMessage::ToArray(MPCore::_CreateTurnActionmessage(shot));
      const StartShootLineData& piece = shot.segments()[1];
      const Vector2 way = (piece.endPos() - piece.startPos()).Normalized();
      // About thirty thorns stand in a row across the edge of the line's reach, a thousandth
      // apart. Any difference in the path between the devices would change how many of them touch,
      // and each takes one hit point.
      for (float distance = 0.11f; distance < 0.14f; distance += 0.001f)
        thorns +=
            Field::Block(ObstacleType::Damage,
                         piece.startPos() + way + Vector2(way.y, -way.x) * distance - Field::Origin, "d 1");
    }
    ObstaclesData layout;
    layout.Read(thorns);
    field.blocks().Create(std::move(layout), field.gp());
    ASSERT_TRUE(field.Eats());
    left[replays] = player.currentHP();
  }
  // Some thorns must have hurt, or the comparison below would hold for a line that touches none.
  EXPECT_LT(left[0], 1000);
  EXPECT_EQ(left[0], left[1]);
}

TEST(ShotTest, WhatARecordNamesInVainIsSkipped) {
  Field field;
  field.Lay(Field::Block(ObstacleType::HP, {1, 1}, "d 1"));
  Bubble *net = field.Put({0, 1}, BubbleType::Net), *caught = field.Put({1, 3});
  StartShootData shot;
  shot.lineLength = 2;
  // The record has more segments than a real shot's 80, and all but the first stay empty.
  std::span<StartShootLineData> segments = shot.Resize(90);
  // The entries of lengthToStartPoint and bubblesCollectedByNet go by the place in bubbleIDs. The
  // empty list therefore belongs to the unknown 999, and the second one to the net, which names
  // itself twice and an unknown 998.
  segments[0] = {.lengthToStartPoint = {1, 1},
                 .bubbleIDs = {999, net->id},
                 .availableLength = 2,
                 .lineLengthWhenSegmentLengthMax = 2,
                 .bubblesCollectedByNet = {{}, {net->id, 998, net->id, caught->id}},
                 .obstacleID = 5};
  ExpectError("multiplay failed to get bubble with id");
  ExpectError("cannot GetObstacle by id 5");
  field.style().SetStartShootData(shot);
  ASSERT_TRUE(field.Eats());
  EXPECT_THAT(field.eaten, ElementsAre(net, caught));
  // The only block isn't the one the record names, so it must not be hit in its place.
  EXPECT_EQ(field.block(0).currentHPForLogic, 1);
}

TEST(ShotTest, ARecordLastsNoLongerThanARealShot) {
  constexpr size_t Most = 255;  // that one record can name
  Field field;
  field.Lay();
  Bubble *bubble = field.Put({0, 1}), *net = field.Put({0, 2}, BubbleType::Net);
  StartShootData shot;
  shot.lineLength = 1000;
  // The same bubble is named 255 times in each of 255 segments, and must be eaten once.
  for (StartShootLineData& segment : shot.Resize(Most)) {
    segment = {.lengthToStartPoint = std::vector<float>(Most, 1),
               .bubbleIDs = std::vector(Most, bubble->id),
               .availableLength = 1,
               .lineLengthWhenSegmentLengthMax = 1000,
               .bubblesCollectedByNet = {{net->id, bubble->id, bubble->id}}};
  }
  field.style().SetStartShootData(shot);
  // At 0.0363 seconds per unit a length of 1000 would fly for over 36 seconds, so a limit of 3
  // shows that the record's length isn't taken as it stands.
  ASSERT_TRUE(field.Eats(3));
  // The net is named only among caught bubbles and never as one the line met, so it stays.
  EXPECT_THAT(field.eaten, ElementsAre(bubble));
}

TEST(ShotTest, ThePreviewBouncesAndIsAsLongAsItsLongestRate) {
  Field field;
  field.Lay(Field::Block(ObstacleType::HP, {0, 1.125f}, "d 1") +
            Field::Block(ObstacleType::Slide, {1, 1.1f}, "d 0"));
  auto line = [&](Vector2 direction, float pull) {
    BattlePlayer fighter = field.fighter();
    fighter.Aims(direction, pull);
    std::span<const engine::Vector3> points = field.style().previewLine().line();
    std::vector<Vector2> ends;
    // The points come in pairs, the start and end of each piece, so every second one is an end.
    for (size_t i = 1; i < points.size(); i += 2) ends.push_back(points[i].xy() - Field::Origin);
    // Pulling back to -0.5 before letting go ends the aim without a shot. That keeps the field as
    // it was for the next call, which the block's hit points confirm at the end.
    fighter.Aims(direction, -0.5f);
    fighter.LetsGo();
    EXPECT_FALSE(field.style().isDisplayingPreviewLine());
    return ends;
  };
  auto near = [](float x, float y) {
    return testing::Truly([=](Vector2 end) { return Distance(end, {x, y}) < 0.03f; });
  };
  // The line goes 1 up to the block and about 0.5 back down.
  EXPECT_THAT(line(Field::Up, 0.01f), ElementsAre(near(0, 1), near(0, 0.49f)));  // 1.5 long
  KeyObj other;
  field.style().SetPreviewLineLength(0.19f, &field);
  // Two keys hold different rates, and the larger, 0.3, counts. The diagonal then uses 1.379 of
  // its 2.34 up to the slide, which sends the remaining 0.961 straight up.
  field.style().SetPreviewLineLength(0.3f, &other);
  EXPECT_THAT(line({1, 1}, 1),
              ElementsAre(near(0.975f, 0.975f), near(0.975f, 1.936f)));  // 4.2 × 0.3 × 1.8571
  field.GiveCatcher("1,20,0,0");
  // A fifth of 2.34 would be only 0.47, so the lower limit of one half applies: 1.17.
  EXPECT_THAT(line(Field::Up, 1), ElementsAre(near(0, 1.17f)))
      << "through the crate, and at least half as long";
  EXPECT_EQ(field.block(0).currentHPForLogic, 1);
}

TEST(ShotTest, InEveryLayoutItStaysInTheFieldAndEatsNothingTwice) {
  Field field("style 1");
  const char* catchers[] = {"1,150,0,1", "2,80,0,0", "1,70,2,1"};
  for (int layout = 1; layout <= 21; ++layout) {
    SCOPED_TRACE(layout);
    field.GiveCatcher(catchers[layout % 3]);
    field.Lay();
    field.blocks().Create(layout, field.gp());
    field.bubbles().StartWave();
    field.bubbles().SpawnBubbles(15, 8, 0);
    // The list is copied because the active one loses the eaten bubbles during the shot.
    BubbleList before = field.bubbles().activeBubbles;
    field.style().numShootLeft = 2;  // the move goes on
    StartShootData shot = field.Shoot({engine::Random::Range(-2.0f, 2.0f), 1});
    std::multiset<int> claimed;
    for (const StartShootLineData& segment : shot.segments()) {
      Vector2 end = segment.endPos() - Field::Origin;
      // The bounds lie about 0.2 outside the walls at 1.69, the start's level and the top at 3.75,
      // which leaves some slack.
      EXPECT_TRUE(std::abs(end.x) < 1.9f && end.y > -0.25f && end.y < 3.95f) << end.x << ", " << end.y;
      claimed.insert(segment.bubbleIDs.begin(), segment.bubbleIDs.end());
      // Each list begins with the net itself, which bubbleIDs has already counted, so the first
      // entry is skipped. Every list therefore needs at least that one entry.
      for (const std::vector<int>& net : segment.bubblesCollectedByNet)
        claimed.insert(net.begin() + 1, net.end());
    }
    ASSERT_TRUE(field.fighter().WaitsForMove());
    // A multiset keeps repeats, so a bubble claimed by two segments or two nets would count 2 and
    // fail. Eaten bubbles must be claimed exactly once, and those still there not at all.
    for (const Bubble* bubble : before)
      EXPECT_EQ(claimed.count(bubble->id), field.bubbles().GetBubbleWithID(bubble->id) ? 0u : 1u);
  }
}
