#pragma once

#include <memory>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "foundation/events/MyEvent.h"
#include "foundation/objects/Singleton.h"

namespace GP {

// The figures of one battle, made ready while it loads.
class GPSpineMonsterHandler : public Singleton<GPSpineMonsterHandler> {
 public:
  // One for each entry.
  void ReadyMonsters(const std::vector<int>& monsterIDs, engine::Action<> endAction);
  void AddMonster(int monsterID, engine::Action<> endAction);
  // An active one, which is the caller's. Where none is ready, it is loaded now.
  engine::Ref<engine::SceneObject> GetMonster(int monsterID);
  // Destroys those that nobody took; those still on their way stay in the cache.
  void Destroy();

 private:
  struct Ready {
    int monsterID;
    engine::Ref<engine::SceneObject> monster;
  };

  std::vector<Ready> _ready;
  std::unique_ptr<KeyObj> _battle = std::make_unique<KeyObj>();  // owns the answers that are awaited
};

}  // namespace GP
