/*
 * Offers the backgrounds to the rest of the app: the front and the back sprite can each take a
 * listed background, a story's by name or a world's by its id. These calls pass through three
 * private methods, so front and back behave alike. SetSelfAtlasBG goes its own way and leaves the
 * decoration as it is.
 */
#pragma once

#include <memory>

#include "app/view/BaseView.h"
#include "engine/widgets/SpriteWidget.h"

// What stands behind all screens.
class BackgroundView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  using Sprite = engine::Ref<engine::SpriteWidget>;

  engine::Ref<engine::SceneObject> backgroundSprite;  // decorates BG01; from the template, may be missing

  void OnLoad() override;
  void Init() override;
  void Reset(const CV::ViewOptions& viewOptions) override;

  void UpdateBackgroundFront(Background bg) { _Update(_front, bg); }
  void UpdateBackgroundBack(Background bg) { _Update(_back, bg); }
  void UpdateBackgroundFrontUseStoryBG(const std::string& name) { _UpdateUseStoryBG(_front, name); }
  void UpdateBackgroundBackUseStoryBG(const std::string& name) { _UpdateUseStoryBG(_back, name); }
  void UpdateBackgroundFrontUseWorldBG(int32_t worldId) { _UpdateUseWorldBG(_front, worldId); }
  void UpdateBackgroundBackUseWorldBG(int32_t worldId) { _UpdateUseWorldBG(_back, worldId); }
  // A picture of a screen's own; none without an atlas.
  void SetSelfAtlasBG(std::shared_ptr<engine::Atlas> atlas, const std::string& spriteName);

 private:
  Sprite _CreateSprite(const char* name, int depth);
  void _Decorate(bool isDecorated);
  void _Update(Sprite sprite, Background bg);
  void _UpdateUseStoryBG(Sprite sprite, const std::string& name);
  void _UpdateUseWorldBG(Sprite sprite, int32_t worldId);

  // Empty until Init has made them, so no update and no SetSelfAtlasBG may come earlier.
  Sprite _front, _back, _self;
};
