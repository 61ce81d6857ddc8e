/*
 * Sets up the shared services once at the start of the game. The step registered for the start-up
 * phase calls OnGameStart, which prepares caches and layers and then creates one lasting object
 * that carries the control components. That object also marks the work as done, so a further call
 * returns at once.
 */
#include "foundation/AutoInitGP.h"

#include <algorithm>

#include "engine/Collider.h"
#include "engine/Engine.h"
#include "engine/Global.h"
#include "engine/SceneObject.h"
#include "engine/Window.h"
#include "foundation/ListCache.h"
#include "foundation/RoutineControl.h"
#include "foundation/TimeControl.h"
#include "foundation/UpdateControl.h"
#include "render2d/ColorLayer.h"
#include "render2d/ShaderLib.h"
#include "render2d/WidaCamControl.h"

namespace {
// Slightly above 4 / 3, so that 1024 by 768 (1.3333) still passes.
constexpr float TabletRatio = 1.334f;  // of the longer side to the shorter one, at most
engine::Global<engine::Ref<engine::SceneObject>> driver;
engine::FrameStep startUp(engine::Phase::StartUp, &AutoInitGP::OnGameStart);
}  // namespace

void AutoInitGP::OnGameStart() {
  // Without a WidaCamControl the driver stays empty, so a later call can still do the work; the
  // screen sizes below come from that class.
  if (*driver || !WidaCamControl::instance()) return;
  ColorLayer::Init();
  TmpArrayCache<engine::Ref<engine::Collider>>::IncreaseMaxCacheSizeTo(50);
  float width = WidaCamControl::wholeScreenWidth(), height = WidaCamControl::wholeScreenHeight();
  engine::Window::SetTurning(std::max(height / width, width / height) <= TabletRatio);
  *driver = engine::SceneObject::Create("AutoInitGP");
  (*driver)->KeepAcrossScenes();
  (*driver)->AddComponent<TimeControl>();
  (*driver)->AddComponent<UpdateControl>();
  (*driver)->AddComponent<RoutineControl>();
  ShaderLib::Init();
}
