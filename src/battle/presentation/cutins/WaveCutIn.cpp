/*
 * Shows the number of the current wave and the total on a banner for two seconds. Init lays out
 * the letters for the highest wave and sets three curves; Display exchanges the current wave's
 * digits, switches the root on and plays the curves. Their values reach _UpdateAlpha in the order
 * slide, glow, show, and pose both the frame and the letters. The current wave's digits must stay
 * first in _letters, because Display finds them by position.
 */
#include "battle/presentation/cutins/WaveCutIn.h"

#include "app/sound/SoundManager.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/sprites/TexObj.h"

using engine::Vector3;
using std::to_string;

namespace GP {
namespace {

constexpr float Length = 2, LetterZ = ZLayer2D::waveCutin - 0.3f, Out = BannerFrame::Out;
constexpr Vector3 FromAbove{0, 0.5f}, FromBelow{0, -0.5f}, FromRight{0.5f, 0};

int SmallDigit(int digit) {
  return Tex::Cutin::TOTALWAVEFIRST_0 + digit;
}
// For 1 to 9 only, as the pictures start at 1. Both functions need the ids of their digits to
// follow one another.
int LargeDigit(int digit) {
  return Tex::Cutin::TOTALWAVE_1 + digit - 1;
}

}  // namespace

void WaveCutIn::Init(int maxWave) {
  myT = engine::SceneObject::Create("WaveCutIn", GPObjs::myT());
  _frame.Build(myT);

  // There is room for two digits at most, and at least one wave is shown.
  _maxWave = std::clamp(maxWave, 1, 99);
  // The total decides the layout for the whole battle: with 12 waves the third appears as 03, with
  // 9 as a single large 3.
  if (int tens = _maxWave / 10, ones = _maxWave % 10; tens > 0) {
    _Add("CURRENTWAVEFIRST_0", SmallDigit(0), FromAbove);
    _Add("CURRENTWAVESECOND_0", SmallDigit(0), FromAbove * 2);
    _Add("TOTALWAVEFIRST_" + to_string(tens), SmallDigit(tens), FromBelow);
    _Add("TOTALWAVESECOND_" + to_string(ones), SmallDigit(ones), FromBelow * 2);
  } else {
    _Add("CURRENTWAVE_1", LargeDigit(1), FromAbove);
    _Add("TOTALWAVE_" + to_string(ones), LargeDigit(ones), FromBelow);
  }
  _Add("WAVECUTIN_REF_TEXT_STROKE", Tex::Cutin::WAVE_STROKE, {});
  _Add("WAVECUTIN_REF_TEXT_WAVE", Tex::Cutin::WAVE_WAVETEXT, FromRight);
  _Hide();

  // Pairs of time and value. The band slides in from 0.1 to 0.28 and out from 1.82 to Length, when
  // _Hide is due as well.
  Ani::KeyFrames slide{{0, Out}, {0.1f, Out}, {0.28f, 0}, {1.82f, 0}, {Length, Out}};
  Ani::KeyFrames glow{{0, 0}, {0.2f, 0}, {0.6f, 1}, {1, 0}};
  Ani::KeyFrames show{{0, 0}, {0.3f, 0}, {0.5f, 1}, {1.6f, 1}, {1.8f, 0}};
  _anim->Init({this, &WaveCutIn::_UpdateAlpha}, {slide, glow, show});
}

void WaveCutIn::_Add(const std::string& layer, int texID, Vector3 way) {
  auto quad = GpUiHandler::uiBuilderWave().CreateTex(layer, texID, LetterZ);
  quad->myT()->SetParent(myT);
  _letters.push_back({quad, quad->myT()->Position(), way});
}

// Width and place differ from digit to digit, so both are read anew. The quad itself moves with
// the next _UpdateAlpha, which starts from oriPos.
void WaveCutIn::_SetDigit(Letter& digit, const std::string& layer, int texID) {
  auto place = GpUiHandler::uiBuilderWave().GetInfo(layer);
  digit.quad->ReInit(texID, place->width());
  digit.oriPos = {place->x, place->y, LetterZ};
}

void WaveCutIn::Display(int currentWave) {
  // Waves are counted from 0 here: 2 is shown as 3, and with 12 waves a 12 is held at 12.
  int wave = std::clamp(currentWave + 1, 1, _maxWave);
  if (_maxWave >= 10) {
    _SetDigit(_letters[0], "CURRENTWAVEFIRST_" + to_string(wave / 10), SmallDigit(wave / 10));
    _SetDigit(_letters[1], "CURRENTWAVESECOND_" + to_string(wave % 10), SmallDigit(wave % 10));
  } else {
    _SetDigit(_letters[0], "CURRENTWAVE_" + to_string(wave), LargeDigit(wave));
  }
  myT->SetActive(true);
  UpdateControl::CallFuncAfter({this, &WaveCutIn::_Hide}, Length);
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2019);
  _anim->Play();
}

void WaveCutIn::_UpdateAlpha(const std::vector<float>& values) {
  if (!myT) return;
  float show = values[2];
  _frame.Show(values[0], values[1], show);
  for (const Letter& letter : _letters) {
    letter.quad->SetAlpha(show);
    // At show 0 a letter is its whole way off, at 1 in its place. With FromAbove and a show of
    // 0.25 it is 0.5 * 0.75 = 0.375 too high.
    letter.quad->myT()->SetPosition(letter.oriPos + letter.way * (1 - show));
  }
}

void WaveCutIn::_Hide() {
  if (myT) myT->SetActive(false);
}

void WaveCutIn::Destroy() {
  // Stops the curves first, so that they don't go on posing letters that are about to go.
  _anim->Pause();
  _letters.clear();
  engine::Destroy(myT);
}

}  // namespace GP
