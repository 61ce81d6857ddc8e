#pragma once

#include <memory>
#include <string>

#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteAnimation.h"

// Makes single widgets. Each one stands on an object of its own below the given one, or else below a common
// root, in front of the widgets that are there.
class WIDAFactory {
 public:
  using Object = engine::Ref<engine::SceneObject>;
  using AtlasPtr = std::shared_ptr<engine::Atlas>;
  using Sprite = engine::Ref<engine::SpriteWidget>;

  struct Borders {  // in pixels of the atlas
    int left, right, top, bottom;
  };

  // In the size of its picture. Where one side is −1, it follows from the other one; two keep the toolkit's
  // size.
  static Sprite CreateSprite(const AtlasPtr& atlas, const std::string& texString, float width, float height,
                             Object rootObject = {});
  // In this size, with its middle at (x, y).
  static Sprite CreateSprite(const AtlasPtr& atlas, const std::string& texString, float width, float height,
                             float x, float y, Object rootObject = {});
  // The borders go to the atlas: everyone who stretches this picture shares them.
  static Sprite CreateSlicedSprite(const AtlasPtr& atlas, const std::string& texString, Borders borders,
                                   Object rootObject = {});
  static Sprite CreateSlicedSprite(const AtlasPtr& atlas, const std::string& texString, Borders borders,
                                   float width, float height, float x, float y, Object rootObject = {});
  static engine::Ref<engine::Label> CreateText(const std::string& s, float fontSize, float ySpacing,
                                               float width, float height, engine::Label::Align alignment,
                                               engine::Label::Overflow overFlowMethod,
                                               Object rootObject = {});
  // A sprite that can be touched. A rhombus has its corners in the middle of the picture's sides.
  static engine::Ref<engine::Button> CreateButton(const AtlasPtr& atlas, const std::string& texString,
                                                  float width, float height, float x, float y,
                                                  Object rootObject = {}, bool isRhombus = false);

  // Plays the sprites whose names begin with the text, below the common root.
  static engine::Ref<engine::SpriteAnimation> CreateAnimatedSprite(const AtlasPtr& atlas,
                                                                   const std::string& texString, float width,
                                                                   float height, float frameRate);

  static Object myGO();  // the common root
  // The game's font; null where it is missing.
  static std::shared_ptr<engine::Font> mp_font();
};

// Finds the atlas of a layout. What doesn't fit in its texture is on further pages, `UI_F09_2` and so on.
class UIAtlasCache {
 public:
  static constexpr int MostPages = 5;

  // The first page that has the sprite; null without one.
  static std::shared_ptr<engine::Atlas> GetAtlas(const std::string& atlasName,
                                                 const std::string& spriteName = "",
                                                 int numAtlas = MostPages);
  static std::shared_ptr<engine::Atlas> LoadAtlas(const std::string& atlasName);
};
