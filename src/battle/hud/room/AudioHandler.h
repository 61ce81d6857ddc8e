#pragma once

#include <vector>

#include "engine/math/Math.h"
#include "engine/objects/Action.h"

class TexObj;

namespace engine {
class Tween;
}

namespace GP {

class GPMainLogic;
class Player;

// The button of a shared battle that lets a player talk while he holds it. Music and effects are quiet
// meanwhile.
class AudioHandler : public engine::Owner {
 public:
  void Init(GPMainLogic* gp);
  void Destroy();
  void HideButton();  // nobody is left to listen

  // Another player.
  void PlayerChatting(const Player* player);
  void PlayerStopChatting(const Player* player);
  bool isAudioNotiShown() const;

 private:
  void _AudioOnDown();
  void _AudioOnUp();
  void _MoveNotice(bool isShown);
  void _SetVolumes(double share) const;

  GPMainLogic* _gp = nullptr;  // none in a battle that is played alone
  engine::Ref<TexObj> _audioBtn, _audioNoti;
  engine::Vector3 _audioPanelPos;
  engine::Ref<engine::Tween> _noticeTween, _volumeTween;
  std::vector<Player*> _talkers;
  bool _isChatting = false;
  float _oriBGMVolume = 0, _oriSFXVolume = 0;
};

}  // namespace GP
