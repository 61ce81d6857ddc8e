/*
 * Measures what the battle's cameras show, and converts places and sizes between the window, the
 * flat picture and the 3D view. _Take binds a camera, then ResetForNewScreenSize lets the camera's
 * own _Fit find width and height and derives the edges from them, at once and after each change of
 * the screen. A 3D camera copies the viewport of its 2D camera, so that one must be fitted first.
 * Tap detections and the lock over them are shared by all cameras through one global.
 */
#include "battle/presentation/cameras/CamControl.h"

#include "battle/presentation/input/ButtonDetection.h"
#include "engine/animation/Tween.h"
#include "engine/drawing/Renderer.h"
#include "engine/objects/Global.h"
#include "engine/platform/Window.h"
#include "render2d/screen/WidaCamControl.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

DESCRIBE(SetCamViewPort, engine::Component)

namespace {

// Callers' keys are held in inputEnabledLock, while the detections themselves are locked with the
// single staticKey, however many callers there are.
struct Taps {
  std::vector<Ref<ButtonDetection>> buttonDetections;
  KeyObj staticKey{"all input"};
  std::unique_ptr<ManagedLock> inputEnabledLock = std::make_unique<ManagedLock>();

  const std::vector<Ref<ButtonDetection>>& Detections() {
    // References that have become null are dropped before anyone walks the list.
    std::erase(buttonDetections, nullptr);
    return buttonDetections;
  }
};
engine::Global<Taps> taps;

constexpr float Hair = 1.001f;  // the measured picture is a little wider, against seams

// The part of the window's height that bands and side pictures leave to the game.
float UncoveredHeight() {
  // A camWorldHeight of 2 stands for the full window, so 1.6 gives a share of 0.8. Without that
  // control nothing is covered.
  auto ui = WidaCamControl::instance();
  return ui ? ui->camWorldHeight / 2 : 1;
}

// Scales all axes evenly, starting from the present scale: a side of 2 that should be 3 multiplies
// it by 1.5. An object without extent is left alone, which avoids a division by zero.
void ScaleTo(const Ref<SceneObject>& t, float Vector3::*side, float length) {
  float present = t->GetComponent<engine::Renderer>()->GetBounds().Size().*side;
  if (present > 0) t->SetLocalScale(t->LocalScale() * (length / present));
}

}  // namespace

void CamControl::DisableAllInput(engine::Identity key) {
  // Has to be asked before the key is added, since only the first key locks the detections.
  if (!taps->inputEnabledLock->isLocked())
    for (const auto& detection : taps->Detections()) detection->enableLock->Lock(&taps->staticKey);
  taps->inputEnabledLock->Lock(key);
}

void CamControl::EnableAllInput(engine::Identity key) {
  taps->inputEnabledLock->UnLock(key);
  if (taps->inputEnabledLock->isLocked()) return;
  for (const auto& detection : taps->Detections()) detection->enableLock->UnLock(&taps->staticKey);
}

void CamControl::AddGlobalMouseUpEvent(const engine::Action<>& action) {
  // Only the first detection carries the action, so one lifted finger doesn't run it once for each
  // camera. Without detections it is not registered.
  if (!taps->Detections().empty()) taps->buttonDetections.front()->globalMouseUpEvent.Add(action);
}

void CamControl::RemoveGlobalMouseUpEvent(const engine::Action<>& action) {
  if (!taps->Detections().empty()) taps->buttonDetections.front()->globalMouseUpEvent.Remove(action);
}

void CamControl::InitManagedValue(const KeyAction& addAction, const KeyAction& removeAction) {
  taps->inputEnabledLock = std::make_unique<ManagedLock>(addAction, removeAction);
  if (buttonDetection) buttonDetection->InitManagedValue(addAction, removeAction);
}

