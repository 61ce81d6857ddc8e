/*
 * Puts the battle's display together, takes it down again, and gives its other parts the helpers
 * that place pictures and numbers. `Init` creates the common parent before any builder runs,
 * because the helpers attach what they make to it. Pictures made as back quads are also collected
 * in a list, through which one call fades them.
 */
#include "battle/hud/MainUI.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/hud/StatusRow.h"
#include "battle/hud/bars/CustomBar.h"
#include "battle/hud/bars/XBar.h"
#include "battle/presentation/WholeScreenMask.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/cutins/WaveCutIn.h"
#include "battle/presentation/input/GUI_Button.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "engine/animation/Tween.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"
#include "render2d/text/MText.h"

using engine::Ref;

namespace GP {

void MainUI::Init(GPMainLogic* gp) {
  // The builders read the event system, the camera and the wave logic through it, so those must
  // exist by now.
  _gp = gp;
  gpUIParent = engine::SceneObject::Create("MainUI");
  _BackQuad(Tex::main::PLAYER_BG, 69);
  _BuildEnemyPanel();
  _BuildCounters();
  _BuildFever();

  Ref<TexObj> menuButton = _BackQuad(Tex::main::HEADER_BTNR_SETTING, ZLayer2D::uiBackground);
  menuButton->myT()->SetName("MENUICON");
  menuButton->AddButton();
  menuButton->myButton()->buttonDownEvent.Add({this, &MainUI::StartMenu});

  wholeScreenMask = std::make_shared<WholeScreenMask>();
  wholeScreenMask->Init();
  wholeScreenMaskForCutin = std::make_shared<WholeScreenMaskForAnim>();
  wholeScreenMaskForCutin->Init(ZLayer2D::cutInMask);
  _waveCutin = std::make_shared<WaveCutIn>();
  _waveCutin->Init(gp->waveLogic->totalWave());
}

void MainUI::Destroy() {
  // The order matters at the end: views and shakes are finished while their objects still exist,
  // and the identity ends last.
  HideSettingView();  // a change of the screens would leave it open
  // Slots may be empty, as not every wall has a shake.
  for (const auto& shake : _camShakeTween)
    if (shake && shake->IsPlaying()) shake->Complete();  // the next battle has the same camera
  wholeScreenMask->Destroy();
  wholeScreenMaskForCutin->Destroy();
  _waveCutin->Destroy();
  for (Bar* bar :
       std::initializer_list<Bar*>{hpBar.get(), weightMaxBar.get(), feverBar.get(), feverIngBar.get()})
    bar->Destroy();
  // The trail holds the HP bar too, so it is let go before the parent is destroyed.
  _trail.reset();
  engine::Destroy(gpUIParent);
  EndIdentity();
}

void MainUI::SetAlpha(float alpha) {
  // Pictures made by `_Quad` directly, such as the dropped box, are not in this list.
  for (const auto& quad : _backQuads) quad->SetAlpha(alpha);
  for (const auto& text : {timeLeftText, _catcherLevelText, _totalWaveText, _currentWaveText, _boxB_Text})
    text->SetAlpha(alpha);
  hpBar->SetAlpha(alpha);
  _statusRow->SetAlpha(alpha);
}

Ref<TexObj> MainUI::_Quad(int32_t texID, float z) {
  Ref<TexObj> quad = GpUiHandler::uiBuilderBattle().CreateTex(texID, z);
  quad->myT()->SetParent(gpUIParent);
  return quad;
}

Ref<TexObj> MainUI::_BackQuad(int32_t texID, float z) {
  // Returns a copy of the handle, which stays valid when the list grows and moves its entries.
  return _backQuads.emplace_back(_Quad(texID, z));
}

// `layer` names the place in the layout and becomes the object's name as well, so two numbers on
// one layer share a name.
Ref<MText> MainUI::_Number(const std::string& layer, MFont::FontType font, int digits, float z, float scale) {
  Ref<MText> text = GpUiHandler::uiBuilderBattle().CreateTxtWithImageLayer(layer, font, digits, z, scale);
  text->myT()->SetName(layer);
  text->myT()->SetParent(gpUIParent);
  return text;
}

}  // namespace GP
