#include "battle/hud/team/TeamHP.h"

#include "battle/entry/GameEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/hud/DamageTrail.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/StatusRow.h"
#include "battle/hud/team/PlayerUI.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "battle/skills/statuses/Statuses.h"
#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/meshes/ModifyMesh.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"
#include "render2d/text/MText.h"
#include "ui/ShortcutExtensions.h"

using engine::Ref;
using engine::Vector3;

namespace GP {

namespace {
constexpr float Depth = -55;
}

void TeamHP::Init(GPMainLogic* gp) {
  _gp = gp;
  const GPUIBuilder& layout = GpUiHandler::uiBuilderBattle();
  _hp_bar_bg = layout.CreateTex(Tex::main::T_HP_BAR_BG, Depth);
  goldArrowHeadTO = layout.CreateTex(Tex::main::LOWERUI_ARROW, ZLayer2D::playerFaceArrow);
  _arrow_01 = layout.CreateTex(Tex::main::LOWERUI_ARROW_01, Depth);
  hpBar = std::make_shared<XBar>(XBar::Type::TeamHPBar);
  ModifyMesh::ChangePivotPoint(*hpBar->barTO->myMesh, static_cast<int>(TextAnchor::MiddleCenter));
  _trail = std::make_shared<DamageTrail>(hpBar, XBar::Type::TeamHPBar, 0.1f);

  _hp_bar_bg->myT()->SetParent(GPObjs::myT());
  for (const auto& part : {goldArrowHeadTO->myT(), _arrow_01->myT(), hpBar->myT()})
    part->SetParent(_hp_bar_bg->myT());
  _goldArrowHeadPos = goldArrowHeadTO->myT()->LocalPosition();
  _BuildTexts();

  const GPUIBuilder& places = GpUiHandler::uiBuilder();
  float step = places.GetInfo("ENEMY_BUFF_REF_HORI")->x - places.GetInfo("ENEMY_BUFF_REF_FIRST")->x;
  GPUIBuilder::Info first = layout.GetInfo("PASSIVEICON");
  _statusRow = std::make_shared<StatusRow>(
      StatusRow::Layout{{first->left() + step / 2, first->y, Depth}, step, STATUS_ICON_MAX},
      _hp_bar_bg->myT(), engine::Action<>(this, [this] { _gp->mainUI->BuffMenu(_gp->playerTeam->Item(0)); }));
}

void TeamHP::_BuildTexts() {
  auto make = [this](const char* layer, float shift, TextAnchor anchor) {
    Ref<MText> text =
        GpUiHandler::uiBuilderBattle().CreateTxtWithImageLayer(layer, MFont::FontType::HPText, 4, Depth, 1);
    text->myT()->SetPosition(text->myT()->Position() + Vector3(shift, -text->fontSize / 2));
    text->myT()->SetParent(_hp_bar_bg->myT());
    text->SetTextAnchor(anchor);
    return text;
  };
  hpText = make("HP_NUMBER01_TXT", 0.5445581f, TextAnchor::MiddleRight);
  hpMaxText = make("HP_NUMBER02_TXT", 0.5445581f, TextAnchor::MiddleRight);
  hpSlashText = make("HP_HYPHEN_TXT", 0.03436532f, TextAnchor::MiddleCenter);
  hpSlashText->SetText("/");
  int32_t hp = GameEnterLogic::GetInstance()->GetCurrentGameEnterData()->teamParameta()[0];
  SetHpText(hp, hp);
}

void TeamHP::Destroy() {
  Disable();
  hpBar->Destroy();
  _trail.reset();
}

void TeamHP::SetHpText(int32_t nowHp, int32_t maxHp) {
  hpText->SetText(CV::ShortcutExtensions::ToThousandsSeparators(nowHp));
  hpMaxText->SetText(CV::ShortcutExtensions::ToThousandsSeparators(maxHp));
}

void TeamHP::SetAlpha(float alpha) {
  for (const auto& quad : {_hp_bar_bg, goldArrowHeadTO, _arrow_01}) quad->SetAlpha(alpha);
  for (const auto& text : {hpText, hpMaxText, hpSlashText}) text->SetAlpha(alpha);
  hpBar->SetAlpha(alpha);
}

void TeamHP::ShowStatusIcon() {
  if (_gp->playerTeam->Count() > 0) _statusRow->Show(*_gp->playerTeam->Item(0)->statuses);
}

void TeamHP::DmgHPEffect(Long dmg, Player* player) {
  if (player->index() != 0) return;
  _trail->Show(dmg, *player);
  if (!player->isDead) DamageTrail::Lower(player->ui->hpBar, player);
}

void TeamHP::PlayArrowAnim() {
  Disable();
  UpdateControl::myEvent->Add({this, &TeamHP::_Bob});
}

void TeamHP::PauseArrowAnim() {
  Disable();
  goldArrowHeadTO->myT()->SetLocalPosition(_goldArrowHeadPos);
}

void TeamHP::Disable() {
  UpdateControl::myEvent->Remove({this, &TeamHP::_Bob});
}

void TeamHP::_Bob() {
  float swing = engine::Sin(static_cast<float>(std::fmod(engine::Time::Now() * 540, 360)) * engine::Radians);
  goldArrowHeadTO->myT()->SetLocalPosition(_goldArrowHeadPos + Vector3(0, 0.05f * (0.5f + 0.5f * swing)));
}

}  // namespace GP
