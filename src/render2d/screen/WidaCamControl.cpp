/*
 * Measures the window, compares its shape with the design's and lays out bands, pictures and
 * camera to match. OnCreated builds the panels and bands and decides once whether the side
 * pictures belong to the layout. Reset then does the fitting, as often as the size changes: it
 * measures, moves the bands, sets the viewport and tells the listeners. The measured size and the
 * current instance live in one global state, which the static getters read.
 */
#include "render2d/screen/WidaCamControl.h"

#include <algorithm>
#include <cmath>

#include "app/resource/ResourceManager.h"
#include "debug/testing/DisplayFPS.h"
#include "engine/canvas/Canvas.h"
#include "engine/platform/Window.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "render2d/meshes/CreateRect.h"
#include "render2d/meshes/ModifyMesh.h"
#include "render2d/screen/testCanvas.h"
#include "ui/layout/WIDAFactory.h"

using engine::Ref;
using engine::SceneObject;

DESCRIBE(WidaCamControl, engine::Component, {"Reset", &WidaCamControl::Reset})

namespace {

struct CameraState {
  engine::Ref<WidaCamControl> instance;
  float width = 0, height = 0;
};
engine::Global<CameraState> cameraState;

constexpr float DesignWidth = SymbolicConstant::WidaCamWidth, DesignHeight = SymbolicConstant::WidaCamHeight;
constexpr float WidthWithPictures = 1510, PictureWidth = 437, BandPictureHeight = 780;
constexpr float BandStart = 567.1f;  // from the middle
constexpr int WidaLayer = SymbolicConstant::UI2DLayer;

// A strict comparison: a screen of exactly the design's shape is not wide. It reads the stored
// size, so MeasureScreen has to run before it.
bool IsWide() {
  return cameraState->width / cameraState->height > DesignWidth / DesignHeight;
}
void MeasureScreen() {
  cameraState->width = static_cast<float>(engine::Window::Width());
  cameraState->height = static_cast<float>(engine::Window::Height());
}

}  // namespace

engine::Ref<WidaCamControl> WidaCamControl::instance() {
  return cameraState->instance;
}
float WidaCamControl::wholeScreenWidth() {
  return cameraState->width;
}
float WidaCamControl::wholeScreenHeight() {
  return cameraState->height;
}

engine::Ref<SceneObject> WidaCamControl::_MakePanel(const char* name, int depth) {
  auto object = SceneObject::Create(name, Object());
  object->SetLayer(WidaLayer);
  auto panel = object->AddComponent<engine::Panel>();
  panel->SetDepth(depth);
  // The bands at 101 and the pictures over them at 102 rank above this.
  panel->SetSortingOrder(100);
  return object;
}

void WidaCamControl::OnCreated() {
  cameraState->instance = this;
  uiRoot = Object()->GetComponent<engine::WidgetRoot>();
  myCam = Object()->GetComponentBelow<engine::Camera>(true);
  overlayPanelGO = _MakePanel("overlayPanel", 10000000);
  overlayPanel2GO = _MakePanel("overlayPanel2", 9999999);

  auto material = engine::Material::Make(engine::Shader::Find("Custom/Sprite/VertexColor"));
  material->queue = 6000;
  for (Band* band : {&_top, &_bottom}) {
    // The size 1 is a placeholder, since _DrawBorder replaces the vertices. The mesh and renderer
    // are picked up from CreateRect's shared results before the next band is made.
    band->go = CreateRect::Create(1, material);
    band->mesh = *CreateRect::tmpMesh;
    (*CreateRect::tmpR)->sortingOrder = 101;
    ModifyMesh::ModifyColor(*band->mesh, {0, 0, 0});
    band->go->SetLayer(WidaLayer);
    band->go->SetParent(overlayPanelGO, SceneObject::Keep::Local);
  }

  MeasureScreen();
  // Decided once: a window that changes its shape later keeps the layout with or without pictures,
  // and Reset only fits that layout anew.
  _isIncludeLeftRight = IsWide();
  if (!_isIncludeLeftRight) return;
  if (uiRoot) uiRoot->width = static_cast<int>(WidthWithPictures);
  auto atlas = CV::ResourceManager::GetInstance()->Load<engine::Atlas>("UI/IPad_BG");
  auto make = [&](const char* name, float width, float height, engine::Vector2 place,
                  Ref<SceneObject> panel) {
    auto sprite = WIDAFactory::CreateSprite(atlas, name, width, height, place.x, place.y, panel);
    sprite->Object()->SetLayerOfTree(WidaLayer);
    sprite->Object()->AddComponent<engine::TouchArea>();  // touches end here
  };
  auto overBands = _MakePanel("libraryPanel", 9999998);
  overBands->GetComponent<engine::Panel>()->SetSortingOrder(102);
  // The picture is placed by its middle: 567.1 + 390 = 957.1 puts its lower edge exactly where the
  // band starts.
  make("above", WidthWithPictures, BandPictureHeight, {0, BandStart + BandPictureHeight / 2}, overBands);
  make("below", WidthWithPictures, BandPictureHeight, {0, -BandStart - BandPictureHeight / 2}, overBands);
  // The middle at -537.5 and the width of 437 make it span -756 to -319, one unit past the edge of
  // the 1510 wide layout.
  make("left", PictureWidth, DesignHeight, {-537.5f, 0}, overlayPanel2GO);
  make("right", PictureWidth, DesignHeight, {537.5f, 0}, overlayPanel2GO);
}

