#pragma once

#include "battle/hud/ReadyIcon.h"

namespace GP {

class GPMainLogic;

// Takes the tap on the full fever gauge, and on the caption above it. The battle only switches it on and off;
// its own pictures stay hidden.
class FeverReadyIcon : public ReadyIcon {
 public:
  void Init(GPMainLogic* gp, engine::Ref<engine::SceneObject> parentT);
  void ActiveFeverCanPress(bool canPress);

  void ShowCanUseFever(bool isRestore);
  void UnShowCanUseActiveFever() { _Hide(); }
  void UseFever();
  void StartHeartBeat();
  void StopHeartBeat();

  engine::Ref<TexObj> feverReadyTO, feverReadyTxtTO;

 private:
  GPMainLogic* _gp = nullptr;
  engine::Ref<engine::Tween> _heartBeat;
};

}  // namespace GP
