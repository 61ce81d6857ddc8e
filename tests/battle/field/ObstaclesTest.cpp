/*
 * Checks how the text of an obstacle layout becomes block data and how the blocks then behave in a
 * battle. Some tests only parse text through Read, while others build a Field, lay blocks, aim or
 * shoot, and look at positions, textures and hit points. Damaged text makes ObstaclesData::Read
 * throw, but blocks().Create reports it as an error and adds no block. The resource folder and the
 * pool of splinters are reached through static calls and not through a Field, so a test that
 * changes them has to see that they are restored.
 */
#include <filesystem>
#include <fstream>
#include <set>

#include "Field.h"
#include "battle/field/obstacles/ObstacleExplode.h"
#include "battle/skills/statuses/Statuses.h"
#include "engine/resources/Resources.h"
#include "foundation/text/MParser.h"

using namespace GP;
using enum ObstacleType;
using engine::Vector2;
using testing::ElementsAre;

namespace {

ObstaclesData Read(std::string_view text) {
  ObstaclesData layout;
  layout.Read(text);
  return layout;
}

}  // namespace

TEST(ObstaclesTest, ALayoutHasThreeSections) {
  // "\r" parts the sections and "\n" the rows. Empty cells, blank rows and the unknown key "zz"
  // are skipped, and of "d 1|d 4" the later one wins, hence a maxHP of 4.
  ObstaclesData layout = Read(
      "7|3||n 2 1  -200 1.5 30|v 1 2 3|r 0 0 1 1 9|x 0 0 0 0 2 1 0 0|a 3|b|c 2|d 1|d 4|e 3|zz 1\n\n0|1\n"
      "\r-201|2|0.5|0.25|60|1|0|1|1|4|12|0|2\r3\n3|150\n9|1");
  ASSERT_EQ(layout.data.size(), 2u);
  const ObstacleData& block = layout.data[0];
  EXPECT_EQ(std::tuple(block.type, block.obstacleLength, block.anchor, block.zIndex, block.maxHP,
                       block.addStatusType),
            std::tuple(ChildHP, 3, 3, 2, 4, ObstacleAddStatusType::ReduceDmg));
  EXPECT_EQ(block.scale, engine::Vector3(2, 1, 1));
  EXPECT_EQ(block.position, engine::Vector3(-200, 1.5f, 45));
  EXPECT_EQ(block.angle, 30);
  EXPECT_THAT(block.points, ElementsAre(engine::Vector3(1, 2)));
  EXPECT_EQ(block.rotateAnimKeys.size(), 1u);
  EXPECT_EQ(block.translateXAnimKeys.at(1).time, 2);
  EXPECT_TRUE(block.isAnimBasedOnGPTime);
  // The second row has no "d" cell, and -1 stands for a block that can't be broken.
  EXPECT_EQ(layout.data[1].maxHP, -1);
  EXPECT_THAT(layout.bubbleControlData,
              ElementsAre(BubbleControlData(-201, 2, 0.5f, 0.25f, 60, 1, 0, 1, 1, 4, 12, 0, 2)));
  // The 150 in the third section is read as 1.5, and the bare "3" before it does no harm. A key
  // without a value counts as 1.
  EXPECT_EQ(layout.FeverPoints(ObstaclesData::StageSettingKey::FEVER_GAGE_BUBBLE), 1.5f);
  EXPECT_EQ(layout.FeverPoints(ObstaclesData::StageSettingKey::FEVER_GAGE_OBSTACLE), 1);
}

TEST(ObstaclesTest, ItsHashCoversTheWholeText) {
  EXPECT_EQ(ObstaclesData().GetHash(), 11);
  EXPECT_EQ(Read("~").GetHash(), 146);
  for (auto [text, hash] : {std::pair("abc", 96376), {"abcd", 3328773}}) {
    // The layout is declared here instead of using the helper, because the hash is wanted after
    // Read has thrown. It has to be set even for text that can't be parsed.
    ObstaclesData layout;
    EXPECT_THROW(layout.Read(text), std::invalid_argument);
    EXPECT_EQ(layout.GetHash(), hash);
  }
}

TEST(ObstaclesTest, ADamagedLayoutGivesAWaveWithoutBlocks) {
  // Each text breaks one rule, such as a missing length, a number that is "nan", a huge length, a
  // short second section, or the key 1 given twice in the third. Empty text is damaged too,
  // whereas "~" is accepted as an empty section.
  for (const char* text :
       {"", "0", "19|1", "0|x", "0|1|n 1 1 0 0", "0|1|d", "2|1|e 5", "0|1|r 1 0 0 0 1 5 0 0",
        "0|1|n 1 1 nan 0 0", "0|2000000000", "~\r1|2|3", "~\r~\r1|5\n1|6"})
    EXPECT_THROW(Read(text), std::invalid_argument) << text;

  Field field;
  field.blocks().RemoveObstacleAll();
  TemporaryFolder content;
  // The first row is good and only the second is cut off, so an empty field afterwards shows that
  // a damaged layout isn't used in part.
  content.Write("ObstacleData/500.txt", "0|1|n 1 1 -200 1 0\n0|");
  std::string built = engine::Resources::Folder();
  engine::Resources::SetFolder(content.path);
  ExpectError("ObstacleData/500 is damaged");
  field.blocks().Create(500, field.gp());
  // The folder is put back before the last check, since later tests read their content through it.
  engine::Resources::SetFolder(built);
  EXPECT_TRUE(field.blocks().obstacles().empty());
}

