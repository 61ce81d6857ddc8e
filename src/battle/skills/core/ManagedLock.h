#pragma once

#include <string>
#include <vector>

#include "battle/skills/core/RecordedComp.h"
#include "foundation/events/MyEvent.h"

// The keys that hold a lock or a flag, each at most once.
class KeyHolders : public RecordedComp {
 public:
  void Remove(engine::Identity key) override;
  void Reset() override;  // without telling of the keys

 protected:
  using RecordedComp::RecordedComp;

  void _Hold(engine::Identity key);
  bool _IsHeld() const { return !_keys.empty(); }
  // The first key has come, or the last one has gone.
  virtual void _OnStateChange() = 0;

 private:
  std::vector<engine::Identity> _keys;
};

// A lock that is held while any key holds it.
class ManagedLock : public KeyHolders {
 public:
  ManagedLock() = default;
  explicit ManagedLock(GP::GPMainLogic* gp) : KeyHolders(gp) {}
  ManagedLock(KeyAction addAction, KeyAction removeAction)
      : KeyHolders(std::move(addAction), std::move(removeAction)) {}

  void Lock(engine::Identity key) { _Hold(key); }
  void UnLock(engine::Identity key) { Remove(key); }

  bool isLocked() const { return _IsHeld(); }
  explicit operator bool() const { return isLocked(); }
  std::string ToString() const { return isLocked() ? "True" : "False"; }

  // Each waiter runs once, at the next change of the state, even if one of them changes it again.
  MyEvent<> stateChangeCallOnceEvent;

 private:
  void _OnStateChange() override;
};

// A flag that has the opposite of its base value while any key holds it.
class ManagedBool : public KeyHolders {
 public:
  explicit ManagedBool(bool oriValue) : _oriValue(oriValue) {}
  ManagedBool(KeyAction addAction, KeyAction removeAction, bool oriValue)
      : KeyHolders(std::move(addAction), std::move(removeAction)), _oriValue(oriValue) {}

  void SetTrue(engine::Identity key) { _oriValue ? Remove(key) : _Hold(key); }
  void SetFalse(engine::Identity key) { _oriValue ? _Hold(key) : Remove(key); }

  bool isTrue() const { return _oriValue != _IsHeld(); }
  bool isFalse() const { return !isTrue(); }
  explicit operator bool() const { return isTrue(); }
  std::string ToString() const { return isTrue() ? "True" : "False"; }

  MyEvent<bool> stateChangeEvent;

 private:
  void _OnStateChange() override { stateChangeEvent.Invoke(isTrue()); }

  bool _oriValue;
};
