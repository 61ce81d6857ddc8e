#pragma once

namespace GP {

class GPMainLogic;
class Player;

// The button that lets a player talk to the others.
class AudioHandler {
 public:
  void Init(GPMainLogic* gp);
  void Destroy() {}

  void PlayerChatting(const Player* player);
  void PlayerStopChatting(const Player* player);
};

}  // namespace GP