void CamControl::_Take(Ref<SceneObject> go, bool addButtonDetection, int order) {
  myT = go;
  myCam = go->GetComponent<engine::Camera>();
  // The first fit happens here, so each Init must set what its _Fit reads before it calls _Take.
  ResetForNewScreenSize();
  if (auto ui = WidaCamControl::instance())
    ui->screenChangeEvent.Add({this, &CamControl::ResetForNewScreenSize}, this, order);
  if (!addButtonDetection) return;

  buttonDetection = go->GetComponent<ButtonDetection>();
  if (!buttonDetection) buttonDetection = go->AddComponent<ButtonDetection>();
  auto& all = taps->buttonDetections;
  // A detection that was already on the object may be listed, and is not entered twice.
  if (std::ranges::find(all, buttonDetection) == all.end()) all.push_back(buttonDetection);
}

void CamControl::ResetForNewScreenSize() {
  if (!myCam) return;
  wholeScreenWidthInPixel = static_cast<float>(engine::Window::Width());
  wholeScreenHeightInPixel = static_cast<float>(engine::Window::Height());
  // Supplies width and height, on which the edges and ratios below rest.
  _Fit();

  x = myT->Position().x;
  y = myT->Position().y;
  top = y + height / 2;
  bottom = y - height / 2;
  left = x - width / 2;
  right = x + width / 2;
  widthToHeight = width / height;
  heightToWidth = height / width;
  wholeScreenLeft = x - wholeScreenWidth / 2;
  wholeScreenTop = y + wholeScreenHeight / 2;
  // World units for one pixel. It is 0 where the fit sets no pixel width, as for 3D cameras and 2D
  // cameras without a ratio.
  pixelToWorldPos = widthInPixel > 0 ? width / widthInPixel : 0;
}

void CamControl::Destroy() {
  std::erase(taps->buttonDetections, buttonDetection);
  engine::Destroy(myT);
}

void Cam2DControl::Init(Ref<SceneObject> go, float aspectRatio, bool addButtonDetection) {
  _aspectRatio = aspectRatio;
  _Take(go, addButtonDetection, 1);
}

// Finds the largest centred part of the window with the wanted shape. For a ratio of 16 / 9, a
// window of 9 : 20 gives 0.45 * 1.78 = 0.8 of the height and the full width. A window of 16 : 9
// gives the full height, if nothing covers it, and about 0.32 of the width.
void Cam2DControl::_Fit() {
  float windowRatio = wholeScreenWidthInPixel / wholeScreenHeightInPixel;
  // The camera's size is half of the height it shows.
  height = 2 * myCam->size;
  if (_aspectRatio < 0) {
    width = height * windowRatio;
    return;
  }
  width = height / _aspectRatio * Hair;

  float heightShare = std::min({1.f, windowRatio * _aspectRatio, UncoveredHeight()});
  float widthShare = heightShare / (windowRatio * _aspectRatio);
  myCam->viewport = {(1 - widthShare) / 2, (1 - heightShare) / 2, widthShare, heightShare};

  // Extends the picture's scale to the whole window: a height of 10 on a share of 0.8 makes 12.5.
  wholeScreenHeight = height / heightShare;
  wholeScreenWidth = wholeScreenHeight * windowRatio;
  widthInPixel = width / wholeScreenWidth * wholeScreenWidthInPixel;
  heightInPixel = heightShare * wholeScreenHeightInPixel;
  topInPixel = (wholeScreenHeightInPixel - heightInPixel) / 2;
  leftInPixel = (wholeScreenWidthInPixel - widthInPixel) / 2;
}

// Pixels count from the lower left corner of the window: y 0 gives its lower edge, the full height
// its upper one. Points outside the picture convert too. Needs a camera with a fixed ratio, as
// only that fit fills the whole-screen sizes.
Vector3 Cam2DControl::PixelToWorldPos(float mousePositionX, float mousePositionY, float zPos) const {
  return {wholeScreenLeft + mousePositionX / wholeScreenWidthInPixel * wholeScreenWidth,
          wholeScreenTop - wholeScreenHeight * (1 - mousePositionY / wholeScreenHeightInPixel), zPos};
}

void Cam2DControl::ChangeSize(Ref<SceneObject> t, float widthRatio) const {
  ScaleTo(t, &Vector3::x, widthRatio * width);
}

