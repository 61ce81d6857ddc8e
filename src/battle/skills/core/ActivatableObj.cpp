/*
 * Switches an object on only while it is wanted, not locked and not destroyed. Enable and Disable
 * record the wish, Block and UnBlock work the lock, and _EnableIfFree decides when _Enable runs.
 */
#include "battle/skills/core/ActivatableObj.h"

#include <vector>

#include "battle/flow/GPMainLogic.h"
#include "battle/skills/core/ManagedLock.h"
#include "engine/objects/Global.h"
#include "engine/scene/Engine.h"

namespace {

engine::Global<std::vector<std::shared_ptr<ActivatableObj>>> destroyed;

void FreeDestroyed() {
  if (destroyed.Exists()) destroyed->clear();
}
// INT32_MAX puts this last in the drawing phase, so destroyed objects outlive the frame's earlier
// steps.
engine::FrameStep freeDestroyed(engine::Phase::Drawing, &FreeDestroyed, INT32_MAX);

}  // namespace

ActivatableObj::ActivatableObj() = default;
ActivatableObj::~ActivatableObj() = default;

void ActivatableObj::MyInit(GP::GPMainLogic* gp) {
  if (_inited) return;
  _gp = gp;
  // Set before _Init, so a nested MyInit returns at once.
  _inited = true;
  _Init();
}

void ActivatableObj::Enable() {
  _isEnabledBySystem = true;
  _EnableIfFree();
}

void ActivatableObj::Disable() {
  if (!_isEnabledBySystem) return;
  _isEnabledBySystem = _isActualEnabled = false;
  _Disable();
}

void ActivatableObj::Block(engine::Identity key) {
  if (!_isLocked) _isLocked = std::make_unique<ManagedLock>();
  _isLocked->Lock(key);
  if (std::exchange(_isActualEnabled, false)) _Disable();
}

void ActivatableObj::UnBlock(engine::Identity key) {
  if (_isLocked) _isLocked->UnLock(key);
  // An Enable made while blocked takes effect here, once the lock is free.
  _EnableIfFree();
}

void ActivatableObj::_EnableIfFree() {
  if (!_isEnabledBySystem || _isActualEnabled || _isDestroyed || (_isLocked && _isLocked->isLocked())) return;
  _isActualEnabled = true;
  _Enable();
}

void ActivatableObj::Destroy() {
  if (std::exchange(_isDestroyed, true)) return Disable();
  // Holds the object before _Destroy, which may drop its last other owner.
  if (auto self = weak_from_this().lock()) destroyed->push_back(std::move(self));
  _Destroy();
  EndIdentity();
}
