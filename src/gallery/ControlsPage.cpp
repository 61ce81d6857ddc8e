/*
 * Builds the gallery's "Controls" page, which shows the touchable widgets in their various states.
 * BuildControls makes one WidgetKit and passes it to four helpers, which place buttons, then
 * toggles and sliders, then input fields, then a scrolling list, from the top of the page
 * downwards at fixed coordinates. AddTouchable and AddButton are the shared pieces beneath them.
 * States that normally need a finger or a pointer are set by direct calls.
 */
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Pulse.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/TouchArea.h"
#include "gallery/WidgetKit.h"

using namespace engine;

namespace {

using Kind = SpriteShape::Kind;

// Puts the touch area on the widget's object first and the behaviour after it, on the same object.
// AddButtons relies on that when it fetches the TouchArea to change its shape.
template <class T>
Ref<T> AddTouchable(const Ref<Widget>& widget) {
  widget->Object()->AddComponent<TouchArea>();
  return widget->Object()->AddComponent<T>();
}

Ref<Button> AddButton(WidgetKit& kit, const char* text, Rect rect, const Ref<SceneObject>& parent = {}) {
  Ref<SpriteWidget> back = kit.AddSprite("BUTTON", rect, Kind::Sliced, parent);
  // The label's place counts from the button's centre: a 140 by 64 button gets a label at (-70,
  // -26) that is 140 by 54.
  kit.AddText(text, {-rect.width / 2, -rect.height / 2 + 6, rect.width, rect.height - 10}, 26,
              back->Object());
  Ref<Button> button = AddTouchable<Button>(back);
  button->SetSprite(Button::State::Pressed, "BUTTON_DOWN");
  return button;
}

void AddButtons(WidgetKit& kit) {
  AddButton(kit, "ふつう", {-300, 450, 140, 64});
  // Called by hand, so the hover look shows without a pointer; the next button does the same for a
  // press.
  AddButton(kit, "マウス", {-150, 450, 140, 64})->OnHover(true);
  AddButton(kit, "押す", {0, 450, 140, 64})->OnPress(true);
  AddButton(kit, "使えない", {150, 450, 140, 64})->SetEnabled(false);

  Ref<SpriteWidget> diamond = kit.AddSprite("DIAMOND", {-300, 310, 120, 120});
  // The touch shape follows the picture, so the corners of its square do not count as the button.
  AddTouchable<Button>(diamond)->Object()->GetComponent<TouchArea>()->SetShape(TouchArea::Shape::Diamond);
  kit.AddText("ひし形", {-60, -20, 120, 40}, 22, diamond->Object())->SetColor(Color::White);
  Ref<ScalePulse> pulse =
      AddButton(kit, "どきどき", {-150, 340, 200, 64})->Object()->AddComponent<ScalePulse>();
  pulse->from = {0.92f, 0.92f, 1};
  pulse->to = {1.08f, 1.08f, 1};
  pulse->seconds = 0.75f;

  // A button that counts.
  Ref<Button> counter = AddButton(kit, "0 回", {80, 340, 210, 64});
  Ref<Label> label = counter->Object()->GetComponentBelow<Label>();
  // The count lives in the label's text alone. stoi reads the leading digits and stops at the
  // space, so "0 回" becomes "1 回"; the text must therefore keep its number in front.
  counter->onClick.Add([label] { label->SetText(std::to_string(std::stoi(label->Text()) + 1) + " 回"); });
}

void AddSwitches(WidgetKit& kit) {
  for (int i = 0; i < 3; ++i) {
    float x = -300 + 200 * static_cast<float>(i);
    Ref<SpriteWidget> box = kit.AddSprite("PANEL", {x, 240, 44, 44}, Kind::Sliced);
    Ref<Toggle> toggle = AddTouchable<Toggle>(box);
    toggle->mark = kit.AddSprite("CHECK", {-18, -16, 36, 36}, Kind::Plain, box->Object());
    // The three toggles share one group number, and only the middle one starts on.
    toggle->group = 1;
    toggle->SetOn(i == 1);
    const char* names[] = {"やさしい", "ふつう", "むずかしい"};
    // The name starts 54 to the right of the box's edge: 44 for the box and a gap of 10.
    kit.AddText(names[i], {x + 54, 240, 130, 44}, 24)->SetAlignment(Label::Align::Left);
  }
  for (int i = 0; i < 2; ++i) {
    Rect place{-300, 180 - 46 * static_cast<float>(i), 460, 24};
    Ref<SpriteWidget> track = kit.AddSprite("BAR", place, Kind::Sliced);
    // The filling sits 5 inside the track on each side, so a 460 by 24 track holds one of 450 by
    // 14.
    Ref<SpriteWidget> filled = kit.AddSprite(
        "BAR_FILL", {place.x + 5, place.y + 5, place.width - 10, place.height - 10}, Kind::Sliced);
    filled->SetColor(Gallery::Elements[i]);
    Ref<Slider> slider = AddTouchable<Slider>(track);
    slider->filled = filled;
    slider->thumb = kit.AddSprite("BUBBLE", {0, 0, 40, 40})->Object();
    slider->SetSteps(i == 0 ? 0 : 5);
    Ref<Label> value = kit.AddText("", {180, place.y - 8, 120, 40}, 24);
    // The listener is added before SetValue, so that the first value can reach the label, which
    // starts empty. A value of 0.35 reads "35 %".
    slider->onChange.Add(
        [value](float now) { value->SetText(std::to_string(std::lround(now * 100)) + " %"); });
    slider->SetValue(i == 0 ? 0.35f : 0.8f);
  }
}

Ref<InputField> AddField(WidgetKit& kit, Rect rect) {
  Ref<SpriteWidget> back = kit.AddSprite("PANEL", rect, Kind::Sliced);
  Ref<InputField> field = AddTouchable<InputField>(back);
  // The text keeps 16 free at both ends: in a field 290 wide it starts at -129 from the centre and
  // is 258 wide.
  field->label = kit.AddText("", {16 - rect.width / 2, -18, rect.width - 32, 36}, 24, back->Object());
  field->label->SetAlignment(Label::Align::Left);
  field->SetPlaceholder("名前をどうぞ");
  return field;
}

void AddFields(WidgetKit& kit) {
  AddField(kit, {-300, 56, 290, 56});
  AddField(kit, {10, 56, 290, 56})->SetValue("みけねこ");
  Ref<InputField> secret = AddField(kit, {-300, -10, 290, 56});
  // Marked secret before the value goes in, so the field never holds it as open text.
  secret->secret = true;
  secret->SetValue("neko123");
  Ref<InputField> focused = AddField(kit, {10, -10, 290, 56});
  focused->SetValue("入力中");
  // Taken last, after the other fields are made, to show a field in use.
  focused->TakeFocus();
}

void AddList(WidgetKit& kit) {
  constexpr float Width = 560, Height = 400, Top = -40, RowHeight = 92;
  // The backdrop reaches 10 beyond the window above and below: it spans -450 to -30, the window
  // -440 to -40.
  Ref<SpriteWidget> back = kit.AddSprite("PANEL", {-310, Top - Height - 10, 620, Height + 20}, Kind::Sliced);
  back->SetColor({1, 0.99f, 0.96f});
  Ref<Panel> list = kit.AddPanel("List", 1);
  // Clips the rows to the window, with a soft edge of 12 at the top and bottom and none at the
  // sides.
  list->SetClipping(
      ClipArea{.center = {-10, Top - Height / 2}, .size = {Width, Height}, .softness = {0, 12}});
  Ref<ScrollView> view = list->Object()->AddComponent<ScrollView>();
  // The backdrop lies outside the list's object, so it must be told which view to move. The rows
  // and their buttons lie below the list and name no target.
  AddTouchable<DragScroll>(back)->target = view;
  const char* names[] = {"水の玉", "炎の玉", "草の玉", "光の玉", "闇の玉"};
  for (int i = 0; i < 12; ++i) {
    // This is the row's lower edge, hence i + 1: the first row starts at -132 and, being 84 high,
    // ends at -48. Twelve rows take 1104, far more than the window's 400, so there is something to
    // scroll.
    float y = Top - RowHeight * static_cast<float>(i + 1);
    Ref<SpriteWidget> row =
        kit.AddSprite("PANEL", {-280, y, 540, RowHeight - 8}, Kind::Sliced, list->Object());
    AddTouchable<DragScroll>(row);
    Ref<SpriteWidget> icon = kit.AddSprite("BUBBLE", {-258, -30, 60, 60}, Kind::Plain, row->Object());
    icon->SetColor(Gallery::Elements[i % 5]);
    kit.AddText(std::string(names[i % 5]) + " " + std::to_string(i + 1), {-180, -20, 240, 40}, 26,
                row->Object())
        ->SetAlignment(Label::Align::Left);
    Ref<Button> button = AddButton(kit, "えらぶ", {110, -30, 140, 60}, row->Object());
    // The button covers part of its row, so it needs a DragScroll of its own for a drag that
    // begins on it.
    button->Object()->AddComponent<DragScroll>();
  }
  view->verticalBar = back->Object()->AddComponent<ScrollBar>();
  // The track stands at x 280, just right of the window, which ends at 270, and has the window's
  // full height.
  view->verticalBar->track = kit.Add<Widget>("Track", {280, Top - Height, 14, Height});
  Ref<SpriteWidget> thumb = kit.AddSprite("BAR_FILL", {0, 0, 14, 40}, Kind::Sliced);
  thumb->SetColor(Gallery::Ink);
  thumb->SetAlpha(0.4f);
  view->verticalBar->thumb = thumb;
  // Starts the list 130 along, more than one row of 92, so the page shows rows cut by the window's
  // edge.
  view->MoveBy({0, 130});
}

void BuildControls(Ref<SceneObject> root) {
  WidgetKit kit(root);
  AddButtons(kit);
  AddSwitches(kit);
  AddFields(kit);
  AddList(kit);
}

const Gallery::Page controlsPage("Controls", &BuildControls);

}  // namespace
