/*
 * Init hangs a new object carrying the camera position under parentT, and Destroy removes it,
 * doing nothing if there is none.
 */
#include "battle/presentation/scenes/CamAnim.h"

namespace GP {

DESCRIBE(CamAnimatorInterface, engine::Component, {"cam3DPos", &CamAnimatorInterface::cam3DPos})

void CamAnim::Init(GPMainLogic*, engine::Ref<engine::SceneObject> parentT) {
  animatorInterface = engine::SceneObject::Create("CamAnim ", parentT)->AddComponent<CamAnimatorInterface>();
}

void CamAnim::Destroy() {
  if (animatorInterface) engine::Destroy(animatorInterface->Object());
}

}  // namespace GP
