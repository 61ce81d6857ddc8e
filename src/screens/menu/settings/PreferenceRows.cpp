/*
 * Gives three kinds of settings row their behaviour: a slider with a mute button, an on/off
 * switch, and a slider with whole steps and a text. Each row finds its parts by name below its own
 * object, so Init must run before a setter is called. A click or drag ends in the same setter that
 * other code can call, which keeps the stored value and the picture together.
 */
#include "screens/menu/settings/PreferenceRows.h"

#include <algorithm>
#include <cmath>

#include "app/sound/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/widgets/SpriteWidget.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/text/Locale.h"

using engine::Button;
using engine::Ref;
using engine::SceneObject;

DESCRIBE(SettingPreferenceViewSound, engine::Component)
DESCRIBE(SettingPreferenceViewSwitch, engine::Component)
DESCRIBE(SettingPreferenceViewSpeed, engine::Component)

namespace {

Ref<engine::Slider> AddSlider(const Ref<SceneObject>& row) {
  Ref<SceneObject> track = row->Find("SLIDER_BOT"), thumb = row->Find("SLIDER_CIRCLE");
  Ref<engine::Slider> slider = track->AddComponent<engine::Slider>();
  slider->track = track->GetComponent<engine::Widget>();
  slider->filled = row->Find("SLIDER_TOP")->GetComponent<engine::SpriteWidget>();
  slider->thumb = thumb;
  // A finger finds it wherever the thumb can be.
  auto reach = float(thumb->GetComponent<engine::Widget>()->Height());
  // A track 300 wide with a thumb 40 high gets a box of 340 by 40. The thumb's height stands in
  // for its width, so this suits a thumb about as wide as it is high.
  track->AddComponent<engine::TouchArea>()->SetBox({}, {float(slider->track->Width()) + reach, reach});
  return slider;
}

// It makes the sound of its row, and no other.
template <class Row>
Ref<Button> AddButton(Row* row, const char* name, void (Row::*onClick)()) {
  Ref<SceneObject> object = row->Object()->Find(name);
  object->AddComponent<engine::TouchArea>();
  Ref<Button> button = object->AddComponent<Button>();
  button->onClick.Add({row, [row, onClick](const Ref<SceneObject>&) { (row->*onClick)(); }});
  return button;
}

}  // namespace

void SettingPreferenceViewSound::Init() {
  slider = AddSlider(Object());
  _button = AddButton(this, "MUTE", &SettingPreferenceViewSound::ClickMute);
}

// OnMuteCB is told on every call, even if the value stays the same.
void SettingPreferenceViewSound::SetMute(bool muted) {
  isMute = muted;
  OnMuteCB(muted);
  _button->SetSprite(Button::State::Normal, muted ? "POPUP_SOUND_BTN_OFF" : "POPUP_SOUND_ON");
}

void SettingPreferenceViewSound::ClickMute() {
  SetMute(!isMute);
  // SetMute has already run, so isMute is the new state here. A voice row answers unmuting with a
  // random line; muting sounds the same in every row.
  if (isVO && !isMute)
    SoundManager::GetInstance()->PlayRandomVO(VoiceOver::VO_Drama_14, VoiceOver::VO_Drama_16);
  else
    SoundManager::GetInstance()->PlaySoundEffect(isMute ? SfxId::SE_0001 : SfxId::SE_0000);
}

void SettingPreferenceViewSwitch::Init(engine::Vector3 switchOnPos) {
  _button = AddButton(this, "FRAME", &SettingPreferenceViewSwitch::ClickSwitch);
  _knob = Object()->Find("KNOB");
  _onText = Object()->Find("TXT_ON");
  _offText = Object()->Find("TXT_OFF");
  _onText->GetComponent<engine::Label>()->SetText("ON");
  _offText->GetComponent<engine::Label>()->SetText("OFF");
  _onPlace = switchOnPos;
  // The off position is wherever the knob stands now, so Init must run before the knob has been
  // moved.
  _offPlace = _knob->LocalPosition();
}

void SettingPreferenceViewSwitch::SetSwitch(bool on) {
  constexpr double Seconds = 0.1;
  isSwitchOn = on;
  // Neither text shows while the knob slides; _ShowState brings back the right one at the end.
  _onText->SetActive(false);
  _offText->SetActive(false);
  SoundManager::GetInstance()->PlaySoundEffect(on ? SfxId::SE_0000 : SfxId::SE_0001);
  engine::Tween::MoveX(_knob, (on ? _onPlace : _offPlace).x, Seconds)
      ->OnComplete({this, &SettingPreferenceViewSwitch::_ShowState});
}

// Reads the state when the slide ends, not when it began, so after two quick changes the last one
// is shown.
void SettingPreferenceViewSwitch::_ShowState() {
  (isSwitchOn ? _onText : _offText)->SetActive(true);
  _button->SetSprite(Button::State::Normal,
                     isSwitchOn ? "POPUP_SWITCH_BTN_FRAME_ON" : "POPUP_SWITCH_FRAME_OFF");
}

void SettingPreferenceViewSpeed::Init() {
  _valueLbl = Object()->Find("TXT_VALUE")->GetComponent<engine::Label>();
  _slider = AddSlider(Object());
  // The values 0 to maxValue are maxValue + 1 positions.
  _slider->SetSteps(maxValue + 1);
  // With a maxValue of 4, a part of 0.75 becomes 3; rounding absorbs small float errors. The
  // slider already stands there, so it is not set again from its own change.
  _slider->onChange.Add(
      {this, [this](float part) { SetValue(int32_t(std::lround(part * maxValue)), false); }});
}

void SettingPreferenceViewSpeed::SetValue(int32_t newValue, bool updateSlider) {
  constexpr int32_t FirstKey = 30;
  value = std::clamp(newValue, 0, maxValue);
  // A value of 2 shows "UI_J04_32", so a text must exist for every key from 30 to 30 + maxValue.
  _valueLbl->SetText(Common::Locale::Get("UI_J04_" + std::to_string(FirstKey + value)));
  // The cast keeps the division from being whole-numbered, which would give 0 for every value
  // below maxValue.
  if (updateSlider) _slider->SetValue(float(value) / maxValue);
}
