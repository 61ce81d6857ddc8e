/*
 * Checks how bubbles get their ids and sprites, how many appear in a turn and where, which kinds
 * and elements are drawn, and how a snapshot puts them back. Chance is tested in two ways: Shares
 * compares percentages with a tolerance, while Draws counts how far a random sequence moves, so
 * that a draw more or less is noticed. The first tests call the odds and areas directly under a
 * bare Drive; the later ones lay out a Field, where the bubble handler does the whole job. Two
 * rules that can win a battle are played out at the end.
 */
#include <set>

#include "Field.h"
#include "battle/field/FloorAttributes.h"
#include "battle/field/bubbles/BubbleOdds.h"
#include "battle/field/bubbles/SpawnAreas.h"
#include "battle/field/bubbles/TexIDHandler.h"
#include "foundation/numbers/RandLib.h"
#include "render2d/sprites/TexObj.h"

using namespace GP;
using enum BubbleType;
using engine::Vector2;
using testing::AllOf;
using testing::ElementsAre;
using testing::Ge;
using testing::Le;
using Sequence = RandLib::Sequence;

namespace {

// How far a sequence moves on.
template <class Act>
int Draws(Sequence sequence, Act act) {
  // The sequence is taken to wrap at 2000, so 2000 is added before the remainder: a move from 1990
  // to 62 gives -1928 + 2000 = 72. An act that draws 2000 times or more would show only the rest.
  int before = RandLib::GetSeed(sequence);
  act();
  return (RandLib::GetSeed(sequence) - before + 2000) % 2000;
}

// The share of 2000 draws, in percent, that gives each value.
template <class Draw>
auto Shares(Draw draw) {
  std::map<decltype(draw()), double> shares;
  // Each draw adds 0.05, so 2000 draws make 100. Looking up a value that never came up inserts it
  // with a share of 0, so whoever wants the number of values has to ask for the size first.
  for (int i = 0; i < 2000; ++i) shares[draw()] += 0.05;
  return shares;
}

// The upper half of the field: rate, the flags of net, split, turn and heal, and the four bounds.
std::string UpperArea(const std::string& numbers) {
  return "~\r-201.7|3|1|0.3|" + numbers;
}

}  // namespace

TEST(BubblesTest, IdsCountOnAndSpecialOnesKeepTheirDistance) {
  Drive drive({.draws = false});
  for (int id : {1, 2, 3}) EXPECT_EQ(Bubble::GenBubbleId(false), id);
  // A special id keeps a gap of 20 on both sides: the next id would be 4, so it becomes 4 + 20 =
  // 24, and the counter moves on to 24 + 20 = 44.
  EXPECT_EQ(Bubble::GenBubbleId(true), 24);
  EXPECT_EQ(Bubble::GetBubbleIdGenerateSeed(), 44);
  // The counter is overwritten in spite of the reported mismatch, and the next id then starts over
  // at 0 instead of being 65534.
  ExpectError("BubbleIdGenerateSeed(44) !=seed(65534)");
  Bubble::SetBubbleIdGenerateSeed(65534, true);
  EXPECT_EQ(Bubble::GenBubbleId(false), 0);
}

TEST(BubblesTest, SpritesAndTheLineOfAnArea) {
  EXPECT_EQ(TexIDHandler::GetBubbleTexID(Norm, 4), 0x20078);
  EXPECT_EQ(TexIDHandler::GetBubbleTexID(ChangeDirection, -1), 0x20086);
  EXPECT_EQ(TexIDHandler::GetBubbleTexID(DmgX2, 3), 0x20087);
  EXPECT_EQ(TexIDHandler::GetHighLightTexID(5), 0x200D7);
  EXPECT_EQ(TexIDHandler::GetElementIconID(3), 0x200C7);
  // The icons are no unbroken row: counting on from element 3 would give 0x200CB here.
  EXPECT_EQ(TexIDHandler::GetElementIconID(7), 0x201B0);
  // Thirteen fields in the order of the constructor: place, size, rate, the four flags, then the
  // bounds of normal bubbles and of gimmicks.
  EXPECT_EQ(BubbleControlData().GetSaveData(), "0|0|0.25|0.25|100|1|1|1|1|0|1|0|1");
  EXPECT_EQ(BubbleControlData::EditPosDataToSavePosData({}), Vector2(-200, 0));
}

