#include "app/TouchController.h"

#include "engine/Log.h"
#include "engine/Scene.h"
#include "engine/widgets/WidgetInput.h"

DESCRIBE(TouchController, engine::Component)

void TouchController::DisableTouch(engine::Identity requester) {
  _touchLock.AddLock(requester);
  _UpdateInput();
}

void TouchController::EnableTouch(engine::Identity requester) {
  _touchLock.RemoveLock(requester);
  _UpdateInput();
}

void TouchController::ForceEnableTouch() {
  engine::Log::Warning("TouchController: every touch lock is released");
  _touchLock.ForceUnLock();
  _UpdateInput();
}

void TouchController::_UpdateInput() {
  bool open = !IsLock();
  if (auto input = engine::Scene::FindComponent<engine::WidgetInput>())
    input->touch = input->mouse = input->keys = open;
}
