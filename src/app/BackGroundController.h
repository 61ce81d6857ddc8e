#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "app/ApplicationControl.h"
#include "app/view/Background.h"
#include "engine/scene/Template.h"
#include "engine/widgets/SpriteWidget.h"

class PsdUIRectInfo;

// Fills sprites with the full-screen backgrounds that stand behind the screens.
class BackGroundController : public LogicComponent<BackGroundController> {
 public:
  static const engine::ClassInfo& Class();
  void Init();

  using Background = ::Background;
  using Sprite = engine::Ref<engine::SpriteWidget>;

  // Over the whole design screen. A story or a world without a picture leaves the sprite as it was.
  void SetStationaryBG(Sprite sprite, Background kind);
  void SetStationaryUseStoryBG(Sprite sprite, const std::string& name);
  void SetStationaryUseWorldBG(Sprite sprite, int32_t worldId);

  // In the place of a layer, or over the whole screen without one. Without a sprite, one is made below the
  // parent. NONE hides the sprite.
  Sprite GetBackGround(Sprite sprite, Background kind, const PsdUIRectInfo* rect,
                       engine::Ref<engine::SceneObject> parent, bool setRect);
  Sprite GetHeader(Sprite sprite, float height, engine::Ref<engine::SceneObject> parent);
  // For screens that bring a background of their own, to be copied.
  engine::Ref<engine::SceneObject> GetBackgroundSprite() const;

 private:
  struct Picture {
    std::shared_ptr<engine::Atlas> atlas;
    std::string name;
  };
  static Picture _PictureOf(Background kind);
  static void _Fill(Sprite sprite, Picture picture);
  static Sprite _CreateSprite(Sprite sprite, const char* objectName, Picture picture,
                              engine::Ref<engine::SceneObject> parent);

  std::shared_ptr<engine::Template> _backgroundSprite;
};
