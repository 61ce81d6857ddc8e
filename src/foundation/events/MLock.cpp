/*
 * Keeps the list of lock holders and counts those still alive. A dead owner stays listed until the
 * next AddLock, RemoveLock or ForceUnLock, so readers skip it.
 */
#include "foundation/events/MLock.h"

#include <algorithm>

#include "engine/scene/Scene.h"
#include "foundation/system/Debug.h"

namespace CV {

int MLock::lock_num() const {
  return static_cast<int>(std::count_if(_lockers.begin(), _lockers.end(),
                                        [](engine::Identity locker) { return locker.Alive(); }));
}

std::string MLock::Holders() const {
  std::string holders;
  for (engine::Identity locker : _lockers) {
    if (!locker.Alive()) continue;
    std::string name = engine::Scene::Describe(locker);
    holders += (holders.empty() ? "" : ", ") + (name.empty() ? "an owner outside the scene" : name);
  }
  return holders;
}

void MLock::AddLock(engine::Identity locker) {
  // Takes out an older entry first, so an owner is listed once and a single RemoveLock frees it.
  RemoveLock(locker);
  _lockers.push_back(locker);
}

void MLock::RemoveLock(engine::Identity locker) {
  std::erase_if(_lockers, [locker](engine::Identity old) { return old == locker || !old.Alive(); });
}

void MLock::ForceUnLock() {
  Debug::LogWarning("タッチロックを強制解除");
  _lockers.clear();
}

}  // namespace CV