TEST(BubblesTest, ATurnFillsTheFieldUpByHowFullItIs) {
  Drive drive({.draws = false});
  RandLib::InitSeed(3);
  auto drawn = [](auto draw) {
    std::set<int> numbers;
    // Comparing whole sets checks both sides: no other number may come up, and each expected one
    // has to come up within the 100 draws.
    for (int i = 0; i < 100; ++i) numbers.insert(draw());
    return numbers;
  };
  using Numbers = std::set<int>;
  // The rows sit on the edges of the steps: up to 4 bubbles present bring 12 to 14 more, 5 to 29
  // bring 8 to 10, and from 30 on it is 3 to 5.
  for (auto row : {std::pair(4, Numbers{12, 13, 14}), {5, {8, 9, 10}}, {29, {8, 9, 10}}, {30, {3, 4, 5}}})
    EXPECT_EQ(drawn([&] { return BubbleOdds::DrawNormalCount(row.first); }), row.second) << row.first;
  for (auto row : {std::pair(0, Numbers{1}), {2, {0, 1}}, {3, {0}}})
    EXPECT_EQ(drawn([&] { return BubbleOdds::DrawGimmickCount(row.first); }), row.second) << row.first;

  struct Row {
    int present, fewest, most;
    Numbers normals, gimmicks;
  };
  // The bounds apply to the total, not to what is added. With 9 present and at most 10, a draw of
  // 8 to 10 is cut to 1; with none present and at least 20, a draw of 12 to 14 is raised to 20;
  // with 12 present and at most 10, nothing is added or taken away. A most of -1 sets no limit.
  // Gimmicks follow other steps here than without an area: 3 present still bring 1.
  for (const Row& row : {Row{9, 6, 10, {1}, {0, 1}},
                         {3, 0, 30, {12, 13, 14}, {1}},
                         {17, 0, 30, {8, 9, 10}, {0, 1}},
                         {0, 20, 30, {20}, {20}},
                         {12, 0, 10, {0}, {0}},
                         {0, 0, 0, {0}, {0}},
                         {40, 0, -1, {3, 4, 5}, {0}}}) {
    BubbleControlData area(0, 0, 1, 1, 100, 1, 1, 1, 1, row.fewest, row.most, row.fewest, row.most);
    EXPECT_EQ(drawn([&] { return BubbleOdds::DrawNormalCount(row.present, area); }), row.normals)
        << row.present;
    EXPECT_EQ(drawn([&] { return BubbleOdds::DrawGimmickCount(row.present, area); }), row.gimmicks)
        << row.present;
  }
}

TEST(BubblesTest, PlacesLieInTheirCellsAndAreTakenOnce) {
  Drive drive({.draws = false});
  RandLib::InitSeed(3);
  SpawnAreas areas;
  areas.Set(std::vector<BubbleControlData>{{-201, 2, 0.5f, 0.25f, 100, 1, 1, 1, 1, 0, 1, 0, 1}});
  // The area is cut into 6 by 6 cells, and each of the 36 places takes two numbers, one for each
  // axis.
  EXPECT_EQ(Draws(Sequence::BubblePos, [&] { areas.BuildGrids(); }), 72);
  std::set<int> taken;
  for (int i = 0; i < 36; ++i) {
    taken.insert(areas.Take(1));
    Long2 place = areas.Placement(1, i).BubblePos;
    // The cells fill the area less a margin of 0.22, so they start at -201 + 0.22 = -200.78 and at
    // 2 - 0.22 = 1.78. Places count down a column first: 33 lies in column 33 / 6 = 5 and row 33 %
    // 6 = 3. A place may lie anywhere in its cell, hence half a cell of tolerance and a little for
    // rounding.
    EXPECT_NEAR((float(place.x) + 200.78) / 1.26 * 6, i / 6 + 0.5, 0.502) << i;
    EXPECT_NEAR((1.78 - float(place.y)) / 1.06 * 6, i % 6 + 0.5, 0.502) << i;
  }
  EXPECT_EQ(taken.size(), 36u);
  // Giving the same place back twice must free it only once. Otherwise 33 would come up again
  // below, where only places under 25 are allowed.
  areas.GiveBack(1, 33);
  areas.GiveBack(1, 33);
  EXPECT_EQ(areas.Take(1), 33);
  for (int i = 0; i < 50; ++i) EXPECT_LT(areas.Take(1), 25) << "a full area shares its first places";
}

