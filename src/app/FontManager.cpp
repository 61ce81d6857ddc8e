/*
 * Loads one font for each FontType in Init and hands them out by type; before Init, GetFont gives
 * null.
 */
#include "app/FontManager.h"

#include "app/resource/ResourceManager.h"
#include "engine/objects/EnumNames.h"

// The enumerator's name is also the asset's: impact loads "UI/impact", so renaming one needs the
// other renamed.
void FontManager::Init() {
  for (size_t i = 0; i < _fontCache.size(); ++i)
    _fontCache[i] = CV::ResourceManager::GetInstance()->Load<engine::Font>("UI/" + EnumName(FontType(i)));
}

std::shared_ptr<engine::Font> FontManager::GetFont(FontType type) const {
  return type < FontType::count ? _fontCache[size_t(type)] : nullptr;
}
