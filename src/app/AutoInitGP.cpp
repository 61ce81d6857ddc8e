/*
 * Prepares rendering and the frame drivers once the engine reaches its start-up phase. The static
 * FrameStep registers OnGameStart, which sets the screen's turning and then makes one object that
 * carries the time, update and routine controls and outlives scene changes.
 */
#include "app/AutoInitGP.h"

#include <algorithm>

#include "engine/objects/Global.h"
#include "engine/platform/Window.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Engine.h"
#include "engine/scene/SceneObject.h"
#include "foundation/containers/ListCache.h"
#include "foundation/events/RoutineControl.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/time/TimeControl.h"
#include "render2d/screen/ColorLayer.h"
#include "render2d/screen/WidaCamControl.h"
#include "render2d/shading/ShaderLib.h"

namespace {
constexpr float TabletRatio = 1.334f;  // of the longer side to the shorter one, at most
engine::Global<engine::Ref<engine::SceneObject>> driver;
engine::FrameStep startUp(engine::Phase::StartUp, &AutoInitGP::OnGameStart);
}  // namespace

void AutoInitGP::OnGameStart() {
  // Without a WidaCamControl there is no screen size to read; the driver then stays empty, so that
  // a later call can still do the work.
  if (*driver || !WidaCamControl::instance()) return;
  ColorLayer::Init();
  TmpArrayCache<engine::Ref<engine::Collider>>::IncreaseMaxCacheSizeTo(50);
  float width = WidaCamControl::wholeScreenWidth(), height = WidaCamControl::wholeScreenHeight();
  // Taking the larger of both quotients makes the result the same upright or sideways. 2048 by
  // 1536 gives 1.333 and may turn; 1920 by 1080 gives 1.78 and may not.
  engine::Window::SetTurning(std::max(height / width, width / height) <= TabletRatio);
  *driver = engine::SceneObject::Create("AutoInitGP");
  (*driver)->KeepAcrossScenes();
  (*driver)->AddComponent<TimeControl>();
  (*driver)->AddComponent<UpdateControl>();
  (*driver)->AddComponent<RoutineControl>();
  ShaderLib::Init();
}
