#pragma once

#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"

// The rows of `SettingPreferenceView`. Each stands on a copy of a folder of its layout, and finds its parts
// there.

// A volume with its mute button.
class SettingPreferenceViewSound : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void Init();
  void SetMute(bool muted);
  void ClickMute();

  engine::Ref<engine::Slider> slider;
  engine::Action<bool> OnMuteCB;
  bool isMute = false, isVO = false;

 private:
  engine::Ref<engine::Button> _button;
};

class SettingPreferenceViewSwitch : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void Init(engine::Vector3 switchOnPos);
  void SetSwitch(bool on);
  void ClickSwitch() { SetSwitch(!isSwitchOn); }

  bool isSwitchOn = false;

 private:
  void _ShowState();

  engine::Ref<engine::Button> _button;
  engine::Ref<engine::SceneObject> _knob, _onText, _offText;
  engine::Vector3 _onPlace, _offPlace;  // of the knob
};

// How fast stories are wound on.
class SettingPreferenceViewSpeed : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static constexpr int32_t maxValue = 4;

  void Init();
  void SetValue(int32_t newValue, bool updateSlider);

  int32_t value = 0;

 private:
  engine::Ref<engine::Slider> _slider;
  engine::Ref<engine::Label> _valueLbl;
};