TEST(ObstaclesTest, TheFloorsUseLayoutsThatExistAndTheseHaveEveryKind) {
  Field field;
  std::set<int> ids;
  std::set<ObstacleType> kinds;
  for (const auto& file : std::filesystem::directory_iterator("content/obstacles")) {
    ObstaclesData layout;
    int id = std::stoi(file.path().stem());
    EXPECT_TRUE(layout.Load(id)) << file;
    ids.insert(id);
    for (const ObstacleData& block : layout.data) kinds.insert(block.type);
  }
  EXPECT_EQ(kinds.size(), 19u);

  std::ifstream waves("content/server/battle/waves.csv");
  std::string header;
  ASSERT_TRUE(std::getline(waves, header));
  for (std::string row; std::getline(waves, row);) {
    std::vector<int> cells = MParser::ToIntArray(row, ',');
    // at(3) throws on a row that is too short, which makes the plain cells[3] after it valid. A 0
    // there means a wave without a layout.
    EXPECT_TRUE(cells.at(3) == 0 || ids.contains(cells[3])) << row;
  }
}

TEST(ObstaclesTest, ARowIsHitAlongItsWholeLength) {
  Field field;
  // The start lies at y -0.75, so 0.375 is 1.125 above it, and the line stops at the lower edge,
  // 0.125 further down.
  field.Lay("0|3|n 1 1 -200.55 0.375 0|a 3");  // its third tile reaches over the middle
  EXPECT_THAT(field.Shoot().lineData[0].endPos(), IsAt(0, 1));
}

TEST(ObstaclesTest, GroupsMoveTogetherAndStandStillDuringAShot) {
  Field field;
  // The parent turns by 360 degrees in 4 seconds. After 60 frames, one second, it has made a
  // quarter turn, which takes the child from (1, 2) round (0, 2) to (0, 3).
  field.Lay(Field::Block(ChildSQ, {-1, 3}) + Field::Block(ParentSQ, {0, 2}, "r 0 0 90 90 4 360 90 90") +
            Field::Block(ChildHP, {1, 2}) + Field::Block(ChildSL, {1, 3}) +
            Field::Block(Square, {1, 1}, "b|y 0 0 0.25 0.25 8 2 0.25 0.25"));
  auto place = [&](size_t index) { return field.block(index).Object()->Position(); };
  field.drive().Frame(60);
  EXPECT_THAT(place(0), IsAt(-1, 3)) << "no parent stands above it";
  EXPECT_THAT(place(2), IsAt(0, 3));
  EXPECT_THAT(place(3), IsAt(1, 3)) << "slides don't follow";
  EXPECT_THAT(place(4), IsAt(1, 1));

  field.Shoot({-1, 0.1f});
  field.drive().Frame(20);
  EXPECT_THAT(place(2), IsAt(0, 3));
  ASSERT_TRUE(field.Eats());
  field.drive().Frame(10);
  // Ten frames at 90 degrees a second are about 15 degrees, enough to pass -200.1.
  EXPECT_LT(place(2).x, -200.1f);
  ASSERT_TRUE(field.fighter().WaitsForMove());
  EXPECT_THAT(place(4), IsAt(1, 1.25f)) << "one turn on";
}

TEST(ObstaclesTest, HazardsWarnTheAimAndActOnceInAShot) {
  Field field;
  // The line reaches thorns 0.1 beside it but not those at 0.13, whose 500 would show at once in
  // the hit points. The last thorns lie on a branch of the split, where 32 / 3 is cut to 10.
  field.Lay(Field::Block(Damage, {0.1f, 0.6f}, "d 30") + Field::Block(ChildFI, {0, 1}) +
            Field::Block(Fire, {0, 1.3f}) + Field::Block(Damage, {0.13f, 1.2f}, "d 500") +
            Field::Block(ChildDM, {0.35f, 2.5f}, "d 32"));
  field.Put({0, 2}, BubbleType::Split);
  GP::Player& player = field.actor();
  BattlePlayer fighter = field.fighter();
  fighter.Aims(Field::Up, 0.1f);
  EXPECT_EQ(field.block(0).tex(), 0x20089);
  EXPECT_EQ(field.block(1).tex(), 0x200C2);
  EXPECT_EQ(field.block(3).tex(), 0x20088);
  EXPECT_EQ(player.currentHP(), 1000);

  int burns = 0;
  field.events().playerAddStatusEvent.Add([&](auto*) { ++burns; }, &field);
  fighter.LetsGo();
  ASSERT_TRUE(field.Eats());
  EXPECT_EQ(player.currentHP(), 1000 - 30 - 10) << "a split line takes a third";
  EXPECT_EQ(burns, 1);
  EXPECT_EQ(field.block(0).tex(), 0x20088);
}

