/*
 * Checks what widgets take from their place in the tree: origin and corners, the alpha multiplied
 * down from above, the panel they belong to, their number in the drawing queue and the box around
 * a group. Most tests change one link or setting at a time and read the result at once, so they
 * also show that nothing stale is kept after a change. A frame is run only where a destroyed
 * component has to be gone first.
 */
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "engine/widgets/WidgetStage.h"
#include "engine/widgets/WidgetTree.h"

namespace engine {
namespace {

using WidgetTest = WidgetStage;

TEST_F(WidgetTest, APivotMovesTheOriginAndASizeKeepsIt) {
  Ref<Widget> widget = Add<Widget>("W", {10, 20, 100, 50});
  // The origin starts in the centre of the rectangle: 10 + 100 / 2 and 20 + 50 / 2. The pivot then
  // moves it to the corner at (110, 70) without moving the picture.
  EXPECT_EQ(widget->Object()->LocalPosition(), Vector3(60, 45));
  widget->SetPivot(Pivot::TopRight);
  EXPECT_EQ(widget->Object()->LocalPosition(), Vector3(110, 70));
  widget->SetSize(40, 30);
  EXPECT_EQ(widget->Object()->LocalPosition(), Vector3(110, 70));
  // Seen from the top right corner, the widget lies wholly on the negative side.
  EXPECT_EQ(widget->LocalRect(), (Rect{-40, -30, 40, 30}));
  // Corner 2 is the top right one. Half the height of the window, 568 units, is one unit of the
  // world.
  EXPECT_NEAR(widget->WorldCorners()[2].x, 110.0f / 568, 1e-5);
}

TEST_F(WidgetTest, AlphaMultipliesDownTheTree) {
  Ref<Widget> group = Add<Widget>("Group", {0, 0, 10, 10});
  // A plain object without a widget, which the alpha has to pass through.
  auto between = SceneObject::Create("Between", group->Object());
  Ref<Widget> inner = Add<Widget>("Inner", {0, 0, 10, 10}, between);
  group->SetAlpha(0.5f);
  panel->SetAlpha(0.5f);
  inner->SetAlpha(0.5f);
  // Panel, group and inner widget: 0.5 * 0.5 * 0.5.
  EXPECT_FLOAT_EQ(inner->FinalAlpha(), 0.125f);
  group->SetAlpha(1);
  EXPECT_FLOAT_EQ(inner->FinalAlpha(), 0.25f);
  group->SetAlpha(0.5f);
  // A widget that is switched off no longer fades what is below it, but the panel above it still
  // does.
  group->SetEnabled(false);
  EXPECT_FLOAT_EQ(inner->FinalAlpha(), 0.25f);
  panel->SetAlpha(1);
  EXPECT_FLOAT_EQ(inner->FinalAlpha(), 0.5f) << "past the widget that is switched off";
  panel->SetAlpha(0.5f);
  // A widget that joins a group later fades it, too.
  between->AddComponent<Widget>()->SetAlpha(0.1f);
  // Now 0.5 of the panel, 0.1 of the new widget and 0.5 of the inner one.
  EXPECT_FLOAT_EQ(inner->FinalAlpha(), 0.025f);
  // Directly under the root only its own alpha is left.
  inner->Object()->SetParent(root->Object());
  EXPECT_FLOAT_EQ(inner->FinalAlpha(), 0.5f);
}

TEST_F(WidgetTest, NeighboursShareDrawCallsAndPanelsFollowEachOther) {
  // Announces the error that SetSprite("unknown") logs further down, so it has to come first.
  ExpectError("no such sprite: unknown");
  auto red = Paint(Color32(255, 0, 0)), blue = Paint(Color32(0, 0, 255));
  auto add = [&](const char* name, const std::shared_ptr<Atlas>& atlas, int depth) {
    Ref<SpriteWidget> sprite = Add<SpriteWidget>(name, {0, 0, 10, 10});
    sprite->Show(atlas, "square");
    sprite->SetDepth(depth);
    return sprite;
  };
  // At the same depth C may join A although B was added between them. D is deeper but has the
  // atlas of B, so it joins B. The panel thus needs two numbers, and the next panel starts at
  // 3003.
  auto a = add("A", red, 0), b = add("B", blue, 0), c = add("C", red, 0), d = add("D", blue, 1);
  Ref<Panel> above = AddPanel("Above", 5), behind = AddPanel("Behind", -1);
  EXPECT_EQ(behind->QueueNumber(), 3000);
  EXPECT_EQ(panel->QueueNumber(), 3001);
  EXPECT_EQ(above->QueueNumber(), 3003);
  EXPECT_EQ(a->QueueNumber(), c->QueueNumber());
  EXPECT_EQ(b->QueueNumber(), d->QueueNumber());
  EXPECT_EQ(b->QueueNumber(), 3002);

  above->SetOwnQueueNumber(3500);
  EXPECT_EQ(above->QueueNumber(), 3500);
  behind->SetOwnQueueNumber(6000);
  EXPECT_LT(panel->QueueNumber(), 6000) << "a panel without a picture lifts nobody";
  // An empty value gives the panel back to the automatic numbering.
  behind->SetOwnQueueNumber({});
  // Without a picture there is nothing to draw and so no number.
  b->SetSprite("unknown");
  EXPECT_EQ(b->QueueNumber(), std::nullopt);
  Destroy(Ref<SceneObject>(d->Object()));
  // The destroyed widget stays in the list until the panel works out its numbers again, which the
  // next line causes. B still counts as a widget, though it shows nothing.
  EXPECT_EQ(panel->Widgets().size(), 4u);
  EXPECT_EQ(panel->QueueNumber(), 3001);
  EXPECT_EQ(panel->Widgets().size(), 3u);
}

TEST_F(WidgetTest, AWidgetTakesThePanelOfItsNewParent) {
  Ref<Panel> other = AddPanel("Other", 1);
  Ref<Widget> widget = Add<Widget>("W", {0, 0, 10, 10});
  EXPECT_EQ(widget->GetPanel(), panel);
  widget->Object()->SetParent(other->Object());
  EXPECT_EQ(widget->GetPanel(), other);
  // A panel on the widget's own object comes before those further up.
  Ref<Panel> own = widget->Object()->AddComponent<Panel>();
  EXPECT_EQ(widget->GetPanel(), own);
  Destroy(Ref<Component>(own));
  drive.Frame();
  EXPECT_EQ(widget->GetPanel(), other);
}

TEST_F(WidgetTest, MeasuresWhatIsBelow) {
  Ref<Widget> group = Add<Widget>("Group", {0, 0, 100, 100});
  // Its centre is at 130 and its scaled width is 30, so it ends at 145.
  Add<Widget>("Right", {100, 0, 60, 20}, group->Object())->Object()->SetLocalScale({0.5f, 0.5f});
  Ref<Widget> hidden = Add<Widget>("Hidden", {-500, 0, 10, 10}, group->Object());
  hidden->Object()->SetActive(false);
  auto clipped = SceneObject::Create("Clip", group->Object());
  // The clip area ends at 100 + 20 / 2 = 110. What lies beyond it, like Far at 900, must not
  // enlarge the box.
  clipped->AddComponent<Panel>()->SetClipping(ClipArea{.center = {0, 100}, .size = {10, 20}});
  Add<Widget>("Far", {0, 900, 10, 10}, clipped);

  // The box comes out with small errors of float arithmetic, so it is compared in whole units.
  auto rounded = [](Vector3 v) { return Vector3(std::round(v.x), std::round(v.y)); };
  Bounds box = WidgetTree::Measure(*group->Object());
  EXPECT_EQ(rounded(box.min), Vector3(-50, -50));
  EXPECT_EQ(rounded(box.max), Vector3(145, 110));
  // With true, objects that are not active are measured, too.
  EXPECT_EQ(rounded(WidgetTree::Measure(*group->Object(), true).min), Vector3(-500, -50));
}

}  // namespace
}  // namespace engine
