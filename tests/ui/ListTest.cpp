/*
 * Tests scrolling lists, grids, scroll areas and masks on a simulated screen. A list makes row
 * objects for the entries in view and fills them from the data through ItemCreate, so the tests
 * read which rows exist, where they lie and how many were made. Unless a test says otherwise the
 * view is 400 high and rows are 90 high with gaps of 10, half a gap lying above the first: an
 * entry takes 100 units and row 0 has its middle at 50. The counter and the height table are
 * global, so they must be reset before use.
 */
#include "engine/drawing/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Label.h"
#include "support/ScreenDrive.h"
#include "ui/list/ScrollHandler.h"
#include "ui/list/ScrollPrefab.h"
#include "ui/list/SimpleGridPrefab.h"

using namespace engine;

namespace {

// Counts fillings of rows, also those that fail. It is global because the list makes the rows
// itself from a template.
int created = 0;

// A row as high as its number says.
class NumberRow : public SimpleGridItem {
 public:
  static const ClassInfo& Class();

  void ItemCreate(const Value& data) override {
    ++created;
    if (*data.Get<int>() < 0) throw std::invalid_argument("a bad record");
    Object()->GetComponent<Widget>()->SetHeight(*data.Get<int>());
  }
  // The returned time tells the list how long the row keeps growing, so it must match the length
  // of the tween.
  float ItemSizeUpdate(const Value&) override {
    Tween::To(Object()->GetComponent<Widget>(), &Widget::Height, &Widget::SetHeight, 200, 0.3);
    return 0.3f;
  }
};
DESCRIBE(NumberRow, SimpleGridItem)

// A row of an entry whose height may change, seen or not.
class GrowingRow : public SimpleOptionItem {
 public:
  static const ClassInfo& Class();
  // Kept outside the rows, since a row object can leave the view or be filled for another entry
  // while the height of its entry has to last.
  static inline std::array<int, 40> heights;

  void ItemCreate(const Value& data) override {
    _entry = static_cast<size_t>(*data.Get<int>());
    // The row may be reused while it still grows. Left running, the tween would go on setting the
    // height of the former entry.
    if (_growth) _growth->Kill();
    Object()->GetComponent<Widget>()->SetHeight(heights[_entry]);
  }
  float ItemSizeUpdate(const Value&) override {
    // Switches between two heights that add up to 240, such as 90 and 150. The table gets the
    // final height at once, so a row filled anew during the growth starts out with it.
    heights[_entry] = 240 - heights[_entry];
    _growth = Tween::To(Object()->GetComponent<Widget>(), &Widget::Height, &Widget::SetHeight,
                        heights[_entry], 0.3);
    return 0.3f;
  }

 private:
  size_t _entry = 0;
  Ref<Tween> _growth;
};
DESCRIBE(GrowingRow, SimpleOptionItem)

struct Listener : Owner, ListPrefabListener, GridPrefabListener {
  void ListItemOnClick(Ref<SimpleListPrefab>, Ref<SimpleOptionItem> item, const Value& data) override {
    // Runs before the item is used, so a test can rebuild the list in the middle of a click and
    // see whether the item survives.
    first();
    log = item->Object()->Name() + " = " + std::to_string(data.Or(-1));
  }
  void GridItemOnClick(Ref<SimpleGridPrefab>, Ref<SimpleGridItem> item, const Value& data) override {
    log = item->Object()->Name() + " = " + std::to_string(data.Or(-1));
  }
  std::string log;
  Action<> first;
};

class ListTest : public testing::Test {
 protected:
  ListTest() { created = 0; }

