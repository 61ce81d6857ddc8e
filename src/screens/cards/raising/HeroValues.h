#pragma once

#include "ui/layout/ScreenLayout.h"

class Hero;
struct HeroExpSettings;

// The board of a hero's values before and after a level-up, which the layouts of its preview and its result
// share.
class HeroValues {
 public:
  enum Side { Before, After };
  struct Texts {
    std::string level, hp, atk, speed, skillLevel, abilityLevel;
  };

  HeroValues(const ScreenLayout& layout, const Hero& hero);
  static Texts TextsOf(int32_t level, int32_t hp, int32_t atk, int32_t speed);
  static Texts TextsOf(const Hero& hero);

  void Write(Side side, const Texts& texts) const;
  // The last level shows the one before it as full.
  void ShowExp(int32_t level, int32_t exp, int32_t need) const;

  int32_t MaxLevel() const;
  int32_t NeedOf(int32_t level) const;  // from this level to the next; 0 for one that the hero can't have

 private:
  const ScreenLayout& _layout;
  const std::vector<HeroExpSettings>* _levels;
};
