#pragma once

#include <map>
#include <memory>

#include "engine/drawing/Material.h"
#include "engine/objects/ClassInfo.h"

// A font of pictures: the sprite for each character that it can draw. Only its type is stored.
class MFont : public engine::Owner {
 public:
  enum class FontType {
    Timer,
    Dmg,        // "m" is a miss
    ComboText,  // "C" is the word
    RecoverText,
    DieText,
    CDText,
    iconNumTextNorm,
    iconNumTextWater,
    iconNumTextFire,
    iconNumTextGrass,
    iconNumTextLight,
    iconNumTextDark,
    MPText,
    SkillPercent,
    HPText
  };
  using Keys = std::map<char, int>;

  static const engine::ClassInfo& Class();
  static std::shared_ptr<MFont> Create(FontType fontType) { return std::make_shared<MFont>(fontType); }
  static Keys GetDict(FontType fontType);
  explicit MFont(FontType fontType = FontType::Timer) { SetFontType(fontType); }

  Keys keys;
  FontType fontType() const { return _fontType; }
  void SetFontType(FontType fontType);  // with its keys

  std::shared_ptr<engine::Material> GetSharedMat(std::shared_ptr<engine::Shader> shader = {}) const;

 private:
  FontType _fontType = FontType::Timer;
};
