#pragma once

#include "engine/drawing/Camera.h"
#include "engine/scene/SceneObject.h"

class ButtonDetection;
class SkillComp;
namespace engine {
class Tween;
}

// A camera of the battle with the measures of what it shows, which follow the window. All of them share the
// lock that keeps taps away from the battle.
class CamControl : public engine::Owner {
 public:
  using KeyAction = engine::Action<SkillComp*, engine::Identity>;

  virtual ~CamControl() = default;

  // Taps count again once every key that disabled them has enabled them.
  static void DisableAllInput(engine::Identity key);
  static void EnableAllInput(engine::Identity key);
  // Hears of every lifted finger, also while taps are locked.
  static void AddGlobalMouseUpEvent(const engine::Action<>& action);
  static void RemoveGlobalMouseUpEvent(const engine::Action<>& action);

  // Begins a battle with free locks, which tell the two actions of their keys.
  void InitManagedValue(const KeyAction& addAction, const KeyAction& removeAction);
  void ResetForNewScreenSize();
  void Destroy();  // with the camera's object

  engine::Ref<ButtonDetection> buttonDetection;  // none without taps
  engine::Ref<engine::Camera> myCam;
  engine::Ref<engine::SceneObject> myT;

  // The game's picture in the world.
  float width = 0, height = 0, top = 0, bottom = 0, left = 0, right = 0, x = 0, y = 0;
  float widthToHeight = 0, heightToWidth = 0;
  // The same in the window.
  float topInPixel = 0, leftInPixel = 0, widthInPixel = 0, heightInPixel = 0;
  // The whole window.
  float wholeScreenWidthInPixel = 0, wholeScreenHeightInPixel = 0;
  float wholeScreenLeft = 0, wholeScreenTop = 0, wholeScreenHeight = 0, wholeScreenWidth = 0;
  float pixelToWorldPos = 0;

 protected:
  // After a change of the window, cameras of a higher `order` are fitted first.
  void _Take(engine::Ref<engine::SceneObject> go, bool addButtonDetection, int order);
  virtual void _Fit() = 0;
};

// Shows the flat field and the HUD in a fixed shape, within the bands and side pictures of the window.
class Cam2DControl : public CamControl {
 public:
  // The ratio is height by width; below 0 the camera keeps its viewport.
  void Init(engine::Ref<engine::SceneObject> go, float aspectRatio, bool addButtonDetection);

  engine::Vector3 PixelToWorldPos(float mousePositionX, float mousePositionY, float zPos) const;
  // Scale an object until it takes this part of the picture.
  void ChangeSize(engine::Ref<engine::SceneObject> t, float widthRatio) const;
  void ChangeSizeRelateToHeight(engine::Ref<engine::SceneObject> t, float heightRatio) const;

 private:
  void _Fit() override;

  float _aspectRatio = -1;
};

// Shows scene and enemies in perspective, behind the picture of a 2D camera. A negative distance stands for
// the default one.
class Cam3DControl : public CamControl {
 public:
  void Init(engine::Ref<engine::SceneObject> go, float defaultPosFromCam, Cam2DControl* cam2DContol,
            float camNormStartYPos, bool addButtonDetection);

  // What lies at the same point of the screen for the other camera.
  engine::Vector3 Cam3DTo2DPos(engine::Vector3 pos, float newZPos) const;
  engine::Vector3 Cam2DTo3DPos(engine::Vector3 pos, float distanceFromCam = -1) const;
  float Cam2DTo3DScale(float distanceFromCam = -1) const;
  float Cam3DTo2DScale(float distanceFromCam = -1) const { return 1 / Cam2DTo3DScale(distanceFromCam); }
  float GetWidth(float distanceFromCam = -1) const;
  float GetHeight(float distanceFromCam = -1) const;
  void SetHorizontalFOV(float verticalFOVInRadian, float viewWidth, float viewHeight);

  void EnemyBlackHoleShakeCam();
  void EndShake();  // the camera is back at its place

  float fieldOfView = 0;  // as it was at the beginning

 private:
  void _Fit() override;
  void _BackToRest() { myT->SetLocalPosition(_oriPos); }

  engine::Ref<Cam2DControl> _relatedCam2DControl;
  float _defaultDistanceFromCam = 0, _camNormStartYPos = 0;
  engine::Vector3 _oriPos;
  engine::Ref<engine::Tween> _camRandomShake;
};

// Fits the camera of its object to a picture of 9 : 16.
class SetCamViewPort : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void OnCreated() override { _camControl.Init(Object(), 16.f / 9, false); }

 private:
  Cam2DControl _camControl;
};
