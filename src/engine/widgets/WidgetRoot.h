#pragma once

#include "engine/drawing/Camera.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// The object above all widgets. Its scale makes the camera show at least the design screen, with the origin
// in the middle, and all of its width where the window is taller.
class WidgetRoot : public Component {
 public:
  static const ClassInfo& Class();
  // With a camera that shows one layer and gives its widgets the touches.
  static Ref<WidgetRoot> Make(std::string name, int layer);

  int width = 640, height = 1136;  // of the design screen

  Ref<Camera> GetCamera() const { return Object()->GetComponentBelow<Camera>(); }
  // To the size of the window; each frame does it.
  void Fit();

  void OnCreated() override { Fit(); }
  void OnLateUpdate() override { Fit(); }

  // Pixels of the window for each unit of the design screen.
  static float PixelsPerUnit();
};

}  // namespace engine
