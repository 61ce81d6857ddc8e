#include "foundation/AutoInitGP.h"

#include "engine/Global.h"
#include "engine/Pending.h"
#include "engine/SceneObject.h"
#include "foundation/RoutineControl.h"
#include "foundation/TimeControl.h"
#include "foundation/UpdateControl.h"

namespace {
engine::Global<engine::Ref<engine::SceneObject>> driver;
}

void AutoInitGP::OnGameStart() {
  PENDING("the camera of the user interface, its colour layer and the screen's orientation");
  if (*driver) return;
  *driver = engine::SceneObject::Create("AutoInitGP");
  (*driver)->KeepAcrossScenes();
  (*driver)->AddComponent<TimeControl>();
  (*driver)->AddComponent<UpdateControl>();
  (*driver)->AddComponent<RoutineControl>();
}
