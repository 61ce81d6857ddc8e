/*
 * Ties the controls of the settings dialog to UserSettingLogic. OnStarted hands each control to
 * one of three helpers, together with its present value and the methods that take a new one; the
 * helper sets the control and then listens to it. Sound settings have one method that applies a
 * value and one that stores it, while the switches only store.
 */
#include "frontend2/menu/ConfigContents.h"

#include "engine/scene/SceneObject.h"
#include "server/logic/UserSettingLogic.h"

using engine::CanvasSlider;
using engine::CanvasToggle;

DESCRIBE(ConfigContents, engine::Component, {"bgmToggle", &ConfigContents::BGM_Toggle},
         {"bgmSlider", &ConfigContents::BGM_Slider}, {"seToggle", &ConfigContents::SE_Toggle},
         {"seSlider", &ConfigContents::SE_Slider}, {"voiceToggle", &ConfigContents::Voice_Toggle},
         {"voiceSlider", &ConfigContents::Voice_Slider}, {"pushSlider", &ConfigContents::Push_Slider},
         {"powerSlider", &ConfigContents::Power_Slider}, {"skillSlider", &ConfigContents::Skill_Slider})

namespace {

using User = UserSettingLogic;
// The two kinds of method differ in what they return, so an applying and a storing one can't be
// swapped in a call without an error from the compiler.
template <class T>
using Apply = void (User::*)(T);
template <class T>
using Store = bool (User::*)(T);

User& Settings() {
  return *User::GetInstance();
}

void WireMute(CanvasToggle& toggle, bool isEnabled, Apply<bool> apply, Store<bool> store) {
  // The toggle shows silence and the setting holds sound, so the value is turned round both here
  // and in the handler. It is set before the handler is added, so the start value isn't stored
  // again.
  toggle.SetOn(!isEnabled);
  toggle.onChange.Add([apply, store](bool isMuted) {
    (Settings().*apply)(!isMuted);
    (Settings().*store)(!isMuted);
  });
}

void WireVolume(CanvasSlider& slider, float volume, Apply<float> apply, Store<float> store) {
  slider.SetValue(volume);
  // While the slider is dragged the value is only applied, so the change can be heard; storing
  // waits for onSettle and happens once, not at each step.
  slider.onChange.Add([apply](float value) { (Settings().*apply)(value); });
  slider.onSettle.Add([store](float value) { (Settings().*store)(value); });
}

void WireSwitch(CanvasSlider& slider, bool isOn, Store<bool> store) {
  slider.SetValue(isOn ? 1 : 0);
  // The slider gives a float, so the middle divides the two states: 0.5 counts as on, 0.49 as off.
  slider.onChange.Add([store](float value) { (Settings().*store)(value >= 0.5f); });
}

}  // namespace

void ConfigContents::OnStarted() {
  const User& user = Settings();
  WireMute(*BGM_Toggle, user.GetBgmEnabled(), &User::UpdateBgmEnable, &User::SetBgmEnabled);
  WireMute(*SE_Toggle, user.GetSeEnabled(), &User::UpdateSeEnable, &User::SetSeEnabled);
  WireMute(*Voice_Toggle, user.GetVOEnabled(), &User::UpdateVOEnable, &User::SetVOEnabled);
  WireVolume(*BGM_Slider, user.GetBgmVolume(), &User::UpdateBgmVolumn, &User::SetBgmVolume);
  WireVolume(*SE_Slider, user.GetSeVolume(), &User::UpdateSeVolumn, &User::SetSeVolume);
  WireVolume(*Voice_Slider, user.GetVOVolume(), &User::UpdateVOVolumn, &User::SetVOVolume);
  WireSwitch(*Push_Slider, user.GetFullStaminaNotificationEnabled(),
             &User::SetFullStaminaNotificationEnabled);
  WireSwitch(*Power_Slider, user.GetLowFpsModeEnabled(), &User::SetLowFpsModeEnabled);
  WireSwitch(*Skill_Slider, user.GetSkillUseConfirmEnabled(), &User::SetSkillUseConfirmEnabled);
}

void ConfigContents::SetBattleConfigUI() {
  // The parent is switched off, so whatever stands beside the slider under it disappears too.
  for (const auto& slider : {Power_Slider, Push_Slider}) slider->Object()->Parent()->SetActive(false);
}