void Cam2DControl::ChangeSizeRelateToHeight(Ref<SceneObject> t, float heightRatio) const {
  ScaleTo(t, &Vector3::y, heightRatio * height);
}

void Cam3DControl::Init(Ref<SceneObject> go, float defaultPosFromCam, Cam2DControl* cam2DContol,
                        float camNormStartYPos, bool addButtonDetection) {
  _relatedCam2DControl = cam2DContol;
  _defaultDistanceFromCam = defaultPosFromCam;
  _camNormStartYPos = camNormStartYPos;
  // Read before _Take, because the fit in there already computes the height from it.
  fieldOfView = go->GetComponent<engine::Camera>()->fieldOfView;
  _Take(go, addButtonDetection, 0);
  _oriPos = myT->LocalPosition();
}

void Cam3DControl::_Fit() {
  if (!_relatedCam2DControl) return;
  engine::Rect viewport = _relatedCam2DControl->myCam->viewport;
  // Cuts a strip off the bottom and keeps the top edge. A start of 0.4 turns y 0.1 and height 0.8
  // into y 0.42 and height 0.48, which still ends at 0.9.
  viewport.y += _camNormStartYPos * viewport.height;
  viewport.height *= 1 - _camNormStartYPos;
  myCam->viewport = viewport;
  width = GetWidth(_defaultDistanceFromCam);
  height = GetHeight(_defaultDistanceFromCam);
}

// The view widens evenly with distance: 90 degrees at a distance of 10 shows a height of 20. A
// negative distance returns the height from the last fit.
float Cam3DControl::GetHeight(float distanceFromCam) const {
  if (distanceFromCam < 0) return height;
  return 2 * engine::Tan(fieldOfView * engine::Radians / 2) * distanceFromCam;
}

float Cam3DControl::GetWidth(float distanceFromCam) const {
  return distanceFromCam < 0 ? width : GetHeight(distanceFromCam) * myCam->Aspect();
}

// Goes by way of the screen: this camera projects the point, and the 2D camera turns that spot
// back into its own world. The depth is replaced by newZPos.
Vector3 Cam3DControl::Cam3DTo2DPos(Vector3 pos, float newZPos) const {
  return {_relatedCam2DControl->myCam->ScreenToWorld(myCam->WorldToScreen(pos)).xy(), newZPos};
}

Vector3 Cam3DControl::Cam2DTo3DPos(Vector3 pos, float distanceFromCam) const {
  engine::Vector2 onScreen = _relatedCam2DControl->myCam->WorldToScreen(pos).xy();
  // The third value is the distance from the camera at which the spot on the screen is looked up.
  return myCam->ScreenToWorld({onScreen, distanceFromCam < 0 ? _defaultDistanceFromCam : distanceFromCam});
}

// If the 3D view is 30 wide at that distance and the flat picture 10, an object must be 3 times as
// large to look the same.
float Cam3DControl::Cam2DTo3DScale(float distanceFromCam) const {
  return GetWidth(distanceFromCam) / _relatedCam2DControl->width;
}

// The angle counts across viewWidth and is turned into the one across viewHeight that the camera
// takes, from radians to degrees. A right angle with a view half as high as wide gives about 53
// degrees.
void Cam3DControl::SetHorizontalFOV(float verticalFOVInRadian, float viewWidth, float viewHeight) {
  myCam->fieldOfView =
      2 * engine::Atan2(engine::Tan(verticalFOVInRadian / 2) * viewHeight, viewWidth) * engine::Degrees;
}

void Cam3DControl::EndShake() {
  if (_camRandomShake) _camRandomShake->Complete();
}

void Cam3DControl::EnemyBlackHoleShakeCam() {
  // An unfinished shake is brought to its end first, so that two of them don't move the camera
  // together.
  EndShake();
  // This shake doesn't fade, so it can stop away from the middle; _BackToRest then restores the
  // stored place.
  _camRandomShake = engine::Tween::Shake(myT, {2, 2, 2}, 1.2, {.perSecond = 15, .fadesOut = false})
                        ->SetDelay(0.1)
                        ->OnComplete({this, &Cam3DControl::_BackToRest});
}
