/*
 * Plays frame animations in two ways. `TexObjSheetAnimation` steps through sprite ids: `Play` and
 * `Resume` hook `_Step` to the update event, `_Advance` turns the time passed into a frame number,
 * and the virtual `_ShowFrame` puts that frame on the quad. `TextureSheetAnimation` moves the uv
 * of a mesh over a grid of tiles instead: `OnUpdate` picks tile and colour, and `OnLateUpdate`
 * writes the colours. Until `_Init` has taken the mesh, both of these do nothing.
 */
#include "render2d/sprites/SheetAnimation.h"

#include <algorithm>
#include <numeric>

#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/numbers/SymbolicConstant.h"

using engine::Ref;

namespace GP {

DESCRIBE(TexObjSheetAnimation, TexObj)
DESCRIBE(TexObjSheetAnimWithSize, TexObjSheetAnimation)

Ref<TexObjSheetAnimation> TexObjSheetAnimation::Create(std::vector<int> ids, float framePerSecond,
                                                       float width, ShaderPtr shader) {
  auto animation = _Create<TexObjSheetAnimation>(ids.at(0), width, std::move(shader));
  animation->_Init(std::move(ids), framePerSecond);
  return animation;
}

std::vector<int> TexObjSheetAnimation::Frames(int firstID, int lastID) {
  // Ids 5 to 8 need 8 - 5 + 1 = 4 places. lastID must not be below firstID, since a negative count
  // would become a huge size.
  std::vector<int> ids(static_cast<size_t>(lastID - firstID + 1));
  std::iota(ids.begin(), ids.end(), firstID);
  return ids;
}

void TexObjSheetAnimation::_Init(std::vector<int> ids, float framePerSecond) {
  _id = std::move(ids);
  _timePerFrame = 1 / framePerSecond;
}

void TexObjSheetAnimation::Play() {
  if (_isPlaying) return;
  _timePassed = 0;
  Resume();
}

void TexObjSheetAnimation::Pause() {
  if (std::exchange(_isPlaying, false)) UpdateControl::myEvent->Remove({this, &TexObjSheetAnimation::_Step});
}

void TexObjSheetAnimation::Resume() {
  if (!std::exchange(_isPlaying, true)) UpdateControl::myEvent->Add({this, &TexObjSheetAnimation::_Step});
}

void TexObjSheetAnimation::GoToTime(float time) {
  _timePassed = time;
  _Advance();
}

void TexObjSheetAnimation::SetActive(bool isActive) {
  if (std::exchange(_isActive, isActive) != isActive) Object()->SetActive(isActive);
}

void TexObjSheetAnimation::_Step() {
  if (_isPlaying) _Advance();
}

void TexObjSheetAnimation::_Advance() {
  _timePassed += engine::Time::Delta();
  int frame = static_cast<int>(_timePassed / _timePerFrame);
  // At 10 frames a second `_timePerFrame` is 0.1, so 0.25 seconds give frame 2, and the quad is
  // touched only when that number changes. `_lastFrame` starts at -1 so that frame 0 counts as a
  // change.
  if (frame == _lastFrame) return;
  if (frame >= static_cast<int>(_id.size())) {
    if (wrapMode == WrapMode::Hide) {
      Pause();
      // Nothing in this class brings the object back from there, so whoever plays it again has to
      // place it.
      return Object()->SetPosition(SymbolicConstant::hidedPos);
    }
    _timePassed = 0;
    frame = 0;
  }
  _ShowFrame(static_cast<size_t>(frame));
  _lastFrame = frame;
}

void TexObjSheetAnimation::_ShowFrame(size_t frame) {
  // Only the uv change, so the frames must share the first one's atlas, and they are drawn at its
  // size.
  TexManager::SetUV(_id.at(frame), *myMesh);
}

Ref<TexObjSheetAnimWithSize> TexObjSheetAnimWithSize::Create(std::vector<int> ids,
                                                             const std::vector<float>& pixelWidth,
                                                             float framePerSecond, float width,
                                                             ShaderPtr shader) {
  auto animation = _Create<TexObjSheetAnimWithSize>(ids.at(0), width, std::move(shader));
  animation->_Init(std::move(ids), framePerSecond);
  float widest = std::ranges::max(pixelWidth);
  // Pixel widths 50 and 100 with width 2 give 1 and 2. Each id needs an entry, or `_ShowFrame`
  // throws at the first frame without one.
  for (float pixels : pixelWidth) animation->_frameWidths.push_back(width / widest * pixels);
  return animation;
}

void TexObjSheetAnimWithSize::_ShowFrame(size_t frame) {
  // The id comes before the width, because `SetWidth` takes the height from the current sprite's
  // shape.
  SetTexID(_id.at(frame));
  SetWidth(_frameWidths.at(frame));
  Commit(true);
}

}  // namespace GP

