/*
 * Draws one shield for several skill effects. `cacheShieldList` holds those that share it and
 * `shieldList` those that want it at present; `StartShield` copies the first into the second. A
 * shield begins with a one-shot sheet, goes over to a lasting one and leaves by a fade that ends
 * in `_LetGo`. `Init` has to come first, since no shield or hit is shown without `_startShield`.
 */
#include "battle/presentation/effects/EnemyShieldHandler.h"

#include "engine/animation/Tween.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/shading/ShaderLib.h"
#include "render2d/sprites/SheetAnimation.h"

using engine::Identity;
using engine::Ref;
using GP::TexObjSheetAnimation;
using GP::TexObjSheetAnimWithSize;
using Sprite = Tex::enemyShield;

namespace {

constexpr float FramesPerSecond = 30, ShieldWidth = 37, HitWidth = 35.15f;
constexpr engine::Vector3 ShieldPos{0, 320, 90}, HitPos{0, 318.75f, 85};

// One that plays once and then waits out of sight.
Ref<TexObjSheetAnimWithSize> MakeOneShot(int first, int last, const std::vector<float>& pixelWidths,
                                         float width) {
  auto sheet = TexObjSheetAnimWithSize::Create(TexObjSheetAnimation::Frames(first, last), pixelWidths,
                                               FramesPerSecond, width, *ShaderLib::additiveShader);
  sheet->wrapMode = GP::WrapMode::Hide;
  sheet->myT()->SetParent(GPObjs::myT());
  sheet->myT()->SetPosition(SymbolicConstant::hidedPos);
  return sheet;
}

void PlayAt(const Ref<TexObjSheetAnimation>& sheet, engine::Vector3 position) {
  sheet->myT()->SetPosition(position);
  sheet->Play();
}

}  // namespace

void EnemyShieldHandler::Init(GP::GPMainLogic*) {
  // The pieces go with the battle's root, which empties this reference, so the next battle builds
  // them again and begins with empty lists.
  if (_startShield) return;
  shieldList.clear();
  cacheShieldList.clear();
  isHitting = false;
  // The widths go with the frames one by one, eleven here and eight for the hits, so a change to
  // either range needs its list changed too.
  _startShield = MakeOneShot(Sprite::shieldstep1_01, Sprite::shieldstep1_11,
                             {46, 76, 100, 150, 280, 406, 406, 406, 406, 406, 406}, ShieldWidth);
  for (auto& hit : _hitShield)
    hit = MakeOneShot(Sprite::bossshield_eletric_01, Sprite::bossshield_eletric_08,
                      {60, 100, 128, 160, 200, 240, 256, 256}, HitWidth);
}

void EnemyShieldHandler::InitShield(Identity effect) {
  shieldList.push_back(effect);
  cacheShieldList.push_back(effect);
  // Only the first effect starts the shield; later ones just join the lists.
  if (cacheShieldList.size() == 1) StartShield();
}

void EnemyShieldHandler::StartShield() {
  shieldList = cacheShieldList;
  // A shield that is fading is removed at once, so that a new one can be built below instead of
  // the old one being taken for standing.
  if (_fadeOutTween) _LetGo();
  if (_maintainShield || !_startShield) return;

  PlayAt(_startShield, ShieldPos);
  _maintainShield = TexObjSheetAnimation::Create(
      TexObjSheetAnimation::Frames(Sprite::shieldstep2_01, Sprite::shieldstep2_14), FramesPerSecond,
      ShieldWidth, *ShaderLib::additiveShader);
  _maintainShield->myT()->SetParent(GPObjs::myT());
  PlayAt(_maintainShield, ShieldPos);
  // Held back for 0.2 seconds while the first sheet plays. That one has 11 frames at 30 a second,
  // about 0.37 seconds, so the two overlap.
  _maintainShield->Disable();
  UpdateControl::CallFuncAfter({_maintainShield, &TexObjSheetAnimation::Enable}, 0.2);
}

void EnemyShieldHandler::HitShield() {
  // Hits within 0.05 seconds of the last one shown are dropped. A hit plays for about 0.27
  // seconds, so three sheets take turns and a new one needn't cut off the one before.
  if (isHitting || !_startShield) return;
  isHitting = true;
  UpdateControl::CallFuncAfter({this, &EnemyShieldHandler::_EndHit}, 0.05);
  PlayAt(_hitShield[_hitShieldCounter], HitPos);
  _hitShieldCounter = (_hitShieldCounter + 1) % _hitShield.size();
}

void EnemyShieldHandler::HideShield(Identity effect) {
  // An effect that isn't in the list changes nothing, so a repeated call can't drop the shield
  // twice.
  if (std::erase(shieldList, effect) > 0 && shieldList.empty()) _Drop();
}

void EnemyShieldHandler::ClearShield(Identity effect) {
  std::erase(shieldList, effect);
  std::erase(cacheShieldList, effect);
  _Drop();
}

// One that is still being built up goes at once: a resumed battle builds up its broken one, too.
void EnemyShieldHandler::_Drop() {
  // The lasting sheet is inactive while it is held back, which tells a shield being built up from
  // one that stands.
  if (_maintainShield && _maintainShield->myT()->Active()) return _FadeOut();
  _LetGo();
  if (_startShield) _startShield->myT()->SetPosition(SymbolicConstant::hidedPos);
}

void EnemyShieldHandler::_FadeOut() {
  // A second call lets the running fade go on instead of starting its half second again.
  if (_fadeOutTween) return;
  _fadeOutTween = engine::Tween::To(_maintainShield, &TexObj::alpha, &TexObj::SetAlpha, 0, 0.5)
                      ->SetEase(engine::Ease::Linear)
                      ->OnComplete({this, &EnemyShieldHandler::_LetGo});
}

void EnemyShieldHandler::_LetGo() {
  // The field has to be empty afterwards, or `_FadeOut` would take the next shield for one that is
  // fading already.
  if (auto fade = std::exchange(_fadeOutTween, nullptr)) fade->Kill();
  if (_maintainShield) engine::Destroy(_maintainShield->myT());
}
