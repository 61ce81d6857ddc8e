/*
 * Lays large rectangles over the battle field and changes their alpha, directly or through curve
 * animations. Each mask works through a MaskQuad, which writes colour into the mesh and visibility
 * into the renderer. WholeScreenMask also keeps a flag beside its two fades, so that a repeated
 * request doesn't restart one. Init has to come first, since it builds the quad and the fades that
 * the other methods use.
 */
#include "battle/presentation/WholeScreenMask.h"

#include "battle/presentation/ZLayer.h"
#include "engine/scene/SceneObject.h"
#include "foundation/numbers/MathLib.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/meshes/CreateRect.h"
#include "render2d/meshes/ModifyMesh.h"
#include "render2d/shading/ShaderLib.h"

using engine::Color32;

namespace GP {

namespace {
constexpr int DarkAlpha = 200;
// Fades count in parts of one, the quad's colour in bytes: 200 / 255 is about 0.784, which Black
// scales back to about 200.
constexpr float Dark = DarkAlpha / 255.f, DarkeningTime = 0.3f;
// 0.002 * 255 is 0.51, about half of one alpha step, so a mask hidden here could hardly be seen
// anyway.
constexpr float LeastAlpha = 0.002f;  // below it, a mask is hidden

Color32 Black(float alpha) {
  return {0, 0, 0, MathLib::ToByte(alpha * 255, true)};
}
}  // namespace

void MaskQuad::Build(float zLayer, Color32 color) {
  constexpr float HalfSize = 6.6f;
  auto object = CreateRect::Create(HalfSize, engine::Material::Make(*ShaderLib::vertexColorShader));
  // Create leaves its results in static members, so they are taken over at once, before another
  // rectangle can replace them.
  _renderer = *CreateRect::tmpR;
  _mesh = *CreateRect::tmpMesh;
  object->SetParent(GPObjs::myT());
  object->SetPosition({SymbolicConstant::gpCamX, 0, zLayer});
  SetColor(color);
  SetShown(false);
}

void MaskQuad::Destroy() {
  _renderer = nullptr;
  _mesh = nullptr;
}

void MaskQuad::SetColor(Color32 color) {
  // The mesh is null before Build and after Destroy. A call that comes then, such as one from an
  // animation, does nothing.
  if (_mesh) ModifyMesh::ModifyColor(*_mesh, color);
}
void MaskQuad::SetShown(bool isShown) {
  if (_renderer) _renderer->SetEnabled(isShown);
}

void WholeScreenMask::Init() {
  _quad.Build(ZLayer2D::Background, {0, 0, 0, DarkAlpha});
  _isDarken = false;
  _darkenAnim = std::make_shared<CurveAni>();
  _darkenAnim->Init({this, &WholeScreenMask::SetAlpha}, {{0, 0}, {DarkeningTime, Dark}});
  _unDarkenAnim = std::make_shared<CurveAni>();
  _unDarkenAnim->Init({this, &WholeScreenMask::SetAlpha}, {{0, Dark}, {DarkeningTime, 0}})
      ->CreateEnd({this, &WholeScreenMask::_Hide});
}

void WholeScreenMask::Destroy() {
  _darkenAnim->End();
  _unDarkenAnim->End();
  _quad.Destroy();
}

void WholeScreenMask::SetAlpha(float v) {
  _quad.SetColor(Black(v));
}

void WholeScreenMask::PlayDarkenAnim() {
  if (_isDarken) return;
  // The fade-out is ended before the quad is shown. In the other order, its end callback _Hide
  // could hide the mask that is about to darken.
  _unDarkenAnim->End();
  _isDarken = true;
  _quad.SetShown(true);
  _darkenAnim->Play();
}

void WholeScreenMask::PlayUnDarkenAnim() {
  if (!_isDarken) return;
  _isDarken = false;
  _darkenAnim->End();
  _unDarkenAnim->Play();
}

void WholeScreenMask::Darken() {
  // Stops both fades first, so that neither goes on changing the alpha of a mask that is meant to
  // stay as it is.
  UnDarken();
  _isDarken = true;
  _quad.SetShown(true);
}

void WholeScreenMask::UnDarken() {
  _darkenAnim->End();
  _unDarkenAnim->End();
  _isDarken = false;
}

void WholeScreenMaskForAnim::Init(float zLayer) {
  _quad.Build(zLayer, {0, 0, 0, DarkAlpha});
}

void WholeScreenMaskForAnim::SetAlpha(float v) {
  _quad.SetShown(v >= LeastAlpha);
  if (v >= LeastAlpha) _quad.SetColor(Black(v));
}

void CustomWholeScreenMask::Init(Color32 baseColor, float zLayer) {
  _baseColor = baseColor;
  _quad.Build(zLayer, baseColor);
}

void CustomWholeScreenMask::Destroy() {
  _quad.Destroy();
}

void CustomWholeScreenMask::SetAlpha(float a) {
  _quad.SetShown(a >= LeastAlpha);
  if (a < LeastAlpha) return;
  // Works on a copy: scaling _baseColor itself would make the mask fainter with every call. With a
  // base alpha of 128, a = 0.5 gives 64.
  Color32 color = _baseColor;
  color.a = MathLib::ToByte(static_cast<float>(_baseColor.a) * a, true);
  _quad.SetColor(color);
}

void CustomWholeScreenMask::_Play(Ani::KeyFrames keyFrame) {
  // The keys are pairs of time and alpha part. PlayFlash(0.2) passes 0 at 0, 1 at 0.2 and 0 at
  // 0.4, so a flash lasts twice the time it is given.
  _anim->Init({this, &CustomWholeScreenMask::SetAlpha}, std::move(keyFrame))->Play();
}

}  // namespace GP
