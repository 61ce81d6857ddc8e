/*
 * Plays touches, wheel turns and keys on small widget scenes and checks what scroll views,
 * sliders, toggles, pulses and input fields make of them. A fixture puts the widgets under the
 * panel of WidgetStage; drive then sends input to points of the window and lets frames pass, and
 * the test reads positions, values and what its listeners noted. The panel's origin lies in the
 * middle of the window and one unit is one pixel, so an offset from Middle is also a place in the
 * panel.
 */
#include "engine/input/Wheel.h"
#include "engine/widgets/DragHandle.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Pulse.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/SpriteAnimation.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/TouchArea.h"
#include "engine/widgets/TouchEvents.h"
#include "engine/widgets/WidgetInput.h"
#include "engine/widgets/WidgetStage.h"

namespace engine {
namespace {

constexpr Vector2 Middle{320, 568};

class ScrollTest : public WidgetStage {
 protected:
  // A list of ten rows of 100 units in a view of 200 × 400, with a button in each.
  ScrollTest() {
    Ref<Widget> back = Add<Widget>("Back", {-100, -200, 200, 400});
    back->Object()->AddComponent<TouchArea>();
    // The back is a child of the panel and not of the list, so it has to be told its view. The
    // rows below leave target unset.
    back->Object()->AddComponent<DragScroll>()->target = view;
    // Row i reaches from 100 - 100 * i up to 200 - 100 * i. Row 0 thus ends at the top of the
    // view, and the list can scroll by 1000 - 400 = 600.
    for (int i = 0; i < 10; ++i) {
      Ref<Widget> row =
          Add<Widget>("Row" + std::to_string(i), {-100, 100 - 100.0f * i, 200, 100}, list->Object());
      row->Object()->AddComponent<TouchArea>();
      row->Object()->AddComponent<DragScroll>();
      row->Object()->AddComponent<TouchEvents>()->onClick.Add([this, i] { clicked = i; });
    }
    view->onDragStart.Add([this] { ++starts; });
    view->onStop.Add([this] { ++stops; });
  }
  Ref<Panel> MakeList() {
    Ref<Panel> made = AddPanel("List", 1);
    made->SetClipping(ClipArea{.center = {0, 0}, .size = {200, 400}});
    return made;
  }
  float Scrolled() { return list->Object()->LocalPosition().y; }

