#pragma once

#include "engine/canvas/CanvasSlider.h"
#include "engine/canvas/CanvasToggle.h"

// The settings of this device, for a dialog. Each change is applied at once, and stored as the finger is
// lifted.
class ConfigContents : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  engine::Ref<engine::CanvasToggle> BGM_Toggle, SE_Toggle, Voice_Toggle;  // on is silent
  engine::Ref<engine::CanvasSlider> BGM_Slider, SE_Slider, Voice_Slider;
  engine::Ref<engine::CanvasSlider> Push_Slider, Power_Slider, Skill_Slider;  // switches: 0 is off, 1 is on

  void SetBattleConfigUI();  // leaves the sounds and the question before a skill

  void OnStarted() override;
};
