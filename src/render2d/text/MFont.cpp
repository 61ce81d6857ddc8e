/*
 * Turns a font type into a map from characters to sprite ids, with which a text finds its
 * pictures. The type is looked up in a fixed table, where the digits are counted up from one
 * sprite and the few other signs are listed one by one. Setting a type replaces the whole map.
 */
#include "render2d/text/MFont.h"

#include "render2d/sprites/TexManager.h"

DESCRIBE(MFont, engine::NoBase, {"fontType", &MFont::fontType, &MFont::SetFontType})

MFont::Keys MFont::GetDict(FontType fontType) {
  using Sprite = Tex::main;
  struct Font {
    FontType type;
    int zero;  // the other digits follow it
    Keys others = {};
  };
  static const Font Fonts[] = {
      {FontType::Timer, Sprite::TIMER_0},
      {FontType::Dmg, Sprite::HIT_0, {{'m', Sprite::miss}}},
      {FontType::ComboText, Sprite::COMBO_0, {{'C', Sprite::COMBO_COMBO}}},
      {FontType::RecoverText, Sprite::RECOVER_0, {{'+', Sprite::RECOVER_}}},
      {FontType::DieText, Sprite::DIETXT_0},
      {FontType::CDText, Sprite::CD_0},
      {FontType::iconNumTextNorm, Sprite::iconTextNorm0},
      {FontType::iconNumTextWater, Sprite::iconTextWater0},
      {FontType::iconNumTextFire, Sprite::iconTextFire0},
      {FontType::iconNumTextGrass, Sprite::iconTextGrass0},
      {FontType::iconNumTextLight, Sprite::iconTextLight0},
      {FontType::iconNumTextDark, Sprite::iconTextDark0},
      {FontType::MPText, Sprite::MPText_0, {{'-', Sprite::MPTExt_Minus}}},
      {FontType::SkillPercent, Sprite::HIT_0, {{'%', Sprite::HIT_Percent}}},
      {FontType::HPText,
       Sprite::HP_NUMBER00,
       {{'-', Sprite::MPTExt_Minus}, {'/', Sprite::WAVESLASH}, {',', Sprite::HP_NUMBER10}}},
  };
  for (const Font& font : Fonts) {
    if (font.type != fontType) continue;
    Keys found = font.others;
    // This relies on ten sprite ids in a row: for `DieText`, '7' becomes `DIETXT_0` + 7.
    for (char digit = '0'; digit <= '9'; ++digit) found[digit] = font.zero + (digit - '0');
    return found;
  }
  // The table has a row for each type, so this is reached only by a value outside the enumeration.
  return {};
}

void MFont::SetFontType(FontType fontType) {
  _fontType = fontType;
  keys = GetDict(fontType);
}

// The sprite named is `TIMER_0` whatever the font's type is.
std::shared_ptr<engine::Material> MFont::GetSharedMat(std::shared_ptr<engine::Shader> shader) const {
  return TexManager::GetSharedMat(Tex::main::TIMER_0, this, std::move(shader));
}
