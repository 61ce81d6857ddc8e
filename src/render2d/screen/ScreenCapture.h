#pragma once

#include <memory>

#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

namespace engine {
class Camera;
class RenderTexture;
class SceneObject;
}  // namespace engine

// Freezes what a camera sees on a plane. Its template gives it both.
class ScreenCapture : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static engine::Ref<ScreenCapture> GetInstance();  // none without one

  void CaptureScreen() { StartRoutine(_Capture()); }
  void RefreshScreen();  // an empty picture, with the plane hidden and the camera off

  void OnCreated() override;
  void OnStarted() override { RefreshScreen(); }

  engine::Ref<engine::Camera> UICam;
  engine::Ref<engine::SceneObject> rtPlane;  // has a renderer
  std::shared_ptr<engine::RenderTexture> rt;

 private:
  engine::Routine _Capture();
};
