/*
 * Taps and drags on a stage of widgets and compares the events with a log. AddArea gives an object
 * a touch area and handlers that append to the log; TakeLog hands the text over and empties it, so
 * each check covers only what came since the one before. The button tests build on this with
 * states, colours and click messages.
 */
#include "engine/input/DoubleClick.h"
#include "engine/input/TouchPresses.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/SpriteWidget.h"
#include "engine/widgets/TouchArea.h"
#include "engine/widgets/WidgetInput.h"
#include "engine/widgets/WidgetStage.h"

namespace engine {
namespace {

class TouchTest : public WidgetStage {
 protected:
  // Writes down what happens to it.
  Ref<TouchEvents> AddArea(const char* name, Rect rect, int depth = 0, Ref<SceneObject> parent = {}) {
    Ref<Widget> widget = Add<Widget>(name, rect, parent ? parent : panel->Object());
    widget->SetDepth(depth);
    widget->Object()->AddComponent<TouchArea>();
    Ref<TouchEvents> events = widget->Object()->AddComponent<TouchEvents>();
    events->onPress.Add(Write("press"));
    events->onRelease.Add(Write("release"));
    events->onClick.Add(Write("click"));
    return events;
  }
  // Captures this, so the handlers may not outlive the test; the name is read when the event
  // comes.
  Action<Ref<SceneObject>> Write(std::string what) {
    return [this, what](Ref<SceneObject> object) { log += what + " " + object->Name() + "; "; };
  }
  std::string TakeLog() { return std::exchange(log, ""); }

