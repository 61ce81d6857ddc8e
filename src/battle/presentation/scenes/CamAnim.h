#pragma once

#include "engine/scene/SceneObject.h"

namespace GP {

class GPMainLogic;

// A place for the 3D camera that a clip can write.
class CamAnimatorInterface : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  engine::Vector3 cam3DPos;
};

class CamAnim {
 public:
  void Init(GPMainLogic* gp, engine::Ref<engine::SceneObject> parentT);
  void Destroy();

  engine::Ref<CamAnimatorInterface> animatorInterface;
};

}  // namespace GP
