#include "ui/icon/CardIconLongManager.h"

#include "app/resource/ResourceManager.h"

DESCRIBE(CardIconLongManager, engine::Component)

namespace {

constexpr int FirstHeroImage = 4000;

std::string Padded(int number, size_t digits) {
  std::string text = std::to_string(number);
  return std::string(digits - std::min(digits, text.size()), '0') + text;
}

ResourceInfo AtlasAt(int index) {
  return ResourceInfo::Create<engine::Atlas>("ICON/CardIconLong/CardIconLongAtlas" + Padded(index, 2));
}

}  // namespace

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

CardIconLongManager::Found CardIconLongManager::_Find(std::string spriteName, int firstAtlas) {
  for (int index = firstAtlas; index < AtlasCount; ++index)
    if (const auto& atlas = GetUIAtlas(index); atlas && atlas->Find(spriteName))
      return {atlas, index, std::move(spriteName)};
  return {};
}

CardIconLongManager::Found CardIconLongManager::GetUIAtlasWithImageId(int imageId) {
  return _Find(Padded(imageId, 4), imageId < FirstHeroImage ? 1 : 0);
}

CardIconLongManager::Found CardIconLongManager::GetUIAtlasWithElement(int element) {
  return _Find("BG" + std::to_string(element), 0);
}
