/*
 * Shows a hit on an HP bar by a flash of the bar and a red copy behind it that stays a moment and
 * fades. Each hit restarts the flash and the timers, while a trail that is still visible keeps its
 * length. The bar's own sinking is separate and can be used without a trail.
 */
#include "battle/hud/DamageTrail.h"

#include "battle/flow/characters/Character.h"
#include "engine/animation/Tween.h"
#include "foundation/events/UpdateControl.h"
#include "render2d/shading/ShaderLib.h"
#include "render2d/sprites/TexObj.h"

using engine::Tween;

namespace GP {

float DamageTrail::HPRate(const Character& character) {
  return character.currentHP() / character.maxHP();
}

DamageTrail::DamageTrail(std::shared_ptr<XBar> hpBar, XBar::Type type, float behind)
    : _hpBar(std::move(hpBar)), _bar(type) {
  engine::Ref<TexObj> fill = _hpBar->barTO;
  fill->myR()->SetSharedMaterial(TexManager::GetSharedMat(fill->texID(), this, *ShaderLib::flashShader));
  fill->SetFlashValue(0);
  // Up in 0.1 seconds, down in 0.3.
  _flash = Tween::Through<double>({0, 1, 0}, {0.1, 0.3}, {fill, &TexObj::SetFlashValue})->Keep();

  // The trail copies the fill's shape as it is now, hence the need for a full bar.
  _bar.barTO->myMesh->vertices = fill->myMesh->vertices;
  _bar.barTO->SetColor32({200, 0, 0});
  _bar.myT()->SetName("DamageTrail");
  _bar.myT()->SetParent(fill->myT()->Parent());
  _bar.myT()->SetLocalPosition(fill->myT()->LocalPosition() + engine::Vector3(0, 0, behind));
  _Hide();
}

void DamageTrail::Show(Long dmg, const Character& character) {
  _flash->Restart();
  engine::Action<> fadeOut(this, &DamageTrail::_FadeOut), hide(this, &DamageTrail::_Hide);
  // The timers of an earlier hit would otherwise hide the trail too soon.
  UpdateControl::RemoveCallFunc(fadeOut);
  UpdateControl::RemoveCallFunc(hide);
  // The damage is added back because the HP are already lowered: a hit of 20 that leaves 60 starts
  // the trail at 80.
  if (!_bar.myT()->Active()) _bar.ChangeToInstantly((character.currentHP() + dmg) / character.maxHP());
  _bar.myT()->SetActive(true);
  // Undoes a fade that an earlier hit has begun.
  _bar.FadeIn(0);
  UpdateControl::CallFuncAfter(fadeOut, 1);
  UpdateControl::CallFuncAfter(hide, 1.3);
}

void DamageTrail::Lower(const std::shared_ptr<XBar>& hpBar, Character* character) {
  // The rate is read when the delay is over, so hits within it are included.
  UpdateControl::CallFuncAfter({character, [hpBar, character] { hpBar->ChangeTo(HPRate(*character), 0.3f); }},
                               0.1);
}

void DamageTrail::_Hide() {
  _bar.myT()->SetActive(false);
}

}  // namespace GP