DESCRIBE(TextureSheetAnimation, engine::Component,
         {"isDisableWhenFinish", &TextureSheetAnimation::isDisableWhenFinish},
         {"isLoop", &TextureSheetAnimation::isLoop}, {"tileX", &TextureSheetAnimation::tileX},
         {"tileY", &TextureSheetAnimation::tileY}, {"numOfFrame", &TextureSheetAnimation::numOfFrame},
         {"frameOverTime", &TextureSheetAnimation::frameOverTime},
         {"colorOverLifeTime", &TextureSheetAnimation::colorOverLifeTime},
         {"totalTime", &TextureSheetAnimation::totalTime})
DESCRIBE(ColorForAnimCurve, engine::Component, {"color", &ColorForAnimCurve::color})

void TextureSheetAnimation::OnCreated() {
  // Without tiles there is nothing to cut yet. `Init` only stores values, so `_Init` has to be
  // called after it.
  if (tileX != -1) _Init();
}

void TextureSheetAnimation::Init(int columns, int rows, engine::Curve frames, engine::Gradient colors) {
  tileX = columns, tileY = rows;
  numOfFrame = columns * rows;
  frameOverTime = std::move(frames);
  colorOverLifeTime = std::move(colors);
}

// It takes a mesh of its own: copies of a template share theirs, and each would cut the last one's tile
// again.
void TextureSheetAnimation::_Init() {
  _mesh = Object()->GetComponent<engine::MeshRenderer>()->OwnMesh();
  _oriUV = _mesh->uv[0];
  _oriColor.assign(_mesh->colors.begin(), _mesh->colors.end());
  _oriColor.resize(_mesh->vertices.size());
  if (numOfFrame < 1) numOfFrame = tileX * tileY;
  _ShowFrame(0);
}

void TextureSheetAnimation::_ShowFrame(int frame) {
  engine::Vector2 size(1 / static_cast<float>(tileX), 1 / static_cast<float>(tileY));
  // Frames count from the top, but v grows upwards. With 4 by 2 tiles, frame 5 is column 1 and row
  // 2 - 1 - 1 = 0, the lower one, and a uv of 0.5, 0.5 becomes 0.375, 0.25.
  engine::Vector2 tile(static_cast<float>(frame % tileX), static_cast<float>(tileY - 1 - frame / tileX));
  for (size_t i = 0; i < _oriUV.size(); ++i) _mesh->uv[0][i] = (_oriUV[i] + tile) * size;
}

void TextureSheetAnimation::OnUpdate() {
  if (!_mesh) return;
  _timePassed += engine::Time::Delta();
  if (isDisableWhenFinish && !isLoop && _timePassed > totalTime) Object()->SetActive(false);
  // The curve is read in seconds and gives a frame number, while the gradient below is read by the
  // share of `totalTime`.
  _ShowFrame(std::clamp(static_cast<int>(frameOverTime.At(_timePassed)), 0, numOfFrame - 1));
  _color = colorOverLifeTime.At(_timePassed / totalTime);
  if (isLoop && _timePassed >= totalTime) _timePassed = 0;
}

void TextureSheetAnimation::OnLateUpdate() {
  if (!_mesh) return;
  _mesh->colors.clear();
  for (engine::Color own : _oriColor) _mesh->colors.emplace_back(own * _color.WithAlpha(_color.a * _alpha));
}

void ColorForAnimCurve::InitSetColorAction(engine::Action<engine::Color32> action,
                                           engine::Color defaultColor) {
  _setColorAction = std::move(action);
  color = defaultColor;
}
