/*
 * Runs the fever part of the battle screen: the gauge, the sparks that fly to it and the rush
 * button. _BuildFever creates the pieces once, and the other methods show, hide or replay them.
 * SetFeverBar fills the gauge and, when it becomes full, swaps captions and gauges. A tap then
 * reaches OnFeverClick, which asks the current bubble handler to enter fever and schedules the
 * button's entrance with delayed calls. SetFeveringBar shows the level during fever, and
 * OnEndFever puts captions and button back.
 */
#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/bars/CustomBar.h"
#include "battle/hud/fever/FeverReadyIcon.h"
#include "battle/presentation/input/GUI_Button.h"
#include "engine/animation/Tween.h"
#include "engine/scene/Template.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"
#include "render2d/text/MText.h"

using engine::Ref;
using engine::SceneObject;
using engine::Tween;
using engine::Vector3;

namespace GP {

namespace {

using Sprite = Tex::main;
constexpr float FillSeconds = 0.5f;
constexpr float EnergySeconds = 0.7f;  // of a spark on its way
// Has to outlast the steps scheduled in OnFeverClick, the last of which starts at 2.9 seconds.
constexpr float LeadInSeconds = 3.1f;  // from the tap on the gauge until the rush button takes presses

void Sound(SfxId sound) {
  SoundManager::GetInstance()->PlaySoundEffect(sound);
}

// Switching off first makes an effect that is still active begin again.
void Restart(const Ref<SceneObject>& effect) {
  effect->SetActive(false);
  effect->SetActive(true);
}

// Playing a copy lets several runs overlap without cutting each other off. The copy is destroyed
// after `seconds`, and the original stays as the template.
void PlayCopy(const Ref<SceneObject>& effect, double seconds) {
  Ref<SceneObject> copy = effect->Copy(effect->Parent());
  copy->SetActive(true);
  engine::Destroy(copy, seconds);
}

}  // namespace

void MainUI::_BuildFever() {
  auto makeGauge = [this](CustomBar::Type type) {
    auto gauge = std::make_shared<CustomBar>(type);
    gauge->myT()->SetParent(gpUIParent);
    // A quarter turn makes a gauge that grows to the right grow upwards.
    gauge->myT()->SetLocalAngles({0, 0, 90});
    gauge->ChangeToInstantly(0);
    return gauge;
  };
  feverBar = makeGauge(CustomBar::Type::GPFeverBar);
  feverIngBar = makeGauge(CustomBar::Type::GPFeveringBar);
  feverBarBGTO = _Quad(Sprite::FEVER_BG, -64.9f);
  _Quad(Sprite::FEVER_FRAME, -67);
  _Quad(Sprite::FEVER_OVERLAY, -67.1f);
  feverBarCountText = _Number("FEVER_COUNT_TXT02", MFont::FontType::Timer, 2, -67.1f);
  _ShowFeverCount(0);
  feverTextTO = _Quad(Sprite::FEVER_TXT, -67.1f);
  feverMaxTextTO = _Quad(Sprite::FEVER_MAX_TXT, -67.1f);
  feverMaxTextTO->myR()->SetEnabled(false);
  // Kept for the whole battle, because OnFeverGageMax restarts this one tween and OnFeverClick and
  // OnEndFever rewind it.
  _feverMaxPulse = Tween::Scale(feverMaxTextTO->myT(), {1.14f, 1.14f, 1}, 0.35)
                       ->SetEase(engine::Ease::InOutSine)
                       ->SetLoops(Tween::Endless, Tween::Loop::BackAndForth)
                       ->Keep();

  feverReadyIcon = std::make_shared<FeverReadyIcon>();
  // Init creates the two quads and their buttons, so it must run before the taps are attached
  // below.
  feverReadyIcon->Init(_gp, GPObjs::myT());
  for (const auto& quad : {feverReadyIcon->feverReadyTO, feverReadyIcon->feverReadyTxtTO})
    quad->myButton()->buttonDownEvent.Add({this, &MainUI::OnFeverClick});

  _feverButtonBg = _Quad(Sprite::RUSH_BTN_BG1, -62);
  _Quad(Sprite::RUSH_BTN_FRAME02, -63)->myT()->SetParent(_feverButtonBg->myT());
  _feverButton = _Quad(Sprite::RUSH_BTN, -64);
  _feverButton->myT()->SetParent(_feverButtonBg->myT());
  _feverButton->AddButton();
  _feverButton->myButton()->buttonDownEvent.Add({this, &MainUI::OnDownFeverButton});
  _feverButton->myButton()->buttonUpEvent.Add({this, &MainUI::OnUpFeverButton});
  // The frame and the button are children of this background, so hiding or scaling it does the
  // same to them.
  _feverButtonBg->Disable();

  Vector3 button = _feverButtonBg->myT()->Position();
  Vector3 below = button + Vector3(0, -0.45f, -5), over = button + Vector3(0, 0.05f, -5);
  _feverEmergenceEffect = _LoadFeverEffect("fever_button_emergence", below);
  _feverLightEffect = _LoadFeverEffect("fever_button_light", below);
  _feverPopEffect = _LoadFeverEffect("fever_button_pop", over);
  _feverTapEffect = _LoadFeverEffect("fever_button_tap", over);
  _feverButtonOutEffect = _LoadFeverEffect("fever_button_out", over);
  Vector3 catcher = _catcherBase->myT()->Position(), gauge = feverBarBGTO->myT()->Position();
  _feverEnergyStartEffect = _LoadFeverEffect("fever_energy_start", Vector3(catcher.x, catcher.y + 0.2f, -90));
  _feverEnergyEndEffect = _LoadFeverEffect("fever_energy_end", Vector3(gauge.xy(), -90));
  // The sparks are numbered from 1 and get no position, so they stay where their own resource puts
  // them.
  for (int number = 1; Object & spark : _feverEnergyEffect)
    spark = _LoadFeverEffect("fever_energy_" + std::to_string(number++), {});
}

// One that is missing shows nothing.
MainUI::Object MainUI::_LoadFeverEffect(const std::string& name, std::optional<Vector3> pos) {
  auto source = CV::ResourceManager::GetInstance()->Load("GPEffects/Fever/" + name, true);
  // An empty object stands in for a missing effect, so callers can switch or copy it without a
  // null check.
  Object effect = source ? source->Make(gpUIParent) : SceneObject::Create(name, gpUIParent);
  effect->SetActive(false);
  effect->SetLocalScale({0.5f, 0.5f, 0.5f});
  if (pos) effect->SetPosition(*pos);
  return effect;
}

// --- The gauge ---

void MainUI::SetFeverBar(float f) {
  // Comparing the old state with the new one lets the gauge announce being full once, even if a
  // full value arrives repeatedly.
  bool wasFull = std::exchange(_isFeverBarMax, f >= 1);
  // Zero empties the gauge at once. A gauge that was already full is not filled again, since
  // `showFull` empties `feverBar` to reveal `feverIngBar`, and a new fill would cover it.
  if (f == 0)
    feverBar->ChangeToInstantly(0);
  else if (!_isFeverBarMax || !wasFull)
    feverBar->ChangeTo(f, FillSeconds);
  _ShowFeverCount(f);
  if (!_isFeverBarMax) return;

  if (!wasFull) OnFeverGageMax();
  auto showFull = [this] {
    if (!_isFeverBarMax) return;  // it was used at once
    feverBar->ChangeToInstantly(0);
    feverIngBar->ChangeToInstantly(1);
  };
  // Waits as long as the fill takes, so the swap comes when the filling gauge reaches its top.
  UpdateControl::CallFuncAfter({this, showFull}, FillSeconds);
}

void MainUI::SetFeveringBar(float f) {
  feverIngBar->ChangeToInstantly(f);
  _ShowFeverCount(f);
}

void MainUI::_ShowFeverCount(float f) {
  // Fractions are cut off and the result is held to two digits: 0.456 shows 45, and 1 shows 99
  // rather than 100.
  feverBarCountText->SetText(std::to_string(std::clamp(static_cast<int>(f * 100), 0, 99)));
}

void MainUI::OnFeverGageMax() {
  Sound(SfxId::battle_rush_gage_max);
  feverTextTO->myR()->SetEnabled(false);
  feverMaxTextTO->myR()->SetEnabled(true);
  _feverMaxPulse->Restart();
}

// Returns how long the sparks take in seconds, or 0 without any. Ten sparks leave 0.15 apart and
// give 1.5 + 0.7 = 2.2. From 14 on the interval shrinks so that the total stays at about 2.7:
// forty leave 0.05 apart. The arrival effect starts 0.2 before the end.
float MainUI::ShowFeverEffect(int32_t count) {
  if (count < 1) return 0;
  Sound(SfxId::battle_rush_gage_up);
  Restart(_feverEnergyStartEffect);
  float interval = std::min(0.15f, 2 / static_cast<float>(count));
  for (int32_t i = 0; i < count; ++i)
    UpdateControl::CallFuncAfter({this, &MainUI::_SendFeverEnergy}, static_cast<float>(i) * interval);
  float length = static_cast<float>(count) * interval + EnergySeconds;
  UpdateControl::CallFuncAfter({this, [this] { Restart(_feverEnergyEndEffect); }}, length - 0.2f);
  return length;
}

void MainUI::_SendFeverEnergy() {
  PlayCopy(_feverEnergyEffect[_feverEnergyIndex], EnergySeconds);
  // Takes the spark templates in turn, so that neighbouring sparks differ, and starts over after
  // the last.
  _feverEnergyIndex = (_feverEnergyIndex + 1) % _feverEnergyEffect.size();
}

// --- The rush button ---

void MainUI::OnFeverClick() {
  auto* handler = PlayerEatBubbleHandler_JP::Current();
  // If the handler refuses, nothing on screen has changed yet and the gauge can be tapped again.
  if (!handler || !handler->EnterFever(LeadInSeconds)) return;
  _feverMaxPulse->Rewind();
  Sound(SfxId::battle_rush_button_appearance);
  // Both may still be active from an earlier fever; the delayed steps below could not start them
  // again then.
  _feverLightEffect->SetActive(false);
  _feverPopEffect->SetActive(false);
  Restart(_feverEmergenceEffect);

  auto at = [this](double seconds, auto step) { UpdateControl::CallFuncAfter({this, step}, seconds); };
  at(0.167, [this] { _feverLightEffect->SetActive(true); });
  at(0.617, [this] { _feverPopEffect->SetActive(true); });
  at(0.8, &MainUI::_ShowRushButton);
  at(1.5, &MainUI::showFeverButtonTapEffect);
  at(2.9, &MainUI::_FlashRushButton);
}

void MainUI::_ShowRushButton() {
  _feverButtonBg->Enable();
  _feverButtonBg->myT()->SetLocalScale({0.4f, 0.4f, 1});
  Tween::Scale(_feverButtonBg->myT(), {1, 1, 1}, 0.25)->SetEase(engine::Ease::OutBack);
  // The button may have been left with its pressed sprite when it was last hidden.
  _feverButton->ReInit(Sprite::RUSH_BTN);
  showFeverButtonTapEffect();
}

void MainUI::_FlashRushButton() {
  Sound(SfxId::battle_rush_button_start);
  Restart(_feverButtonOutEffect);
}

void MainUI::showFeverButtonTapEffect() {
  // The entrance calls this at 0.8 and 1.5 seconds while a copy lives for 2, so the two runs
  // overlap.
  PlayCopy(_feverTapEffect, 2);
  UpdateControl::CallFuncAfter({this, [] { Sound(SfxId::battle_rush_button_tap); }}, 0.6);
}

void MainUI::OnDownFeverButton() {
  auto* handler = PlayerEatBubbleHandler_JP::Current();
  // A press before the button opens neither changes the sprite nor counts as a tap.
  if (!handler || !handler->IsRushButtonOpen()) return;
  _feverButton->ReInit(Sprite::RUSH_BTN_ON);
  handler->OnTapFeverButton();
}

void MainUI::OnUpFeverButton() {
  _feverButton->ReInit(Sprite::RUSH_BTN);
}

// Undoes the caption swap of OnFeverGageMax. The button goes 0.1 seconds after the flash has
// started, so the flash covers its disappearance.
void MainUI::OnEndFever() {
  feverTextTO->myR()->SetEnabled(true);
  feverMaxTextTO->myR()->SetEnabled(false);
  _feverMaxPulse->Rewind();
  _FlashRushButton();
  UpdateControl::CallFuncAfter({_feverButtonBg, &TexObj::Disable}, 0.1);
}

}  // namespace GP
