/*
 * Checks how a layout 1136 units high is fitted to screens of other shapes, and how colour layers
 * fade and take their place in the drawing order. Each test makes its own Drive first, which sets
 * the screen and moves time on; results that are worked out in a frame are read after one.
 * ColorLayer needs a camera control, since its object is found under the control's overlay panel.
 */
#include <gtest/gtest.h>

#include "engine/widgets/Panel.h"
#include "foundation/events/UpdateControl.h"
#include "render2d/screen/ColorLayer.h"
#include "render2d/screen/WidaCamControl.h"
#include "support/Drive.h"

using engine::Color;

namespace {

engine::Ref<WidaCamControl> AddCamera() {
  return engine::WidgetRoot::Make("UI Root", 8)->Object()->AddComponent<WidaCamControl>();
}

TEST(WidaCamControlTest, FitsTheDesignToAnyScreen) {
  const struct {
    int width, height;
    // On tall screens the width decides. The design's shape is 1136 / 640 = 1.775, so 1080 × 1920
    // gets 2 × 1.775 / (1920 / 1080) = 1.996875.
    float worldHeight, viewportWidth;
    bool bands, pictures;
  } screens[] = {
      {640, 1136, 2, 1, false, false},          {1080, 1920, 1.996875f, 1, true, false},
      {1080, 2340, 1.6384616f, 1, true, false}, {1536, 2048, 1.1284768f, 1, true, true},
      {1920, 1080, 2, 0.7472f, true, true},  // a column in the middle
  };
  for (const auto& screen : screens) {
    Drive drive(Drive::Options{screen.width, screen.height, false});
    auto control = AddCamera();
    drive.Frame();
    std::string what = std::to_string(screen.width) + " × " + std::to_string(screen.height);
    EXPECT_NEAR(control->camWorldHeight, screen.worldHeight, 1e-5) << what;
    EXPECT_NEAR(control->myCam->viewport.width, screen.viewportWidth, 1e-3) << what;
    EXPECT_EQ(control->overlayPanel2GO->ChildCount(), screen.pictures ? 2 : 0) << what;
    // That is how the design really lies in the world.
    EXPECT_NEAR(control->uiRoot->Object()->LocalScale().y * 1136, screen.worldHeight, 0.01) << what;
    auto band = control->overlayPanelGO->Child(0);
    EXPECT_EQ(band->Active(), screen.bands) << what;
    // The design's upper edge is at 1136 / 2 = 568; the band must reach it to within one unit.
    EXPECT_GE(band->GetComponent<engine::MeshRenderer>()->SharedMesh()->vertices[1].y, 567) << what;
  }
}

TEST(WidaCamControlTest, FitsItAnewWhenTheScreenChanges) {
  Drive drive(Drive::Options{640, 1136, false});
  auto control = AddCamera();
  engine::SceneObject::Create("driver")->AddComponent<UpdateControl>();
  drive.Frame();
  int changes = 0;
  // Added after the first frame, so the first fit isn't counted.
  control->screenChangeEvent.Add([&changes] { ++changes; }, {}, 0);
  drive.Frame();
  EXPECT_EQ(changes, 0);
  engine::Window::Resize(640, 1400);
  // Two frames, yet one event: it tells of the change, not of the state.
  drive.Frame(2);
  EXPECT_EQ(changes, 1);
  EXPECT_TRUE(control->overlayPanelGO->Child(0)->Active());
  engine::Window::Resize(1000, 1136);  // it has become wide: a column, no pictures
  drive.Frame();
  EXPECT_FALSE(control->overlayPanelGO->Child(0)->Active());
  // The column is 1136 / 1.775 = 640 pixels wide, 0.64 of the screen.
  EXPECT_NEAR(control->myCam->viewport.width, 1136 / (1.775 * 1000), 0.001);
  EXPECT_EQ(WidaCamControl::wholeScreenWidth(), 1000);
}

TEST(UIColorLayerTest, OnlyOneFadesAtATime) {
  Drive drive(Drive::Options{640, 1136, false});
  EXPECT_EQ(UIColorLayer::Create()->color(), Color(0, 0, 0, 0.8f));
  auto first = UIColorLayer::Create(Color::Red), second = UIColorLayer::Create();
  first->SetAlpha(0.5f);
  EXPECT_EQ(first->color(), Color(1, 0, 0, 0.5f));
  int ends = 0;
  first->Fade(Color::Blue, 1, [&ends] { ++ends; });
  drive.Run(0.5);
  EXPECT_EQ(ends, 0);
  // A fade of another layer completes the running one at once: first turns blue and its end action
  // runs, with half a second left.
  second->Fade(Color::Clear, 0.5);
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(first->color(), Color::Blue);
  drive.Run(0.5);
  EXPECT_EQ(second->color(), Color::Clear);
  // Unlike ColorLayer, a clear layer stays active.
  EXPECT_TRUE(second->Object()->Active());
  auto copy = first->Object()->Copy()->GetComponent<UIColorLayer>();
  EXPECT_EQ(copy->color(), Color::Blue);
  // The copy must have a mesh of its own, or this would paint the first layer red as well.
  copy->SetColor(Color::Red);
  EXPECT_EQ(first->Object()->GetComponent<engine::MeshRenderer>()->SharedMesh()->floatColors[0], Color::Blue);
}

TEST(UIColorLayerTest, LiesRightBehindWhatIsInFrontOfIt) {
  Drive drive(Drive::Options{640, 1136, false});
  auto root = engine::WidgetRoot::Make("root", 8)->Object();
  auto panel = root->AddComponent<engine::Panel>();
  panel->SetOwnQueueNumber(3050);
  auto layer = UIColorLayer::Create();
  // The queue is worked out in a frame, so setting a field shows after the next one.
  auto queue = [&] {
    drive.Frame();
    return layer->Object()->GetComponent<engine::Renderer>()->SharedMaterial()->queue;
  };
  EXPECT_EQ(queue(), 3000);
  layer->explicitRenderQueue = 2500;
  EXPECT_EQ(queue(), 2500);
  layer->panelInFrontOfMe = panel;
  // The panel goes before the explicit number: 3050 - 1 = 3049.
  EXPECT_EQ(queue(), 3049);
  layer->widgetInFrontOfMe = engine::SceneObject::Create("widget", root)->AddComponent<engine::Widget>();
  layer->panelInFrontOfMe = {};
  EXPECT_EQ(queue(), 3049);  // nothing of the widget is drawn
}

TEST(ColorLayerTest, FadesScreens) {
  Drive drive(Drive::Options{640, 1136, false});
  auto control = AddCamera();
  ColorLayer::Init();
  // Init may be repeated; the layer still works afterwards.
  ColorLayer::Init();
  drive.Frame();
  auto object = control->overlayPanelGO->Find("ColorLayer");
  ASSERT_TRUE(object);
  // A clear layer is switched off, and the start of a fade switches it on again.
  ColorLayer::SetColor(Color::Clear);
  EXPECT_FALSE(object->Active());
  std::string ends;
  ColorLayer::Fade(Color::Black, 0.5, [&ends] { ends += "black "; });
  EXPECT_TRUE(object->Active());
  drive.Run(0.25);
  EXPECT_GT(ColorLayer::GetColor().a, 0.5f);
  // The new fade first completes the old one: black is reached and its action runs before this
  // call returns.
  ColorLayer::Fade(Color::Clear, 0.5, [&ends] { ends += "clear "; });
  EXPECT_EQ(ends, "black ");
  EXPECT_EQ(ColorLayer::GetColor(), Color::Black);
  drive.Run(0.5);
  EXPECT_EQ(ends, "black clear ");
  EXPECT_FALSE(object->Active());
}

}  // namespace
