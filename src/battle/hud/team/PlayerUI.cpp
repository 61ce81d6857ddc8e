#include "battle/hud/team/PlayerUI.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/hud/DamageTrail.h"
#include "battle/hud/GPStatusIcon.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/StatusRow.h"
#include "battle/hud/team/PlayerIcon.h"
#include "battle/hud/team/PlayerSkillReadyIcon.h"
#include "battle/hud/team/PlayerSlot.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "battle/skills/statuses/Statuses.h"
#include "engine/animation/Tween.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"

using engine::Tween;
using engine::Vector3;

namespace GP {

using Sprite = Tex::main;

void PlayerUI::Init(Player* player, GPMainLogic* gp) {
  _gp = gp;
  _player = player;
  myT = engine::SceneObject::Create("PlayerUI", GPObjs::myT());
  PlayerSlot slot(player->index(), myT);
  barBorderTO = slot.Pocket(-65.2f);
  buffFrameTO = slot.Quad(Sprite::_1P_BUFF_ICON_BG, -65.3f);
  debuffFrameTO = slot.Quad(Sprite::_1P_DEBUFF_ICON_BG, -65.3f);
  _buffs.pos = myT->LocalPoint(slot.PlaceOf("_1P_BUFF_ICON", -65.4f));
  _debuffs.pos = myT->LocalPoint(slot.PlaceOf("_1P_DEBUFF_ICON", -65.4f));
  _BuildStatusCycle();

  skillReadyIcon = std::make_shared<PlayerSkillReadyIcon>();
  skillReadyIcon->Init(player, myT);

  // The bar lies on the card, and rises with it.
  hpBar = std::make_shared<XBar>(XBar::Type::PlayerHPBar);
  float width = GpUiHandler::uiBuilderBattle().GetInfo("_1P_HP_BAR")->width();
  hpBar->myT()->SetPosition(slot.PlaceOf("_1P_HP_BAR", -65.1f) - Vector3(width / 2, 0));
  hpBar->myT()->SetParent(player->playerIcon->myT);
  _trail = std::make_shared<DamageTrail>(hpBar, XBar::Type::PlayerHPBar, 0.05f);
}

void PlayerUI::Destroy() {
  hpBar->Destroy();
  if (_buffTween) _buffTween->Kill();
  _trail.reset();
  _buffs = _debuffs = {};
}

// --- HP ---

void PlayerUI::DmgHPEffect(Long dmg, Player* player) {
  _trail->Show(dmg, *player);
  if (!player->isDead) DamageTrail::Lower(hpBar, player);
}

void PlayerUI::ToDieHPBar() {
  hpBar->ChangeBarTex(Sprite::deathBar);
}

void PlayerUI::ToNormHPBar() {
  hpBar->ChangeBarTex(Sprite::_1P_HP_BAR);
}

// --- Tints ---

void PlayerUI::SetColor(engine::Color color) {
  if (std::exchange(_color, color) == color) return;
  for (const auto& quad : {barBorderTO, buffFrameTO, debuffFrameTO}) quad->SetColor32(engine::Color32(color));
}

void PlayerUI::SetFlashValue(float value) {
  if (std::exchange(_flash, value) == value) return;
  for (const auto& quad : {barBorderTO, buffFrameTO, debuffFrameTO}) quad->SetFlashValue(value);
}

void PlayerUI::SetAlpha(float alpha, bool statusIcon) {
  if (!statusIcon) return;
  for (const StatusPlace* place : {&_buffs, &_debuffs})
    for (const auto& icon : place->icons) icon->SetAlpha(alpha);
}

// --- Statuses ---

void PlayerUI::StatusPlace::SetAlphaOfShown(float alpha) {
  if (index >= 0) icons[static_cast<size_t>(index)]->SetAlpha(alpha);
}

void PlayerUI::_BuildStatusCycle() {
  auto fade = [this](double from, double to) -> engine::NewTween {
    return Tween::Between(from, to, ICON_FADE_TIME, {this, &PlayerUI::_FadeStatus})
        ->SetEase(engine::Ease::Linear);
  };
  _buffTween = engine::Sequence::Make(this)
                   ->Append(fade(0, 1))
                   ->AppendWait(ICON_DISPLAY_TIME)
                   ->Append(fade(1, 0))
                   ->SetLoops(Tween::Endless)
                   ->OnPass({this, &PlayerUI::_NextStatus});
  _buffTween->Play();
}

void PlayerUI::_NextStatus() {
  _RenewStatusIcon();
  _buffs.ShowNext();
  _debuffs.ShowNext();
}

void PlayerUI::_FadeStatus(double alpha) {
  for (StatusPlace* place : {&_buffs, &_debuffs})
    if (place->TakesTurns()) place->SetAlphaOfShown(static_cast<float>(alpha));
}

void PlayerUI::ShowStatusIcon(Player* /*player*/) {
  _renewStatusIcon = true;
  if (!_buffs.TakesTurns() && !_debuffs.TakesTurns()) _RenewStatusIcon();
}

void PlayerUI::_RenewStatusIcon() {
  if (!std::exchange(_renewStatusIcon, false)) return;
  _buffs.used = _debuffs.used = 0;
  for (int32_t i = 0; i < _player->statuses->Count(); ++i) {
    const PlayerStatus& status = *_player->statuses->Item(i);
    _AddStatus(status.isBadStatus ? _debuffs : _buffs, status.shownIcon());
  }

  for (StatusPlace* place : {&_buffs, &_debuffs}) {
    for (int i = 0; const auto& icon : place->icons) {
      icon->myT->SetActive(i++ < place->used);
      icon->SetAlpha(0);
    }
    if (place->used != 1) continue;
    place->index = 0;
    place->SetAlphaOfShown(1);
  }
}

void PlayerUI::_AddStatus(StatusPlace& place, const StatusIconInfo& info) {
  if (place.used == std::ssize(place.icons)) {
    auto icon = std::make_shared<GPStatusIcon>();
    icon->Init(TexManager::GetSharedMat(info.texID, this), StatusRow::IconSize);
    icon->myT->SetParent(myT, engine::SceneObject::Keep::Local);
    icon->myT->SetLocalPosition(place.pos);
    icon->AddButtonDownEvent({this, [this] { _gp->mainUI->BuffMenu(_player.Get()); }});
    place.icons.push_back(std::move(icon));
  }
  place.icons[static_cast<size_t>(place.used++)]->Set(info);
}

}  // namespace GP
