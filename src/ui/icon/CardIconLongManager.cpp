/*
 * Keeps a pool of tall icons and finds the atlas that holds a portrait or background. Both lookups
 * turn a number into a sprite name and pass it to `_Find`, which reaches the atlases through
 * `GetUIAtlas`; that loads them again after `UnloadAtlas`.
 */
#include "ui/icon/CardIconLongManager.h"

#include "app/resource/ResourceManager.h"
#include "foundation/numbers/NumberText.h"

DESCRIBE(CardIconLongManager, engine::Component)

namespace {

constexpr int LongIconsAtStart = 20, FirstHeroImage = 4000;

ResourceInfo AtlasAt(int index) {
  return ResourceInfo::Create<engine::Atlas>("ICON/CardIconLong/CardIconLongAtlas" + ZeroPadded(index, 2));
}

}  // namespace

void CardIconLongManager::Init() {
  LoadAtlas();
  _cardIconPool.Open(Object(), "CardIconCacheRoot", CV::ResourceManager::GetInstance()->Load("CardIconLong"));
  _cardIconPool.Make(LongIconsAtStart);
}

void CardIconLongManager::LoadAtlas() {
  for (int index = 0; auto& atlas : _iconAtlasList)
    atlas = CV::ResourceManager::GetInstance()->TryLoad<engine::Atlas>(AtlasAt(index++).fullPath);
  _isAtlasExists = true;
}

void CardIconLongManager::UnloadAtlas() {
  for (int index = 0; index < AtlasCount; ++index) CV::ResourceManager::GetInstance()->Unload(AtlasAt(index));
  _iconAtlasList = {};
  _isAtlasExists = false;
}

const std::shared_ptr<engine::Atlas>& CardIconLongManager::GetUIAtlas(int index) {
  if (!_isAtlasExists) LoadAtlas();
  return _iconAtlasList.at(static_cast<size_t>(index));
}

FoundPortrait CardIconLongManager::_Find(std::string spriteName, int firstAtlas) {
  // The first atlas with the sprite wins, and null entries are skipped. The index goes along
  // because the icon derives its depth from it.
  for (int index = firstAtlas; index < AtlasCount; ++index)
    if (const auto& atlas = GetUIAtlas(index); atlas && atlas->Find(spriteName))
      return {atlas, index, std::move(spriteName)};
  return {};
}

FoundPortrait CardIconLongManager::GetUIAtlasWithImageId(int imageId) {
  // Image 57 is sought as 0057 from atlas 1 on, image 4000 or above from atlas 0 on.
  return _Find(ZeroPadded(imageId, 4), imageId < FirstHeroImage ? 1 : 0);
}

FoundPortrait CardIconLongManager::GetUIAtlasWithElement(int element) {
  return _Find("BG" + std::to_string(element), 0);
}
