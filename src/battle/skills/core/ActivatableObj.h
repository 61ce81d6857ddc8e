#pragma once

#include <memory>

#include "engine/objects/Owner.h"

class ManagedLock;
namespace GP {
class GPMainLogic;
}

// The base of skills, statuses and all their nodes: bound once to a battle, enabled and disabled by its
// owner, blocked by anybody under a key, and destroyed once.
//
// A status may be removed inside its own handler. So `Destroy` works as with scene objects: references test
// as none and bound actions do nothing at once, but what is held by `std::shared_ptr` keeps its memory until
// the frame's end.
class ActivatableObj : public engine::Owner, public std::enable_shared_from_this<ActivatableObj> {
 public:
  ActivatableObj();
  ActivatableObj(const ActivatableObj&) = delete;
  ActivatableObj& operator=(const ActivatableObj&) = delete;
  virtual ~ActivatableObj();

  void MyInit(GP::GPMainLogic* gp);  // only the first call counts
  void Enable();
  void Disable();
  void Block(engine::Identity key);
  void UnBlock(engine::Identity key);
  void Destroy();  // doesn't disable; every later call does

  bool isEnabled() const { return _isActualEnabled; }

 protected:
  virtual void _Init() {}
  virtual void _Enable() {}
  virtual void _Disable() {}  // may come twice in a row: when it is blocked, and when its owner disables it
  virtual void _Destroy() {}

  engine::Ref<GP::GPMainLogic> _gp;
  bool _inited = false;

 private:
  void _EnableIfFree();

  bool _isEnabledBySystem = false, _isActualEnabled = false, _isDestroyed = false;
  std::unique_ptr<ManagedLock> _isLocked;  // made by the first block
};
