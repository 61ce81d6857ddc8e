#pragma once

#include <vector>

#include "engine/widgets/TouchHandler.h"

class TexObj;

// Switches the sprites of quads between on, off and greyed out. At first it changes none.
class GPToggle {
 public:
  GPToggle(engine::Ref<TexObj> texObj, int onTexId, int offTexId, int greyOutId, bool isCurrentStateOn,
           bool isCurrentStateGreyedOut);
  GPToggle(std::vector<engine::Ref<TexObj>> texObjs, std::vector<int> onTexIds, std::vector<int> offTexIds,
           std::vector<int> greyOutIds, bool isCurrentStateOn, bool isCurrentStateGreyedOut);

  bool isOn() const { return _isOn; }
  void SetOnOff(bool isOn);
  bool isGreyedOut() const { return _isGreyedOut; }
  void SetGreyOut(bool isGreyedOut);

 private:
  void _Show();

  std::vector<engine::Ref<TexObj>> _texObjs;
  std::vector<int> _onTexIds, _offTexIds, _greyOutTexIds;
  bool _isOn, _isGreyedOut;
};

// Tells of presses on a widget in the way of the battle's buttons.
class GPButton : public engine::TouchHandler {
 public:
  static const engine::ClassInfo& Class();

  engine::ActionList<> buttonDownEvent;

  void OnPress(bool isPressed) override {
    if (isPressed) buttonDownEvent();
  }
};
