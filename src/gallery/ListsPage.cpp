/*
 * Shows a list of 200 letters and a grid of 100 bubbles, and names the item that was clicked last.
 * ListsPage makes one sample row and one sample cell, and hands them to the prefabs together with
 * the data and itself as the listener. ItemCreate fills an item from its piece of data, and clicks
 * come back through the two OnClick methods. The letters are held by shared pointers, so a click
 * changes the same letter that its row is filled from again.
 */
#include "engine/widgets/Button.h"
#include "gallery/WidgetKit.h"
#include "ui/list/SimpleGridPrefab.h"

using namespace engine;

namespace {

using Kind = SpriteShape::Kind;

// A letter: a tap opens or closes it.
class LetterRow : public SimpleOptionItem {
 public:
  static const ClassInfo& Class();

  struct Letter {
    int number;
    std::string text;
    // Kept with the data and not in the row, so it holds whichever row shows the letter.
    bool open = false;
  };

  // Runs again for a row that was filled before, so it sets both the open and the closed state in
  // full.
  void ItemCreate(const Value& data) override {
    const Letter& letter = **data.Get<std::shared_ptr<Letter>>();
    icon->SetColor(Gallery::Elements[letter.number % 5]);
    title->SetText("お手紙 " + std::to_string(letter.number + 1));
    text->SetText(letter.text);
    // Measured after the text is set, since the height follows from it: a text 60 high makes an
    // open row of 150, while a closed one has the 72 of the sample.
    back->SetHeight(letter.open ? 90 + text->Height() : 72);
    text->Object()->SetActive(letter.open);
  }

  Ref<SpriteWidget> back, icon;
  Ref<Label> title, text;
};
DESCRIBE(LetterRow, SimpleOptionItem, {"back", &LetterRow::back}, {"icon", &LetterRow::icon},
         {"title", &LetterRow::title}, {"text", &LetterRow::text})

class BubbleCell : public SimpleGridItem {
 public:
  static const ClassInfo& Class();
  void ItemCreate(const Value& data) override {
    Object()->GetComponent<SpriteWidget>()->SetColor(Gallery::Elements[*data.Get<int>() % 5]);
    label->SetText(std::to_string(*data.Get<int>() + 1));
  }
  Ref<Label> label;
};
DESCRIBE(BubbleCell, SimpleGridItem, {"label", &BubbleCell::label})

// Hears of the clicks on both.
class ListsPage : public Component, public ListPrefabListener, public GridPrefabListener {
 public:
  static const ClassInfo& Class();

  void Build(WidgetKit& kit, const Ref<SceneObject>& root) {
    constexpr float Width = 580, ListHeight = 520, GridHeight = 360;
    _heard = kit.AddText("行やバブルをさわってみてください", {-300, 500, 600, 40}, 24);
    std::vector<std::shared_ptr<LetterRow::Letter>> letters;
    // Each third letter has the long text, and letters 1, 5, 9 and so on begin open. Letter 9 is
    // both long and open.
    for (int i = 0; i < 200; ++i)
      letters.push_back(std::make_shared<LetterRow::Letter>(
          i,
          i % 3 ? "また遊びにきてね。"
                : "きのうは、いっしょに冒険してくれてありがとう。つぎは水の谷へ行こうね。",
          i % 4 == 1));
    auto list = SimpleListPrefab::CreatePrefab(static_cast<int>(Width), static_cast<int>(ListHeight),
                                               _MakeLetter(kit), letters, this, false, 8);
    _Place(list, root, 230);

    std::vector<int> numbers(100);
    for (size_t i = 0; i < numbers.size(); ++i) numbers[i] = static_cast<int>(i);
    // The grid takes its height before its width, the list the other way round.
    auto grid = SimpleGridPrefab::CreatePrefab(static_cast<int>(GridHeight), static_cast<int>(Width),
                                               _MakeBubble(kit), numbers, this, 14, 14);
    _Place(grid, root, -240);
  }

  void ListItemOnClick(Ref<SimpleListPrefab> list, Ref<SimpleOptionItem> item, const Value& data) override {
    // The number doubles as the index in the list, so the letters must stay in the order of their
    // numbers. The change has to come before RefreshItem, which fills the row from it.
    LetterRow::Letter& letter = **data.Get<std::shared_ptr<LetterRow::Letter>>();
    letter.open = !letter.open;
    list->RefreshItem(letter.number);
    _heard->SetText(item->Object()->Name());
  }
  void GridItemOnClick(Ref<SimpleGridPrefab>, Ref<SimpleGridItem> item, const Value&) override {
    _heard->SetText(item->Object()->Name());
  }

 private:
  // Serves the grid as well. The whole tree moves to the layer of the widgets, which the gallery's
  // own camera leaves out.
  static void _Place(const Ref<SimpleListPrefab>& list, const Ref<SceneObject>& root, float y) {
    list->Object()->SetLayerOfTree(Gallery::Layers);
    list->Object()->SetParent(root, SceneObject::Keep::Local);
    list->Object()->SetLocalPosition({0, y});
    list->SetPanelDepth(5);
  }
  static Ref<LetterRow> _MakeLetter(WidgetKit& kit) {
    Ref<SpriteWidget> back = kit.AddSprite("PANEL", {-280, -36, 560, 72}, Kind::Sliced);
    // Has to come before the children, whose places count down from the top edge: the icon's
    // centre at -58 + 22 = -36 is the middle of a closed row.
    back->SetPivot(Pivot::Top);
    Ref<LetterRow> row = back->Object()->AddComponent<LetterRow>();
    row->back = back;
    row->icon = kit.AddSprite("BUBBLE", {-262, -58, 44, 44}, Kind::Plain, back->Object());
    row->title = kit.AddText("", {-205, -56, 300, 40}, 26, back->Object());
    row->text = kit.AddText("", {-205, -140, 460, 60}, 22, back->Object());
    row->text->SetPivot(Pivot::TopLeft);
    // The text begins 68 below the top of the row and grows downwards. As an open row is 90 higher
    // than its text, 22 units stay free below it.
    row->text->Object()->SetLocalPosition({-205, -68});
    row->text->SetOverflow(Label::Overflow::GrowHeight);
    row->text->SetLineSpacing(6);
    row->title->SetAlignment(Label::Align::Left);
    back->Object()->SetActive(false);
    return row;
  }
  static Ref<BubbleCell> _MakeBubble(WidgetKit& kit) {
    Ref<SpriteWidget> bubble = kit.AddSprite("BUBBLE", {-50, -50, 100, 100});
    Ref<BubbleCell> cell = bubble->Object()->AddComponent<BubbleCell>();
    cell->label = kit.AddText("", {-40, -20, 80, 40}, 30, bubble->Object());
    bubble->Object()->SetActive(false);
    return cell;
  }

  Ref<Label> _heard;
};
DESCRIBE(ListsPage, Component)

const Gallery::Page listsPage("Lists", [](Ref<SceneObject> root) {
  WidgetKit kit(root);
  // The component sits on the page's root and so goes away with it. The kit may end here, since
  // the widgets belong to the scene.
  root->AddComponent<ListsPage>()->Build(kit, root->Find("Widgets"));
});

}  // namespace
