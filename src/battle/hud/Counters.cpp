/*
 * Builds and updates the numbers and small pictures for turns, waves, boxes, the catcher's level
 * and the weight bar. `_BuildCounters` has to run before the rest, since the other methods write
 * to the objects it makes. Wave and box displays read the current wave from `waveLogic` when they
 * are called, so a caller changes the wave first and refreshes afterwards. A dropped box plays a
 * prepared sequence, and its counter changes when the box lands.
 */
#include "app/sound/SoundManager.h"
#include "battle/entry/GameEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/bars/XBar.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/cutins/WaveCutIn.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "battle/presentation/texts/TimerTextAnim.h"
#include "engine/animation/Tween.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"
#include "render2d/text/MText.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

namespace GP {

namespace {

using Sprite = Tex::main;
using Font = MFont::FontType;
constexpr float Back = ZLayer2D::uiBackground;

// A box appears in the enemy, falls a little, and then curves into its counter.
constexpr Vector3 BoxStart{-200, 1.08f, Back}, BoxFall{0, -0.6f};
constexpr float BoxScale = 1.5f;

// `t` is the share of the fall that has passed, from 0 to 1. Squaring it makes the box speed up:
// at 0.5 it has dropped 0.15 of its 0.6. It is fully opaque from `t` = 0.1 on.
void ShowFall(TexObj& box, float t) {
  box.SetAlpha(std::min(t / 0.1f, 1.f));
  box.myT()->SetPosition(BoxStart + BoxFall * (t * t));
  box.myT()->SetLocalScale({BoxScale, BoxScale, BoxScale});
}

// The sideways way goes with the square of `u` and the upright way with `u` itself, which bends
// the path: at 0.5 the box has made a quarter of the one and half of the other. Meanwhile it
// shrinks from 1.5 to 0.5, and it fades out over the last fifth. The start equals the end of
// `ShowFall`, so the two join without a jump.
void ShowFlight(TexObj& box, Vector3 counter, float u) {
  Vector3 from = BoxStart + BoxFall, way = counter - from;
  float scale = BoxScale - u * u;
  box.SetAlpha(std::min((1 - u) / 0.2f, 1.f));
  box.myT()->SetPosition(from + Vector3(u * u * way.x, u * way.y));
  box.myT()->SetLocalScale({scale, scale, scale});
}

}  // namespace

void MainUI::_BuildCounters() {
  _BackQuad(Sprite::TIMER_BG, -30.5f);
  timeLeftText = _Number("TIMER_TXT", Font::Timer, 3, ZLayer2D::uiText);
  // A second copy of the number at another depth. Text and colour have to be set on both, but
  // `SetAlpha` fades just the first.
  dummyTimeLeftText = _Number("TIMER_TXT", Font::Timer, 3, -35.1f);

  _waveCaptions = {_BackQuad(Sprite::WAVE, Back), _BackQuad(Sprite::WAVESLASH, Back)};
  for (const auto& caption : _waveCaptions) caption->Disable();
  _totalWaveText = _Number("WAVETOTAL_4", Font::Timer, 2, Back);
  _currentWaveText = _Number("WAVECURRENT_4", Font::Timer, 2, Back);

  // Its place is also where a dropped box flies to.
  _boxB_TO = _BackQuad(Sprite::BOX_B_ICON, Back);
  _boxB_TO->myT()->SetName("Boxes");
  const Ref<TexObj> times = _BackQuad(Sprite::BOX_MULTIPLIER, Back);
  _boxB_Text = _Number("BOX_TXT_00", Font::HPText, 2, Back);
  _boxB_Text->SetText("0");
  // In a room each player has boxes of his own, and reads of them only when the battle is won.
  for (const Ref<SceneObject>& part : {_boxB_TO->myT(), times->myT(), _boxB_Text->myT()})
    part->SetActive(!_gp->isMultiplay);
  _BuildDropBox();

  _BackQuad(Sprite::TIME_BAR_BG, 0);
  weightMaxBar = std::make_shared<XBar>(XBar::Type::GPFishingMax);
  weightMaxBar->myT()->SetParent(gpUIParent);
  weightMaxBar->ChangeToInstantly(0);

  _catcherBase = _BackQuad(Sprite::ARROW_BASE11, 68);
  _catcherLevelText = _Number("ARROW_LEVEL_TXT", Font::Timer, 1, 67.9f, 0.8f);
}

// --- Turns ---

void MainUI::UpdateTimeLeftText(int32_t timeLeft) {
  // A count below zero is shown as 0.
  for (const auto& text : {timeLeftText, dummyTimeLeftText})
    text->SetText(std::to_string(std::max(0, timeLeft)));
}

void MainUI::PlayTimeTextJumpAnim() {
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2035);
  _gp->timerTextAnim->PlayTimerAnim();
}