void WidaCamControl::Reset() {
  // Goes first, because it measures the screen and sets camWorldHeight, and the steps below use
  // both.
  _DrawBorder();
  engine::Canvas::SetHeightShare(camWorldHeight / 2);
  _ReCalcCamViewPort(_isIncludeLeftRight ? DesignHeight / WidthWithPictures
                                         : SymbolicConstant::camWidthToHeight);
  if (uiRoot) uiRoot->Fit();
  if (auto bars = engine::Scene::FindComponent<testCanvas>()) bars->SetMaskImage();
  // Last, so that listeners find the new sizes, viewport and bands in place.
  screenChangeEvent.Invoke();
}

// Reset stores the new size, so further calls do nothing until the window changes again.
void WidaCamControl::ResetIfScreenChanged() {
  if (cameraState->width != static_cast<float>(engine::Window::Width()) ||
      cameraState->height != static_cast<float>(engine::Window::Height()))
    Reset();
}

void WidaCamControl::_DrawBorder() {
  MeasureScreen();
  float width = _isIncludeLeftRight ? WidthWithPictures : DesignWidth;
  _isDrawBorder = _isIncludeLeftRight || !IsWide();
  // How much of the design's space above and below is left over.
  float rest = std::max(0.f, std::ceil(cameraState->height * width / cameraState->width - DesignHeight));
  if (!_isIncludeLeftRight && rest == 0) _isDrawBorder = false;
  // The design's share of the visible height, where 2 stands for all of it. If 1510 units fill a
  // screen of 2000 by 1500, 1132.5 units are visible, and the result is 2 * DesignHeight / 1132.5.
  // The cap holds it at 2 where less than the design's height is visible.
  camWorldHeight =
      _isDrawBorder ? std::min(2.f, 2 * cameraState->width / cameraState->height * DesignHeight / width) : 2;

  // Half of the rest goes to each side, plus some overlap past the screen's edge. A rest of 40
  // without pictures ends the band at 567.1 + 20 + 10 = 597.1.
  float x = width / 2, end = BandStart + rest / 2 + (_isIncludeLeftRight ? 20 : 10);
  _top.mesh->vertices = {{-x, BandStart}, {-x, end}, {x, end}, {x, BandStart}};
  _bottom.mesh->vertices = {{-x, -end}, {-x, -BandStart}, {x, -BandStart}, {x, -end}};
  CalcSetActive();
}

void WidaCamControl::_ReCalcCamViewPort(float heightToWidth) {
  if (!myCam) return;
  // The share of the screen's width that the layout needs at full height. A ratio of 1.5 on 2000
  // by 1500 gives 1500 / 3000 = 0.5, so the viewport starts at 0.25025 and is 0.4995 wide. From 1
  // upwards the camera takes the whole screen.
  float width = cameraState->height / (heightToWidth * cameraState->width);
  constexpr float Hair = 0.00025f;  // a margin against seams
  if (width < 1)
    myCam->viewport = {(1 - width) / 2 + Hair, 0, width - 2 * Hair, 1};
  else
    myCam->viewport = {0, 0, 1, 1};
}

void WidaCamControl::CalcSetActive() {
  _top.go->SetActive(_isDrawBorder);
  _bottom.go->SetActive(_isDrawBorder);
  // The bands are children of this panel too, so they must have their state before the children
  // are looked at.
  const auto& shown = overlayPanelGO->Children();
  overlayPanelGO->SetActive(
      DisplayFPS::isDisplayFPS() ||
      std::any_of(shown.begin(), shown.end(), [](auto* child) { return child->Active(); }));
}
