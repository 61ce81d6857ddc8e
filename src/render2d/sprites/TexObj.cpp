/*
 * Keeps a quad's sprite, size, material and alpha in step. `SetWidth` and `SetHeight` only store
 * numbers; `Commit` takes them to the mesh and can fetch the material when the atlas has changed.
 * A fade runs through `_FadeStep`, which moves the alpha byte towards its target until
 * `_FinishFade` stops it and calls the waiting action.
 */
#include "render2d/sprites/TexObj.h"

#include "render2d/meshes/CreateRect.h"
#include "render2d/sprites/ScalableTexObj.h"

using engine::Ref;
using engine::Vector2;

DESCRIBE(TexObjParent, MyBehaviour)
DESCRIBE(TexObj, TexObjParent)

float TexObjParent::top() const {
  return Object()->Position().y + _height / 2;
}
float TexObjParent::bottom() const {
  return Object()->Position().y - _height / 2;
}
float TexObjParent::left() const {
  return Object()->Position().x - _width / 2;
}
float TexObjParent::right() const {
  return Object()->Position().x + _width / 2;
}

void TexObjParent::FadeOut(float time, float afterTime, engine::Action<> finishFadeAction,
                           uint8_t targetAlpha) {
  _Fade(ByteFade::Out, time, afterTime, std::move(finishFadeAction), targetAlpha);
}

void TexObjParent::FadeIn(float time, float afterTime, engine::Action<> finishFadeAction,
                          uint8_t targetAlpha) {
  _Fade(ByteFade::In, time, afterTime, std::move(finishFadeAction), targetAlpha);
}

void TexObjParent::_Fade(ByteFade::Direction direction, float time, float afterTime,
                         engine::Action<> finishFadeAction, uint8_t targetAlpha) {
  _finishFadeAction = std::move(finishFadeAction);
  // Without any time, or with the alpha already at its target, there is nothing to step through
  // and the alpha is set at once.
  if ((time > 0 || afterTime > 0) && targetAlpha != color32().a)
    return _fade.Start({this, &TexObjParent::_FadeStep}, direction, color32().a, targetAlpha, time,
                       afterTime);
  _SetAlphaByte(targetAlpha);
  if (isFading()) _FinishFade();
}

void TexObjParent::_FadeStep() {
  if (!isFading() || _fade.isWaiting()) return;
  _SetAlphaByte(_fade.Next(color32().a));
  if (color32().a == _fade.target()) _FinishFade();
}

void TexObjParent::_FinishFade() {
  // The fade is stopped and the action taken out of its field before the action runs, so the
  // action may start a new fade with an action of its own.
  _fade.Stop({this, &TexObjParent::_FadeStep});
  std::exchange(_finishFadeAction, {})();
}

Ref<TexObj> TexObj::Create(int id, float width, ShaderPtr shader) {
  return _Create<TexObj>(id, width, std::move(shader));
}

Ref<ScalableTexObj> TexObj::CreateSubType(int id, float width, ShaderPtr shader) {
  return _Create<ScalableTexObj>(id, width, std::move(shader));
}

void TexObj::OnCreated() {
  auto renderer = Object()->GetComponent<engine::MeshRenderer>();
  if (!renderer) renderer = Object()->AddComponent<engine::MeshRenderer>();
  myMesh = CreateRect::CreateMesh(0);
  renderer->SetOwnMesh(myMesh);
  TexObjParent::OnCreated();
}

void TexObj::ReInit(int id, float width, ShaderPtr newShader) {
  _texID = id;
  // -1 >> 16 is -1, which is no atlas, so `Commit` sees a change and sets the material even when
  // the atlas stays the same. A new shader needs that.
  _lastTexID = -1;
  shader = std::move(newShader);
  SetWidth(width);
  Commit(true);
}

void TexObj::SetWidth(float width) {
  _width = width;
  _height = TexManager::GetHeight(_texID, width);
}

void TexObj::SetHeight(float height) {
  _height = height;
  _width = TexManager::GetWidth(_texID, height);
}

void TexObj::Commit(bool isResetMat) {
  if (_lastTexID >> 16 != collectionIndex()) {
    _lastTexID = _texID;
    if (isResetMat) myR()->SetSharedMaterial(TexManager::GetSharedMat(_texID, this, shader));
  }
  // The sprite may have changed since the size was set. The anchored side stays and the other
  // follows the new shape: width 2 with a sprite of 100 by 50 gives height 1.
  if (isAnchorByWidth)
    SetWidth(_width);
  else
    SetHeight(_height);
  TexManager::SetMesh(_texID, *myMesh, _width);
}

bool TexObj::Equals(const Ref<TexObjParent>& other) const {
  auto quad = other.As<TexObj>();
  return quad && quad->_texID == _texID;
}

void TexObj::InitUV4(std::span<const Vector2> v) {
  myMesh->uv[3] = _oriUV4 = {v.begin(), v.end()};
}

void TexObj::SetUV4Offset(Vector2 offset) {
  _uv4Offset = offset;
  _WriteUV4();
}

void TexObj::SetUV4Scale(Vector2 scale) {
  _uv4Scale = scale;
  _WriteUV4();
}

void TexObj::_WriteUV4() {
  // Starting from the stored uv keeps calls from adding up: 0.5 with scale 2 and offset 0.1 gives
  // 1.1, however often it is set.
  myMesh->uv[3] = _oriUV4;
  for (Vector2& uv : myMesh->uv[3]) uv = uv * _uv4Scale + _uv4Offset;
}
