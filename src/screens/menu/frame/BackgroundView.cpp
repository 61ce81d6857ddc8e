/*
 * Draws what lies behind the screens on three sprites: a front and a back one for the stationary
 * backgrounds, and a third for a picture from a screen's own atlas. Each update first settles the
 * decoration and then hands its sprite to BackGroundController. Init makes the sprites, so it has
 * to run before the updates.
 */
#include "screens/menu/frame/BackgroundView.h"

#include "app/BackGroundController.h"
#include "data/game/GameConst.h"
#include "engine/widgets/Panel.h"
#include "foundation/numbers/SymbolicConstant.h"

DESCRIBE(BackgroundView, BaseView, {"decoration", &BackgroundView::backgroundSprite})

void BackgroundView::OnLoad() {
  BaseView::OnLoad();
  // Set after the base has loaded, so these two values win over whatever it chose.
  autoCreateCollider = false;
  isOpaqueFullscreen = false;
}

void BackgroundView::Init() {
  _front = _CreateSprite("BackgroundSpriteFront", 0);
  _back = _CreateSprite("BackgroundSpriteBack", 0);
  // One depth above the other two, so a screen's own picture covers them.
  _self = _CreateSprite("BackgroundSpriteBack", 1);
  _self->SetSize(static_cast<int>(SymbolicConstant::WidaCamWidth),
                 static_cast<int>(SymbolicConstant::WidaCamHeight));
}

void BackgroundView::Reset(const CV::ViewOptions&) {
  Object()->GetComponent<engine::Panel>()->SetSortingOrder(ConstValue::BackGroundSortOrder);
}

BackgroundView::Sprite BackgroundView::_CreateSprite(const char* name, int depth) {
  auto object = engine::SceneObject::Create(name, Object());
  object->SetLayer(SymbolicConstant::UI2DLayer);
  Sprite sprite = object->AddComponent<engine::SpriteWidget>();
  sprite->SetDepth(depth);
  return sprite;
}

void BackgroundView::_Decorate(bool isDecorated) {
  if (backgroundSprite) backgroundSprite->SetActive(isDecorated);
}

void BackgroundView::_Update(Sprite sprite, Background bg) {
  // The last update decides, whichever sprite it was for: another picture on the back sprite hides
  // the decoration even if the front one has BG01.
  _Decorate(bg == Background::BG01);
  BackGroundController::GetInstance()->SetStationaryBG(sprite, bg);
}

void BackgroundView::_UpdateUseStoryBG(Sprite sprite, const std::string& name) {
  _Decorate(false);
  BackGroundController::GetInstance()->SetStationaryUseStoryBG(sprite, name);
}

void BackgroundView::_UpdateUseWorldBG(Sprite sprite, int32_t worldId) {
  _Decorate(false);
  BackGroundController::GetInstance()->SetStationaryUseWorldBG(sprite, worldId);
}

void BackgroundView::SetSelfAtlasBG(std::shared_ptr<engine::Atlas> atlas, const std::string& spriteName) {
  // Without an atlas the sprite is hidden and the name is ignored, so the stationary backgrounds
  // are seen again.
  _self->Object()->SetActive(atlas != nullptr);
  _self->Show(atlas, atlas ? spriteName : "");
}
