/*
 * Applies the touch lock to the widget input: every change of the lock, and every update, writes
 * the same state to touch, mouse and keys.
 */
#include "app/TouchController.h"

#include "engine/platform/Log.h"
#include "engine/scene/Scene.h"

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
  // Without an input in the scene the lock still counts, and a later update applies it.
  if (!_input) _input = engine::Scene::FindComponent<engine::WidgetInput>();
  if (_input) _input->touch = _input->mouse = _input->keys = open;
}