TEST(BubblesTest, SkillsSpawnByTheRatesOfTheAreasThatAllowTheKind) {
  Drive drive({.draws = false});
  SpawnAreas areas;
  areas.Set(std::vector<BubbleControlData>{{0, 0, 1, 1, 50, 0, 1, 1, 1, 0, 1, 0, 1},
                                           {0, 0, 1, 1, 30, 1, 1, 1, 1, 0, 1, 0, 1}});
  // The rates 50 and 30 leave 20 of 100 for id 0, which stands for no area.
  auto normal = Shares([&] { return areas.GetBubbleControlId(Norm).value_or(-1); });
  EXPECT_NEAR(normal[0], 20, 7);
  EXPECT_NEAR(normal[1], 50, 7);
  // The first area allows no net, so its 50 drops out and the rest is scaled up: 20 of 20 + 30 is
  // 40 percent for id 0, and 60 for area 2. That both add up to 100 shows that neither area 1 nor
  // an empty answer comes up.
  auto net = Shares([&] { return areas.GetBubbleControlId(BubbleType::Net).value_or(-1); });
  EXPECT_NEAR(net[0], 40, 7);
  EXPECT_NEAR(net[0] + net[2], 100, 0.01);
}

TEST(BubblesTest, TheTimedStyleSpawnsSmallBubblesAndLargeGimmicks) {
  Field field("style 1");
  field.Lay();
  // Taken after the layout and before the turn, so that one run can be measured on several
  // sequences at once.
  RandLib::Seeds before = RandLib::GetSeeds();
  field.bubbles().GenBubblesForCharacterRound(&field.actor());
  int normals = field.bubbles().NormBubbleCount();
  EXPECT_THAT(normals, AllOf(Ge(12), Le(14)));
  ASSERT_EQ(field.bubbles().ActiveBubbleCount(), normals + 1);
  // The gimmick is made before the normal bubbles, so it stands first in the list.
  EXPECT_NE(field.bubbles().activeBubbles[0]->bubbleType, Norm);
  for (Bubble* bubble : field.bubbles().activeBubbles)
    EXPECT_FLOAT_EQ(bubble->myTO->width(), bubble->bubbleType == Norm ? 0.21f : 0.35f);

  auto drawn = [&](Sequence sequence) {
    return (RandLib::GetSeed(sequence) - before[size_t(sequence)] + 2000) % 2000;
  };
  // These counts fix how many numbers a turn uses up; one draw more would shift what the sequence
  // gives later. The gimmick takes an element too but no size, and each bubble takes seven
  // position numbers, so 13 normal bubbles make 14 * 7 = 98.
  EXPECT_EQ(drawn(Sequence::BubbleWeight), 1);
  EXPECT_EQ(drawn(Sequence::BubbleType), 1);
  EXPECT_EQ(drawn(Sequence::BubbleSize), normals);
  EXPECT_EQ(drawn(Sequence::BubbleElement), normals + 1);
  EXPECT_EQ(drawn(Sequence::BubblePos), (normals + 1) * 7);
}

TEST(BubblesTest, AreasDecideWhatAppearsInThem) {
  Field field;
  // An empty field would get 12 to 14 normal bubbles, which the upper bound cuts to 10. The
  // gimmicks' bounds of 0 leave none, yet the kind is still drawn once.
  field.Lay(UpperArea("100|0|1|1|1|6|10|0|0"));
  EXPECT_EQ(Draws(Sequence::BubbleType, [&] { field.bubbles().GenBubblesForCharacterRound(&field.actor()); }),
            1);
  EXPECT_EQ(field.bubbles().ActiveBubbleCount(), 10);
  EXPECT_EQ(field.bubbles().NormBubbleCount(), 10);
  for (Bubble* bubble : field.bubbles().activeBubbles) EXPECT_GT(bubble->Position().y, 1.2f);
  auto kinds = Shares([&] { return field.bubbles().GetBubbleType(false); });
  // This has to come before the lookups below, which would insert a missing kind. The fourth kind,
  // the net, is switched off by its flag.
  EXPECT_EQ(kinds.size(), 3u);
  for (BubbleType kind : {Split, ChangeDirection, Heal}) EXPECT_NEAR(kinds[kind], 33, 4);

  // With all four flags off, both ways of making a gimmick have to come back with nothing, even
  // where Heal is asked for by name.
  field.Lay(UpperArea("100|0|0|0|0|6|10|0|0"));
  field.bubbles().ShowMultipleBubble(3, Heal);
  EXPECT_EQ(field.bubbles().SpawnSpecialBubbleAtHead(field.bubbles().GetBubbleType(false), {}), nullptr);
  EXPECT_EQ(field.bubbles().ActiveBubbleCount(), 0) << "no bubble without a kind";
}