TEST(ObstaclesTest, ThornsHurtWhereAFastHeadTurnsBetweenTwoFrames) {
  Field field;
  field.Lay();
  field.GiveCatcher("1,300,0,1");
  const GP::Player& player = field.actor();
  const GP::StartShootData path = field.Shoot({1, 1});
  std::string thorns;
  int turns = 0;
  for (const GP::StartShootLineData& piece : path.segments()) {
    // The last piece ends because the length is spent or the path is over, not at a turn, so it
    // gets no thorns.
    if (piece.isLastLineSegment) continue;
    Vector2 beforeTurn = piece.endPos() - (piece.endPos() - piece.startPos()).Normalized() * 0.18f;
    thorns += Field::Block(Damage, beforeTurn - Field::Origin, "d 10");
    ++turns;
  }
  ASSERT_GT(turns, 3);
  ObstaclesData layout = Read(thorns);
  // The thorns are laid only after the shot has been worked out, so they can't change the path
  // they were placed on.
  field.blocks().Create(std::move(layout), field.gp());
  ASSERT_TRUE(field.Eats());
  EXPECT_EQ(player.currentHP(), 1000 - 10 * turns);
}

TEST(ObstaclesTest, HitPointsAreSavedAndTheUnbreakableStaySo) {
  Field field;
  std::string layout = Field::Block(HP, {0, 1}, "d 3") + Field::Block(Square, {1, 1}) +
                       Field::Block(ChildNT, {-1, 1}) + Field::Block(NotThrough, {1, 2}, "d 1");
  field.Lay(layout);
  for (size_t index : {0, 2, 3}) field.block(index).CalculateGetHit(Field::Up);
  std::vector<uint8_t> saved = field.blocks().GetSaveData();
  // The Square has no entry. The block without hit points keeps its -1, which is 255 as a byte,
  // and the broken one is saved as 0.
  EXPECT_THAT(saved, ElementsAre(2, 255, 0));

  field.Lay(layout);
  field.blocks().Restore(saved);
  EXPECT_EQ(field.block(0).tex(), 0x2014B);
  EXPECT_EQ(field.block(2).currentHPForLogic, -1);
  EXPECT_TRUE(field.block(2).Object()->Active());
  EXPECT_FALSE(field.block(3).Object()->Active());
  ExpectError("wrong obstacleRestoreData");
  // Two bytes for three blocks don't fit, and that is reported.
  field.blocks().Restore(std::span(saved).first(2));
}

TEST(ObstaclesTest, SkillsPutBlocksAlongTheWalls) {
  Field field;
  field.Lay(Field::Block(Square, {-1, 3}));
  int given = 0;
  KeyObj charm, walls;
  std::set<int> places{
      field.blocks().AddObstacle(AddStatus, &charm, ObstacleAddStatusType::Heal, [&] { ++given; })};
  for (int i = 0; i < 24; ++i) places.insert(field.blocks().AddObstacle(Square, &walls, {}, {}));
  // The charm and 24 walls are 25 blocks on 24 places, so a full wall doubles up instead of
  // refusing a block.
  EXPECT_EQ(places.size(), 24u) << "the last one shares a place";
  field.blocks().MoveObstacle(&charm, 12);
  EXPECT_THAT(field.block(1).Object()->Position(), IsAt(-1.567f, 3.625f));
  // The key object names the owner, so one call takes away all 24 walls and leaves the laid block
  // and the charm.
  field.blocks().RemoveObstacle(&walls);
  ASSERT_EQ(field.blocks().obstacles().size(), 2u);

  field.blocks().MoveObstacle(&charm, std::vector{11});
  field.Shoot({1.442f, 0.875f});
  ASSERT_TRUE(field.Eats());
  EXPECT_EQ(given, 1);
}

TEST(ObstaclesTest, SplintersThatAQuitCutsShortServeTheNextBattle) {
  Field field;
  field.Lay(Field::Block(HP, {0, 1}, "d 1"));
  field.block(0).CalculateGetHit(Field::Up);
  field.block(0).DisplayGetHit();
  auto& pool = ObstacleHP1Explode::pool();
  ASSERT_FALSE(pool[0].isFree);
  field->AbortGame();
  // The splinters are still flying when the battle is aborted. They must return to the pool, or it
  // would have fewer to give to the next battle.
  field.drive().Run(0.2);
  EXPECT_TRUE(pool[0].isFree);
}
