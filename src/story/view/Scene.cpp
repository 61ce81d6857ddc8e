// What surrounds the characters of a story: background, masks, sounds, shakes and full-screen pictures.
#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "data/cards/HeroFigure.h"
#include "foundation/text/MParser.h"
#include "render2d/screen/ColorLayer.h"
#include "screens/growth/round/GrowthHeaderView.h"
#include "story/view/DramaView.h"
#include "ui/ShortcutExtensions.h"

using engine::Action;
using engine::Color;
using engine::Panel;
using engine::Ref;
using engine::Tween;
using engine::Vector3;
using enum DramaAction;
using Variable = DramaController::GlobalVariable;

namespace {

constexpr Color Black{0, 0, 0, 1}, White{1, 1, 1, 1}, Clear{0, 0, 0, 0};
// The direction codes found in a shake row's content.
constexpr int32_t Vertical = 0, Horizontal = 1;  // other shakes go both ways

// May return null: _ChangeBK then keeps the old background, while _PlayCG throws.
std::shared_ptr<engine::Atlas> LoadAtlas(const std::string& path) {
  return CV::ResourceManager::GetInstance()->Load<engine::Atlas>(path);
}

void Fill(const Ref<engine::SpriteWidget>& picture, std::shared_ptr<engine::Atlas> atlas,
          const std::string& name) {
  // The sprite must be set first, since the natural size is taken from it.
  picture->Show(std::move(atlas), name);
  picture->SetNaturalSize();
}

}  // namespace

void DramaView::_ChangeBK(const std::string& name) {
  // Remembered so that _LoadRestoreData can set the same background again.
  _controller->SetVariable(Variable::DramaRestoreBG, name);
  const std::string file = _controller->GetBKFileName(name);
  // Below two characters the subtraction in the next step would wrap round to a huge length.
  if (file.size() < 2) throw std::invalid_argument("There is no background " + file);
  // The atlas is named like the file without its last two characters: "park_1" is the sprite
  // "park_1" in "StoryBG/park".
  if (auto atlas = LoadAtlas("StoryBG/" + file.substr(0, file.size() - 2))) Fill(_BK, atlas, file);
}

// --- Masks ---

void DramaView::_FadeMask(Color target, Action<> done) {
  if (!_IsSkiping()) return ColorLayer::Fade(target, MaskDuration, done);
  ColorLayer::SetColor(target);
  done();
}

// Starts from full black whatever the mask was before, whereas _MaskIn fades on from the colour it
// finds.
void DramaView::_MaskOut(Action<> done) {
  ColorLayer::SetOnTop();
  ColorLayer::SetColor(Black);
  _FadeMask(Clear, std::move(done));
}

void DramaView::_MaskIn(Action<> done) {
  ColorLayer::SetOnTop();
  _FadeMask(Black, std::move(done));
}

// "In" and "out" tell of the scene: it comes in from behind the mask, and goes out behind it.
void DramaView::_ColorMask(const DramaItem& row) {
  // The row's content is the mask's opacity. BLACKMASKIN with "0.5" sets half-transparent black at
  // once and fades it to nothing; BLACKMASKOUT fades up to that same black.
  const bool isBlack = row.action == BLACKMASKIN || row.action == BLACKMASKOUT;
  const bool uncovers = row.action == BLACKMASKIN || row.action == WHITEMASKIN;
  const Color mask = (isBlack ? Black : White).WithAlpha(MParser::ToFloat(row.content));
  ColorLayer::SetPanelInFront(_headerGo->GetComponent<Panel>());
  if (uncovers)
    ColorLayer::SetColor(mask);
  else if (ColorLayer::GetColor().a == 0)
    ColorLayer::SetColor(mask.WithAlpha(0));
  _FadeMask(uncovers ? mask.WithAlpha(0) : mask, _HoldUntil(row.action));
}

// --- Sounds ---

void DramaView::_PlaySound(const DramaItem& row) {
  auto sound = SoundManager::GetInstance();
  if (row.action == SFX) sound->PlaySoundEffect(MParser::ToEnum<SfxId>(row.content));
  // A VO row whose content reads as a number plays nothing.
  if (row.action == VO && !ReadNumber<int32_t>(row.content))
    sound->PlayVO(MParser::ToEnum<VoiceOver>(row.content));
  // The voice belongs to whoever stands in the row's slot, so the position must name one.
  if (row.action == CHARVOICE)
    sound->PlayCharaVoice(MParser::ToInt(_SlotAt(row.pos)->monsterId()),
                          MParser::ToEnum<CharaVoiceId>(row.content));
}

void DramaView::_PlayBGM(const std::string& name) {
  SoundManager::GetInstance()->PlayBackgroundMusic(name, true);
  _controller->SetVariable(Variable::DramaRestoreBGM, name);
}

void DramaView::_PlayBGMFadeOut(const std::string& seconds) {
  SoundManager::GetInstance()->FadeOutAllBackgroundMusic(MParser::ToFloat(seconds));
  // With the name emptied, _LoadRestoreData starts no music after a fade-out.
  _controller->SetVariable(Variable::DramaRestoreBGM, {});
}

// --- Shakes ---

void DramaView::_Shake(const DramaItem& row) {
  const int32_t direction = MParser::ToInt(row.content);
  if (row.action == CHARSHAKE) {
    // Each place takes its own hold in _ShakeChar, so this branch takes none for the row.
    for (DramaPosition place : _Places(row.pos, [](const DramaCharacter&) { return true; }))
      _ShakeChar(place, direction);
    return;
  }
  const bool isBackground = row.action == BGSHAKE;
  Ref<Tween>& shake = isBackground ? _shakeBGTween : _shakeDialogTween;
  const Action<> done = _HoldUntil(row.action);
  // Completing the running shake calls its callback, so that its hold is not left behind when the
  // tween is replaced.
  if (shake) shake->Complete();
  shake = _ShakeObject(isBackground ? _BK->Object() : _currDialog->Object(), isBackground ? 30 : 10,
                       direction, animationDuration, done);
}