  // Members are set up in the order of their declaration: view needs the object of list, and the
  // constructor's body needs both.
  Ref<Panel> list = MakeList();
  Ref<ScrollView> view = list->Object()->AddComponent<ScrollView>();
  int clicked = -1, starts = 0, stops = 0;
};

TEST_F(ScrollTest, TheWheelScrollsUpToTheEnds) {
  // One notch down moves the list up by 80.
  Wheel::Turn(Middle, {0, -1});
  drive.Run(1);
  EXPECT_NEAR(Scrolled(), 80, 0.01);
  // Twelve more notches would lead to 80 + 960 = 1040, so this shows that the wheel stops at 600
  // and does not pull the list beyond its end.
  for (int notch = 0; notch < 12; ++notch) Wheel::Turn(Middle, {0, -1});
  drive.Run(2);
  EXPECT_NEAR(Scrolled(), 600, 0.01);
  Wheel::Turn(Middle, {0, 30});
  drive.Run(2);
  EXPECT_NEAR(Scrolled(), 0, 0.01);
  EXPECT_EQ(clicked, -1);

  Scene::FindComponent<WidgetInput>()->mouse = false;
  Wheel::Turn(Middle, {0, -1});
  drive.Run(1);
  EXPECT_NEAR(Scrolled(), 0, 0.01) << "while touches are off";
}

TEST_F(ScrollTest, ADragOnARowScrollsAndATapClicksIt) {
  drive.Tap(Middle + Vector2(0, 150));
  EXPECT_EQ(clicked, 0);
  clicked = -1;
  // The first move of 20 only turns the touch into a drag. Scrolling counts from there, so the
  // finger's 120 give 100.
  drive.Press(Middle);
  drive.Move(Middle + Vector2(0, 20));
  EXPECT_EQ(Scrolled(), 0);  // the way that made it a drag
  drive.Move(Middle + Vector2(0, 120));
  EXPECT_NEAR(Scrolled(), 100, 0.01);
  // The finger rests before it lets go, so that no speed is left and the list stays at 100 for the
  // second that runs below.
  drive.Run(0.5);
  drive.Release(Middle + Vector2(0, 120));
  EXPECT_EQ(clicked, -1);
  // The clip area stays in its place, so that row 1 is the first one that can be touched.
  drive.Tap(Middle + Vector2(0, 150));
  EXPECT_EQ(clicked, 1);
  EXPECT_FALSE(TouchReceiver::PointOn(*list->Object()->Find("Row0")));
  drive.Run(1);
  EXPECT_NEAR(Scrolled(), 100, 0.01);
  // The two taps count neither as a start nor as a stop; only the drag does.
  EXPECT_EQ(starts, 1);
  EXPECT_EQ(stops, 1);
}

TEST_F(ScrollTest, ItSlidesOnAndSpringsBackFromItsEnds) {
  // A quick drag, released while it still has speed: the list must go on by itself for more than
  // 20 units.
  drive.Drag(Middle, Middle + Vector2(0, 60), 0.1);
  float released = Scrolled();
  drive.Run(0.2);
  EXPECT_GT(Scrolled(), released + 20);
  EXPECT_TRUE(drive.WaitFor([&] { return !view->Moving(); }, 5));
  // Far beyond the end.
  for (int i = 0; i < 5; ++i) drive.Drag(Middle - Vector2(0, 190), Middle + Vector2(0, 190), 0.1);
  EXPECT_TRUE(drive.WaitFor([&] { return !view->Moving(); }, 5));
  EXPECT_NEAR(Scrolled(), 600, 0.01);
  // From the end at 600, the first 20 are used up by making it a drag. The next 100 lie beyond the
  // end and count half, which gives 600 + 50.
  drive.Press(Middle);
  drive.Move(Middle - Vector2(0, 20));
  drive.Move(Middle + Vector2(0, 80));
  EXPECT_NEAR(Scrolled(), 650, 0.01);  // follows half as far
  drive.Release(Middle + Vector2(0, 80));
  EXPECT_TRUE(drive.WaitFor([&] { return !view->Moving(); }, 5));
  EXPECT_NEAR(Scrolled(), 600, 0.01);
  // Reset acts at once: no frame passes before the position is read.
  view->Reset();
  EXPECT_NEAR(Scrolled(), 0, 0.01);
}

TEST_F(ScrollTest, WhatFitsStaysAndClicks) {
  // Rows 0 to 3 remain. Their 400 units are exactly the height of the view, which still counts as
  // fitting.
  for (int i = 4; i < 10; ++i) Destroy(list->Object()->Find("Row" + std::to_string(i)));
  EXPECT_TRUE(view->Fits());
  // Both ends of this drag lie within row 0, from 100 to 200. With nothing to scroll, the touch
  // remains a click in spite of its 80 units.
  drive.Drag(Middle + Vector2(0, 110), Middle + Vector2(0, 190));
  EXPECT_EQ(Scrolled(), 0);
  EXPECT_EQ(clicked, 0);
}

TEST_F(ScrollTest, TheBarShowsWhereItIs) {
  view->verticalBar = panel->Object()->AddComponent<ScrollBar>();
  view->verticalBar->track = Add<Widget>("Track", {100, -200, 10, 400});
  view->verticalBar->thumb = Add<Widget>("Thumb", {0, 0, 0, 0});
  // Half of the way of 600, hence the value of 0.5.
  view->MoveBy({0, 300});
  drive.Frame();
  EXPECT_NEAR(view->verticalBar->Value(), 0.5, 0.001);
  // The thumb takes the visible share of the track: 400 * 400 / 1000 = 160. At half way its centre
  // is that of the track.
  EXPECT_EQ(view->verticalBar->thumb->Height(), 160);
  EXPECT_NEAR(view->verticalBar->thumb->Object()->LocalPosition().y, 0, 0.01);
}

class ControlsTest : public WidgetStage {};

TEST_F(ControlsTest, AHandleHasMovedItsTargetBeforeTheDragEvent) {
  Ref<Widget> handle = Add<Widget>("Handle", {-50, -50, 100, 100}),
              target = Add<Widget>("Target", {0, 0, 0, 0});
  handle->Object()->AddComponent<TouchArea>();
  float seen = 0;
  // The listener is added before the DragHandle, so the order of the components does not help it.
  // If the target moved after the event, seen would lag behind the finger.
  handle->Object()->AddComponent<TouchEvents>()->onDrag.Add(
      [&] { seen = target->Object()->LocalPosition().x; });
  Ref<DragHandle> drag = handle->Object()->AddComponent<DragHandle>();
  drag->target = target->Object();
  // A factor for each axis: the 40 to the right count in full, the 30 upwards not at all.
  drag->follow = {1, 0};
  drive.Drag(Middle, Middle + Vector2(40, 30));
  EXPECT_NEAR(seen, 40, 0.01);
  EXPECT_EQ(target->Object()->LocalPosition().y, 0);
}

TEST_F(ControlsTest, ASliderFollowsTheFingerInSteps) {
  Ref<SpriteWidget> track = Add<SpriteWidget>("Track", {-100, -10, 200, 20});
  track->Object()->AddComponent<TouchArea>();
  Ref<Slider> slider = track->Object()->AddComponent<Slider>();
  slider->filled = track;
  slider->thumb = Add<Widget>("Thumb", {0, 0, 20, 20})->Object();
  // Five steps are the values 0, 0.25, 0.5, 0.75 and 1, both ends included.
  slider->SetSteps(5);
  std::vector<float> told;
  slider->onChange.Add([&told](float value) { told.push_back(value); });
  // The start is at (100 - 45) / 200 = 0.275 of the track, which goes to the step 0.25. The end
  // lies far off the track and is held at 1. Each step is told once, however many frames the
  // finger spends near it.
  drive.Drag(Middle - Vector2(45, 0), Middle + Vector2(300, 0));
  EXPECT_EQ(told, (std::vector<float>{0.25f, 0.5f, 0.75f, 1}));
  EXPECT_EQ(track->FillAmount(), 1);
  EXPECT_NEAR(slider->thumb->LocalPosition().x, 100, 0.01);
}

TEST_F(ControlsTest, InAGroupTheOldToggleTellsFirst) {
  std::string log;
  auto add = [&](const char* name) {
    Ref<Toggle> toggle = Add<Widget>(name, {0, 0, 10, 10})->Object()->AddComponent<Toggle>();
    toggle->group = 3;
    toggle->onChange.Add([&log, name](bool on) { log += std::string(name) + (on ? " on; " : " off; "); });
    return toggle;
  };
  Ref<Toggle> a = add("a"), b = add("b");
  a->SetOn(true);
  b->OnClick();
  // A click on the toggle that is already on leaves it on and tells nothing, so a group does not
  // lose its choice by a click.
  b->OnClick();
  EXPECT_EQ(log, "a on; a off; b on; ");
}

TEST_F(ControlsTest, PulsesOfOnePhaseRunInStep) {
  Ref<AlphaPulse> pulse = Add<Widget>("W", {0, 0, 10, 10})->Object()->AddComponent<AlphaPulse>();
  Ref<Widget> widget = pulse->Object()->GetComponent<Widget>();
  // Half a second leads from alpha 1 to 0 and the next half back again. After 0.75 seconds the
  // phase is 0.75 / 0.5 = 1.5, on the way back.
  pulse->seconds = 0.5f;
  drive.Run(0.5);
  EXPECT_NEAR(widget->Alpha(), 0, 0.01);
  drive.Run(0.25);
  EXPECT_NEAR(widget->Alpha(), 0.5, 0.01);
  EXPECT_NEAR(pulse->Phase(), 1.5, 0.01);
  pulse->SetEnabled(false);
  // Restart also works on a pulse that is switched off: it puts alpha back to 1, and the time that
  // follows no longer changes it.
  pulse->Restart();
  drive.Run(0.25);
  EXPECT_EQ(widget->Alpha(), 1);
}

class InputFieldTest : public WidgetStage {
 protected:
  Ref<InputField> MakeField(const char* name, float y) {
    Ref<Widget> back = Add<Widget>(name, {-100, y, 200, 40});
    back->Object()->AddComponent<TouchArea>();
    Ref<InputField> made = back->Object()->AddComponent<InputField>();
    made->label = Add<Label>("Text", {-90, -15, 180, 30}, back->Object());
    return made;
  }
  const std::string& Shown() { return field->label->Text(); }

