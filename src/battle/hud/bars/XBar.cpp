/*
 * Draws gauges whose left end stays put while the right end moves. One constructor looks a gauge
 * up in a table and takes its place and size from a layout layer; the other two compute a window
 * inside a border picture. All three end in _InitInnerBar, which measures the fill sprite and
 * moves its pivot to the left end. _ShowWidth relies on those measurements to crop or stretch the
 * fill's mesh to the current width.
 */
#include "battle/hud/bars/XBar.h"

#include <algorithm>

#include "battle/presentation/layout/GPUIBuilder.h"
#include "render2d/meshes/ModifyMesh.h"
#include "render2d/sprites/ScalableTexObj.h"

using engine::Vector2;
using engine::Vector3;

namespace {

// Where the left end of a bar lies.
enum class Start { Unplaced, LeftEdge, BottomEdge, Center };

// `layer` gives place and size while `fill` is the sprite drawn. They differ for GPFeverBar, which
// is laid out as FEVER_GAGE_MAX but filled with FEVER_GAGE.
struct Kind {
  Bar::Type type;
  bool inMainLayout;
  int layer, fill;
  float widthWhenZero;
  Start start;
  Vector3 offset = {};
};

using Type = Bar::Type;
using Sprite = Tex::main;
constexpr Kind Kinds[] = {
    {Type::EnemyHPBar, false, Sprite::ENEMY_HP, Sprite::ENEMY_HP, 0.005f, Start::LeftEdge, {0, 0, -25}},
    {Type::EnemyChargeBar, true, Sprite::ANGERBAR, Sprite::ANGERBAR, 0.01f, Start::LeftEdge, {0, 0, -25}},
    {Type::PlayerChargeBar, true, Sprite::LOWERUI_PLAYER1_BAR_MPTEX, Sprite::LOWERUI_PLAYER1_BAR_MPTEX,
     0.075f, Start::Unplaced},
    {Type::PlayerHPBar, false, Sprite::_1P_HP_BAR, Sprite::_1P_HP_BAR, 0.001f, Start::Unplaced},
    {Type::GPFishingWeigth, true, Sprite::ANGERBAR, Sprite::ANGERBAR, 0, Start::LeftEdge, {0, -0.1f, -26}},
    {Type::GPFishingMax, false, Sprite::TIME_BAR, Sprite::TIME_BAR, 0, Start::LeftEdge, {0, 0, -25}},
    {Type::GPFeverBar,
     false,
     Sprite::FEVER_GAGE_MAX,
     Sprite::FEVER_GAGE,
     0.001f,
     Start::BottomEdge,
     {0, 0, -54.1f}},
    {Type::GPFeveringBar,
     false,
     Sprite::FEVER_GAGE_MAX,
     Sprite::FEVER_GAGE_MAX,
     0.001f,
     Start::BottomEdge,
     {0, 0, -54}},
    {Type::TeamHPBar, false, Sprite::T_HP_BAR, Sprite::T_HP_BAR, 0.005f, Start::Center, {0, 0, -56}},
};

// Returns where the fill's left end goes, since that is the bar's pivot. An unplaced bar is
// centred on the origin: a layer 4 wide gives x = -2.
Vector2 PlaceOf(Start start, const PsdUIRectInfo& layer) {
  switch (start) {
    case Start::LeftEdge:
      return {layer.x - layer.width() / 2, layer.y};
    case Start::BottomEdge:
      return {layer.x, layer.y - layer.height() / 2};
    case Start::Center:
      return {layer.x, layer.y};
    case Start::Unplaced:
      break;
  }
  return {-layer.width() / 2, 0};
}

}  // namespace

XBar::XBar(Type type) {
  const Kind* kind = std::ranges::find(Kinds, type, &Kind::type);
  // A type without a row leaves `barTO` null, which ChangeBarTex checks for.
  if (kind == std::end(Kinds)) return;
  auto layer =
      (kind->inMainLayout ? GpUiHandler::uiBuilder() : GpUiHandler::uiBuilderBattle()).GetInfo(kind->layer);
  _widthWhenZero = kind->widthWhenZero;
  _myT = engine::SceneObject::Create("XBar");
  _InitInnerBar(kind->fill, {layer->width(), layer->height()}, {});
  _myT->SetPosition(Vector3(PlaceOf(kind->start, *layer)) + kind->offset);
}

