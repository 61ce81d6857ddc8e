#pragma once

#include <array>

#include "app/ApplicationControl.h"
#include "engine/drawing/Atlas.h"

// The atlases of the tall portraits. Heroes and their backgrounds may lie in any, tutors not in the first.
class CardIconLongManager : public LogicComponent<CardIconLongManager> {
 public:
  static const engine::ClassInfo& Class();
  static constexpr int AtlasCount = 7;

  // Without an atlas where none has the sprite.
  struct Found {
    std::shared_ptr<engine::Atlas> atlas;
    int atlasIndex = -1;
    std::string spriteName;
  };
  Found GetUIAtlasWithImageId(int imageId);
  Found GetUIAtlasWithElement(int element);  // the background of a hero

  const std::shared_ptr<engine::Atlas>& GetUIAtlas(int index);  // null for one that is missing
  int GetUIAtlasCount() const { return AtlasCount; }
  void LoadAtlas();
  void UnloadAtlas();

 private:
  Found _Find(std::string spriteName, int firstAtlas);

  std::array<std::shared_ptr<engine::Atlas>, AtlasCount> _iconAtlasList;
  bool _isAtlasExists = false;
};