  // Half of 640 by 1136. Areas are placed relative to this point, so {-50, -50, 100, 100} spans
  // 270 to 370 across the screen.
  static constexpr Vector2 Middle{320, 568};
  std::string log;
};

TEST_F(TouchTest, TheFrontAreaTakesTheTouch) {
  AddArea("Low", {-50, -50, 100, 100}, 1);
  // Both cover 0 to 50, so a tap at 10 falls on the two of them and one at -10 on Low alone.
  Ref<TouchEvents> high = AddArea("High", {0, -50, 100, 100}, 2);
  drive.Tap(Middle + Vector2(10, 0));
  EXPECT_EQ(TakeLog(), "press High; release High; click High; ");
  drive.Tap(Middle - Vector2(10, 0));
  EXPECT_EQ(TakeLog(), "press Low; release Low; click Low; ");

  // Without anyone to handle it, it still keeps touches.
  high->SetEnabled(false);
  drive.Tap(Middle + Vector2(10, 0));
  EXPECT_EQ(TakeLog(), "");
  high->Object()->GetComponent<TouchArea>()->SetEnabled(false);
  drive.Tap(Middle + Vector2(10, 0));
  EXPECT_EQ(TakeLog(), "press Low; release Low; click Low; ");
}

TEST_F(TouchTest, PanelsGoBeforeDepthsAndAreasWithoutWidgetLieBehind) {
  AddArea("Deep", {-50, -50, 100, 100}, 100);
  Ref<Panel> above = AddPanel("Above", 1);
  auto screen = SceneObject::Create("Screen", above->Object());
  screen->SetLayer(Layer);
  screen->AddComponent<TouchArea>()->SetBox({0, 0}, {640, 1136});
  screen->AddComponent<TouchEvents>()->onClick.Add(Write("click"));
  // Depth -5 in the higher panel beats 100 in the lower one, and the widget goes before Screen,
  // which has none. At 40, past the edge of Front, Screen takes the tap before Deep and logs just
  // its click.
  AddArea("Front", {-20, -20, 40, 40}, -5, above->Object());
  drive.Tap(Middle);
  EXPECT_EQ(TakeLog(), "press Front; release Front; click Front; ");
  drive.Tap(Middle + Vector2(40, 0));
  EXPECT_EQ(TakeLog(), "click Screen; ");
  // Reaches 30 to each side, so the tap at 40 is cut off from the whole panel.
  above->SetClipping(ClipArea{.center = {0, 0}, .size = {60, 60}});
  drive.Tap(Middle + Vector2(40, 0));
  EXPECT_EQ(TakeLog(), "press Deep; release Deep; click Deep; ");
  above->SetClipping({});
  above->SetAlpha(0);
  drive.Tap(Middle);
  EXPECT_EQ(TakeLog(), "press Deep; release Deep; click Deep; ");
}

TEST_F(TouchTest, DiamondsAndMeshesTakeWhatLiesInside) {
  Ref<TouchArea> area = AddArea("A", {-50, -50, 100, 100})->Object()->GetComponent<TouchArea>();
  area->SetShape(TouchArea::Shape::Diamond);
  // Inside means |x| + |y| up to 50: 24 + 24 is 48, 26 + 26 is 52, though both lie in the box.
  EXPECT_TRUE(area->Contains({24, 24}));
  EXPECT_FALSE(area->Contains({26, 26}));
  auto triangle = std::make_shared<Mesh>();
  triangle->vertices = {{0, 0}, {0, 100}, {100, 0}};
  triangle->triangles = {0, 1, 2};
  area->SetMesh(triangle);
  // The long side is x + y = 100. The mesh replaces the box, which would have held (-1, -1).
  EXPECT_TRUE(area->Contains({49, 49}));
  EXPECT_FALSE(area->Contains({51, 51}));
  EXPECT_FALSE(area->Contains({-1, -1}));
}

TEST_F(TouchTest, ASlidingFingerDragsAndPassesOverOthers) {
  Ref<TouchEvents> start = AddArea("Start", {-50, 0, 40, 40}), other = AddArea("Other", {10, 0, 40, 40});
  start->onDragOut.Add(Write("out"));
  other->onDragOver.Add(Write("over"));
  // Begins on Start and ends on Other. The release still goes to the area pressed, but without a
  // click, since the finger has left it.
  drive.Drag(Middle + Vector2(-30, 20), Middle + Vector2(30, 20));
  EXPECT_EQ(TakeLog(), "press Start; out Start; over Other; release Start; ");

  // Without anyone for its drags, a finger that slips still clicks.
  drive.Drag(Middle + Vector2(-45, 20), Middle + Vector2(-15, 20));
  EXPECT_EQ(TakeLog(), "press Start; release Start; click Start; ");
  float moved = 0;
  start->onDragStart.Add(Write("start"));
  start->onDrag.Add([&] { moved = TouchPresses::Position().x; });
  start->onDragEnd.Add(Write("end"));
  // The same path now counts as a drag, so the click is gone, and the drag ends before the
  // release. The last position is 320 - 15.
  drive.Drag(Middle + Vector2(-45, 20), Middle + Vector2(-15, 20));
  EXPECT_EQ(TakeLog(), "press Start; start Start; end Start; release Start; ");
  EXPECT_EQ(moved, 305);
}

TEST_F(TouchTest, SwitchedOffInputLetsGoOfTheFinger) {
  AddArea("A", {-50, -50, 100, 100});
  Ref<WidgetInput> input = root->Object()->GetComponentBelow<WidgetInput>();
  drive.Press(Middle);
  // Switching off ends the press without a click. Switching on again with the finger still down
  // doesn't bring the press back, so the real release is silent.
  input->touch = false;
  drive.Frame();
  EXPECT_EQ(TakeLog(), "press A; release A; ");
  input->touch = true;
  drive.Release(Middle);
  EXPECT_EQ(TakeLog(), "");
  input->touch = false;
  drive.Tap(Middle);
  EXPECT_EQ(TakeLog(), "");
}

TEST_F(TouchTest, ATouchedObjectMayDestroyItself) {
  Ref<TouchEvents> events = AddArea("A", {-50, -50, 100, 100});
  AddArea("Behind", {-50, -50, 100, 100}, -1);
  // Added after the logging handler, so the press is written first. Neither a release nor the area
  // behind follows for the same finger.
  events->onPress.Add([&] { Destroy(events->Object()); });
  drive.Tap(Middle);
  EXPECT_EQ(TakeLog(), "press A; ");
  drive.Tap("Behind");
  EXPECT_EQ(TakeLog(), "press Behind; release Behind; click Behind; ");
}

// Many double-click everything.
TEST_F(TouchTest, TheSecondClickIsNotForWhatTheFirstHasUncovered) {
  AddArea("Page", {-50, -50, 100, 100});
  Ref<Panel> dialog = AddPanel("Dialog", 1);
  AddArea("Close", {-50, -50, 100, 100}, 0, dialog->Object())->onClick.Add([&] {
    dialog->Object()->SetActive(false);
  });
  // Clicks as a mouse, since quick second taps of a finger are let through, as the last part
  // shows.
  auto click = [this] {
    drive.input->Press(Middle, Touch::Mouse);
    drive.input->Release(Middle, Touch::Mouse);
    drive.Frame(4);
  };
  click();
  EXPECT_FALSE(DoubleClick::IsSecond());
  // Page is uncovered by now, but this click is swallowed; only the third reaches it.
  click();
  EXPECT_TRUE(DoubleClick::IsSecond());
  EXPECT_EQ(TakeLog(), "press Close; release Close; click Close; ");
  click();
  EXPECT_EQ(TakeLog(), "press Page; release Page; click Page; ");

  drive.Run(0.4);
  dialog->Object()->SetActive(true);
  click();
  drive.Run(0.4);
  EXPECT_EQ(TakeLog(), "press Close; release Close; click Close; ");
  click();
  EXPECT_EQ(TakeLog(), "press Page; release Page; click Page; ") << "a slow one is meant";

  dialog->Object()->SetActive(true);
  drive.Tap(Middle);
  drive.Tap(Middle);
  EXPECT_FALSE(DoubleClick::IsSecond());
  EXPECT_EQ(TakeLog(), "press Close; release Close; click Close; press Page; release Page; click Page; ")
      << "fingers are quick";
}

class ButtonTest : public TouchTest {
 protected:
  Ref<Button> AddButton(const char* name, Rect rect) {
    Ref<SpriteWidget> sprite = Add<SpriteWidget>(name, rect);
    sprite->Show(Paint(), "square");
    sprite->Object()->AddComponent<TouchArea>();
    Ref<Button> button = sprite->Object()->AddComponent<Button>();
    button->onClick.Add(Write("click"));
    return button;
  }
};

TEST_F(ButtonTest, ShowsHowItStandsAndKeepsWhatCodeHasSet) {
  Ref<Button> button = AddButton("B", {-50, -50, 100, 100});
  Ref<Widget> widget = button->Target();
  // Without a fade the colours are reached at once and can be compared right after each input.
  button->fadeSeconds = 0;
  button->SetSprite(Button::State::Pressed, "pressed");
  button->SetColor(Button::State::Pressed, {0.5f, 0.5f, 0.5f});
  widget->SetColor({1, 0.5f, 0});
  drive.Press(Middle);
  // The state's colour is multiplied with the widget's: 1 * 0.5, 0.5 * 0.5 and 0 * 0.5.
  EXPECT_EQ(widget->GetColor(), Color(0.5f, 0.25f, 0));
  EXPECT_EQ(widget.As<SpriteWidget>()->SpriteName(), "pressed");
  widget->SetAlpha(0.5f);
  drive.Release(Middle);
  // The alpha set during the press is kept, while the colour goes back to the one from before.
  EXPECT_EQ(widget->GetColor(), Color(1, 0.5f, 0, 0.5f));
  EXPECT_EQ(widget.As<SpriteWidget>()->SpriteName(), "square");
  EXPECT_EQ(TakeLog(), "click B; ");

  drive.Press(Middle);
  // A colour set meanwhile wins over the one from before the press.
  widget->SetColor(Color::Blue);
  drive.Release(Middle);
  EXPECT_EQ(widget->GetColor(), Color::Blue);

  TakeLog();
  button->SetEnabled(false);
  EXPECT_EQ(button->GetState(), Button::State::Disabled);
  EXPECT_EQ(widget->GetColor(), Color(0, 0, 0.6f));
  drive.Tap(Middle);
  EXPECT_EQ(TakeLog(), "");
  // A copy of a disabled button finds back to its colour.
  Ref<SceneObject> copy = button->Object()->Copy(panel->Object());
  // The copy is made while the blue is dimmed to 0.6, so it has to carry the full colour along
  // with the dimmed one.
  copy->GetComponent<Button>()->SetEnabled(true);
  EXPECT_EQ(copy->GetComponent<Widget>()->GetColor(), Color::Blue);
}

TEST_F(ButtonTest, ADisabledStateWaitsForTheObject) {
  Ref<Button> button = AddButton("B", {-50, -50, 100, 100});
  button->Object()->SetActive(false);
  // Called while the object is inactive; the state has to be right once it wakes.
  button->SetEnabled(false);
  button->Object()->SetActive(true);
  EXPECT_EQ(button->GetState(), Button::State::Disabled);
}

TEST_F(ButtonTest, AClickMessageDuringAClickIsIgnored) {
  Ref<Button> button = AddButton("B", {-50, -50, 100, 100}), other = AddButton("Other", {100, 0, 10, 10});
  // Other lies away from the tap, so its clicks come from code alone. A message is dropped while a
  // click is running, but the direct call added below isn't, so Other is then logged once.
  button->onClick.Add([&] { other->Object()->Send("OnClick"); });
  drive.Tap(Middle);
  EXPECT_EQ(TakeLog(), "click B; ");
  button->onClick.Add([&] { other->onClick(other->Object()); });
  drive.Tap(Middle);
  EXPECT_EQ(TakeLog(), "click B; click Other; ");
  other->Object()->Send("OnClick");
  EXPECT_EQ(TakeLog(), "click Other; ");
}

}  // namespace
}  // namespace engine