  Ref<NumberRow> MakeRow(int width, int height) {
    Ref<SceneObject> object = SceneObject::Create("Row");
    object->AddComponent<Widget>()->SetSize(width, height);
    return object->AddComponent<NumberRow>();
  }
  // Below the UI root the list can be seen and tapped.
  void Show(const Ref<SimpleListPrefab>& shown) {
    shown->Object()->SetParent(Scene::Find("UI Root"), SceneObject::Keep::Local);
  }
  Ref<SimpleListPrefab> MakeList(const std::vector<int>& data, bool isFixedSize) {
    auto list = SimpleListPrefab::CreatePrefab(600, 400, MakeRow(500, 90), data, &listener, isFixedSize, 10);
    Show(list);
    return list;
  }
  // How far the content has been pushed up: 0 at the top, growing towards the end, negative when
  // pulled beyond the top.
  static float Position(const Ref<SimpleListPrefab>& list) {
    return list->scrollView->Object()->LocalPosition().y;
  }
  // The names of the rows that are seen and where their middles lie, below the top of the view.
  static std::string Rows(const Ref<SimpleListPrefab>& list) {
    std::string text;
    for (const auto& row : list->GetShowItems()) {
      // The number follows the 11 characters of "listItem - ". Adding the scroll position turns
      // the place within the content into one within the view, and the sign is turned so that
      // numbers grow downwards.
      float y = Position(list) + row->Object()->LocalPosition().y;
      text += row->Object()->Name().substr(11) + ":" + std::to_string(std::lround(-y)) + " ";
    }
    return text;
  }

