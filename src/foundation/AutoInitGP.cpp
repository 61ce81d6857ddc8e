#include "foundation/AutoInitGP.h"

#include "engine/Collider.h"
#include "engine/Engine.h"
#include "engine/Global.h"
#include "engine/Pending.h"
#include "engine/SceneObject.h"
#include "foundation/ListCache.h"
#include "foundation/RoutineControl.h"
#include "foundation/TimeControl.h"
#include "foundation/UpdateControl.h"
#include "render2d/ColorLayer.h"
#include "render2d/ShaderLib.h"
#include "render2d/WidaCamControl.h"

namespace {
engine::Global<engine::Ref<engine::SceneObject>> driver;
engine::FrameStep startUp(engine::Phase::StartUp, &AutoInitGP::OnGameStart);
}  // namespace

void AutoInitGP::OnGameStart() {
  if (*driver || !WidaCamControl::instance()) return;
  ColorLayer::Init();
  TmpArrayCache<engine::Ref<engine::Collider>>::IncreaseMaxCacheSizeTo(50);
  PENDING("the screen's orientation");
  *driver = engine::SceneObject::Create("AutoInitGP");
  (*driver)->KeepAcrossScenes();
  (*driver)->AddComponent<TimeControl>();
  (*driver)->AddComponent<UpdateControl>();
  (*driver)->AddComponent<RoutineControl>();
  ShaderLib::Init();
}
