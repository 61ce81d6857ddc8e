#pragma once

#include "engine/scene/SceneObject.h"

class TexObjParent;

namespace GP {

// Smoke, lightning and a title over a lost battle.
class GameOverCutIn : public engine::Owner {
 public:
  void Init();
  void Display();
  void Destroy();

  // From the back to the front.
  engine::Ref<TexObjParent> redSmokeShadowTO, blackSmokeShadowTO, darkenScreenMaskTO, backgroundTO, textTO,
      redLightSmokeTO, lightningTO, redSmokeBackTO, maskedTextTO, textHighlightTO;

 private:
  engine::Ref<engine::SceneObject> _myT;
};

// What its clip writes, applied to its pieces in every frame.
class GameOverAnimatorInterface : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void Init(GameOverCutIn* gameOverCutin);

  float lightningMaskXOffset = 0, textHighlightMaskXOffset = 0, textMaskOffsetY = 0, redSmokeMaskOffsetX = 0;
  float backgroundAlpha = 0, backgroundScale = 0, oriTextAlpha = 0, textScale = 0;

  void OnLateUpdate() override;

 private:
  engine::Ref<GameOverCutIn> _gameOverCutin;
  float oriDarkenScreenMaskAlpha = 0;
};

}  // namespace GP
