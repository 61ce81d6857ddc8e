/*
 * Builds lists, grids and a menu from a template item and a few numbers, then checks where rows
 * land and what a tap does. A tap finds its row by object name, and the action it runs leaves a
 * number in `tapped`, which the tests read back. Tweens advance while a test runs `drive`.
 */
#include <numeric>

#include "app/view/ViewController.h"
#include "foundation/text/Locale.h"
#include "support/ScreenDrive.h"
#include "ui/list/ListView.h"

using namespace engine;

namespace {

class OlderListTest : public testing::Test {
 protected:
  static Ref<SceneObject> Item(int width, int height) {
    Ref<SceneObject> object = SceneObject::Create("Item");
    object->AddComponent<Widget>()->SetSize(width, height);
    return object;
  }
  // Row i holds 100 + i, so a tapped number can't be confused with a row index or the initial 0.
  static std::vector<int> Numbers(size_t count) {
    std::vector<int> numbers(count);
    std::iota(numbers.begin(), numbers.end(), 100);
    return numbers;
  }
  static void Show(const Ref<ListPrefab>& list) {
    list->Object()->SetParent(Scene::Find("UI Root"), SceneObject::Keep::Local);
  }

  ScreenDrive drive{{.draws = false}};
  int tapped = 0;
  ListPrefab::ItemAction<Widget, int> tap = [this](Ref<Widget>, const int& number) { tapped = number; };
};

TEST_F(OlderListTest, PlacesItsRowsTellsOfTapsAndFollowsOneThatGrows) {
  auto list = ListPrefab::CreatePrefab<Widget, int>(600, 400, Item(500, 100), Numbers(10), {}, tap);
  Show(list);
  // Rows stand 110 apart for an item 100 high, the first half a step down: -55, then -55 - 110 =
  // -165.
  EXPECT_EQ(list->GetShowItems()[0]->LocalPosition().y, -55);
  EXPECT_EQ(list->GetShowItems()[1]->LocalPosition().y, -165);
  drive.Tap("listItem - 1");
  // Index 12 has no data among ten rows, so `tapped` must keep the 101 of row 1.
  list->OnClickButton(SceneObject::Create("listItem - 12"));
  EXPECT_EQ(tapped, 101);

  // Row 0 grows by 100 within a second and pushes row 1 down as far: -165 - 100 = -265.
  list->RefreshItem<Widget, int>(0, [](Ref<Widget> row, const int&) {
    Tween::To(row, &Widget::Height, &Widget::SetHeight, 200, 1)->SetEase(Ease::Linear);
  });
  drive.Run(1.5);
  EXPECT_EQ(list->GetShowItems()[1]->LocalPosition().y, -265);
  list->AddDataToBot(7, false);
  drive.Run(1);
  drive.Tap("listItem - 10");
  EXPECT_EQ(tapped, 7);
}

TEST_F(OlderListTest, AGridSpreadsItsCellsEvenly) {
  auto grid = GridPrefab::CreatePrefab<Widget, int>(400, 600, Item(100, 100), Numbers(12), {}, tap);
  Show(grid);
  // Twelve cells at five to a row make rows of 5, 5 and 2. The step is 600 / 5 = 120, and the last
  // row keeps its three spare cells switched off.
  ASSERT_EQ(grid->GetShowItems().size(), 3u);
  for (int i = 0; i < 5; ++i) {
    Ref<SceneObject> cell = grid->GetShowItems()[2]->Child(i);
    EXPECT_EQ(cell->LocalPosition().x, float(-240 + 120 * i));
    EXPECT_EQ(cell->Active(), i < 2);
  }
  drive.Tap("gridItem - 7");
  EXPECT_EQ(tapped, 107);

  auto narrow = GridPrefab::CreatePrefab<Widget, int>(400, 90, Item(100, 100), Numbers(2), {}, tap);
  EXPECT_EQ(narrow->GetShowItems().size(), 2u) << "a row has at least one cell";
}

TEST_F(OlderListTest, AMenuRunsTheActionOfItsButton) {
  Common::Locale::Setup("JA");
  auto views = CV::ViewController::GetInstance();
  views->SwitchView("EmptyView");
  drive.Run(1);
  auto menu = views->CreateView("ListView").As<ListView>();
  // `i` is captured by value, since the loop variable is gone when the button is tapped.
  for (int i : {1, 2}) menu->AddButton(-1, "LABEL_OK", [this, i] { tapped = i; });
  menu->Reset({});
  views->PushView(menu);
  drive.Run(1);
  drive.Tap("listItem - 1");
  EXPECT_EQ(tapped, 2);
}

}  // namespace
