#pragma once

#include <array>
#include <memory>

#include "engine/text/Font.h"
#include "foundation/objects/Singleton.h"

// The fonts for large numbers and titles, beside the one for everything else.
class FontManager : public Singleton<FontManager> {
 public:
  enum class FontType { impact, count };

  void Init();
  // Null without the font.
  std::shared_ptr<engine::Font> GetFont(FontType type) const;

 private:
  std::array<std::shared_ptr<engine::Font>, size_t(FontType::count)> _fontCache;
};
