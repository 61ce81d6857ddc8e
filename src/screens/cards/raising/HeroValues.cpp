/*
 * Turns a hero's level and stats into strings and puts them into the layers of a layout, on the
 * side before or after a level-up, and draws the experience bar. The constructor looks up the
 * hero's level table, from which the top level and the need of each step come. The layout is kept
 * by reference, so it must outlive this object.
 */
#include "screens/cards/raising/HeroValues.h"

#include "data/game/MasterData.h"
#include "ui/ShortcutExtensions.h"

namespace {

constexpr auto Grouped = CV::ShortcutExtensions::ToThousandsSeparators;

}  // namespace

HeroValues::HeroValues(const ScreenLayout& layout, const Hero& hero)
    : _layout(layout), _levels(MasterData::Instance()->GetHeroExpSettings(hero)) {}

HeroValues::Texts HeroValues::TextsOf(int32_t level, int32_t hp, int32_t atk, int32_t speed) {
  std::string levelText = std::to_string(level);
  return {levelText, Grouped(hp), Grouped(atk), Grouped(speed), levelText, levelText};
}

HeroValues::Texts HeroValues::TextsOf(const Hero& hero) {
  return TextsOf(hero.level(), int32_t(hero.hp()), int32_t(hero.atk()), int32_t(hero.spd()));
}

int32_t HeroValues::MaxLevel() const {
  return _levels ? static_cast<int32_t>(_levels->size()) : 0;
}

// Row 0 holds the step from level 1, so level 5 reads row 4. Without a table MaxLevel is 0, which
// puts each level out of range before the pointer is used.
int32_t HeroValues::NeedOf(int32_t level) const {
  return level >= 1 && level <= MaxLevel() ? (*_levels)[static_cast<size_t>(level - 1)].exp : 0;
}

void HeroValues::Write(Side side, const Texts& texts) const {
  auto write = [&](const std::string& value, const char* ending, const std::string& text) {
    _layout.Label(value + (side == Before ? "_BEFORE_" : "_AFTER_") + ending)->SetText(text);
  };
  write("LV", "NUMBER01", std::to_string(MaxLevel()));
  write("LV", "NUMBER02", texts.level);
  write("PHYSICAL", "NUBMER", texts.hp);
  write("ATTACK", "NUMBER", texts.atk);
  write("SPEED", "NUBMER", texts.speed);
  write("SKILL", "NUMBER", texts.skillLevel);
  write("ABILITY", "NUMBER", texts.abilityLevel);
}

void HeroValues::ShowExp(int32_t level, int32_t exp, int32_t need) const {
  // With 50 levels, level 50 shows the need of level 49 in both numbers and a full bar. With a
  // single level both are 0, and the test below fills the bar instead of dividing by zero.
  if (level >= MaxLevel()) exp = need = NeedOf(MaxLevel() - 1);
  engine::Ref<engine::SpriteWidget> bar = _layout["EXP_BAR_BLUE"]->uiSprite;
  bar->SetFillAmount(need > 0 ? static_cast<float>(exp) / static_cast<float>(need) : 1);
  _layout.Label("EXP_N_TXT")->SetText(Grouped(exp));
  _layout.Label("EXP_D_TXT")->SetText(Grouped(need));
}
