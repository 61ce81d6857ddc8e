#pragma once

#include "engine/drawing/Camera.h"
#include "engine/scene/SceneObject.h"

namespace GP {

// A camera far from the battle that films into a texture, while its object is switched on.
class MaskedRenderTexHandler {
 public:
  static constexpr engine::Vector3 FreePos{-11500, -11500, 1500};

  explicit MaskedRenderTexHandler(engine::Vector3 camPos_ = FreePos) : camPos(camPos_) {}
  void Init(float worldHeight, int texWidth, int texHeight);

  engine::Vector3 camPos;
  std::shared_ptr<engine::RenderTexture> renderTex;
  engine::Ref<engine::SceneObject> myT, camGO;
  engine::Ref<engine::Camera> cam;
};

}  // namespace GP
