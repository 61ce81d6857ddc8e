/*
 * Shows 22 numbers in the older list and again in the older grid. Both take a sample object, the
 * numbers and Fill, which dresses one item for one number.
 */
#include <numeric>

#include "gallery/WidgetKit.h"
#include "ui/list/ListPrefab.h"

using namespace engine;

namespace {

// Needs a label below the item, which the sample brings along. The numbers count from 0, the texts
// from 1.
void Fill(Ref<SpriteWidget> item, const int& number) {
  item->SetColor(Gallery::Elements[number % 5]);
  item->Object()->GetComponentBelow<Label>()->SetText(std::to_string(number + 1));
}

// The older list and the older grid.
void BuildOlderLists(Ref<SceneObject> root) {
  WidgetKit kit(root);
  std::vector<int> numbers(22);
  std::iota(numbers.begin(), numbers.end(), 0);
  auto sample = [&](const char* sprite, Rect rect, SpriteShape::Kind kind) {
    Ref<SceneObject> object = kit.AddSprite(sprite, rect, kind)->Object();
    kit.AddText("", {-40, -20, 80, 40}, 30, object);
    return object;
  };
  auto place = [&](const Ref<ListPrefab>& list, float y) {
    list->Object()->SetLayerOfTree(Gallery::Layers);
    list->Object()->SetParent(root->Find("Widgets"), SceneObject::Keep::Local);
    list->Object()->SetLocalPosition({0, y});
    list->SetPanelDepth(5);
  };
  Ref<SceneObject> row = sample("PANEL", {-280, -36, 560, 72}, SpriteShape::Kind::Sliced);
  Ref<SceneObject> cell = sample("BUBBLE", {-50, -50, 100, 100}, SpriteShape::Kind::Plain);
  // Width comes first for the list, height first for the grid.
  place(ListPrefab::CreatePrefab<SpriteWidget, int>(580, 450, row, numbers, &Fill, {}), 270);
  place(GridPrefab::CreatePrefab<SpriteWidget, int>(400, 580, cell, numbers, &Fill, {}), -210);
  // The samples were put on the page's own panel and would otherwise stay in its middle.
  Destroy(row);
  Destroy(cell);
}

const Gallery::Page olderListsPage("OlderLists", &BuildOlderLists);

}  // namespace