TEST(BubblesTest, SkillsShiftTheOddsAndTakeThatBack) {
  Field field;
  BubbleHandler& bubbles = field.bubbles();
  bubbles.SetElementProb(3, 20, &field);
  bubbles.SetSizeProb(BubbleSize::Large, 10, &field);
  auto elements = Shares([&] { return bubbles.odds().DrawElement(); });
  // The 20 points that element 3 gains are taken evenly from the other four: each falls from 20 to
  // 15, and 40 + 4 * 15 stays 100.
  for (int element = 1; element <= 5; ++element) EXPECT_NEAR(elements[element], element == 3 ? 40 : 15, 3);
  EXPECT_NEAR(Shares([&] { return bubbles.odds().DrawSize(); })[BubbleSize::Small], 60, 3);
  bubbles.ResetElementProb(&field);
  EXPECT_NEAR(Shares([&] { return bubbles.odds().DrawElement(); })[3], 20, 3);

  field.Lay();
  bubbles.AddNormalAdd(90, &field);
  bubbles.AddSpecialAdd(2, &field);
  bubbles.SpawnAddBubble();
  EXPECT_EQ(bubbles.NormBubbleCount(), 90) << "the pool grows";
  EXPECT_EQ(bubbles.ActiveBubbleCount(), 92);

  ExpectError("Invalid bubble element: 6, using water bubble now");
  EXPECT_EQ(field.Put({}, Norm, 6)->element, 1);
  // A heart ignores the element it is given and takes 6, the very number that a normal bubble
  // refuses.
  EXPECT_EQ(field.Put({}, Heal, 2)->element, 6);
}

TEST(BubblesTest, AKindStaysAwayUntilAllWhoExcludeItLetGo) {
  Field field;
  field.Lay();
  KeyObj other;
  ExcludeBubbleTypeHandler& excluded = *field.bubbles().excludeBubbleTypeHandler;
  excluded.AddExcludeBubbleType(Heal, &field);
  excluded.AddExcludeBubbleType(Heal, &other);
  // Exclusions are held per key. After the first key lets go, the second still keeps hearts away,
  // so the count stays 0 until both are gone.
  for (auto [key, count] : {std::pair<engine::Identity, int>(&field, 0), {&other, 1}}) {
    excluded.RemoveExcludeBubbleType(key);
    field.bubbles().ShowMultipleBubble(1, Heal);
    EXPECT_EQ(field.bubbles().ActiveBubbleCount(), count);
  }
}

TEST(BubblesTest, SnapshotsFitInBytesAndPutBubblesBack) {
  Field field;
  field.Lay();
  const Vector2 places[] = {
      {-1.6f, 0.1f}, {1.6f, 3}, {0.3f, 3.7f}, {0, 1}, {0, 2}};  // the third above its area
  for (Vector2 place : places) field.Put(place, Norm, 4)->floatPeriod = 3.25f;
  std::vector<BubbleBigData> records = field.bubbles().GetBubbleBigData();
  // The loop has to go by reference, because the check of the flag compares the record's address.
  for (const BubbleBigData& record : records) {
    EXPECT_THAT((std::array{record.posX, record.posY, record.period, record.elapsed}),
                testing::Each(AllOf(Ge(0), Le(255))));
    EXPECT_EQ(record.up, &record == &records[2]);
  }
  records.resize(3);

  field.Lay();
  // More bubbles than records, and of another kind, so that the snapshot has to change some and
  // remove the rest.
  for (int i = 0; i < 5; ++i) field.Put({1, 1}, Split);
  int counter = Bubble::GetBubbleIdGenerateSeed();
  field.bubbles().SetBubbleBigData(records);
  ASSERT_EQ(field.bubbles().NormBubbleCount(), 3);
  ASSERT_EQ(field.bubbles().ActiveBubbleCount(), 3);
  // The ids come from the records and must not use up new ones.
  EXPECT_EQ(Bubble::GetBubbleIdGenerateSeed(), counter);
  for (size_t i = 0; i < 3; ++i) {
    const Bubble& bubble = *field.bubbles().activeBubbles[i];
    EXPECT_EQ(bubble.id, records[i].id);
    EXPECT_EQ(bubble.element, 4);
    // A place squeezed into a byte comes back only to the nearest step, hence the tolerance.
    EXPECT_LT(Distance(bubble.floatCenter.xy(), Field::Origin + places[i]), 0.02f);
    EXPECT_NEAR(bubble.floatPeriod, 3.25f, 0.003f);
  }

  // A small record is matched by its order in the list, not by its id. The one record is that of
  // the second bubble, so the first moves onto the second, in spite of the wrong number.
  ExpectError("Small Data Bubble number not the same 3 1");
  field.bubbles().SetBubbleSmallData(std::vector<BubbleSmallData>{records[1]});
  EXPECT_EQ(field.bubbles().activeBubbles[0]->floatCenter.xy(),
            field.bubbles().activeBubbles[1]->floatCenter.xy());

  field.Lay();
  records[1].placementId = 7;  // no such area
  field.bubbles().SetBubbleBigData(records);
  EXPECT_EQ(field.bubbles().NormBubbleCount(), 2);
  // The field was empty this time, so the counter moves on by one for each of the two bubbles that
  // appear. The record with the unknown area brings none.
  EXPECT_EQ(Bubble::GetBubbleIdGenerateSeed(), counter + 2);
}

