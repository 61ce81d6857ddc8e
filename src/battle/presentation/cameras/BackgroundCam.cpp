/*
 * Makes the BackgroundCam created last reachable through instance(), and takes its camera from the
 * same object, which therefore needs one.
 */
#include "battle/presentation/cameras/BackgroundCam.h"

#include "engine/objects/Global.h"
#include "engine/scene/SceneObject.h"

namespace GP {

DESCRIBE(BackgroundCam, engine::Component)

namespace {
engine::Global<engine::Ref<BackgroundCam>> created;
}

engine::Ref<BackgroundCam> BackgroundCam::instance() {
  return *created;
}

void BackgroundCam::OnCreated() {
  *created = this;
  _myCam = Object()->GetComponent<engine::Camera>();
}

}  // namespace GP
