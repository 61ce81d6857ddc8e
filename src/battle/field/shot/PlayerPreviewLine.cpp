/*
 * Draws a preview of a shot as up to twenty straight textured pieces. Display works out the
 * length, lets _Trace cast the path into _LineBackup as pairs of start and end, shows one piece
 * for each pair and hides the rest. If the length ran out before the path was stopped, _FadeEnd
 * makes the tip transparent. The pieces share one material, so _Scroll moves the dots of them all
 * with a single offset; it is registered for updates only while the line is displayed.
 */
#include "battle/field/shot/PlayerPreviewLine.h"

#include "app/resource/ResourceManager.h"
#include "battle/field/obstacles/Obstacle.h"
#include "battle/field/shot/ShotRay.h"
#include "battle/presentation/ZLayer.h"
#include "battle/skills/core/ManagedLong.h"
#include "data/cards/CatcherData.h"
#include "engine/drawing/Renderer.h"
#include "engine/resources/Loaded.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/numbers/MathLib.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/shading/ShaderLib.h"

using engine::Vector2;

namespace GP {

namespace {

constexpr float PictureLength = 3.6f, BarHeight = PictureLength * 9 / 1136;
constexpr float FadeLength = 0.3f;
// One whole picture passes in 40 seconds.
constexpr double PicturesPerSecond = 0.025;

}  // namespace

void PlayerPreviewLine::Init(GPMainLogic* gp, const ManagedLong* shotLength) {
  _gp = gp;
  _shotLength = shotLength;
  auto dots = CV::ResourceManager::GetInstance()->Load<engine::Texture>("GPTextures/dottedBar");
  // The texture must repeat, because the scroll offset and pieces longer than a picture take u
  // outside 0 to 1.
  if (dots) dots->SetRepeat(true);
  _material = engine::Material::Make(*ShaderLib::singleTexShader, dots);
  for (PreviewLineSegment& piece : _lineSegments) piece.Init(_material);
  _LineBackup.reserve(2 * LINE_SEGMENT_MAX);
}

void PlayerPreviewLine::Destroy() {
  isDisplaying = false;
  UpdateControl::myEvent->Remove({this, &PlayerPreviewLine::_Scroll});
}

// Adds an entry even if the key already has one; removal drops all entries of that key.
void PlayerPreviewLine::SetPreviewLineLength(float newRate, engine::Identity key) {
  _modifyPreviewLineLength.push_back({newRate, key});
  _CalcPreviewLineLength();
}

void PlayerPreviewLine::RemoveSetPreviewLineLength(engine::Identity key) {
  std::erase_if(_modifyPreviewLineLength,
                [key](const ModifyPreviewLineLength& entry) { return entry.key == key; });
  _CalcPreviewLineLength();
}

// Reads the shot's length now, so a later change to it counts only from the next set or remove.
void PlayerPreviewLine::_CalcPreviewLineLength() {
  Long longest;
  for (const ModifyPreviewLineLength& entry : _modifyPreviewLineLength)
    longest = std::max(longest, _shotLength->GetVal() * entry.lengthRate);
  _previewLineLength = longest;
}

void PlayerPreviewLine::Display(Vector2 startPos, Vector2 startDirection, float lineLengthRate) {
  if (!std::exchange(isDisplaying, true)) UpdateControl::myEvent->Add({this, &PlayerPreviewLine::_Scroll});
  const CatcherData& catcher = CurrentCatcher(*_gp);
  // The catcher's length is in hundredths and counts as at least 0.5: a value of 20 with a preview
  // length of 1.5 and a rate of 1 gives 0.75.
  float length =
      std::max(static_cast<float>(catcher.length) / 100, 0.5f) * _previewLineLength * lineLengthRate;
  bool runsOut = _Trace(startPos, startDirection, length, catcher.canReflect);

  size_t count = _LineBackup.size() / 2;
  for (size_t i = 0; i < _lineSegments.size(); ++i) {
    if (i < count)
      _lineSegments[i].Show(_LineBackup[2 * i].xy(), _LineBackup[2 * i + 1].xy());
    else
      _lineSegments[i].Hide();
  }
  // This must follow Show, which sets the piece's length and resets its fade. _Trace returns true
  // only after storing a pair, so count is at least 1 here.
  if (runsOut) _FadeEnd(count - 1);
}

// False if something ends it before its length does.
bool PlayerPreviewLine::_Trace(Vector2 start, Vector2 direction, float length, bool reflects) {
  _LineBackup.clear();
  ShotHit hit{start, {}, nullptr, direction};
  while (_LineBackup.size() < 2 * LINE_SEGMENT_MAX) {
    Vector2 from = hit.point;
    hit = CastShot(from, hit.onward, hit.collider, !reflects);
    float way = Distance(from, hit.point);
    _LineBackup.emplace_back(from, ZLayer2D::playerShootingLine);
    // With 2 left and a hit 3 away, the piece is cut at 2; the remainder becomes -1 and the trace
    // ends.
    _LineBackup.emplace_back(way <= length ? hit.point : from + (hit.point - from).Normalized() * length);
    length -= way;
    if (length <= 0) return true;
    // Without reflection, a wall or a block that stops piercing ends the line; other blocks let it
    // go on.
    if (!reflects && (!hit.obstacle || hit.obstacle->StopsPiercing())) break;
  }
  return false;
}

// The fade may begin on the piece before.
void PlayerPreviewLine::_FadeEnd(size_t last) {
  PreviewLineSegment& piece = _lineSegments[last];
  if (piece.length >= FadeLength) return piece.SetFade(1 - FadeLength / piece.length, 255, 0);
  uint8_t alpha = MathLib::ToByte(piece.length / FadeLength * 255, true);
  piece.SetFade(0, alpha, 0);
  if (last == 0) return;
  PreviewLineSegment& before = _lineSegments[last - 1];
  before.SetFade(std::max(0.0f, 1 - (FadeLength - piece.length) / before.length), 255, alpha);
}

void PlayerPreviewLine::Hide() {
  if (!isDisplaying) return;
  Destroy();
  for (PreviewLineSegment& piece : _lineSegments) piece.Hide();
}

void PlayerPreviewLine::_Scroll() {
  // Taking the remainder in double before the cast keeps the offset precise however long the clock
  // has run. At 50 seconds, -1.25 becomes -0.25.
  auto offset = static_cast<float>(std::fmod(-PicturesPerSecond * engine::Time::Now(), 1));
  _material->SetTextureOffset(engine::Material::MainTexture, {offset, 0});
}

// Three pairs of vertices: its start, where the fade begins, and its end.
void PlayerPreviewLine::PreviewLineSegment::Init(const std::shared_ptr<engine::Material>& material) {
  _mesh = engine::Loaded::Make<engine::Mesh>();
  _mesh->vertices.resize(6);
  _mesh->uv[0].resize(6);
  _mesh->colors.resize(6);
  // Two quads that share the middle pair. Even vertices lie on the lower edge, odd ones on the
  // upper.
  _mesh->triangles = {0, 1, 3, 0, 3, 2, 2, 3, 5, 2, 5, 4};
  _myT = engine::SceneObject::Create("Preview", GPObjs::myT());
  auto renderer = _myT->AddComponent<engine::MeshRenderer>();
  renderer->SetOwnMesh(_mesh);
  renderer->SetSharedMaterial(material);
  Hide();
}

// The mesh runs along x from its origin, so moving it to the start and turning it is enough.
// SetFade reads `length`, which therefore has to be set first.
void PlayerPreviewLine::PreviewLineSegment::Show(Vector2 start, Vector2 end) {
  length = Distance(start, end);
  _myT->SetActive(true);
  _myT->SetLocalPosition({start, ZLayer2D::playerShootingLine});
  _myT->SetLocalRotation(engine::Quaternion::AboutZ(AngleOf(end - start)));
  SetFade(0, 255, 255);
}

void PlayerPreviewLine::PreviewLineSegment::SetFade(float fadeFrom, uint8_t startAlpha, uint8_t endAlpha) {
  const float along[] = {0, fadeFrom * length, length};
  const uint8_t alpha[] = {255, startAlpha, endAlpha};
  for (size_t i = 0; i < _mesh->vertices.size(); ++i) {
    auto v = static_cast<float>(i % 2);
    _mesh->vertices[i] = {along[i / 2], (v - 0.5f) * BarHeight};
    // u follows the real length, so the dots keep their size: a piece of 1.8 spans half a picture.
    _mesh->uv[0][i] = {along[i / 2] / PictureLength, v};
    _mesh->colors[i].a = alpha[i / 2];
  }
}

void PlayerPreviewLine::PreviewLineSegment::Hide() {
  _myT->SetActive(false);
}

}  // namespace GP
