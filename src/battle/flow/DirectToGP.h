#pragma once

#include "data/game/GameConst.h"
#include "engine/objects/Global.h"
#include "engine/scene/Component.h"

namespace GP {

// Starts one battle after the other without a server, as `GPTesting` describes them: ./play --scene=Battle
class DirectToGP : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static inline engine::Global<bool> isDirectToGP;

  GameConfig::GPType GamePlayType = GameConfig::CircleGP_KX;

  void OnCreated() override;  // brings the services of the first scene, without starting the game
  void OnStarted() override;

 private:
  engine::Routine _StartAgain();
};

}  // namespace GP
