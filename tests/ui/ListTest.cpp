#include "engine/drawing/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Label.h"
#include "support/ScreenDrive.h"
#include "ui/list/ScrollHandler.h"
#include "ui/list/ScrollPrefab.h"
#include "ui/list/SimpleGridPrefab.h"

using namespace engine;

namespace {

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
  float ItemSizeUpdate(const Value&) override {
    Tween::To(Object()->GetComponent<Widget>(), &Widget::Height, &Widget::SetHeight, 200, 0.3);
    return 0.3f;
  }
};
DESCRIBE(NumberRow, SimpleGridItem)

struct Listener : Owner, ListPrefabListener, GridPrefabListener {
  void ListItemOnClick(Ref<SimpleListPrefab>, Ref<SimpleOptionItem> item, const Value& data) override {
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
  void Show(const Ref<SimpleListPrefab>& shown) {
    shown->Object()->SetParent(Scene::Find("UI Root"), SceneObject::Keep::Local);
  }
  Ref<SimpleListPrefab> MakeList(const std::vector<int>& data, bool isFixedSize) {
    auto list = SimpleListPrefab::CreatePrefab(600, 400, MakeRow(500, 90), data, &listener, isFixedSize, 10);
    Show(list);
    return list;
  }
  static float Position(const Ref<SimpleListPrefab>& list) {
    return list->scrollView->Object()->LocalPosition().y;
  }
  // The names of the rows that are seen and where their middles lie, below the top of the view.
  static std::string Rows(const Ref<SimpleListPrefab>& list) {
    std::string text;
    for (const auto& row : list->GetShowItems()) {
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
  EXPECT_TRUE(listener.log.ends_with(" = 92")) << listener.log;
  EXPECT_GT(list->GetShowItems().size(), 3u);
}

TEST_F(ListTest, AJumpBuildsNothingInBetween) {
  auto list = MakeList(std::vector<int>(1000, 90), true);
  created = 0;
  list->ShowListItemAsTop(900, true);
  drive.Run(0.6);
  EXPECT_EQ(Rows(list).substr(0, 7), "900:45 ");
  EXPECT_LT(created, 20);
  created = 0;
  list->ShowListItem(0, false);
  EXPECT_EQ(Rows(list), "0:45 1:145 2:245 3:345 4:445 ");
  EXPECT_EQ(created, 5);
}

TEST_F(ListTest, RowsOfDifferentHeightFollowEachOther) {
  auto list = MakeList({50, 200, 30, 400, 90, 60}, false);
  EXPECT_EQ(Rows(list), "0:30 1:165 2:290 3:515 ");
  list->ShowListItem(3, false);  // higher than the view: its top
  EXPECT_EQ(Rows(list), "3:200 ");
  list->GoToBot(false);
  EXPECT_EQ(Rows(list), "3:25 4:280 5:365 ");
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

TEST_F(ListTest, NewDataKeepsThePlaceOrGoesToTheTop) {
  auto list = MakeList(std::vector<int>(100, 90), true);
  list->SetTopPadding(20);
  list->ShowListItemAsTop(50, false);
  list->RefreshListWithData(std::vector<int>(60, 90), false);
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

TEST_F(ListTest, AGridPutsCellsBesideEachOther) {
  std::vector<int> data(11, 100);
  data[10] = 77;
  auto grid = SimpleGridPrefab::CreatePrefab(400, 600, MakeRow(100, 100), data, &listener);
  Show(grid);
  EXPECT_EQ(grid->numPerRow(), 5);
  ASSERT_EQ(grid->GetShowItems().size(), 3u);
  Ref<SceneObject> last = grid->GetShowItems()[2]->Object();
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
  EXPECT_EQ(items[0]->Object()->Parent(), area->scrollView->Object());
  EXPECT_EQ(items[0]->Object()->Position(), Vector3(0, 100));
  Destroy(items[2]->Object());
  area->ReInit();
  EXPECT_EQ(items[0]->Object()->Parent(), screen);
  EXPECT_FALSE(area->Object()->Active());
}

TEST_F(ListTest, AMaskLeavesItsCellsOpen) {
  RectInfo around(100, -100, -100, 100);
  Ref<SceneObject> mask = ScrollHandler().Create(&around, {2, 2, -80, 80, 20, 20, 70, 70});
  auto covers = [&mask](Vector2 point) {
    const Mesh& mesh = *mask->GetComponent<MeshRenderer>()->SharedMesh();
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
