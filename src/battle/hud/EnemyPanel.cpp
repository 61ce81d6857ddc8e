/*
 * Builds the enemy's part of the display and the camera shakes, and keeps them up to date. A new
 * enemy sets its element and HP at once, while damage goes through the trail and lets the bar
 * sink. Status events redraw the icon row from the first enemy of the team, so the row holds no
 * copy of its own to keep in step. The shakes are built once and restarted by the number of the
 * wall.
 */
#include "battle/field/bubbles/TexIDHandler.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/hud/DamageTrail.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/StatusRow.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/cameras/CamControl.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "battle/skills/statuses/Statuses.h"
#include "engine/animation/Tween.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"

using engine::Ease;
using engine::Vector3;

namespace GP {

void MainUI::_BuildEnemyPanel() {
  using Sprite = Tex::main;
  const GPUIBuilder& layout = GpUiHandler::uiBuilderBattle();
  _BackQuad(Sprite::ENEMY_HP_BG, ZLayer2D::uiBackground);
  hpBar = std::make_shared<XBar>(XBar::Type::EnemyHPBar);
  hpBar->myT()->SetParent(gpUIParent);
  _trail = std::make_shared<DamageTrail>(hpBar, XBar::Type::EnemyHPBar, 1);
  _Quad(Sprite::ENEMY_HP02_BG, -25.1f);

  _BackQuad(Sprite::ENEMY_ELEMENT_ICON_BG, -30.6f);
  // Element 1 just gives the quad a first picture; `SetEnemyUI` changes its texture coordinates
  // before showing it.
  _elementIconTO = layout.CreateTex("ENEMY_ELEMENT_ICON", TexIDHandler::GetElementIconID(1), -30.7f);
  _elementIconTO->myT()->SetName("ENEMY_ELEMENT_ICON");
  _elementIconTO->myT()->SetParent(gpUIParent);
  _elementIconTO->Disable();
  // It was not made by `_BackQuad`, so it has to be added here to follow `SetAlpha`.
  _backQuads.push_back(_elementIconTO);

  // The icons outlive waves, so a tap asks who is there now.
  engine::Action<> showDetails(this, [this] {
    if (_gp->enemyTeam->Count() > 0) BuffMenu(_gp->enemyTeam->Item(0));
  });
  GPUIBuilder::Info first = layout.GetInfo("ENEMY_STATUS_ICON");
  _statusRow = std::make_shared<StatusRow>(
      StatusRow::Layout{first->GetPos(ZLayer2D::uiForeGround), 1.125f * first->width(), 10}, gpUIParent,
      showDetails);
  // The events pass a status, which `ShowStatusIcon` doesn't take; the inner action drops it.
  engine::Action<EnemyStatus*> refresh(engine::Action<>(this, &MainUI::ShowStatusIcon));
  _gp->eventSystem->enemyAddStatusEvent.Add(refresh, this);
  _gp->eventSystem->enemyRemoveStatusEvent.Add(refresh, this);

  _BuildCamShakes();
}

void MainUI::SetEnemyUI(Enemy* enemy) {
  TexManager::SetUV(TexIDHandler::GetElementIconID(enemy->element()), *_elementIconTO->myMesh);
  _elementIconTO->Enable();
  hpBar->ChangeToInstantly(DamageTrail::HPRate(*enemy));
}

void MainUI::DmgHPEffect(Long dmg, Enemy* enemy) {
  _trail->Show(dmg, *enemy);
  DamageTrail::Lower(hpBar, enemy);
}

void MainUI::ShowStatusIcon() {
  // Without an enemy the row is left as it is.
  if (_gp->enemyTeam->Count() > 0) _statusRow->Show(*_gp->enemyTeam->Item(0)->statuses);
}

// Toward the wall, as far to the other side, and back.
void MainUI::_BuildCamShakes() {
  constexpr float Magnitude = 0.02f;
  Object camera = _gp->cam2D->myT;
  // Used during this call alone, so it may hold `camera` by reference. The completion callback
  // below runs later and has to copy it.
  auto move = [&camera](Vector3 way, double seconds, Ease ease) -> engine::NewTween {
    return engine::Tween::Move(camera, way, seconds)->SetRelative()->SetEase(ease);
  };
  auto shake = [&](Vector3 way) {
    // The relative moves add up to zero, 0.02 - 0.04 + 0.02, in a tenth of a second. The fixed
    // position at the end keeps small errors from adding up over many shakes.
    return engine::Sequence::Make(this)
        ->Append(move(way, 0.025, Ease::OutSine))
        ->Append(move(way * -2, 0.05, Ease::InOutSine))
        ->Append(move(way, 0.025, Ease::InSine))
        ->OnComplete({camera, [camera] { camera->SetPosition(SymbolicConstant::gp2DCamPos); }})
        ->Keep();
  };
  // The index is the wall's number; 1 has no shake.
  _camShakeTween = {shake({0, Magnitude}), nullptr, shake({-Magnitude, 0}), shake({Magnitude, 0})};
}

void MainUI::ShakeCam2D(int32_t dir) {
  // A negative number turns into a huge one and fails the size check.
  auto slot = static_cast<size_t>(dir);
  if (slot < _camShakeTween.size() && _camShakeTween[slot]) _camShakeTween[slot]->Restart();
}

}  // namespace GP