XBar::XBar(int borderTex, int barTex, int optionalBackgroundTex, float pixelWidth, float pixelHeight,
           Vector2 barPixelLowerLeft, Vector2 barPixelUpperRight, float width) {
  float pixel = width / pixelWidth;
  _MakeBorder(borderTex, width);
  // Pixels count from the lower left corner, but the border's origin is its middle. In a 100 by 20
  // picture, a window from (10, 5) to (90, 15) gets the centre (0, 0) and a size of 80 by 10
  // pixels, which `pixel` turns into scene units.
  _FillWindow(barTex, optionalBackgroundTex > 0 ? optionalBackgroundTex : -1,
              (barPixelLowerLeft + barPixelUpperRight - Vector2(pixelWidth, pixelHeight)) / 2 * pixel,
              (barPixelUpperRight - barPixelLowerLeft) * pixel);
}

XBar::XBar(int borderTex, int barTex, int optionalBackgroundTex, float pixelWidth, float pixelHeight,
           Vector2 barPixelLowerLeft, Vector2 barPixelUpperRight, float startScalePixelX,
           float endScalePixelX, float width, float height) {
  float naturalWidth =
      borderTex >= 0 ? TexManager::GetWidth(borderTex, height) : height * pixelWidth / pixelHeight;
  float pixel = naturalWidth / pixelWidth;
  _MakeBorder(borderTex, naturalWidth);
  if (borderTO) borderTO->ScaleX(width, startScalePixelX / pixelWidth, endScalePixelX / pixelWidth);
  // The stretch goes wholly to the window, as the margins keep their size: with a natural width of
  // 2 and a `width` of 3, a window of 1.6 becomes 2.6.
  _FillWindow(barTex, optionalBackgroundTex,
              (barPixelLowerLeft + barPixelUpperRight - Vector2(pixelWidth, pixelHeight)) / 2 * pixel,
              (barPixelUpperRight - barPixelLowerLeft) * pixel + Vector2(width - naturalWidth, 0));
}

void XBar::_MakeBorder(int borderTex, float width) {
  _myT = engine::SceneObject::Create("XBar");
  if (borderTex < 0) return;
  borderTO = TexObj::CreateSubType(borderTex, width);
  borderTO->myT()->SetParent(_myT);
  _quads.emplace_back(borderTO);
}

// With a background, both lie behind the border.
void XBar::_FillWindow(int barTex, int backgroundTex, Vector2 center, Vector2 size) {
  constexpr float Gap = 0.1f;
  // With a background, the fill lies at z 0.1 and the background at 0.2. Without one, the fill
  // lies at -0.1, in front of the border.
  Vector3 start(center.x - size.x / 2, center.y, backgroundTex > 0 ? Gap : -Gap);
  if (backgroundTex >= 0) {
    _InitInnerBar(backgroundTex, size, start + Vector3(0, 0, Gap));
    // _InitInnerBar leaves its quad in `barTO`, so the background is built first and saved here
    // before the fill replaces it. It keeps its full width afterwards, because _ShowWidth changes
    // `barTO` alone.
    backgroudTO = barTO;
  }
  _InitInnerBar(barTex, size, start);
}

void XBar::_InitInnerBar(int barTex, Vector2 size, Vector3 barLocalPos) {
  _oriVertexWidth = TexManager::GetWidth(barTex, size.y);
  barTO = TexObj::Create(barTex, _oriVertexWidth);
  barTO->myT()->SetParent(_myT);
  barTO->myT()->SetLocalPosition(barLocalPos);
  _quads.emplace_back(barTO);
  // Measured before _ShowWidth first moves the left texture edge; later it would give the cropped
  // width.
  _oriUVWidth = barTO->myMesh->uv[0][3].x - barTO->myMesh->uv[0][0].x;
  ModifyMesh::ChangePivotPoint(*barTO->myMesh, Vector3(_oriVertexWidth / 2, 0));
  _ChangeMesh(_widthWhenOne = size.x);
}

void XBar::_ShowWidth() {
  // For a natural width of 2, a current width of 0.5 shows the right quarter of the sprite
  // undistorted. A width of 3 caps the share at 1, so the whole sprite is stretched.
  float share = currentWidth() < _oriVertexWidth ? currentWidth() / _oriVertexWidth : 1;
  auto& uv = barTO->myMesh->uv[0];
  uv[0].x = uv[1].x = uv[2].x - share * _oriUVWidth;
  auto& corners = barTO->myMesh->vertices;
  corners[2].x = corners[3].x = corners[0].x + currentWidth();
}

void XBar::ChangeBarTex(int texID) {
  if (!barTO || barTO->texID() == texID) return;
  barTO->SetTexID(texID);
  TexManager::SetUV(texID, *barTO->myMesh);
  // The new sprite's coordinates replace the cropped ones, so the crop has to be applied again.
  _ShowWidth();
}

// Adding the width to the position works because the pivot is the left end, and as long as the bar
// is neither scaled nor turned.
float XBar::barEndLocalX() const {
  return barTO->myT()->Position().x + currentWidth();
}
