#pragma once

#include "engine/objects/Owner.h"

namespace engine {
class SceneObject;
}

namespace GP {

// The grey card in a slot without a player.
class EmptyPlayer {
 public:
  explicit EmptyPlayer(int32_t index) : _index(index) {}
  void Init(engine::Ref<engine::SceneObject> parentT);

  engine::Ref<engine::SceneObject> myT;

 private:
  int32_t _index;
};

}  // namespace GP
