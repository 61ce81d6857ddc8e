#pragma once

#include "foundation/objects/Singleton.h"

namespace MPGame {

// The rooms in which players fight together. None is ever open yet.
class MPLobbyLogic : public Singleton<MPLobbyLogic> {
 public:
  void QuitRoom(bool /*isClearRoom*/ = true) {}
};

}  // namespace MPGame