void MainUI::UpdateTimeLeft(int32_t timeLeft) {
  // The first value below 10 turns the number red and sets the flag, so later calls return early
  // until `ResetTimeLeftText` clears it. With 10 the test stops before the exchange, and the flag
  // stays as it was.
  if (timeLeft >= 10 || std::exchange(_isTimerNeatTimeUpAnimPlayed, true)) return;
  for (const auto& text : {timeLeftText, dummyTimeLeftText}) text->SetColor32({234, 0, 0});
}

void MainUI::ResetTimeLeftText() {
  _isTimerNeatTimeUpAnimPlayed = false;
  for (const auto& text : {timeLeftText, dummyTimeLeftText}) text->SetColor32({255, 255, 255});
}

// --- Waves ---

void MainUI::DisplayWaveNum() {
  // `currentWave` counts from 0, so the first of three waves reads 1 and 3.
  _currentWaveText->SetText(std::to_string(_gp->waveLogic->currentWave + 1));
  _totalWaveText->SetText(std::to_string(_gp->waveLogic->totalWave()));
  for (const auto& caption : _waveCaptions) caption->Enable();
}

void MainUI::DisplayChangeWaveEffect(int32_t currentWave) {
  _waveCutin->Display(currentWave);
  DisplayWaveNum();
}

// --- Boxes ---

int32_t MainUI::getBoxIconTex(int32_t icon) {
  // Any other value, -1 for no box included, gives the B picture.
  return icon == 2 ? Sprite::BOX_A_ICON : icon == 3 ? Sprite::BOX_C_ICON : Sprite::BOX_B_ICON;
}

void MainUI::_BuildDropBox() {
  _dropBoxTO = _Quad(Sprite::BOX_B_ICON, Back);
  _dropBoxTO->myT()->SetName("DropBox");
  _dropBoxTO->Disable();

  // Runs `show` with a value that goes evenly from 0 to 1. The easing is in `ShowFall` and
  // `ShowFlight`, so another ease here would bend their curves a second time.
  auto during = [this](double seconds, auto show) -> engine::NewTween {
    return engine::Tween::Between(0, 1, seconds, {this, show})->SetEase(engine::Ease::Linear);
  };
  auto fall = [this](double t) { ShowFall(*_dropBoxTO, static_cast<float>(t)); };
  // The counter's position is read at each step, so the box still arrives if the counter has
  // moved.
  auto fly = [this](double u) {
    ShowFlight(*_dropBoxTO, _boxB_TO->myT()->Position(), static_cast<float>(u));
  };
  // The counter takes the wave stored at the start, because `currentWave` may have moved on during
  // the 1.5 seconds of the effect.
  auto land = [this] {
    _ShowBoxes(_dropBoxWave);
    _dropBoxTO->Disable();
  };
  // Made once and kept, so that each drop can restart it.
  _dropBoxTween = engine::Sequence::Make(this)
                      ->Append(during(0.3, fall))
                      ->AppendWait(0.5)
                      ->Append(during(0.7, fly))
                      ->OnComplete({this, land})
                      ->Keep();
}

// The best of the boxes up to this wave, and how many there are.
void MainUI::_ShowBoxes(int32_t wave) {
  // A `wave` below 0 stands for no boxes yet: the B picture and a 0, without asking the entry
  // data.
  const GameEnterData& entry = *GameEnterLogic::GetInstance()->GetCurrentGameEnterData();
  _boxB_TO->ReInit(getBoxIconTex(wave < 0 ? -1 : entry.GetRewardBoxDisplayIcon(wave)));
  _boxB_Text->SetText(std::to_string(wave < 0 ? 0 : entry.GetRewardBoxDisplayNum(wave)));
}

void MainUI::DisplayDropBoxNum() {
  // In wave 0 this passes -1, which shows 0 boxes. `StartDropEffect` passes the current wave
  // itself, so its box is counted on landing.
  _ShowBoxes(_gp->waveLogic->currentWave - 1);
}

void MainUI::StartDropEffect(int32_t icon) {
  _dropBoxWave = _gp->waveLogic->currentWave;
  _dropBoxTween->Restart();
  _dropBoxTO->ReInit(getBoxIconTex(icon));
  _dropBoxTO->Enable();
  // Puts the box at its start, still transparent, instead of where the last flight left it.
  ShowFall(*_dropBoxTO, 0);
}

// --- The shot ---

void MainUI::SetFishingWeight(float /*weight*/, float max, float total) {
  // A total of 0 gives an empty bar rather than a division by zero; 30 of 120 fills a quarter.
  weightMaxBar->ChangeToInstantly(total > 0 ? max / total : 0);
}

void MainUI::SetCatcherLevel(int32_t level) {
  // Below level 1 the text is blank.
  _catcherLevelText->SetText(level < 1 ? "" : std::to_string(level));
}

}  // namespace GP