Ref<Tween> DramaView::_ShakeObject(const Thing& object, float strength, int32_t direction, float seconds,
                                   Action<> done) {
  // A direction shuts out the other axis: strength 30 gives (30, 0) when horizontal, (0, 30) when
  // vertical and (30, 30) for other codes.
  const Vector3 reach{direction == Vertical ? 0 : strength, direction == Horizontal ? 0 : strength, 0};
  return Tween::Shake(object, reach, seconds, {.perSecond = 100, .fadesOut = false})
      ->OnComplete(std::move(done));
}

void DramaView::_ShakeChar(DramaPosition place, int32_t direction) {
  constexpr float Strength = 8;
  constexpr int Swings = 15;
  const Thing object = _SlotAt(place)->Object();
  const float seconds = 1.5f * animationDuration;
  const Action<> done = _HoldUntil(CHARSHAKE);
  // The place serves as index, so L, M and R must stay 0, 1 and 2; _StopShake goes through the
  // same three.
  Ref<Tween>& shake = _shakeCharTween[static_cast<size_t>(place)];
  if (shake) shake->Complete();
  // Without a single axis the shared shake is used, at three times the strength: 24 instead of 8.
  if (direction != Horizontal && direction != Vertical) {
    shake = _ShakeObject(object, 3 * Strength, direction, seconds, done);
    return;
  }
  // Read only after the earlier shake has completed and put the character back; otherwise a place
  // in mid-swing would become its home.
  const Vector3 home = object->LocalPosition();
  const Vector3 swing = direction == Horizontal ? Vector3{Strength, 0, 0} : Vector3{0, Strength, 0};
  // From a home of x = 100 the character swings between 92 and 108. Fifteen swings are an odd
  // number and end at 108, so the callback has to set it back to 100 before letting go.
  shake = Tween::Between(home - swing, home + swing, seconds / Swings,
                         {object, &engine::SceneObject::SetLocalPosition})
              ->SetLoops(Swings, Tween::Loop::BackAndForth)
              ->OnComplete({object, [object, home, done] {
                              object->SetLocalPosition(home);
                              done();
                            }});
}

// The shakes are completed rather than killed, so their callbacks run and their holds are let go.
void DramaView::_StopShake() {
  for (const Ref<Tween>& shake :
       {_shakeCharTween[0], _shakeCharTween[1], _shakeCharTween[2], _shakeDialogTween, _shakeBGTween})
    if (shake) shake->Complete();
}

// --- Full-screen pictures ---

// One that shows the hero comes in two forms, "a" and "b".
void DramaView::_PlayCG(const std::string& name) {
  std::string atlasName = name, sprite = name;
  // "cg12a" comes from the atlas "cg12" and shows "cg12a", or "cg12b" for a girl. Every "a" in the
  // name is removed or replaced, not just the last, so a name may hold it only as the mark of its
  // form.
  std::erase(atlasName, 'a');
  if (HeroFigure::IsGirl(_controller->GetNumber(Variable::MonsterId))) std::ranges::replace(sprite, 'a', 'b');
  auto atlas = LoadAtlas("StoryCG/" + atlasName);
  if (!atlas) throw std::invalid_argument("There is no picture " + name);
  Fill(_CG, atlas, sprite);
  _CG->Object()->SetActive(true);
  CV::TransitionShortcutExtensions::Fade(_CG->Object(), 0, 1, animationDuration);
  // When one picture follows another, only the image changes: the mode and the black behind it are
  // there already, and nothing is held.
  if (isCGPlaying) return;
  _SetCGMode(true);
  // The picture and its caption are children of the front panel, so the black covers the stage but
  // not them.
  ColorLayer::SetPanelInFront(_frontPanel->GetComponent<Panel>());
  ColorLayer::Fade(Black, animationDuration, _HoldUntil(CGIN));
}

void DramaView::_HideCG() {
  _SetCGMode(false);
  CV::TransitionShortcutExtensions::FadeTo(_CG->Object(), 0, animationDuration);
  ColorLayer::SetPanelInFront(_frontPanel->GetComponent<Panel>());
  // The picture stays active until the fade is over, and only then is the hold for CGOUT let go.
  ColorLayer::Fade(Clear, animationDuration, {this, [this, done = _HoldUntil(CGOUT)] {
                                                _CG->Object()->SetActive(false);
                                                done();
                                              }});
}

// While a picture is shown, nothing else is but its own text.
void DramaView::_SetCGMode(bool on) {
  // Closes the bubbles even when the mode stays the same; Reset and _TellEach count on this.
  CloseDialog();
  // Without this return, a second switch on would store the caption in _tempDialog, and the
  // ordinary bubble would be lost.
  if (on == isCGPlaying) return;
  isCGPlaying = on;
  _headerGo->SetActive(!on);
  _footerGo->SetActive(!on);
  // The growth header comes from the view controller, so a view that has exited leaves its
  // visibility alone.
  if (!_isExited) headerView->SetActive(!on);
  if (on) {
    _tempDialog = std::exchange(_currDialog, _cgDialog);
    _cgDialog->PutBubbleTop(0, {}, engine::Ease::Linear);
  } else {
    _currDialog = _tempDialog;
  }
}
