#pragma once

#include <array>

#include "app/ApplicationControl.h"
#include "ui/icon/CardIconLong.h"
#include "ui/icon/IconPool.h"

// Lends tall card icons, and holds the atlases of their portraits, which the battle shows too. Heroes and
// their backgrounds may lie in any, tutors not in the first.
class CardIconLongManager : public LogicComponent<CardIconLongManager> {
 public:
  static const engine::ClassInfo& Class();
  static constexpr int AtlasCount = 7;

  void Init();
  engine::Ref<CardIconLong> Get() { return _cardIconPool.TakeLast(); }  // as it was last used
  void Return(engine::Ref<CardIconLong> icon) { _cardIconPool.Put(icon); }

  FoundPortrait GetUIAtlasWithImageId(int imageId);
  FoundPortrait GetUIAtlasWithElement(int element);  // the background of a hero

  const std::shared_ptr<engine::Atlas>& GetUIAtlas(int index);  // null for one that is missing
  int GetUIAtlasCount() const { return AtlasCount; }
  void LoadAtlas();
  void UnloadAtlas();

 private:
  FoundPortrait _Find(std::string spriteName, int firstAtlas);

  IconPool<CardIconLong> _cardIconPool;
  std::array<std::shared_ptr<engine::Atlas>, AtlasCount> _iconAtlasList;
  bool _isAtlasExists = false;
};
