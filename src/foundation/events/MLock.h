#pragma once

#include <string>
#include <vector>

#include "engine/objects/Owner.h"

namespace CV {

// Locked while at least one owner holds it. An owner that is gone holds nothing.
class MLock {
 public:
  bool isLocked() const { return lock_num() > 0; }
  int lock_num() const;
  std::string Holders() const;  // for messages

  // A second lock by the same owner changes nothing.
  void AddLock(engine::Identity locker);
  void RemoveLock(engine::Identity locker);
  void ForceUnLock();

 private:
  std::vector<engine::Identity> _lockers;
};

}  // namespace CV
