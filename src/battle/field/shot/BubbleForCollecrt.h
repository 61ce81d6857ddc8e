#pragma once

#include "engine/math/Math.h"
#include "engine/objects/Owner.h"

class GPEffect;
namespace engine {
class SceneObject;
}

namespace GP {

class Bubble;
class GPMainLogic;

// A bubble that a shot has claimed: it bursts when the shot gets there, and is carried home.
struct BubbleForCollecrt {
  void StartExplode(GPMainLogic& gp);
  void StartCollect(const engine::Ref<engine::SceneObject>& carrier);  // from now on it lies at the carrier
  void EndShoot();

  Bubble* bubble;
  float lengthToStartPoint = 0;  // along its segment
  bool isExploded = false, isCollecteded = false;
  engine::Ref<GPEffect> effect{};  // in the bubble's place, once it has burst; nets and turns stay themselves
};

}  // namespace GP