  ScreenDrive drive{Drive::Options{.draws = false}};
  Listener listener;
};

TEST_F(ListTest, HasOnlyTheRowsThatAreSeen) {
  auto list = MakeList(std::vector<int>(1000, 90), true);
  EXPECT_EQ(Rows(list), "0:50 1:150 2:250 3:350 ");
  drive.Drag({320, 500}, {320, 762}, 0.2);  // the first 12 don't count
  EXPECT_EQ(Rows(list).substr(0, 2), "2:");
  EXPECT_TRUE(drive.WaitFor([&] { return !list->scrollView->Moving(); }));
  // A view of 400 holds four entries of 100, or five when the first and last are cut off.
  EXPECT_LE(list->GetShowItems().size(), 5u);
  EXPECT_TRUE(list->isScrollable());
  EXPECT_EQ(list->Object()->Name(), "SimpleListPrefab(Clone)");
  EXPECT_TRUE(list->Object()->Find("Scroll View/StartPoint"));
}

TEST_F(ListTest, AClickTellsTheElement) {
  auto list = MakeList({90, 91, 92, 93, 94, 95, 96}, true);
  list->GoToBot(false);
  drive.Tap("listItem - 5");
  EXPECT_EQ(listener.log, "listItem - 5 = 95");
  listener.log.clear();
  // Seven entries end at number 6, and Row has no number at all. Both must be ignored instead of
  // reaching the listener.
  list->OnClickButton(SceneObject::Create("listItem - 7"));
  list->OnClickButton(SceneObject::Create("Row"));
  EXPECT_EQ(listener.log, "");
}

TEST_F(ListTest, AListenerMayRefreshTheListAndABadRecordCostsOneRow) {
  ExpectError("a bad record");
  auto list = MakeList({90, -1, 92}, true);
  EXPECT_EQ(list->GetShowItems().size(), 3u);
  listener.first = [list] { list->RefreshListWithData(std::vector(100, 50), true); };
  drive.Tap("listItem - 2");
  // The refresh replaces the rows while the click is still being told. The listener must get the
  // old value and an item that still has a name; which name is left open.
  EXPECT_TRUE(listener.log.ends_with(" = 92")) << listener.log;
  EXPECT_GT(list->GetShowItems().size(), 3u);
}

TEST_F(ListTest, AJumpBuildsNothingInBetween) {
  auto list = MakeList(std::vector<int>(1000, 90), true);
  created = 0;
  list->ShowListItemAsTop(900, true);
  drive.Run(0.6);
  EXPECT_EQ(Rows(list).substr(0, 7), "900:45 ");
  // An animated way past 900 entries may fill just those near its two ends.
  EXPECT_LT(created, 20);
  created = 0;
  list->ShowListItem(0, false);
  // The row's own edge meets the top of the view, so the half gap of 5 above it is scrolled away
  // and 50 becomes 45.
  EXPECT_EQ(Rows(list), "0:45 1:145 2:245 3:345 4:445 ");
  EXPECT_EQ(created, 5);
}

TEST_F(ListTest, RowsOfDifferentHeightFollowEachOther) {
  auto list = MakeList({50, 200, 30, 400, 90, 60}, false);
  // Middles add up from the heights and gaps: 5 + 25 = 30, then 5 + 50 + 10 + 100 = 165. Row 3
  // begins at 315, still within the view.
  EXPECT_EQ(Rows(list), "0:30 1:165 2:290 3:515 ");
  list->ShowListItem(3, false);  // higher than the view: its top
  EXPECT_EQ(Rows(list), "3:200 ");
  list->GoToBot(false);
  EXPECT_EQ(Rows(list), "3:25 4:280 5:365 ");
  // The heights sum to 830 and six gaps add 60; 890 less the view's 400 leaves 490.
  EXPECT_EQ(Position(list), 490);
}

TEST_F(ListTest, FollowsARowThatGrows) {
  auto list = MakeList(std::vector<int>(10, 90), false);
  list->UpdateItemSize(3, true);
  drive.Run(0.6);
  // The last row in view has grown, and all of it is seen.
  EXPECT_EQ(Rows(list), "1:45 2:145 3:300 ");
  list->UpdateItemSize(0, false);
  drive.Run(0.6);
  EXPECT_EQ(Rows(list), "1:45 2:145 3:300 ");
}

// Rounding on the way through the world would take a unit from each row, and the last ones from the view.
TEST_F(ListTest, TheLastRowIsReachedWhereverTheListLies) {
  std::vector<int> data(100, 24);
  auto list = MakeList(data, false);
  list->Object()->SetPosition({0.37f, 131.7f, 0});
  list->RefreshListWithData(data, true);
  list->GoToBot(false);
  EXPECT_EQ(Position(list), 100 * 34 - 400);
  EXPECT_EQ(Rows(list).substr(Rows(list).size() - 7), "99:383 ");
}

TEST_F(ListTest, WhatGlidesGoesOnWhenTheListIsRefreshedInPlace) {
  const std::vector<int> data(100, 90);
  auto list = MakeList(data, true);
  drive.Drag({320, 500}, {320, 762}, 0.1);
  ASSERT_TRUE(list->scrollView->Moving());
  const float before = Position(list);
  list->RefreshListWithData(data, false);
  EXPECT_EQ(Position(list), before);
  drive.Run(0.2);
  EXPECT_GT(Position(list), before + 10);

  list->ShowListItem(0, false);
  drive.Drag({320, 762}, {320, 500}, 0.1);
  // The content is held beyond its top, from where it must still spring back after the refresh.
  ASSERT_LT(Position(list), -20);
  list->RefreshListWithData(data, false);
  drive.Run(2);
  EXPECT_NEAR(Position(list), 0, 0.5);

  // So does a way to a certain row, at most to the end of what has become shorter.
  list->GoToBot(true);
  drive.Run(0.2);
  list->RefreshListWithData(data, false);
  drive.Run(0.6);
  EXPECT_EQ(Position(list), 100 * 100 - 400);
  list->ShowListItem(0, false);
  // Entry 50 would lie at 50 * 100 + 5 = 5005, but after the refresh 20 entries allow no more than
  // 1600.
  list->ShowListItemAsTop(50, true);
  drive.Run(0.2);
  list->RefreshListWithData(std::vector<int>(20, 90), false);
  drive.Run(0.6);
  EXPECT_EQ(Position(list), 20 * 100 - 400);
}

TEST_F(ListTest, RowsLieBelowEachOtherWhateverHappensToThem) {
  GrowingRow::heights.fill(90);
  std::vector<int> data(GrowingRow::heights.size());
  std::iota(data.begin(), data.end(), 0);
  Ref<SceneObject> row = SceneObject::Create("Row");
  row->AddComponent<Widget>()->SetSize(500, 90);
  auto list = SimpleListPrefab::CreatePrefab(600, 400, Ref<SimpleOptionItem>(row->AddComponent<GrowingRow>()),
                                             data, &listener);
  Show(list);
  // A fixed seed repeats the same steps in each run, so a failure can be found again by its step
  // number.
  Random::Seed(1);
  const auto any = [](size_t count) { return Random::Range(0, static_cast<int>(count)); };
  for (int step = 1; step <= 150; ++step) {
    // One time in three any entry is taken, seen or not, otherwise one in view. The empty list is
    // asked about first, because there would be no row to pick from.
    const int entry =
        list->GetShowItems().empty() || any(3) == 0
            ? any(data.size())
            : std::stoi(list->GetShowItems()[static_cast<size_t>(any(list->GetShowItems().size()))]
                            ->Object()
                            ->Name()
                            .substr(11));
    const std::function<void()> actions[] = {
        [&] { list->UpdateItemSize(entry, any(2) == 0); },
        [&] {
          // Changes the height without a tween, from 60 to 159, so the list learns of it through
          // RefreshItem alone.
          GrowingRow::heights[static_cast<size_t>(entry)] = 60 + any(100);
          list->RefreshItem(entry);
        },
        [&] { list->ShowListItem(entry, true); },
        [&] {
          drive.Drag({320, 568}, {320, 568 + static_cast<float>(any(300)) - 150}, 0.1);
        },
        [&] { list->RefreshListWithData(data, any(4) == 0); },
        [&] { list->GoToBot(true); }};
    actions[any(std::size(actions))]();
    drive.Run(any(4) * 0.1);
    // Places are compared at every tenth step, after two seconds in which growth and gliding end.
    // In between rows may be on their way.
    if (step % 10) continue;
    drive.Run(2);
    float below = 0;
    for (const auto& shown : list->GetShowItems()) {
      const float middle = -shown->Object()->LocalPosition().y, half = shown->GetItemHeight() / 2;
      // The first row in view has none above it to compare with.
      if (below > 0)
        EXPECT_NEAR(middle - half, below + 10, 0.1f) << shown->Object()->Name() << ", step " << step;
      below = middle + half;
    }
  }
}

TEST_F(ListTest, NewDataKeepsThePlaceOrGoesToTheTop) {
  auto list = MakeList(std::vector<int>(100, 90), true);
  list->SetTopPadding(20);
  list->ShowListItemAsTop(50, false);
  list->RefreshListWithData(std::vector<int>(60, 90), false);
  // Entry 50 still exists among 60, and its position of 5005 is below the new end of 5600, so the
  // view stays. With 20 entries it is drawn back to 20 * 100 - 400 = 1600, and the top lies at -20
  // because of the padding.
  EXPECT_EQ(Rows(list).substr(0, 6), "50:45 ");
  list->RefreshListWithData(std::vector<int>(20, 90), false);
  EXPECT_EQ(Position(list), 1600);
  list->RefreshListWithData(std::vector<int>(20, 90), true);
  EXPECT_EQ(Position(list), -20);
  list->RefreshListWithData(std::vector<int>(), true);
  EXPECT_EQ(Rows(list), "");
  EXPECT_FALSE(list->scrollBar->Object()->Active());
  list->AddDataToBot(90);
  EXPECT_EQ(list->GetShowItems().size(), 1u);
}

TEST_F(ListTest, NothingIsEmptyBelowTheLastOfLowRowsAfterOneHasGone) {
  auto list = MakeList(std::vector<int>(20, 40), false);
  list->GoToBot(false);
  list->RefreshListWithData(std::vector<int>(19, 40), false);
  // Low rows take 50 each. The old end was 20 * 50 - 400 = 600, which would now leave 50 units
  // empty below the last row.
  EXPECT_EQ(Position(list), 19 * 50 - 400);
}

TEST_F(ListTest, AGridPutsCellsBesideEachOther) {
  std::vector<int> data(11, 100);
  data[10] = 77;
  // The height comes first here, unlike in the list: 600 is the width, which holds five cells of
  // 100 with gaps of 10, but not six.
  auto grid = SimpleGridPrefab::CreatePrefab(400, 600, MakeRow(100, 100), data, &listener);
  Show(grid);
  EXPECT_EQ(grid->numPerRow(), 5);
  ASSERT_EQ(grid->GetShowItems().size(), 3u);
  Ref<SceneObject> last = grid->GetShowItems()[2]->Object();
  // Half a gap and half a cell from the left edge: -300 + 5 + 50 = -245, the next one 110 further.
  // The third row holds entry 10 alone, and its unused cells exist but are switched off.
  EXPECT_EQ(last->Child(0)->LocalPosition(), Vector3(-245, 0));
  EXPECT_EQ(last->Child(1)->LocalPosition(), Vector3(-135, 0));
  EXPECT_FALSE(last->Child(1)->Active());
  drive.Tap("gridItem - 10");
  EXPECT_EQ(listener.log, "gridItem - 10 = 77");

  // Wider than the list: one a row.
  auto narrow = SimpleGridPrefab::CreatePrefab(400, 90, MakeRow(100, 100), data, &listener);
  EXPECT_EQ(narrow->numPerRow(), 1);
}

TEST_F(ListTest, OnlyWhatDoesNotFitScrolls) {
  Ref<SceneObject> screen = SceneObject::Create("Screen");
  ScrollPrefab::Items items;
  for (int i = 0; i < 3; ++i) {
    Ref<SceneObject> object = SceneObject::Create("Item", screen);
    object->SetPosition({0, 100 - 100.0f * static_cast<float>(i)});
    object->AddComponent<Label>()->SetSize(100, 100);
    items.push_back(object->AddComponent<PsdUIWidget>());
    items.back()->Setup(nullptr);
  }
  auto area = ScrollPrefab::CreatePrefab(screen, {}, 200, 200, items);
  // Three items of 100 don't fit into 200, so they move below the scroll view without changing
  // their place on the screen. Once one is destroyed the other two fit, and ReInit gives them back
  // to their old parent. The list of items still holds the destroyed one then.
  EXPECT_EQ(items[0]->Object()->Parent(), area->scrollView->Object());
  EXPECT_EQ(items[0]->Object()->Position(), Vector3(0, 100));
  Destroy(items[2]->Object());
  area->ReInit();
  EXPECT_EQ(items[0]->Object()->Parent(), screen);
  EXPECT_FALSE(area->Object()->Active());
}

TEST_F(ListTest, AMaskLeavesItsCellsOpen) {
  RectInfo around(100, -100, -100, 100);
  // Two by two cells of 70 begin at -80, 80 with gaps of 20, so they cover -80 to -10 and 10 to 80
  // both ways. Their middles at 45 must stay open, while the cross between them and the rim out to
  // 100 are covered.
  Ref<SceneObject> mask = ScrollHandler().Create(&around, {2, 2, -80, 80, 20, 20, 70, 70});
  auto covers = [&mask](Vector2 point) {
    const Mesh& mesh = *mask->GetComponent<MeshRenderer>()->SharedMesh();
    // Four vertices make one rectangle; the first and the third are opposite corners, the first
    // being the lower left.
    for (size_t i = 0; i < mesh.vertices.size(); i += 4)
      if (Rect{mesh.vertices[i].x, mesh.vertices[i].y, mesh.vertices[i + 2].x - mesh.vertices[i].x,
               mesh.vertices[i + 2].y - mesh.vertices[i].y}
              .Contains(point))
        return true;
    return false;
  };
  for (Vector2 cell : {Vector2(-45, 45), Vector2(45, 45), Vector2(-45, -45), Vector2(45, -45)})
    EXPECT_FALSE(covers(cell));
  for (Vector2 edge : {Vector2(0, 0), Vector2(-90, 45), Vector2(90, -45), Vector2(0, 90), Vector2(45, -90)})
    EXPECT_TRUE(covers(edge));
}

}  // namespace
