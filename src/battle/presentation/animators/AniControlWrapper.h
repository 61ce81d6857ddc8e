#pragma once

#include <memory>
#include <string>

#include "battle/presentation/effects/EffectPrefab.h"

class Cam3DControl;
class SpineMonsterPosition;

namespace GP {

// Stands on a cut-in that brings cameras of its own, "cutIn2DCam" and "cutIn3DCam", and lets its clip move
// the second one.
class AniControlWrapper : public EffectPrefab {
 public:
  static const engine::ClassInfo& Class();

  // The camera's viewport, as parts of the one that it began with.
  float normViewPortXOffset = 0, normViewPortYOffset = 0, normViewPortWidth = 1, normViewPortHeight = 1;
  engine::Vector3 cam3DPos;

  void SetGS(GPMainLogic* gp);
  void SetSpinePos(int32_t index);  // the camera makes up for the place of this monster's attack

  // The battle's own cameras.
  void Disable2DCam();
  void Enable2DCam();
  void Disable3DCam();
  void Enable3DCam();

  void OnUpdate() override;

 private:
  void _SetUpCameras();
  engine::Ref<engine::SceneObject> _Child(const std::string& name) const;

  std::shared_ptr<Cam3DControl> _cutIn3DCam;  // from its first frame on
  engine::Rect _oriViewPort;
  engine::Vector3 _monsterOffset;
};

}  // namespace GP
