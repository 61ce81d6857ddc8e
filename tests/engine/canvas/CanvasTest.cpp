/*
 * Builds canvases from code and from a template, sends touches, typing and wheel turns through the
 * stage's drive, and checks layout, hits and drawing. The fixture's canvas measures 640 × 1136
 * units with its origin in the middle, so a place of (0, 0) is the window's point (320, 568).
 * Buttons append their names to one string, which shows who got a touch and in which order. Much
 * of the layout is worked out when somebody asks for it, so several tests read a size or a place
 * before they look at an object's position.
 */
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasEvents.h"
#include "engine/canvas/CanvasField.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasLayout.h"
#include "engine/canvas/CanvasScroll.h"
#include "engine/canvas/CanvasSlider.h"
#include "engine/canvas/CanvasText.h"
#include "engine/canvas/CanvasToggle.h"
#include "engine/input/Wheel.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/TouchArea.h"
#include "engine/widgets/WidgetStage.h"

namespace engine {
namespace {

// A window with widgets and a canvas of one unit a pixel above them.
class CanvasTest : public WidgetStage {
 protected:
  CanvasTest() { canvas->SetDesign({640, 1136}, 1); }

  // SetExcess gives the size beyond the span of the anchors. As long as both anchors lie on one
  // point, as they do at first, this is the size itself.
  template <class T>
  Ref<T> Put(std::string name, Vector2 place, Vector2 size, Ref<SceneObject> parent) {
    Ref<T> rect = SceneObject::Create(std::move(name), parent)->AddComponent<T>();
    rect->SetPlace(place);
    rect->SetExcess(size);
    return rect;
  }
  template <class T>
  Ref<T> Put(std::string name, Vector2 place, Vector2 size) {
    return Put<T>(std::move(name), place, size, canvas->Object());
  }
  // The image comes first, as it gives the button the area of 100 × 50 that fingers can hit. The
  // name is copied into the listener, which outlives this call.
  Ref<CanvasButton> PutButton(std::string name, Vector2 place, Ref<SceneObject> parent) {
    Ref<CanvasButton> button =
        Put<CanvasImage>(name, place, {100, 50}, parent)->Object()->AddComponent<CanvasButton>();
    button->onClick.Add([this, name] { clicked += name; });
    return button;
  }
  Ref<CanvasButton> PutButton(std::string name, Vector2 place) {
    return PutButton(std::move(name), place, canvas->Object());
  }