TEST(BubblesTest, TheyDriftWithinTheirAreaAndThoseOfThePlayerShine) {
  Field field("style 1");
  field.Lay(UpperArea("100|1|1|1|1|6|10|0|0"));
  // The last argument is the element: 1 is the player's own here, so only the first bubble is to
  // shine.
  field.bubbles().ShowMultipleBubble(1, Norm, {}, 1);
  field.bubbles().ShowMultipleBubble(1, Norm, {}, 2);
  field.bubbles().StartMoving();
  Bubble &own = *field.bubbles().activeBubbles[0], &other = *field.bubbles().activeBubbles[1];
  float way = 0;
  for (int frame = 0; frame < 900; ++frame) {
    Vector2 before = own.floatCenter.xy();
    field.drive().Frame();
    // Each frame is checked for a jump and for leaving the area; the sum of the steps shows that
    // the bubble moves at all.
    ASSERT_LT(Distance(before, own.floatCenter.xy()), 0.06f) << "it jumps";
    ASSERT_TRUE(own.BubblePlacement.Area().Contains(own.Position().xy()));
    way += Distance(before, own.floatCenter.xy());
  }
  EXPECT_GT(way, 1);
  EXPECT_TRUE(own.highLight->myGO()->ActiveInScene());
  EXPECT_FALSE(other.highLight->myGO()->ActiveInScene());
  EXPECT_EQ(own.alpha(), 1);
  field.bubbles().ToTransparent();
  field.drive().Run(0.4);
  EXPECT_NEAR(own.alpha(), 0.5f, 0.01f);
}

TEST(FloorRulesTest, OneShotOfEnoughBubblesWins) {
  struct Row {
    std::vector<Long> values;
    bool wins;
  };
  // The shot eats two of fire, one of grass and a heart.
  for (const Row& row : {Row{{4, 0}, true}, {{5, 0}, false}, {{2, 2}, true}, {{3, 2}, false}}) {
    Field field;
    FA_Combo rule;
    rule.PreInit(field.gp());
    rule.SetParam(row.values);
    rule.Init();
    field.Lay();
    for (int element : {2, 2, 3}) field.Put({0, 1}, Norm, element);
    field.Put({0, 2}, Heal);
    field.Shoot();
    ASSERT_TRUE(field.Eats());
    EXPECT_EQ(field->isEndGameCalled, row.wins) << row.values[0].ToString();
  }
}

TEST(FloorRulesTest, WhoHoldsOutWins) {
  Field field;
  FA_TimeUntilWin rule;
  rule.PreInit(field.gp());
  rule.SetParam(std::vector<Long>{2});
  rule.Init();
  bool asked = false, won = false;
  // The wait below ends on either event, so a lost battle shows up at once as a failed check.
  field.events().retryEvent.Add([&] { asked = true; }, &field);
  field.events().victoryEvent.Add([&] { won = true; }, &field);
  EXPECT_EQ(field.turnsLeft(), 2);
  EXPECT_TRUE(field.fighter().PlaysUntil([&] { return won || asked; }));
  EXPECT_EQ(field.moves, 2);
  EXPECT_FALSE(asked);
}