  Ref<InputField> field = MakeField("Field", 0), other = MakeField("Other", 100);
};

TEST_F(InputFieldTest, TakesWhatIsTypedWhileItHasTheFocus) {
  field->SetPlaceholder("なまえ");
  EXPECT_EQ(Shown(), "なまえ");
  // Without the focus, typed text is lost and does not wait for the field.
  drive.Type("x");
  EXPECT_EQ(field->Value(), "");
  drive.Tap("Field");
  ASSERT_TRUE(drive.input->typing);
  EXPECT_NEAR(drive.input->typing->place.width, 200, 0.1);
  drive.Type("ねこ");
  // Text still being composed is shown at the caret but is not yet part of the value. The next
  // typed text takes its place, so だ is gone afterwards.
  drive.input->Compose("だ");
  drive.Frame();
  EXPECT_EQ(field->Value(), "ねこ");
  EXPECT_EQ(Shown(), "ねこだ");
  drive.Type("です");
  // The caret goes between で and す, so Backspace takes で and ま goes in before す.
  drive.PressKey(Key::Left);
  drive.PressKey(Key::Backspace);
  drive.Type("ま");
  EXPECT_EQ(field->Value(), "ねこます");
  EXPECT_TRUE(field->label->Object()->Find("Caret"));

  drive.input->Compose("か");
  drive.Frame();
  drive.Tap("Other");  // he has seen か in the field, so it counts
  drive.Type("2");
  EXPECT_EQ(field->Value(), "ねこまかす");
  EXPECT_EQ(other->Value(), "2");
  EXPECT_FALSE(field->label->Object()->Find("Caret"));
  // Switching off the field that has the focus also ends the typing, so that no input is left
  // without a receiver.
  other->SetEnabled(false);
  EXPECT_FALSE(drive.input->typing);
}

TEST_F(InputFieldTest, ShowsWhatItGotWhileItWasOff) {
  field->SetPlaceholder("なまえ");
  field->SetValue("ねこ");
  // The label must follow as soon as the object is active again, with no frame between. An empty
  // value brings the placeholder back.
  for (const char* value : {"いぬ", ""}) {
    field->Object()->SetActive(false);
    field->SetValue(value);
    field->Object()->SetActive(true);
    EXPECT_EQ(Shown(), *value ? value : "なまえ");
  }
}

TEST_F(InputFieldTest, AcceptsWhatItsModeAllows) {
  using Accepts = TextEntry::Accepts;
  // A limit of 0 means none, and a limit counts characters, not bytes. It applies to what is left
  // after filtering: of "-1２a345" the sign and the letter go, the wide ２ becomes 2, and the first
  // four digits stay. Decimal keeps only the first point, UserName turns capitals into small
  // letters, and even Everything drops line breaks and tabs.
  const struct {
    Accepts accepts;
    int limit;
    const char *typed, *value;
  } cases[] = {
      {Accepts::Everything, 3, "日本語です", "日本語"}, {Accepts::Integer, 4, "-1２a345", "1234"},
      {Accepts::Decimal, 0, "1.2.3", "1.23"},           {Accepts::Alphanumeric, 0, "Ａb_ 9あ", "Ab9"},
      {Accepts::UserName, 0, "Neko-7", "neko7"},        {Accepts::Name, 0, "O'Neko 3世", "O'Neko 世"},
      {Accepts::FileName, 0, "a/b:c.txt", "abc.txt"},   {Accepts::Everything, 0, "a\nb\tc", "abc"},
  };
  for (const auto& [accepts, limit, typed, value] : cases) {
    field->SetAccepts(accepts);
    field->SetLimit(limit);
    field->TakeFocus();
    drive.input->clipboard = typed;
    drive.input->PressKey(Key::V, true);
    drive.Frame();
    EXPECT_EQ(field->Value(), value);
    // All cases share one field, so the next one must start empty.
    field->SetValue("");
  }
}

TEST_F(InputFieldTest, ItsListenersMayRewriteTheText) {
  int changes = 0;
  std::string submitted;
  // SetValue within the listener must not call it again, or it would run without end; changes
  // stays at 1. The text typed in one go is also told as one change.
  field->onChange.Add([&](std::string value) {
    ++changes;
    std::erase(value, '<');
    field->SetValue(value);
  });
  field->onSubmit.Add([&](std::string value) { submitted = value; });
  field->TakeFocus();
  drive.Type("a<b");
  EXPECT_EQ(field->Value(), "ab");
  EXPECT_EQ(Shown(), "ab");
  // Return submits the rewritten text, not the typed one, and gives up the focus.
  drive.PressKey(Key::Return);
  EXPECT_EQ(submitted, "ab");
  EXPECT_FALSE(field->HasFocus());
  EXPECT_EQ(changes, 1);
}

}  // namespace
}  // namespace engine