  Ref<Canvas> canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>();
  std::string clicked;
};

void ExpectRect(Rect is, Rect should) {
  for (auto part : {&Rect::x, &Rect::y, &Rect::width, &Rect::height})
    EXPECT_NEAR(is.*part, should.*part, 0.01f);
}

TEST_F(CanvasTest, KeepsItsWidthOrItsHeight) {
  const struct {
    int width, height;
    float match;
    // With a match of 1 the height stays 1600 and the width follows the window: 1080 / 2400 × 1600
    // = 720. With 0 the width stays 900 and the height becomes 2048 / 1536 × 900 = 1200.
    Vector2 size;
  } cases[] = {{640, 1136, 1, {901.4f, 1600}}, {1080, 2400, 1, {720, 1600}}, {1536, 2048, 0, {900, 1200}}};
  for (const auto& [width, height, match, size] : cases) {
    Window::Resize(width, height);
    canvas->SetDesign({900, 1600}, match);
    Ref<CanvasRect> corner = Put<CanvasRect>("Corner", {}, {10, 10});
    corner->SetAnchors({1, 1}, {1, 1});
    drive.Frame();
    EXPECT_NEAR(canvas->Size().x, size.x, 0.1f);
    EXPECT_NEAR(canvas->Size().y, size.y, 0.1f);
    // It covers the window.
    Rect place = corner->PlaceInWindow();
    EXPECT_NEAR(place.Center().x, width, 0.1f);
    EXPECT_NEAR(place.Center().y, height, 0.1f);
    // Window points count from the lower left corner. Seen from the upper right one, that point is
    // a whole canvas away to the left and below.
    Vector2 point = corner->LocalPoint({0, 0});
    EXPECT_NEAR(point.x, -canvas->Size().x, 0.1f);
    Destroy(corner->Object());
  }
}

TEST_F(CanvasTest, RectanglesHangOnTheirAnchors) {
  Ref<CanvasRect> outer = Put<CanvasRect>("Outer", {0, 0}, {200, 100});
  Ref<CanvasRect> wide = Put<CanvasRect>("Wide", {5, 0}, {-20, 30}, outer->Object());
  wide->SetAnchors({0, 1}, {1, 1});
  wide->SetPivot({0.5f, 1});
  Ref<CanvasRect> corner = Put<CanvasRect>("Corner", {-10, 10}, {20, 20}, outer->Object());
  corner->SetAnchors({1, 0}, {1, 0});
  // The anchors span the full width of 200, so an excess of −20 leaves 180. With the pivot at the
  // upper edge the rectangle reaches from −30 to 0.
  ExpectRect(wide->GetRect(), {-90, -30, 180, 30});
  EXPECT_EQ(wide->Object()->LocalPosition(), Vector3(5, 50));
  // Its anchor is the lower right corner of the outer one, (100, −50), and its place (−10, 10) is
  // added to that.
  EXPECT_EQ(corner->Object()->LocalPosition(), Vector3(90, -40));

  // Moved by code, it stays there in relation to its anchor.
  corner->Object()->SetLocalPosition({80, -40});
  EXPECT_EQ(corner->Place(), Vector2(-20, 10));
  // The new size alone moves no child. The first question for a place brings the object up to
  // date, at (150 − 20, −100 + 10) = (130, −90).
  outer->SetSize({300, 200});
  EXPECT_EQ(corner->Object()->LocalPosition().xy(), Vector2(80, -40)) << "nobody has asked yet";
  EXPECT_EQ(corner->Place(), Vector2(-20, 10));
  EXPECT_EQ(corner->Object()->LocalPosition().xy(), Vector2(130, -90));
  EXPECT_EQ(wide->Size(), Vector2(280, 30));
  // A width is kept as excess over the parent's 300: 100 − 300 = −200.
  wide->SetWidth(100);
  EXPECT_EQ(wide->Excess(), Vector2(-200, 30));

  // A copy hangs in the same way, wherever it is put.
  Ref<CanvasRect> other = Put<CanvasRect>("Other", {0, 0}, {100, 100});
  Ref<SceneObject> copy = corner->Object()->Copy(other->Object());
  EXPECT_EQ(copy->GetComponent<CanvasRect>()->Place(), Vector2(-20, 10));
  EXPECT_EQ(copy->LocalPosition().xy(), Vector2(30, -40));
}

TEST_F(CanvasTest, LayoutsArrangeTheirChildren) {
  Ref<CanvasRect> list = Put<CanvasRect>("List", {0, 0}, {200, 0});
  list->SetPivot({0.5f, 1});
  Ref<CanvasLayout> layout = list->Object()->AddComponent<CanvasLayout>();
  // The padding is given as left, right, top and bottom. The rows' height counts the last two, and
  // their width is 200 − 10 − 10 = 180.
  layout->SetPadding({10, 10, 20, 30});
  layout->SetSpacing({0, 5});
  layout->SetStretchesWidth(true);
  list->Object()->AddComponent<CanvasElement>()->SetFitsHeight(true);
  Ref<CanvasRect> rows[3];
  for (int i = 0; i < 3; ++i) rows[i] = Put<CanvasRect>("Row", {}, {50, 40}, list->Object());
  rows[1]->Object()->AddComponent<CanvasElement>()->SetMinSize({0, 60});
  EXPECT_EQ(list->Size().y, 20 + 40 + 5 + 60 + 5 + 40 + 30);
  EXPECT_EQ(rows[0]->Size().x, 180);
  // The list's pivot is its upper edge, so positions count down from there. The last 30 are half
  // of this row's 60, as its own pivot is in its middle.
  EXPECT_EQ(rows[1]->Object()->LocalPosition().y, -20 - 40 - 5 - 30);

  // Destroyed and inactive ones don't count any more, at once.
  Destroy(rows[0]->Object());
  // A place counts from the anchor in the middle of the list, hence the half height: with two rows
  // left the list is 155 high and the place is 27.5.
  EXPECT_EQ(rows[1]->Place().y, -20 - 30 + list->Size().y / 2);
  rows[2]->Object()->SetActive(false);
  EXPECT_EQ(list->Size().y, 20 + 60 + 30);

  Ref<CanvasRect> grid = Put<CanvasRect>("Grid", {0, 0}, {100, 100});
  Ref<CanvasLayout> cells = grid->Object()->AddComponent<CanvasLayout>();
  cells->SetKind(CanvasLayout::Kind::Grid);
  cells->SetCellSize({30, 20});
  cells->SetAlignment({0, 1});
  for (int i = 0; i < 4; ++i) Put<CanvasRect>("Cell", {}, {}, grid->Object());
  drive.Frame();
  // Three cells of 30 fit into 100, so the third ends the first row at −50 + 75 = 25 and the
  // fourth starts the next one at −35. An alignment of (0, 1) packs them at the left and the top.
  EXPECT_EQ(grid->Object()->Child(2)->LocalPosition().xy(), Vector2(25, 40));
  EXPECT_EQ(grid->Object()->Child(3)->LocalPosition().xy(), Vector2(-35, 20));
}

TEST_F(CanvasTest, LaterObjectsLieInFront) {
  PutButton("A", {0, 0});
  PutButton("B", {40, 0});
  // A reaches from 270 to 370 and B from 310 to 410, so 340 lies on both and 300 on A alone.
  drive.Tap({320 + 20, 568});
  drive.Tap({320 - 20, 568});
  EXPECT_EQ(clicked, "BA");
  canvas->Object()->Find("A")->SetSiblingIndex(1);
  drive.Tap({320 + 20, 568});
  EXPECT_EQ(clicked, "BAA");

  // So do later canvases, unless their sorting order says otherwise.
  Ref<Canvas> second = SceneObject::Create("Second")->AddComponent<Canvas>();
  PutButton("C", {0, 0}, second->Object());
  drive.Tap({320, 568});
  // The first canvas now lies in front of the later one, and of its buttons A is in front, having
  // been moved behind B in the order of siblings.
  canvas->sortingOrder = 1;
  drive.Tap({320, 568});
  EXPECT_EQ(clicked, "BAACA");

  Ref<CanvasGroup> group = canvas->Object()->AddComponent<CanvasGroup>();
  // Touches now go through this whole canvas to what lies behind it, here to C.
  group->SetTakesTouches(false);
  drive.Tap({320, 568});
  EXPECT_EQ(clicked, "BAACAC");
  // A dialog that has not popped up yet is nowhere.
  second->Object()->Find("C")->SetLocalScale({0, 0, 0});
  drive.Tap({320, 568});
  EXPECT_EQ(clicked, "BAACAC");
  // The group also keeps fingers from a canvas within its own.
  Ref<Canvas> inner = SceneObject::Create("Inner", canvas->Object())->AddComponent<Canvas>();
  PutButton("D", {0, 0}, inner->Object());
  drive.Tap({320, 568});
  EXPECT_EQ(clicked, "BAACAC");
}

TEST_F(CanvasTest, AButtonHiddenUnderAFingerComesBackBright) {
  constexpr Color32 Red(255, 0, 0);
  Ref<SceneObject> button = PutButton("A", {0, 0})->Object();
  button->GetComponent<CanvasImage>()->SetSprite({Paint(Red), "square"});
  drive.Press({320, 568});
  // The button takes on its pressed color over some time, so the picture is compared after a
  // moment.
  drive.Run(0.2);
  EXPECT_NE(drive.Picture().At(320, 568), Red);
  // The release comes while the button is inactive. It has to drop its pressed look without it, or
  // it would come back dark.
  button->SetActive(false);
  drive.Release({320, 568});
  button->SetActive(true);
  EXPECT_EQ(drive.Picture().At(320, 568), Red);
}

TEST_F(CanvasTest, WidgetsBehindItGetTheTouchesToo) {
  auto add = [this](std::string name, Ref<Panel> to) {
    Ref<Widget> widget = Add<Widget>(name, {-50, -25, 100, 50}, to->Object());
    widget->Object()->AddComponent<TouchArea>();
    widget->Object()->AddComponent<Button>()->onClick.Add(
        [this, name](Ref<SceneObject>) { clicked += name; });
  };
  add("Below", panel);
  PutButton("Canvas", {0, 0});
  // Three pixels of movement still count as a tap. The canvas answers first, then the widget
  // behind it.
  drive.Drag({315, 568}, {318, 568});
  EXPECT_EQ(clicked, "CanvasBelow");

  // A panel that covers the canvas keeps them, as long as it runs.
  Ref<Panel> cover = AddPanel("Cover", 1);
  // This puts the canvas under the panel's layer, so touches reach the panel first, and it passes
  // nothing on.
  canvas->PutBeneath(cover);
  add("Above", cover);
  drive.Tap({320, 568});
  EXPECT_EQ(clicked, "CanvasBelowAbove");
  cover->Object()->SetActive(false);
  drive.Tap({320, 568});
  EXPECT_EQ(clicked, "CanvasBelowAboveCanvasBelow");
}

TEST_F(CanvasTest, ADragOnAButtonScrolls) {
  Ref<CanvasImage> view = Put<CanvasImage>("View", {0, 0}, {200, 200});
  view->Object()->AddComponent<CanvasMask>();
  Ref<CanvasScroll> scroll = view->Object()->AddComponent<CanvasScroll>();
  Ref<CanvasRect> content = Put<CanvasRect>("Content", {0, 0}, {200, 500}, view->Object());
  scroll->content = content;
  PutButton("Top", {0, 200}, content->Object());
  PutButton("Low", {0, -200}, content->Object());
  scroll->SetPosition({0, 1});
  // The content is 300 higher than the view, so its middle moves between −150, where the top
  // shows, and 150, where the bottom shows.
  EXPECT_EQ(content->Object()->LocalPosition().y, -150);
  EXPECT_EQ(scroll->Position(), Vector2(0, 1));
  // At this position Low lies 350 below the middle of the view, which ends at 100.
  EXPECT_FALSE(TouchReceiver::PointOn(*canvas->Object()->Find("View/Content/Low"))) << "it is masked";

  // The finger starts on Top, which lies at −150 + 200 = 50. Once it is a drag the button must not
  // click, and the content coasts on to its end after the finger has left.
  drive.Drag({320, 568 + 50}, {320, 568 + 250}, 0.05);
  EXPECT_EQ(clicked, "");
  EXPECT_GT(content->Object()->LocalPosition().y, 0);
  drive.Run(3);
  EXPECT_EQ(scroll->Position(), Vector2(0, 0));
  drive.Tap("Canvas/View/Content/Low");
  EXPECT_EQ(clicked, "Low");

  Wheel::Turn({320, 568}, {0, 1});
  // One step of the wheel moves the content by 40. The two steps back would lead to 190 and are
  // held at 150.
  EXPECT_EQ(content->Object()->LocalPosition().y, 150 - 40);
  Wheel::Turn({320, 568}, {0, -2});
  EXPECT_EQ(scroll->Position(), Vector2(0, 0));

  // What becomes shorter has no more to show there.
  content->SetHeight(100);
  drive.Frame();
  // Content shorter than the view lies against its upper edge: 100 − 100 / 2 = 50.
  EXPECT_EQ(content->Object()->LocalPosition().y, 50);
}

// Its rows take no touch, and there may be gaps between them.
TEST_F(CanvasTest, AListOfTextsCanBePulledAnywhereWhileItHasMoreToShow) {
  PutButton("Behind", {0, 0});
  Ref<CanvasRect> view = Put<CanvasRect>("View", {0, 0}, {200, 200});
  view->Object()->AddComponent<CanvasMask>();
  Ref<CanvasScroll> scroll = view->Object()->AddComponent<CanvasScroll>();
  scroll->content = Put<CanvasRect>("Content", {0, 0}, {200, 500}, view->Object());
  Put<CanvasText>("Line", {0, 220}, {200, 40}, scroll->content->Object());
  scroll->SetPosition({0, 1});
  // The finger starts in a gap, as the one line lies 70 above the middle. The view has no image to
  // hit, so the scroll itself must take the touch.
  drive.Drag({320, 568 - 50}, {320, 568 + 90}, 0.3);
  drive.Run(1);
  EXPECT_GT(scroll->content->Object()->LocalPosition().y, -100);
  drive.Tap({320, 568});
  EXPECT_EQ(clicked, "");

  // Now the content is lower than the view's 200. With nothing to scroll, the touch goes through
  // to the button behind.
  scroll->content->SetHeight(150);
  drive.Frame();
  drive.Tap({320, 568});
  EXPECT_EQ(clicked, "Behind");
}

TEST_F(CanvasTest, TogglesOfAGroupTellInOrder) {
  Ref<CanvasToggle> toggles[2];
  for (int i = 0; i < 2; ++i) {
    Ref<SceneObject> object =
        Put<CanvasImage>(i == 0 ? "A" : "B", {static_cast<float>(i) * 100, 0}, {80, 80})->Object();
    toggles[i] = object->AddComponent<CanvasToggle>();
    toggles[i]->group = canvas->Object();
    toggles[i]->onChange.Add([this, object](bool on) { clicked += object->Name() + (on ? "+" : "-"); });
  }
  toggles[0]->SetOn(true);
  drive.Tap("Canvas/B");
  drive.Tap("Canvas/B");
  // The toggle that goes off tells before the one that goes on. A second tap on B changes nothing
  // and tells nothing, so one of the group stays on.
  EXPECT_EQ(clicked, "A+A-B+");
}

TEST_F(CanvasTest, SlidersAndFieldsTakeValues) {
  Ref<CanvasSlider> slider =
      Put<CanvasImage>("Slider", {0, 0}, {200, 40})->Object()->AddComponent<CanvasSlider>();
  slider->handle = Put<CanvasRect>("Handle", {}, {20, 20}, slider->Object());
  slider->max = 10;
  slider->whole = true;
  drive.Drag({250, 568}, {380, 568});
  // The slider reaches from 220 to 420, so 380 is at 160 / 200 = 0.8 of it. The handle stands at
  // 0.8 × 200 − 100 = 60.
  EXPECT_EQ(slider->Value(), 8);
  EXPECT_NEAR(slider->handle->Object()->LocalPosition().x, 60, 0.01f);

  Ref<CanvasField> field =
      Put<CanvasImage>("Field", {0, 200}, {300, 60})->Object()->AddComponent<CanvasField>();
  field->text = Put<CanvasText>("Text", {0, 0}, {280, 40}, field->Object());
  field->onEnd.Add([this](const std::string& value) { clicked = value; });
  drive.Tap("Canvas/Field");
  EXPECT_NEAR(drive.input->typing->place.width, 300, 0.1f);
  drive.Type("[FF0000]ねこ");
  // The eight characters of the color mark count like the two letters after them, since a field
  // shows what was typed.
  EXPECT_EQ(field->text->Layout().CharacterCount(), 10) << "marks are no marks here";
  EXPECT_TRUE(field->text->Object()->Find("Caret"));
  EXPECT_EQ(clicked, "");
  // A tap outside the field ends the typing, and only then is the value told.
  drive.Tap({600, 100});
  EXPECT_EQ(clicked, "[FF0000]ねこ");
}

TEST_F(CanvasTest, EventsTellHowFarAFingerWent) {
  // Half the design size in the same window makes one unit two pixels, so a drag of (100, −20)
  // pixels has to arrive as (50, −10).
  canvas->SetDesign({320, 568}, 1);
  Ref<CanvasEvents> events =
      Put<CanvasImage>("Panel", {0, 0}, {100, 100})->Object()->AddComponent<CanvasEvents>();
  events->onTap.Add([this] { clicked += "tap"; });
  Vector2 way;
  // The event tells the way since the last one. The sum must be the whole way, including what the
  // finger went before it counted as a drag.
  events->onDrag.Add([&way](Vector2 by) { way += by; });
  events->onDragEnd.Add([this] { clicked += "end"; });
  drive.Drag({320, 568}, {420, 548});
  EXPECT_NEAR(way.x, 50, 0.01f);
  EXPECT_NEAR(way.y, -10, 0.01f);
  drive.Tap({320, 568});
  EXPECT_EQ(clicked, "endtap");
}

// What a template's button calls.
class Counter : public Component {
 public:
  static const ClassInfo& Class();
  // The template below reaches this by the name given in DESCRIBE, and its number arrives as the
  // count.
  void Add(int count) { sum += count; }
  int sum = 0;
};
DESCRIBE(Counter, Component, {"sum", &Counter::sum}, {"Add", &Counter::Add})

TEST_F(CanvasTest, TemplatesBindTheirButtons) {
  std::string errors;
  auto dialog = Template::Read(R"(object Dialog
  + CanvasImage
    size 300 200
  + Counter
  object Enter
    + CanvasImage
      anchorMin 0.5 0
      anchorMax 0.5 0
      place 0 40
      size 100 50
    + CanvasButton
      calls .. Counter.Add 3
    object Text
      + CanvasText
        style size 24 bold spacing 4 outline 2 #3B2F4A
        text OK
)",
                               &errors);
  ASSERT_TRUE(dialog) << errors;
  dialog->Root()->GetComponent<CanvasRect>()->SetHeight(300);  // code may change it before it is copied
  // Both copies lie on the same spot and the second is in front. Its button has to call the
  // counter of its own dialog, so the path in the call must be followed anew from each copy.
  Ref<SceneObject> first = dialog->Make(canvas->Object()), second = first->Copy(canvas->Object());
  // The button hangs on the lower edge, and the height was changed to 300 before the copying: −150
  // + 40 = −110.
  EXPECT_EQ(first->Find("Enter")->LocalPosition().y, -110);
  EXPECT_EQ(first->Find("Enter/Text")->GetComponent<CanvasText>()->Style().lineSpacing, 4);
  drive.Tap("Canvas/Dialog(Clone)/Enter");
  EXPECT_EQ(first->GetComponent<Counter>()->sum, 0);
  EXPECT_EQ(second->GetComponent<Counter>()->sum, 3);
  Ref<CanvasButton> button = second->Find("Enter")->GetComponent<CanvasButton>();
  button->RemoveListeners();
  // The listener destroys the dialog that holds the button which is calling it, and the click has
  // to survive that.
  button->onClick.Add([second] { Destroy(second); });
  drive.Tap("Canvas/Dialog(Clone)/Enter");
  EXPECT_FALSE(second);
  EXPECT_EQ(first->GetComponent<Counter>()->sum, 0);
}

TEST_F(CanvasTest, WhatDoesNotOverlapSharesDrawCalls) {
  auto red = Paint(Color32(255, 0, 0)), blue = Paint(Color32(0, 0, 255));
  auto put = [this](Vector2 place, const std::shared_ptr<Atlas>& atlas) {
    Put<CanvasImage>("Image", place, {20, 20})->SetSprite({atlas, "square"});
  };
  // Rows of a picture and a text each.
  for (int i = 0; i < 10; ++i) {
    float y = static_cast<float>(i * 40);
    put({-100, y}, red);
    Put<CanvasText>("Text", {50, y}, {200, 30})->SetText("あ");
  }
  drive.Picture();
  // No picture touches a text, so the ten rows can be drawn out of order: the pictures in one call
  // and the texts in another.
  EXPECT_EQ(Window::DrawCalls(), 2);
  // Of what overlaps, the later one is in front.
  put({0, -100}, red);
  put({10, -100}, blue);
  put({20, -100}, red);
  Image picture = drive.Picture();
  // The first of the three joins the pictures of the rows. The blue one overlaps it and the last
  // one overlaps the blue, so these need calls of their own: 2 + 2 = 4.
  EXPECT_EQ(Window::DrawCalls(), 4);
  EXPECT_EQ(picture.At(320 + 8, 468), Color32(0, 0, 255));
  EXPECT_EQ(picture.At(320 + 12, 468), Color32(255, 0, 0));
}

}  // namespace
}  // namespace engine
